/*
 * Fetches one page of a product's comments with the count of them all.
 */
import {
  publicEndpoint,
  type CountedList,
  type Id,
  type PageQuery,
} from "./endpoint";
import type { ProductComment } from "./product_types";

export const commentList = publicEndpoint<
  PageQuery & { product_id: Id },
  CountedList<ProductComment, "count">
>("/comment/list");
