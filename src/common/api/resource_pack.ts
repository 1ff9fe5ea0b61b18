import {
  endpoint,
  publicEndpoint,
  type LooseBody,
  type LooseReply,
} from "./endpoint";

export const resourcePackDetail = publicEndpoint<LooseBody, LooseReply>(
  "/ResourcePack/detail",
);
export const resourcePackLog = endpoint<LooseBody, LooseReply>(
  "/ResourcePack/log",
);
export const resourcePackSource = publicEndpoint<LooseBody, LooseReply>(
  "/ResourcePack/source",
);
export const resourcePackSourceDetail = publicEndpoint<LooseBody, LooseReply>(
  "/ResourcePack/sourceDetail",
);
