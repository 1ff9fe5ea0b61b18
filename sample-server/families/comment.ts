/*
 * Serves the reviews of a product in pages; `count` is taken before the cut, so it covers them
 * all.
 */
import { productOf } from "../catalogue/products";
import { reviewsOf } from "../catalogue/reviews";
import { defineHandlers } from "../handlers";
import { pageOf } from "../school";

export const handlers = defineHandlers({
  "/comment/list": ({ school, body }) => {
    const reviews = reviewsOf(school, productOf(body, "product_id"));
    return { count: reviews.length, data: pageOf(reviews, body) };
  },
});
