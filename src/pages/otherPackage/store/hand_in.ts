import { assessAnalysisViewResult } from "@/common/api/assess_analysis";
import { questionSubmit } from "@/common/api/question";
import { Refused } from "@/common/utils/errors";
import { stayOnPage, type Stay } from "@/common/utils/stay";
import { showLoading, showMessage } from "@/platform/dialogs";
import { openReport } from "../assessCenterPage/assess_pages";
import { isUnanswered, type AssessPaperStore } from "./assessPaperStore";
import { forgetAttempt, sendAnswers } from "./kept_attempts";
import { createPractice } from "./open_paper";

/** False when the request layer has refused. */
async function close(store: AssessPaperStore): Promise<boolean> {
  const { attempt, testResId: practice_id, store_id: m_id } = store;
  if (!(await sendAnswers(attempt))) return false;
  const reply = await questionSubmit({ practice_id, m_id });
  if (reply === false) return false;
  store.report = reply?.id ?? practice_id;
  forgetAttempt(attempt);
  return true;
}

/** As by a hand-in whose answer was lost. Only then does the report tell when it was handed in. */
async function isClosed(store: AssessPaperStore): Promise<boolean> {
  const { testResId: practice_id, store_id: m_id } = store;
  const report = await assessAnalysisViewResult({ practice_id, m_id }).catch(
    () => undefined,
  );
  return !!report && !!report.practice?.sub_time;
}

/** A closed practice takes nothing more, but the answers are still here. */
async function closeAnother(store: AssessPaperStore): Promise<boolean> {
  const practice = await createPractice(store.product_id);
  if (!practice) return false;
  store.keepAnswers(practice);
  return close(store);
}

async function send(store: AssessPaperStore): Promise<boolean> {
  const hideLoading = showLoading("正在提交...");
  try {
    return await close(store);
  } catch (error) {
    if (!(error instanceof Refused) || !(await isClosed(store))) throw error;
    return await closeAnother(store);
  } finally {
    hideLoading();
  }
}

/** The school takes a moment to write it. */
async function awaitReport(id: number, stay: Stay): Promise<void> {
  const hideLoading = showLoading("报告生成中");
  try {
    await stay(new Promise((resolve) => setTimeout(resolve, 2500)));
  } finally {
    hideLoading();
  }
  openReport(id, "redirectTo");
}

/**
 * What didn't come, or hasn't been opened since the student came back, may be gone: only the school knows. Undefined
 * when the request layer has refused.
 */
async function isFinished(
  store: AssessPaperStore,
): Promise<boolean | undefined> {
  const hideLoading = showLoading("正在提交...");
  try {
    for (const entry of store.list) {
      if (!entry.type && !entry.input.length) {
        const isKnown = await store.load(entry).catch((error: unknown) => {
          if (error instanceof Refused) return true;
          throw error;
        });
        if (!isKnown) return undefined;
      }
      if (isUnanswered(entry)) return false;
    }
    return true;
  } finally {
    hideLoading();
  }
}

/** For `useBusy`, which tells what goes wrong. */
export async function handIn(store: AssessPaperStore): Promise<void> {
  if (store.isReview) return;
  const stay = stayOnPage();
  const isTimeUp = store.isExam === 1 && store.secondsLeft() === 0;
  const mayClose = isTimeUp || (await stay(isFinished(store)));
  if (!mayClose) {
    if (mayClose === false) await showMessage("您有答题选项未选择");
    return;
  }
  // The time may have run out meanwhile.
  if (store.isHandingIn) return;
  store.isHandingIn = true;
  if (store.isExam) store.mode = "END_MODE";
  try {
    if (store.report || (await stay(send(store)))) {
      await awaitReport(store.report, stay);
    }
  } finally {
    store.isHandingIn = false;
    if (store.report) store.mode = "END_MODE";
    else if (store.secondsLeft() > 0) store.mode = "LIANTIM_MODE";
  }
}
