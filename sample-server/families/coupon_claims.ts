import { couponsHeld } from "../catalogue/coupons";
import { savingCards } from "../catalogue/members";
import { claimWeekCoupon, weekCoupons } from "../catalogue/week_coupons";
import { defineHandlers } from "../handlers";
import {
  numberOf,
  pageOf,
  Refusal,
  requiredNumber,
  requiredText,
  signedIn,
  type Call,
} from "../school";

function cardOf(call: Call<{ card_id?: unknown }>) {
  const id = requiredNumber(call.body, "card_id");
  const card = savingCards(call).find((each) => each.id === id);
  if (!card) throw new Refusal("省钱卡不存在");
  return card;
}

export const handlers = defineHandlers({
  "/user/myCoupon": signedIn((call) =>
    pageOf(couponsHeld(call, requiredText(call.body, "status")), call.body),
  ),
  "/VipLevel/changeWeek": (call) => {
    const { school, user, body } = call;
    const week = requiredNumber(body, "week_num");
    return weekCoupons(user && { school, user }, cardOf(call), week);
  },
  "/VipLevel/reciveSavingCoupon": signedIn((call) => {
    const { body } = call;
    const week = requiredNumber(body, "week_num");
    claimWeekCoupon(call, cardOf(call), week, numberOf(body, "key"));
  }),
});
