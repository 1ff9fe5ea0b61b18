/*
 * Checks the tone given to single answers, and that a sectioned report keeps its headings and the
 * session-wide positions of its questions.
 */
import type { AnswerRow, QuestionType } from "@/common/api/question";
import { expect, test } from "vitest";
import { cardTone, resultGroups } from "./answer_card";

function row(
  type: QuestionType,
  answer: string,
  is_correct: 0 | 1 = 0,
  material_id = 0,
): AnswerRow {
  // No text becomes an empty list, which is what `cardTone` takes for a missing answer.
  const answer_arr = answer ? [answer] : [];
  return { qmain: { type, material_id }, answer_arr, is_correct };
}

// The order of the checks decides the last rows: a material id of 8 gives "done" before the empty
// answer is looked at, while an unwritten essay is "none" because emptiness is checked before the
// type.
test.each([
  ["a right choice", row(1, "A", 1), "right"],
  ["a wrong choice", row(2, "A"), "wrong"],
  ["a fill-in", row(5, "text", 1), "right"],
  ["no answer", row(3, ""), "none"],
  ["an essay, whatever its verdict", row(7, "text", 1), "done"],
  ["an essay not written", row(4, ""), "none"],
  ["a material question never answered", row(9, "", 0, 8), "done"],
])("%s", (_name, answered, tone) => {
  expect(cardTone(answered)).toBe(tone);
});

test("a paper's cells are numbered through its sections", () => {
  // The cells take `index` from the detail and not from the place within the section, so the first
  // cell of the second section has 1.
  const child = (id: number, index: number) => ({
    id,
    detail: { ...row(1, "A", 1), index },
  });
  expect(
    resultGroups([
      { name: "单选题", children: [child(7, 0)] },
      { name: "多选题", children: [child(9, 1)] },
    ]),
  ).toEqual([
    { name: "单选题", cells: [{ index: 0, tone: "right" }] },
    { name: "多选题", cells: [{ index: 1, tone: "right" }] },
  ]);
});
