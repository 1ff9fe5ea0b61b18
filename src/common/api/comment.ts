import { publicEndpoint, type Id, type PageQuery } from "./endpoint";
import type { ProductComment } from "./product_types";

export const commentList = publicEndpoint<
  PageQuery & { product_id: Id },
  { count: number; data: ProductComment[] }
>("/comment/list");
