import { endpoint, type LooseBody, type LooseReply } from "./endpoint";

export const questionStatisticDetailStatistic = endpoint<LooseBody, LooseReply>(
  "/QuestionStatistic/detailStatistic",
);
export const questionStatisticIndex = endpoint<LooseBody, LooseReply>(
  "/QuestionStatistic/index",
);
