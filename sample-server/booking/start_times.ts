/** When a private lesson can begin. */
import { minutesOf, timeOfDay } from "../../src/common/schedule/lesson_hours";
import { timeText } from "../dates";
import { Refusal, type School } from "../school";
import { bookedSeats } from "./seats";
import type { Session } from "./sessions";

/**
 * The time must be strictly later than now plus the hours. An impossible time such as 99:99 parses
 * to NaN, which compares as false and so counts as not ahead.
 */
export const isAhead = (day: string, time: string, hours = 0) =>
  Date.parse(`${day}T${time}`) > Date.now() + hours * 3_600_000;

/** 0 when it isn't for the student to choose, 1 at any time between two, 2 at one of several. */
export const startMethodOf = ({ kind, teacher }: Session): number =>
  kind === 1 ? (teacher.id % 2) + 1 : 0;

/**
 * Includes the starts of orders still waiting for payment, since bookedSeats counts them as well.
 */
const startsTaken = (school: School, session: Session): number[] =>
  bookedSeats({ school }, session.id).map(({ startTime }) =>
    minutesOf(startTime),
  );

/** The two bounds, or the starts that are free. */
export function startsOf(school: School, session: Session): string[] {
  const { date, start, end, duration, othersBooked, seats } = session;
  const from = minutesOf(start);
  if (startMethodOf(session) === 1) {
    // A lesson has to end within the day: 20:30 less 90 minutes makes 19:00 the latest start.
    const latest = minutesOf(end) - duration;
    // Full quarters of an hour from now on.
    const now = minutesOf(timeText(Date.now()).slice(-5));
    // A full quarter moves on too: at 09:30, 570 / 15 is 38, so the next one is 39 * 15 = 585, or
    // 09:45.
    const next = (Math.floor(now / 15) + 1) * 15;
    // Late in the day the next quarter may lie past the latest start; the minimum keeps the two
    // bounds from crossing.
    const earliest = isAhead(date, start) ? from : Math.min(next, latest);
    return [earliest, latest].map(timeOfDay);
  }
  if (startMethodOf(session) === 0) return [];
  const taken = startsTaken(school, session);
  // Starts lie two hours apart, and others' bookings use up the earliest: six seats from 09:00
  // with one booked leave 11:00 to 19:00.
  return Array.from({ length: seats }, (_, i) => from + i * 120)
    .slice(othersBooked)
    .filter((each) => !taken.includes(each))
    .map(timeOfDay)
    .filter((each) => isAhead(date, each));
}

export function checkStart(
  school: School,
  session: Session,
  start: string,
): void {
  // The bounds below are compared as text, which only works for two-digit hours and minutes.
  if (!/^\d\d:\d\d$/.test(start)) throw new Refusal("请选择上课时间");
  if (!isAhead(session.date, start))
    throw new Refusal("该时间已过，请重新选择");
  const starts = startsOf(school, session);
  const [from = "", to = ""] = starts;
  const isOffered =
    startMethodOf(session) === 1
      ? start >= from && start <= to
      : starts.includes(start);
  // The bounds of method 1 take no account of bookings, so overlaps are caught here: with 90
  // minutes, a lesson at 10:00 rules out 09:00 and 11:00 but not 11:30.
  const isTaken = startsTaken(school, session).some(
    (each) => Math.abs(each - minutesOf(start)) < session.duration,
  );
  if (!isOffered || isTaken) throw new Refusal("该时间不能预约，请重新选择");
}
