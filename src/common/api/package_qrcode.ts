import type { GiftCoupon } from "./coupon";
import { endpoint, publicEndpoint, type Id } from "./endpoint";
import type { ProductType } from "./product_types";
import { listOf, recordOf, tidied, withLiveCoupons } from "./tidy";

/** Coupons that may be claimed once more. */
export interface CampaignRule {
  rule_id: number;
  rule_name: string;
  left_count: number;
  /** 2: of a gift package, claimed with its order; else a doubled coupon. */
  type: number;
  order_id: number;
  coupons: GiftCoupon[];
}

export interface DoublingActivity {
  name: string;
  coupons: GiftCoupon[];
  package_qcode_id: number;
  rule_id: number;
  order_id: number;
}

/** What was granted, by an order number or a campaign. */
export interface GiftGrant {
  name: string;
  rule_id: number;
  order_id: number;
}

export interface GiftMaterial {
  product_id: number;
  product_type: ProductType;
  product_type_name: string;
  product_name: string;
  img: string;
  attr_name: string;
  sale_price: number;
}

/** What a gift package gives for orders from `min_price`. */
export interface GiftRule {
  name: string;
  min_price: number;
  total_value: number;
  coupons: GiftCoupon[];
  gift_integral: number;
  vip: {
    name: string;
    valid_name: string;
    privilege_count: number;
    /** In tenths: 8.5; 0 for none. */
    discount: number;
    is_free_shipping: number;
    /** As in `MemberLevel`. */
    question_analysis: number[];
  } | null;
  product: GiftMaterial[];
}

export interface GiftPackage {
  /** HTML, as the next; empty when there is nothing to say. */
  package_qcode_use_explain: string;
  gain_order_explain: string;
  rules: GiftRule[];
}

export const packageQrcodeGetOnlyCoupon = tidied(
  endpoint<{ rule_id?: Id }, CampaignRule[]>("/PackageQrcode/getOnlyCoupon"),
  (rules) => listOf(rules).map(withLiveCoupons),
);
export const packageQrcodeInflateCoupon = tidied(
  endpoint<unknown, DoublingActivity[]>("/PackageQrcode/inflateCoupon"),
  (campaigns) => listOf(campaigns).map(withLiveCoupons),
);
export const packageQrcodeRecieveCoupon = endpoint<
  { rule_id: Id; order_id: Id; share_user_id?: Id },
  GiftGrant
>("/PackageQrcode/recieveCoupon");
export const packageQrcodeRecieveInflateCoupon = endpoint<
  { rule_id: Id },
  GiftGrant
>("/PackageQrcode/recieveInflateCoupon");
export const packageQrcodeExchange = endpoint<
  { packge_id: Id; order_code: string },
  GiftGrant
>("/PackageQrcode/exchange");
export const packageQrcodeIndex = tidied(
  publicEndpoint<{ packge_id: Id }, GiftPackage>("/PackageQrcode/index"),
  (gifts) => ({
    ...gifts,
    rules: listOf(gifts.rules).map((rule) => ({
      ...withLiveCoupons(rule),
      vip: recordOf(rule.vip),
    })),
  }),
);
