/** What the AI says about a question and an answer to it. */
import type { AiAnalysis } from "../../src/common/api/question";
import type { Question } from "./banks";
import { coverage, isFreeText, isRight } from "./grading";

/**
 * The turn picks one by remainder, so turn 3 starts again with the first.
 */
const openings = [
  "我们先抓住题干中的关键词，再逐项判断。",
  "换个角度来看这道题：先想命题人想考什么。",
  "别急着选答案，先把题目翻译成自己的话。",
];

/**
 * The empty answer is dealt with first, and a right one before the kind of question matters.
 * Several choices arrive as one text with commas, such as A,C.
 */
function judge(question: Question, answer: string): string {
  if (!answer) return "你还没有作答，可以先试着写下思路，再对照解析。";
  if (isRight(question, answer.split(","))) {
    return "你的回答正确，思路清晰，继续保持！";
  }
  return isFreeText(question)
    ? "你的回答写出了部分要点，建议分点作答，并补上遗漏的关键词。"
    : "你的回答还有偏差，建议对照下面的要点找出原因，并把这道题加入错题本。";
}

/** `turn` counts the requests for a new text. */
export function analyseQuestion(
  question: Question,
  answer: string,
  turn: number,
): AiAnalysis {
  // Turns keys into the texts of their options; a key without one stands for itself. A question
  // without an answer of its own leaves this empty, and the text then points to its parts.
  const reference = question.answer
    .map((key) => question.options.find(({ k }) => k === key)?.c || key)
    .join("；");
  const keywords = question.keywords.join("、");
  // Free text earns points by coverage, so 0.34 gives 3 of 10; other questions get 10 or 0.
  return {
    analyze: [
      `<p>${openings[turn % openings.length]}</p>`,
      `<p><strong>参考答案：</strong>${reference || "见各小题"}</p>`,
      question.analysis,
      keywords && `<p><strong>得分点：</strong>${keywords}</p>`,
      `<p><strong>点评：</strong>${judge(question, answer)}</p>`,
    ].join(""),
    keyword: keywords,
    point: isFreeText(question)
      ? Math.round(coverage(question, answer) * 10)
      : isRight(question, answer.split(","))
        ? 10
        : 0,
    total_point: 10,
  };
}
