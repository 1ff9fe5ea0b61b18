import type { CategoryKind } from "../utils/product_routes";
import {
  endpoint,
  publicEndpoint,
  type Endpoint,
  type Id,
  type PageQuery,
} from "./endpoint";
import type { LiveSession } from "./live";
import type {
  CatalogChapter,
  Category,
  ClassContentItem,
  CourseLesson,
  DiscountCampaign,
  FlashSaleItem,
  MultiItemZone,
  ProductCard,
  ProductDetail,
  PurchaseRecord,
  ShareInfo,
  WatermarkSetting,
} from "./product_types";
import { listOf, liveParts, recordOf, tidied, withProduct } from "./tidy";

export type * from "./product_types";

export interface ProductQuery extends PageQuery {
  product_type: Id;
  keyword?: string;
  /** A category, or one below it; 0 or empty for all. */
  cate_id?: Id;
  sub_cate_id?: Id;
  sortType?: "sort" | "sort_price" | "real_sales" | "create_time";
  pricesort?: "asc" | "desc";
}

/** "barrage": what runs over the product's pictures. */
export const productBuyLog = publicEndpoint<
  PageQuery & { product_id: Id; type: "buy" | "barrage" },
  PurchaseRecord[]
>("/product/buyLog");
export const productCategory = publicEndpoint<
  { product_type: CategoryKind },
  Category[]
>("/product/category");
export const productClassCourse = tidied(
  endpoint<PageQuery & { id: Id; product_type: Id }, ClassContentItem[]>(
    "/product/classCourse",
  ),
  (parts) =>
    listOf(parts).map((part) => ({
      ...part,
      content: withProduct({ ...part.content }),
    })),
);
export const productCourseCata = publicEndpoint<
  PageQuery & { id: Id },
  CatalogChapter[]
>("/product/courseCata");
/** The address of the poster. `type`: 1 points goods, 2 a voucher. */
export const productCreatePoster = endpoint<
  { product_id: Id; type?: Id },
  string
>("/product/createPoster");
export const productDetail = tidied(
  publicEndpoint<
    /** The study group that led here, if any. */
    { id: Id; work_act_id?: Id },
    ProductDetail
  >("/product/detail"),
  (product) => ({
    ...product,
    head_imgs: listOf(product.head_imgs),
    specs: listOf(product.specs),
    user_coupon: listOf(product.user_coupon),
    coupons: listOf(product.coupons),
    noreceive_coupons: listOf(product.noreceive_coupons),
    receive_coupons: listOf(product.receive_coupons),
    gifts: listOf(product.gifts),
    task_clock: liveParts(product.task_clock),
    task_exams: liveParts(product.task_exams),
    coupon: recordOf(product.coupon),
    vip_recommend: recordOf(product.vip_recommend),
  }),
);
/** Claims what costs nothing; true when it is the student's. */
export const productGetFreePower = endpoint<
  { product_id: Id; work_act_id?: Id; attr_id?: Id },
  boolean | number
>("/product/getFreePower");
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
export const productSales: Endpoint<{ type: "seckill" }, FlashSaleItem[]> &
  Endpoint<{ type: "limit_discount" }, DiscountCampaign[]> = publicEndpoint<
  { type: string },
  never
>("/product/sales");
/** `type`: 1 points goods, 2 a voucher. */
export const productShareInfo = publicEndpoint<
  { id: Id; type?: 1 | 2 },
  ShareInfo
>("/product/shareInfo");

type SourceBody = PageQuery & { product_id: Id; cata_id?: Id };
/** A question set's unit gives the ids of its questions; courses give their lessons, live courses their sessions. */
export const productSourceList: Endpoint<
  { cata_id: Id; product_id: Id; page?: undefined },
  number[]
> &
  Endpoint<SourceBody, CourseLesson[] | LiveSession[]> = publicEndpoint<
  { cata_id?: Id; product_id: Id; page?: number },
  never
>("/product/sourceList");
export const productGetMultiItemProduct = publicEndpoint<
  { product_id: Id },
  MultiItemZone
>("/product/getMultiItemProduct");
