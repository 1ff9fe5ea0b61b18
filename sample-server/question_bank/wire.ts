/** Practices and questions as the app receives them. */
import type {
  AnswerRow,
  PaperPracticeType,
  PaperSection,
  PracticeResult,
  PracticeResume,
  QuestionDetail,
} from "../../src/common/api/question";
import type { UserCall } from "../school";
import { isMember } from "../memberships";
import { bankAccess, studyRecord } from "./access";
import { randomFrom } from "../random";
import { findQuestion, type Question } from "./banks";
import { durationText, timeText } from "../dates";
import { examProducts } from "./papers";
import { verdictOf, type Practice, type StudyRecord } from "./study_record";

/**
 * An undefined verdict becomes 0 like a wrong one, and a timestamp such as submittedAt becomes 1
 * once it is set.
 */
const flag = (value: unknown): 0 | 1 => (value ? 1 : 0);

/** Figures of all users, made up but steady. */
export function siteFigures(id: number) {
  // Seeded with the question id, so the rate in a question's detail is the one resultOf averages.
  // The order of the two draws matters: swapping them changes both figures.
  const random = randomFrom(id);
  return {
    right_rate: 35 + Math.floor(random() * 60),
    answer_count: 40 + Math.floor(random() * 2000),
  };
}

/** What was answered; a material question counts as answered once one of its parts is. */
export function answerIn(practice: Practice, question: Question): string[] {
  // The "1" only says that something was answered. The real answers are stored under the ids of
  // the parts.
  if (question.children.length) {
    return question.children.some(({ id }) => practice.answers.has(id))
      ? ["1"]
      : [];
  }
  return practice.answers.get(question.id)?.answer ?? [];
}

/**
 * Calls itself for the parts of a material question, with the same practice, so each part brings
 * its own answer and marks. Without a practice, user_answer is null.
 */
export function questionDetailOf(
  call: UserCall,
  question: Question,
  practice: Practice | undefined,
): QuestionDetail {
  const record = studyRecord(call);
  const power = bankAccess(call, question.bankId);
  const opened = record.analysesOpenUntil.get(question.bankId) ?? 0;
  // Power 1 opens the analyses to everybody and power 2 to members; an advert opens them whatever
  // the power, until its time runs out. Otherwise the text is sent empty and analyze_power is 0.
  const mayRead =
    power === 1 || (power === 2 && isMember(call)) || opened > Date.now();
  // Decides where the stem goes: into material for a question with parts, into question for the
  // rest.
  const isMaterial = question.children.length > 0;
  // The parts of a material question are answered one by one; the whole has no answer of its own.
  const given = practice?.answers.get(question.id);
  // The student's own vote is added to a steady base: question 95 with rating 1 shows 95 % 90 + 1
  // = 6 likes and 95 % 7 = 4 dislikes.
  const rating = record.aiRatings.get(question.id);
  return {
    id: question.id,
    type: question.type,
    question: isMaterial ? "" : question.stem,
    material: isMaterial ? question.stem : "",
    question_voice: question.voice,
    options: question.options,
    answer: question.answer,
    analyze: mayRead ? question.analysis : "",
    analyze_power: flag(mayRead),
    power,
    material_id: isMaterial ? question.id : question.parentId,
    ...(isMaterial && {
      children: question.children.map((child) =>
        questionDetailOf(call, child, practice),
      ),
    }),
    user_answer: given ? { answer: given.answer } : null,
    is_collect: flag(record.collected.has(question.id)),
    is_prvent_forget: flag(record.preventForget.has(question.id)),
    ...siteFigures(question.id),
    ai_like_num: (question.id % 90) + flag(rating === 1),
    ai_dislike_num: (question.id % 7) + flag(rating === 2),
    ai_user_like_log: rating ?? 0,
  };
}

/**
 * An unknown id throws here, so correctCount and resultOf fail as a whole, while scoreOf just
 * gives no points for it. is_correct is 0 for unanswered questions too; answer_arr tells the two
 * apart.
 */
function answerRow(practice: Practice, id: number): AnswerRow {
  const question = findQuestion(id);
  if (!question) throw new Error(`No question ${id}`);
  return {
    qmain: {
      type: question.type,
      material_id: question.children.length ? question.id : 0,
    },
    answer_arr: answerIn(practice, question),
    is_correct: flag(verdictOf(practice, question)),
  };
}

/**
 * A type guard: resultOf relies on it to pair each practice type with the right shape of detail.
 */
function isPaper(type: Practice["type"]): type is PaperPracticeType {
  return type === "exam" || type === "practice";
}

/**
 * Gives 0 for an empty whole instead of NaN; 2 of 3 gives 67.
 */
export function percent(part: number, whole: number): number {
  return whole ? Math.round((part / whole) * 100) : 0;
}

/** Points by question: those of the paper, or equal shares of 100. */
export function scoreOf(practice: Practice): { score: number; total: number } {
  // Without sections, three questions are worth 33.33 points each.
  const slots =
    practice.sections?.flatMap(({ children }) => children) ??
    practice.questionIds.map((question_id) => ({
      question_id,
      score: 100 / practice.questionIds.length,
    }));
  let score = 0;
  let total = 0;
  for (const slot of slots) {
    total += slot.score;
    const question = findQuestion(slot.question_id);
    // A material question earns its points only when all its parts are right; there are no partial
    // points.
    if (question && verdictOf(practice, question)) score += slot.score;
  }
  // Rounds to one decimal, and only after adding up, so that shares don't lose points: two of
  // three right give 66.7 of 100, not 66.6.
  const tidy = (points: number) => Math.round(points * 10) / 10;
  return { score: tidy(score), total: tidy(total) };
}

export function correctCount(practice: Practice): number {
  return practice.questionIds.filter((id) => answerRow(practice, id).is_correct)
    .length;
}

/**
 * Works for open practices as well as submitted ones; sub_time is then empty and status is 1.
 * Assessments are refused, which also takes "assess" out of the type for the code below.
 */
export function resultOf(practice: Practice): PracticeResult {
  const { type, questionIds } = practice;
  if (type === "assess") throw new Error("Assessments have their own report");
  const correct = correctCount(practice);
  const { score, total } = scoreOf(practice);
  const siteRates = questionIds.map((id) => siteFigures(id).right_rate);
  const exam = examProducts.find(({ id }) => id === practice.targetId);
  // Such an exam reports a score of -1 and, once submitted, status 2 instead of 3.
  const isMarkedLater = type === "professional" && exam?.isMarkedLater === true;
  const figures = {
    id: practice.id,
    practice_title: practice.title,
    lib_id: practice.bankId,
    target_id: practice.targetId,
    day: practice.day,
    question_ids: questionIds,
    is_ai_btn: 1 as const,
    sub_time: practice.submittedAt ? timeText(practice.submittedAt) : "",
    total_question: questionIds.length,
    correct_num: correct,
    correct_rate: percent(correct, questionIds.length),
    correct_rate_all: Math.round(
      siteRates.reduce((sum, rate) => sum + rate, 0) / (siteRates.length || 1),
    ),
    score: isMarkedLater ? -1 : score,
    total_score: total,
    extra: isMarkedLater ? "老师阅卷中" : "",
    exam_time: durationText(practice.seconds),
    status: practice.submittedAt
      ? isMarkedLater
        ? (2 as const)
        : (3 as const)
      : (1 as const),
    exam: exam && { score_show: exam.scoreShow, topic_show: exam.topicShow },
  };
  // A flat list, one row for each question; papers group their rows by section below.
  if (!isPaper(type)) {
    return {
      ...figures,
      practice_type: type,
      detail: questionIds.map((id) => answerRow(practice, id)),
    };
  }
  return {
    ...figures,
    practice_type: type,
    detail: (practice.sections ?? []).map(({ name, children }) => ({
      name,
      children: children.map(({ question_id, index }) => ({
        id: question_id,
        detail: { ...answerRow(practice, question_id), index },
      })),
    })),
  };
}

/**
 * With no practice to resume it still returns the full shape, with practice_id 0. Status here is
 * only 0 or 1 for submitted, unlike the three values in resultOf.
 */
export function resumeOf(
  practice: Practice | undefined,
): PracticeResume | PracticeResume<PaperSection[]> {
  if (!practice) {
    return {
      practice_id: 0,
      status: 0,
      target_id: 0,
      name: "",
      is_ai_btn: 0,
      question_ids: [],
      detail: [],
      last_question_id: 0,
      answer_time: 0,
    };
  }
  // The rows follow the order of the Map: a changed answer keeps its place, while one taken back
  // and given again moves to the end.
  const resume = {
    practice_id: practice.id,
    status: flag(practice.submittedAt),
    target_id: practice.targetId,
    name: practice.title,
    is_ai_btn: 1 as const,
    // As they were sent: the parts of a material question one by one, and nothing for the whole.
    detail: [...practice.answers].map(([question_id, { answer, isRight }]) => ({
      question_id,
      answer_arr: answer,
      is_correct: flag(isRight),
    })),
    last_question_id: practice.lastQuestionId,
    answer_time: Math.floor(practice.seconds),
  };
  // For papers question_ids carries whole sections, with scores and indexes, instead of plain ids.
  return practice.sections
    ? { ...resume, question_ids: practice.sections }
    : { ...resume, question_ids: practice.questionIds };
}

/** Whose questions a list is about: the practices' own right answers, newest last. */
export function answersOfBank(record: StudyRecord, bankId: number) {
  // Returning an empty array lets flatMap drop answers from other banks and unknown questions. A
  // question answered in two practices counts twice.
  return record.practices.flatMap((practice) =>
    [...practice.answers].flatMap(([id, { isRight, at }]) =>
      findQuestion(id)?.bankId === bankId ? { isRight, at } : [],
    ),
  );
}
