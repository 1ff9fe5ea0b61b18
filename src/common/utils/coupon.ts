import type { Coupon } from "@/common/api/coupon";
import type { Id } from "@/common/api/endpoint";

type Kind = { discount_type: Id } | null | undefined;

/** Whether the coupon takes a certain amount to count. */
export function hasThreshold(coupon: Kind): boolean {
  return Number(coupon?.discount_type) !== 1;
}

export function couponKind(coupon: Kind): string {
  return hasThreshold(coupon) ? "满减券" : "立减券";
}

/** Until when it counts; schools send 0 for a coupon without an end. */
export function couponEnd(end: Id | null | undefined): string {
  return Number(end ?? 0) === 0 ? "永久有效" : `有效期至${end}`;
}

/** What the coupon of a voucher is worth. */
export function couponOffer(
  coupon: Pick<Coupon, "discount_type" | "discount_amount" | "min_pay_amount">,
): string {
  const from = hasThreshold(coupon) ? `满${coupon.min_pay_amount}` : "";
  return `全场${from}立减${coupon.discount_amount}元`;
}
