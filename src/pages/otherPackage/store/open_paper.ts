import { assessAnalysisInfo } from "@/common/api/assess_analysis";
import type { Id } from "@/common/api/endpoint";
import {
  questionCreatePractice,
  questionGetAssessResult,
} from "@/common/api/question";
import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { stayOnPage } from "@/common/utils/stay";
import { showDialog } from "@/platform/dialogs";
import type { AssessPaperStore } from "./assessPaperStore";
import {
  attemptKey,
  dropAttempt,
  keepAttempt,
  keptAttempt,
} from "./kept_attempts";

export const createPractice = (product: Id) =>
  questionCreatePractice({
    product_id: product,
    practice_type: "assess",
    target_id: product,
    m_id: merchantId(),
  });

async function findStudent(): Promise<Id | undefined> {
  const user = useUserStore();
  if (!user.userInfo) await user.getUserInfo();
  return user.userInfo?.id;
}

/** Whoever has answered nothing, or taken it all back, begins anew with all the time. */
function begunAttempt(key: string) {
  const kept = keptAttempt(key);
  const answers = Object.values(kept?.answers ?? {});
  return answers.some(({ input }) => input.length) ? kept : undefined;
}

/**
 * Offers to go on with what was left half done: it may be from long ago, or of another child with the same account.
 * False when the student has turned away. An action for `useBusy`.
 */
export async function askToGoOn(product: Id): Promise<boolean> {
  const student = await stayOnPage()(findStudent());
  if (!student) return false;
  const key = attemptKey(student, product);
  if (!begunAttempt(key)) return true;
  const choice = await showDialog({
    title: "温馨提示",
    text: "您上次有未完成的测评，是否继续?",
    cancelText: "重新开始",
    confirmText: "继续答题",
  });
  if (choice === "cancel") dropAttempt(key);
  return choice !== "dismiss";
}

/** Goes on with the attempt on the phone, or begins another. False when the request layer has refused. */
export async function openPaper(
  store: AssessPaperStore,
  product: Id,
  first: number,
): Promise<boolean> {
  const m_id = merchantId();
  const paper = await assessAnalysisInfo({ product_id: product, m_id });
  if (!paper) return false;
  const student = await findStudent();
  if (!student) return false;

  const { info, detail } = paper;
  const questions = detail.flatMap(({ question_ids }) => question_ids).join();
  const key = attemptKey(student, product);
  const findAttempt = () => {
    const begun = begunAttempt(key);
    return begun?.paper === questions ? begun : undefined;
  };
  let attempt = findAttempt();
  if (!attempt && questions) {
    const practice = await createPractice(product);
    if (!practice) return false;
    // Left and opened again meanwhile, it may have answers by now.
    attempt = findAttempt() ?? {
      student,
      practice,
      paper: questions,
      current: first,
      secondsLeft: Math.floor(info.answer_time * 60),
      answers: {},
    };
    keepAttempt(key, attempt);
  }

  store.$reset();
  store.fill(detail);
  Object.assign(store, {
    store_id: m_id,
    product_id: product,
    topname: info.product.name,
    isExam: info.answer_time > 0 ? 1 : 0,
  });
  if (!attempt) return true;
  const { current, secondsLeft } = attempt;
  const startClock = () => (store.deadline = Date.now() + secondsLeft * 1000);
  store.attempt = key;
  store.student = student;
  store.current = Math.min(current, store.count - 1);
  store.readAnswers();
  // Whoever leaves before the question is there has time left too.
  startClock();
  await store.getTestPaperData();
  startClock();
  return true;
}

/** Shows a finished practice again. */
export async function openReview(
  store: AssessPaperStore,
  practice: number,
  first: number,
): Promise<boolean> {
  const m_id = merchantId();
  const result = await questionGetAssessResult({ practice_id: practice, m_id });
  if (!result) return false;
  store.$reset();
  store.fill(result.detail);
  Object.assign(store, {
    store_id: m_id,
    topname: result.practice_title,
    mode: "BEITI_MODE",
    question_ids: store.list.map(({ id }) => id).join(),
    testResId: practice,
    current: Math.max(0, Math.min(first, store.count - 1)),
  });
  await store.getTestPaperData();
  return true;
}
