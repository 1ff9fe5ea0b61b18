/*
 * Serves the haggle offers, the student's own haggle on an offer, and the log of help given.
 * Offers come from the cards module and purchases from the haggles module; only the detail request
 * joins the two.
 */
import { findHaggleOffer, haggleOffers } from "../booking/cards";
import {
  haggleFor,
  haggleOf,
  helpLog,
  statusOfPurchase,
} from "../booking/haggles";
import { matches } from "../booking/school";
import { defineHandlers } from "../handlers";
import { numberOf, pageOf, requiredNumber } from "../school";

export const handlers = defineHandlers({
  "/ScheduleHaggle/list": ({ body }) =>
    pageOf(
      haggleOffers().filter(({ name }) => matches(name, body)),
      body,
    ),
  "/ScheduleHaggle/detail": (call) => {
    const offer = findHaggleOffer(requiredNumber(call.body, "id"));
    const own = haggleOf(call, offer.id);
    // Without a haggle of the student's own this stays undefined, and the offer goes out without
    // an order.
    const order = own && { id: own.id, status: statusOfPurchase(own) };
    return { ...offer, order };
  },
  "/ScheduleHaggle/orderDetail": (call) =>
    haggleFor(call, requiredNumber(call.body, "order_id")),
  "/ScheduleHaggle/haggleLog": ({ school, body }) => {
    const order = numberOf(body, "order_id");
    // The activity is demanded only when no order is named; otherwise 0 is passed in its place.
    const activity = order ? 0 : requiredNumber(body, "activity_id");
    return pageOf(helpLog(school, order, activity), body);
  },
});
