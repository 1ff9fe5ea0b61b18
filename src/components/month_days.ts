/** The days of a month calendar. Days are texts, YYYY-MM-DD: they compare and travel as they are. */
import { formatNum, getWeekdayName } from "@/common/utils/format";

export interface MonthCell {
  year: number;
  /** Two digits, like the date. */
  month: string;
  date: string;
  /** Belongs to the shown month, and not to a neighbour. */
  isCurM: boolean;
}

/** What a calendar tells its page: a day was tapped (1), or another month is shown (0), which begins with `date`. */
export interface CalendarClick {
  date: string;
  /** YYYY-MM. */
  month: string;
  type: 0 | 1;
  /** Of a tapped day. */
  week?: string;
}

export const dayTapped = (date: string): CalendarClick => ({
  date,
  month: date.slice(0, 7),
  type: 1,
  week: getWeekdayName(date),
});

export const monthTurned = (first: string): CalendarClick => ({
  date: first,
  month: first.slice(0, 7),
  type: 0,
});

/** What stands in a day besides its date. */
export interface DayLook {
  /** A dot, by the name that says what it means. */
  dot?: string;
  /** A word or two above the date. */
  tag?: string;
  /** The date steps back. */
  isQuiet?: boolean;
  /** It can't be chosen. */
  isClosed?: boolean;
}

export function dayKey({ year, month, date }: Omit<MonthCell, "isCurM">) {
  return `${year}-${month}-${date}`;
}

/** The weeks that show a month, from 1 for January. A month that ends with a full week gets one more. */
export function monthDay(
  year: number,
  month: number,
  weekstart = 0,
): MonthCell[] {
  const lead = (new Date(year, month - 1, 1).getDay() - weekstart + 7) % 7;
  const days = new Date(year, month, 0).getDate();
  const weeks = Math.floor((lead + days) / 7) + 1;
  return Array.from({ length: weeks * 7 }, (_, index) => {
    const day = new Date(year, month - 1, index - lead + 1);
    return {
      year: day.getFullYear(),
      month: formatNum(day.getMonth() + 1),
      date: formatNum(day.getDate()),
      isCurM: index >= lead && index < lead + days,
    };
  });
}

/** The row of a day, from 0; the first when the day isn't shown. */
export function weekOf(cells: readonly MonthCell[], day: string): number {
  const index = cells.findIndex((cell) => dayKey(cell) === day);
  return Math.max(0, Math.floor(index / 7));
}

export function weekdays(weekstart = 0): string[] {
  return Array.from(
    { length: 7 },
    (_, index) => "日一二三四五六"[(weekstart + index) % 7] ?? "",
  );
}

/** The first day of the month before or after. */
export function neighbourMonth(
  year: number,
  month: number,
  direction: "pre" | "next",
): string {
  const first = new Date(year, month - 1 + (direction === "pre" ? -1 : 1), 1);
  return `${first.getFullYear()}-${formatNum(first.getMonth() + 1)}-01`;
}

export function getDaysBetweenDates(one: string, other: string): number {
  // Read alike, as midnights without summer time.
  return Math.round(Math.abs(Date.parse(one) - Date.parse(other)) / 86_400_000);
}
