import { endpoint, type LooseBody, type LooseReply } from "./endpoint";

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
