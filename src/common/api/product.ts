import {
  endpoint,
  publicEndpoint,
  type Endpoint,
  type Id,
  type LooseBody,
  type LooseReply,
  type PageQuery,
} from "./endpoint";

export interface Category {
  id: number;
  name: string;
  children?: Category[];
}

/** A product as lists show it. Marks are 1 when they apply. */
export interface ProductCard {
  id: number;
  product_type: Id;
  product_type_name?: string;
  name: string;
  sub_title?: string;
  img?: string;
  /** Prices come as numbers or as texts. */
  sale_price: Id;
  original_price?: Id;
  virtual_sales?: number;
  attr_name?: string;
  extra?: string;
  tags?: string[];
  question_number?: number;
  /** Live courses: places in the class, 0 without a limit. */
  max_users?: number;
  is_live?: number;
  is_free_shipping?: number;
  is_gift?: number;
  is_presale?: number;
  is_seckill?: number;
  is_discount?: number;
  /** Free for members. */
  is_user_free?: number;
  multi_item_discount?: unknown[];
  /** An empty list stands for none. */
  coupon?: { consume_desc?: string } | [] | null;
}

export interface ProductQuery extends PageQuery {
  product_type: Id;
  [key: string]: unknown;
}

export interface WatermarkSetting {
  open_watermark: number;
  watermark_text: string;
}

export const productBuyLog = publicEndpoint<LooseBody, LooseReply>(
  "/product/buyLog",
);
export const productCategory = publicEndpoint<{ product_type: Id }, Category[]>(
  "/product/category",
);
export const productClassCourse = endpoint<LooseBody, LooseReply>(
  "/product/classCourse",
);
export const productCourseCata = publicEndpoint<LooseBody, LooseReply>(
  "/product/courseCata",
);
export const productCreatePoster = endpoint<LooseBody, LooseReply>(
  "/product/createPoster",
);
export const productDetail = publicEndpoint<LooseBody, LooseReply>(
  "/product/detail",
);
export const productGetFreePower = endpoint<LooseBody, LooseReply>(
  "/product/getFreePower",
);
export const productGetWatermark = publicEndpoint<
  { product_id: Id },
  WatermarkSetting | null
>("/product/getWatermark");
export const productList = publicEndpoint<ProductQuery, ProductCard[]>(
  "/product/list",
);
export const productRecommend = publicEndpoint<
  { count: number; product_type?: Id; id?: Id },
  ProductCard[]
>("/product/recommend");
export const productSales = publicEndpoint<LooseBody, LooseReply>(
  "/product/sales",
);
export const productShareInfo = publicEndpoint<LooseBody, LooseReply>(
  "/product/shareInfo",
);
/** A question set's unit gives the ids of its questions; courses give their lessons, page by page. */
export const productSourceList: Endpoint<
  { cata_id: Id; product_id: Id; page?: undefined },
  number[]
> &
  Endpoint<LooseBody, LooseReply> = publicEndpoint<LooseBody, never>(
  "/product/sourceList",
);
export const productGetMultiItemProduct = publicEndpoint<LooseBody, LooseReply>(
  "/product/getMultiItemProduct",
);
