/*
 * Takes shop orders through refund, return and replacement by calling the handlers directly as the
 * sample student. buy places and pays an order, apply files a request for some of its lines,
 * answer plays the merchant, and read fetches the order to be checked. They share one call object,
 * made anew with its school before each test, and ask checks the books after each request.
 */
import { beforeEach, expect, test } from "vitest";
import type {
  AfterSaleLogRow,
  PaymentTicket,
  ShopOrder,
} from "../../src/common/api/order";
import { checkBooks } from "../books";
import { handlers as afterSale } from "../families/after_sale";
import { handlers as cart } from "../families/cart";
import { handlers as order } from "../families/order";
import { handlers as product } from "../families/product";
import { handlers as shopOrders } from "../families/shop_orders";
import { lapseMemberships } from "../memberships";
import { points, settle, wallet } from "../payments";
import { createSchool, type UserCall } from "../school";

const handlers = { ...afterSale, ...cart, ...order, ...product, ...shopOrders };
let call: UserCall;
function ask<Reply>(path: string, body: Record<string, unknown>): Reply {
  const reply = handlers[path]?.({ ...call, body }) as Reply;
  // Run after each successful request, so a failure here points to the step just taken.
  checkBooks(call.school);
  return reply;
}

const read = (id: number) =>
  ask<ShopOrder>("/user/orderDetail", { id, show_refund_text: 2 });
const answer = (order_id: number, act: string) =>
  ask("/sample/merchant", { order_id, act });
const accessTo = (id: number) =>
  Number(ask<{ power: number }>("/product/detail", { id }).power);

/** Goods and a course in one order, paid from the wallet or on the phone. */
function buy(pay_type: "yue" | "wx"): number {
  ask("/cart/addcart", { product_id: 103, spec_id: 1031, number: 2 });
  ask("/cart/addcart", { product_id: 306, spec_id: 3061, number: 1 });
  // The cart ids are fixed, so the two rows just added must be the first in a fresh cart. buy
  // therefore works once per school.
  const { order_id, payment } = ask<PaymentTicket>("/order/create", {
    type: "cart",
    cart_ids: "1,2",
    address_id: 1,
    pay_type,
  });
  // Only a ticket that carries a payment still has to be settled before the order counts as paid.
  if (payment) settle({ ...call, body: { payment } });
  return order_id;
}

function apply(order_id: number, type: number, lines: number[]) {
  const selids = lines.map((line) => order_id * 100 + line);
  const { refund_money } = ask<{ refund_money: number }>(
    "/user/chooseRefundData",
    { order_id, selids },
  );
  // Type 3 is a replacement, where no money goes back; otherwise the quoted sum is sent along
  // unchanged.
  const money = type === 3 ? 0 : refund_money;
  const body = { order_id, type, selids, money, reason: "不想要了" };
  ask("/user/applyRefund", { ...body, explain: "买错了" });
  return refund_money;
}

beforeEach(() => {
  const school = createSchool();
  const [user] = school.users;
  // With memberships lapsed, access to a course follows from what a test buys.
  lapseMemberships(school);
  if (!user) throw new Error("no user");
  call = { school, user, body: {} };
});

test.each(["yue", "wx"] as const)(
  "line by line, all that was paid by %s goes back, and so do access and points",
  (pay_type) => {
    // Taken before the purchase and compared as a whole at the end, so any leftover money, points
    // or access shows.
    const before = [wallet.balance(call), points.balance(call), accessTo(306)];
    const id = buy(pay_type);
    expect(accessTo(306)).toBe(1);
    const { pay_price } = read(id);

    const first = apply(id, 1, [2]);
    answer(id, "refund");
    // Only the refunded line moves to 8; the goods and the order itself stay at 1.
    expect(read(id)).toMatchObject({
      status: 1,
      refund: { refund_status: 2, money: first },
      detail: [{ order_status: 1 }, { order_status: 8, is_refund: 1 }],
    });
    expect(accessTo(306)).toBe(0);

    const second = apply(id, 1, [1]);
    // The two quotes are worked out separately and must add up to the price paid. The comparison
    // is loose enough for floating-point sums.
    expect(first + second).toBeCloseTo(pay_price);
    answer(id, "refund");
    expect(read(id).status).toBe(8);
    expect([wallet.balance(call), points.balance(call), accessTo(306)]).toEqual(
      before,
    );
  },
);

test("a bundle that is paid back takes its course along, unless that was bought by itself too", () => {
  // Covers the three orders of this test, all paid from the wallet.
  wallet.change(call, 2000, "充值");
  const order = (product_id: number) =>
    ask<PaymentTicket>("/order/create", {
      product_id,
      attr_id: product_id * 10 + 1,
      number: 1,
      type: "normal",
      address_id: 1,
      pay_type: "yue",
    }).order_id;
  const giveBack = (id: number) => {
    apply(id, 1, [1]);
    answer(id, "refund");
  };
  const bundle = order(701);
  expect(accessTo(301)).toBe(1);
  giveBack(bundle);
  expect(accessTo(301)).toBe(0);

  const another = order(701);
  order(301);
  giveBack(another);
  // The refunded bundle is closed, but 301 stays open through its own order.
  expect([accessTo(701), accessTo(301)]).toEqual([0, 1]);
});

test("goods that were sent come back before the money does", () => {
  const id = buy("yue");
  answer(id, "ship");
  apply(id, 2, [1]);
  // With type 2 the merchant must first agree and then receive the parcel; a refund before that is
  // refused.
  expect(() => answer(id, "refund")).toThrow("售后状态不符");
  answer(id, "agreeReturn");
  const { refund } = read(id);
  expect(refund?.morerefundbacktime).toBeGreaterThan(0);
  const parcel = { express: "中通快递", number: "ZT1" };
  ask("/user/addrefundNumber", { refund_id: refund?.id, ...parcel });
  // Once the parcel's number is in, the buyer can no longer withdraw.
  expect(() => ask("/user/revokeRefund", { order_id: id })).toThrow();
  answer(id, "receiveReturn");
  answer(id, "refund");
  // The course that is left needs no receipt.
  expect(read(id)).toMatchObject({
    status: 4,
    refund: { refund_status: 2, return_shipping: parcel },
  });
});

test("a refused or withdrawn request leaves the order where it was, and may be repeated", () => {
  const id = buy("yue");
  const paid = wallet.balance(call);
  apply(id, 1, [1, 2]);
  // An open request blocks another one, even for fewer lines. Refusing or withdrawing it clears
  // the way, as the next steps show.
  expect(() => apply(id, 1, [1])).toThrow("订单不能申请售后");
  answer(id, "refuse");
  apply(id, 1, [1]);
  ask("/user/revokeRefund", { order_id: id });
  expect(read(id)).toMatchObject({ status: 1, hasrefund: 2 });
  expect(wallet.balance(call)).toBe(paid);

  // Nothing has been sent yet, so that there is nothing to send back.
  apply(id, 3, [1, 2]);
  answer(id, "sendReplacement");
  // The buyer's receipt completes the replacement, which brings the order to 9.
  ask("/user/confirmReceiving", { order_id: id });
  expect(read(id).status).toBe(9);
  const log = ask<AfterSaleLogRow[]>("/user/refundList", { order_id: id });
  // Newest first: the three requests were refused, withdrawn and completed in that order.
  expect(log.map((row) => row.refund_status_name)).toEqual([
    "换货完成",
    "买家已撤销",
    "商家已拒绝",
  ]);
});
