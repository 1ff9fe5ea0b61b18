/**
 * Answers kept on the device: should the app be closed or the network fail before the server has them, they are
 * there when the practice is continued.
 */
import { readStorage, writeStorage } from "@/platform/storage";
import type { QuestionId, SessionQuestion } from "./testPaperStore";

interface KeptAnswer {
  input: NonNullable<SessionQuestion["input"]>;
  /** The server is not told which blanks were left out. */
  blanks?: SessionQuestion["blanks"];
  /** The server has the answer. */
  sent: boolean;
}
type AnswersOfPractice = Record<string, KeptAnswer | undefined>;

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

export function keepOnDevice(
  practice: QuestionId,
  question: QuestionId,
  answer: KeptAnswer,
): void {
  const all = readAll();
  const answers = { ...all[practice], [question]: answer };
  const { input, blanks = [], sent } = answer;
  const hasGaps = blanks.length > input.length;
  if (sent && !hasGaps) delete answers[question];
  writeAll({ ...all, [practice]: answers });
}

/** The practice is over. */
export function forgetKept(practice: QuestionId): void {
  const { [practice]: _over, ...others } = readAll();
  writeAll(others);
}

/** The kept answers of a practice, by question id. */
export function keptAnswers(practice: QuestionId): AnswersOfPractice {
  return readAll()[practice] ?? {};
}
