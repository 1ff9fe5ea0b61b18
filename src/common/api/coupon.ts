import { publicEndpoint, type LooseBody, type LooseReply } from "./endpoint";

export const couponPoster = publicEndpoint<LooseBody, LooseReply>(
  "/coupon/poster",
);
