import { publicEndpoint, type LooseBody, type LooseReply } from "./endpoint";

export const commentList = publicEndpoint<LooseBody, LooseReply>(
  "/comment/list",
);
