import { couponsHeld } from "../catalogue/coupons";
import { savingCardOf } from "../catalogue/members";
import { claimWeekCoupon, weekCoupons } from "../catalogue/week_coupons";
import { defineHandlers } from "../handlers";
import {
  numberOf,
  pageOf,
  requiredNumber,
  requiredText,
  signedIn,
  type Call,
} from "../school";

const cardOf = (call: Call<{ card_id?: unknown }>) =>
  savingCardOf(call, requiredNumber(call.body, "card_id"));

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
