/*
 * Takes one student through the life of a saving card's weekly coupons on a fake clock. Claims are
 * refused or accepted as the days move on, and the offers and held coupons are compared after each
 * step. The steps build on each other, so their order matters.
 */
import { afterEach, expect, test, vi } from "vitest";
import { checkBooks } from "../books";
import { createSchool } from "../school";
import { couponsHeld, heldCoupons, usableCoupons } from "./coupons";
import { giveSavingCard, savingCards } from "./members";
import { claimWeekCoupon } from "./week_coupons";

afterEach(() => vi.useRealTimers());

test("a card's coupons are claimed once, one a day, and run out", () => {
  vi.useFakeTimers();
  const school = createSchool();
  const [user] = school.users;
  if (!user) throw new Error("nobody there");
  const call = { school, user, body: {} };
  // The card is read anew for each claim, since its week and whether it is open change with time.
  const claim = (week: number, place: number) => {
    const [card] = savingCards(call);
    if (card) claimWeekCoupon(call, card, week, place);
  };
  const offers = () =>
    savingCards(call)[0]?.coupons.map(
      ({ is_revice, end_time, coupon_status_str }) =>
        is_revice ? coupon_status_str || end_time : "",
    );
  const later = (days: number) => vi.advanceTimersByTime(days * 86_400_000);

  expect(() => claim(1, 0)).toThrow("请先开通省钱卡");
  giveSavingCard(call, 1);
  expect(() => claim(2, 0)).toThrow("未到领取开放周期");
  claim(1, 0);
  expect(offers()).toEqual([7 * 86_400, "", ""]);
  expect(() => claim(1, 0)).toThrow("您已领取过该优惠券");
  expect(() => claim(1, 1)).toThrow("今日已领取");
  expect(usableCoupons(call, [{ id: 304, price: 89 }])).toHaveLength(2);

  later(1);
  claim(1, 1);
  const used = heldCoupons(call).at(-1);
  if (used) used.isUsed = true;
  later(5.9);
  expect(offers()).toEqual([expect.any(Number), "已使用", ""]);
  // Now 7.1 days have passed: the first coupon has run out, and the new week's offers are
  // unclaimed.
  later(0.2);
  expect(couponsHeld(call, "expire")).toHaveLength(1);
  expect(usableCoupons(call, [{ id: 304, price: 89 }])).toHaveLength(1);
  expect(offers()).toEqual(["", "", ""]);

  later(21);
  giveSavingCard(call, 1);
  claim(1, 0);
  // It was marked by hand, without an order, so the mark goes before the books are checked.
  if (used) used.isUsed = false;
  checkBooks(school);
});
