/** Servers write what isn't there in many ways: `null` for a list, `[]` or `{}` for a record. Pages know only one. */
import { hasRecord } from "@/common/utils/has_record";
import type { GiftCoupon } from "./coupon";
import type { Endpoint, Id } from "./endpoint";
import type { PublicUser } from "./question_types";

/** A reply that is empty as a whole stays as it came: the page has words for that. */
export function tidied<B, R extends object>(
  ask: Endpoint<B, R>,
  tidy: (reply: R) => NoInfer<R>,
): Endpoint<B, R> {
  return async (body) => {
    const reply = await ask(body);
    return reply && hasRecord(reply) ? tidy(reply) : reply;
  };
}

export const listOf = <T>(list: T[] | null | undefined): T[] =>
  Object.values(list || []);

/** What the school has deleted leaves gaps. */
export const withoutGaps = <T>(list: T[] | null | undefined): T[] =>
  listOf(list).filter(Boolean);

export const withRows = <T extends { data: unknown[] }>(page: T): T => ({
  ...page,
  data: listOf(page?.data),
});

export const recordOf = <T extends object>(record?: T | null): T | null =>
  record && hasRecord(record) ? record : null;

/** Stands in for a product that the school has deleted. Without a type it leads to no page. */
const deletedProduct = { id: 0, product_type: 0, name: "商品已删除" };
export const isDeleted = ({ id }: { id?: Id }): boolean => id === 0;

/** Rows outlive the products that they are about. */
export const withProduct = <T extends { product: object }>(row: T): T =>
  hasRecord(row.product) ? row : { ...row, product: deletedProduct };

/** What a product consists of or brings along ends with its own product. */
export const liveParts = <T extends { product: object }>(
  parts: T[] | null | undefined,
): T[] => listOf(parts).filter(({ product }) => hasRecord(product));

/** Without those who have left the school. */
export const withCurrentStaff = <T extends { assistant: object[] }>(
  session: T,
): T => ({ ...session, assistant: withoutGaps(session.assistant) });

/** Whoever has deleted their account keeps a place in what they did. */
export const withUser = <T extends { user: PublicUser }>(row: T): T =>
  hasRecord(row.user)
    ? row
    : { ...row, user: { avatar: "", nickname_two: "匿名用户" } };

/** Without the coupons that have been deleted since they were promised. */
export const withLiveCoupons = <T extends { coupons: GiftCoupon[] }>(
  giver: T,
): T => ({
  ...giver,
  coupons: listOf(giver.coupons).filter(({ detail }) => hasRecord(detail)),
});
