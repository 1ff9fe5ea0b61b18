/**
 * Bookings of sessions. A booking's state, the seats it takes and what it uses of a card all follow from its sale
 * and from what has happened to it since: nothing has to be given back when it ends.
 */
import { toCents } from "../money";
import { salesOf, type Owner, type Sale } from "../payments";
import { schoolState, type School } from "../school";
import type { Session } from "./sessions";
import type { HeldCard } from "./user_cards";

/** A request to give something bought back. */
export interface RefundRequest {
  reason: string;
  at: number;
  state: "open" | "refused" | "granted" | "withdrawn";
  answeredAt?: number;
}

export interface Booking extends Owner {
  id: number;
  session: Session;
  seats: number;
  startTime: string;
  endTime: string;
  notes: string;
  /** A package's lessons share the sale of their package. */
  sale: Sale;
  times: { made: number; paid?: number };
  card?: HeldCard;
  /** What it takes from that card, in lessons or money. */
  spent: number;
  isSigned: boolean;
  isReviewed: boolean;
  requests: RefundRequest[];
  /** The package that a lesson came with. */
  whole?: Booking;
  /** Made with the school, before any student came. */
  isSample?: boolean;
}

const bookings = schoolState((): Booking[] => []);

/** The oldest first. */
export function bookingsOf(school: School): Booking[] {
  // Closes what nobody has paid for in time.
  salesOf(school);
  return bookings(school);
}

/** What the student has booked since the school opened, packages as a whole. */
export const newBookings = ({ school, user }: Owner): Booking[] =>
  bookingsOf(school).filter(
    (each) => !each.isSample && each.user.id === user.id && !each.whole,
  );

/** Paid, or about to be. */
export const isLive = ({ sale }: Booking) =>
  sale.state === "unpaid" || sale.state === "paid";

/** What was taken from a card and not given back. */
export const spentFrom = (card: HeldCard): number =>
  toCents(
    bookingsOf(card.school)
      .filter((each) => each.card === card && isLive(each))
      .reduce((sum, { spent }) => sum + spent, 0),
  );
