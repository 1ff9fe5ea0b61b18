import { cards, findCard, isSoldAt, matches } from "../booking/cards";
import { defineHandlers } from "../handlers";
import { pageOf, requiredNumber } from "../school";

export const handlers = defineHandlers({
  "/ScheduleCard/list": ({ body }) =>
    pageOf(
      cards.filter((card) => isSoldAt(card, body) && matches(card.name, body)),
      body,
    ),
  "/ScheduleCard/detail": ({ body }) => {
    const card = findCard(requiredNumber(body, "id"));
    return { ...card, card_items: card.items };
  },
});
