/** Small pure functions that prepare the server's data for display. */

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
  const plain = attribute(tag, `\\s${side}`);
  const data = attribute(tag, `data-${side}`);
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

export function hexToRgba(
  color: string | undefined,
  opacity = 1,
): string | undefined {
  if (!color) return undefined;
  let hex = color.trim().replace(/^#/, "");
  if (hex.length === 3) hex = [...hex].map((digit) => digit + digit).join("");
  const [red, green, blue] = [0, 2, 4].map((start) =>
    parseInt(hex.slice(start, start + 2), 16),
  );
  return opacity < 0 || opacity > 1
    ? `rgb(${red}, ${green}, ${blue})`
    : `rgba(${red}, ${green}, ${blue}, ${opacity})`;
}

/** With a leading zero below ten. */
export function formatNum(n: number): string {
  return String(n).padStart(2, "0");
}

/** Seconds as minutes and seconds: 75 is 01:15. */
export function formatClock(seconds: number): string {
  const whole = Math.floor(seconds);
  return `${formatNum(Math.floor(whole / 60))}:${formatNum(whole % 60)}`;
}

/** Seconds as hours, minutes and seconds: 3725 is 01:02:05. Days count as hours. */
export function formatHours(seconds: number): string {
  const hours = Math.floor(seconds / 3600);
  return `${formatNum(hours)}:${formatClock(seconds % 3600)}`;
}

/** Seconds as the figures of a countdown. */
export function splitTime(seconds: number) {
  return {
    days: Math.floor(seconds / 86400),
    hours: Math.floor((seconds % 86400) / 3600),
    minutes: Math.floor((seconds % 3600) / 60),
    seconds: Math.floor(seconds % 60),
  };
}

/** How many have learnt or bought something: 999+ when it is more. */
export function capCount(count: number | string | undefined): string {
  return Number(count) > 999 ? "999+" : String(count ?? 0);
}

/** Today in the device's time: 2024-05-06, or 2024年05月06日 in style 1. */
export function formatToday(style?: number): string {
  const today = new Date();
  const year = today.getFullYear();
  const month = formatNum(today.getMonth() + 1);
  const day = formatNum(today.getDate());
  return style === 1
    ? `${year}年${month}月${day}日`
    : `${year}-${month}-${day}`;
}

/** The month heading of a date such as 2024-05 or 2024-05-06; of today without one. */
export function formatYearMonth(date?: string): string {
  const [year, month] = (date || formatToday()).split("-");
  return `${year}年${month}月`;
}

export function getWeekdayName(date: string | number | Date): string {
  // A bare date would be read as midnight in London, which is another day in the west.
  const parts =
    typeof date === "string" ? /^(\d+)-(\d+)-(\d+)/.exec(date) : undefined;
  const day = parts
    ? new Date(Number(parts[1]), Number(parts[2]) - 1, Number(parts[3]))
    : new Date(date);
  return `星期${"日一二三四五六"[day.getDay()]}`;
}

/** Hides the middle of a name: its first two characters, stars, its last one. */
export function maskName(name: string | undefined): string {
  const letters = [...(name ?? "")];
  const last = letters.length > 1 ? letters.at(-1) : "";
  return letters.length ? `${letters.slice(0, 2).join("")}***${last}` : "";
}

/** Hides the middle of a phone number; anything shorter stays as it is. */
export function maskMobile(mobile: string): string {
  return mobile.length < 7
    ? mobile
    : `${mobile.slice(0, 3)}****${mobile.slice(-4)}`;
}

export function getFileExtension(address: string): string {
  return /\.([A-Za-z0-9]+)(?=$|[?#])/.exec(address)?.[1] ?? "";
}
