/*
 * Checks the one button offered for a camp's period, from its stage, whether the student has it,
 * and its price. A guest and a college are settled before the period is looked at, which is why
 * the college row can do without one.
 */
import { expect, test } from "vitest";
import { campButtons } from "./camp_buttons";

const shop = { isShop: true, isCollege: false, isLogin: true, moneySign: "¥" };
const guest = { ...shop, isLogin: false };
const college = { ...shop, isShop: false, isCollege: true };
/**
 * By default a period that isn't owned, costs 99 and has no promotion. `never` lets this partial
 * object pass as the parameter's type.
 */
const period = (stage: number, power = 0, sale_price = 99, activity = {}) =>
  // Flags may come as texts.
  ({
    stage: String(stage),
    power: String(power),
    sale_price,
    activity,
  }) as never;
/**
 * The promotion's price replaces the plain one: the button says 59, not 99.
 */
const onSale = period(2, 0, 99, { type: "1", act_price: 59 });
const others = "新营期筹备中，看看其他";

test.each([
  ["a guest", period(2), guest, "立即抢购", "login"],
  ["a college", undefined, college, "去学习", "study"],
  ["nothing left", undefined, shop, "已结束", undefined],
  ["enrolling", period(2), shop, "立即购买¥99", "buy"],
  ["on sale", onSale, shop, "立即购买¥59", "buy"],
  ["free", period(2, 0, 0), shop, "立即购买", "buy"],
  ["enrolled", period(2, 1), shop, "去学习", "study"],
  ["running with the student", period(4, 1), shop, "去学习", "study"],
  ["running without", period(4), shop, others, "others"],
  ["about to begin with the student", period(3, 1), shop, "去学习", "study"],
  ["to come", period(1), shop, others, "others"],
])("a camp: %s", (_, chosen, around, text, action) => {
  expect(campButtons(chosen, around)).toEqual([{ text, action }]);
});
