import {
  endpoint,
  publicEndpoint,
  type LooseBody,
  type LooseReply,
} from "./endpoint";

export const scheduleCommentList = publicEndpoint<LooseBody, LooseReply>(
  "/ScheduleComment/list",
);
export const scheduleCommentAdd = endpoint<LooseBody, LooseReply>(
  "/ScheduleComment/add",
);
