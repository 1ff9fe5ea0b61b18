import {
  endpoint,
  publicEndpoint,
  type LooseBody,
  type LooseReply,
} from "./endpoint";

export const scheduleCourseCourseList = publicEndpoint<LooseBody, LooseReply>(
  "/ScheduleCourse/courseList",
);
export const scheduleCourseCreatePoster = endpoint<LooseBody, LooseReply>(
  "/ScheduleCourse/createPoster",
);
export const scheduleCourseGetMonthCalendar = publicEndpoint<
  LooseBody,
  LooseReply
>("/ScheduleCourse/getMonthCalendar");
export const scheduleCourseList = publicEndpoint<LooseBody, LooseReply>(
  "/ScheduleCourse/list",
);
export const scheduleCourseSure = endpoint<LooseBody, LooseReply>(
  "/ScheduleCourse/sure",
);
export const scheduleCourseClcPrice = endpoint<LooseBody, LooseReply>(
  "/ScheduleCourse/clcPrice",
);
export const scheduleCourseCollect = endpoint<LooseBody, LooseReply>(
  "/ScheduleCourse/collect",
);
export const scheduleCourseCourseDetail = publicEndpoint<LooseBody, LooseReply>(
  "/ScheduleCourse/courseDetail",
);
export const scheduleCourseCreateOrder = endpoint<LooseBody, LooseReply>(
  "/ScheduleCourse/createOrder",
);
export const scheduleCourseDetail = publicEndpoint<LooseBody, LooseReply>(
  "/ScheduleCourse/detail",
);
