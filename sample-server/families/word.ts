/** Word books: their plans, learning and reviewing, and what students have done. */
import type { WordOrder } from "../../src/common/api/word";
import { squarePicture } from "../catalogue/products";
import { calendarDay, daysFromNow, daysOfMonth, dayText } from "../dates";
import { defineHandlers } from "../handlers";
import {
  numberOf,
  pagedList,
  Refusal,
  requiredCount,
  requiredNumber,
  requiredText,
  signedIn,
  textOf,
  type Call,
} from "../school";
import { bookPower } from "../vocabulary/access";
import { findBook, findWord, type WordBook } from "../vocabulary/books";
import { listeningBook, listeningBookId } from "../vocabulary/listening_sample";
import { isPractising, openLog } from "../vocabulary/logs";
import {
  changeSettings,
  marks,
  toggle,
  wordSettings,
} from "../vocabulary/marks";
import {
  firstPlan,
  forget,
  isLearned,
  isReviewedOn,
  learn,
  learnedOn,
  masteryOf,
  newWordsToday,
  planRows,
  review,
  reviewedCount,
  savePlan,
  studiedBooks,
  studyDays,
  studyOf,
  today,
  unlearned,
  wordsDue,
  wordsStudiedOn,
} from "../vocabulary/study";
import { soundOf, wordItem, wordLogRow, wordRecord } from "../vocabulary/wire";

/** The book that a body names, with what the student has learned of it. */
export function bookOf(call: Call<{ product_id?: unknown }>) {
  const book = findBook(requiredNumber(call.body, "product_id"));
  return { book, study: studyOf(call, book) };
}

/** The word that a body names. */
export function wordOf(body: { word_id?: unknown }, { words }: WordBook) {
  const word = findWord(requiredNumber(body, "word_id"));
  // Compared by identity, so findWord must return the very object that the book's list holds.
  if (!words.includes(word)) throw new Refusal("该单词不在这本单词本中");
  return word;
}

/** Full only when nothing is missing. */
const percentOf = (part: number, all: number) =>
  all ? Math.floor((part / all) * 100) : 0;

const coverOf = ({ product }: WordBook) =>
  squarePicture(product.type, product.card.img) ?? "";

/**
 * Searches this book's units only, so the id of another book's unit is refused.
 */
function unitOf({ units }: WordBook, body: { catalog_id?: unknown }) {
  const id = requiredNumber(body, "catalog_id");
  const unit = units.find((each) => each.id === id);
  if (!unit) throw new Refusal("单元不存在");
  return unit;
}

const isOrder = (mode: string): mode is WordOrder =>
  ["unit", "random", "word"].includes(mode);

/**
 * The fixed shape with leading zeros lets days be compared and sorted as plain text, and lets the
 * month be cut off as the first seven characters.
 */
function dayOf(text: string): string {
  if (!/^\d{4}-\d\d-\d\d$/.test(text)) throw new Refusal("日期不正确");
  return text;
}

const reviewDays = 7;
/**
 * The index is the number of days ago; from two days back there is no name, and month and day are
 * shown instead.
 */
const dayNames = ["今天", "昨天"];

export const handlers = defineHandlers({
  "/word/info": (call) => {
    // Answered before bookOf, so the listening book is neither looked up with findBook nor given
    // any study counts.
    if (Number(call.body.product_id) === listeningBookId) return listeningBook;
    const { book, study } = bookOf(call);
    const { name, tags = [], virtual_sales = 0 } = book.product.card;
    return {
      face: coverOf(book),
      name,
      tags,
      virtual_sales,
      word_count: book.words.length,
      study_count: study.words.size,
      study_old_count: reviewedCount(study),
      study_rate: percentOf(study.words.size, book.words.length),
    };
  },

  "/word/latestStudy": signedIn((call) =>
    studiedBooks(call)
      .slice(0, numberOf(call.body, "limit") || 5)
      .map((book) => {
        const { id, name, tags = [], virtual_sales = 0 } = book.product.card;
        return { id, face: coverOf(book), name, tags, virtual_sales };
      }),
  ),

  /* ---------- the plan ---------- */

  "/word/getSettingData": (call) => {
    const { book, study } = bookOf(call);
    // Without a saved plan the counts come from firstPlan, but setting stays empty, which tells
    // the app that none was chosen. The rate is old words per new word, rounded and held between 1
    // and 3: 10 new and 20 old give 2, while 10 and 50 give 5 and so 3.
    const { new_word, old_word } = study.plan ?? firstPlan;
    return {
      rate: Math.min(3, Math.max(1, Math.round(old_word / new_word))),
      setting: study.plan && { mode: study.plan.mode },
      plans: planRows(book, study),
    };
  },

  "/word/setting": signedIn((call) => {
    const { body } = call;
    const mode = requiredText(body, "mode");
    if (!isOrder(mode)) throw new Refusal("背词顺序不正确");
    // Both counts are read before savePlan runs, so a refused value leaves the earlier plan as it
    // was.
    savePlan(bookOf(call).study, {
      new_word: requiredCount(body, "new_word"),
      old_word: requiredCount(body, "old_word"),
      mode,
    });
    return null;
  }),

  "/word/restStudyLog": signedIn((call) => {
    forget(bookOf(call).study);
    return null;
  }),

  "/word/getToday": signedIn((call) => {
    const { book, study } = bookOf(call);
    // Words reviewed today are counted within this list, so study_old can't exceed need_old.
    const due = wordsDue(book, study, today());
    const power = bookPower(call, book);
    // Mark 1 is the one that "/word/collect" toggles with type 1. The collect figures below cover
    // just these words: 8 marked with 3 mastered give collect_need 5 and collect_study 3.
    const marked = marks(call)[1];
    const collected = book.words.filter(({ id }) => marked.has(id));
    const mastered = collected.filter(masteryOf(call, study));
    // The plan's number is capped by the new words there are: a plan of 20 with 6 words to give
    // makes need_new 6.
    const { mode, new_word } = study.plan ?? firstPlan;
    return {
      study_new: learnedOn(study, today()),
      need_new: Math.min(new_word, newWordsToday(book, study).length),
      study_old: due.filter((word) => isReviewedOn(study, word, today()))
        .length,
      need_old: due.length,
      mode,
      btn_power: { zxxl: power, jdcs: power },
      collect_need: collected.length - mastered.length,
      collect_study: mastered.length,
    };
  }),

  /* ---------- words to learn and to review ---------- */

  "/word/getUnit": signedIn((call) =>
    bookOf(call).book.units.map(({ id, name }) => ({ id, name })),
  ),

  "/word/getUnitWordList": signedIn((call) => {
    const { book, study } = bookOf(call);
    return pagedList(
      unitOf(book, call.body).words.map((word) =>
        wordItem(word, isLearned(study, word)),
      ),
      call.body,
    );
  }),

  "/word/getUnitWordListForOnlyName": signedIn((call) =>
    unitOf(bookOf(call).book, call.body).words.map(({ id, name }) => ({
      id,
      name,
    })),
  ),

  "/word/getreviewDays": signedIn(() =>
    Array.from({ length: reviewDays }, (_, ago) => {
      // ago runs from 0 to 6, so today comes first and the oldest day last.
      const date = dayText(daysFromNow(-ago));
      // Going through Number drops leading zeros, so "05" is shown as 5.
      const [, month, day] = date.split("-").map(Number);
      return { date, short_day: dayNames[ago] ?? `${month}月${day}日` };
    }),
  ),

  "/word/getDayWords": signedIn((call) => {
    const { body } = call;
    // Without a book, the one studied last.
    const latest = studiedBooks(call)[0];
    // A student who names no book and has studied none gets an empty list, not a refusal.
    if (!body.product_id && !latest) return [];
    const { book, study } = bookOf({
      ...call,
      body: { product_id: body.product_id || latest?.product.id },
    });
    const date = textOf(body, "date");
    // With a date these are the words due for review on that day, without one the new words for
    // today.
    const words = date
      ? wordsDue(book, study, dayOf(date))
      : newWordsToday(book, study);
    // Only a review opens a log here; a list of new words leaves none.
    if (date) openLog(call, book, "review", words);
    return words.map((word) => wordItem(word, isLearned(study, word)));
  }),

  "/word/detail": signedIn((call) => {
    // Previews lead to samples, which have no page of their own.
    if (!call.body.word_id) throw new Refusal("没有找到这个单词");
    const { book, study } = bookOf(call);
    const word = wordOf(call.body, book);
    // Opening the page counts as study: log_type 1 learns the word, any other value reviews it.
    // While the word is being practised the review is left out, since an answer in a practice log
    // calls review itself.
    if (requiredNumber(call.body, "log_type") === 1) learn(study, word);
    else if (!isPractising(call, word)) review(study, word);
    const marked = marks(call);
    return {
      ...wordRecord(word),
      log_id: openLog(call, book, "look", [word]).id,
      is_collect: marked[1].has(word.id) ? 1 : 0,
      is_shuji: marked[2].has(word.id) ? 1 : 0,
    };
  }),

  "/word/getwordAudioUrl": signedIn((call) => {
    const { name } = findWord(requiredNumber(call.body, "word_id"));
    // Only word_type 2 picks the "us" sound; every other value falls back to "uk".
    return soundOf(name, wordSettings(call).word_type === 2 ? "us" : "uk");
  }),

  "/word/collect": signedIn((call) => {
    const type = requiredNumber(call.body, "type");
    // The check also narrows the number to 1 or 2, the keys under which marks keeps its sets.
    // "/word/detail" reports them as is_collect and is_shuji.
    if (type !== 1 && type !== 2) throw new Refusal("标记类型不正确");
    const word = findWord(requiredNumber(call.body, "word_id"));
    toggle(marks(call)[type], word);
    return null;
  }),

  "/word/userSetting": signedIn((call) => {
    const settings = wordSettings(call);
    // Any other set_type just reads the settings, though leaving it out is refused.
    if (requiredText(call.body, "set_type") === "set") {
      changeSettings(settings, call.body.word_setting);
    }
    // A copy, so the answer doesn't share the stored object.
    return { ...settings };
  }),

  /* ---------- what was done ---------- */

  "/word/studyOverview": signedIn((call) => {
    const { book, study } = bookOf(call);
    const { length } = book.words;
    // Taken over the whole book, marked or not, unlike collect_study in "/word/getToday", which
    // counts marked words only.
    const mastered = book.words.filter(masteryOf(call, study));
    return {
      study_word_count: study.words.size,
      total_word_count: length,
      study_word_rate: percentOf(study.words.size, length),
      collect_study_count: mastered.length,
      collect_study_rate: percentOf(mastered.length, length),
      study_days: studyDays(study).size,
    };
  }),

  "/word/getMonthCalendar": signedIn((call) => {
    const studied = studyDays(bookOf(call).study);
    // Any day of the month will do, since only year and month are kept.
    const month = dayOf(requiredText(call.body, "date")).slice(0, 7);
    const days = daysOfMonth(month);
    // The app asks once, and shows earlier months from the same answer.
    const earlier = [...studied].filter((day) => day < days[0]!).sort();
    // The asked month is given in full, while earlier months bring just the days with study,
    // oldest first. Studied days after that month are left out.
    return [...earlier, ...days].map((day) => ({
      ...calendarDay(day),
      is_study: studied.has(day) ? 1 : 0,
    }));
  }),

  "/word/getDayStudyInfo": signedIn((call) => {
    const { book, study } = bookOf(call);
    const day = dayOf(requiredText(call.body, "day"));
    const words = wordsStudiedOn(book, study, day);
    // No day is passed to masteryOf, so this tells how the words of that day stand now. Of 12
    // words with 5 mastered, 7 go to collect_no_study_count.
    const mastered = words.filter(masteryOf(call, study)).length;
    return {
      new_word_count: learnedOn(study, day),
      collect_study_count: mastered,
      collect_no_study_count: words.length - mastered,
      word_list: words.map(wordLogRow),
    };
  }),

  "/word/getWordListByType": signedIn((call) => {
    const { book, study } = bookOf(call);
    // Kept as functions so that only the list asked for is worked out.
    const lists = {
      learned: () => book.words.filter((word) => isLearned(study, word)),
      unlearned: () => unlearned(book, study),
      mastered: () => book.words.filter(masteryOf(call, study)),
    };
    const type = requiredText(call.body, "type");
    // Own keys only: a name that objects inherit, such as "toString", is refused as well. This
    // check is what makes the cast below hold.
    if (!Object.hasOwn(lists, type)) throw new Refusal("单词类型不正确");
    const words = lists[type as keyof typeof lists]();
    return pagedList(
      words.map(({ id, name, explains }) => ({
        word_content_id: id,
        name,
        explains,
      })),
      call.body,
    );
  }),
});
