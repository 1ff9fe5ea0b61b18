/** Days and times as the server writes them. */
import { formatNum } from "../src/common/utils/format";

export const dayLength = 86_400_000;

/** YYYY-MM-DD. */
export function dayText(time: number): string {
  const date = new Date(time);
  return `${date.getFullYear()}-${formatNum(date.getMonth() + 1)}-${formatNum(date.getDate())}`;
}

export function timeText(time: number): string {
  const date = new Date(time);
  return `${dayText(time)} ${formatNum(date.getHours())}:${formatNum(date.getMinutes())}`;
}

/** Noon of the day that many days away, so that no change of clocks moves it to another day. */
export function daysFromNow(days: number): number {
  const noon = new Date();
  noon.setHours(12, 0, 0, 0);
  noon.setDate(noon.getDate() + days);
  return noon.getTime();
}

/** The days of a month, which is given as YYYY-MM. */
export function daysOfMonth(month: string): string[] {
  const [year = 0, number = 0] = month.split("-").map(Number);
  return Array.from(
    { length: new Date(year, number, 0).getDate() },
    (_, i) => `${month}-${formatNum(i + 1)}`,
  );
}

/** Whole days between two YYYY-MM-DD texts, negative when `to` comes first. */
export function daysBetween(from: string, to: string): number {
  return Math.round((Date.parse(to) - Date.parse(from)) / dayLength);
}

export function durationText(seconds: number): string {
  return `${Math.floor(seconds / 60)}分${formatNum(Math.floor(seconds % 60))}秒`;
}
