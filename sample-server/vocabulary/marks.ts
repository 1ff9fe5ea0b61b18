/** What students keep beside their books: marked words and how they like to practise. */
import type { WordStudySettings } from "../../src/common/api/word";
import { Refusal, sampleLogin, userState } from "../school";
import { findBook, type Word } from "./books";

/**
 * Takes the words at places 4, 15, 26 and so on, up to 14 of them, so they are spread over the
 * book and are the same at each start.
 */
const sampleNewWords = () =>
  findBook(1401)
    .words.filter((_, i) => i % 11 === 4)
    .slice(0, 14)
    .map(({ id }) => id);

/** By the type of the mark: the student's new words, and those that are well known. */
export const marks = userState(({ mobile }) => ({
  1: new Set(mobile === sampleLogin.mobile ? sampleNewWords() : []),
  2: new Set<number>(),
}));

/**
 * `delete` tells whether the id was there, so one call both removes a mark and decides whether to
 * add it.
 */
export function toggle(marked: Set<number>, { id }: Word): void {
  if (!marked.delete(id)) marked.add(id);
}

const defaults: WordStudySettings = {
  word_type: 1,
  wordread: 0,
  sentenceread: 0,
  eglishExplanNum: 10,
  chinesechosenum: 10,
  wordexplannum: 20,
  followreadnum: 20,
  fillwordnum: 30,
  wordmoxienum: 40,
};

/**
 * Each student needs a copy, since `changeSettings` writes into the object it is given.
 */
export const wordSettings = userState(() => ({ ...defaults }));

const isSetting = (name: string): name is keyof WordStudySettings =>
  name in defaults;

/**
 * The two names ending in "read" are switches, 0 or 1. "followreadnum" ends in "num", so it is a
 * number from 10 to 60 like the rest.
 */
const allowed = (name: keyof WordStudySettings, value: number) =>
  name === "word_type"
    ? value === 1 || value === 2
    : name.endsWith("read")
      ? value === 0 || value === 1
      : value >= 10 && value <= 60;

export function changeSettings(
  settings: WordStudySettings,
  changes: unknown,
): void {
  if (typeof changes !== "object" || changes === null) {
    throw new Refusal("缺少参数 word_setting");
  }
  const entries = Object.entries(changes).flatMap(([name, value]) =>
    isSetting(name) ? [[name, Number(value)] as const] : [],
  );
  // Checked before anything is written, so one bad value leaves all settings as they were. Text
  // that is no number became NaN, which fails every comparison and is refused too.
  if (!entries.every(([name, value]) => allowed(name, value))) {
    throw new Refusal("学习设置不正确");
  }
  Object.assign(settings, Object.fromEntries(entries));
}
