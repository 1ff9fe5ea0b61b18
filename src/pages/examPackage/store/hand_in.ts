import { clockHomeWorkSubmit } from "@/common/api/clock";
import { muteAnswers } from "@/common/api/install_http";
import { questionSubmit } from "@/common/api/question";
import { trainCampHomeWorkSubmit } from "@/common/api/train_camp";
import { useUserStore } from "@/common/store/user_store";
import { errorMessage } from "@/common/utils/errors";
import { PageLeft, stayOnPage, type Stay } from "@/common/utils/stay";
import { askConfirm, showLoading } from "@/platform/dialogs";
import { sendUnsent } from "./answers";
import { tellFailure } from "./failures";
import type { TestPaperStore } from "./testPaperStore";
import { forgetKept } from "./unsent_answers";

/** Some practices are also somebody's homework. False when the request layer has refused it. */
async function submitHomework(
  store: TestPaperStore,
  stay: Stay,
): Promise<boolean> {
  const { store_id: m_id, practice_type } = store;
  if (store.homeworkSent) return true;
  if (practice_type === "traincamp") {
    const reply = await stay(
      trainCampHomeWorkSubmit({ m_id, course_id: store.target_id ?? "" }),
    );
    if (reply === false) return false;
  } else if (
    practice_type === "clockproduct" ||
    (practice_type === "professional" && store.exam_type !== "1")
  ) {
    const picture = await stay(
      clockHomeWorkSubmit({ m_id, content_id: store.setId ?? "" }),
    );
    if (picture === false) return false;
    store.daysignpic = typeof picture === "string" ? picture : "";
  }
  store.homeworkSent = true;
  return true;
}

/** Sends what the server lacks, then closes the practice. False when the request layer has refused. */
async function closePractice(
  store: TestPaperStore,
  stay: Stay,
): Promise<boolean> {
  const answers = await stay(sendUnsent(store));
  if (answers === "refused") return false;
  if (answers === "sent") {
    store.mayBeClosed = false;
    if (!(await submitHomework(store, stay))) return false;
    // Should the reply be lost, nobody knows whether the practice still takes answers.
    store.mayBeClosed = true;
    const reply = await stay(
      questionSubmit({ practice_id: store.testResId, m_id: store.store_id }),
    );
    if (reply === false) {
      store.mayBeClosed = false;
      return false;
    }
    store.certImg = reply?.certificate_img ?? "";
  }
  forgetKept(store.testResId);
  return true;
}

/** Answering goes on after a failed hand-in, unless the paper's time is up. */
export function reopen(store: TestPaperStore): void {
  store.handInState = "failed";
  if (store.mode === "END_MODE" && (!store.isExam || store.test_time > 0)) {
    store.mode = "LIANTIM_MODE";
  }
}

/**
 * Hands the practice in once, however often it is asked for, and offers to repeat a failed attempt. Whether this one
 * has gone through.
 */
export async function handIn(store: TestPaperStore): Promise<boolean> {
  if (store.handInState === "running" || store.isReview) return false;
  store.handInState = "running";
  muteAnswers(undefined);
  // A link can open another page meanwhile. The store may then hold that page's session, which stays as it is.
  const { owner } = store;
  const stay = stayOnPage();
  const hideLoading = showLoading("正在提交...");
  let failure: unknown;
  let closed = false;
  try {
    closed = await closePractice(store, stay);
  } catch (error) {
    failure = error;
  }
  hideLoading();
  if (store.owner !== owner) return closed;
  if (closed) {
    store.handInState = "none";
    // A certificate or a day's poster is shown first; it leads on to the report.
    if (!store.certImg && !store.daysignpic) store.practiceGoUrl();
    return true;
  }
  reopen(store);
  if (!failure || failure instanceof PageLeft) return false;
  if (!useUserStore().isLogin) {
    await tellFailure(failure);
    return false;
  }
  const again = await askConfirm({
    title: "提交失败",
    text: `${errorMessage(failure)}\n您的答案已保留，可重新提交`,
    confirmText: "重新提交",
    cancelText: "稍后再试",
  });
  return again && handIn(store);
}
