/** What the timetable shows of the students' own bookings. */
import { sumOf } from "../money";
import type { Call } from "../school";
import { bookingsOf, isLive, type Booking } from "./bookings";
import type { Session } from "./sessions";

type InSchool = Pick<Call, "school">;

/** Bookings of a session, paid or about to be. */
export const bookedSeats = (
  { school }: InSchool,
  sessionId: number,
): Booking[] =>
  bookingsOf(school).filter(
    (each) => each.session.id === sessionId && isLive(each),
  );

export function seatsLeft(
  call: InSchool,
  { id, seats, othersBooked }: Session,
): number {
  const taken = sumOf(bookedSeats(call, id).map((each) => each.seats));
  return Math.max(0, seats - othersBooked - taken);
}

export const bookingOf = (
  call: InSchool & Pick<Call, "user">,
  sessionId: number,
): Booking | undefined =>
  bookedSeats(call, sessionId).find((each) => each.user.id === call.user?.id);
