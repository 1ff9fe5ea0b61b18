import {
  endpoint,
  publicEndpoint,
  type CountedList,
  type Id,
  type PageQuery,
} from "./endpoint";
import type { ScheduleComment, ScheduleReviewPart } from "./schedule_types";

/** `type`: 1 a course, 2 a teacher, 3 a campus. Reviews count these in another order. */
export const scheduleCommentList = publicEndpoint<
  PageQuery & { target_id: Id; type: Id },
  CountedList<ScheduleComment>
>("/ScheduleComment/list");
export const scheduleCommentAdd = endpoint<
  { order_id: Id; content: ScheduleReviewPart[] },
  unknown
>("/ScheduleComment/add");
