/*
 * Takes a purchase from price to payment: it works out prices, checks stock, shows the bill before
 * ordering, and creates or pays an order. The handlers mainly read the request and shape the
 * reply, while prices, bills, stock and orders are left to the catalogue and shop modules. A
 * separate sample route plays the merchant and acts on bookings as well as shop orders.
 */
import { bookingsOf } from "../booking/bookings";
import { answerRequest } from "../booking/orders";
import { usableCoupons } from "../catalogue/coupons";
import { memberOffer } from "../catalogue/members";
import { listen } from "../catalogue/paid_qa";
import { partsOf } from "../catalogue/parts";
import {
  giftsOf,
  priceOf,
  priceOfSeveral,
  productOf,
  specOf,
  typeNames,
  type Product,
} from "../catalogue/products";
import { defineHandlers } from "../handlers";
import { payAgain } from "../payments";
import {
  numberOf,
  Refusal,
  requiredNumber,
  requiredText,
  signedIn,
} from "../school";
import { afterSaleActs } from "../shop/after_sale";
import { billFor } from "../shop/bill";
import {
  createOrder,
  findOrder,
  merchantActs,
  orderOfSale,
} from "../shop/orders";
import { checkStock } from "../shop/stock";
import { storeSettings } from "./shop_index";

/**
 * For a product made of parts, tells which types it holds and what each part is. Without parts it
 * gives undefined, which adds nothing when spread into the reply of "/order/calcPrice".
 */
function contentsOf(product: Product) {
  const parts = partsOf(product);
  if (!parts.length) return undefined;
  // Each type is named once, in the order it first turns up: parts of types 1, 3 and 1 give two
  // entries. Below, every part is still listed, with the name of its first spec.
  return {
    product_types: [...new Set(parts.map(({ type }) => type))].map((type) => ({
      type,
      title: typeNames[type] ?? "",
    })),
    detail_specs: parts.map((part) => ({
      product: { ...part.card, attr_name: specOf(part, 0).name },
    })),
  };
}

export const handlers = defineHandlers({
  "/order/calcPrice": signedIn((call) => {
    const { body } = call;
    const product = productOf(body, "product_id");
    const spec = specOf(product, numberOf(body, "attr_id"));
    // Coupons are matched against the payAmount that comes out of this, not against the price of
    // one piece.
    const priceData = priceOfSeveral(
      product,
      spec,
      requiredNumber(body, "number"),
    );
    return {
      priceData,
      user_coupon: usableCoupons(call, [
        { id: product.id, price: priceData.payAmount },
      ]),
      ...contentsOf(product),
    };
  }),
  "/order/checkNumber": signedIn(({ school, body }) => {
    const product = productOf(body, "product_id");
    const spec = specOf(product, numberOf(body, "attr_id"));
    // Nothing is returned, so the only way to say no is for checkStock to throw.
    checkStock(school, product, spec.id, requiredNumber(body, "number"));
  }),
  "/order/sure": signedIn((call) => {
    const { lines, priceData, coupons, coupon } = billFor(call, true);
    const wantsCard = storeSettings(call.school).member_savings_top === 2;
    // In a gift order the line shows a price of 0, while priceData is passed on just as billFor
    // worked it out.
    return {
      info: lines.map(({ product, spec, count }) => ({
        ...product.card,
        specs: [
          {
            name: spec.name,
            sale_price: call.body.type === "gift" ? 0 : priceOf(spec),
            number: count,
          },
        ],
        gift: giftsOf(product).map(({ img = "" }) => ({ img })),
      })),
      priceData,
      user_coupon: coupons,
      coupon_id: coupon?.id ?? 0,
      vip_recommend: memberOffer(call, wantsCard),
      template_one: "",
    };
  }),
  "/order/create": signedIn((call) =>
    numberOf(call.body, "ask_reply_id") ? listen(call) : createOrder(call),
  ),
  "/order/payAgainOrder": signedIn((call) =>
    payAgain(call, findOrder(call, requiredNumber(call.body, "orderid")).sale),
  ),
  /** The merchant's hand, for tries and tests. */
  "/sample/merchant": ({ school, body }) => {
    const id = requiredNumber(body, "order_id");
    // Bookings are tried first and end the handler, so an id found there never reaches the shop's
    // orders.
    const booking = bookingsOf(school).find((each) => each.id === id);
    if (booking) {
      answerRequest(booking, requiredText(body, "act"));
      return;
    }
    // If both tables had an act of the same name, the one from afterSaleActs would win.
    const acts = { ...merchantActs, ...afterSaleActs };
    const act = acts[requiredText(body, "act")];
    if (!act) throw new Refusal("未知操作");
    // The order is looked up only after the act is known, so an unknown act is refused whatever
    // the id.
    act(orderOfSale(school, id));
  },
});
