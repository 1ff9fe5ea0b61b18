/*
 * Reads the teachers of one campus with their count, or one teacher with the campuses and dates
 * that lead to sessions.
 */
import {
  publicEndpoint,
  type CountedList,
  type Id,
  type PageQuery,
} from "./endpoint";
import type { ScheduleTeacher, ScheduleTeacherDetail } from "./schedule_types";

export const scheduleTeacherList = publicEndpoint<
  PageQuery & { shop_id: Id; keyword?: string },
  CountedList<ScheduleTeacher>
>("/ScheduleTeacher/list");
export const scheduleTeacherDetail = publicEndpoint<
  { teacher_id: Id },
  ScheduleTeacherDetail
>("/ScheduleTeacher/detail");
