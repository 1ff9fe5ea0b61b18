/** Brings the questions of a practice session from the server, without touching what the student has answered. */
import {
  questionDetail,
  type QuestionDetail,
  type QuestionDetailMode,
} from "@/common/api/question";
import { keptPracticeSettings } from "@/common/composables/use_practice_settings";
import { alertError } from "@/common/utils/errors";
import { sameValue } from "@/common/utils/same_value";
import { getNetworkType, networkReturns } from "@/platform/network";
import { markTaken } from "./answers";
import {
  isEmptyInput,
  isPaperSection,
  materialType,
  type QuestionId,
  type SessionQuestion,
  type TestPaperStore,
} from "./testPaperStore";
import { unsentAnswers } from "./unsent_answers";

function detailMode(
  store: TestPaperStore,
  practicemode: number | undefined,
): QuestionDetailMode {
  switch (store.practice_type) {
    case "traincamp":
    case "clockproduct":
    case "packquestion":
      return store.practice_type;
    default:
      return store.mode === "BEITI_MODE" || practicemode === 2 ? "view" : "";
  }
}

export function storedPracticeMode(store: TestPaperStore): number | undefined {
  const { practicemode } = keptPracticeSettings();
  return practicemode === undefined
    ? store.sessionInfo.practicemode
    : Number(practicemode);
}

function positive(value: number | undefined): number {
  return value !== undefined && value > 0 ? value : 0;
}

/**
 * The answer to show: in a review the recorded one; while answering the student's own, which a late reply must
 * not replace.
 */
function mergedAnswer(
  store: TestPaperStore,
  question: SessionQuestion,
  detail: QuestionDetail,
  fromServer: boolean,
): Pick<SessionQuestion, "input" | "state" | "is_correct"> {
  const recorded = detail.user_answer;
  const kept = store.isReview
    ? undefined
    : unsentAnswers(store.testResId)[detail.id];
  const own = isEmptyInput(question.input) ? kept : question.input;
  const input = (fromServer && !own ? recorded?.answer : own) ?? [];
  const here = !store.isReview && !isEmptyInput(own) && question.state;
  // An answer under way may have been sent for safety: that does not commit it, nor does anything in an exam.
  const commits = store.isReview || storedPracticeMode(store) === 2;
  const isCommitted = recorded && commits && here !== "DOING";
  return {
    input: [...input],
    state: isCommitted ? "COMPLETE" : here || "NOTHING",
    is_correct: recorded?.is_correct ?? question.is_correct,
  };
}

function mergeDetail(
  store: TestPaperStore,
  question: SessionQuestion,
  detail: QuestionDetail,
  fromServer: boolean,
): void {
  const isMaterial = detail.type === materialType;
  Object.assign(
    question,
    {
      type: detail.type,
      title: (isMaterial ? detail.material : detail.question) ?? "",
      options: detail.options,
      answer: detail.answer,
      analysis: detail.analyze,
      analyze_power: detail.analyze_power,
      power: detail.power,
      material_id: detail.material_id,
      is_collect: detail.is_collect,
      is_prvent_forget: detail.is_prvent_forget,
      rightRate: positive(detail.right_rate),
      answerCount: positive(detail.answer_count),
      question_voice: detail.question_voice ?? "",
    } satisfies Partial<SessionQuestion>,
    mergedAnswer(store, question, detail, fromServer),
  );
  if (detail.user_answer && (fromServer || !isEmptyInput(question.input))) {
    markTaken(store, question, detail.user_answer.answer);
  }
  if (isMaterial) {
    question.materials = (detail.children ?? []).map((child) => {
      const known = question.materials?.find(({ id }) =>
        sameValue(id, child.id),
      );
      const merged: SessionQuestion = known ?? { id: child.id };
      mergeDetail(store, merged, child, true);
      return merged;
    });
  } else {
    question.materials = [];
    question.ai_like_num = detail.ai_like_num;
    question.ai_dislike_num = detail.ai_dislike_num;
    question.ai_user_like_log = detail.ai_user_like_log;
  }
}

/** What the server says of a question; `false` when the request layer has dealt with a refusal. */
async function fetchDetail(
  store: TestPaperStore,
  question: SessionQuestion,
): Promise<QuestionDetail | false> {
  const { testResId, store_id: m_id, mode, isContinued } = store;
  const practicemode = storedPracticeMode(store);
  const asked = detailMode(store, practicemode);
  const ask = (practice_id: QuestionId) =>
    questionDetail({
      question_id: question.id,
      m_id,
      practice_id,
      mode: asked,
    });

  if (store.isReview || practicemode === 2) return ask(testResId);
  const detail = await ask(0);
  // A practice is continued with its answers, but for those to the parts of a material question.
  const lacksParts =
    isContinued &&
    mode === "LIANTIM_MODE" &&
    detail !== false &&
    detail.type === materialType &&
    !question.materials;
  return lacksParts ? ask(testResId) : detail;
}

/** A question that was missed while there was no network comes by itself once there is one. */
async function retryWithNetwork(
  store: TestPaperStore,
  question: SessionQuestion,
): Promise<void> {
  if ((await getNetworkType()) !== "none") return;
  await networkReturns();
  if (store.currentData === question && question.type === undefined) {
    await loadQuestion(store);
  }
}

export async function loadQuestion(store: TestPaperStore): Promise<void> {
  if (!Number.isInteger(store.current)) store.current = 0;
  if (!Number.isInteger(store.clcurrent)) store.clcurrent = 0;
  const { rawList, current, comeform } = store;
  const question = store.list[current];
  if (!question) return;
  try {
    const detail = await fetchDetail(store, question);
    // Another session may have opened on top meanwhile.
    if (!detail || store.rawList !== rawList) return;
    if (comeform === "collect") {
      const entry = store.practicedata[current];
      if (typeof entry === "object" && !isPaperSection(entry)) {
        store.practice_type = entry.practice_type ?? store.practice_type;
      }
    }
    const fromServer = !!store.question_ids;
    for (const entry of rawList) {
      if (!sameValue(entry.id, detail.id)) continue;
      mergeDetail(store, entry, detail, fromServer);
      if (store.mode === "BEITI_MODE") entry.has_input = 1;
    }
  } catch (error) {
    if (store.rawList !== rawList) return;
    void retryWithNetwork(store, question);
    await alertError(error);
  }
}
