import type { Question } from "./banks";

const freeTextTypes = [4, 6, 7];

/** Free texts are read by people or by the AI; they never count as wrong questions. */
export function isFreeText({ type }: Question): boolean {
  return freeTextTypes.includes(type);
}

function normalized(text: string): string {
  return text
    .normalize("NFKC")
    .replace(/[\s《》“”"]/g, "")
    .toLowerCase();
}

/** How much of the expected answer a free text covers, from 0 to 1. */
export function coverage({ keywords }: Question, answer: string): number {
  if (!keywords.length) return answer ? 1 : 0;
  return (
    keywords.filter((word) => answer.includes(word)).length / keywords.length
  );
}

/** Whether an answer is right. Choices may come in any order, blanks must be in theirs. */
export function isRight(question: Question, answer: string[]): boolean {
  if (!answer.some(Boolean)) return false;
  if (isFreeText(question)) return coverage(question, answer.join("")) >= 0.6;
  const expected = question.answer;
  if (answer.length !== expected.length) return false;
  return question.type === 5
    ? expected.every(
        (text, i) => normalized(text) === normalized(answer[i] ?? ""),
      )
    : expected.every((key) => answer.includes(key));
}

/** Something a student might answer: right, or plausibly wrong. */
export function plausibleAnswer(question: Question, right: boolean): string[] {
  if (right || isFreeText(question)) return question.answer;
  if (question.type === 5) return question.answer.map(() => "不记得了");
  const other = question.options.find(({ k }) => !question.answer.includes(k));
  return other ? [other.k] : question.answer.slice(1);
}
