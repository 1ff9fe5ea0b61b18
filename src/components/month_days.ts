/** The days of a month calendar. Days are texts, YYYY-MM-DD: they compare and travel as they are. */
import { formatNum } from "@/common/utils/format";

export interface MonthCell {
  year: number;
  /** Two digits, like the date. */
  month: string;
  date: string;
  /** Belongs to the shown month, and not to a neighbour. */
  isCurM: boolean;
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
