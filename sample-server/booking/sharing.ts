/** Links to what the campuses offer. Sessions, courses, cards and their sales never share a number. */
import { bookingPages } from "../../src/common/schedule/booking_pages";
import type { Call } from "../school";
import { cards, haggleOffers, salesOfCards } from "./cards";
import { courses } from "./school";
import { sessionOf } from "./sessions";

const has = (list: { id: number }[], id: number) =>
  list.some((each) => each.id === id);

/**
 * Looks the number up among courses, cards, sales and haggles; one found in none of them is taken
 * for a session, and sessionOf refuses it if there is no such session either.
 */
function routeOf(id: number): string {
  if (has(courses, id)) return `${bookingPages.course}?id=${id}`;
  if (has(cards, id)) return `${bookingPages.card}?id=${id}`;
  if (has(salesOfCards(), id)) return `${bookingPages.sale}?id=${id}`;
  if (has(haggleOffers(), id)) return `${bookingPages.haggle}?id=${id}`;
  const { campus, date } = sessionOf(id);
  // A package has no single date, so its link ends in an empty date.
  return `${bookingPages.session}?id=${id}&shop_id=${campus.id}&date=${date}`;
}

/**
 * Every route already carries a query, so shareId can follow with "&"; it is 0 when nobody is
 * signed in.
 */
export const campusLink = ({ origin = "", user }: Call, id: number): string =>
  `${origin}/#${routeOf(id)}&shareId=${user?.id ?? 0}`;
