/*
 * Tries the ledger by itself, with a made-up course whose stock is a plain counter and whose
 * delivery and taking back are mocks. `order` sells it and gives the sale, `pay` reports a phone
 * payment, and the tests then compare the sale's state, the stock and the wallet. Each test ends
 * by checking that the books add up.
 */
import { beforeEach, expect, test, vi } from "vitest";
import {
  cancel,
  checkLedger,
  findSale,
  learnOfPayments,
  payAgain,
  refund,
  sell,
  settle,
  wallet,
  type Sale,
  type SaleTerms,
} from "./payments";
import { createSchool, type UserCall } from "./school";

let call: UserCall;
let stock: number;
const deliver = vi.fn();
const takeBack = vi.fn();

beforeEach(() => {
  const school = createSchool();
  const [user] = school.users;
  if (!user) throw new Error("no user");
  call = { school, user, body: { pay_type: "wx" } };
  stock = 1;
  // The mocks are shared by the tests, so their calls must be forgotten for the counts to hold.
  vi.clearAllMocks();
});

function order(payType: string, more: Partial<SaleTerms> = {}): Sale {
  // The body stays on the shared call, so a later `payAgain` pays in the same way.
  call.body = { pay_type: payType };
  const ticket = sell(call, {
    title: "课程",
    price: 19.9,
    hold: () => stock--,
    release: () => stock++,
    deliver,
    takeBack,
    ...more,
  });
  return findSale(call, ticket.order_id);
}
const pay = (payment: string, late = false) =>
  settle({ ...call, body: { payment, late } });

test("only the newest order string of an unpaid order can be paid, once", () => {
  const sale = order("wx");
  const { payment: old } = sale;
  const { payment } = payAgain(call, sale);
  // `payAgain` has put a new string in place of this one.
  expect(() => pay(old)).toThrow("支付单不存在");
  pay(payment);
  expect(() => pay(payment)).toThrow("支付单不存在");
  expect(() => payAgain(call, sale)).toThrow("订单已支付");
  expect(() => cancel(sale)).toThrow("订单已支付");
  expect(deliver).toHaveBeenCalledOnce();
  checkLedger(call.school);
});

test("what was set aside comes back when the order is cancelled or its time is up", () => {
  cancel(order("wx"));
  expect(stock).toBe(1);
  const sale = order("wx", { closesAfter: 1800 });
  const { payment } = sale;
  expect(stock).toBe(0);
  // The sale is still unpaid here. It closes, and gives back its stock, only when `pay` next goes
  // through the sales.
  sale.closesAt = Date.now() - 1;
  expect(() => pay(payment)).toThrow("支付单不存在");
  expect([sale.state, stock]).toEqual(["closed", 1]);
  checkLedger(call.school);
});

test("a payment that arrives after its order was cancelled delivers nothing", () => {
  const sale = order("wx");
  pay(sale.payment, true);
  // The payment is merely noted as late, so the order can still be cancelled.
  expect(sale.state).toBe("unpaid");
  cancel(sale);
  // Brings the report forward, without the wait of ten seconds. The cancelled sale no longer
  // carries the string, and the refusal is swallowed.
  learnOfPayments(call.school);
  expect(deliver).not.toHaveBeenCalled();
  checkLedger(call.school);
});

test("the wallet pays and is paid back to the cent, and refusals change nothing", () => {
  const sale = order("yue");
  // 128.50 at the start, less 19.90.
  expect(wallet.balance(call)).toBe(108.6);
  refund(sale, 9.95);
  expect(takeBack).not.toHaveBeenCalled();
  // Without an amount, the 9.95 still left is refunded. That makes the refund full, and only then
  // is the course taken back.
  refund(sale);
  expect(takeBack).toHaveBeenCalledOnce();
  expect(() => refund(sale)).toThrow("无法退款");
  // One cent more than the wallet holds.
  expect(() => order("yue", { price: 128.51 })).toThrow("余额不足");
  expect(() => order("yue", { phoneOnly: true })).toThrow("不支持余额支付");
  // The first order keeps its piece, since a refund doesn't call `release`; the two refused orders
  // gave theirs back.
  expect([wallet.balance(call), stock]).toEqual([128.5, 0]);
  checkLedger(call.school);
});
