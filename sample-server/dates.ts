/** Days and times as the server writes them. */
import type { CalendarDay } from "../src/common/api/calendar_types";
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

/** The midnight with which the day that many days away ends. */
export const endOfDay = (days: number): number =>
  new Date(daysFromNow(days)).setHours(24, 0, 0, 0);

/** The day that many days after one, both YYYY-MM-DD. */
export const dayAfter = (day: string, days: number): string =>
  // From noon, so that no change of clocks moves it to another day.
  dayText(Date.parse(`${day}T12:00:00`) + days * dayLength);

/** A day as month calendars show it; each feature adds its own marks. */
export const calendarDay = (day: string): CalendarDay => ({
  full_date: day,
  date: day,
  day: Number(day.slice(8)),
  week: `周${"日一二三四五六"[new Date(`${day}T12:00:00`).getDay()]}`,
  is_today: day === dayText(Date.now()) ? 1 : 0,
});

/** The days of a month, which is given as YYYY-MM. */
export function daysOfMonth(month: string): string[] {
  const [year = 0, number = 0] = month.split("-").map(Number);
  return Array.from(
    { length: new Date(year, number, 0).getDate() },
    (_, i) => `${month}-${formatNum(i + 1)}`,
  );
}

/** What a calendar asks for: so many days from one on, or the whole month of that day. */
export const calendarDays = (from: string, count: number): string[] =>
  count
    ? Array.from({ length: count }, (_, i) => dayAfter(from, i))
    : daysOfMonth(from.slice(0, 7));

/** YYYY.MM.DD of a YYYY-MM-DD. */
export const dotted = (day: string): string => day.replaceAll("-", ".");

/** Whole days between two YYYY-MM-DD texts, negative when `to` comes first. */
export function daysBetween(from: string, to: string): number {
  return Math.round((Date.parse(to) - Date.parse(from)) / dayLength);
}

/** How long ago something was. */
export function timeSince(at: number): string {
  const minutes = Math.floor((Date.now() - at) / 60_000);
  if (minutes < 1) return "刚刚";
  if (minutes < 60) return `${minutes}分钟前`;
  const hours = Math.floor(minutes / 60);
  return hours < 24 ? `${hours}小时前` : `${Math.floor(hours / 24)}天前`;
}

export function durationText(seconds: number): string {
  return `${Math.floor(seconds / 60)}分${formatNum(Math.floor(seconds % 60))}秒`;
}
