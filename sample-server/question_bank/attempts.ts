/** How often an exam may be taken, and when. It follows from what the student has handed in. */
import type { ExamRules } from "../../src/common/api/product";
import { daysFromNow, timeText } from "../dates";
import { Refusal, type Call, type UserCall } from "../school";
import { studyRecord } from "./access";
import type { ExamProduct } from "./papers";
import type { Practice } from "./study_record";

/** Exams handed in, the latest first. */
export const finishedExams = (call: UserCall, examId: number): Practice[] =>
  studyRecord(call)
    .practices.filter(
      ({ type, targetId, submittedAt }) =>
        type === "professional" && targetId === examId && submittedAt > 0,
    )
    .sort((a, b) => b.submittedAt - a.submittedAt);

/**
 * An exam with attempts at 0 has no limit: left_num is then 0 too, but can_join stays 1. With 3
 * attempts and 2 handed in, 1 is left. Someone who is not signed in counts as having handed in
 * nothing.
 */
export function attemptRules(
  call: Call,
  { id, attempts = 0, waitSeconds = 0, window }: ExamProduct,
): Pick<
  ExamRules,
  | "exam_num"
  | "left_num"
  | "can_join"
  | "join_msg"
  | "retake_interval"
  | "next_time"
  | "exam_time_type"
  | "exam_start_time"
  | "exam_end_time"
> {
  const { user } = call;
  const done = user ? finishedExams({ ...call, user }, id) : [];
  const left = Math.max(0, attempts - done.length);
  const isUsedUp = attempts > 0 && left === 0;
  // Without a window these bounds let neither message below come up. Both ends of a window still
  // belong to it.
  const [opens, closes] = window?.map(daysFromNow) ?? [0, Infinity];
  const now = Date.now();
  const message =
    now < opens ? "考试尚未开始" : now > closes ? "考试时间已结束" : "";
  // Before the first attempt this lies just after 1970, so there is no wait. With 60 seconds to
  // wait and an exam handed in 20.5 seconds ago, 39.5 remain and are rounded up to 40. Once
  // attempts are used up the wait is 0, as waiting would not help.
  const next = (done[0]?.submittedAt ?? 0) + waitSeconds * 1000;
  return {
    exam_num: attempts,
    left_num: left,
    can_join: message || isUsedUp ? 0 : 1,
    join_msg: message,
    retake_interval: waitSeconds,
    next_time: isUsedUp ? 0 : Math.max(0, Math.ceil((next - now) / 1000)),
    exam_time_type: window ? 1 : 0,
    exam_start_time: window ? timeText(opens) : "",
    exam_end_time: window ? timeText(closes) : "",
  };
}

/** Refuses another attempt where the exam's page would. */
export function requireAttempt(call: UserCall, exam: ExamProduct): void {
  const { can_join, join_msg, next_time } = attemptRules(call, exam);
  // An empty message with can_join at 0 means that the attempts are used up.
  if (!can_join) throw new Refusal(join_msg || "考试次数已用完");
  if (next_time > 0) throw new Refusal(`请在${next_time}秒后再次考试`);
}
