import { endpoint, type Id, type LooseBody, type LooseReply } from "./endpoint";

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

export const examGetExamLog = endpoint<LooseBody, LooseReply>(
  "/Exam/getExamLog",
);
export const examInfo = endpoint<
  { product_id: Id; link_product_id?: Id },
  ExamInfo
>("/Exam/info");
