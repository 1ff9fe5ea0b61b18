/*
 * Reads the cart and changes it for signed-in users. One path both adds and changes, told apart by
 * `cart_id`, and answers with the new count.
 */
import { productOf, specOf } from "../catalogue/products";
import { defineHandlers } from "../handlers";
import {
  numberOf,
  requiredCount,
  requiredNumber,
  requiredText,
  signedIn,
} from "../school";
import {
  addToCart,
  cartCount,
  cartLines,
  changeCount,
  removeFromCart,
} from "../shop/cart";

export const handlers = defineHandlers({
  "/cart/list": signedIn(cartLines),
  "/cart/addcart": signedIn((call) => {
    const { body } = call;
    const lineId = numberOf(body, "cart_id");
    const count = requiredCount(body, "number");
    if (lineId) {
      changeCount(call, lineId, count);
    } else {
      // The spec is looked up within the product, so one that belongs to another product can't get
      // into the cart.
      const product = productOf(body, "product_id");
      const spec = specOf(product, requiredNumber(body, "spec_id"));
      addToCart(call, product, spec.id, count);
    }
    return { number: cartCount(call) };
  }),
  "/cart/removeCart": signedIn((call) =>
    removeFromCart(call, requiredText(call.body, "cart_ids")),
  ),
});
