/*
 * Lists a student's gifts in reverse of their stored order and turns an open one into an order of
 * a single piece.
 */
import { giveProduct } from "../catalogue/owned";
import { isGoods } from "../catalogue/parts";
import { defineHandlers } from "../handlers";
import { numberOf, pageOf, requiredNumber, signedIn } from "../school";
import { findOpenGift, gifts, giftOnWire } from "../shop/gifts";
import { giveOrder } from "../shop/orders";

export const handlers = defineHandlers({
  "/user/myGift": signedIn((call) =>
    pageOf([...gifts(call)].reverse(), call.body).map(giftOnWire),
  ),
  "/user/receiveGift": signedIn((call) => {
    const gift = findOpenGift(call, requiredNumber(call.body, "id"));
    const { product, spec } = gift;
    const wanted = { product, spec, count: 1 };
    // The gift is marked inside the callback, so if giveOrder throws before running it, the gift
    // stays open.
    giveOrder(call, wanted, numberOf(call.body, "address_id"), (line) => {
      if (!isGoods(product)) giveProduct(call, product, spec.id, line);
      gift.isReceived = true;
    });
  }),
});
