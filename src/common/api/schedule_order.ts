import {
  endpoint,
  publicEndpoint,
  type LooseBody,
  type LooseReply,
} from "./endpoint";

export const scheduleOrderAfterSale = endpoint<LooseBody, LooseReply>(
  "/ScheduleOrder/afterSale",
);
export const scheduleOrderCancleOrder = endpoint<LooseBody, LooseReply>(
  "/ScheduleOrder/cancleOrder",
);
export const scheduleOrderCourseSign = endpoint<LooseBody, LooseReply>(
  "/ScheduleOrder/courseSign",
);
export const scheduleOrderCreateCardOrder = endpoint<LooseBody, LooseReply>(
  "/ScheduleOrder/createCardOrder",
);
export const scheduleOrderDetail = endpoint<LooseBody, LooseReply>(
  "/ScheduleOrder/detail",
);
export const scheduleOrderGetMonthCalendar = publicEndpoint<
  LooseBody,
  LooseReply
>("/ScheduleOrder/getMonthCalendar");
export const scheduleOrderList = endpoint<LooseBody, LooseReply>(
  "/ScheduleOrder/list",
);
export const scheduleOrderOrderPay = endpoint<LooseBody, LooseReply>(
  "/ScheduleOrder/orderPay",
);
export const scheduleOrderRefundReasons = publicEndpoint<LooseBody, LooseReply>(
  "/ScheduleOrder/refundReasons",
);
export const scheduleOrderTimetable = endpoint<LooseBody, LooseReply>(
  "/ScheduleOrder/timetable",
);
export const scheduleOrderCancelAfter = endpoint<LooseBody, LooseReply>(
  "/ScheduleOrder/cancelAfter",
);
export const scheduleOrderHaggle = endpoint<LooseBody, LooseReply>(
  "/ScheduleOrder/haggle",
);
