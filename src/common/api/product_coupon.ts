import type { Coupon } from "./coupon";
import { endpoint, publicEndpoint, type Id, type PageQuery } from "./endpoint";
import type { PaymentTicket, PayType } from "./order_types";
import type { ProductCard, VipUpsell } from "./product_types";
import type { PublicUser } from "./question_types";
import { recordOf, tidied } from "./tidy";

/** A voucher: coupons that are sold. Its own sale is `price`, the other amounts are the coupon's. */
export interface ProductCoupon extends Pick<
  Coupon,
  "id" | "name" | "discount_type" | "discount_amount" | "min_pay_amount"
> {
  img: string;
  product_type_name: string;
  /** 0 is free. */
  price: number;
  original_price: number;
  virtual_sales: number;
}

export interface ProductCouponDetail
  extends ProductCoupon, Pick<Coupon, "range_type" | "user_receive_number"> {
  head_imgs: string[];
  /** The goods that the coupon is limited to, for `range_type` 1. */
  canproduct?: ProductCard[];
  /** Days from the purchase. */
  valid_duration: number;
  is_member_discount: number;
  /** 1: unused coupons are refunded when they lapse. */
  after_sales_service: number;
  vip_recommend: VipUpsell | null;
  template_one: string;
  /** HTML. */
  content: string;
}

/** The voucher that students recommend to friends. */
export interface VoucherReferral extends Pick<
  ProductCoupon,
  "id" | "name" | "discount_amount"
> {
  isLogin: number;
  /** Empty while no phone number is bound. */
  mobile: string;
  logs: (PublicUser & { remark: string })[];
  /** Friends invited. */
  sharenum: number;
  share_rule: string;
}

export interface ProductCouponOrder {
  /** 1 paid, 3 refunded. */
  status: number;
  detail: ProductCoupon[];
  price: number;
  /** The reduction. */
  discount_price: number;
  pay_price: number;
  order_no: string;
  create_time: string;
  payment_time: string;
  refund_time: string;
}

export type VoucherSortKey = "sort" | "create_time" | "real_sales" | "price";

export const productCouponCouponDetail = publicEndpoint<
  { id: Id },
  VoucherReferral
>("/productCoupon/couponDetail");
export const productCouponList = endpoint<
  PageQuery & {
    keyword: string;
    sortType: VoucherSortKey;
    pricesort: "asc" | "desc";
  },
  ProductCoupon[]
>("/productCoupon/list");
export const productCouponOrderDetail = endpoint<
  { id: Id },
  ProductCouponOrder
>("/productCoupon/orderDetail");
/** The link for friends. */
export const productCouponShareUrl = publicEndpoint<{ id: Id }, string>(
  "/productCoupon/shareUrl",
);
export const productCouponCouponCreateOrder = endpoint<
  {
    coupon_id: Id;
    share_id: Id;
    yguserid: Id;
    pay_type: PayType;
    paymethod: PayType;
    isgzh: 0;
  },
  PaymentTicket
>("/productCoupon/couponCreateOrder");
/** The address of the poster. */
export const productCouponCreatePoster = publicEndpoint<{ id: Id }, string>(
  "/productCoupon/createPoster",
);
export const productCouponDetail = tidied(
  publicEndpoint<{ id: Id }, ProductCouponDetail>("/productCoupon/detail"),
  (voucher) => ({ ...voucher, vip_recommend: recordOf(voucher.vip_recommend) }),
);
