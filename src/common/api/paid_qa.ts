import {
  endpoint,
  publicEndpoint,
  type LooseBody,
  type LooseReply,
} from "./endpoint";

export const paidQaAnswerer = publicEndpoint<LooseBody, LooseReply>(
  "/PaidQa/answerer",
);
export const paidQaAnswererlist = publicEndpoint<LooseBody, LooseReply>(
  "/PaidQa/answererlist",
);
export const paidQaDetail = publicEndpoint<LooseBody, LooseReply>(
  "/PaidQa/detail",
);
export const paidQaMyAskReply = endpoint<LooseBody, LooseReply>(
  "/PaidQa/myAskReply",
);
export const paidQaQalist = publicEndpoint<LooseBody, LooseReply>(
  "/PaidQa/qalist",
);
export const paidQaReply = endpoint<LooseBody, LooseReply>("/PaidQa/reply");
export const paidQaReplyLog = publicEndpoint<LooseBody, LooseReply>(
  "/PaidQa/replyLog",
);
export const paidQaUserInfo = endpoint<LooseBody, LooseReply>(
  "/PaidQa/userInfo",
);
export const paidQaAdd = endpoint<LooseBody, LooseReply>("/PaidQa/add");
export const paidQaAddAnswerer = endpoint<LooseBody, LooseReply>(
  "/PaidQa/addAnswerer",
);
export const paidQaEdit = endpoint<LooseBody, LooseReply>("/PaidQa/edit");
export const paidQaProduct = publicEndpoint<LooseBody, LooseReply>(
  "/PaidQa/product",
);
export const paidQaRePay = endpoint<LooseBody, LooseReply>("/PaidQa/rePay");
