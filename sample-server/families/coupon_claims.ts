/*
 * Serves coupon posters, the coupons a student holds and the weekly coupons of a saving card.
 * Visitors may look at posters and weeks; claiming and the own list need a signed-in user.
 */
import type { CouponPoster } from "../../src/common/api/coupon";
import { hasThreshold } from "../../src/common/utils/coupon";
import { couponFor, couponsHeld } from "../catalogue/coupons";
import { savingCardOf } from "../catalogue/members";
import { claimWeekCoupon, weekCoupons } from "../catalogue/week_coupons";
import { dayText, daysFromNow } from "../dates";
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

function posterOf(call: Call): CouponPoster {
  const coupon = couponFor(call, requiredNumber(call.body, "coupon_id"));
  // The texts depend on the coupon: whether it is tied to products, and whether it has a minimum.
  // The dates move with today, from 5 days back to 25 ahead.
  return {
    ...coupon,
    coupon_desc: coupon.products
      ? "指定商品可用，每笔订单限用一张"
      : "全场通用，每笔订单限用一张",
    price_desc: hasThreshold(coupon)
      ? `满${coupon.min_pay_amount}元可用`
      : "无门槛立减券",
    receive_begin_time: dayText(daysFromNow(-5)),
    receive_end_time: dayText(daysFromNow(25)),
  };
}

export const handlers = defineHandlers({
  "/coupon/poster": posterOf,
  "/user/myCoupon": signedIn((call) =>
    pageOf(couponsHeld(call, requiredText(call.body, "status")), call.body),
  ),
  "/VipLevel/changeWeek": (call) => {
    const { school, user, body } = call;
    const week = requiredNumber(body, "week_num");
    // `user &&` passes undefined on for a visitor, so the week can be shown without an owner.
    return weekCoupons(user && { school, user }, cardOf(call), week);
  },
  "/VipLevel/reciveSavingCoupon": signedIn((call) => {
    const { body } = call;
    const week = requiredNumber(body, "week_num");
    // `key` picks the coupon within the week; card and week are read the same way as when the week
    // is shown.
    claimWeekCoupon(call, cardOf(call), week, numberOf(body, "key"));
  }),
});
