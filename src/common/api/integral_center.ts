import {
  endpoint,
  publicEndpoint,
  type LooseBody,
  type LooseReply,
} from "./endpoint";

export const integralCenterSetShareLog = publicEndpoint<LooseBody, LooseReply>(
  "/IntegralCenter/setShareLog",
);
export const integralCenterIndex = endpoint<LooseBody, LooseReply>(
  "/IntegralCenter/index",
);
export const integralCenterReceive = endpoint<LooseBody, LooseReply>(
  "/IntegralCenter/receive",
);
export const integralCenterSign = endpoint<LooseBody, LooseReply>(
  "/IntegralCenter/sign",
);
export const integralCenterSignNotice = endpoint<LooseBody, LooseReply>(
  "/IntegralCenter/signNotice",
);
