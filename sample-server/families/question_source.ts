/** Where the questions of a new practice come from. */
import { shuffled } from "../random";
import type { ReviewQuestionRow } from "../../src/common/api/question";
import { requireBank, studyRecord } from "../question_bank/access";
import { findQuestion, questionIdsUnder } from "../question_bank/banks";
import { wrongIdsOf, type StudyRecord } from "../question_bank/study_record";
import { chapterOf, practiceOf, reviewRow } from "../question_bank/lookups";
import { siteFigures } from "../question_bank/wire";
import { defineHandlers } from "../handlers";
import {
  numberOf,
  requiredNumber,
  requiredText,
  signedIn,
  textOf,
} from "../school";

/**
 * Empty pieces are dropped before the conversion, since Number("") would turn them into id 0:
 * "3,,5" gives 3 and 5.
 */
function listOf(text: string): number[] {
  return text.split(",").filter(Boolean).map(Number);
}

/**
 * The second argument may be a bank or a chapter, as the callers pass both. Consolidated mistakes
 * are left out, and the ids come in the order of the student's record, not of the chapter.
 */
function wrongIds(record: StudyRecord, under: number): number[] {
  const wanted = new Set(questionIdsUnder(under));
  return [...record.wrong].flatMap(([id, { isConsolidated }]) =>
    !isConsolidated && wanted.has(id) ? id : [],
  );
}

/** The questions that most students get wrong come first. */
function hardest(ids: number[], count: number): number[] {
  // The rate is read once per question, before sorting, and map makes a new array, so the caller's
  // ids keep their order. With rates of 80, 35 and 60 and a count of 2, those with 35 and 60
  // remain.
  return ids
    .map((id) => ({ id, rate: siteFigures(id).right_rate }))
    .sort((a, b) => a.rate - b.rate)
    .slice(0, count)
    .map(({ id }) => id);
}

/** A student's own mistakes, then hard questions of the chapters where they happened. */
function likelyMistakes(record: StudyRecord, bankId: number): number[] {
  const own = wrongIds(record, bankId);
  const chapters = new Set(own.map((id) => findQuestion(id)?.chapterId ?? 0));
  const related = [...chapters].flatMap((id) => questionIdsUnder(id));
  // A Set keeps the first place of each id, so own mistakes stay in front and do not return among
  // the hard ones. Ten mistakes give at most 70 ids.
  return [...new Set([...own, ...hardest(related, 60)])];
}

export const handlers = defineHandlers({
  "/question/chapterQuestion": signedIn((call) => {
    const { body } = call;
    const chapter = chapterOf(call);
    // A trial chapter is open without access to its bank.
    if (!chapter.isTrial) requireBank(call, chapter.bankId);
    const ids = questionIdsUnder(chapter.id);
    const count = requiredNumber(body, "count");
    if (requiredText(body, "mode") === "random") {
      // A random draw takes from the whole chapter, practised or not.
      const drawn = shuffled(ids, Math.random).slice(0, count);
      return { name: chapter.name, question_ids: drawn };
    }
    // In order, a long chapter goes on with what has not been practised yet.
    const { practised } = studyRecord(call);
    const fresh = ids.filter((id) => !practised.has(id));
    // With 50 questions and a count of 20, 30 practised ones leave 20 fresh, which are used. After
    // 35 only 15 are left, too few, so the list starts from the top of the chapter again.
    const list = fresh.length >= count ? fresh : ids;
    return { name: chapter.name, question_ids: list.slice(0, count) };
  }),

  "/question/getWrongQuestionIds": signedIn((call) => {
    const { body } = call;
    const chapter = chapterOf(call);
    requireBank(call, chapter.bankId);
    return wrongIds(studyRecord(call), chapter.id).slice(
      0,
      requiredNumber(body, "count"),
    );
  }),

  "/question/myWrong": signedIn((call): ReviewQuestionRow[] => {
    const record = studyRecord(call);
    // With a practice_id the rows show the mistakes of that practice; otherwise those of the whole
    // bank, each with the practice noted in the record.
    if (numberOf(call.body, "practice_id")) {
      const practice = practiceOf(call);
      return wrongIdsOf(practice).map((id) =>
        reviewRow(record, id, practice.id),
      );
    }
    return wrongIds(record, requiredNumber(call.body, "product_id")).map((id) =>
      reviewRow(record, id, record.wrong.get(id)?.practiceId ?? 0),
    );
  }),

  "/question/fallibility": signedIn((call) => {
    const record = studyRecord(call);
    const banks = listOf(requiredText(call.body, "product_ids"));
    // Each bank is checked before anything is collected, so one refused bank fails the whole
    // request.
    banks.forEach((id) => requireBank(call, id));
    return {
      name: "猜你会错",
      question_ids: banks
        .flatMap((id) => likelyMistakes(record, id))
        .slice(0, requiredNumber(call.body, "count")),
    };
  }),

  "/question/getWeakQuestions": signedIn((call) => {
    const record = studyRecord(call);
    const count = requiredNumber(call.body, "limit");
    const banks = listOf(requiredText(call.body, "lib_ids"));
    banks.forEach((id) => requireBank(call, id));
    const own = banks.flatMap((id) => likelyMistakes(record, id));
    // Without enough figures of one's own, those of all students decide.
    const all = banks.flatMap((id) => hardest(questionIdsUnder(id), count));
    // Own mistakes come first, and the general list only fills the places left. It takes up to
    // count questions from each bank, so duplicates removed here can often be made up for.
    return [...new Set([...own, ...all])].slice(0, count);
  }),

  "/question/intelligent": signedIn((call) => {
    const { body } = call;
    requireBank(call, requiredNumber(body, "lib_id"));
    const ids = listOf(requiredText(body, "chapter_ids"));
    const found = ids.flatMap((id) => questionIdsUnder(id));
    return hardest(found, requiredNumber(body, "limit"));
  }),

  "/question/intelligentSet": signedIn((call) => {
    const { pushChapters } = studyRecord(call);
    const bankId = requiredNumber(call.body, "product_id");
    if (textOf(call.body, "type") !== "set") {
      // The chapters are kept and returned as the comma-separated text that was sent, and as empty
      // text before the first set.
      return pushChapters.get(bankId) ?? "";
    }
    pushChapters.set(bankId, requiredText(call.body, "chapter_ids"));
    return null;
  }),
});
