/** Member levels and saving cards. */
import type {
  MemberLevel,
  SavingCard,
  SavingCoupon,
} from "../../src/common/api/vip_level";
import type { VipUpsell } from "../../src/common/api/product";
import { daysFromNow, dayText } from "../dates";
import {
  Refusal,
  userState,
  type Call,
  type SampleUser,
  type UserCall,
} from "../school";
import { grant } from "./coupons";
import { findProduct } from "./products";

/** How far students have grown towards the levels that aren't sold. */
export const growth = 320;

const levels: Omit<MemberLevel, "user_info">[] = [
  {
    id: 2,
    name: "黄金会员",
    type: 2,
    growth_value: 0,
    background_type: 1,
    pay_rules: [
      ["month", "一个月", 28, 39],
      ["quarter", "三个月", 68, 108],
      ["year", "一年", 168, 398],
    ].map(([valid_date, valid_date_str, price, original_price], i) => ({
      valid_date: String(valid_date),
      valid_date_str: String(valid_date_str),
      price: Number(price),
      original_price: Number(original_price),
      day_price: [0.93, 0.76, 0.46][i] ?? 0,
      isrecommend: valid_date === "year" ? 1 : 0,
    })),
    discount: 8.5,
    is_free_shipping: 1,
    integral: 200,
    question_analysis: [1, 2, 4, 5, 6, 7, 8, 9, 10, 11, 12],
    exclusive_products: [301, 502, 503].map((id) => {
      const { card } = findProduct(id);
      return { id, name: card.name, ...shortCard(id) };
    }),
    coupons: [grant("立减5元", 3), grant("满299减100", 1)],
    products: [801, 303, 602].map(levelGift),
  },
  growthLevel(1, "初级学员", 100, 0, [4, 5]),
  growthLevel(3, "高级学员", 500, 9.5, [1, 4, 5, 6]),
];

function growthLevel(
  id: number,
  name: string,
  growth_value: number,
  discount: number,
  question_analysis: number[],
): Omit<MemberLevel, "user_info"> {
  return {
    id,
    name,
    type: 1,
    growth_value,
    background_type: 1,
    pay_rules: [],
    discount,
    is_free_shipping: 0,
    integral: 0,
    question_analysis,
    exclusive_products: [],
    coupons: [],
    products: [],
  };
}

function shortCard(id: number) {
  const { card } = findProduct(id);
  return {
    product_type: card.product_type,
    product_type_name: card.product_type_name ?? "",
    tags: card.tags ?? [],
    sale_num: card.virtual_sales ?? 0,
  };
}

function levelGift(product_id: number, i: number) {
  const { name, img, sale_price, original_price } =
    findProduct(product_id).card;
  return {
    id: i + 1,
    product_id,
    product_name: name,
    attr_name: "一年有效",
    img,
    sale_price,
    original_price,
    ...shortCard(product_id),
  };
}

/** The level that a student holds; students who bought none have one by growth. */
export function levelOf({ levelType }: SampleUser) {
  return {
    id: levelType,
    name: levels.find(({ id }) => id === levelType)?.name ?? "",
    end_time: levelType === 2 ? dayText(daysFromNow(200)) : "",
  };
}

export function memberLevels({ user }: Call): MemberLevel[] {
  return levels.map((level) => {
    const held = user && levelOf(user);
    const open =
      level.type === 2
        ? held?.id === level.id
        : user !== undefined && growth >= level.growth_value;
    return {
      ...level,
      user_info: {
        open: open ? 1 : 0,
        end_time: open && level.type === 2 ? (held?.end_time ?? "") : "",
      },
    };
  });
}

export function memberLevel(call: Call, id: number): MemberLevel {
  const level = memberLevels(call).find((each) => each.id === id);
  if (!level) throw new Refusal("会员等级不存在");
  return level;
}

/** The level by which this student pays less. */
export const heldLevel = (call: UserCall) =>
  memberLevels(call).find(({ id }) => id === levelOf(call.user).id);

export function giveLevel({ user }: UserCall): void {
  user.levelType = 2;
}

/* ---------- saving cards ---------- */

const heldCards = userState(() => new Set<number>());

export function giveSavingCard(call: UserCall, id: number): void {
  heldCards(call).add(id);
}

function savingCoupon(off: number, from = 0): SavingCoupon {
  return {
    discount_type: from ? 2 : 1,
    discount_amount: off,
    min_pay_amount: from,
    range_type: 0,
    is_revice: 0,
    end_time: 0,
    coupon_status_str: "",
    valid_duration: 7,
  };
}

/** Every second week has a larger coupon. */
export function weekCoupons(week: number): SavingCoupon[] {
  return [
    savingCoupon(3),
    savingCoupon(week % 2 ? 10 : 20, week % 2 ? 99 : 199),
    savingCoupon(30, 299),
  ];
}

const cards: SavingCard[] = [
  {
    id: 1,
    name: "省钱月卡",
    open: 0,
    save_money: 212,
    end_time: "",
    price: 9.9,
    renewal_price: 8.8,
    week_save_money: 53,
    total_week: 4,
    now_week: 1,
    remaining_day: 7,
    coupons: weekCoupons(1),
  },
];

export function savingCards({ school, user }: Call): SavingCard[] {
  const held = user && heldCards({ school, user });
  return cards.map((card) =>
    held?.has(card.id)
      ? { ...card, open: 1, end_time: dayText(daysFromNow(28)) }
      : card,
  );
}

/** What product pages and orders offer to those who could save: a level, or a card where the school prefers that. */
export function memberOffer(call: Call, preferCard: boolean): VipUpsell | null {
  const level = memberLevels(call).find(({ type }) => type === 2);
  const plan = level?.pay_rules.find(({ isrecommend }) => isrecommend);
  const [card] = savingCards(call);
  if (!level || !plan || !card) return null;
  return {
    id: preferCard ? card.id : level.id,
    name: preferCard ? card.name : level.name,
    discount: level.discount,
    open: Number(card.open),
    user_info: { open: level.user_info.open },
    checked: plan,
    price: preferCard ? card.price : plan.price,
    renewal_price: preferCard ? card.renewal_price : plan.price,
  };
}
