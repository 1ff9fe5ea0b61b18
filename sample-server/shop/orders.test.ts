/*
 * Takes orders from the cart or a single product through confirmation, payment and cancelling, by
 * way of the request handlers. Stock, coupons, wallet and points are read before and after, to
 * show what an unpaid order holds and what a refused one leaves alone. A new school is set up for
 * every test, so ids count from the start and the fixed amounts hold. `checkBooks` compares the
 * result with the ledger wherever money might have moved.
 */
import { beforeEach, expect, test } from "vitest";
import { checkBooks } from "../books";
import { lapseMemberships } from "../memberships";
import { points, settle, wallet } from "../payments";
import { addSampleOrders } from "./sample_orders";
import { createSchool, type UserCall } from "../school";
import { handlers as cart } from "../families/cart";
import { handlers as order } from "../families/order";
import { handlers as product } from "../families/product";
import { handlers as shopOrders } from "../families/shop_orders";
import type { PurchaseRecord } from "../../src/common/api/product";
import type {
  OrderConfirmation,
  PaymentTicket,
  ShopOrder,
} from "../../src/common/api/order";

const handlers = { ...cart, ...order, ...product, ...shopOrders };
let call: UserCall;
/**
 * The reply type is the caller's word and isn't checked; the handler gets the current student with
 * the given body.
 */
function ask<Reply>(path: string, body: Record<string, unknown>): Reply {
  const handle = handlers[path];
  if (!handle) throw new Error(path);
  return handle({ ...call, body }) as Reply;
}
const detail = (id: number) => ask<ShopOrder>("/user/orderDetail", { id });
/**
 * Reads stock the way a student sees it, by putting one piece in the cart and taking it out again.
 * New lines go to the end, so the last is the one just added. With no piece left, adding throws,
 * and a test can expect that.
 */
const stockOf = (spec_id: number, product_id: number) => {
  ask("/cart/addcart", { product_id, spec_id, number: 1 });
  const [line] = ask<{ id: number; specs: { stock_num: number }[] }[]>(
    "/cart/list",
    {},
  ).slice(-1);
  ask("/cart/removeCart", { cart_ids: `${line?.id}` });
  return line?.specs[0]?.stock_num;
};

// The `beforeEach` below applies here too, since hooks are registered before the tests run.
test("the sample student's orders add up", () => {
  addSampleOrders(call.school);
  checkBooks(call.school);
  expect(ask("/user/orderList", { status: "all" })).toHaveLength(9);
});

beforeEach(() => {
  const school = createSchool();
  const [user] = school.users;
  if (!user) throw new Error("no user");
  call = { school, user, body: {} };
});

test("an order costs what its confirmation said, to the cent, and its lines add up", () => {
  // Members pay no shipping.
  lapseMemberships(call.school);
  // Two products with several pieces each, so that a coupon has to be split and rounding can show.
  for (const [product_id, spec_id, number] of [
    [102, 1022, 3],
    [103, 1031, 2],
  ]) {
    ask("/cart/addcart", { product_id, spec_id, number });
  }
  // In a new cart the first two lines have the ids 1 and 2.
  const selection = { type: "cart", cart_ids: "1,2", address_id: 1 };
  const { priceData, coupon_id } = ask<OrderConfirmation>(
    "/order/sure",
    selection,
  );
  const { price, activityAmount, couponFee, shippingFee, payAmount } =
    priceData;
  // Compared in whole cents, as sums of decimals can differ in their last digits. With memberships
  // lapsed there is no member discount to subtract.
  expect(Math.round(payAmount * 100)).toBe(
    Math.round((price - activityAmount - couponFee + shippingFee) * 100),
  );
  // The coupon that the confirmation recommended has to be named here, because an order doesn't
  // pick one by itself.
  const ticket = ask<PaymentTicket>("/order/create", {
    ...selection,
    coupon_id,
    pay_type: "wx",
  });
  expect(detail(ticket.order_id)).toMatchObject({
    status: 0,
    pay_price: payAmount,
  });
  // The lines leave the cart when the order is made, not when it is paid.
  expect(ask("/cart/list", {})).toEqual([]);
  settle({ ...call, body: { payment: ticket.payment } });
  expect(detail(ticket.order_id).status).toBe(1);
  const [purchase] = ask<PurchaseRecord[]>("/product/buyLog", {
    product_id: 102,
  });
  // The log shows the purchase after payment, with the name of the buyer masked.
  expect(purchase).toMatchObject({ nickname: "林**", num: 3 });
  checkBooks(call.school);
});

test("an unpaid order holds its goods and its coupon until it is cancelled", () => {
  // Five is the whole stock of this version, so the order leaves nothing for anyone else.
  const body = {
    type: "normal",
    product_id: 101,
    attr_id: 1012,
    number: 5,
    address_id: 1,
  };
  const { coupon_id } = ask<OrderConfirmation>("/order/sure", body);
  expect(coupon_id).toBeGreaterThan(0);
  const { order_id } = ask<PaymentTicket>("/order/create", {
    ...body,
    coupon_id,
    pay_type: "ali",
  });
  expect(() => stockOf(1012, 101)).toThrow("商品库存不足");
  // The same selection gets no coupon now, because the unpaid order holds it.
  expect(ask<OrderConfirmation>("/order/sure", body).coupon_id).toBe(0);
  ask("/user/cancelOrder", { order_id });
  // Cancelling gives back both the five pieces and the coupon, while the order stays visible as
  // closed.
  expect(stockOf(1012, 101)).toBe(5);
  expect(ask<OrderConfirmation>("/order/sure", body).coupon_id).toBe(coupon_id);
  expect(detail(order_id).status).toBe(5);
});

test("what is refused leaves no order and no trace", () => {
  const body = { type: "normal", product_id: 101, attr_id: 1012, number: 1 };
  // Gives `toThrow` a function to call, with the fields of each case laid over a body that lacks
  // an address.
  const create = (more: object) => () =>
    ask("/order/create", { ...body, pay_type: "yue", ...more });
  expect(create({})).toThrow("请选择收货地址");
  // Six is one more than the stock. Four are there, but cost more than the 128.5 in the wallet, so
  // this one fails at the payment.
  expect(create({ address_id: 1, number: 6 })).toThrow("商品库存不足");
  expect(create({ address_id: 1, number: 4 })).toThrow("余额不足");
  expect(create({ address_id: 9 })).toThrow("地址不存在");
  expect(ask("/user/orderList", { status: "all" })).toEqual([]);
  // The full five in stock show that the failed payment kept no pieces.
  expect([stockOf(1012, 101), wallet.balance(call), points.balance(call)]) //
    .toEqual([5, 128.5, 320]);
  checkBooks(call.school);
});
