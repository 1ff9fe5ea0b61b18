/*
 * Checks how a text is cut at its keywords, with the marked parts put in square brackets so that
 * each result reads as one string.
 */
import { expect, test } from "vitest";
import { markKeywords } from "./keywords";

// Signs such as "+" and "<" count as plain text, and "C++" is matched whole although "C" is listed
// before it.
test.each<[string, string | number | null, string]>([
  ["导游要有证件，证件要佩戴", "证件、导游", "[导游]要有[证件]，[证件]要佩戴"],
  ["没有关键词", "", "没有关键词"],
  ["没有给出", null, "没有给出"],
  ["成立于1949年", 1949, "成立于[1949]年"],
  ["空词不算", "、 、", "空词不算"],
  ["<span>不是标记</span>", "span", "<[span]>不是标记</[span]>"],
  ["C++ 与 C", "C、C++", "[C++] 与 [C]"],
])("%s", (text, keywords, marked) => {
  const parts = markKeywords(text, keywords);
  expect(
    parts
      .map(({ text: part, isKeyword }) => (isKeyword ? `[${part}]` : part))
      .join(""),
  ).toBe(marked);
});
