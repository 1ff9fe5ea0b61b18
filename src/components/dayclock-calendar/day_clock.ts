/** Which days of the daily practice can be tapped, and what a tap tells the page. */
import type { PracticeDay } from "@/common/api/question";
import { getWeekdayName } from "@/common/utils/format";
import { getDaysBetweenDates } from "../month_days";

/** So many days back, a missed practice can be made up. */
export const makeUpDays = 7;

export type ClockDay = Pick<PracticeDay, "full_date" | "done" | "practice_id"> &
  Partial<PracticeDay>;

export interface DayClick {
  date: string;
  /** YYYY-MM. */
  month: string;
  /** 1 a day was tapped, 0 another month is shown. */
  type: 0 | 1;
  /** 0 when the first of the new month is out of reach. */
  status: 0 | 1;
  week?: string;
  done?: ClockDay["done"];
  practice_id?: ClockDay["practice_id"];
  /** The days with the mark of the one to make up. */
  monthDayData?: ClockDay[];
}

/** Marks a day for making up, and leaves the others as they are. */
export function markMakeUp(days: readonly ClockDay[], day: string): ClockDay[] {
  const isKnown = days.some(({ full_date }) => full_date === day);
  const own: ClockDay = { full_date: day, done: 0, practice_id: "" };
  return (isKnown ? days : [...days, own]).map((entry) =>
    entry.full_date === day ? { ...entry, replacement: 1 } : entry,
  );
}

function markOnly(days: readonly ClockDay[], day: string): ClockDay[] {
  return markMakeUp(
    days.map((entry) => ({ ...entry, replacement: 0 as const })),
    day,
  );
}

function entryOf(days: readonly ClockDay[], day: string) {
  const entry = days.find(({ full_date }) => full_date === day);
  return entry && { done: entry.done, practice_id: entry.practice_id };
}

/** Nothing for days still to come. */
export function tapDay(
  days: readonly ClockDay[],
  day: string,
  today: string,
): DayClick | undefined {
  if (day > today) return undefined;
  return {
    date: day,
    month: day.slice(0, 7),
    type: 1,
    status: 1,
    week: getWeekdayName(day),
    ...entryOf(days, day),
    monthDayData: day === today ? [...days] : markOnly(days, day),
  };
}

export function turnMonth(
  days: readonly ClockDay[],
  first: string,
  today: string,
): DayClick {
  const turned = { date: first, month: first.slice(0, 7), type: 0 } as const;
  if (getDaysBetweenDates(first, today) > makeUpDays) {
    return { ...turned, status: 0 };
  }
  return {
    ...turned,
    status: 1,
    ...entryOf(days, first),
    monthDayData: markOnly(days, first),
  };
}
