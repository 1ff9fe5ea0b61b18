/** Brings the questions of a practice session from the server, without touching what the student has answered. */
import {
  accessMode,
  questionDetail,
  questionDetailAhead,
  type QuestionDetail,
  type QuestionDetailMode,
} from "@/common/api/question";
import { keptPracticeSettings } from "@/common/composables/use_practice_settings";
import { Refused } from "@/common/utils/errors";
import { hasRecord } from "@/common/utils/has_record";
import { sameValue } from "@/common/utils/same_value";
import { getNetworkType, networkReturns } from "@/platform/network";
import { toRaw } from "vue";
import { isUnsent, restoreKept, settleKept, yieldHalfAnswer } from "./answers";
import { tellFailure } from "./failures";
import {
  isEmptyInput,
  isPaperSection,
  materialType,
  type QuestionId,
  type SessionQuestion,
} from "./records";
import type { TestPaperStore } from "./testPaperStore";
import { keptAnswers } from "./unsent_answers";

function detailMode(
  store: TestPaperStore,
  practicemode: number | undefined,
): QuestionDetailMode {
  const views = store.mode === "BEITI_MODE" || practicemode === 2;
  return accessMode(store.practice_type) || (views ? "view" : "");
}

export function storedPracticeMode(store: TestPaperStore): number | undefined {
  const { practicemode } = keptPracticeSettings();
  return practicemode === undefined
    ? store.sessionInfo.practicemode
    : Number(practicemode);
}

const choiceTypes = [1, 2, 3, 8, materialType];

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
  type: QuestionDetail["type"],
  fromServer: boolean,
): Pick<SessionQuestion, "input" | "state"> {
  const { recorded, given, state } = question;
  const isOwn = given || !isEmptyInput(question.input);
  const shows = fromServer || (!store.isReview && store.mode !== "BEITI_MODE");
  const input = (isOwn ? question.input : shows && recorded) || [];
  // Nothing is committed in an exam, nor an answer that a closed app has left unsent.
  const commits = store.isReview || store.sessionInfo.practicemode === 2;
  const isCommitted = commits && !isEmptyInput(recorded) && !isUnsent(question);
  return {
    // Earlier versions of the app kept an empty text beside the chosen options.
    input: choiceTypes.includes(type) ? input.filter(String) : [...input],
    state:
      (!store.isReview && isOwn && state) ||
      (isCommitted ? "COMPLETE" : "NOTHING"),
  };
}

function mergeDetail(
  store: TestPaperStore,
  question: SessionQuestion,
  detail: QuestionDetail,
  fromServer: boolean,
): void {
  const isMaterial = detail.type === materialType;
  // An empty recorded answer is none.
  const { answer: recorded } = detail.user_answer ?? {};
  yieldHalfAnswer(store, question, recorded);
  // Of an answer sent from here the reply may be older.
  const isKnown = question.given && question.recorded;
  if (!isEmptyInput(recorded) && !isKnown) question.recorded = recorded;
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
      material_id: Number(detail.material_id),
      is_collect: detail.is_collect,
      is_prvent_forget: detail.is_prvent_forget,
      rightRate: positive(detail.right_rate),
      answerCount: positive(detail.answer_count),
      question_voice: detail.question_voice ?? "",
      isGone: false,
    } satisfies Partial<SessionQuestion>,
    mergedAnswer(store, question, detail.type, fromServer),
  );
  if (isMaterial) {
    question.materials = (detail.children ?? []).map((child) => {
      const known = question.materials?.find(({ id }) =>
        sameValue(id, child.id),
      );
      const merged: SessionQuestion = known ?? {
        id: child.id,
        recorded: child.user_answer?.answer,
      };
      if (!known && !store.isReview) {
        settleKept(store, [merged]);
        restoreKept(store, [merged]);
      }
      mergeDetail(store, merged, child, true);
      return merged;
    });
  } else {
    question.materials = [];
    question.ai_like_num = detail.ai_like_num;
    question.ai_dislike_num = detail.ai_dislike_num;
    question.ai_user_like_log = detail.ai_user_like_log;
  }
  // Without options or parts there is nothing to answer.
  const choices = isMaterial ? detail.children : detail.options;
  if (choiceTypes.includes(detail.type) && !choices?.length) {
    question.state = "COMPLETE";
  }
}

interface DetailRequest {
  practice_id: QuestionId;
  mode: QuestionDetailMode;
}

function requestOf(store: TestPaperStore): DetailRequest {
  const practicemode = storedPracticeMode(store);
  const withAnswer = store.isReview || practicemode === 2;
  return {
    practice_id: withAnswer ? store.testResId : 0,
    mode: detailMode(store, practicemode),
  };
}

/** What the student has seen can still be answered. */
function noteGone(question: SessionQuestion): void {
  question.isGone = question.type === undefined;
}

/** `null` when the question is gone, `false` when the request layer has dealt with a refusal. */
async function fetchDetail(
  store: TestPaperStore,
  question: SessionQuestion,
): Promise<QuestionDetail | null | false> {
  const { testResId, store_id: m_id, isContinued } = store;
  const request = requestOf(store);
  const ask = (practice_id: QuestionId) =>
    questionDetail({
      question_id: question.id,
      m_id,
      practice_id,
      mode: request.mode,
    });
  const detail = await ask(request.practice_id).catch((error: unknown) => {
    if (error instanceof Refused) noteGone(question);
    throw error;
  });
  if (detail !== false && !hasRecord(detail)) noteGone(question);
  // A practice is continued with its answers, but for those to the parts of a material question.
  const lacksParts =
    isContinued &&
    request.practice_id === 0 &&
    detail &&
    detail.type === materialType &&
    !question.materials;
  return lacksParts ? ask(testResId) : detail;
}

/* ---------- the next question ---------- */

/** What was asked of questions that the student has not reached yet. */
const early = new WeakMap<
  SessionQuestion,
  { request: DetailRequest; detail?: QuestionDetail }
>();

/**
 * Has the next question ready before the student gets there. It is asked for without its practice, so that
 * nothing counts as seen; only a finished practice has nothing left to count.
 */
async function fetchNext(store: TestPaperStore): Promise<void> {
  const next = toRaw(store.list[store.current + 1]);
  if (!next || next.type !== undefined || early.has(next)) return;
  const own = requestOf(store);
  const request: DetailRequest = store.isReview
    ? own
    : { practice_id: 0, mode: own.mode === "view" ? "" : own.mode };
  const entry: { request: DetailRequest; detail?: QuestionDetail } = {
    request,
  };
  early.set(next, entry);
  const detail = await questionDetailAhead({
    question_id: next.id,
    m_id: store.store_id,
    ...request,
  }).catch(() => undefined);
  if (detail && sameValue(detail.id, next.id)) entry.detail = detail;
  else early.delete(next);
}

/**
 * Shown as fetched early, while what the practice adds to them has yet to come; or seen while their analysis was
 * locked, which may have been bought since.
 */
const provisional = new WeakSet<SessionQuestion>();

/** Locked questions are asked for again, once, when the student gets back to them. */
export function doubtLocked({ rawList }: TestPaperStore): void {
  for (const question of rawList) {
    const ahead = early.get(toRaw(question))?.detail;
    const parts = ahead?.children ?? question.materials ?? [];
    const isLocked = [ahead ?? question, ...parts].some(
      ({ analyze_power }) => Number(analyze_power) === 0,
    );
    if (isLocked) provisional.add(toRaw(question));
  }
}

/** Whether all that the server tells of a question is there. */
export function isLoaded(question: SessionQuestion): boolean {
  return question.type !== undefined && !provisional.has(toRaw(question));
}

/** Shows a question that was fetched early. True when there is nothing more to ask. */
function showEarly(store: TestPaperStore, question: SessionQuestion): boolean {
  const entry = early.get(toRaw(question));
  early.delete(toRaw(question));
  if (!entry?.detail || question.type !== undefined) return false;
  // The recorded answers to its parts come only with the practice.
  if (store.isContinued && entry.detail.type === materialType) return false;
  const { practice_id, mode } = requestOf(store);
  const isSamePractice = sameValue(practice_id, entry.request.practice_id);
  // Wrong and collected questions come from many practices: the answer given in another one would stay on show.
  if (store.isReview && !isSamePractice) return false;
  merge(store, entry.detail);
  const isWhole =
    isSamePractice &&
    mode === entry.request.mode &&
    !provisional.has(toRaw(question));
  if (!isWhole) provisional.add(toRaw(question));
  return isWhole;
}

/** A question that was missed while there was no network comes by itself once there is one. */
async function retryWithNetwork(
  store: TestPaperStore,
  question: SessionQuestion,
): Promise<void> {
  if ((await getNetworkType()) !== "none") return;
  await networkReturns();
  if (store.currentData === question) await loadQuestion(store);
}

function merge(store: TestPaperStore, detail: QuestionDetail): void {
  if (store.comeform === "collect") {
    const entry = store.practicedata[store.current];
    if (typeof entry === "object" && !isPaperSection(entry)) {
      store.practice_type = entry.practice_type ?? store.practice_type;
    }
  }
  for (const question of store.rawList) {
    if (!sameValue(question.id, detail.id)) continue;
    mergeDetail(store, question, detail, !!store.question_ids);
    if (store.mode === "BEITI_MODE") question.has_input = 1;
  }
}

/**
 * A continued practice tells what was answered, and a material question is answered part by part. So what seems to be
 * open is loaded, up to the first plain question, which really is. False when the request layer has dealt with a
 * refusal.
 */
export async function loadBegunMaterials(
  store: TestPaperStore,
): Promise<boolean> {
  const { rawList } = store;
  // "1" only says that the student got to the end of a material question.
  const isOpen = ({ state, input, material_id }: SessionQuestion) =>
    !state && (material_id || ["", "1"].includes(input?.join() ?? ""));
  async function load(question: SessionQuestion): Promise<boolean> {
    const { isGone } = question;
    const detail = await fetchDetail(store, question).catch(
      (error: unknown) => {
        // Once told, a refusal must not keep the student from handing in for good.
        if (isGone) return null;
        throw error;
      },
    );
    if (detail === false || store.rawList !== rawList) return false;
    // The student may have opened it meanwhile.
    if (detail && !question.state) merge(store, detail);
    return true;
  }

  const isPlain = ({ type }: SessionQuestion) => type && type !== materialType;
  const open = rawList.filter(isOpen);
  const isKnown = ({ material_id, input }: SessionQuestion) =>
    material_id || input?.length;
  const known = open.filter(isKnown);
  const others = open.filter((question) => !isKnown(question));
  for (const left of [known, others]) {
    // The first alone tells whether the student may have them; the more turn out to be needed, the more come at once.
    for (let size = 1; left.length > 0; size *= 4) {
      const next = left.splice(0, size);
      if ((await Promise.all(next.map(load))).includes(false)) return false;
      if (left === others && next.some(isPlain)) return true;
    }
  }
  return true;
}

/** What was refused once may be there by now: whoever hands in should not miss it. */
export async function askForGone(store: TestPaperStore): Promise<boolean> {
  const { rawList } = store;
  const gone = rawList.filter(({ isGone }) => isGone);
  const ask = (question: SessionQuestion) =>
    fetchDetail(store, question).catch((error: unknown) => {
      if (error instanceof Refused) return null;
      throw error;
    });
  const details = await Promise.all(gone.map(ask));
  if (details.includes(false) || store.rawList !== rawList) return false;
  for (const detail of details) if (detail) merge(store, detail);
  return true;
}

/** Half an answer that was held back here may have been completed on another phone meanwhile. */
export async function renewHeld(store: TestPaperStore): Promise<void> {
  const { rawList, currentData, testResId } = store;
  const kept = keptAnswers(testResId);
  const isHeld = ({ id }: SessionQuestion) => !!kept[id]?.isHeld;
  for (const question of rawList) {
    // The one in front is asked for anyway.
    if (question === currentData) continue;
    if (![question, ...(question.materials ?? [])].some(isHeld)) continue;
    const detail = await fetchDetail(store, question).catch(() => null);
    if (store.rawList !== rawList) return;
    if (detail) merge(store, detail);
  }
}

/** Loads the current question, and throws what goes wrong. */
export async function bringQuestion(store: TestPaperStore): Promise<void> {
  const { rawList, currentData: question } = store;
  if (!question) return;
  if (!showEarly(store, question)) {
    const before = { ...question };
    const detail = await fetchDetail(store, question);
    // Another session may have opened on top meanwhile.
    if (!detail || store.rawList !== rawList) return;
    const now = { ...question };
    merge(store, detail);
    // What the student has switched meanwhile is newer than the reply.
    for (const mark of ["is_collect", "is_prvent_forget"] as const) {
      if (now[mark] !== before[mark]) question[mark] = now[mark];
    }
    provisional.delete(toRaw(question));
  }
  void fetchNext(store);
}

export async function loadQuestion(store: TestPaperStore): Promise<void> {
  if (!Number.isInteger(store.current)) store.current = 0;
  if (!Number.isInteger(store.clcurrent)) store.clcurrent = 0;
  const { rawList, currentData: question } = store;
  if (!question) return;
  const isAwaited = question.type === undefined;
  try {
    await bringQuestion(store);
  } catch (error) {
    if (store.rawList !== rawList) return;
    void retryWithNetwork(store, question);
    // Whoever has the question already misses nothing yet.
    const isMissed = question.type === undefined;
    if (isMissed || (!isAwaited && isLoaded(question)))
      await tellFailure(error);
  }
}
