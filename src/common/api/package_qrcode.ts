import type { CouponGrant } from "./coupon";
import {
  endpoint,
  publicEndpoint,
  type Id,
  type LooseBody,
  type LooseReply,
} from "./endpoint";

/** Coupons that may be claimed once more. */
export interface CampaignRule {
  rule_id: number;
  rule_name: string;
  left_count: number;
  /** 2: of a gift package, claimed with its order; else a doubled coupon. */
  type: number;
  order_id: number;
  coupons: CouponGrant[];
}

export interface DoublingActivity {
  name: string;
  coupons: CouponGrant[];
  package_qcode_id: number;
  rule_id: number;
  order_id: number;
}

export interface CampaignClaim {
  name: string;
  rule_id: number;
  order_id: number;
}

export const packageQrcodeGetOnlyCoupon = endpoint<
  { rule_id?: Id },
  CampaignRule[]
>("/PackageQrcode/getOnlyCoupon");
export const packageQrcodeInflateCoupon = endpoint<unknown, DoublingActivity[]>(
  "/PackageQrcode/inflateCoupon",
);
export const packageQrcodeRecieveCoupon = endpoint<
  { rule_id: Id; order_id: Id; share_user_id?: Id },
  CampaignClaim
>("/PackageQrcode/recieveCoupon");
export const packageQrcodeRecieveInflateCoupon = endpoint<
  { rule_id: Id },
  CampaignClaim
>("/PackageQrcode/recieveInflateCoupon");
export const packageQrcodeExchange = endpoint<LooseBody, LooseReply>(
  "/PackageQrcode/exchange",
);
export const packageQrcodeIndex = publicEndpoint<LooseBody, LooseReply>(
  "/PackageQrcode/index",
);
