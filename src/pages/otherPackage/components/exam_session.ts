import type { Id } from "@/common/api/endpoint";
import { authOpenPage } from "@/common/utils/navigation";
import { askResume } from "@/common/utils/practice_start";

const sessions = "/pages/examPackage/examCenterPage";

interface ExamStart {
  /** Handing the exam in counts for this: the exam itself, or a task of a clock-in camp. */
  target_id: Id;
  link_product_id?: Id;
  exam_type?: string;
  practice_title?: string;
  last_practice_id?: Id;
}

function openExam(product_id: Id, start: ExamStart): void {
  authOpenPage(`${sessions}/directExamPage`, "navigateTo", {
    product_id,
    title: "考试",
    chooseQindex: 0,
    ...start,
  });
}

/** Offers to go on with an unfinished try first. An action for `useBusy`. */
export async function resumeExam(id: Id, start: ExamStart): Promise<void> {
  const last_practice_id = await askResume({
    targetId: id,
    practiceType: "professional",
    title: "温馨提示",
    text: "您上次有未完成的考试，是否继续?",
  });
  if (last_practice_id !== undefined) {
    openExam(id, { ...start, last_practice_id });
  }
}

export const openExamReport = (id: Id) =>
  authOpenPage(`${sessions}/examReportPage`, "navigateTo", { id });
