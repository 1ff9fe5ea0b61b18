import {
  endpoint,
  publicEndpoint,
  type Id,
  type LooseBody,
  type LooseReply,
} from "./endpoint";

/** One day's task of a clock-in camp. */
export interface ClockTask {
  id: number;
  index: string;
  title: string;
  date: string;
  /** 1 homework, 2 questions, 3 exam. */
  way: 1 | 2 | 3;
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
  my?: { practice_id: number; status: number; score: number } | null;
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

export const clockAll = endpoint<LooseBody, LooseReply>("/Clock/all");
export const clockGetCourseService = publicEndpoint<LooseBody, LooseReply>(
  "/Clock/getCourseService",
);
export const clockGetExamLog = publicEndpoint<LooseBody, LooseReply>(
  "/Clock/getExamLog",
);
/** Clocks in for a task. The reply is the address of the day's poster, empty when there is none. */
export const clockHomeWorkSubmit = endpoint<
  { content_id: Id; content?: string; file_url?: string },
  string | null
>("/Clock/homeWorkSubmit");
export const clockInfo = publicEndpoint<
  { product_id: Id; date?: string },
  ClockDayPlan
>("/Clock/info");
export const clockSignList = endpoint<LooseBody, LooseReply>("/Clock/signList");
export const clockCheckUndo = endpoint<LooseBody, LooseReply>(
  "/Clock/checkUndo",
);
export const clockSignInfo = endpoint<LooseBody, LooseReply>("/Clock/signInfo");
export const clockWorkInfo = endpoint<LooseBody, LooseReply>(
  "/Clock/workInfo",
  { loadingTime: 2000 },
);
