import { endpoint, type Id } from "./endpoint";
import type {
  NewOrder,
  OrderConfirmation,
  OrderSelection,
  PaymentTicket,
  PayType,
  PriceQuote,
  SpecChoice,
} from "./order_types";
import { liveParts, recordOf, tidied } from "./tidy";

export type * from "./order_types";

/** An empty reply names no order to wait for. */
export const isTicket = (reply: PaymentTicket | null): reply is PaymentTicket =>
  !!(reply?.pay_status || reply?.payment);

/** What the server would have answered for an order that has turned out to be paid. */
export const settledTicket = ({ id }: { id: Id }): PaymentTicket => ({
  order_id: Number(id) || 0,
  pay_status: "done",
  payment: "",
});

export const orderCalcPrice = tidied(
  endpoint<SpecChoice & { action: "calc" }, PriceQuote>("/order/calcPrice"),
  (quote) => ({ ...quote, detail_specs: liveParts(quote.detail_specs) }),
);
/** Refuses when that many can't be put into the cart. */
export const orderCheckNumber = endpoint<SpecChoice, unknown>(
  "/order/checkNumber",
  { loadingTime: 2000 },
);
export const orderCreate = endpoint<NewOrder, PaymentTicket>("/order/create", {
  loadingTime: 2000,
});
export const orderPayAgainOrder = endpoint<
  { orderid: Id; pay_type: PayType; isgzh: 0 },
  PaymentTicket
>("/order/payAgainOrder", { loadingTime: 2000 });
export const orderSure = tidied(
  endpoint<OrderSelection, OrderConfirmation>("/order/sure"),
  (order) => ({ ...order, vip_recommend: recordOf(order.vip_recommend) }),
);
