/** Where money is taken: every family that sells something makes its tickets here. */
import type { PaymentTicket } from "../src/common/api/order";
import {
  Refusal,
  requiredText,
  schoolState,
  userState,
  type Call,
  type UserCall,
} from "./school";

export const wallet = userState(() => ({ money: 128.5 }));

interface OpenPayment {
  /** Hands over what was bought. */
  deliver: () => void;
}

const openPayments = schoolState(() => new Map<string, OpenPayment>());
const count = schoolState(() => ({ last: 0 }));

interface Sale {
  orderId: number;
  price: number;
  /** Runs once, as soon as the money is there. */
  deliver: () => void;
}

/** The answer to an order: settled at once from the wallet, or to be paid on the phone. */
export function sell(
  call: UserCall,
  { orderId, price, deliver }: Sale,
): PaymentTicket {
  const fromWallet = requiredText(call.body, "pay_type") === "yue";
  if (fromWallet) {
    const purse = wallet(call);
    if (purse.money < price) throw new Refusal("余额不足，请先充值");
    purse.money = Math.round((purse.money - price) * 100) / 100;
  }
  if (fromWallet || price <= 0) {
    deliver();
    return { order_id: orderId, pay_status: "done", payment: "" };
  }
  const payment = `sample-payment-${++count(call.school).last}`;
  openPayments(call.school).set(payment, { deliver });
  return { order_id: orderId, pay_status: "paying", payment };
}

/** What the payment service reports when the student has paid on the phone. */
export function settle({ school, body }: Call): void {
  const payment = requiredText(body, "payment");
  const open = openPayments(school).get(payment);
  if (!open) throw new Refusal("支付单不存在或已支付");
  openPayments(school).delete(payment);
  open.deliver();
}
