import { publicEndpoint, type LooseBody, type LooseReply } from "./endpoint";

export const scheduleTeacherList = publicEndpoint<LooseBody, LooseReply>(
  "/ScheduleTeacher/list",
);
export const scheduleTeacherDetail = publicEndpoint<LooseBody, LooseReply>(
  "/ScheduleTeacher/detail",
);
