/** What dictionaries say of some words: enough to see how a word with everything looks. */
import type { WordRecord } from "../../src/common/api/word";
import { cellsOf } from "./books";
import text from "./dictionary.txt?raw";

type Entry = Pick<
  WordRecord,
  "collins_dictionary" | "oxford_dictionary" | "etymology_story"
>;

/**
 * "a = b ; c = d" gives two paragraphs, each with the English above the Chinese. The spaces around
 * the separators count: a semicolon directly after a word does not split.
 */
const htmlOf = (definitions = "") =>
  definitions
    .split(" ; ")
    .map((definition) => {
      const [english, chinese] = definition.split(" = ");
      return `<p style="margin-bottom:8px">${english}<br><span style="color:#686e78">${chinese}</span></p>`;
    })
    .join("");

/**
 * Built once on loading and keyed by the exact name, capitals included. If a name stands on two
 * lines, the later one wins.
 */
const entries = new Map(
  text
    .trim()
    .split("\n")
    .map((line): [string, Entry] => {
      const [name = "", long, short, origin] = cellsOf(line);
      return [
        name,
        {
          collins_dictionary: htmlOf(long),
          oxford_dictionary: htmlOf(short),
          etymology_story: `<p>${origin}</p>`,
        },
      ];
    }),
);

export const dictionaryEntry = (name: string): Entry | undefined =>
  entries.get(name);
