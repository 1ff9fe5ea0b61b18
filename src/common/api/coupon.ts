import { publicEndpoint, type Id } from "./endpoint";
import type { ProductCard } from "./product_types";

/** 1 off any order, 2 off orders from `min_pay_amount`. */
export type DiscountType = 1 | 2;

/** 0 for all goods, 1 for the coupon's `products` alone, a list that is sent only then. */
export type CouponRange = 0 | 1;

/** A coupon as the shop offers it. */
export interface Coupon {
  id: number;
  name: string;
  discount_type: DiscountType;
  discount_amount: number;
  min_pay_amount: number;
  range_type: CouponRange;
  products?: ProductCard[];
  consume_desc: string;
  valid_end_time: string;
  /** May be left out while the coupon isn't held. Pages set it to true after a claim. */
  is_receive?: number | boolean;
  /** How many one claim gives. */
  user_receive_number: number;
}

export interface CouponPoster extends Coupon {
  coupon_desc: string;
  price_desc: string;
  receive_begin_time: string;
  receive_end_time: string;
}

/** A coupon in the student's own list. */
export interface UserCoupon extends Pick<
  Coupon,
  | "discount_type"
  | "discount_amount"
  | "min_pay_amount"
  | "valid_end_time"
  | "products"
> {
  coupon_name: string;
  rang_name: string;
  status_str: string;
  tab_type: "wait" | "use" | "expire";
  /** 0 for one that came with the voucher order `order_id`. */
  coupon_id: number;
  order_id?: number;
}

/** Coupons given by a level, a card, a gift package or a campaign: how many of which. */
export interface GiftCoupon extends Pick<
  Coupon,
  "discount_type" | "range_type"
> {
  num: number;
  detail: Coupon;
}

export const couponPoster = publicEndpoint<{ coupon_id: Id }, CouponPoster>(
  "/coupon/poster",
);
