/*
 * Opens an exam to those who may take it and lists the results of those who have. Real attempts
 * and made-up ones of classmates are brought into one shape, sorted together and paged, and likes
 * are added last, for the caller who asks.
 */
import type { ExamInfo, ExamLogEntry } from "../../src/common/api/exam";
import { likesOf } from "../catalogue/articles";
import { owns } from "../catalogue/owned";
import { findProduct, tasksOf } from "../catalogue/products";
import { classmates, publicUser } from "../classmates";
import { daysFromNow, durationText, timeText } from "../dates";
import { defineHandlers } from "../handlers";
import { finishedExams } from "../question_bank/attempts";
import { randomFrom } from "../random";
import { examProducts, type ExamProduct } from "../question_bank/papers";
import { resultOf } from "../question_bank/wire";
import {
  numberOf,
  pageOf,
  Refusal,
  requiredNumber,
  signedIn,
  type Call,
  type SampleUser,
  type UserCall,
} from "../school";

function examOf({ body }: Call): ExamProduct {
  const id = requiredNumber(body, "product_id");
  const exam = examProducts.find((each) => each.id === id);
  if (!exam) throw new Refusal("考试不存在");
  return exam;
}

/** Whoever has a product that brings the exam along may take it. Clock-in camps set exams that cost nothing. */
function requireExam(call: UserCall, { id }: ExamProduct): void {
  // Three ways in: the exam is free, the student has it, or they have the linked product and the
  // exam is among its tasks. The task list is checked first, so owning an unrelated product and
  // naming it as the link doesn't help.
  const product = findProduct(id);
  const linked = numberOf(call.body, "link_product_id");
  const comesAlong =
    tasksOf(linked).includes(id) && owns(call, findProduct(linked));
  if (product.card.sale_price > 0 && !owns(call, product) && !comesAlong)
    throw new Refusal("请先购买该考试");
}

/** `articleCommentLike` knows records of exams by this number. */
const examRecords = 3;

interface Logged {
  at: number;
  /** How many like it besides those who use the app. */
  fans: number;
  /**
   * Likes are left out here because they depend on who is looking; the handler adds them.
   */
  entry: Omit<ExamLogEntry, "like" | "is_like">;
}

function logOf(call: Call, { id }: ExamProduct, student: SampleUser): Logged[] {
  // Swaps in the student whose attempts are wanted, so the same code serves the caller's own log
  // and everyone's.
  return finishedExams({ ...call, user: student }, id).map((practice) => {
    const { sub_time, exam_time, score, extra, correct_rate } =
      resultOf(practice);
    return {
      at: practice.submittedAt,
      fans: 0,
      entry: {
        id: practice.id,
        sub_time,
        show_time: exam_time,
        score,
        extra,
        correct_rate: `${correct_rate}%`,
        user: publicUser({ ...call, user: student }),
      },
    };
  });
}

/** Those who took it before: the same ones every time. */
function logOfClassmates({ id, questionIds }: ExamProduct): Logged[] {
  const random = randomFrom(id);
  // Eight in a row at most, starting at a place that depends on the exam: 1003 % 7 = 2, so
  // classmates 2 to 9.
  return classmates.slice(id % 7, (id % 7) + 8).map(({ user }, i) => {
    // Between 55% and 100% right: with 20 questions, 11 to 20. The rate comes from the rounded
    // count, so it fits a whole number of answers.
    const right = Math.round(questionIds.length * (0.55 + random() * 0.45));
    const rate = Math.round((right / questionIds.length) * 100);
    // Two days ago, then five, eight and so on, shifted by up to about five and a half hours so
    // the times differ. The draws share one sequence, so adding or moving one changes the values
    // after it.
    const at = daysFromNow(-2 - i * 3) + random() * 20_000_000;
    return {
      at,
      fans: i % 3 === 2 ? 0 : Math.floor(random() * 20),
      entry: {
        id: id * 100 + i,
        sub_time: timeText(at),
        show_time: durationText(600 + random() * 1800),
        score: rate,
        extra: "",
        correct_rate: `${rate}%`,
        user,
      },
    };
  });
}

export const handlers = defineHandlers({
  "/Exam/info": signedIn((call): ExamInfo => {
    const exam = examOf(call);
    requireExam(call, exam);
    return {
      name: exam.name,
      question_ids: exam.questionIds,
      info: {
        answer_time: exam.minutes,
        open_watermark: 0,
        watermark_text: "",
      },
    };
  }),

  "/Exam/getExamLog": signedIn((call) => {
    const exam = examOf(call);
    const isMine = numberOf(call.body, "is_my") === 1;
    const entries = isMine
      ? logOf(call, exam, call.user)
      : [
          ...call.school.users.flatMap((user) => logOf(call, exam, user)),
          ...logOfClassmates(exam),
        ];
    // The parts are joined student by student, so they have to be sorted before a page is cut.
    entries.sort((a, b) => b.at - a.at);
    // Likes are looked up for the entries of this page alone, with `fans` as the base number.
    return pageOf(entries, call.body).map(({ fans, entry }) => ({
      ...entry,
      ...likesOf(call, examRecords, entry.id, fans),
    }));
  }),
});
