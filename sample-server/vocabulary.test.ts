/*
 * Runs the word handlers directly, without a server, against a fresh school and a fixed date for
 * each test. Two students are used: the sample one, who already has a study history, and a
 * newcomer who starts from nothing. Most tests move the clock day by day, learn or review words
 * through the small helpers, and then read the figures back through other handlers. What a handler
 * reports therefore depends on the calls made before it, and reading the day's list can itself
 * matter.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type {
  VocabularyTestReport,
  VocabularyTestStep,
  WordBook,
  WordChoice,
  WordItem,
  WordPlan,
  WordRecord,
  WordStudySettings,
  WordStudyStats,
  WordTodayTask,
} from "../src/common/api/word";
import type { PagedList } from "../src/common/api/endpoint";
import { dayAfter } from "./dates";
import { handlers as wordHandlers } from "./families/word";
import { handlers as practiceHandlers } from "./families/word_practice";
import { wordSections } from "../src/pages/listPackage/words/word_record";
import { createSchool, type SampleUser, type School } from "./school";
import { findBook } from "./vocabulary/books";

/**
 * Both families are merged, so that ask can reach either by path.
 */
const handlers = { ...wordHandlers, ...practiceHandlers };
const book = findBook(1401);
const start = "2026-03-02";

let school: School;
let sample: SampleUser;
let newcomer: SampleUser;

/**
 * No time zone is given, so this is ten in the morning local time, well away from midnight on
 * either side.
 */
const goTo = (day: string) => vi.setSystemTime(new Date(`${day}T10:00:00`));

beforeEach(() => {
  // Only Date is replaced; real timers go on working.
  vi.useFakeTimers({ toFake: ["Date"] });
  // The clock is set before the school is created, so that its history is laid out relative to the
  // start date.
  goTo(start);
  school = createSchool();
  // A copy of the first user under another id, which keeps the study records of the two apart.
  newcomer = { ...school.users[0]!, id: 1002, mobile: "13900000000" };
  school.users.push(newcomer);
  sample = school.users[0]!;
});
// Gives the real clock back, so that a frozen date does not leak out of a test.
afterEach(() => {
  vi.useRealTimers();
});

/**
 * The body is spread last, so a test can replace the default book 1401. The cast is unchecked: T
 * is the caller's word for what the handler returns.
 */
function ask<T>(user: SampleUser, name: string, body: object = {}): T {
  return handlers[`/word/${name}`]!({
    school,
    user,
    body: { product_id: 1401, ...body },
  }) as T;
}

/**
 * With log_type 1 the word is learned, with 2 it is reviewed.
 */
const look = (user: SampleUser, word_id: number, log_type: 1 | 2) =>
  ask<WordRecord>(user, "detail", { word_id, log_type });

/**
 * With a date getDayWords lists the reviews due on that day; without one it lists the words to
 * learn today.
 */
const dueOn = (user: SampleUser, date: string) =>
  ask<WordItem[]>(user, "getDayWords", { date }).map(({ id }) => id);

const masteredBy = (user: SampleUser) =>
  ask<WordStudyStats>(user, "studyOverview").collect_study_count;

test("a word reviewed in time comes back after 1, 2, 4, 7 and 15 days, and is mastered after a week", () => {
  const { id } = book.words[0]!;
  look(newcomer, id, 1);
  // Practised on the same day, and looked up again: neither is a review.
  look(newcomer, id, 2);
  // Counted in days since the word was learned, with the first day as 0.
  const days: number[] = [];
  const mastered: number[] = [];
  for (let passed = 1; passed <= 40; passed++) {
    const day = dayAfter(start, passed);
    goTo(day);
    // Learning the word again each day must not restart its schedule.
    look(newcomer, id, 1);
    // The list is read before the day's review, since that review sets the next date.
    if (dueOn(newcomer, day).includes(id)) days.push(passed);
    // Reviewed daily, due or not. The review on day 3 must leave the next date at day 4.
    look(newcomer, id, 2);
    if (masteredBy(newcomer)) mastered.push(passed);
  }
  // Running on to day 40 also proves that nothing comes back after day 15.
  expect(days).toEqual([1, 2, 4, 7, 15]);
  expect(mastered[0]).toBe(7);
});

test("a word that was missed waits until it is reviewed", () => {
  const { id } = book.words[0]!;
  look(newcomer, id, 1);
  // Due on day 1 but left alone until day 9.
  const later = dayAfter(start, 9);
  goTo(later);
  look(newcomer, id, 2);
  // What was to be done today stays on the list, marked as done.
  expect(dueOn(newcomer, later)).toEqual([id]);
  expect(ask<WordTodayTask>(newcomer, "getToday")).toMatchObject({
    study_old: 1,
    need_old: 1,
  });
  // The next date is counted from the late review: day 10 follows day 9, the same gap as between
  // days 1 and 2.
  expect(dueOn(newcomer, dayAfter(later, 1))).toEqual([id]);
});

test.each([10, 20, 30])(
  "with room for %i reviews a day, every word comes back on the day after it was learned",
  (old_word) => {
    // Ten new words a day against room for ten reviews is the tightest case: yesterday's words
    // fill the whole list, and older ones must wait.
    ask(newcomer, "setting", { new_word: 10, old_word, mode: "unit" });
    let learned: number[] = [];
    for (let passed = 0; passed < 14; passed++) {
      const day = dayAfter(start, passed);
      goTo(day);
      const due = dueOn(newcomer, day);
      // On the first day nothing has been learned yet, so this holds trivially.
      expect(due).toEqual(expect.arrayContaining(learned));
      expect(due.length).toBeLessThanOrEqual(old_word);
      for (const id of due) look(newcomer, id, 2);
      // Reviewed words keep their places, and none that were crowded out move up to replace them.
      expect(dueOn(newcomer, day)).toEqual(due);
      // Kept for the next round, where these words must be among those due.
      learned = ask<WordItem[]>(newcomer, "getDayWords").map(({ id }) => id);
      for (const id of learned) look(newcomer, id, 1);
    }
  },
);

// Four words are due and three are reviewed before the plan shrinks to one a day. The fourth drops
// out, but the need stays at 3, not 1, so that it never falls below what is done.
test("a smaller plan leaves out what is due, but not what is done", () => {
  const mode = "unit";
  for (const { id } of book.words.slice(0, 4)) look(newcomer, id, 1);
  const next = dayAfter(start, 1);
  goTo(next);
  const due = dueOn(newcomer, next);
  expect(due).toHaveLength(4);
  for (const id of due.slice(0, 3)) look(newcomer, id, 2);
  ask(newcomer, "setting", { new_word: 1, old_word: 1, mode });
  expect(ask<WordTodayTask>(newcomer, "getToday")).toMatchObject({
    study_old: 3,
    need_old: 3,
  });
});

test.each([
  [5, "unit"],
  [50, "random"],
  [35, "word"],
])("%i words a day in the order %s end on the promised day", (pace, mode) => {
  // The three rows differ in pace and in order, because the promise must hold for each order of
  // words.
  ask(newcomer, "setting", { new_word: pace, old_word: pace, mode });
  // One word of today's is learned before the student looks at the plan.
  look(newcomer, ask<WordItem[]>(newcomer, "getDayWords")[0]!.id, 1);
  // The row marked as checked is the plan now in force.
  const row = ask<WordPlan>(newcomer, "getSettingData").plans.find(
    ({ checked }) => checked,
  )!;
  expect(row.new_word_count).toBe(pace);
  let passed = 0;
  // Ends only when the whole book is learned, one day's list per round.
  for (;;) {
    const words = ask<WordItem[]>(newcomer, "getDayWords");
    for (const { id } of words) look(newcomer, id, 1);
    // Learned words stay on today's list and no new ones take their places, or the pace would be
    // exceeded.
    expect(
      ask<WordItem[]>(newcomer, "getDayWords").map(({ id }) => id),
    ).toEqual(words.map(({ id }) => id));
    // Leaves before the clock moves, so passed still points at the last day of study.
    if (ask<WordBook>(newcomer, "info").study_rate === 100) break;
    goTo(dayAfter(start, ++passed));
  }
  // The first day counts too: if the book were finished with passed at 3, that would be 4 study
  // days ending on 2026-03-05.
  expect(row.study_days).toBe(passed + 1);
  expect(row.end_day).toBe(dayAfter(start, passed));
});

test("the sample student's figures agree on all pages, and change with what he does", () => {
  const count = (type: string) =>
    ask<PagedList<unknown>>(sample, "getWordListByType", { type }).total;
  // Compares the same totals from independent pages: the overview, the lists by type, the book's
  // info and the sum over the calendar's days. It returns the overview, so that callers can
  // compare before and after.
  const check = () => {
    const info = ask<WordBook>(sample, "info");
    const stats = ask<WordStudyStats>(sample, "studyOverview");
    // The start is 2 March and twelve study days are expected, so the answer has to reach back
    // into February.
    const days = ask<{ full_date: string; is_study: number }[]>(
      sample,
      "getMonthCalendar",
      { date: start },
    ).filter(({ is_study }) => is_study);
    const learned = days
      .map(({ full_date }) =>
        ask<{ new_word_count: number }>(sample, "getDayStudyInfo", {
          day: full_date,
        }),
      )
      .reduce((sum, { new_word_count }) => sum + new_word_count, 0);
    expect(stats.study_word_count).toBe(count("learned"));
    expect(stats.study_word_count).toBe(info.study_count);
    expect(stats.study_word_count).toBe(learned);
    expect(stats.collect_study_count).toBe(count("mastered"));
    expect(count("learned") + count("unlearned")).toBe(info.word_count);
    expect(stats.study_days).toBe(days.length);
    return stats;
  };
  const before = check();
  expect(before).toMatchObject({ study_days: 12 });
  const today = ask<WordTodayTask>(sample, "getToday");
  // Nothing has been done today, so today is not yet among the twelve study days.
  expect(today).toMatchObject({ study_new: 0, need_new: 10, study_old: 0 });
  const due = dueOn(sample, start);
  expect(due).toHaveLength(today.need_old);

  // One review and one new word, so that each counter must move by exactly one while the needs
  // stay as they were.
  look(sample, due[0]!, 2);
  const [word] = ask<WordItem[]>(sample, "getDayWords");
  look(sample, word!.id, 1);
  expect(ask<WordTodayTask>(sample, "getToday")).toMatchObject({
    ...today,
    study_new: 1,
    study_old: 1,
  });
  // The review adds no learned word, only the new one does. Today now counts as the thirteenth
  // study day.
  expect(check()).toMatchObject({
    study_word_count: before.study_word_count + 1,
    study_days: 13,
  });

  // The reset clears the history, and the pages must still agree at zero.
  ask(sample, "restStudyLog");
  expect(check()).toMatchObject({ study_word_count: 0, study_days: 0 });
});

test("of all choices to a word one is right, and no other means the same", () => {
  for (const productId of [1401, 1402]) {
    const { words } = findBook(productId);
    for (const { id, name, explains } of words) {
      const body = { product_id: productId, word_id: id };
      const meanings = ask<WordChoice[]>(
        newcomer,
        "wordInterpretationSel",
        body,
      );
      const names = ask<WordChoice[]>(newcomer, "wordSels", body);
      const gap = ask<{ fill_spelling: string; sel_part: WordChoice[] }>(
        newcomer,
        "wordFillBlank",
        { word_id: id },
      );
      for (const [choices, length] of [
        [meanings, 4],
        [names, 4],
        [gap.sel_part, 6],
      ] as const) {
        // The set drops repeated titles, so its size proves both the number of choices and that
        // they all differ.
        expect(choices.filter(({ is_correct }) => is_correct)).toHaveLength(1);
        expect(new Set(choices.map(({ title }) => title)).size).toBe(length);
      }
      const right = (choices: WordChoice[]) =>
        choices.find(({ is_correct }) => is_correct)!.title;
      expect(explains).toContain(right(meanings));
      expect(right(names)).toBe(name);
      // Putting the right part into the gap must give back the whole word.
      expect(gap.fill_spelling.replace("_", right(gap.sel_part))).toBe(name);

      // Cuts the explanations into runs of Chinese characters, so that "n. 合同；契约" yields 合同 and
      // 契约, plus an empty piece in front.
      const glosses = explains.join("，").split(/[^\u4e00-\u9fff]+/);
      const wrongNames = names.filter(({ title }) => title !== name);
      // Wrong meanings are taken as shown; wrong names are first looked up in the book, because
      // only their explanations can clash with the right word's.
      const wrongMeanings = [
        ...meanings.filter(({ is_correct }) => !is_correct),
        ...wrongNames.map(({ title }) => ({
          title: words.find((each) => each.name === title)!.explains.join("，"),
        })),
      ].flatMap(({ title }) => title.split(/[^\u4e00-\u9fff]+/));
      // Empty pieces left by the split are skipped, as they would match each other. The name is
      // passed as the message, so a failure tells which word it was.
      expect(
        wrongMeanings.filter((gloss) => gloss && glosses.includes(gloss)),
        name,
      ).toEqual([]);
    }
  }
});

test("an answer counts once, a skipped word not at all, and a wrong one ends mastery", () => {
  const mastered = masteredBy(sample);
  const [first] = ask<PagedList<{ word_content_id: number }>>(
    sample,
    "getWordListByType",
    { type: "mastered" },
  ).data;
  const word_id = first!.word_content_id;
  // All answers below carry this log_id, which makes them answers to one and the same showing of
  // the word.
  const { log_id } = look(sample, word_id, 2);
  const options = JSON.stringify([
    { title: "对", is_correct: 1 },
    { title: "错", is_correct: 0 },
  ]);
  const answer = (info: object) =>
    ask(sample, "pracitce", {
      word_id,
      log_id,
      type: "translate",
      info: JSON.stringify(info),
    });
  // Without a chose_index the word counts as skipped.
  answer({});
  expect(masteredBy(sample)).toBe(mastered);
  // Index 1 picks the option whose is_correct is 0. The right answer sent next belongs to the same
  // log and must not undo it.
  answer({ chose_index: 1, options });
  answer({ chose_index: 0, options });
  expect(masteredBy(sample)).toBe(mastered - 1);
  // Whoever says he knows it all the same is believed.
  ask(sample, "collect", { word_id, type: 2 });
  expect(masteredBy(sample)).toBe(mastered);
});

test("a practice counts the words that were answered, a review those that were shown", () => {
  const due = dueOn(sample, start);
  // Asking for as many words as the book has makes sure that the due ones are among them.
  const { word_list, log_id } = ask<{ word_list: number[]; log_id: number }>(
    sample,
    "getPracticeWordsIds",
    { practice_type: "wordSels", count: book.words.length },
  );
  expect(word_list).toEqual(expect.arrayContaining(due));
  const done = () => ask<WordTodayTask>(sample, "getToday").study_old;
  const [first, second] = due as [number, number];
  // Shown during a practice, one of them even twice, yet none counts until it is answered.
  for (const id of [first, second, first]) look(sample, id, 2);
  expect(done()).toBe(0);
  // A text in place of an index is compared with the word itself. This one is wrong, but the word
  // is done for today all the same.
  ask(sample, "pracitce", {
    word_id: first,
    log_id,
    type: "translate",
    info: JSON.stringify({ chose_index: "typed", options: "[]" }),
  });
  expect(done()).toBe(1);

  // Then the student opens the words of the day, and reviews.
  dueOn(sample, start);
  look(sample, second, 2);
  expect(done()).toBe(2);
});

test("the vocabulary test grows harder, may end after 35 words, and is reported as it was answered", () => {
  let step = ask<VocabularyTestStep>(sample, "createVocabularyTesting");
  // Only the first step's log_id is kept, and every answer is filed under it.
  const { log_id } = step;
  const lengths: number[] = [];
  for (;;) {
    lengths.push(step.word.name.length);
    // The first 28 answers are right and the last 7 wrong: 28 of 35 is the 80 per cent in the
    // report, and the same share of the book is the correct_count.
    ask(sample, "pracitce", {
      word_id: step.word.id,
      log_id,
      type: "VocabularyTesting",
      info: "{}",
      score: lengths.length <= 28 ? 1 : 0,
    });
    // Checked after answering, so the last word shown is answered as well.
    if (step.end_status) break;
    step = ask(sample, "getNextWord", { word_id: step.word.id });
  }
  expect(lengths).toHaveLength(35);
  // Sorted as a copy, because sort would reorder lengths itself and the comparison would always
  // hold. Equal neighbours are allowed.
  expect(lengths).toEqual([...lengths].sort((a, b) => a - b));
  expect(
    ask<VocabularyTestReport>(sample, "getVocabularyTestingReport", { log_id }),
  ).toMatchObject({
    accuracy: 80,
    correct_count: book.words.length * 0.8,
    test_total_count: 35,
    vocabulary_level: "高级",
  });
  // Measuring is not learning.
  expect(ask<WordTodayTask>(sample, "getToday").study_new).toBe(0);
  // The log belongs to the sample student, so for another it does not exist.
  expect(() => ask(newcomer, "getVocabularyTestingReport", { log_id })).toThrow(
    "学习记录不存在",
  );
});

test("learning is open to everybody, practice comes with the book", () => {
  look(newcomer, book.words[0]!.id, 1);
  const draw = { practice_type: "wordSels", count: 20 };
  expect(ask<WordTodayTask>(newcomer, "getToday").btn_power.zxxl).toBe(0);
  // A string given to toThrow needs to match only part of the message.
  expect(() => ask(newcomer, "getPracticeWordsIds", draw)).toThrow("购买");
  expect(
    ask<{ word_list: number[] }>(sample, "getPracticeWordsIds", draw).word_list,
  ).toHaveLength(20);
});

test("every student has settings of his own", () => {
  const read = (user: SampleUser) =>
    ask<WordStudySettings>(user, "userSetting", { set_type: "get" });
  const save = (word_setting: object) =>
    ask(newcomer, "userSetting", { set_type: "set", word_setting });
  // The type is sent as text and must come back as a number.
  save({ ...read(newcomer), word_type: "2", fillwordnum: 60 });
  // A refused change must leave the earlier values standing, which the next line checks.
  expect(() => save({ fillwordnum: 0 })).toThrow("学习设置不正确");
  expect(read(newcomer)).toMatchObject({ word_type: 2, fillwordnum: 60 });
  expect(read(sample)).toMatchObject({ word_type: 1, fillwordnum: 30 });
});

// Each row holds a handler's name, the body sent to it and the expected part of the message. A
// product_id in the body replaces the default book.
test.each([
  ["detail", { word_id: 1, log_type: 1 }, "单词不存在"],
  ["detail", { word_id: 20_002, log_type: 1 }, "不在这本单词本中"],
  ["info", { product_id: 301 }, "单词本不存在"],
  ["getPracticeWordList", { log_id: 5 }, "学习记录不存在"],
  ["getDayWords", { date: "昨天" }, "日期不正确"],
])("%s refuses %o", (name, body, message) => {
  expect(() => ask(sample, name, body)).toThrow(message);
});

test("a word shows all that the school has on it", () => {
  const { words } = findBook(1402);
  const { id } = words.find(({ name }) => name === "contract")!;
  const record = ask<WordRecord>(sample, "detail", {
    product_id: 1402,
    word_id: id,
    log_type: 1,
  });
  expect(wordSections(record)).toHaveLength(7);
  // The order of the examples is checked too, not only their presence.
  expect(record.examples.map(({ name }) => name)).toEqual([
    "Read the contract before you sign.",
    "One clause in the contract is unclear.",
    "Late payment is a breach of contract.",
  ]);
});
