import { endpoint, publicEndpoint, type Id, type PageQuery } from "./endpoint";
import type { PublicUser } from "./question_types";
import type { ResponseEnvelope } from "./request";
import { listOf, recordOf, tidied } from "./tidy";

/** 1 homework, 2 questions, 3 exam. */
export type ClockTaskWay = 1 | 2 | 3;

export interface ClockAttempt {
  practice_id: number;
  status: number;
  score: number;
}

/** One day's task of a clock-in camp. */
export interface ClockTask {
  id: number;
  index: string;
  title: string;
  date: string;
  way: ClockTaskWay;
  way_str: string;
  question_count: number;
  extra: string;
  /** Joined by ",". */
  question_ids: string;
  exam_id: number;
  exam?: { score: number; q_number: number; answer_time: number } | null;
  /** The pass mark of an exam. */
  score: number;
  /** 3: the next day's task opens only after a passed exam. */
  mode: number;
  is_unlock: 0 | 1;
  unlock_msg: string;
  taks_done: 0 | 1;
  my?: ClockAttempt | null;
  is_repaire: 0 | 1;
  repaire_count: number;
}

export interface ClockDayPlan {
  /** Null on a day without a task. */
  task: ClockTask | null;
  is_unlock: 0 | 1;
  success: 0 | 1;
  tips: string;
  info: {
    product: { name: string };
    open_watermark?: number;
    watermark_text?: string;
  };
}

/** One student's clock-in. */
export interface ClockLogEntry {
  id: number;
  /** Null once the account has been deleted. */
  user: PublicUser | null;
  sub_time: string;
  like: number;
  is_like: number;
  clockcontent: Pick<ClockTask, "title" | "way">;
  /** Homework. */
  content?: string;
  file_url?: string[];
  /** Questions and exams. */
  practice?: {
    show_time: string;
    q_number: number;
    score: number;
    correct_number: number;
    /** "80%". */
    correct_rate: string;
  } | null;
}

/** A piece of homework as it is set; that of training camps builds on it. */
export interface ClockHomeworkTask<
  Answer extends ClockHomeworkAnswer = ClockHomeworkAnswer,
> {
  work_content: string;
  img_urls: string[];
  video?: { url: string } | null;
  audio?: {
    url: string;
    original_name: string;
    last_time?: number;
    total_process?: number;
  } | null;
  /** What the student has handed in. */
  my?: Answer | null;
}

export interface ClockHomeworkAnswer {
  /** 1 waits for the teacher. */
  status: number;
  score: number;
  remark: string;
  content: string;
  file_url: string[];
}

export const clockAll = endpoint<PageQuery & { product_id: Id }, ClockTask[]>(
  "/Clock/all",
);
/** The study group's code; empty when there is no group. */
export const clockGetCourseService = publicEndpoint<
  { product_id: Id },
  { qrcode: string }
>("/Clock/getCourseService");
/** Everybody's clock-ins, or with `is_my` 1 the student's own. */
export const clockGetExamLog = tidied(
  publicEndpoint<PageQuery & { product_id: Id; is_my: 0 | 1 }, ClockLogEntry[]>(
    "/Clock/getExamLog",
  ),
  (entries) =>
    listOf(entries).map((entry) => ({
      ...entry,
      // What was done stays, and tells which way it was.
      clockcontent: recordOf(entry.clockcontent) ?? {
        title: "任务已删除",
        way: recordOf(entry.practice) ? 2 : 1,
      },
    })),
);
const clockIn = endpoint<
  { content_id: Id; content?: string; file_url?: string },
  ResponseEnvelope
>("/Clock/homeWorkSubmit", { rawResponse: true });
/**
 * Clocks in for a task, and gives the address of the day's poster, empty when there is none. The server may say so by
 * `false`, which is no refusal.
 */
export const clockHomeWorkSubmit = async (
  body: Parameters<typeof clockIn>[0],
): Promise<string | false> => {
  const reply = await clockIn(body);
  if (!reply) return false;
  return typeof reply.data === "string" ? reply.data : "";
};
export const clockInfo = publicEndpoint<
  { product_id: Id; date?: string },
  ClockDayPlan
>("/Clock/info");
/** The posters of the student's days. */
export const clockSignList = endpoint<
  PageQuery & { product_id: Id },
  { cert_url: string }[]
>("/Clock/signList");
/** How many days the student has missed. */
export const clockCheckUndo = endpoint<{ product_id: Id }, number>(
  "/Clock/checkUndo",
);
export const clockSignInfo = endpoint<{ product_id: Id }, { str: string }>(
  "/Clock/signInfo",
);
export const clockWorkInfo = endpoint<{ content_id: Id }, ClockHomeworkTask>(
  "/Clock/workInfo",
  { loadingTime: 2000 },
);
