import {
  endpoint,
  publicEndpoint,
  type LooseBody,
  type LooseReply,
} from "./endpoint";

export const vipLevelChangeWeek = publicEndpoint<LooseBody, LooseReply>(
  "/VipLevel/changeWeek",
);
export const vipLevelCreateSavingCardOrder = endpoint<LooseBody, LooseReply>(
  "/VipLevel/createSavingCardOrder",
);
export const vipLevelReciveSavingCoupon = endpoint<LooseBody, LooseReply>(
  "/VipLevel/reciveSavingCoupon",
);
export const vipLevelCreateOrder = endpoint<LooseBody, LooseReply>(
  "/vipLevel/createOrder",
  { loadingTime: 2000 },
);
export const vipLevelDetail = endpoint<LooseBody, LooseReply>(
  "/vipLevel/detail",
  { loadingTime: 2000 },
);
export const vipLevelList = publicEndpoint<LooseBody, LooseReply>(
  "/vipLevel/list",
  { loadingTime: 2000 },
);
