/*
 * Sorts out what a clock-in task is done with and opens the page for it. Questions and exams first
 * ask about an unfinished try, while homework opens directly. Reports go by the practice stored in
 * the task's `my`, and its `way` picks the kind of report.
 */
import type { ClockTask } from "@/common/api/clock";
import type { Id } from "@/common/api/endpoint";
import { hasRecord } from "@/common/utils/has_record";
import { authOpenPage } from "@/common/utils/navigation";
import { askResume, openPracticeReport } from "@/common/utils/practice_start";
import { openExamReport, resumeExam } from "./exam_session";

/** What a task is done with; whatever is neither of these is homework. */
export const questionsWay = 2;
export const examWay = 3;

export const isYes = (mark: unknown): boolean => Number(mark) === 1;

export const hasTried = ({ my }: ClockTask): boolean => hasRecord(my);

export function openHomework({ id }: ClockTask): void {
  authOpenPage(
    "/pages/otherPackage/clockChaptersPage/clockHomeworkPage",
    "navigateTo",
    { id },
  );
}

/** Offers to go on with what was begun earlier first, as `sitExam` does. Actions for `useBusy`. */
export async function openQuestions(
  campId: Id,
  { id, date }: ClockTask,
): Promise<void> {
  const last_practice_id = await askResume({
    targetId: id,
    practiceType: "clockproduct",
    title: "温馨提示",
    text: "您上次有未完成的打卡，是否继续?",
  });
  // Undefined means that nothing is to be opened; any other answer travels on as
  // `last_practice_id`.
  if (last_practice_id === undefined) return;
  authOpenPage(
    "/pages/examPackage/examCenterPage/clockPracticePage",
    "navigateTo",
    {
      id: campId,
      title: "打卡督学",
      practice_type: "clockproduct",
      last_practice_id,
      chooseQindex: 0,
      date,
    },
  );
}

/**
 * The exam is found by `exam_id`, but handing it in counts for the task, hence `target_id`.
 */
export const sitExam = ({ id, exam_id }: ClockTask) =>
  resumeExam(exam_id, { target_id: id });

export function openReport({ way, my }: ClockTask): void {
  // A missing or unreadable id becomes 0 and throws, so no report page opens without a practice.
  const id = Number(my?.practice_id) || 0;
  if (!id) throw new Error("没有找到答题记录");
  if (Number(way) === examWay) openExamReport(id);
  else openPracticeReport(id);
}
