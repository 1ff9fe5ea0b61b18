import { endpoint, publicEndpoint, type Id, type PageQuery } from "./endpoint";
import type { PaymentTicket, PayType } from "./order_types";
import type { PublicUser } from "./question_types";
import { listOf, recordOf, tidied, withUser } from "./tidy";

/** A topic's own page. Lists show topics as product cards. */
export interface QaTopic {
  name: string;
  face: string;
  qa_count: number;
  /** Paid looks at its answers. */
  watch_count: number;
  cate_name: string[];
  /** HTML. */
  content: string;
}

export interface QaAnswerer {
  id: number;
  name: string;
  avatar: string;
  job_title: string;
  /** 1 when it is the signed-in user. */
  is_myself: number;
}

export interface QaAnswererRow extends QaAnswerer {
  intro: string;
  qa_count: number;
}

export interface QaAnswererProfile extends QaAnswererRow {
  watch_count: number;
  /** Of one question; 0 is free. */
  price: number;
  /** The topic. */
  product_id: number;
}

/** 1 text with pictures, 2 voice. */
export type QaReplyWay = 1 | 2;

/** The newest version of an answer. */
export interface QaReply {
  /** 0 while there is none. */
  reply_way: QaReplyWay | 0;
  reply_text: string;
  reply_imgs?: string[];
  /** Empty when there is none. */
  reply_audio: string;
}

export interface QaReplyVersion extends QaReply {
  create_time: string;
  answerer: Pick<QaAnswerer, "avatar" | "name" | "job_title">;
}

/** 0 waits for its answer, 1 answered. */
export type QaAnswerStatus = 0 | 1;

/** 0 unpaid, 1 paid, 2 refunded because nobody answered in time. */
export type QaPayStatus = 0 | 1 | 2;

export interface QaQuestion extends QaReply {
  id: number;
  user: PublicUser;
  show_time: string;
  create_time: string;
  qa_count: number;
  /** `attr_id` is what a paid look at the answer buys, for `watch_sale_price`. */
  product: {
    cate_name: string[];
    tags: string[];
    attr_id: number;
    watch_sale_price: number;
  };
  product_id: number;
  template_one: Id;
  ask_info: string;
  ask_imgs?: string[];
  is_anonymous: number;
  /** 1: others may pay to see the answer. */
  is_show: number;
  answerer: QaAnswerer;
  status: QaAnswerStatus;
  pay_status: QaPayStatus;
  /** 0 while the one edit is still open. */
  update_count: number;
  can_reply: number;
  /** Seconds left to answer. */
  answer_end_time_diff: number;
  /** Empty before the first answer. */
  reply_time: string;
  reply_time_str: string;
  /** 0: the viewer must pay to see the answer. */
  view_power: number;
  watch_str: string;
}

export interface QaUserInfo {
  /** 1 for an answerer. */
  role: number;
  info: { avatar: string; name: string };
  tip_count: number;
  ask_count: number;
  watch_count: number;
}

interface QuestionForm {
  ask_info: string;
  is_anonymous: number;
  is_show: number;
  /** Joined by ",". */
  ask_imgs: string;
}

interface PaidQuestionForm extends QuestionForm {
  product_id: number;
  pay_type: PayType;
  paymethod: PayType;
  isgzh: 0;
}

/** A question outlives its topic, which sells no answers any more, and whoever took part. */
const withTopic = (question: QaQuestion): QaQuestion => ({
  ...withUser(question),
  product: recordOf(question.product) ?? {
    cate_name: ["话题已删除"],
    tags: ["话题已删除"],
    attr_id: 0,
    watch_sale_price: 0,
  },
  answerer: recordOf(question.answerer) ?? {
    id: 0,
    name: "答主已删除",
    avatar: "",
    job_title: "",
    is_myself: 0,
  },
});

export const paidQaAnswerer = publicEndpoint<
  { answerer_id: Id },
  QaAnswererProfile
>("/PaidQa/answerer");
export const paidQaAnswererlist = publicEndpoint<
  PageQuery & { product_id: Id },
  QaAnswererRow[]
>("/PaidQa/answererlist");
export const paidQaDetail = tidied(
  publicEndpoint<{ ask_id: Id }, QaQuestion>("/PaidQa/detail"),
  withTopic,
);
/** As its asker and its answerer see it, who may change it. */
export const paidQaOwnDetail = tidied(
  endpoint<{ ask_id: Id }, QaQuestion>("/PaidQa/detail"),
  withTopic,
);
/** 1 asked by the student, 2 whose answers the student has paid to see, 3 asked of the student. */
export const paidQaMyAskReply = tidied(
  endpoint<PageQuery & { type: 1 | 2 | 3 }, QaQuestion[]>("/PaidQa/myAskReply"),
  (questions) => listOf(questions).map(withTopic),
);
/** Of a category, a topic or an answerer. */
export const paidQaQalist = tidied(
  publicEndpoint<
    PageQuery & { sub_cat?: Id; product_id?: Id; answerer_id?: Id },
    QaQuestion[]
  >("/PaidQa/qalist"),
  (questions) => listOf(questions).map(withTopic),
);
export const paidQaReply = endpoint<
  {
    ask_id: Id;
    reply_way: QaReplyWay;
    reply_text: string;
    /** Joined by ",". */
    reply_imgs: string;
    reply_audio: string;
    /** Sent only to close the answer to others. */
    is_show?: 0;
  },
  unknown
>("/PaidQa/reply");
/** The newest version first. */
export const paidQaReplyLog = publicEndpoint<{ ask_id: Id }, QaReplyVersion[]>(
  "/PaidQa/replyLog",
);
export const paidQaUserInfo = endpoint<unknown, QaUserInfo>("/PaidQa/userInfo");
/** The ticket's `order_id` is the question's id, here and in `paidQaRePay`. */
export const paidQaAdd = endpoint<
  PaidQuestionForm & { answerer_id: number },
  PaymentTicket
>("/PaidQa/add");
export const paidQaAddAnswerer = endpoint<
  {
    product_id: Id;
    name: string;
    mobile: string;
    code: string;
    job_title: string;
    intro: string;
    avatar: string;
  },
  unknown
>("/PaidQa/addAnswerer");
export const paidQaEdit = endpoint<QuestionForm & { ask_id: Id }, unknown>(
  "/PaidQa/edit",
);
export const paidQaProduct = publicEndpoint<{ product_id: Id }, QaTopic>(
  "/PaidQa/product",
);
export const paidQaRePay = endpoint<
  PaidQuestionForm & { ask_id: Id },
  PaymentTicket
>("/PaidQa/rePay");
