import { hexToRgba } from "./format";

/** A merchant may choose a colour that white cannot be read on; this bright and above, black can. */
const bright = 0.4;

const toLight = (part: number) =>
  part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4;

/** How light a colour looks, as contrast is measured, from its amounts of light. */
function luminance([red = 0, green = 0, blue = 0]: number[]): number {
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

/** Between the screen's own scale, on which a deepened orange turns red, and that of light, on which it turns brown. */
const scale = 1.2;

/** The same hue, as lively as it was and no lighter than allowed. */
function deepen(parts: number[], lightest: number): string {
  const given = parts.map((part) => part ** scale);
  const [low, high] = [Math.min(...given), Math.max(...given)];
  let middle = (low + high) / 2;
  const liveliness = (high - low) / 2 / (Math.min(middle, 1 - middle) || 1);
  let result = parts;
  while (luminance(result.map(toLight)) > lightest) {
    middle -= 0.002;
    const reach = liveliness * Math.min(middle, 1 - middle);
    result = given.map((part) => {
      const place = high > low ? (2 * (part - low)) / (high - low) - 1 : 0;
      return Math.max(0, middle + reach * place) ** (1 / scale);
    });
  }
  return `rgb(${result.map((part) => Math.floor(part * 255)).join(", ")})`;
}

/** The colours that follow from the merchant's: whatever it is, what is written on it or in it can be read. */
export function themeColors(color: string): Record<`--${string}`, string> {
  const parts = hexToRgba(color)
    ?.match(/\d+/g)
    ?.slice(0, 3)
    .map((part) => Number(part) / 255);
  if (parts?.length !== 3) return {};
  const isBright = luminance(parts.map(toLight)) > bright;
  return {
    "--theme": isBright ? color : deepen(parts, 0.18),
    "--on-theme": isBright ? "#1f2329" : "#fff",
    "--theme-text": deepen(parts, 0.145),
    "--theme-bright": color,
    "--theme-soft": hexToRgba(color, 0.08) ?? "",
  };
}
