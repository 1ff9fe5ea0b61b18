/*
 * Checks which single button the bar offers for a product, its spec and the surroundings, and that
 * the list is empty where there is neither shop nor college. The fixtures vary one base, so a row
 * shows what its outcome hangs on.
 */
import { expect, test } from "vitest";
import { barButtons } from "./bar_buttons";

const shop = {
  isShop: true,
  isCollege: false,
  isLogin: true,
  isRefused: false,
};
const guest = { ...shop, isLogin: false };
const college = { ...shop, isShop: false, isCollege: true };
/**
 * `as const` keeps the literal 0 or 1, which would otherwise widen to `number` in the object.
 */
const course = { product_type: 3, power: 0 as const };
const owned = { product_type: 3, power: 1 as const };
const paid = { sale_price: 9 };
const free = { sale_price: 0 };

// The rows also fix which rule wins: a guest gets the login even for something free. Without a
// spec the price becomes `NaN`, not 0, so the text isn't "免费领取".
test.each([
  ["a guest", course, free, guest, "立即抢购", "login"],
  ["something to pay for", course, paid, shop, "立即抢购", "buy"],
  ["something free", course, free, shop, "免费领取", "buy"],
  ["nothing to choose", course, undefined, shop, "立即抢购", "buy"],
  ["an owner", owned, paid, shop, "去学习", "study"],
  [
    "an owner of questions",
    { ...owned, product_type: "8" },
    paid,
    shop,
    "查看答题记录",
    "history",
  ],
  [
    "a phone that nothing is sold on",
    course,
    free,
    { ...shop, isRefused: true },
    "IOS支付暂不可用",
    undefined,
  ],
  [
    "a bundle on such a phone",
    { ...course, product_type: 7 },
    paid,
    { ...shop, isRefused: true },
    "立即抢购",
    "buy",
  ],
  ["a college", course, paid, college, "去学习", "study"],
  [
    "a college's questions",
    { ...course, product_type: 8 },
    paid,
    college,
    "去学习",
    "catalogue",
  ],
  [
    "a college's guest",
    course,
    paid,
    { ...college, isLogin: false },
    "去学习",
    "login",
  ],
])("for %s", (_, product, spec, around, text, action) => {
  // `toEqual` ignores undefined properties, so the button without an action matches too.
  expect(barButtons(product, spec, around)).toEqual([{ text, action }]);
});

test("a school that neither sells nor teaches here offers nothing", () => {
  expect(barButtons(course, paid, { ...shop, isShop: false })).toEqual([]);
});
