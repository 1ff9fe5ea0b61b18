/*
 * Measures the contrast of the colours `themeColors` derives, with a luminance formula of its own.
 * The sample colours run from white to black, and 4.5 is the WCAG minimum for normal text.
 */
import { expect, test } from "vitest";
import { themeColors } from "./theme";

/**
 * Takes `#f56`, `#ff5566` or `rgb(255, 85, 102)` and gives three parts from 0 to 1.
 */
const rgbOf = (color = "") =>
  color.startsWith("#")
    ? (color.length === 4 ? color.replace(/\w/g, "$&$&") : color)
        .match(/\w\w/g)!
        .map((part) => parseInt(part, 16) / 255)
    : color.match(/[\d.]+/g)!.map((part) => Number(part) / 255);

function luminance(rgb: number[]) {
  const [r = 0, g = 0, b = 0] = rgb.map((part) =>
    part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4,
  );
  return 0.2126 * r + 0.7152 * g + 0.0722 * b;
}

function contrast(one: number[], other: number[]) {
  // Lighter first, so the order of the arguments doesn't matter. Black and white give 1.05 / 0.05
  // = 21.
  const [light = 0, dark = 0] = [luminance(one), luminance(other)].sort(
    (a, b) => b - a,
  );
  return (light + 0.05) / (dark + 0.05);
}

test.each([
  "#FA6234",
  "#ffc300",
  "#ff9900",
  "#00BD8D",
  "#3882FF",
  "#f56",
  "#ffffff",
  "#888888",
  "#000000",
])("buttons and letters in %s can be read", (color) => {
  const colors = themeColors(color);
  const button = rgbOf(colors["--theme"]);
  expect(contrast(button, rgbOf(colors["--on-theme"]))).toBeGreaterThan(4.5);

  const given = rgbOf(color);
  // The soft background: 8% of the colour laid over a grey of 0.97.
  const tint = [0, 1, 2].map((i) => 0.08 * given[i]! + 0.92 * 0.97);
  const letters = rgbOf(colors["--theme-text"]);
  expect(contrast(letters, tint)).toBeGreaterThan(4.5);
});

test("a shop without a colour keeps the app's own", () => {
  expect(themeColors("")).toEqual({});
  expect(themeColors("nonsense")).toEqual({});
});
