import type { Coupon, GiftCoupon } from "./coupon";
import { endpoint, publicEndpoint, type Id } from "./endpoint";
import type { PaymentTicket, PayType } from "./order_types";
import type { ProductCard } from "./product_types";
import { listOf, tidied, withLiveCoupons } from "./tidy";

/** A plan of a paid level. */
export interface LevelPayRule {
  valid_date: string;
  valid_date_str: string;
  price: number;
  original_price: number;
  day_price: number;
  isrecommend: number;
}

type LevelProduct = Required<
  Pick<ProductCard, "product_type" | "product_type_name" | "tags">
> & { sale_num: number };

export type ExclusiveProduct = LevelProduct & { id: number; name: string };

export type LevelGift = LevelProduct &
  Pick<ProductCard, "img" | "sale_price" | "price" | "original_price"> & {
    /** The gift's own; the product's is `product_id`. */
    id: number;
    product_id: number;
    product_name: string;
    attr_name: string;
  };

/**
 * What members may do in question banks: 1 analyses, 2 mock exams, 4 wrong questions, 5 daily practice,
 * 6 guesses, 7 weak points, 8 smart questions, 9 anti-forgetting, 10 AI analyses, 11 AI marking, 12 no adverts.
 */
export type MemberPrivilege = 1 | 2 | 4 | 5 | 6 | 7 | 8 | 9 | 10 | 11 | 12;

export interface MemberLevel {
  id: number;
  name: string;
  /** 1 reached by `growth_value`, 2 sold by `pay_rules`. */
  type: 1 | 2;
  growth_value: number;
  background_type: number;
  user_info: { open: number; end_time: string };
  pay_rules: LevelPayRule[];
  /** In tenths: 8.5; 0 for none. */
  discount: number;
  is_free_shipping: number;
  integral: number;
  /** Each a `MemberPrivilege`, or one that is too new for the app. */
  question_analysis: number[];
  /** Free while the membership lasts. */
  exclusive_products: ExclusiveProduct[];
  coupons: GiftCoupon[];
  /** Given away with the level. */
  products: LevelGift[];
}

/** A coupon of a saving card's week, named by its place in the list. */
export interface SavingCoupon extends Pick<
  Coupon,
  "discount_amount" | "min_pay_amount"
> {
  discount_type: Id;
  range_type: Id;
  is_revice: number | boolean;
  /** Seconds left of a claimed coupon. */
  end_time: number;
  coupon_status_str: string;
  /** Days. */
  valid_duration: number;
}

export interface SavingCard {
  id: number;
  name: string;
  open: number | boolean;
  save_money: number;
  end_time: string;
  price: number;
  renewal_price: number;
  week_save_money: number;
  total_week: number;
  /** From 1. */
  now_week: number;
  remaining_day: number;
  coupons: SavingCoupon[];
}

export interface MemberOffers {
  list: MemberLevel[];
  cards: SavingCard[];
  user_exp: number;
  template_one: string;
  template_Ids: string[];
}

export const vipLevelChangeWeek = publicEndpoint<
  { card_id: number; week_num: number },
  SavingCoupon[]
>("/VipLevel/changeWeek");
export const vipLevelCreateSavingCardOrder = endpoint<
  { card_id: number; pay_type: PayType; isgzh: 0 },
  PaymentTicket
>("/VipLevel/createSavingCardOrder");
export const vipLevelReciveSavingCoupon = endpoint<
  { card_id: number; week_num: number; key: number },
  unknown
>("/VipLevel/reciveSavingCoupon");
export const vipLevelCreateOrder = endpoint<
  { vip_id: number; valid_date: string; pay_type: PayType },
  PaymentTicket
>("/vipLevel/createOrder", { loadingTime: 2000 });
export const vipLevelDetail = tidied(
  endpoint<{ id: Id }, MemberLevel>("/vipLevel/detail", { loadingTime: 2000 }),
  withLiveCoupons,
);
export const vipLevelList = tidied(
  publicEndpoint<unknown, MemberOffers>("/vipLevel/list", {
    loadingTime: 2000,
  }),
  (offers) => ({ ...offers, list: listOf(offers.list).map(withLiveCoupons) }),
);
