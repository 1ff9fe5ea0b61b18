/*
 * Lists the sales of cards, filtered by name before the page is cut, and finds a single sale by
 * its id.
 */
import { findSaleOfCards, salesOfCards } from "../booking/cards";
import { matches } from "../booking/school";
import { defineHandlers } from "../handlers";
import { pageOf, requiredNumber } from "../school";

export const handlers = defineHandlers({
  "/ScheduleSellCard/list": ({ body }) =>
    pageOf(
      salesOfCards().filter(({ name }) => matches(name, body)),
      body,
    ),
  "/ScheduleSellCard/detail": ({ body }) =>
    findSaleOfCards(requiredNumber(body, "id")),
});
