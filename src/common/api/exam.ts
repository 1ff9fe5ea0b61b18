import { endpoint, type LooseBody, type LooseReply } from "./endpoint";

export const examGetExamLog = endpoint<LooseBody, LooseReply>(
  "/Exam/getExamLog",
);
export const examInfo = endpoint<LooseBody, LooseReply>("/Exam/info");
