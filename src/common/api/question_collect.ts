/*
 * Declares the calls that read what a user has collected in a bank: the tree of chapters, tidied
 * on arrival, and the questions themselves.
 */
import { endpoint, type Endpoint, type Id, type PagedList } from "./endpoint";
import type {
  BankAccess,
  CollectChapterNode,
  CollectedQuestion,
} from "./question_types";
import { tidied, withRows } from "./tidy";

export const questionCollectChapters = tidied(
  endpoint<
    { product_id: Id; pid?: Id; version: 4; page: number },
    { power: BankAccess; list: PagedList<CollectChapterNode> }
  >("/QuestionCollect/chapters"),
  (reply) => ({ ...reply, list: withRows(reply.list) }),
);

/**
 * Giving `chapter_id` makes `limit` compulsory; `chapter_id?: undefined` in the other form keeps
 * the two apart, so the body alone settles the reply's type.
 */
type CollectedBody = { product_id: Id; page: number };
/** A bank's collected questions, or the bare ids of those of one chapter. */
export const questionCollectMy: Endpoint<
  CollectedBody & { chapter_id: Id; limit: number },
  number[]
> &
  Endpoint<
    CollectedBody & { chapter_id?: undefined },
    PagedList<CollectedQuestion>
  > = endpoint<CollectedBody & { chapter_id?: Id; limit?: number }, never>(
  "/QuestionCollect/my",
);
