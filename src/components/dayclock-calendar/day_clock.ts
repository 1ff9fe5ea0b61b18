/** Which days of the daily practice can be tapped, and what a tap tells the page. */
import type { PracticeDay } from "@/common/api/question";
import {
  dayTapped,
  getDaysBetweenDates,
  monthTurned,
  type CalendarClick,
} from "../month_days";

/** So many days back, a missed practice can be made up. */
export const makeUpDays = 7;

export type ClockDay = Pick<PracticeDay, "full_date" | "done" | "practice_id"> &
  Partial<PracticeDay>;

export interface DayClick extends CalendarClick {
  /** 0 when the first of the new month is out of reach. */
  status: 0 | 1;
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
    ...dayTapped(day),
    status: 1,
    ...entryOf(days, day),
    monthDayData: day === today ? [...days] : markOnly(days, day),
  };
}

export function turnMonth(
  days: readonly ClockDay[],
  first: string,
  today: string,
): DayClick {
  const turned = monthTurned(first);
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
