import type { Id } from "@/common/api/endpoint";

type Kind = { discount_type: Id } | null | undefined;

/** Whether the coupon takes a certain amount to count. */
export function hasThreshold(coupon: Kind): boolean {
  return Number(coupon?.discount_type) !== 1;
}

export function couponKind(coupon: Kind): string {
  return hasThreshold(coupon) ? "满减券" : "立减券";
}
