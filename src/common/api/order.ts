import { endpoint, type LooseBody, type LooseReply } from "./endpoint";

/** WeChat Pay, Alipay, or the wallet's balance. */
export type PayType = "wx" | "ali" | "yue";

/** What every call that creates an order answers. */
export interface PaymentTicket<Payment = string> {
  order_id: number;
  /** "done": nothing is left to pay. */
  pay_status: "done" | "paying";
  /** The order string for the phone payment. */
  payment: Payment;
}

export const orderCalcPrice = endpoint<LooseBody, LooseReply>(
  "/order/calcPrice",
);
export const orderCheckNumber = endpoint<LooseBody, LooseReply>(
  "/order/checkNumber",
  { loadingTime: 2000 },
);
export const orderCreate = endpoint<LooseBody, LooseReply>("/order/create", {
  loadingTime: 2000,
});
export const orderPayAgainOrder = endpoint<LooseBody, LooseReply>(
  "/order/payAgainOrder",
  { loadingTime: 2000 },
);
export const orderSure = endpoint<LooseBody, LooseReply>("/order/sure");
