/** Seats that this school's students have taken. */
import { schoolState, type Call } from "../school";

export interface BookedSeats {
  userId: number;
  orderId: number;
  count: number;
  /** Whether the lesson still waits for the student to sign in. */
  canSign: boolean;
}

/** By sessions. */
export const bookedSeats = schoolState(() => new Map<number, BookedSeats[]>());

export const seatsTaken = ({ school }: Call, sessionId: number): number =>
  (bookedSeats(school).get(sessionId) ?? []).reduce(
    (sum, { count }) => sum + count,
    0,
  );

export const bookingOf = (
  { school, user }: Call,
  sessionId: number,
): BookedSeats | undefined =>
  bookedSeats(school)
    .get(sessionId)
    ?.find(({ userId }) => userId === user?.id);
