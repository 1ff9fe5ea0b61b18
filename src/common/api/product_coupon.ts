import {
  endpoint,
  publicEndpoint,
  type LooseBody,
  type LooseReply,
} from "./endpoint";

export const productCouponCouponDetail = publicEndpoint<LooseBody, LooseReply>(
  "/productCoupon/couponDetail",
);
export const productCouponList = endpoint<LooseBody, LooseReply>(
  "/productCoupon/list",
);
export const productCouponOrderDetail = endpoint<LooseBody, LooseReply>(
  "/productCoupon/orderDetail",
);
export const productCouponShareUrl = publicEndpoint<LooseBody, LooseReply>(
  "/productCoupon/shareUrl",
);
export const productCouponCouponCreateOrder = endpoint<LooseBody, LooseReply>(
  "/productCoupon/couponCreateOrder",
);
export const productCouponCreatePoster = publicEndpoint<LooseBody, LooseReply>(
  "/productCoupon/createPoster",
);
export const productCouponDetail = publicEndpoint<LooseBody, LooseReply>(
  "/productCoupon/detail",
);
