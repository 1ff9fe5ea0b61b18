import { endpoint, type LooseBody, type LooseReply } from "./endpoint";

export const integralProductDetail = endpoint<LooseBody, LooseReply>(
  "/IntegralProduct/detail",
);
export const integralProductList = endpoint<LooseBody, LooseReply>(
  "/IntegralProduct/list",
);
export const integralProductOrder = endpoint<LooseBody, LooseReply>(
  "/IntegralProduct/order",
);
export const integralProductExchange = endpoint<LooseBody, LooseReply>(
  "/IntegralProduct/exchange",
);
export const integralProductOrderDetail = endpoint<LooseBody, LooseReply>(
  "/IntegralProduct/orderDetail",
);
