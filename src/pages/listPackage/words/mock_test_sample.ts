/** What the weekly test will look like, until the school has one. */
import type { WordChoice } from "@/common/api/word";

export const mockWords = ["goal", "benefit", "curious", "journey", "patient"];

/** The first of them, which is asked in every way. */
export const mockWord = {
  name: "goal",
  phonetic: "/ɡəʊl/",
  meaning: "n. 目标；球门；进球",
  example: {
    name: "She works hard to reach her goal.",
    voice_url: "",
  },
};

const choices = (right: string, wrong: string[]): WordChoice[] => [
  { title: right, is_correct: 1 },
  ...wrong.map((title) => ({ title, is_correct: 0 })),
];

export const mockMeanings = choices(mockWord.meaning, [
  "n. 旅程；旅行",
  "adj. 好奇的；求知的",
  "n. 益处；好处",
]);

export const mockNames = choices(mockWord.name, ["gold", "goat", "coal"]);

/** One of them follows on the first two letters of the word. */
export const mockLetters: WordChoice[] = [
  "ar",
  "el",
  "al",
  "im",
  "n",
  "ut",
].map((title) => ({ title, is_correct: title === "al" ? 1 : 0 }));

export const mockModes = [
  "看英选义",
  "中文选词",
  "听音选义",
  "单词跟读",
  "单词默写",
  "填空拼写",
];
