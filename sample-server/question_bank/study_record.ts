/** What one student has done in the question banks: practices, and all that follows from their answers. */
import type {
  BankListItem,
  PaperSection,
  PracticeSettings,
  PracticeType,
} from "../../src/common/api/question";
import { findQuestion, type Question } from "./banks";
import { isFreeText, isRight } from "./grading";

export interface GivenAnswer {
  answer: string[];
  isRight: boolean;
  at: number;
}

export interface Practice {
  id: number;
  type: PracticeType;
  bankId: number;
  targetId: number;
  title: string;
  /** The date of a daily practice. */
  day: string;
  questionIds: number[];
  /** Set for papers. */
  sections?: PaperSection[];
  answers: Map<number, GivenAnswer>;
  lastQuestionId: number;
  startedAt: number;
  submittedAt: number;
  /** Time spent at work: pauses between leaving and coming back do not count. */
  seconds: number;
  lastSeenAt: number;
}

export interface StudyRecord {
  practices: Practice[];
  /** Questions practised since their chapter was last reset, and whether they were right. */
  practised: Map<number, boolean>;
  /** Wrong questions, and those consolidated since. */
  wrong: Map<number, { practiceId: number; isConsolidated: boolean }>;
  collected: Map<number, { at: number; practiceId: number }>;
  preventForget: Map<number, { addedAt: number; reviews: number }>;
  settings: PracticeSettings | null;
  banks: BankListItem[];
  lastBankId: number;
  boughtPapers: Set<number>;
  /** Chapters ticked for the intelligent push, by bank. */
  pushChapters: Map<number, string>;
  aiRatings: Map<number, 1 | 2>;
  /** Until when an advert opens a bank's analyses. */
  analysesOpenUntil: Map<number, number>;
  corrections: { type: string; content: string; at: number; reply: string }[];
}

export function emptyRecord(): StudyRecord {
  return {
    practices: [],
    practised: new Map(),
    wrong: new Map(),
    collected: new Map(),
    preventForget: new Map(),
    settings: null,
    banks: [],
    lastBankId: 0,
    boughtPapers: new Set(),
    pushChapters: new Map(),
    aiRatings: new Map(),
    analysesOpenUntil: new Map(),
    corrections: [],
  };
}

export type PracticePlan = Pick<
  Practice,
  "type" | "bankId" | "targetId" | "title" | "questionIds"
> &
  Partial<Pick<Practice, "day" | "sections">>;

export function startPractice(
  record: StudyRecord,
  userId: number,
  plan: PracticePlan,
  now = Date.now(),
): Practice {
  const practice: Practice = {
    day: "",
    ...plan,
    id: userId * 10_000 + record.practices.length + 1,
    answers: new Map(),
    lastQuestionId: 0,
    startedAt: now,
    submittedAt: 0,
    seconds: 0,
    lastSeenAt: now,
  };
  record.practices.push(practice);
  return practice;
}

/** Time runs while the student works; `resume` leaves out the pause before. */
export function spendTime(practice: Practice, now: number): void {
  practice.seconds += Math.max(0, now - practice.lastSeenAt) / 1000;
  practice.lastSeenAt = now;
}

export function resumePractice(practice: Practice, now = Date.now()): void {
  practice.lastSeenAt = now;
}

/** The verdict on a question of a practice; a material question is right when all its parts are. */
export function verdictOf(
  practice: Practice,
  question: Question,
): boolean | undefined {
  if (!question.children.length) {
    return practice.answers.get(question.id)?.isRight;
  }
  const verdicts = question.children.map((child) => verdictOf(practice, child));
  if (verdicts.includes(undefined)) return undefined;
  return verdicts.every(Boolean);
}

function noteVerdict(
  record: StudyRecord,
  practice: Practice,
  question: Question,
  right: boolean,
): void {
  record.practised.set(question.id, right);
  if (isFreeText(question)) return;
  const known = record.wrong.get(question.id);
  if (!right) {
    if (!known || known.isConsolidated) {
      record.wrong.set(question.id, {
        practiceId: practice.id,
        isConsolidated: false,
      });
    }
  } else if (practice.type === "wrong") {
    if (known) known.isConsolidated = true;
  } else if (known?.practiceId === practice.id) {
    // Corrected within the practice that first got it wrong: it was never a mistake handed in.
    record.wrong.delete(question.id);
  }
}

function reviewForgotten(
  record: StudyRecord,
  id: number,
  right: boolean,
): void {
  const mark = record.preventForget.get(id);
  if (mark && right) mark.reviews += 1;
}

/** Records an answer, or a changed one. An empty answer takes an earlier one back. */
export function answerQuestion(
  record: StudyRecord,
  practice: Practice,
  question: Question,
  answer: string[],
  now = Date.now(),
): boolean {
  spendTime(practice, now);
  practice.lastQuestionId = question.parentId || question.id;
  // The parts of a material question are answered one by one; the whole has no answer of its own.
  if (question.children.length) return verdictOf(practice, question) ?? false;
  if (!answer.some(Boolean)) {
    practice.answers.delete(question.id);
    return false;
  }
  const right = isRight(question, answer);
  const before = practice.answers.get(question.id);
  practice.answers.set(question.id, { answer, isRight: right, at: now });
  const whole = question.parentId ? findQuestion(question.parentId) : question;
  const verdict = whole && verdictOf(practice, whole);
  if (whole && verdict !== undefined) {
    noteVerdict(record, practice, whole, verdict);
    if (practice.type === "preventforget" && !before?.isRight) {
      reviewForgotten(record, whole.id, verdict);
    }
  }
  return right;
}

export function submitPractice(practice: Practice, now = Date.now()): void {
  if (practice.submittedAt) return;
  spendTime(practice, now);
  practice.submittedAt = now;
}

/** Questions of a practice that were answered wrong. */
export function wrongIdsOf(practice: Practice): number[] {
  return practice.questionIds.filter((id) => {
    const question = findQuestion(id);
    return question && verdictOf(practice, question) === false;
  });
}

export function findPractice(
  record: StudyRecord,
  id: number,
): Practice | undefined {
  return record.practices.find((practice) => practice.id === id);
}
