import type { Coupon } from "@/common/api/coupon";

type Kind = Pick<Coupon, "discount_type">;

/** Whether the coupon takes a certain amount to count. */
export function hasThreshold({ discount_type }: Kind): boolean {
  return Number(discount_type) !== 1;
}

export function couponKind(coupon: Kind): string {
  return hasThreshold(coupon) ? "满减券" : "立减券";
}
