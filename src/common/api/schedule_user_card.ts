import { endpoint, type LooseBody, type LooseReply } from "./endpoint";

export const scheduleUserCardList = endpoint<LooseBody, LooseReply>(
  "/ScheduleUserCard/list",
);
