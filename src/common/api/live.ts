import {
  endpoint,
  publicEndpoint,
  type LooseBody,
  type LooseReply,
} from "./endpoint";

export const liveGetBjyToken = endpoint<LooseBody, LooseReply>(
  "/live/getBjyToken",
);
export const liveGetLiveUser = endpoint<LooseBody, LooseReply>(
  "/live/getLiveUser",
  { loadingTime: 2000 },
);
export const liveGetMonthCalendar = publicEndpoint<LooseBody, LooseReply>(
  "/live/getMonthCalendar",
);
export const liveGetSign = endpoint<LooseBody, LooseReply>("/live/getSign");
export const liveRecentLiveList = publicEndpoint<LooseBody, LooseReply>(
  "/live/recentLiveList",
);
export const liveClassLiveList = endpoint<LooseBody, LooseReply>(
  "/live/classLiveList",
);
export const liveList = endpoint<LooseBody, LooseReply>("/live/list");
