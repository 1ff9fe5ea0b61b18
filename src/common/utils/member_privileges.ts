/*
 * Turns a member level from the server into tiles, a count, the key to open first and a flag for
 * AI. Numeric codes of question banks go through one table to a key, the shop's privileges become
 * flags, and the resulting keys fetch text and icon from a second table. Count and first key
 * follow rules of their own, so neither can be read off the tiles.
 */
import type { MemberLevel, MemberPrivilege } from "@/common/api/vip_level";
import type { IconName } from "@/common/icons";

export type PrivilegeKey =
  | "discount"
  | "shipping"
  | "aiexplain"
  | "exam"
  | "wrong"
  | "day"
  | "guess"
  | "lower_up"
  | "aipushQ"
  | "forget"
  | "ai"
  | "aip"
  | "ad"
  | "exclusive"
  | "integral"
  | "coupons"
  | "products";

export interface PrivilegeTile {
  key: PrivilegeKey;
  text: string;
  icon: IconName;
}

/**
 * The `Record` type makes a key without text and icon fail to compile, so the lookup by key below
 * finds a pair.
 */
const tiles: Record<PrivilegeKey, [text: string, icon: IconName]> = {
  discount: ["会员折扣", "discount-o"],
  shipping: ["包邮", "logistics"],
  aiexplain: ["题库解析", "description-o"],
  exam: ["智能模考", "todo-list-o"],
  wrong: ["错题巩固", "edit"],
  day: ["每日一练", "calendar-o"],
  guess: ["猜你会错", "question-o"],
  lower_up: ["薄弱提升", "chart-trending-o"],
  aipushQ: ["智能推题", "aim"],
  forget: ["抗遗忘", "replay"],
  ai: ["AI解析", "chat-o"],
  aip: ["AI批改", "chat-o"],
  ad: ["免广告", "shield-o"],
  exclusive: ["专属商品", "gem-o"],
  integral: ["赠送积分", "gold-coin-o"],
  coupons: ["优惠券", "coupon-o"],
  products: ["赠送课程", "gift-o"],
};

/** The codes of `question_analysis`. */
const bankPrivileges: Partial<Record<number, PrivilegeKey>> = {
  1: "aiexplain",
  2: "exam",
  4: "wrong",
  5: "day",
  6: "guess",
  7: "lower_up",
  8: "aipushQ",
  9: "forget",
  10: "ai",
  11: "aip",
  12: "ad",
} satisfies Record<MemberPrivilege, PrivilegeKey>;

/** What a member level grants, in the order of its tiles. */
export function memberPrivileges(level: Partial<MemberLevel>) {
  const codes = (level.question_analysis ?? []).map(Number);
  // A code without a tile becomes an empty list, which `flatMap` drops: 10, 3, 1 gives ai,
  // aiexplain.
  const inBanks = codes.flatMap((code) => bankPrivileges[code] ?? []);
  // Numbers may come as texts, and "0" would be truthy without the conversion. A missing field
  // gives false. The order of these keys decides `firstKey`.
  const has = {
    discount: Number(level.discount ?? 0) !== 0,
    shipping: Number(level.is_free_shipping) === 1,
    integral: Number(level.integral) > 0,
    exclusive: !!level.exclusive_products?.length,
    coupons: !!level.coupons?.length,
    products: !!level.products?.length,
  };
  // Bank privileges keep the order in which the server sent them, between the two fixed groups.
  const keys: PrivilegeKey[] = [
    ...(["discount", "shipping"] as const).filter((key) => has[key]),
    ...inBanks,
    ...(["exclusive", "integral", "coupons", "products"] as const).filter(
      (key) => has[key],
    ),
  ];
  const shopKeys = Object.keys(has) as (keyof typeof has)[];
  return {
    tiles: keys.map((key): PrivilegeTile => {
      const [text, icon] = tiles[key];
      return { key, text, icon };
    }),
    /** With those that are too new to have a tile. */
    count: shopKeys.filter((key) => has[key]).length + codes.length,
    /** What "all privileges" opens with: points come before products here. */
    firstKey: shopKeys.find((key) => has[key]) ?? inBanks[0],
    hasAi: codes.includes(10) || codes.includes(11),
  };
}
