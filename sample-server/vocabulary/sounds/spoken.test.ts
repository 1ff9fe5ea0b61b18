// @vitest-environment node
import { expect, test } from "vitest";
import { findBook } from "../books";
import { spokenSound } from "./spoken";

test.each([1401, 1402, 140001, 140002, 140003])(
  "word book %i holds what it says, and all of it can be heard",
  (id) => {
    const { product, words } = findBook(id);
    // A book's card states its number of words separately from the text, so adding or removing a
    // word means changing both.
    expect(words).toHaveLength(Number(product.card.word_count));
    for (const word of words) {
      const { name, example, phonetics } = word;
      // Exercises hide the word in its example.
      expect(example.name).toMatch(new RegExp(`\\b${name}\\b`, "i"));
      // A word missing from the phonetics gets two empty strings, which fail here.
      expect(phonetics.every(Boolean), name).toBe(true);
      const related = [...word.forms, ...word.derivatives, ...word.phrases];
      const heard = [
        `us/${name}`,
        `example/${name}`,
        ...[word, ...related].map((each) => `uk/${each.name}`),
      ];
      // An Ogg stream starts with "Ogg", so this catches a missing sound as well as an index that
      // no longer fits the sound file. Comparing lists shows the names of those that failed.
      expect(
        heard.filter(
          (each) => !spokenSound(each)?.toString().startsWith("Ogg"),
        ),
        "run make.mjs beside this test",
      ).toEqual([]);
    }
  },
);
