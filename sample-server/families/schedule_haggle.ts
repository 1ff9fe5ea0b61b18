import { findHaggleOffer, haggleOffers, matches } from "../booking/cards";
import { defineHandlers } from "../handlers";
import { pageOf, requiredNumber } from "../school";

export const handlers = defineHandlers({
  "/ScheduleHaggle/list": ({ body }) =>
    pageOf(
      haggleOffers().filter(({ name }) => matches(name, body)),
      body,
    ),
  "/ScheduleHaggle/detail": ({ body }) =>
    findHaggleOffer(requiredNumber(body, "id")),
});
