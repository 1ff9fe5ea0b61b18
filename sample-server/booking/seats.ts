/** What the timetable shows of the students' own bookings. */
import type { Call } from "../school";
import { bookingsOf, isLive, statusOf, type Booking } from "./orders";

type InSchool = Pick<Call, "school">;

/** Bookings of a session, paid or about to be. */
export const bookedSeats = (
  { school }: InSchool,
  sessionId: number,
): Booking[] =>
  bookingsOf(school).filter(
    (each) => each.session.id === sessionId && isLive(each),
  );

export const seatsTaken = (call: InSchool, sessionId: number): number =>
  bookedSeats(call, sessionId).reduce((sum, { seats }) => sum + seats, 0);

export const bookingOf = (
  call: InSchool & Pick<Call, "user">,
  sessionId: number,
): Booking | undefined =>
  bookedSeats(call, sessionId).find((each) => each.user.id === call.user?.id);

export const canSign = (booking: Booking): boolean =>
  !booking.session.series && statusOf(booking) === 1;
