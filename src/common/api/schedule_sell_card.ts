import { publicEndpoint, type LooseBody, type LooseReply } from "./endpoint";

export const scheduleSellCardList = publicEndpoint<LooseBody, LooseReply>(
  "/ScheduleSellCard/list",
);
export const scheduleSellCardDetail = publicEndpoint<LooseBody, LooseReply>(
  "/ScheduleSellCard/detail",
);
