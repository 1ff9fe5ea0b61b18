/** Small pure functions that prepare the server's data for display. */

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
