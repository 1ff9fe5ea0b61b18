/** How the kinds of practice differ; everything else is one and the same session. */
import type { WatermarkSetting } from "@/common/api/product";
import { isEmptyInput, type SessionQuestion } from "../store/records";
import type { TestPaperStore } from "../store/testPaperStore";

export interface SessionPolicy {
  /** Runs beside the loading, also when a reloaded page finds its session again. */
  prepare?: () => void;
  /**
   * Fills the store with the questions and opens the practice. `false` when the request layer has refused
   * something: then there is nothing to show.
   */
  load: (store: TestPaperStore) => Promise<boolean>;
  watermark?: () => WatermarkSetting | undefined;
  /** Whether moving on to `arrived` records the question left. */
  sendsLeft: (
    store: TestPaperStore,
    left: SessionQuestion,
    arrived: SessionQuestion,
  ) => boolean;
  /** Whether each answer is checked, explained and final by itself. Reciting and reviews explain all of them. */
  explainsAtOnce?: (store: TestPaperStore) => boolean;
  /** The setting that decides when the answer sheet opens at the end: 0 is the exam's rule. */
  endMode: (store: TestPaperStore) => number;
  /** A paper opens its answer sheet as soon as its answered last question is reached. */
  isPaper?: boolean;
  /** Questions to look at: nothing is answered, recorded or handed in. */
  viewOnly?: boolean;
  /** Without the bar at the top. */
  bare?: boolean;
  /** The page has nothing but its one question: it is left if that fails to come. */
  needsQuestion?: boolean;
  notes?: boolean;
  notesProduct?: number | string;
  /** Gives questions the head of a sub-question, without the anti-forgetting mark. */
  plainHeads?: boolean;
  /** A material's head offers collecting in place of marks and notes. */
  collectsMaterials?: boolean;
  /** Any value but 0 practises a course's question set. */
  qtype?: number;
}

export function isAnswered(question: SessionQuestion): boolean {
  return (
    question.state === "COMPLETE" ||
    question.state === "DOING" ||
    !isEmptyInput(question.input)
  );
}

/** Whether a swipe past the end opens the answer sheet. */
export function endsWith(
  policy: SessionPolicy,
  store: TestPaperStore,
  question: SessionQuestion,
): boolean {
  if (policy.endMode(store) <= 0) return !isEmptyInput(question.input);
  return (
    store.showsAnswers ||
    question.state === "COMPLETE" ||
    (question.state === "DOING" && !policy.isPaper)
  );
}

/* ---------- rules that several kinds share ---------- */

type SendRule = SessionPolicy["sendsLeft"];

export const always: SendRule = (store) => store.mode === "LIANTIM_MODE";

/** Material questions are recorded sub-question by sub-question. */
export const plainOnly: SendRule = (store, left) =>
  store.mode === "LIANTIM_MODE" && !left.material_id;

export const untilAnswered: SendRule = (store, _left, arrived) =>
  arrived.state !== "COMPLETE" &&
  (store.mode === "LIANTIM_MODE" ||
    (store.mode === "BEITI_MODE" && store.sessionInfo.practicemode === 1));

export const onceAnswered = (store: TestPaperStore): boolean =>
  store.sessionInfo.practicemode === 2;

export const byPracticeMode = (store: TestPaperStore): number =>
  Number(store.sessionInfo.practicemode ?? 0);
