import { hexToRgba } from "./format";

/** Amounts of light, each from 0 to 1. */
type Light = number[];

/** A merchant may choose a colour that white cannot be read on; this bright and above, black can. */
const bright = 0.4;

const toLight = (part: number) =>
  part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4;
const toPart = (light: number) =>
  light <= 0.0031308 ? light * 12.92 : 1.055 * light ** (1 / 2.4) - 0.055;

/** How light a colour looks, as contrast is measured. */
function luminance([red = 0, green = 0, blue = 0]: Light): number {
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

/** The same hue, no lighter than allowed. Without most of its grey it stays lively. */
function deepen(light: Light, lightest: number): string {
  let result = light;
  if (luminance(light) > lightest) {
    const grey = Math.min(...light) * 0.9;
    const pure = light.map((part) => part - grey);
    const factor = lightest / luminance(pure);
    result = pure.map((part) => Math.min(1, part * factor));
  }
  return `rgb(${result.map((part) => Math.floor(toPart(part) * 255)).join(", ")})`;
}

/** The colours that follow from the merchant's: whatever it is, what is written on it or in it can be read. */
export function themeColors(color: string): Record<`--${string}`, string> {
  const parts = hexToRgba(color)?.match(/\d+/g)?.slice(0, 3);
  if (parts?.length !== 3) return {};
  const light = parts.map((part) => toLight(Number(part) / 255));
  const isBright = luminance(light) > bright;
  return {
    "--theme": isBright ? color : deepen(light, 0.18),
    "--on-theme": isBright ? "#1f2329" : "#fff",
    "--theme-text": deepen(light, 0.145),
    "--theme-soft": hexToRgba(color, 0.08) ?? "",
  };
}
