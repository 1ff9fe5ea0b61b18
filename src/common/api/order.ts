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
import { recordOf, tidied } from "./tidy";

export type * from "./order_types";

export const orderCalcPrice = endpoint<
  SpecChoice & { action: "calc" },
  PriceQuote
>("/order/calcPrice");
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
