/** Learning is open to everybody; practice and tests come with the book. */
import { owns } from "../catalogue/owned";
import { isMember } from "../memberships";
import { Refusal, type UserCall } from "../school";
import type { WordBook } from "./books";

/** 1 open, 2 for members, 0 to be bought. */
export function bookPower(call: UserCall, { product }: WordBook): number {
  if (owns(call, product)) return 1;
  if (!product.card.is_user_free) return 0;
  return isMember(call) ? 1 : 2;
}

export function requireBook(call: UserCall, book: WordBook): void {
  const power = bookPower(call, book);
  if (power === 0) throw new Refusal("请先购买该单词本");
  if (power === 2) throw new Refusal("请先开通会员", 115);
}
