import { endpoint, type LooseBody, type LooseReply } from "./endpoint";

export const knowStoreMessageDetail = endpoint<LooseBody, LooseReply>(
  "/KnowStoreMessage/detail",
);
export const knowStoreMessageList = endpoint<LooseBody, LooseReply>(
  "/KnowStoreMessage/list",
);
