import type { CampCourseRow } from "@/common/api/train_camp";
import { hasRecord } from "@/common/utils/has_record";

/** What a list of courses says of one of them. */
export interface CourseStatus {
  text: string;
  /** A tick or an empty ring before the text. */
  isDone?: boolean;
  /** There is nothing to do: the whole row steps back. */
  isIdle?: boolean;
  /** The student's next step. */
  isNext?: boolean;
}

export type CourseAngle = "lesson" | "homework" | "quiz";

export const isOpen = ({ is_unlock }: CampCourseRow) => Number(is_unlock) === 1;

const hasQuiz = ({ language_points: points }: CampCourseRow) =>
  !!points && points.length > 0;

/** A course from one angle; one that is still locked only says so. */
export function statusOf(angle: CourseAngle, row: CampCourseRow): CourseStatus {
  if (angle === "lesson") {
    if (!isOpen(row)) return { text: row.unlock_msg };
    return {
      text: row.course_status_str,
      isNext: Number(row.course_status_done) === 0,
    };
  }
  if (!isOpen(row)) return { text: "未解锁" };
  if (angle === "homework") {
    return hasRecord(row.homework)
      ? { text: row.status_str, isDone: hasRecord(row.my) }
      : { text: "无作业", isIdle: true };
  }
  if (!hasQuiz(row)) return { text: "无内容", isIdle: true };
  const isDone = Number(row.points_status_done) === 1;
  return { text: isDone ? "已完成" : "待完成", isDone };
}
