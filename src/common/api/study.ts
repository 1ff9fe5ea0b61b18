import {
  endpoint,
  publicEndpoint,
  type LooseBody,
  type LooseReply,
} from "./endpoint";

export interface StudyStatistics {
  /** Days, questions, minutes. */
  day: number;
  total_count: number;
  total_time: number;
  /** 1: the school rewards signing in every day. */
  open_sign_task: number;
  is_sign: number;
  saving_card_id: number;
  /** 1 while the points centre is open. */
  integral_center: number;
}

export const studyGetStudyStatistics = endpoint<unknown, StudyStatistics>(
  "/study/getStudyStatistics",
);
export const studyLog = endpoint<LooseBody, LooseReply>("/study/log");
export const studySource = publicEndpoint<LooseBody, LooseReply>(
  "/study/source",
);
export const studyLastProcess = endpoint<LooseBody, LooseReply>(
  "/study/lastProcess",
);
