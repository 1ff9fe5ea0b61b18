import {
  endpoint,
  publicEndpoint,
  type LooseBody,
  type LooseReply,
} from "./endpoint";

export const articleCategory = publicEndpoint<LooseBody, LooseReply>(
  "/article/category",
);
export const articleCommentLike = endpoint<LooseBody, LooseReply>(
  "/article/commentLike",
);
export const articleList = publicEndpoint<LooseBody, LooseReply>(
  "/article/list",
);
export const articleRecommend = publicEndpoint<LooseBody, LooseReply>(
  "/article/recommend",
);
export const articleComment = endpoint<LooseBody, LooseReply>(
  "/article/comment",
);
export const articleCreateOrder = endpoint<LooseBody, LooseReply>(
  "/article/createOrder",
);
export const articleDetail = publicEndpoint<LooseBody, LooseReply>(
  "/article/detail",
);
export const articleGetComments = publicEndpoint<LooseBody, LooseReply>(
  "/article/getComments",
);
