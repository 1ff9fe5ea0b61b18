import { endpoint, type LooseBody, type LooseReply } from "./endpoint";

export const scheduleMessageDetail = endpoint<LooseBody, LooseReply>(
  "/ScheduleMessage/detail",
);
export const scheduleMessageList = endpoint<LooseBody, LooseReply>(
  "/ScheduleMessage/list",
);
