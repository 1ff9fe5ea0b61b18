/*
 * Lists the cards that fit both the campus and the name in the request, page by page, and finds
 * one by id.
 */
import { cards, findCard } from "../booking/cards";
import { isAt, matches } from "../booking/school";
import { defineHandlers } from "../handlers";
import { pageOf, requiredNumber } from "../school";

export const handlers = defineHandlers({
  "/ScheduleCard/list": ({ body }) =>
    pageOf(
      cards.filter(
        (card) => isAt(card.campuses, body) && matches(card.name, body),
      ),
      body,
    ),
  "/ScheduleCard/detail": ({ body }) => findCard(requiredNumber(body, "id")),
});
