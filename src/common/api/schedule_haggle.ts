import { publicEndpoint, type LooseBody, type LooseReply } from "./endpoint";

export const scheduleHaggleHaggleLog = publicEndpoint<LooseBody, LooseReply>(
  "/ScheduleHaggle/haggleLog",
);
export const scheduleHaggleList = publicEndpoint<LooseBody, LooseReply>(
  "/ScheduleHaggle/list",
);
export const scheduleHaggleDetail = publicEndpoint<LooseBody, LooseReply>(
  "/ScheduleHaggle/detail",
);
export const scheduleHaggleOrderDetail = publicEndpoint<LooseBody, LooseReply>(
  "/ScheduleHaggle/orderDetail",
);
