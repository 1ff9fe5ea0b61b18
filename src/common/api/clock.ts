import {
  endpoint,
  publicEndpoint,
  type LooseBody,
  type LooseReply,
} from "./endpoint";

export const clockAll = endpoint<LooseBody, LooseReply>("/Clock/all");
export const clockGetCourseService = publicEndpoint<LooseBody, LooseReply>(
  "/Clock/getCourseService",
);
export const clockGetExamLog = publicEndpoint<LooseBody, LooseReply>(
  "/Clock/getExamLog",
);
export const clockHomeWorkSubmit = endpoint<LooseBody, LooseReply>(
  "/Clock/homeWorkSubmit",
);
export const clockInfo = publicEndpoint<LooseBody, LooseReply>("/Clock/info");
export const clockSignList = endpoint<LooseBody, LooseReply>("/Clock/signList");
export const clockCheckUndo = endpoint<LooseBody, LooseReply>(
  "/Clock/checkUndo",
);
export const clockSignInfo = endpoint<LooseBody, LooseReply>("/Clock/signInfo");
export const clockWorkInfo = endpoint<LooseBody, LooseReply>(
  "/Clock/workInfo",
  { loadingTime: 2000 },
);
