/** What students own, and what they have put aside. */
import { favouritesOf, switchFavourite } from "../catalogue/favourites";
import { ownedProducts } from "../catalogue/owned";
import { productOf } from "../catalogue/products";
import { defineHandlers } from "../handlers";
import { numberOf, pageOf, requiredNumber, signedIn, textOf } from "../school";

/**
 * Lists what the student owns and has marked as a favourite, and switches favourites on and off,
 * with the catalogue modules holding the data.
 */
export const handlers = defineHandlers({
  "/user/myProduct": signedIn((call) => {
    const keyword = textOf(call.body, "keyword");
    const found = ownedProducts(call, requiredNumber(call.body, "type"));
    // An empty keyword keeps everything, since every string includes the empty one.
    return pageOf(
      found.filter(({ product }) => product.name.includes(keyword)),
      call.body,
    );
  }),
  "/user/editCollect": signedIn((call) => {
    switchFavourite(call, productOf(call.body, "product_id"));
  }),
  "/user/myCollectProduct": ({ school, user, body }) => {
    // A guest gets an empty list instead of a refusal.
    if (!user) return [];
    const type = numberOf(body, "type");
    // The empty body keeps the request's own fields away from the lookup. Product 12 goes out in
    // row 120.
    const found = favouritesOf({ school, user, body: {} })
      .filter((product) => !type || product.type === type)
      .map(({ id, card }) => ({ id: id * 10, product: card }));
    return pageOf(found, body);
  },
});
