/** What students have learned of their word books, and what is due again. */
import type { WordOrder } from "../../src/common/api/word";
import { dayAfter, daysFromNow, dayText } from "../dates";
import { hashOf, randomFrom, shuffled } from "../random";
import { sampleLogin, userState, type Call, type UserCall } from "../school";
import { findBook, type Word, type WordBook } from "./books";
import { marks } from "./marks";

export interface Plan {
  new_word: number;
  old_word: number;
  mode: WordOrder;
}

interface LearnedWord {
  /** The days on which it was learned and reviewed, YYYY-MM-DD. */
  learned: string;
  reviews: string[];
  /** The last answer given to it was wrong. */
  isMissed: boolean;
}

interface BookStudy {
  /** Until the student saves one, `firstPlan` holds. */
  plan?: Plan;
  /** By their ids, in the order in which they were learned. */
  words: Map<number, LearnedWord>;
  usedAt: number;
}

export const firstPlan: Plan = { new_word: 10, old_word: 20, mode: "unit" };

export const today = () => dayText(Date.now());

/** Reviewed in time, a word comes back 1, 2, 4, 7 and 15 days after it was learned. */
const pauses = [1, 1, 2, 3, 8];

/** Whoever still knows a word after a week has mastered it. */
const masteredAfter = 4;

const sampleBook = 1401;

const studies = userState((user) => {
  const books = new Map<number, BookStudy>();
  if (user.mobile === sampleLogin.mobile) {
    books.set(sampleBook, twelveDays(findBook(sampleBook)));
  }
  return books;
});

/** Kept up every day until yesterday. */
function twelveDays(book: WordBook): BookStudy {
  const study: BookStudy = {
    plan: { new_word: 10, old_word: 30, mode: "unit" },
    words: new Map(),
    usedAt: daysFromNow(-1),
  };
  const daily = Math.ceil(book.words.length / 30);
  for (let ago = 12; ago > 0; ago--) {
    const day = dayText(daysFromNow(-ago));
    for (const { id } of wordsDue(book, study, day)) {
      study.words.get(id)?.reviews.push(day);
    }
    for (const { id } of unlearned(book, study).slice(0, daily)) {
      study.words.set(id, { learned: day, reviews: [], isMissed: false });
    }
  }
  return study;
}

const untouched = (): BookStudy => ({ words: new Map(), usedAt: 0 });

/** Guests have learned nothing. */
export function studyOf(call: Call, { product }: WordBook): BookStudy {
  const { school, user } = call;
  if (!user) return untouched();
  const ofStudent = studies({ school, user });
  const study = ofStudent.get(product.id) ?? untouched();
  ofStudent.set(product.id, study);
  return study;
}

/** The latest first. */
export const studiedBooks = (call: UserCall): WordBook[] =>
  [...studies(call)]
    .filter(([, { usedAt }]) => usedAt)
    .sort(([, a], [, b]) => b.usedAt - a.usedAt)
    .map(([id]) => findBook(id));

export function savePlan(study: BookStudy, plan: Plan): void {
  study.plan = plan;
  study.usedAt = Date.now();
}

export const forget = ({ words }: BookStudy): void => words.clear();

/* ---------- learning ---------- */

export function learn(study: BookStudy, { id }: Word): void {
  study.usedAt = Date.now();
  if (study.words.has(id)) return;
  study.words.set(id, { learned: today(), reviews: [], isMissed: false });
}

export function mark(study: BookStudy, { id }: Word, right: boolean): void {
  const word = study.words.get(id);
  if (word) word.isMissed = !right;
}

/** Practising a word before it is due again leaves its days as they are. */
export function review(study: BookStudy, { id }: Word): void {
  const word = study.words.get(id);
  const day = today();
  if (!word) return;
  study.usedAt = Date.now();
  if (dueDay(word, day) <= day && !word.reviews.includes(day)) {
    word.reviews.push(day);
  }
}

/** When a word comes back, by what was done before a day. */
function dueDay({ learned, reviews }: LearnedWord, day: string): string {
  const done = reviews.filter((each) => each < day);
  const pause = pauses[done.length];
  return pause ? dayAfter(done.at(-1) ?? learned, pause) : "never";
}

/**
 * What the plan has for a day to review. No plan has room for all that is due, so words that were never reviewed come
 * first, then those that wait longest. It stays the same all day, but for what the student has reviewed beyond the plan.
 */
export function wordsDue(
  { words }: WordBook,
  { plan = firstPlan, words: learned }: BookStudy,
  day: string,
): Word[] {
  return words
    .flatMap((word) => {
      const state = learned.get(word.id);
      if (!state) return [];
      const isDone = state.reviews.includes(day);
      const isNew = state.reviews.every((each) => each >= day);
      return [{ word, isDone, isNew, due: dueDay(state, day) }];
    })
    .filter(({ due }) => due <= day)
    .sort(
      (a, b) => Number(b.isNew) - Number(a.isNew) || a.due.localeCompare(b.due),
    )
    .filter(({ isDone }, place) => isDone || place < plan.old_word)
    .map(({ word }) => word);
}

/* ---------- the plan ---------- */

function inOrder({ words, product }: WordBook, mode: WordOrder): Word[] {
  if (mode === "unit") return words;
  if (mode === "word") {
    return [...words].sort((a, b) => a.name.localeCompare(b.name, "en"));
  }
  return shuffled(words, randomFrom(hashOf(String(product.id))));
}

export const unlearned = (
  book: WordBook,
  { plan = firstPlan, words }: BookStudy,
): Word[] => inOrder(book, plan.mode).filter(({ id }) => !words.has(id));

/** Those learned today, and as many more as the plan still asks for. */
export function newWordsToday(book: WordBook, study: BookStudy): Word[] {
  const { plan = firstPlan, words } = study;
  const day = today();
  const open = Math.max(0, plan.new_word - learnedOn(study, day));
  const wanted = new Set(unlearned(book, study).slice(0, open));
  return inOrder(book, plan.mode).filter(
    (word) => wanted.has(word) || words.get(word.id)?.learned === day,
  );
}

export const learnedOn = ({ words }: BookStudy, day: string): number =>
  [...words.values()].filter(({ learned }) => learned === day).length;

export function planRows(book: WordBook, study: BookStudy) {
  const left = unlearned(book, study).length;
  const learnedToday = learnedOn(study, today());
  return Array.from({ length: 10 }, (_, i) => {
    const perDay = (i + 1) * 5;
    const leftToday = Math.max(0, perDay - learnedToday);
    const laterDays = Math.ceil(Math.max(0, left - leftToday) / perDay);
    return {
      new_word_count: perDay,
      study_days: laterDays + (left && leftToday ? 1 : 0),
      end_day: dayAfter(today(), laterDays),
      checked: perDay === (study.plan ?? firstPlan).new_word ? 1 : 0,
    };
  });
}

/* ---------- figures ---------- */

const stateOf = ({ words }: BookStudy, { id }: Word) => words.get(id);

export const isLearned = (study: BookStudy, word: Word) =>
  study.words.has(word.id);

/** Says of a word whether the student has mastered it, or has marked it as well known. */
export function masteryOf(call: UserCall, study: BookStudy) {
  const known = marks(call)[2];
  return (word: Word): boolean => {
    const state = stateOf(study, word);
    if (!state) return false;
    const isKept = state.reviews.length >= masteredAfter && !state.isMissed;
    return isKept || known.has(word.id);
  };
}

export const reviewedCount = ({ words }: BookStudy): number =>
  [...words.values()].filter(({ reviews }) => reviews.length).length;

export const isReviewedOn = (study: BookStudy, word: Word, day: string) =>
  !!stateOf(study, word)?.reviews.includes(day);

/** The new words first. */
export function wordsStudiedOn(
  { words }: WordBook,
  study: BookStudy,
  day: string,
): Word[] {
  const isNew = (word: Word) => stateOf(study, word)?.learned === day;
  return [
    ...words.filter(isNew),
    ...words.filter((word) => isReviewedOn(study, word, day)),
  ];
}

export const studyDays = ({ words }: BookStudy): Set<string> =>
  new Set(
    [...words.values()].flatMap(({ learned, reviews }) => [
      learned,
      ...reviews,
    ]),
  );
