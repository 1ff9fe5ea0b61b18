import type { Id } from "@/common/api/endpoint";
import {
  questionDayPractice,
  questionLastPractice,
  type PracticeResume,
  type PracticeType,
} from "@/common/api/question";
import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { showDialog } from "@/platform/dialogs";
import { authOpenPage, goLogin } from "./navigation";
import { stayOnPage } from "./stay";

const sessions = "/pages/examPackage/examCenterPage";

export const openPracticeReport = (id: Id | undefined) =>
  authOpenPage(`${sessions}/TestReportPage`, "navigateTo", { id });

interface ResumeQuestion {
  /** What was practised: a chapter, a day's set, a paper. */
  targetId: Id;
  practiceType: PracticeType;
  title: string;
  text: string;
  /** Where the last practice may be finished: offers its report. */
  finishedText?: string;
}

/**
 * Offers to continue an unfinished practice: its id, or 0 for a new start. `undefined` when the student has
 * turned away or the request layer has dealt with a refusal. Other failures are thrown, and so is that the
 * student has left the page meanwhile.
 */
export async function askResume({
  targetId,
  practiceType,
  title,
  text,
  finishedText,
}: ResumeQuestion): Promise<Id | undefined> {
  const body = {
    m_id: merchantId(),
    target_id: targetId,
    mode: "sort",
  } as const;
  const last = await stayOnPage()<PracticeResume<unknown> | false>(
    // Only the types of the two replies differ.
    practiceType === "exam"
      ? questionLastPractice({ ...body, practice_type: practiceType })
      : questionLastPractice({ ...body, practice_type: practiceType }),
  );
  if (last === false) return undefined;
  // A target without any practice may have an empty reply.
  const practice = Number(last?.practice_id) || 0;
  if (practice <= 0) return 0;
  const isFinished = finishedText !== undefined && Number(last.status) !== 0;
  const choice = await showDialog({
    title,
    text: isFinished ? finishedText : text,
    cancelText: "重新开始",
    confirmText: isFinished ? "查看报告" : "继续答题",
  });
  if (choice === "dismiss") return undefined;
  if (choice === "confirm" && isFinished) {
    openPracticeReport(practice);
    return undefined;
  }
  return choice === "confirm" ? practice : 0;
}

interface DailyPractice {
  bankId: Id | undefined;
  /** YYYY-MM-DD. */
  day: string;
  /** The day's practice has been handed in and `recordId` tells its result. */
  done: boolean;
  recordId?: Id;
}

/** Opens a day's practice, or the report of a day that is done. An action for `useBusy`. */
export async function startDailyPractice({
  bankId,
  day,
  done,
  recordId,
}: DailyPractice): Promise<void> {
  if (!useUserStore().isLogin) {
    goLogin();
    return;
  }
  if (done) {
    openPracticeReport(recordId);
    return;
  }
  if (bankId === undefined) return;
  const set = await stayOnPage()(
    questionDayPractice({ m_id: merchantId(), id: bankId, day }),
  );
  if (set === false) return;
  if (!set?.id) throw new Error("当天没有可练习的题目");
  const last_practice_id = await askResume({
    targetId: set.id,
    practiceType: "day",
    title: "温馨提示",
    text: "您上次有未完成的打卡，是否继续?",
  });
  if (last_practice_id === undefined) return;
  authOpenPage(`${sessions}/dayPracticePage`, "navigateTo", {
    id: bankId,
    title: "每日一练",
    comeform: "day",
    practice_type: "day",
    exam_type: day,
    isCollects: 0,
    chooseQindex: 0,
    last_practice_id,
  });
}
