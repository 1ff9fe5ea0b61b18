/** What the sample student did before today. */
import { randomFrom } from "../random";
import type { PracticeType } from "../../src/common/api/question";
import {
  findQuestion,
  questionIdsOfType,
  questionIdsUnder,
  sampleChapters,
} from "./banks";
import { dayText, daysFromNow } from "../dates";
import { plausibleAnswer } from "./grading";
import {
  daySet,
  examProducts,
  exerciseSheets,
  papers,
  pickFixed,
  planPaper,
} from "./papers";
import {
  answerQuestion,
  startPractice,
  submitPractice,
  type PracticePlan,
  type StudyRecord,
} from "./study_record";

/** Days without a daily practice; those of the last week can still be made up. */
const missedDays = [1, 4, 6, 9, 13, 14, 20, 27];

/** Online exams that were handed in: how many days ago, and how well. */
const pastExams = [
  [1002, 12, 0.8],
  [100002, 8, 0.6],
] as const;

/**
 * Runs one past practice through the same startPractice, answerQuestion and submitPractice calls
 * as a live one, so verdicts, wrong questions and time spent follow from the answers. The random
 * numbers are seeded with the practice id, which counts the practices already in the record:
 * adding or moving a call in seedRecord changes the answers of those after it.
 */
function practise(
  record: StudyRecord,
  userId: number,
  plan: PracticePlan,
  daysAgo: number,
  skill: number,
  upTo = plan.questionIds.length,
): void {
  const start = daysFromNow(-daysAgo) - 3_600_000;
  const practice = startPractice(record, userId, plan, start);
  const random = randomFrom(practice.id);
  let now = start;
  for (const id of plan.questionIds.slice(0, upTo)) {
    const question = findQuestion(id);
    if (!question) continue;
    // A material question is answered through its parts, because answerQuestion stores nothing for
    // the whole.
    const parts = question.children.length ? question.children : [question];
    for (const part of parts) {
      // Each answer comes 20 to 60 seconds after the last, and spendTime adds these gaps up: ten
      // single questions make 200 to 600 seconds.
      now += 20_000 + random() * 40_000;
      const answer = plausibleAnswer(part, random() < skill);
      answerQuestion(record, practice, part, answer, now);
    }
  }
  // A smaller upTo leaves the practice open, with submittedAt at 0, so that it can be resumed.
  if (upTo === plan.questionIds.length) submitPractice(practice, now);
}

export function seedRecord(record: StudyRecord, userId: number): void {
  // Goes through 48, 45 and so on down to 30 in steps of three, then day by day to 1. Old days are
  // sparse, recent ones dense.
  for (let daysAgo = 48; daysAgo > 0; daysAgo -= daysAgo > 30 ? 3 : 1) {
    if (missedDays.includes(daysAgo)) continue;
    const set = daySet(501, dayText(daysFromNow(-daysAgo)));
    const plan: PracticePlan = {
      type: "day",
      bankId: 501,
      targetId: set.id,
      title: set.name,
      day: set.day,
      questionIds: set.questionIds,
    };
    // Skill grows towards today: 0.85 - 48 / 120 is 0.45 for the oldest day, and two days ago
    // gives about 0.83.
    practise(record, userId, plan, daysAgo, 0.85 - daysAgo / 120);
  }
  // Papers 3004 to 3008, done 2, 9, 16, 23 and 30 days ago with skill falling from 0.8 to 0.4. The
  // slice starts behind the two past papers that open to buyers only.
  papers.slice(3, 8).forEach((paper, i) => {
    practise(record, userId, planPaper(paper), i * 7 + 2, 0.8 - i / 10);
  });
  const unfinished = papers.find(({ id }) => id === 3021);
  if (unfinished) practise(record, userId, planPaper(unfinished), 1, 0.8, 5);
  const chapter = (
    id: number,
    title: string,
    type: PracticeType = "chapter",
  ): PracticePlan => ({
    type,
    bankId: 501,
    targetId: id,
    title,
    questionIds: questionIdsUnder(id),
  });
  practise(record, userId, chapter(5010201, "核心概念"), 3, 0.8);
  practise(record, userId, chapter(5010202, "基本特征"), 2, 0.5);
  practise(record, userId, chapter(5010301, "核心概念"), 2, 0.7, 4);
  const [sheet] = exerciseSheets;
  if (sheet) {
    const plan = {
      ...chapter(sheet.id, sheet.name, "packquestion"),
      questionIds: sheet.questionIds,
    };
    practise(record, userId, plan, 5, 0.7);
  }

  // Must follow the practices above, which fill record.wrong. The keys are copied first, in the
  // order the mistakes were made; right answers in a practice of type "wrong" then mark them as
  // consolidated instead of deleting them.
  const mistakes = [...record.wrong.keys()].slice(0, 12);
  const redo = chapter(50109, "错题重练", "wrong");
  practise(record, userId, { ...redo, questionIds: mistakes }, 1, 0.7);

  for (const [id, daysAgo, skill] of pastExams) {
    const exam = examProducts.find((each) => each.id === id);
    if (!exam) continue;
    const { name: title, questionIds } = exam;
    const plan = { bankId: id, targetId: id, title, questionIds };
    practise(record, userId, { type: "professional", ...plan }, daysAgo, skill);
  }

  const collected = [
    ...questionIdsUnder(sampleChapters.everyType),
    ...pickFixed(questionIdsOfType(501, [1, 2]), 15, 7),
  ];
  // Runs after the practices, since it looks up the first one that holds the question; 0 means
  // none does. An id that was picked twice keeps only its later entry.
  collected.forEach((id, i) =>
    record.collected.set(id, {
      at: daysFromNow(-i - 1),
      practiceId:
        record.practices.find(({ questionIds }) => questionIds.includes(id))
          ?.id ?? 0,
    }),
  );
  const forgotten = [
    ...pickFixed(questionIdsOfType(501, [1, 2, 3]), 18, 8),
    ...pickFixed(questionIdsOfType(503, [1, 3]), 6, 8),
  ];
  forgotten.forEach((id, i) =>
    record.preventForget.set(id, {
      addedAt: daysFromNow(-(i % 5)),
      reviews: 0,
    }),
  );
  // One of the two past papers for buyers; 3003 stays unbought, so both states can be seen.
  record.boughtPapers.add(3002);
  record.lastBankId = 501;
  record.settings = {
    nightType: 0,
    nextQuestion: 0,
    autoAnswer: 0,
    practiceNum: 10,
    wrongNum: 10,
    practicetype: 1,
    practicemode: 2,
    forgetPracticeNum: 10,
    forgetPracticemode: 2,
    weakPracticeNum: 10,
    weakPracticemode: 2,
    mindPracticeNum: 10,
    mindPracticemode: 2,
    wrongPracticemode: 0,
    gwrongPracticeNum: 10,
  };
  record.corrections.push({
    type: "有错别字",
    content: "第二个选项里“部分”写成了“布分”。",
    at: daysFromNow(-6),
    reply: "感谢反馈，已经更正，送您 10 积分。",
  });
}
