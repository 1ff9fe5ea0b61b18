/** When a question takes an answer, and what giving one does. */
import type { PracticeType } from "@/common/api/question";
import { useUserStore } from "@/common/store/user_store";
import { keepAnswer } from "../store/answers";
import {
  isEmptyInput,
  type QuestionState,
  type SessionQuestion,
} from "../store/records";
import type { TestPaperStore } from "../store/testPaperStore";

export type Session = Pick<
  TestPaperStore,
  "mode" | "state" | "question_ids" | "practice_type" | "sessionInfo" | "aiopen"
>;

type Types = readonly (PracticeType | "")[];

const multipleTypes = [2, 8];
const trueFalse = 3;

export function takesSeveral({ type }: SessionQuestion): boolean {
  return multipleTypes.includes(type ?? 0);
}

/** Nothing is answered while reciting, after a paper's time, or in a finished practice. */
function isOpen(session: Session): boolean {
  return session.mode === "LIANTIM_MODE" && session.state !== "COMPLETE";
}

function isPaper({ practice_type }: Session): boolean {
  return practice_type === "exam" || practice_type === "practice";
}

/* ---------- choices ---------- */

const lockedOnceCommitted: Types = ["chapter", "packquestion"];
const trueFalseLocked: Types = ["course"];

function isCommitted(session: Session, question: SessionQuestion): boolean {
  if (question.state !== "COMPLETE") return false;
  if (session.question_ids) return true;
  const { practice_type } = session;
  const { practicemode, wrongPracticemode } = session.sessionInfo;
  if (practice_type === "fallibility") return wrongPracticemode === 2;
  const locked =
    question.type === trueFalse ? trueFalseLocked : lockedOnceCommitted;
  return practicemode === 2 && locked.includes(practice_type);
}

export function takesChoice(
  session: Session,
  question: SessionQuestion,
): boolean {
  return isOpen(session) && !isCommitted(session, question);
}

/** An answer is in its question, on the device and on the paper's answer sheet as soon as it is given. */
export function giveAnswer(
  store: TestPaperStore,
  question: SessionQuestion,
  input: (string | number)[],
  state: QuestionState,
): void {
  question.input = input;
  question.state = state;
  question.given = true;
  store.student ??= useUserStore().userInfo?.id;
  keepAnswer(store, question, state === "DOING");
  if (!isPaper(store)) return;
  for (const slot of store.slotsOf(question)) {
    slot.has_input = isEmptyInput(input) ? 0 : 1;
  }
}

export function toggleOption(
  store: TestPaperStore,
  question: SessionQuestion,
  key: string,
): void {
  if (!takesChoice(store, question)) return;
  const chosen = question.input ?? [];
  const input = chosen.includes(key)
    ? chosen.filter((other) => other !== key)
    : [...chosen, key];
  giveAnswer(store, question, input, "DOING");
}

/** The one chosen option replaces the one before. While practising it is checked at once. */
export function chooseOption(
  store: TestPaperStore,
  question: SessionQuestion,
  key: string,
  isSubQuestion: boolean,
): void {
  if (!takesChoice(store, question)) return;
  giveAnswer(store, question, [key], "COMPLETE");
  if (
    !isSubQuestion &&
    store.sessionInfo.practicemode === 2 &&
    (store.practice_type === "chapter" || store.practice_type === "course")
  ) {
    void store.submit(store.current, 0);
  }
}

/* ---------- typed answers ---------- */

export interface TypedRules {
  /** Practices in which a committed answer may still be changed. */
  reopens: Types;
  /** Practices in which the AI can be asked to read an answer while they are gone through. */
  practises: Types;
  /** Practices whose recite view has the AI reading. */
  recites: Types;
}

const whileReciting: Types = ["intelligent", "weak", "preventforget"];

export const fillInRules: TypedRules = {
  reopens: [
    "clockproduct",
    "exam",
    "practice",
    "professional",
    "fallibility",
    "day",
    "wrong",
    "weak",
    "intelligent",
    "preventforget",
    "traincamp",
    "packquestion",
  ],
  practises: ["chapter", "course", "packquestion"],
  recites: [...whileReciting, "professional", "traincamp"],
};

export const easyRules: TypedRules = {
  reopens: ["clockproduct", "exam", "practice", "professional", "chapter"],
  practises: ["chapter"],
  recites: whileReciting,
};

export function takesText(
  session: Session,
  question: SessionQuestion,
  rules: TypedRules,
): boolean {
  return (
    isOpen(session) &&
    (question.state !== "COMPLETE" ||
      (!session.question_ids && rules.reopens.includes(session.practice_type)))
  );
}

/** Typed answers are not graded by themselves; the school's AI can read them. */
function hasAi(session: Session): boolean {
  return session.aiopen === 1 && !isPaper(session);
}

export function offersAi(session: Session, rules: TypedRules): boolean {
  const { mode, practice_type, sessionInfo } = session;
  const { practicemode = 0, wrongPracticemode = 0 } = sessionInfo;
  return (
    hasAi(session) &&
    ((practicemode > 0 && rules.practises.includes(practice_type)) ||
      (wrongPracticemode > 0 && practice_type === "fallibility") ||
      (mode === "BEITI_MODE" && rules.recites.includes(practice_type)))
  );
}

/** The student is done with an answer, or does without one. */
export function commitAnswer(
  store: TestPaperStore,
  question: SessionQuestion,
): void {
  giveAnswer(store, question, question.input ?? [], "COMPLETE");
}

function typedBlanks(blanks: readonly (string | undefined)[]): string[] {
  // What comes back from the device has `null` for a blank that was left out.
  return blanks.filter((text) => typeof text === "string");
}

/**
 * The texts of the blanks by position. `input` leaves out blanks that were never typed into, so it serves only
 * when another answer has taken the place of the one typed here.
 */
export function blanksOf(question: SessionQuestion): (string | undefined)[] {
  const { blanks = [], input = [] } = question;
  return String(typedBlanks(blanks)) === String(input)
    ? [...blanks]
    : input.map(String);
}

export function fillBlank(
  store: TestPaperStore,
  question: SessionQuestion,
  index: number,
  text: string,
): void {
  const blanks = blanksOf(question);
  blanks[index] = text;
  question.blanks = blanks;
  const input = typedBlanks(blanks);
  const isFull =
    input.length === question.options?.length && !input.includes("");
  const staysComplete = isPaper(store) || question.state === "COMPLETE";
  giveAnswer(
    store,
    question,
    input,
    isFull && staysComplete ? "COMPLETE" : "DOING",
  );
}
