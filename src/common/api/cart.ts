import { endpoint, type LooseBody, type LooseReply } from "./endpoint";

export const cartAddcart = endpoint<LooseBody, LooseReply>("/cart/addcart", {
  loadingTime: 2000,
});
export const cartList = endpoint<LooseBody, LooseReply>("/cart/list");
export const cartRemoveCart = endpoint<LooseBody, LooseReply>(
  "/cart/removeCart",
);
