/** Servers write what isn't there in many ways: `null` for a list, `[]` or `{}` for a record. Pages know only one. */
import { hasRecord } from "@/common/utils/has_record";
import type { GiftCoupon } from "./coupon";
import type { Endpoint } from "./endpoint";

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

export const recordOf = <T extends object>(record?: T | null): T | null =>
  record && hasRecord(record) ? record : null;

/** Without the coupons that have been deleted since they were promised. */
export const withLiveCoupons = <T extends { coupons: GiftCoupon[] }>(
  giver: T,
): T => ({
  ...giver,
  coupons: listOf(giver.coupons).filter(({ detail }) => hasRecord(detail)),
});
