/*
 * Lists membership levels and saving cards and sells both. An order takes its title and price from
 * the school's own records, with the body naming only the id and the period. Nothing is granted
 * while ordering: the deliver callback given to sell does that.
 */
import {
  giveSavingCard,
  growthOf,
  memberLevel,
  memberLevels,
  openLevel,
  planFor,
  savingCardOf,
  savingCards,
} from "../catalogue/members";
import { defineHandlers } from "../handlers";
import { sell } from "../payments";
import { requiredNumber, requiredText, signedIn } from "../school";

export const handlers = defineHandlers({
  "/vipLevel/list": (call) => ({
    list: memberLevels(call),
    cards: savingCards(call),
    user_exp: growthOf(call),
    template_one: "",
    template_Ids: [],
  }),
  "/vipLevel/detail": signedIn((call) =>
    memberLevel(call, requiredNumber(call.body, "id")),
  ),
  "/vipLevel/createOrder": signedIn((call) => {
    const id = requiredNumber(call.body, "vip_id");
    const valid_date = requiredText(call.body, "valid_date");
    const level = memberLevel(call, id);
    const { price, valid_date_str } = planFor(level, valid_date);
    return sell(call, {
      title: `${level.name}${valid_date_str}`,
      price,
      deliver: () => openLevel(call, id, valid_date),
    });
  }),
  "/VipLevel/createSavingCardOrder": signedIn((call) => {
    const id = requiredNumber(call.body, "card_id");
    const card = savingCardOf(call, id);
    // A card that is already open costs renewal_price, any other costs price; this is settled when
    // ordering, not on delivery.
    return sell(call, {
      title: card.name,
      price: card.open ? card.renewal_price : card.price,
      deliver: () => giveSavingCard(call, id),
    });
  }),
});
