/** A day of a month calendar. Each feature adds its marks, 1 when they apply. */
export interface CalendarDay {
  /** YYYY-MM-DD, as `date`, which some calendars read instead. */
  full_date: string;
  date: string;
  day: number;
  week: string;
  is_today: 0 | 1;
}

/** `is_live` 1: a live session takes place. */
export type LiveDay = CalendarDay & { is_live: number };
/** `extra`: what training camps also say of the day, empty for nothing. */
export type CourseDay = CalendarDay & { is_course: number; extra?: string };
export type WordDay = CalendarDay & { is_study: number };
