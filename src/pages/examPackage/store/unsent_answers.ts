/**
 * Answers that the server has not taken yet, kept on the device: should the app be closed or the network fail
 * before they are sent, they are there when the practice is continued.
 */
import { readStorage, writeStorage } from "@/platform/storage";
import type { QuestionId, SessionQuestion } from "./testPaperStore";

type Input = NonNullable<SessionQuestion["input"]>;
type AnswersOfPractice = Record<string, Input | undefined>;

const storageKey = "unsent_answers";
const keptPractices = 20;

function readAll(): Record<string, AnswersOfPractice> {
  const value = readStorage(storageKey);
  return typeof value === "object" && value !== null
    ? (value as Record<string, AnswersOfPractice>)
    : {};
}

function writeAll(all: Record<string, AnswersOfPractice>): void {
  // Old practices that were never continued must not pile up.
  const entries = Object.entries(all).filter(
    ([, answers]) => Object.keys(answers).length > 0,
  );
  writeStorage(storageKey, Object.fromEntries(entries.slice(-keptPractices)));
}

export function keepUnsent(
  practice: QuestionId,
  question: QuestionId,
  input: Input,
): void {
  const all = readAll();
  writeAll({ ...all, [practice]: { ...all[practice], [question]: input } });
}

export function forgetUnsent(
  practice: QuestionId,
  question?: QuestionId,
): void {
  const all = readAll();
  const answers = all[practice];
  if (!answers) return;
  if (question === undefined) delete all[practice];
  else delete answers[question];
  writeAll(all);
}

/** The kept answers of a practice, by question id. */
export function unsentAnswers(practice: QuestionId): AnswersOfPractice {
  return readAll()[practice] ?? {};
}
