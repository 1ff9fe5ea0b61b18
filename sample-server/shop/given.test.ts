/*
 * Follows goods that reach a student without the usual purchase, from points, vouchers and gifts,
 * through the request handlers. Every test starts with a new school, calls handlers by their path
 * and then compares balances, coupons, gifts and order lists. Each ends with `checkBooks`, so a
 * case that looks right to the student must also agree with the ledger. Payments with `wx` stay
 * open until `settle` is called, which lets a test look at an order before and after it is paid.
 */
import { beforeEach, expect, test } from "vitest";
import type { PointsOrder } from "../../src/common/api/integral_product";
import type { ShopOrder } from "../../src/common/api/order";
import { checkBooks } from "../books";
import { couponsHeld, heldCoupons } from "../catalogue/coupons";
import { handlers as pointsShop } from "../families/integral_product";
import { handlers as gifts } from "../families/gifts";
import { handlers as order } from "../families/order";
import { handlers as vouchers } from "../families/product_coupon";
import { handlers as shopOrders } from "../families/shop_orders";
import { findSale, points, refund, settle } from "../payments";
import { createSchool, type UserCall } from "../school";

const handlers = {
  ...pointsShop,
  ...gifts,
  ...order,
  ...shopOrders,
  ...vouchers,
};
let call: UserCall;
/**
 * Puts the body into the current `call` and runs the handler directly. An unknown path throws, so
 * a misspelt one can't pass for an empty reply.
 */
function ask<Reply>(path: string, body: Record<string, unknown> = {}): Reply {
  const handle = handlers[path];
  if (!handle) throw new Error(path);
  return handle({ ...call, body }) as Reply;
}
/**
 * Returns a function instead of calling, as `toThrow` has to make the call itself. Elsewhere the
 * second pair of brackets runs it.
 */
const exchange = (body: Record<string, unknown>) => () =>
  ask("/IntegralProduct/exchange", { number: 1, ...body });

// Ids, stock and balances belong to the school, so with a new one the fixed numbers below hold in
// any order of tests.
beforeEach(() => {
  const school = createSchool();
  const [user] = school.users;
  if (!user) throw new Error("no user");
  call = { school, user, body: {} };
});

test("what points buy stands in both order lists, and is paid for in points alone", () => {
  exchange({ id: 1, address_id: 1 })();
  exchange({ id: 2 })();
  // The student starts with 320 points; the two exchanges cost 120 and 50 and leave 150.
  expect(points.balance(call)).toBe(320 - 120 - 50);
  expect(heldCoupons(call)).toHaveLength(2);
  const inShop = ask<ShopOrder[]>("/user/orderList", { status: "all" });
  // The newest comes first. What was bought for 50 has nothing to ship and is at 4 at once, while
  // the parcel waits at 1.
  expect(inShop.map(({ status, pay_price }) => [status, pay_price])).toEqual([
    [4, 0],
    [1, 0],
  ]);
  const ofPoints = ask<PointsOrder[]>("/IntegralProduct/order");
  // The same two orders under the same ids, but here `pay_price` is in points instead of money.
  expect(ofPoints.map(({ id, pay_price }) => [id, pay_price])).toEqual([
    [inShop[0]?.id, 50],
    [inShop[1]?.id, 120],
  ]);
  checkBooks(call.school);
});

test("a refused exchange or claim takes nothing and leaves no order", () => {
  // These fail for different reasons: address, points, stock, the limit for one person, and a gift
  // that doesn't exist. The checks after them show that none left anything behind.
  expect(exchange({ id: 1 })).toThrow("请选择收货地址");
  expect(exchange({ id: 5, address_id: 1 })).toThrow("积分不足");
  expect(exchange({ id: 6 })).toThrow("商品库存不足");
  expect(exchange({ id: 4, number: 2 })).toThrow("每人限兑1件");
  expect(() => ask("/user/receiveGift", { id: 1 })).toThrow("赠品不存在");
  expect(points.balance(call)).toBe(320);
  expect(ask("/user/orderList", { status: "all" })).toEqual([]);
  checkBooks(call.school);
});

test("a cancelled order gives back no coupon of a refunded voucher", () => {
  const { order_id } = ask<{ order_id: number }>(
    "/productCoupon/couponCreateOrder",
    { coupon_id: 2003, pay_type: "yue" },
  );
  const product = { type: "normal", product_id: 305, attr_id: 3051, number: 1 };
  // Uses the newest coupon, the one from the voucher, and leaves the order unpaid so that it
  // merely holds it.
  const order = ask<{ order_id: number }>("/order/create", {
    ...product,
    coupon_id: heldCoupons(call).at(-1)?.id,
    pay_type: "wx",
  });
  expect(heldCoupons(call).at(-1)?.isUsed).toBe(true);
  // The voucher is refunded while its coupon is still held. Cancelling then releases the hold, and
  // that must not bring the coupon back among those waiting for use.
  refund(findSale(call, order_id));
  ask("/user/cancelOrder", order);
  expect(couponsHeld(call, "wait")).toHaveLength(1);
  checkBooks(call.school);
});

test("a paid order brings its gifts, each to be claimed once", () => {
  const product = { type: "normal", product_id: 302, attr_id: 3021, number: 1 };
  const { order_id, payment } = ask<{ order_id: number; payment: string }>(
    "/order/create",
    { ...product, pay_type: "wx" },
  );
  // Gifts are promised on delivery, so an unpaid order has brought none yet.
  expect(ask("/user/myGift")).toEqual([]);
  settle({ ...call, body: { payment } });
  expect(ask("/user/myGift")).toHaveLength(2);
  // The refusal must leave the gift open, or the claim on the next line would fail.
  expect(() => ask("/user/receiveGift", { id: 1 })).toThrow("请选择收货地址");
  ask("/user/receiveGift", { id: 1, address_id: 1 });
  expect(() => ask("/user/receiveGift", { id: 1, address_id: 1 })).toThrow(
    "赠品已领取",
  );
  // The claimed gift is an order of its own and waits to be shipped. The purchase itself needed no
  // address, so it isn't in this list.
  const orders = ask<ShopOrder[]>("/user/orderList", { status: "unship" });
  expect(orders).toHaveLength(1);
  expect(orders[0]?.id).not.toBe(order_id);
  checkBooks(call.school);
});
