/*
 * Takes ready tickets through `payTicket`, with the phone's payment replaced by a mock. The first
 * table holds what must end before the phone is asked, the second what the phone's result decides.
 */
import type { PaymentTicket, PayType } from "@/common/api/order";
import { requestPayment } from "@/platform/payment";
import { expect, test, vi } from "vitest";
import { payTicket } from "./use_pay_ticket";

vi.mock("@/platform/payment", () => ({ requestPayment: vi.fn() }));

function ticket(pay_status: PaymentTicket["pay_status"], payment = "order") {
  return { order_id: 1, pay_status, payment };
}

test.each([
  { why: "refused by the layer", ticket: false, outcome: "stopped" },
  { why: "no ticket", ticket: null, outcome: "stopped" },
  { why: "settled by the server", ticket: ticket("done"), outcome: "done" },
  { why: "no order string", ticket: ticket("paying", ""), outcome: "failed" },
] as const)("$why: $outcome, without the phone", async (each) => {
  expect(await payTicket(Promise.resolve(each.ticket), "ali")).toBe(
    each.outcome,
  );
  // The mock isn't reset between the tests here, so cases that do reach the phone belong after
  // this table.
  expect(requestPayment).not.toHaveBeenCalled();
});

// Whatever isn't `ali` goes to wxpay, even `yue`, and a cancelled payment counts as failed, since
// its order is still there unpaid.
test.each([
  { payType: "wx", provider: "wxpay", result: "paid", outcome: "paid" },
  { payType: "ali", provider: "alipay", result: "failed", outcome: "failed" },
  { payType: "yue", provider: "wxpay", result: "cancelled", outcome: "failed" },
] as const)("on the phone: $payType $result", async (each) => {
  vi.mocked(requestPayment).mockResolvedValue(each.result);
  const payType: PayType = each.payType;
  expect(await payTicket(Promise.resolve(ticket("paying")), payType)).toBe(
    each.outcome,
  );
  expect(requestPayment).toHaveBeenCalledWith(each.provider, "order");
});
