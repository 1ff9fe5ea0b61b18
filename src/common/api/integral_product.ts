import type { DeliveryAddress } from "./address";
import type { Coupon } from "./coupon";
import { endpoint, type Id, type PageQuery } from "./endpoint";

/** 1 goods, 2 a coupon, 3 a course, 4 a membership. */
export type PointsGoodsType = 1 | 2 | 3 | 4;

/** What points buy. Lists leave out what only the goods' own page shows. */
export interface PointsGoods {
  id: number;
  name: string;
  img: string;
  /** The price in points. */
  integral: number;
  goods_type: PointsGoodsType;
  stock_num: number;
  coupon?: Pick<Coupon, "discount_type" | "discount_amount"> | null;
  level_time_str?: string;
  head_imgs?: string[];
  /** 0 for any number. */
  exchange_limit?: number;
  original_price?: number;
  tags?: string[];
  notice?: string;
  /** HTML. */
  content?: string;
}

export interface PointsOrderLine {
  id: number;
  img: string;
  product_name: string;
  price: number;
  num: number;
}

export interface PointsOrder {
  id: number;
  order_no: string;
  /** In points. */
  pay_price: number;
  detail: PointsOrderLine[];
  /** 1 while it waits to be shipped. */
  status: number;
  express_info?: { name: string; no: string };
  user_address?: Pick<DeliveryAddress, "region" | "address" | "name" | "phone">;
  create_time: string;
  shipping_time: string;
}

export const integralProductDetail = endpoint<{ id: Id }, PointsGoods>(
  "/IntegralProduct/detail",
);
export const integralProductList = endpoint<
  PageQuery & { goods_type?: Id },
  PointsGoods[]
>("/IntegralProduct/list");
export const integralProductOrder = endpoint<PageQuery, PointsOrder[]>(
  "/IntegralProduct/order",
);
export const integralProductExchange = endpoint<
  { id: Id; number: Id; share_id?: Id; address_id?: number },
  unknown
>("/IntegralProduct/exchange");
export const integralProductOrderDetail = endpoint<
  { order_id: Id },
  PointsOrder
>("/IntegralProduct/orderDetail");
