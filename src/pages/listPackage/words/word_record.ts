/** What the pages of vocabulary learning read from the record of a word. */
import type { WordPhonetic, WordRecord } from "@/common/api/word";

/** Those that can be both read and heard. */
export function phoneticsOf(word?: Partial<WordRecord>): WordPhonetic[] {
  return (word?.analysis?.analyzer?.phonetics ?? []).filter(
    ({ text, audio }) => text && audio,
  );
}

/** What is shown below the word, and heard, where there is room for one only. */
export const mainPhonetic = (
  word?: Partial<WordRecord>,
): WordPhonetic | undefined => phoneticsOf(word)[0];

export const explained = (explains?: readonly string[] | null): string =>
  (explains ?? []).join(",");

const sections = [
  ["柯林斯词典", "collins_dictionary"],
  ["牛津词典", "oxford_dictionary"],
  ["词组", "phrases"],
  ["变形词", "anagrams"],
  ["派生词", "derivatives"],
  ["词源故事", "etymology_story"],
] as const;

export type WordSection =
  | { title: "例句"; field: "examples" }
  | {
      title: (typeof sections)[number][0];
      field: (typeof sections)[number][1];
    };

/** The parts of a word's page: examples always, each other part only where the word has it, be it an empty list. */
export const wordSections = (word: Partial<WordRecord>): WordSection[] => [
  { title: "例句", field: "examples" },
  ...sections
    .filter(([, field]) => (word[field] ?? "") !== "")
    .map(([title, field]) => ({ title, field })),
];
