/** What each kind of product card shows. */
import { productTypes } from "@/common/utils/product_routes";
import { isOn, type CardPreset, type Mark } from "./product_card";

export const courseBadges: [Mark, string][] = [
  ["shipping", "包邮"],
  ["gift", "赠"],
  ["seckill", "秒杀"],
  ["discount", "折扣"],
  ["coupon", "券"],
  ["member", "会员免费"],
];

export const coursePreset: CardPreset = {
  cover: "banks",
  isSquare: () => false,
  coverless: "tall",
  classSize: true,
  onAir: true,
  chip: "assessment",
  line: "details",
  badges: courseBadges,
  tags: {
    without: ["shipping", "gift", "seckill", "discount", "member", "coupon"],
    limit: 3,
  },
  price: "courses",
  count: "learners",
};

/** In a grid, where the type has no place beside the name. */
export const courseTilePreset: CardPreset = {
  ...coursePreset,
  chip: "coverless",
  line: "questions",
};

/** In a list of nothing but banks, whose tiles tell what they are about and no promotions. */
export const bankTilePreset: CardPreset = {
  ...courseTilePreset,
  badges: [],
  tags: { without: [], limit: 3 },
};

/** In a list of nothing but assessments: what they are about counts for more than what is off their price. */
export const assessmentPreset: CardPreset = {
  ...coursePreset,
  unlabelled: true,
  badges: [],
  tags: { without: [], limit: Infinity },
};

export const courseTemplatePreset: CardPreset = {
  ...coursePreset,
  coverless: "spaced",
  line: undefined,
  badgesNeed: (card) =>
    card.multi_item_discount?.length === 1 ||
    (
      ["discount", "gift", "presale", "shipping", "member", "coupon"] as const
    ).some((mark) => isOn(card, mark)),
  tags: {
    without: [
      "discount",
      "gift",
      "presale",
      "shipping",
      "member",
      "tiers",
      "coupon",
    ],
    limit: Infinity,
  },
};

export const goodsPreset: CardPreset = {
  cover: "goods",
  isSquare: (type) =>
    type === productTypes.goods || type === productTypes.wordBook,
  classSize: true,
  badges: [
    ["shipping", "包邮"],
    ["gift", "赠"],
    ["presale", "预售"],
    ["coupon", "券"],
    ["seckill", "秒杀"],
    ["discount", "限时折扣"],
    ["tiers", "多件折扣"],
    ["member", "会员免费"],
  ],
  memberBadge: "always",
  tags: {
    without: [
      "seckill",
      "discount",
      "gift",
      "presale",
      "shipping",
      "member",
      "tiers",
      "coupon",
    ],
    limit: 2,
  },
  price: "goods",
  oldPrice: "plain",
  count: "sold",
};

/** Where two columns leave room for one price. */
export const goodsTilePreset: CardPreset = {
  ...goodsPreset,
  oldPrice: undefined,
};

export const goodsTemplatePreset: CardPreset = {
  cover: "banks",
  isSquare: (type) => type === productTypes.goods,
  chip: "coverless",
  shortTitle: true,
  badges: [
    ["seckill", "秒杀"],
    ["discount", "折扣"],
    ["gift", "赠"],
    ["presale", "预售"],
    ["shipping", "包邮"],
    ["coupon", "券"],
    ["member", "会员免费"],
  ],
  coupon: "filled",
  price: "always",
  count: "popularity",
};

export const entityPreset: CardPreset = {
  cover: "always",
  isSquare: (type) =>
    ![3, productTypes.questionBank, productTypes.liveCourse].includes(type),
  line: "spec",
  badges: [
    ["gift", "含赠品"],
    ["presale", "预售"],
    ["shipping", "包邮"],
    ["tiers", "多件折扣"],
    ["coupon", "券"],
  ],
  coupon: "described",
  tags: {
    without: [
      "seckill",
      "discount",
      "gift",
      "presale",
      "shipping",
      "tiers",
      "coupon",
    ],
    limit: Infinity,
  },
  price: "always",
  oldPrice: "signed",
  count: "sold",
};

/** What the student has already: no price, no offers. */
export const ownedPreset: CardPreset = {
  cover: "banks",
  isSquare: () => false,
  chip: "assessment",
  line: "extra",
  badges: [],
  price: "courses",
  count: "learners",
};

/** Where goods are compared by what they cost: what a promotion takes off stands in place of the version. */
export const reducedEntityPreset: CardPreset = {
  ...entityPreset,
  line: "reductions",
};

/** In the zone of what is cheaper together, where every card has the tiers. */
export const entityMorePreset: CardPreset = {
  ...entityPreset,
  line: undefined,
  badges: [
    ["gift", "含赠品"],
    ["shipping", "包邮"],
    ["coupon", "券"],
  ],
  tags: undefined,
  count: "badge",
};

export const bundlePartPreset: CardPreset = {
  cover: "always",
  isSquare: entityPreset.isSquare,
  line: "spec",
  badges: [],
  price: "parts",
  count: "parts",
};

/** Small: a line of an order, or one of a strip. */
export const linePreset: CardPreset = {
  cover: "pictured",
  isSquare: () => true,
  badges: [],
  price: "payable",
};

export const classPartPreset: CardPreset = {
  ...bundlePartPreset,
  cover: "all",
  isSquare: () => false,
  classSize: true,
  line: "extra",
  alwaysSigned: true,
};

/** Products to which a coupon or a membership leads. */
export const promotionPreset: CardPreset = {
  cover: "always",
  isSquare: () => true,
  badges: [
    ["shipping", "包邮"],
    ["gift", "赠"],
    ["seckill", "秒杀"],
    ["discount", "折扣"],
    ["coupon", "券"],
  ],
  coupon: "described",
  price: "linked",
  count: "linked",
};

/** Given away: with the version in place of promotions. */
export const giftPreset: CardPreset = {
  cover: "always",
  isSquare: () => false,
  line: "extra",
  badges: [],
  price: "linked",
};

/** Coupons that are sold. */
export const voucherPreset: CardPreset = {
  cover: "always",
  isSquare: () => false,
  line: "extra",
  badges: [],
  price: "always",
  count: "buyers",
};

/** Word books, whose card tells who learns from them in place of a price. */
export const wordBookPreset: CardPreset = {
  cover: "always",
  isSquare: () => true,
  shortTitle: true,
  badges: [
    ["seckill", "秒杀"],
    ["discount", "折扣"],
    ["gift", "赠"],
    ["presale", ""],
    ["shipping", ""],
    ["coupon", "券"],
    ["member", "会员免费"],
  ],
  coupon: "filled",
  price: "always",
};
