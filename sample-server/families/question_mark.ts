/** Collected, wrong and anti-forgetting questions. */
import type {
  CollectChapterNode,
  CollectedQuestion,
  WrongChapterNode,
} from "../../src/common/api/question";
import { bankAccess, studyRecord } from "../question_bank/access";
import {
  banks,
  chaptersUnder,
  findChapter,
  findQuestion,
  questionIdsUnder,
  type Chapter,
} from "../question_bank/banks";
import { daysBetween, dayText, timeText } from "../dates";
import { questionOf, reviewRow } from "../question_bank/lookups";
import type { StudyRecord } from "../question_bank/study_record";
import { defineHandlers } from "../handlers";
import {
  numberOf,
  pagedList,
  requiredNumber,
  signedIn,
  type UserCall,
} from "../school";

/** Days after marking on which a question comes back. */
const reviewDays = [1, 3, 5, 7, 9, 12, 14, 17, 21];

/** The chapters under the body's `pid`, or of its bank, that hold any of the questions. */
function chaptersWith(
  call: UserCall,
  ids: Set<number>,
): { chapter: Chapter; found: number[] }[] {
  // A parent chapter takes precedence; without one the search starts at the bank's top level.
  const under =
    numberOf(call.body, "pid") || requiredNumber(call.body, "product_id");
  return chaptersUnder(under).flatMap((chapter) => {
    // Looks through the whole subtree, so a chapter is listed even if only one of its subchapters
    // holds a match. Those without any are left out.
    const found = questionIdsUnder(chapter.id).filter((id) => ids.has(id));
    return found.length ? { chapter, found } : [];
  });
}

/** Newest first. */
function collectedOf(record: StudyRecord, under: number) {
  // A question that belongs to a larger one is looked up by its parent's id; one without a parent,
  // or no longer found, goes by its own.
  const wanted = new Set(questionIdsUnder(under));
  // Spreading the map makes a copy, so sorting doesn't touch the record.
  return [...record.collected]
    .filter(([id]) => wanted.has(findQuestion(id)?.parentId || id))
    .sort(([, a], [, b]) => b.at - a.at)
    .map(([id, { at, practiceId }]) => ({
      at,
      row: reviewRow(record, id, practiceId),
    }));
}

/**
 * The day of marking counts as day 1. A question marked on the 1st and reviewed once waits for
 * `reviewDays[1]`, which is 3: on the 3rd two days have passed, 2 + 1 reaches 3, and it is due. A
 * missed day doesn't matter, as it stays due until `reviews` grows. After nine reviews there is no
 * next day, and it no longer comes up, though its mark remains.
 */
function dueIds({ preventForget }: StudyRecord): number[] {
  const today = dayText(Date.now());
  return [...preventForget].flatMap(([id, { addedAt, reviews }]) => {
    const next = reviewDays[reviews];
    const day = daysBetween(dayText(addedAt), today) + 1;
    return next !== undefined && day >= next ? id : [];
  });
}

function markedUnder({ preventForget }: StudyRecord, under: number): number {
  return questionIdsUnder(under).filter((id) => preventForget.has(id)).length;
}

/**
 * These handlers work on three maps of the study record, `collected`, `wrong` and `preventForget`,
 * each keyed by question id. Chapter counts come from matching those keys with the ids below a
 * chapter, so nothing has to be updated when a mark changes.
 */
export const handlers = defineHandlers({
  "/question/addCollect": signedIn((call) => {
    const { collected } = studyRecord(call);
    const { id } = questionOf(call);
    // `delete` tells whether the question was there, which makes this a switch: 0 means it has
    // just been removed, 1 that it has been added with the present time.
    if (collected.delete(id)) return 0;
    collected.set(id, {
      at: Date.now(),
      practiceId: numberOf(call.body, "practice_id"),
    });
    return 1;
  }),

  "/QuestionCollect/my": signedIn((call) => {
    const { body } = call;
    const record = studyRecord(call);
    const chapterId = numberOf(body, "chapter_id");
    // With a chapter the answer is just question ids, the newest up to the limit; without one it
    // is full rows for the whole bank, in pages.
    if (chapterId) {
      const limit = requiredNumber(body, "limit");
      return collectedOf(record, chapterId)
        .slice(0, limit)
        .map(({ row }) => row.question_id);
    }
    const rows = collectedOf(record, requiredNumber(body, "product_id")).map(
      ({ at, row }): CollectedQuestion => {
        // If the question can't be found, its row still goes out, with an empty text and chapter
        // name.
        const question = findQuestion(row.question_id);
        return {
          ...row,
          create_time: timeText(at),
          chapter: findChapter(question?.chapterId ?? 0)?.name ?? "",
          question: { question: question?.stem ?? "" },
        };
      },
    );
    return pagedList(rows, body);
  }),

  "/user/myQuestionCollect": signedIn((call) =>
    collectedOf(studyRecord(call), requiredNumber(call.body, "product_id")).map(
      ({ row }) => row,
    ),
  ),

  "/QuestionCollect/chapters": signedIn((call) => {
    const ids = new Set(studyRecord(call).collected.keys());
    const rows = chaptersWith(call, ids).map(
      ({ chapter: { id, name }, found }): CollectChapterNode => ({
        id,
        name,
        sub_chapter_count: chaptersUnder(id).length,
        collect_num: found.length,
      }),
    );
    // `product_id` is optional at this point, as a request with a `pid` has found its chapters
    // without it.
    return {
      power: bankAccess(call, numberOf(call.body, "product_id")),
      list: pagedList(rows, call.body),
    };
  }),

  "/question/wrongChapters": signedIn((call) => {
    const { wrong } = studyRecord(call);
    const rows = chaptersWith(call, new Set(wrong.keys())).map(
      ({ chapter: { id, name }, found }): WrongChapterNode => {
        // Splits the matches in two: of five wrong questions with two consolidated, `wrong_num` is
        // 3 and `wrong_practice_num` 2. A chapter where all are consolidated is still listed, with
        // 0 left.
        const done = found.filter((each) => wrong.get(each)?.isConsolidated);
        return {
          id,
          name,
          sub_chapter_count: chaptersUnder(id).length,
          wrong_num: found.length - done.length,
          wrong_practice_num: done.length,
        };
      },
    );
    return {
      power: bankAccess(call, numberOf(call.body, "product_id")),
      list: pagedList(rows, call.body),
    };
  }),

  "/question/preventForget": signedIn((call) => {
    const { preventForget } = studyRecord(call);
    const { id } = questionOf(call);
    // Also a switch. Marking a question again after removing it starts over, with no reviews and
    // today as its first day.
    if (!preventForget.delete(id)) {
      preventForget.set(id, { addedAt: Date.now(), reviews: 0 });
    }
  }),

  "/question/getPreventForgetLibs": signedIn((call) => {
    const record = studyRecord(call);
    // A bank's id works here like a chapter's and covers all questions below it. Banks without
    // marked questions are left out.
    return banks
      .map(({ id, name }) => ({ id, name, q_count: markedUnder(record, id) }))
      .filter(({ q_count }) => q_count > 0);
  }),

  "/question/getPreventForgetChapter": signedIn((call) => {
    const record = studyRecord(call);
    // Counts include subchapters, though only the level directly under the given id is listed.
    return chaptersUnder(requiredNumber(call.body, "lib_id"))
      .map(({ id, name }) => ({ name, q_count: markedUnder(record, id) }))
      .filter(({ q_count }) => q_count > 0);
  }),

  "/question/getPreventForgetQuestions": signedIn((call) =>
    dueIds(studyRecord(call)).slice(0, requiredNumber(call.body, "limit")),
  ),
});
