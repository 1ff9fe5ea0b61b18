/** Practices from start to report. */
import type {
  PracticeLogEntry,
  PracticeSettings,
  PracticeType,
} from "../../src/common/api/question";
import { findAssessQuestion } from "../catalogue/assessment_papers";
import {
  answerAttempt,
  assessQuestionDetail,
  attemptOf,
  attemptResult,
  startAttempt,
  submitAttempt,
} from "../catalogue/assessments";
import { studyRecord } from "../question_bank/access";
import { findChapter, findQuestion } from "../question_bank/banks";
import { timeText } from "../dates";
import { requireAttempt } from "../question_bank/attempts";
import { practiceOf, questionOf } from "../question_bank/lookups";
import {
  examProducts,
  exerciseSheets,
  findDaySet,
  papers,
  planPaper,
  questionSetUnits,
  type QuestionList,
} from "../question_bank/papers";
import {
  answerQuestion,
  resumePractice,
  startPractice,
  submitPractice,
  type Practice,
  type PracticePlan,
} from "../question_bank/study_record";
import {
  correctCount,
  percent,
  questionDetailOf,
  resultOf,
  resumeOf,
  scoreOf,
} from "../question_bank/wire";
import { defineHandlers } from "../handlers";
import {
  numberOf,
  pageOf,
  Refusal,
  requiredNumber,
  requiredText,
  signedIn,
  textOf,
  type Call,
  type UserCall,
} from "../school";

/**
 * These names title practices that have no name of their own, label the log entries and make up
 * the practiceType reply, which lists them in this order.
 */
const typeNames: Partial<Record<PracticeType, string>> = {
  chapter: "章节练习",
  day: "每日一练",
  exam: "模拟考试",
  wrong: "错题重练",
  fallibility: "猜你会错",
  weak: "薄弱提升",
  intelligent: "智能推题",
  preventforget: "抗遗忘训练",
  course: "题集练习",
  traincamp: "训练营作业",
  clockproduct: "打卡督学",
  packquestion: "习题单",
  professional: "在线考试",
};

/** Where a practice of some kind finds its name. */
const namedLists: Partial<Record<PracticeType, QuestionList[]>> = {
  course: questionSetUnits,
  packquestion: exerciseSheets,
};

/**
 * Anything but an array becomes an empty list, which planPractice then refuses.
 */
function idsOf({ body }: Call): number[] {
  const ids = body.question_ids;
  return Array.isArray(ids) ? ids.map(Number) : [];
}

/**
 * Builds the plan that createPractice hands to startPractice. Exams, daily sets and professional
 * exams are looked up by target_id and bring their own questions; every other type practises the
 * question_ids sent in the request. Throwing here means that no practice is started.
 */
function planPractice(call: UserCall): PracticePlan {
  const { body } = call;
  const type = requiredText(body, "practice_type") as PracticeType;
  const targetId = numberOf(body, "target_id");
  const bankId = numberOf(body, "product_id");
  if (type === "exam") {
    const paper = papers.find(({ id }) => id === targetId);
    if (!paper) throw new Refusal("试卷不存在");
    return planPaper(paper);
  }
  if (type === "day") {
    const { name, day, questionIds } = findDaySet(targetId);
    return { type, bankId, targetId, title: name, day, questionIds };
  }
  if (type === "professional") {
    const exam = examProducts.find(({ id }) => id === targetId);
    if (!exam) throw new Refusal("考试不存在");
    requireAttempt(call, exam);
    const { name, questionIds } = exam;
    return { type, bankId, targetId, title: name, questionIds };
  }
  const questionIds = idsOf(call);
  // The first question proves that the list is not empty, and its bank stands in below when bankId
  // is 0.
  const [first] = questionIds;
  if (first === undefined) throw new Refusal("没有可练习的题目");
  // The most specific name wins: that of the list or chapter, then that of the type, and last the
  // raw type itself. A target that is not found simply falls through to the next choice.
  const title =
    namedLists[type]?.find(({ id }) => id === targetId)?.name ??
    (type === "chapter" ? findChapter(targetId)?.name : undefined) ??
    typeNames[type] ??
    type;
  return {
    type,
    // Smart practices draw from several banks and name none.
    bankId: bankId || (findQuestion(first)?.bankId ?? 0),
    targetId,
    title,
    questionIds,
  };
}

/**
 * The rate is taken over all questions of the practice, not just the answered ones: 6 right out of
 * 20 is 6 of 20 even if only ten were answered. An empty sub_time marks a practice that is not yet
 * submitted.
 */
function logEntry(practice: Practice): PracticeLogEntry {
  const correct = correctCount(practice);
  const total = practice.questionIds.length;
  return {
    id: practice.id,
    type_name: typeNames[practice.type] ?? "练习",
    name: practice.title,
    score: scoreOf(practice).score,
    correct_rate: percent(correct, total),
    sub_time: practice.submittedAt ? timeText(practice.submittedAt) : "",
    create_time: timeText(practice.startedAt),
    total_question: total,
    correct_num: correct,
  };
}

export const handlers = defineHandlers({
  "/question/createPractice": signedIn((call) => {
    // Assessments keep their own attempts, so they leave before a plan or a practice is made. The
    // handlers for answer, submit and result likewise ask for an attempt first.
    if (call.body.practice_type === "assess") return startAttempt(call);
    const practice = startPractice(
      studyRecord(call),
      call.user.id,
      planPractice(call),
    );
    // Callers that send no version, or one below 2, get the bare id instead of an object.
    return numberOf(call.body, "version") >= 2
      ? { practice_id: practice.id, is_ai_btn: 1 }
      : practice.id;
  }),

  "/question/lastPractice": signedIn((call) => {
    const { body } = call;
    const type = requiredText(body, "practice_type");
    const targets = (
      textOf(body, "target_ids") || requiredText(body, "target_id")
    )
      .split(",")
      .map(Number);
    // Later practices overwrite earlier ones, so each target keeps the last one in the record.
    const newest = new Map<number, Practice>();
    for (const practice of studyRecord(call).practices) {
      if (practice.type === type) newest.set(practice.targetId, practice);
    }
    // Submitted practices are filtered out after the newest per target is chosen. A finished
    // newest practice therefore hides an older unfinished one of the same target. Targets without
    // a practice drop out through the empty array.
    const last = targets
      .flatMap((id) => newest.get(id) ?? [])
      // Exercise sheets also tell of the last finished practice, for its report.
      .filter(({ submittedAt }) => type === "packquestion" || !submittedAt)
      .sort((a, b) => b.id - a.id)[0];
    // A finished sheet is returned for its report and must not be resumed.
    if (last && !last.submittedAt) resumePractice(last);
    return resumeOf(last);
  }),

  "/question/detail": signedIn((call) => {
    // Assessment questions are looked up first, because they are answered from the attempt and not
    // from a practice.
    const asked = findAssessQuestion(numberOf(call.body, "question_id"));
    if (asked) return assessQuestionDetail(asked, attemptOf(call));
    const practice = numberOf(call.body, "practice_id")
      ? practiceOf(call)
      : undefined;
    return questionDetailOf(call, questionOf(call), practice);
  }),

  "/question/answer": signedIn((call) => {
    const { answer } = call.body;
    if (!Array.isArray(answer)) throw new Refusal("缺少参数 answer");
    const attempt = attemptOf(call);
    if (attempt) {
      const id = requiredNumber(call.body, "question_id");
      answerAttempt(attempt, id, answer.map(String));
      // An attempt gets 1 whatever the answer was, so this reply says nothing about right or wrong
      // there.
      return { is_correct: 1 };
    }
    const practice = practiceOf(call);
    if (practice.submittedAt) throw new Refusal("该练习已交卷");
    const question = questionOf(call);
    // A practice lists the parent of a group, not its parts. With parent 40 and part 41 the list
    // holds 40, so an answer to 41 is checked by its parentId.
    if (!practice.questionIds.includes(question.parentId || question.id)) {
      throw new Refusal("该题不在本次练习中");
    }
    const isRight = answerQuestion(
      studyRecord(call),
      practice,
      question,
      answer.map(String),
    );
    return { is_correct: isRight ? 1 : 0 };
  }),

  "/question/submit": signedIn((call) => {
    const attempt = attemptOf(call);
    if (attempt) return submitAttempt(attempt);
    const practice = practiceOf(call);
    submitPractice(practice);
    const exam = examProducts.find(({ id }) => id === practice.targetId);
    // The exam was found by id alone, and a practice of another type may have a target with the
    // same id, so the type has to be checked too.
    return practice.type === "professional" && exam?.certificate
      ? { certificate_img: exam.certificate }
      : null;
  }),

  "/question/getAnswerResult": signedIn((call) => {
    const attempt = attemptOf(call);
    return attempt ? attemptResult(attempt) : resultOf(practiceOf(call));
  }),

  "/question/practiceLog": signedIn((call) => {
    const { body } = call;
    const bankId = requiredNumber(body, "product_id");
    const type = textOf(body, "practice_type");
    const targetId = numberOf(body, "target_id");
    // "-1" lists everything, "1" the submitted practices, and any other value the unfinished ones.
    const status = textOf(body, "status") || "-1";
    const found = studyRecord(call)
      .practices.filter(
        (practice) =>
          practice.bankId === bankId &&
          (!type || practice.type === type) &&
          (!targetId || practice.targetId === targetId) &&
          (status === "-1" ||
            Boolean(practice.submittedAt) === (status === "1")),
      )
      .sort((a, b) => b.startedAt - a.startedAt);
    // For a single target only the ten newest remain, and paging works within those ten. The sort
    // above ran on the filtered copy, so the record keeps its order, on which lastPractice relies.
    return pageOf(targetId ? found.slice(0, 10) : found, body).map(logEntry);
  }),

  "/question/practiceType": signedIn(() =>
    (Object.keys(typeNames) as PracticeType[]).map((key) => ({
      key,
      name: typeNames[key] ?? "",
    })),
  ),

  "/user/userSetting": (call) => {
    // This handler also takes guests. Without a user there is no record: reading gives null, and a
    // valid setting is accepted but not stored.
    const { user, body } = call;
    const record = user && studyRecord({ ...call, user });
    if (textOf(body, "set_type") !== "set") return record?.settings ?? null;
    const { setting } = body;
    if (typeof setting !== "object" || !setting) {
      throw new Refusal("缺少参数 setting");
    }
    if (record) record.settings = setting as PracticeSettings;
    return null;
  },
});
