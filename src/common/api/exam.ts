import { endpoint, type Id, type PageQuery } from "./endpoint";
import type { PublicUser } from "./question_types";
import { listOf, tidied } from "./tidy";

export interface ExamInfo {
  name: string;
  question_ids: number[];
  info: {
    /** Minutes; 0 for no limit. */
    answer_time: number;
    open_watermark: number;
    watermark_text: string;
  };
}

/** An exam handed in. */
export interface ExamLogEntry {
  /** The practice's, by which its report is opened. */
  id: number;
  sub_time: string;
  /** The time used. */
  show_time: string;
  /** -1 while it waits to be marked; `extra` says so. */
  score: number;
  extra: string;
  correct_rate: string;
  like: number;
  is_like: number;
  /** Null once the account has been deleted. */
  user: PublicUser | null;
}

/** Everybody's, or with `is_my` 1 the student's own. */
export const examGetExamLog = endpoint<
  PageQuery & { product_id: Id; is_my: 0 | 1 },
  ExamLogEntry[]
>("/Exam/getExamLog");
export const examInfo = tidied(
  endpoint<{ product_id: Id; link_product_id?: Id }, ExamInfo>("/Exam/info"),
  (exam) => ({ ...exam, question_ids: listOf(exam.question_ids) }),
);
