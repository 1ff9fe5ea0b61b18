/** The shop's coupons, and those that students hold. */
import type {
  Coupon,
  GiftCoupon,
  UserCoupon,
} from "../../src/common/api/coupon";
import type { ProductCard, UsableCoupon } from "../../src/common/api/product";
import { dayText, endOfDay } from "../dates";
import type { Owner } from "../payments";
import { Refusal, userState, type Call, type UserCall } from "../school";
import { couponNamed, couponOffers, validDays } from "./coupon_offers";
import { findProduct, squarePicture } from "./products";

/** Those for some products know what these cost now. */
export const coupons: Coupon[] = couponOffers.map(({ serves, ...coupon }) =>
  serves.length
    ? {
        ...coupon,
        get products() {
          return serves.map((id) => {
            const { type, card } = findProduct(id);
            return { ...card, img: squarePicture(type, card.img) };
          });
        },
      }
    : coupon,
);

/** Its last copy went to somebody else. */
const soldOut = 12;

function findCoupon(id: number): Coupon {
  const found = coupons.find((each) => each.id === id);
  if (!found) throw new Refusal("优惠券不存在");
  return found;
}

/** So many of a coupon, as campaigns and member levels give them; with `products` it serves only these. */
export function grant(text: string, num: number, products?: ProductCard[]) {
  const coupon = couponNamed(text);
  const detail: Coupon = products
    ? {
        ...coupon,
        // Whoever has it may still claim the one for all products.
        id: coupon.id + 200,
        name: "指定商品券",
        range_type: 1,
        products,
      }
    : coupon;
  const { discount_type, range_type } = detail;
  return { num, discount_type, range_type, detail };
}

export interface HeldCoupon {
  /** Each held coupon has a number of its own, by which orders name it. */
  id: number;
  coupon: Coupon;
  isUsed: boolean;
  /** The first moment at which it is worth nothing. */
  endsAt: number;
  /** The voucher order that it came with. */
  orderId?: number;
}

export const isExpired = ({ endsAt }: HeldCoupon) => endsAt <= Date.now();

const lastDayBefore = (end: number) => dayText(end - 1);

/** The first coupon is everybody's. */
export const heldCoupons = userState((): HeldCoupon[] =>
  coupons.slice(0, 1).map((each) => ({
    id: 9001,
    coupon: each,
    isUsed: false,
    endsAt: endOfDay(validDays),
  })),
);

/** What has run out is offered anew. Vouchers are sold, and have numbers of their own. */
const copyOf = (owner: Owner, id: number) =>
  heldCoupons(owner).findLast(
    (held) => !held.orderId && held.coupon.id === id && !isExpired(held),
  );

export function claimCoupon(call: UserCall, id: number): void {
  const offered = findCoupon(id);
  if (copyOf(call, id)) throw new Refusal("您已领取过该优惠券");
  if (id === soldOut) throw new Refusal("优惠券已领完");
  for (let copy = 0; copy < offered.user_receive_number; copy++) {
    giveCoupon(call, offered);
  }
}

/** Gifts may come more than once. */
export function giveCoupon(
  owner: Owner,
  coupon: Coupon,
  {
    endsAt = endOfDay(validDays),
    orderId,
  }: { endsAt?: number; orderId?: number } = {},
): HeldCoupon {
  const held = heldCoupons(owner);
  const given = {
    id: 9001 + held.length,
    coupon,
    isUsed: false,
    endsAt,
    orderId,
  };
  held.push(given);
  return given;
}

/** All that a gift brings, so many times over. */
export function giveCoupons(owner: Owner, grants: GiftCoupon[], times = 1) {
  for (const { num, detail } of grants) {
    for (let i = 0; i < num * times; i++) giveCoupon(owner, detail);
  }
}

const isOpen = (held: HeldCoupon) => !held.isUsed && !isExpired(held);

const stages = { wait: "立即使用", use: "已使用", expire: "已过期" };

/** The student's own coupons, the newest first. */
export function couponsHeld(owner: Owner, stage: string): UserCoupon[] {
  return heldCoupons(owner)
    .map((held): UserCoupon => {
      const { coupon, orderId } = held;
      const tab_type = held.isUsed ? "use" : isOpen(held) ? "wait" : "expire";
      return {
        coupon_id: orderId ? 0 : coupon.id,
        order_id: orderId,
        coupon_name: coupon.name,
        rang_name: coupon.products ? "指定商品可用" : "全场通用",
        discount_type: coupon.discount_type,
        discount_amount: coupon.discount_amount,
        min_pay_amount: coupon.min_pay_amount,
        valid_end_time: lastDayBefore(held.endsAt),
        products: coupon.products,
        status_str: stages[tab_type],
        tab_type,
      };
    })
    .filter(({ tab_type }) => tab_type === stage)
    .reverse();
}

/** A coupon as this caller sees it. */
const seenBy =
  ({ school, user }: Call) =>
  (coupon: Coupon): Coupon => {
    const held = user && copyOf({ school, user }, coupon.id);
    return {
      ...coupon,
      valid_end_time: lastDayBefore(held?.endsAt ?? endOfDay(validDays)),
      is_receive: held ? 1 : undefined,
    };
  };

export const couponsFor = (call: Call): Coupon[] => coupons.map(seenBy(call));

export const couponFor = (call: Call, id: number): Coupon =>
  seenBy(call)(findCoupon(id));

/** Those that an order of this product, at this price, can use: any other would only disappoint. */
export function couponsForProduct(call: Call, id: number, price: number) {
  const { school, user } = call;
  const offered = couponsFor(call).filter(
    (each) =>
      price > 0 &&
      price >= each.min_pay_amount &&
      each.id !== soldOut &&
      (!each.products || each.products.some((product) => product.id === id)),
  );
  const open = user ? heldCoupons({ school, user }).filter(isOpen) : [];
  return {
    coupons: offered,
    noreceive_coupons: offered.filter(({ is_receive }) => !is_receive),
    // Those that are used up are no longer offered for use.
    receive_coupons: offered.filter(
      ({ id, is_receive }) =>
        is_receive && open.some(({ coupon }) => coupon.id === id),
    ),
  };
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
      return isOpen(held) && amount > 0 && amount >= held.coupon.min_pay_amount;
    })
    .map(({ id, coupon: of, endsAt }) => ({
      id,
      discount_type: of.discount_type,
      discount_amount: of.discount_amount,
      min_pay_amount: of.min_pay_amount,
      coupon: { ...of, valid_end_time: lastDayBefore(endsAt), is_receive: 1 },
    }))
    .sort((a, b) => b.discount_amount - a.discount_amount);
}
