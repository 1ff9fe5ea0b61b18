/*
 * Checks what a course row says from the lesson, homework and quiz angles. Each case lays a few
 * changed fields over one unlocked base course and compares the whole status that comes back.
 */
import { expect, test } from "vitest";
import type { CampCourseRow } from "@/common/api/train_camp";
import { statusOf, type CourseAngle } from "./course_status";

/**
 * Unlocked, with homework and quiz content but nothing done, so a case needs to name only the
 * field that it turns around.
 */
const course: CampCourseRow = {
  id: 1,
  title: "",
  type_name: "",
  course_type: "video",
  date: "",
  language_points: "考点",
  homework: { work_way: 1, work_content: "", question_ids: "", img_urls: [] },
  is_unlock: 1,
  unlock_msg: "明天解锁",
  product_id: 1,
  product_attr_id: 1,
  course_status_done: 0,
  course_status_str: "学习中",
  points_status_done: 0,
  status_str: "待批改",
  waterinfo: { open_watermark: 0, watermark_text: "" },
};
/** A server may send a list in place of a record that isn't there. */
const none = [] as unknown as null;

// A locked lesson shows the server's own message, while locked homework shows a fixed text. The
// empty lists stand for a missing record: nothing handed in under `my`, no homework at all under
// `homework`.
test.each<[CourseAngle, Partial<CampCourseRow>, object]>([
  ["lesson", {}, { text: "学习中", isNext: true }],
  ["lesson", { course_status_done: 1 }, { text: "学习中", isNext: false }],
  ["lesson", { is_unlock: 0 }, { text: "明天解锁" }],
  ["homework", { is_unlock: 0 }, { text: "未解锁" }],
  ["homework", { my: none }, { text: "待批改", isDone: false }],
  ["homework", { homework: none }, { text: "无作业", isIdle: true }],
  ["quiz", { points_status_done: 1 }, { text: "已完成", isDone: true }],
  ["quiz", { language_points: "" }, { text: "无内容", isIdle: true }],
])("%s of a course with %o", (angle, changes, status) => {
  // toEqual skips keys that are undefined but fails on extra ones that are set, so a locked row
  // must not carry isDone or isNext.
  expect(statusOf(angle, { ...course, ...changes })).toEqual(status);
});
