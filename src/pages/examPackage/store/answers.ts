/** Carries questions and answers between a practice session and the server. */
import {
  questionAnswer,
  questionDetail,
  type QuestionDetail,
  type QuestionDetailMode,
} from "@/common/api/question";
import { alertError } from "@/common/utils/errors";
import { sameValue } from "@/common/utils/same_value";
import { readStorage } from "@/platform/storage";
import {
  isEmptyInput,
  isPaperSection,
  materialType,
  type SessionQuestion,
  type TestPaperStore,
} from "./testPaperStore";
import { forgetUnsent, keepUnsent, unsentAnswers } from "./unsent_answers";

/* ---------- what the server has ---------- */

/** The last answer that the server has taken, by practice and question. */
const taken = new Map<string, string>();
/** Posts under way. */
const running = new Map<string, Promise<unknown>>();

/** Where an answer goes. Taken when a post is asked for: the session may have ended when its turn comes. */
type Address = Pick<TestPaperStore, "testResId" | "store_id">;

function keyOf(address: Address, question: SessionQuestion): string {
  return `${address.testResId}:${question.id}`;
}

function textOf(question: SessionQuestion): string {
  return JSON.stringify((question.input ?? []).map(String));
}

/** The server holds the question's present answer, from an earlier visit. */
export function markTaken(
  store: TestPaperStore,
  question: SessionQuestion,
): void {
  taken.set(keyOf(store, question), textOf(question));
}

/** An answer that the server lacks. A question the student never touched is none. */
export function isUnsent(store: Address, question: SessionQuestion): boolean {
  if (question.type === materialType) return false;
  const known = taken.get(keyOf(store, question));
  return known === undefined
    ? !isEmptyInput(question.input)
    : known !== textOf(question);
}

/** Keeps the answer on the device until the server has it. */
export function keepAnswer(
  store: TestPaperStore,
  question: SessionQuestion,
): void {
  if (store.isReview || !store.testResId || !isUnsent(store, question)) return;
  keepUnsent(store.testResId, question.id, question.input ?? []);
}

/**
 * Posts the question's present answer; `false` when the request layer has dealt with a refusal. Posts of one
 * question follow one another, so that an older answer never arrives last.
 */
async function post(address: Address, question: SessionQuestion) {
  const key = keyOf(address, question);
  const { testResId: practice_id, store_id: m_id } = address;
  const before = running.get(key);
  const mine = (async () => {
    await before?.catch(() => undefined);
    const answer = [...(question.input ?? [])];
    const sent = textOf(question);
    const reply = await questionAnswer({
      question_id: question.id,
      practice_id,
      m_id,
      answer,
    });
    warned = false;
    if (reply !== false) {
      taken.set(key, sent);
      if (textOf(question) === sent) forgetUnsent(practice_id, question.id);
    }
    return reply;
  })();
  running.set(key, mine);
  try {
    return await mine;
  } finally {
    if (running.get(key) === mine) running.delete(key);
  }
}

/** An empty answer must not replace one that was recorded earlier and not brought back to the screen. */
function wouldErase(question: SessionQuestion): boolean {
  return (
    isEmptyInput(question.input) &&
    question.state !== "DOING" &&
    question.is_correct !== undefined
  );
}

/** Brings back what a closed app or a failed network has left unsent when a practice is continued. */
export function restoreUnsent(store: TestPaperStore): void {
  const answers = unsentAnswers(store.testResId);
  for (const question of store.rawList) {
    const input = answers[question.id];
    if (!Array.isArray(input)) continue;
    question.input = input;
    question.has_input = 1;
    noteInPaper(store, question);
  }
}

/* ---------- recording ---------- */

/** On a failing network one warning is enough; the answers stay on the device until they are sent. */
let warned = false;

async function reportFailure(error: unknown): Promise<void> {
  if (warned) return;
  warned = true;
  await alertError(error);
}

function noteInPaper(store: TestPaperStore, question: SessionQuestion): void {
  for (const slot of store.slotsOf(question)) {
    slot.input = question.input;
    slot.has_input = isEmptyInput(question.input) ? 0 : 1;
  }
}

/**
 * Records one answer: "committed" by the student, or of a question just "left". The verdict colours the answer
 * sheet in practise mode.
 */
export async function recordAnswer(
  store: TestPaperStore,
  question: SessionQuestion | undefined,
  how: "committed" | "left",
): Promise<void> {
  if (!question || store.isReview) return;
  noteInPaper(store, question);
  if (wouldErase(question)) return;
  const { practicemode } = store.sessionInfo;
  try {
    const reply = await post(store, question);
    if (!reply) return;
    if (practicemode === 2) question.is_correct = reply.is_correct;
    else if (practicemode === 1 && how === "committed") question.has_input = 1;
  } catch (error) {
    await reportFailure(error);
  }
}

export async function recordSubAnswer(
  store: TestPaperStore,
  question: SessionQuestion | undefined,
): Promise<void> {
  if (!question || store.isReview || wouldErase(question)) return;
  try {
    await post(store, question);
  } catch (error) {
    await reportFailure(error);
  }
}

const postsAtOnce = 4;

/**
 * Sends every answer that the server lacks and waits for those under way. False when the request layer has
 * refused one; a failed post is thrown.
 */
export async function sendUnsent(
  store: TestPaperStore,
  alsoSend?: SessionQuestion,
): Promise<boolean> {
  if (store.isReview || !store.testResId) return true;
  const address = { testResId: store.testResId, store_id: store.store_id };
  const questions = store.rawList.flatMap((question) => [
    question,
    ...(question.materials ?? []),
  ]);
  questions.forEach((question) => noteInPaper(store, question));
  await Promise.allSettled(
    questions.map((question) => running.get(keyOf(address, question))),
  );
  const waiting = questions.filter(
    (question) =>
      (question === alsoSend && !wouldErase(question)) ||
      isUnsent(address, question),
  );
  let accepted = true;
  async function work(): Promise<void> {
    for (let next = waiting.shift(); next; next = waiting.shift()) {
      if ((await post(address, next)) === false) accepted = false;
    }
  }
  await Promise.all(Array.from({ length: postsAtOnce }, work));
  return accepted;
}

/* ---------- loading ---------- */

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

/** The settings' copy on the device, which the study centre and the settings page keep. */
export function storedPracticeMode(store: TestPaperStore): number | undefined {
  const copy = readStorage("Question");
  if (typeof copy === "object" && copy !== null && "practicemode" in copy) {
    return Number(copy.practicemode);
  }
  return store.sessionInfo.practicemode;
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
  const answeredHere = !store.isReview && !isEmptyInput(own) && question.state;
  return {
    input: [...input],
    state: recorded ? "COMPLETE" : answeredHere || "NOTHING",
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
  if (detail.user_answer && fromServer) markTaken(store, question);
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

export async function loadQuestion(store: TestPaperStore): Promise<void> {
  if (!Number.isInteger(store.current)) store.current = 0;
  if (!Number.isInteger(store.clcurrent)) store.clcurrent = 0;
  const { rawList, current, comeform } = store;
  const question = store.list[current];
  if (!question) return;
  const practicemode = storedPracticeMode(store);
  try {
    const detail = await questionDetail({
      question_id: question.id,
      m_id: store.store_id,
      practice_id: store.isReview || practicemode === 2 ? store.testResId : 0,
      mode: detailMode(store, practicemode),
    });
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
    if (store.rawList === rawList) await alertError(error);
  }
}
