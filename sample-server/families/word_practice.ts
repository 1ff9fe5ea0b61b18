/** Exercises on the words of a book, and the test of how many of them one knows. */
import { defineHandlers } from "../handlers";
import { sizePosterAddress } from "../pictures/report_posters";
import { shuffled } from "../random";
import {
  Refusal,
  requiredCount,
  requiredNumber,
  requiredText,
  signedIn,
  textOf,
} from "../school";
import { requireBook } from "../vocabulary/access";
import { isRight } from "../vocabulary/answers";
import { findWord, wordsBeside } from "../vocabulary/books";
import { gapIn, meaningChoices, nameChoices } from "../vocabulary/choices";
import {
  listeningReport,
  listeningReportId,
} from "../vocabulary/listening_sample";
import {
  drawTest,
  findLog,
  latestTest,
  openLog,
  testReport,
  testStep,
} from "../vocabulary/logs";
import { isLearned, learn, mark, review, studyOf } from "../vocabulary/study";
import { wordLogRow } from "../vocabulary/wire";
import { bookOf, wordOf } from "./word";

/**
 * The accepted values of practice_type. The type is only checked: it changes neither the choice of
 * words nor the log.
 */
const practices = [
  "translateSels",
  "wordSels",
  "dictationSels",
  "blankSpelling",
  "wordDictation",
  "followFillIn",
];

export const handlers = defineHandlers({
  "/word/wordInterpretationSel": signedIn((call) => {
    const { book } = bookOf(call);
    return meaningChoices(wordOf(call.body, book), book.words);
  }),

  "/word/wordSels": signedIn((call) => {
    const { book } = bookOf(call);
    return nameChoices(wordOf(call.body, book), book.words);
  }),

  "/word/wordFillBlank": signedIn(({ body }) => {
    // Needs no product_id, unlike the two choices above: the word is looked up by id alone, and
    // its neighbours come from wordsBeside.
    const word = findWord(requiredNumber(body, "word_id"));
    return gapIn(word, wordsBeside(word));
  }),

  "/word/getPracticeWordsIds": signedIn((call) => {
    const { book, study } = bookOf(call);
    if (!practices.includes(requiredText(call.body, "practice_type"))) {
      throw new Refusal("练习类型不正确");
    }
    // Comes before openLog, so a refused student leaves no practice log behind.
    requireBook(call, book);
    // Shuffled once and then split, which keeps a random order within both groups. With 4 words
    // learned and a count of 10, those 4 come first, followed by 6 new ones.
    const mixed = shuffled(book.words, Math.random);
    // Whoever has learned too few gets new ones as well.
    const words = [
      ...mixed.filter((word) => isLearned(study, word)),
      ...mixed.filter((word) => !isLearned(study, word)),
    ].slice(0, requiredCount(call.body, "count"));
    return {
      word_list: words.map(({ id }) => id),
      log_id: openLog(call, book, "practice", words).id,
    };
  }),

  "/word/getPracticeWordList": signedIn((call) =>
    findLog(call).words.map(wordLogRow),
  ),

  "/word/pracitce": signedIn((call) => {
    const log = findLog(call);
    const word = findWord(requiredNumber(call.body, "word_id"));
    // Only words that the log was opened with can be answered in it.
    if (!log.words.includes(word)) throw new Refusal("该单词不在本次学习中");
    const right = isRight(call.body, word);
    // A skipped word wasn't answered, and an answer counts once.
    const answer = `${textOf(call.body, "type")} ${word.id}`;
    if (right === undefined || log.answers.has(answer)) return null;
    log.answers.set(answer, right);
    // Answers in a test are only kept in its log; they don't alter what counts as learned. In
    // other logs the word is learned before it is marked, and only a practice log adds a review.
    if (log.kind !== "test") {
      const study = studyOf(call, log.book);
      learn(study, word);
      if (log.kind === "practice") review(study, word);
      mark(study, word, right);
    }
    return null;
  }),

  /* ---------- how many words one knows ---------- */

  "/word/createVocabularyTesting": signedIn((call) => {
    const { book } = bookOf(call);
    requireBook(call, book);
    // The words are drawn once and stored in the log; later steps only move along that list.
    return testStep(openLog(call, book, "test", drawTest(book)), 0);
  }),

  "/word/getNextWord": signedIn((call) => {
    const { book } = bookOf(call);
    const test = latestTest(call, book);
    const at = test.words.indexOf(wordOf(call.body, book));
    // Without this check, -1 would become step 0 and quietly start the test again.
    if (at < 0) throw new Refusal("该单词不在本次测试中");
    // After the last word the index equals the number of words, so testStep is also called one
    // past the end.
    return testStep(test, at + 1);
  }),

  "/word/getVocabularyTestingReport": signedIn((call) =>
    testReport(findLog(call)),
  ),

  "/AssessAnalysis/shareReportPoster": signedIn((call) => {
    const taker = call.user.nickname;
    // The listening report is a fixed sample, so it is answered before findLog looks for a log.
    if (Number(call.body.id) === listeningReportId) {
      return sizePosterAddress({ taker, ...listeningReport });
    }
    const log = findLog(call);
    // The same function makes the report page, so poster and page show equal figures for one log.
    const report = testReport(log);
    return sizePosterAddress({
      taker,
      book: log.book.product.card.name,
      known: report.correct_count,
      total: report.total_count,
      accuracy: report.accuracy,
      level: report.vocabulary_level,
    });
  }),
});
