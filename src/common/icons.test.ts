/*
 * Searches the source of every Vue file for icon names given to Vant widgets, and expects each in
 * one of the two lists.
 */
import { expect, test } from "vitest";
import { icons, widgetIcons } from "./icons";

const sources = import.meta.glob<string>("/src/**/*.vue", {
  query: "?raw",
  import: "default",
  eager: true,
});

test("icons that ready-made widgets are told to draw are in the font", () => {
  const drawn = new Set<string>([...icons, ...widgetIcons]);
  // The compiler knows the names of <van-icon>, but not those of <van-notice-bar left-icon="…">.
  const told = Object.entries(sources).flatMap(([file, source]) =>
    Array.from(
      source.matchAll(/<van-[^>]*?[\s-]icon="([\w-]+)"/g),
      ([, icon = ""]) => `${icon} in ${file}`,
    ),
  );
  expect(told.filter((each) => !drawn.has(each.split(" ")[0] ?? ""))).toEqual(
    [],
  );
});
