/** The shop's coupons, and those that students hold. */
import type { Coupon, UserCoupon } from "../../src/common/api/coupon";
import type { ProductCard, UsableCoupon } from "../../src/common/api/product";
import { daysFromNow, dayText } from "../dates";
import type { Owner } from "../payments";
import { Refusal, userState, type Call, type UserCall } from "../school";

function coupon(id: number, name: string, off: number, from = 0): Coupon {
  return {
    id,
    name,
    discount_type: from ? 2 : 1,
    discount_amount: off,
    min_pay_amount: from,
    range_type: 0,
    consume_desc: from ? `满${from}减${off}` : `立减${off}元`,
    valid_end_time: dayText(daysFromNow(30)),
    is_receive: 0,
    user_receive_number: 1,
  };
}

export const coupons: Coupon[] = [
  coupon(1, "新人见面礼", 5),
  coupon(2, "文具教材券", 10, 99),
  coupon(3, "课程通用券", 100, 299),
  coupon(4, "班课专享券", 200, 1000),
];

/** By what it says: "满99减10". */
export function couponNamed(text: string): Coupon {
  const found = coupons.find(({ consume_desc }) => consume_desc === text);
  if (!found) throw new Error(`No coupon says ${text}`);
  return found;
}

/** So many of a coupon, as campaigns and member levels give them; with `products` it serves only these. */
export function grant(text: string, num: number, products?: ProductCard[]) {
  const detail: Coupon = {
    ...couponNamed(text),
    ...(products && { name: "指定商品券", range_type: 1, products }),
  };
  const { discount_type, range_type } = detail;
  return { num, discount_type, range_type, detail };
}

export interface HeldCoupon {
  /** Each held coupon has a number of its own, by which orders name it. */
  id: number;
  coupon: Coupon;
  isUsed: boolean;
  /** Some run out before the others. */
  endsAt?: number;
  /** The voucher order that it came with. */
  orderId?: number;
}

export const isExpired = ({ endsAt = Infinity }: HeldCoupon) =>
  endsAt <= Date.now();

/** The first coupon is everybody's. */
export const heldCoupons = userState((): HeldCoupon[] =>
  coupons.slice(0, 1).map((each) => ({
    id: 9001,
    coupon: each,
    isUsed: false,
  })),
);

export function claimCoupon(call: UserCall, id: number): void {
  const offered = coupons.find((each) => each.id === id);
  if (!offered) throw new Refusal("优惠券不存在");
  const held = heldCoupons(call);
  if (held.some((each) => each.coupon.id === id)) {
    throw new Refusal("您已领取过该优惠券");
  }
  giveCoupon(call, offered);
}

/** Gifts may come more than once. */
export function giveCoupon(
  owner: Owner,
  coupon: Coupon,
  from: Pick<HeldCoupon, "endsAt" | "orderId"> = {},
): HeldCoupon {
  const held = heldCoupons(owner);
  const given = { id: 9001 + held.length, coupon, isUsed: false, ...from };
  held.push(given);
  return given;
}

const stages = { wait: "立即使用", use: "已使用", expire: "已过期" };

/** The student's own coupons, the newest first. */
export function couponsHeld(owner: Owner, stage: string): UserCoupon[] {
  return heldCoupons(owner)
    .map(({ coupon, ...held }): UserCoupon => {
      const tab_type = held.isUsed
        ? "use"
        : isExpired({ coupon, ...held })
          ? "expire"
          : "wait";
      return {
        coupon_id: held.orderId ? 0 : coupon.id,
        order_id: held.orderId,
        coupon_name: coupon.name,
        rang_name: coupon.products ? "指定商品可用" : "全场通用",
        discount_type: coupon.discount_type,
        discount_amount: coupon.discount_amount,
        min_pay_amount: coupon.min_pay_amount,
        valid_end_time: coupon.valid_end_time,
        products: coupon.products,
        status_str: stages[tab_type],
        tab_type,
      };
    })
    .filter(({ tab_type }) => tab_type === stage)
    .reverse();
}

/** The shop's coupons as this caller sees them. */
export function couponsFor({ school, user }: Call): Coupon[] {
  const held = user ? heldCoupons({ school, user }) : [];
  return coupons.map((each) => ({
    ...each,
    is_receive: held.some(({ coupon: { id } }) => id === each.id) ? 1 : 0,
  }));
}

/** Held coupons that an order of these items may use, the best first. */
export function usableCoupons(
  { school, user }: Call,
  items: { id: number; price: number }[],
): UsableCoupon[] {
  if (!user) return [];
  const amountFor = ({ products }: Coupon) =>
    items
      .filter(({ id }) => !products || products.some((each) => each.id === id))
      .reduce((sum, { price }) => sum + price, 0);
  return heldCoupons({ school, user })
    .filter((held) => {
      const amount = amountFor(held.coupon);
      const isOpen = !held.isUsed && !isExpired(held);
      return isOpen && amount > 0 && amount >= held.coupon.min_pay_amount;
    })
    .map(({ id, coupon: of }) => ({
      id,
      discount_type: of.discount_type,
      discount_amount: of.discount_amount,
      min_pay_amount: of.min_pay_amount,
      coupon: { ...of, is_receive: 1 },
    }))
    .sort((a, b) => b.discount_amount - a.discount_amount);
}
