/**
 * Answers kept on the device: should the app be closed or the network fail before the server has them, they are
 * there when the practice is continued.
 */
import type { Id } from "@/common/api/endpoint";
import { keptRecords } from "@/common/utils/kept_records";
import type { QuestionId, SessionQuestion } from "./records";

interface KeptAnswer {
  input: NonNullable<SessionQuestion["input"]>;
  /** The server is not told which blanks were left out. */
  blanks?: SessionQuestion["blanks"];
  /** The server has the answer. */
  sent: boolean;
  /** The student is still at it. */
  isHalf?: boolean;
  /** It has been held back for that, while the server had none: one that the server has by now is from elsewhere. */
  isHeld?: boolean;
  /** Whose it is, as far as that was known: it goes when the account is deleted. */
  student?: Id;
}
type AnswersOfPractice = Record<string, KeptAnswer | undefined>;

const practices = keptRecords<AnswersOfPractice>("unsent_answers");

export function keepOnDevice(
  practice: QuestionId,
  question: QuestionId,
  answer: KeptAnswer,
): void {
  const answers = { ...keptAnswers(practice), [question]: answer };
  const { input, blanks = [], sent } = answer;
  const hasGaps = blanks.length > input.length;
  if (sent && !hasGaps) delete answers[question];
  if (Object.keys(answers).length) practices.keep(practice, answers);
  else practices.forget(practice);
}

/** The practice is over. */
export const forgetKept = practices.forget;

/** The kept answers of a practice, by question id. */
export function keptAnswers(practice: QuestionId): AnswersOfPractice {
  const answers = practices.read(practice) ?? {};
  // Earlier versions kept an empty text beside the chosen options. Only in blanks does it mean something.
  for (const kept of Object.values(answers)) {
    if (kept && !kept.blanks && Array.isArray(kept.input)) {
      kept.input = kept.input.filter(String);
    }
  }
  return answers;
}
