import {
  endpoint,
  publicEndpoint,
  type LooseBody,
  type LooseReply,
} from "./endpoint";

export const assessAnalysisLog = endpoint<LooseBody, LooseReply>(
  "/AssessAnalysis/log",
);
export const assessAnalysisShareReportPoster = endpoint<LooseBody, LooseReply>(
  "/AssessAnalysis/shareReportPoster",
);
export const assessAnalysisViewResult = publicEndpoint<LooseBody, LooseReply>(
  "/AssessAnalysis/viewResult",
);
export const assessAnalysisInfo = endpoint<LooseBody, LooseReply>(
  "/AssessAnalysis/info",
);
export const assessAnalysisSharePoster = publicEndpoint<LooseBody, LooseReply>(
  "/AssessAnalysis/sharePoster",
);
