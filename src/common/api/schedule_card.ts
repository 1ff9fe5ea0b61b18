import {
  endpoint,
  publicEndpoint,
  type LooseBody,
  type LooseReply,
} from "./endpoint";

export const scheduleCardList = publicEndpoint<LooseBody, LooseReply>(
  "/ScheduleCard/list",
);
export const scheduleCardDetail = publicEndpoint<LooseBody, LooseReply>(
  "/ScheduleCard/detail",
);
export const scheduleCardSure = endpoint<LooseBody, LooseReply>(
  "/ScheduleCard/sure",
);
