/*
 * Plays a student working through the question bank by calling the handlers directly, with no HTTP
 * in between. The handlers of five families are merged into one table, and ask hands each of them
 * the school and user held in module variables, which are renewed before every test. Most steps
 * hang on a practice: drawn question ids or a paper go into createPractice, and the id it returns
 * is needed to answer, to submit and to fetch the report.
 */
import { beforeEach, expect, test } from "vitest";
import type {
  BankDashboard,
  PaperQuestions,
  PaperSection,
  PracticeResult,
  PracticeResume,
  QuestionDetail,
} from "../src/common/api/question";
import { handlers as bankHandlers } from "./families/question_bank";
import { handlers as markHandlers } from "./families/question_mark";
import { handlers as paperHandlers } from "./families/question_paper";
import { handlers as practiceHandlers } from "./families/question_practice";
import { handlers as sourceHandlers } from "./families/question_source";
import { levelTerms } from "./memberships";
import { sampleChapters } from "./question_bank/banks";
import { createSchool, type SampleUser, type School } from "./school";

/**
 * Where two families define the same path, the one spread later wins without notice.
 */
const handlers = {
  ...bankHandlers,
  ...markHandlers,
  ...paperHandlers,
  ...practiceHandlers,
  ...sourceHandlers,
};

let school: School;
let user: SampleUser;

beforeEach(() => {
  school = createSchool();
  // This student is not in school.users and has no session; handlers simply receive the object.
  // State made with userState is kept by id, so 1002 shares none of it with the sample student,
  // who is 1001.
  user = {
    id: 1002,
    mobile: "13900139000",
    password: "",
    nickname: "新同学",
  };
});

/** Calls the server as the student. What comes back is checked by the assertions. */
function ask<T>(path: string, body: Record<string, unknown> = {}): T {
  const handler = handlers[path];
  if (!handler) throw new Error(`No handler for ${path}`);
  // A refusal reaches the test as a thrown error, since nothing here wraps it in an envelope as
  // the server does. The toThrow and status checks depend on that.
  return handler({ school, user, body }) as T;
}

/**
 * The ids come back in the order of the chapter, so the tests can pick a question by position:
 * ids[0] is the single choice and ids[8] the material question.
 */
function startChapter(): { practiceId: number; ids: number[] } {
  const { question_ids: ids } = ask<{ question_ids: number[] }>(
    "/question/chapterQuestion",
    { chapter_id: sampleChapters.everyType, count: 10, mode: "sort", type: 2 },
  );
  const { practice_id: practiceId } = ask<{ practice_id: number }>(
    "/question/createPractice",
    {
      product_id: 501,
      practice_type: "chapter",
      target_id: sampleChapters.everyType,
      question_ids: ids,
      version: 2,
    },
  );
  return { practiceId, ids };
}

function answer(practice_id: number, question_id: number, given: unknown[]) {
  return ask<{ is_correct: number }>("/question/answer", {
    practice_id,
    question_id,
    answer: given,
  }).is_correct;
}

/**
 * Undefined when the list has no rows, so a check for 0 also proves that the chapter's row is
 * still there.
 */
const wrongNumber = () =>
  ask<{ list: { data: { wrong_num: number }[] } }>("/question/wrongChapters", {
    product_id: 501,
    pid: 0,
  }).list.data[0]?.wrong_num;

test("grades every kind of question", () => {
  const { practiceId, ids } = startChapter();
  // The two gaps skip positions 5 and 6, the essay questions of types 6 and 7.
  const [single, multiple, judge, short, blanks, , , indefinite, material] =
    ids as number[];
  // Choices are compared as sets: C, A, B passes, while a missing or an extra letter fails. Blanks
  // are compared in order, ignoring title marks and surrounding spaces. The short answer passes
  // with four of its five keywords, as 学生观 does not occur in it.
  const cases: [number | undefined, unknown[], number][] = [
    [single, ["C"], 1],
    [single, ["A"], 0],
    [multiple, ["C", "A", "B"], 1],
    [multiple, ["A", "B"], 0],
    [multiple, ["A", "B", "D"], 0],
    [judge, ["t"], 1],
    [judge, ["f"], 0],
    [short, ["了解学生，尊重学生，主动沟通，提高素养"], 1],
    [short, ["不会"], 0],
    [blanks, ["学记", "《论语》", " 孔子 "], 1],
    [blanks, ["论语", "学记", "孔子"], 0],
    [indefinite, ["B", "A", "C"], 1],
    [single, [], 0],
    // The whole of a material question has no answer of its own.
    [material, [1], 0],
  ];
  // All cases share one practice, so a question answered again is graded by what was given last.
  // The second argument of expect names the failing case.
  for (const [id, given, verdict] of cases) {
    expect(answer(practiceId, id ?? 0, given), String(given)).toBe(verdict);
  }
});

test("a practice is resumed where it was left, and reported from what arrived", () => {
  const { practiceId, ids } = startChapter();
  const [first = 0, second = 0, third = 0] = ids;
  const material = ids[8] ?? 0;
  answer(practiceId, first, ["A"]);
  answer(practiceId, second, ["A"]);
  answer(practiceId, third, ["t"]);
  answer(practiceId, first, ["C"]);
  // Still wrong, because C is missing; the first question, in contrast, has just been put right.
  answer(practiceId, second, ["A", "B"]);

  const resume = ask<PracticeResume>("/question/lastPractice", {
    target_id: sampleChapters.everyType,
    mode: "sort",
    practice_type: "chapter",
  });
  // The last question is the second because it was answered last, although the third stands
  // further on. Five answers leave three rows, one per question, each with its latest answer.
  expect(resume).toMatchObject({
    practice_id: practiceId,
    question_ids: ids,
    last_question_id: second,
    detail: [
      { question_id: first, answer_arr: ["C"], is_correct: 1 },
      { question_id: second, answer_arr: ["A", "B"], is_correct: 0 },
      { question_id: third, answer_arr: ["t"], is_correct: 1 },
    ],
  });

  const detail = ask<QuestionDetail>("/question/detail", {
    question_id: material,
    practice_id: practiceId,
    mode: "",
  });
  // One answer per child, in order, all of them right; the text names four of the five keywords.
  const answers = [["A"], ["f"], ["发展、独特、独立、潜能"]];
  detail.children?.forEach(({ id }, i) =>
    answer(practiceId, id, answers[i] ?? []),
  );
  ask("/question/submit", { practice_id: practiceId });

  const result = ask<PracticeResult>("/question/getAnswerResult", {
    practice_id: practiceId,
  });
  // Right are the first question, the third and the material question, whose three children count
  // as one: 3 of 10 makes 30. The second stayed wrong and six were never answered.
  expect(result).toMatchObject({
    total_question: 10,
    correct_num: 3,
    correct_rate: 30,
    practice_title: "题型全览",
  });
  // Nobody answered the material question itself in this test. Its answer and verdict follow from
  // its children.
  expect(result.detail[8]).toMatchObject({
    qmain: { type: 9, material_id: material },
    answer_arr: ["1"],
    is_correct: 1,
  });
  expect(() => answer(practiceId, first, ["A"])).toThrow("该练习已交卷");
  // A practice id of 0 means that there is nothing to resume: handing in closed the only one.
  expect(
    ask<PracticeResume>("/question/lastPractice", {
      target_id: sampleChapters.everyType,
      practice_type: "chapter",
    }).practice_id,
  ).toBe(0);
});

test("wrong questions fill from mistakes and empty when mastered", () => {
  const { practiceId, ids } = startChapter();
  const [first = 0, second = 0] = ids;
  answer(practiceId, first, ["A"]);
  answer(practiceId, second, ["A"]);
  // Mistakes count as soon as they are made, without waiting for the hand-in.
  expect(wrongNumber()).toBe(2);
  // Corrected before the hand-in: not a mistake after all.
  answer(practiceId, first, ["C"]);
  expect(wrongNumber()).toBe(1);

  const wrongIds = ask<number[]>("/question/getWrongQuestionIds", {
    chapter_id: sampleChapters.everyType,
    count: 10,
  });
  expect(wrongIds).toEqual([second]);
  // Without version 2 the reply is the bare id, not an object as in startChapter.
  const redo = ask<number>("/question/createPractice", {
    product_id: 501,
    practice_type: "wrong",
    question_ids: wrongIds,
  });
  // Getting it right in another practice clears the mistake, so the list is not bound to the
  // practice where it arose.
  answer(redo, second, ["A", "B", "C"]);
  expect(wrongNumber()).toBe(0);
});

test("a paper is scored by its sections", () => {
  const paper = ask<PaperQuestions>("/question/getPaperQuestion", {
    paper_id: 3021,
  });
  // No question ids are sent: the paper supplies them, as the resumed practice shows below.
  const practiceId = ask<number>("/question/createPractice", {
    product_id: 501,
    practice_type: "exam",
    target_id: 3021,
  });
  const [slot] = paper.index[0]?.children ?? [];
  // Read outside any practice to learn the right answer, which is then given back as the student's
  // own.
  const question = ask<QuestionDetail>("/question/detail", {
    question_id: slot?.question_id,
    practice_id: 0,
    mode: "",
  });
  answer(practiceId, question.id, question.answer);
  // Several papers may be asked about at once; the reply is for the one with an open practice. Its
  // question_ids are whole sections here, not a flat list.
  const resume = ask<PracticeResume<PaperSection[]>>("/question/lastPractice", {
    target_ids: "3020,3021",
    practice_type: "exam",
  });
  expect(resume.question_ids).toEqual(paper.index);
  ask("/question/submit", { practice_id: practiceId });
  const result = ask<PracticeResult>("/question/getAnswerResult", {
    practice_id: practiceId,
  });
  // One right answer earns 4 of the 100 points, so the score is not a count of right answers.
  expect(result).toMatchObject({ score: 4, total_score: 100, correct_num: 1 });
  expect(result.detail).toMatchObject(
    paper.index.map(({ name, children }) => ({
      name,
      children: children.map(({ index }) => ({ detail: { index } })),
    })),
  );
});

test("banks open to buyers and members only", () => {
  const draw = (chapter_id: number) =>
    ask("/question/chapterQuestion", { chapter_id, count: 5, mode: "sort" });
  const status = (run: () => unknown) => {
    try {
      run();
      return 200;
    } catch (error) {
      // An error without a status gives undefined, which matches no expected code, so a crash
      // cannot pass for a refusal.
      return (error as { status?: number }).status;
    }
  };
  // The first chapter of each may be tried.
  const cases: [number, number][] = [
    [50101, 200],
    [50201, 200],
    [50202, 110],
    [50301, 200],
    [50302, 115],
  ];
  for (const [chapter, expected] of cases) {
    expect(
      status(() => draw(chapter)),
      String(chapter),
    ).toBe(expected);
  }
  // Chapter 50302 was refused with 115 just above; after this the same student may draw from it.
  levelTerms.extend({ school, user }, 2, 30);
  expect(status(() => draw(50302))).toBe(200);
});

test("a new student starts from nothing, the sample student from a past", () => {
  const dashboard = () => ask<BankDashboard>("/question/index", { id: 501 });
  const doneDays = () =>
    dashboard().monthDayData.filter(({ done }) => done === 1).length;
  expect(dashboard().chapters).toHaveLength(10);
  expect(doneDays()).toBe(0);
  // ask reads the variable at each call, so the same doneDays now counts for the sample student.
  user = school.users[0] ?? user;
  expect(doneDays()).toBe(2);
});
