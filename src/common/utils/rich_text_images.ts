/**
 * Rewrites the image tags in a piece of HTML. `fittedStyle` reads the declared size through
 * `imageLength` and `attribute`, caps it at this many pixels and doubles it into rpx, and the
 * result replaces the tag's old size and style attributes. `cleanRichText` runs this before
 * sanitising, and its `webStyle` looks for the exact wording of the style built here, so the two
 * must change together.
 */
const widestImage = 600;

function attribute(tag: string, name: string): string | undefined {
  const found = new RegExp(
    `${name}\\s*=\\s*(?:"([^"]*)"|'([^']*)'|([^\\s>]+))`,
    "i",
  ).exec(tag);
  return found?.[1] ?? found?.[2] ?? found?.[3];
}

/** A length in pixels from the image's styles, else from its attributes. */
function imageLength(
  tag: string,
  style: string,
  side: "width" | "height",
): number | undefined {
  const styled = new RegExp(`${side}:\\s*(\\d+(?:\\.\\d+)?)px`, "i").exec(
    style,
  );
  // The leading blank keeps `data-width` from being read as `width`.
  const plain = attribute(tag, `\\s${side}`);
  const data = attribute(tag, `data-${side}`);
  // A value such as `100%` fits none of the three patterns, so the next source is tried.
  const text =
    styled?.[1] ??
    (plain && /^[\d.]+$/.test(plain) ? plain : undefined) ??
    (data && /^[\d.]+px$/.test(data) ? data : undefined);
  const length = text === undefined ? NaN : parseFloat(text);
  return Number.isNaN(length) ? undefined : length;
}

function fittedStyle(tag: string): string {
  const style = [attribute(tag, "style"), attribute(tag, "data-original-style")]
    .filter((part) => part !== undefined)
    .map((part) => `${part};`)
    .join("");
  let width = imageLength(tag, style, "width");
  let height = imageLength(tag, style, "height");
  if (!width) return "max-width: 100% !important; height: auto;";
  // 1200 by 800 becomes 600 by 400. The height goes first because its ratio needs the width as it
  // was.
  if (width > widestImage) {
    if (height !== undefined) height = (height * widestImage) / width;
    width = widestImage;
  }
  const fitted = `width: ${Math.trunc(2 * width)}rpx; max-width: 100% !important;`;
  return height ? `${fitted} height: ${Math.trunc(2 * height)}rpx;` : fitted;
}

/** Gives every image of an HTML fragment one style that fits it to the screen. */
export function fitRichTextImages<T extends string | null | undefined>(
  html: T,
): T;
export function fitRichTextImages(
  html: string | null | undefined,
): string | null | undefined {
  return html?.replace(/<img[^>]*>/gi, (tag) => {
    // Fitted before: a second time would lose the width.
    if (/width: \d+rpx; max-width: 100% !important/.test(tag)) return tag;
    const style = fittedStyle(tag);
    return tag
      .replace(
        /\s(?:width|height|style|data-original-style)\s*=\s*(?:"[^"]*"|'[^']*'|[^\s>]+)/gi,
        "",
      )
      .replace(/\s*\/?>$/, ` style="${style}"/>`);
  });
}
