import type { SessionQuestion } from "./records";

const trueFalse = 3;
const keysOfWords: Record<string, string> = { 正确: "t", 错误: "f" };

type Values = readonly (string | number)[] | undefined;

/** Option keys of an answer. Banks write true/false answers as keys or as words. */
export function answerKeys(
  { type }: Pick<SessionQuestion, "type">,
  values: Values,
): (string | number)[] {
  const keys = [...(values ?? [])];
  return type === trueFalse
    ? keys.map((value) => keysOfWords[value] ?? value)
    : keys;
}

/** An answer as the student reads it. */
export function answerText(
  question: Pick<SessionQuestion, "type">,
  values: Values,
): string {
  const keys = answerKeys(question, values);
  if (question.type !== trueFalse) return keys.join(",");
  return keys.map((key) => (key === "t" ? "(T)正确" : "(F)错误")).join(",");
}
