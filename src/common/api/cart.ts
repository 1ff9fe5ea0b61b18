import { endpoint, type Endpoint, type Id } from "./endpoint";
import type { CartLine } from "./order_types";
import { listOf, tidied, withProduct } from "./tidy";

/** Puts goods into the cart, answering how many are in it now, or changes the count of a line. */
export const cartAddcart: Endpoint<
  { product_id: Id; spec_id: Id; number: number; cart_id?: undefined },
  { number: number }
> &
  Endpoint<{ cart_id: number; number: number }, unknown> = endpoint<
  { product_id?: Id; spec_id?: Id; number: number; cart_id?: number },
  never
>("/cart/addcart", { loadingTime: 2000 });
export const cartList = tidied(
  endpoint<unknown, CartLine[]>("/cart/list"),
  (lines) =>
    listOf(lines).map((line) => ({
      ...withProduct(line),
      specs: listOf(line.specs),
    })),
);
export const cartRemoveCart = endpoint<
  /** Joined by ",". */
  { cart_ids: string },
  unknown
>("/cart/removeCart");
