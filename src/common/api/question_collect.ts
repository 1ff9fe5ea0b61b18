import { endpoint, type LooseBody, type LooseReply } from "./endpoint";

export const questionCollectChapters = endpoint<LooseBody, LooseReply>(
  "/QuestionCollect/chapters",
);
export const questionCollectMy = endpoint<LooseBody, LooseReply>(
  "/QuestionCollect/my",
);
