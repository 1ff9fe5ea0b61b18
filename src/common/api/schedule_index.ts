import { publicEndpoint, type LooseBody, type LooseReply } from "./endpoint";

export const scheduleIndexShopList = publicEndpoint<LooseBody, LooseReply>(
  "/scheduleIndex/shopList",
);
export const scheduleIndexThirdarea = publicEndpoint<LooseBody, LooseReply>(
  "/scheduleIndex/thirdarea",
);
export const scheduleIndexShopInfo = publicEndpoint<LooseBody, LooseReply>(
  "/scheduleIndex/shopInfo",
);
export const scheduleIndexIndex = publicEndpoint<LooseBody, LooseReply>(
  "/ScheduleIndex/index",
);
