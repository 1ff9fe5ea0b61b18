/** Judges what is sent of an answer. Nothing when the word was skipped. */
import { Refusal, requiredText } from "../school";
import type { Word } from "./books";

interface AnswerBody {
  type?: unknown;
  info?: unknown;
  score?: unknown;
}

/**
 * Turns broken JSON into a refusal. A missing value becomes the text "undefined", which does not
 * parse either, so it is refused as well.
 */
function parse(text: unknown): unknown {
  try {
    return JSON.parse(String(text));
  } catch {
    throw new Refusal("答案格式不正确");
  }
}

export function isRight(body: AnswerBody, { name }: Word): boolean | undefined {
  const type = requiredText(body, "type");
  const info = parse(requiredText(body, "info")) as Record<string, unknown>;
  if (type === "dictation") return info.text === name;
  if (type === "VocabularyTesting") return Number(body.score) === 1;
  if (type !== "translate") throw new Refusal("答题类型不正确");
  const { chose_index: chosen, options } = info;
  if (chosen === undefined) return undefined;
  // A text is a typed answer and must equal the word exactly; the options are not looked at.
  if (typeof chosen === "string") return chosen === name;
  const choices = parse(options) as { is_correct?: unknown }[];
  const choice = choices[Number(chosen)];
  // An index outside the options is refused, not counted as wrong.
  if (!choice) throw new Refusal("答案不正确");
  return choice.is_correct === 1;
}
