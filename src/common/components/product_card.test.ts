/*
 * Pins what productCardView makes of a record under a preset and its surroundings. Each row lays a
 * few fields over one plain course, so the outcome can be traced to those fields; view then
 * flattens the result into short strings, and a partial match compares just the keys that the row
 * lists. The presets are the real exported ones, two rows changing one field of entityPreset, so
 * editing a preset can fail rows here while the card logic stays the same.
 */
import { expect, test } from "vitest";
import {
  productCardView,
  type CardPreset,
  type CardRecord,
  type CardSurroundings,
} from "./product_card";
import {
  assessmentPreset,
  bundlePartPreset,
  classPartPreset,
  coursePreset,
  entityMorePreset,
  courseTemplatePreset,
  courseTilePreset,
  entityPreset,
  goodsPreset,
  goodsTemplatePreset,
  linePreset,
} from "./product_card_presets";

/**
 * A questionHasImg of 0 is a known setting: goodsPreset then covers everything but question banks,
 * whereas undefined leaves it without covers. isIosPay has no effect until isIos is true.
 */
const shop: CardSurroundings = {
  isShop: true,
  questionHasImg: 0,
  isIos: false,
  isIosPay: false,
};
/**
 * Payment is off here, so types outside pricedEverywhere lose their price under coursePreset and
 * goodsPreset, and a price that stays loses its "¥" unless the preset has alwaysSigned.
 */
const iPhone = { ...shop, isIos: true };
/**
 * Outside a shop the "courses" and "goods" price rules give no price on any phone, while "always"
 * still does; the member badge goes too, unless memberBadge is "always".
 */
const college = { ...shop, isShop: false };

/** A course without any promotion. */
const plain: CardRecord = {
  id: 1,
  name: "名称",
  product_type: 3,
  product_type_name: "课程",
  sale_price: 10,
  virtual_sales: 1000,
  is_free_shipping: 0,
  is_gift: 0,
  is_presale: 0,
  is_seckill: 0,
  is_discount: 0,
  is_user_free: 0,
  coupon: null,
  multi_item_discount: [],
  tags: ["1", "2", "3", "4", "5"],
};

/**
 * Fields of the card win over those of plain, even when undefined: { is_gift: undefined } erases
 * the 0, so the mark is neither on nor known to be off, and both badges and tags stay away.
 */
function view(
  card: Partial<CardRecord>,
  preset: CardPreset,
  surroundings = shop,
) {
  const { cover, price, count, badges, ...rest } = productCardView(
    { ...plain, ...card },
    preset,
    surroundings,
  );
  // A label of "" means a cover that names no type, undefined means no cover at all. A missing
  // price stays undefined, and a free one has an empty sign, which leaves just "免费". Badges are
  // joined in order, so one string checks their texts and their sequence; whether a badge is
  // filled is not compared.
  return {
    ...rest,
    label: cover?.label,
    onAir: cover?.onAir,
    price: price && price.sign + price.amount,
    count: count?.text,
    badges: badges.map(({ text }) => text).join(" "),
  };
}

/**
 * Only the length is read: courseTemplatePreset wants no tiers for its tags and exactly one for
 * badgesNeed, so two give neither as long as no other mark is on.
 */
const tiers = [{}, {}];
const bank = { product_type: 5, product_type_name: "题库" };
/**
 * Being live is not enough to be on air: with max_users 1 the card says "1V1" and is off air, with
 * 0 it says "大班课" and is on.
 */
const live = { product_type: 6, is_live: 1 };

// In a course list 1000 learners become "999+", while a bundle's part keeps the figure and gains a
// plus above 999, as in "1001+". The reduction is 99 less "79.5", so 19.5, written as 19.50.
test.each<[string, Partial<CardRecord>, CardPreset, CardSurroundings, object]>([
  [
    "counts to 999",
    { virtual_sales: 999 },
    coursePreset,
    shop,
    { count: "999人学习" },
  ],
  ["caps learners", {}, coursePreset, shop, { count: "999+人学习" }],
  [
    "an assessment on sale among others of its kind",
    {
      product_type: 12,
      product_type_name: "测评",
      is_seckill: 1,
      tags: ["专业报告", "", "十分钟"],
    },
    assessmentPreset,
    shop,
    { chip: "测评", label: "", badges: "专业报告 十分钟" },
  ],
  [
    "learners of a bundle's part, on an iPhone that can't pay",
    { virtual_sales: 1001 },
    bundlePartPreset,
    iPhone,
    { count: "1001+人学习", price: undefined },
  ],
  [
    "goods in a bundle, on the same iPhone",
    { product_type: 1, virtual_sales: 1001 },
    bundlePartPreset,
    iPhone,
    { count: "销量：1001", price: "10" },
  ],
  [
    "parts of a class have covers only where the school wants them",
    { extra: "一年有效", sale_price: 0 },
    classPartPreset,
    shop,
    { label: undefined, line: "一年有效", price: "免费" },
  ],
  [
    "and their sign on iOS",
    {},
    classPartPreset,
    { ...iPhone, isIosPay: true },
    { price: "¥10" },
  ],
  [
    "small cards without a picture keep their price, and tell no sales",
    { sale_price: "10.50" },
    linePreset,
    shop,
    { price: "¥10.50", count: undefined, label: undefined },
  ],
  [
    "small cards hide what an iPhone can't pay",
    { img: "/a.png" },
    linePreset,
    iPhone,
    { price: undefined, label: "课程" },
  ],
  [
    "but not the price of goods",
    { product_type: 1 },
    linePreset,
    iPhone,
    { price: "10" },
  ],
  ["never caps sales", {}, goodsPreset, shop, { count: "销量：1000" }],
  [
    "free as text",
    { sale_price: "0.00" },
    goodsPreset,
    shop,
    { price: "免费" },
  ],
  [
    "no price is free for a course",
    { sale_price: undefined },
    coursePreset,
    shop,
    { price: "免费" },
  ],
  [
    "no price stays empty for goods",
    { sale_price: undefined },
    goodsPreset,
    shop,
    { price: undefined },
  ],
  [
    "banks hide their price on iOS",
    bank,
    coursePreset,
    iPhone,
    { price: undefined },
  ],
  [
    "until payment is on",
    bank,
    coursePreset,
    { ...iPhone, isIosPay: true },
    { price: "10" },
  ],
  ["live courses keep theirs", live, coursePreset, iPhone, { price: "10" }],
  [
    "assessments have none",
    { product_type: 12, product_type_name: "测评" },
    coursePreset,
    shop,
    { price: undefined, chip: "测评", count: "999+人测评" },
  ],
  [
    "colleges show no price",
    { is_user_free: 1 },
    coursePreset,
    college,
    { price: undefined, badges: "" },
  ],
  [
    "goods keep the member badge there",
    { is_user_free: 1 },
    goodsPreset,
    college,
    { price: undefined, badges: "会员免费" },
  ],
  [
    "catalogue goods keep their price there",
    bank,
    goodsTemplatePreset,
    college,
    { price: "¥10", chip: "题库", label: undefined },
  ],
  ["banks without covers", bank, goodsPreset, shop, { label: undefined }],
  [
    "banks without covers, in a grid",
    { ...bank, question_number: 180 },
    courseTilePreset,
    shop,
    { label: undefined, chip: "题库", line: "包含180道试题" },
  ],
  [
    "sets without covers",
    { product_type: 8 },
    coursePreset,
    shop,
    { label: undefined },
  ],
  [
    "goods lists cover sets",
    { product_type: 8 },
    goodsPreset,
    shop,
    { label: "课程" },
  ],
  [
    "goods lists wait for the setting",
    {},
    goodsPreset,
    { ...shop, questionHasImg: undefined },
    { label: undefined },
  ],
  [
    "one to one is never on air",
    { ...live, max_users: 1 },
    coursePreset,
    shop,
    { label: "1V1", onAir: false },
  ],
  [
    "large classes are",
    { ...live, max_users: 0 },
    coursePreset,
    shop,
    { label: "大班课", onAir: true },
  ],
  [
    "a coupon replaces the tags",
    { coupon: { consume_desc: "满1减1" } },
    coursePreset,
    shop,
    { badges: "券" },
  ],
  [
    "an empty coupon does not",
    { coupon: [] },
    coursePreset,
    shop,
    { badges: "1 2 3" },
  ],
  [
    "unknown marks show neither",
    { is_gift: undefined },
    coursePreset,
    shop,
    { badges: "" },
  ],
  ["two tags on goods", {}, goodsPreset, shop, { badges: "1 2" }],
  [
    "a flash sale alone keeps the catalogue's tags",
    { is_seckill: 1 },
    courseTemplatePreset,
    shop,
    { badges: "1 2 3 4 5" },
  ],
  [
    "two tiers show neither there",
    { multi_item_discount: tiers },
    courseTemplatePreset,
    shop,
    { badges: "" },
  ],
  [
    "one tier shows the flash sale",
    { is_seckill: 1, multi_item_discount: [{}] },
    courseTemplatePreset,
    shop,
    { badges: "秒杀" },
  ],
  [
    "a promoted product has its short title",
    { is_gift: 1, sub_title: "短" },
    goodsTemplatePreset,
    shop,
    { title: "短", titleLines: 1 },
  ],
  [
    "gifts on iOS wait for payment",
    {},
    { ...entityPreset, isGift: true },
    iPhone,
    { price: undefined, count: "×1" },
  ],
  [
    "coupons say what they give",
    { coupon: { consume_desc: "满1减1" } },
    entityPreset,
    shop,
    { badges: "券 | 满1减1" },
  ],
  [
    "in the discount zone sales lead the badges, and tags never take their place",
    { virtual_sales: 0 },
    entityMorePreset,
    shop,
    { badges: "已售0件", count: undefined },
  ],
  [
    "reductions have two decimals",
    { is_seckill: 1, original_price: 99, sale_price: "79.5" },
    { ...entityPreset, line: "reductions" },
    shop,
    { reductions: [{ kind: "seckill", text: "正在秒杀 直降19.50¥" }] },
  ],
])("%s", (_name, card, preset, surroundings, expected) => {
  // Keys that a row leaves out go unchecked, but one listed as undefined must really be undefined.
  expect(view(card, preset, surroundings)).toMatchObject(expected);
});
