/** What the lists of designed pages hold. Numbers are shown as they come. */
import type { Id } from "./endpoint";
import type { PointsGoods } from "./integral_product";
import type { ProductCoupon } from "./product_coupon";
import type { ProductCard } from "./product_types";
import type { ListStyle } from "./section_types";

/** Products under one title, or in tabs while `commoditylisttype` isn't 0. */
export interface ProductSection extends ListStyle<ProductCard> {
  commoditylisttype?: Id;
  commoditylisttypetab?: {
    cat_id: Id;
    text: string;
    imageList?: ProductCard[];
  }[];
}

/** A product on sale. */
export interface SaleItem {
  id: Id;
  product_type: Id;
  name: string;
  img?: string;
  goods_type_name?: string;
  price: Id;
  original_price?: Id;
  /** What the sale saves. */
  discount_price?: Id;
}

/** What points buy; `price` counts them. */
export type ExchangeItem = Pick<
  PointsGoods,
  "id" | "name" | "img" | "goods_type" | "stock_num"
> & { price: Id; goods_type_name?: string };

export interface VoucherSection extends ListStyle<ProductCoupon> {
  commoditylisttype?: Id;
}
