import {
  endpoint,
  publicEndpoint,
  type LooseBody,
  type LooseReply,
} from "./endpoint";

export const studyGetStudyStatistics = endpoint<LooseBody, LooseReply>(
  "/study/getStudyStatistics",
);
export const studyLog = endpoint<LooseBody, LooseReply>("/study/log");
export const studySource = publicEndpoint<LooseBody, LooseReply>(
  "/study/source",
);
export const studyLastProcess = endpoint<LooseBody, LooseReply>(
  "/study/lastProcess",
);
