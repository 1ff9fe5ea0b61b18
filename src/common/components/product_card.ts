/** What a product card says, apart from how it looks. */
import type { ProductCard } from "@/common/api/product";
import { isDeleted, listOf } from "@/common/api/tidy";
import { capCount } from "@/common/utils/format";
import { hasRecord } from "@/common/utils/has_record";
import { productTypes } from "@/common/utils/product_routes";

/** Gifts and points goods are drawn, too, and know less of themselves than products. */
export type CardRecord = Pick<ProductCard, "name"> &
  Partial<Omit<ProductCard, "coupon" | "multi_item_discount">> & {
    /** Some lists only say whether there is one; an empty list stands for none. */
    coupon?: { consume_desc?: string } | [] | number | string | null;
    multi_item_discount?: unknown[];
  };

/** What the shop and the phone allow a card to show. */
export interface CardSurroundings {
  isShop: boolean;
  /** The merchant's setting for covers of question banks; undefined while it is not set. */
  questionHasImg: number | undefined;
  isIos: boolean;
  isIosPay: boolean;
}

export type Mark =
  | "shipping"
  | "gift"
  | "presale"
  | "seckill"
  | "discount"
  | "member"
  | "tiers"
  | "coupon";

export interface CardPreset {
  /**
   * `banks`: question banks and sets need the setting. `goods`: the setting must be known. `all`: so does everything.
   * `pictured`: only what has a picture.
   */
  cover: "banks" | "goods" | "all" | "always" | "pictured";
  isSquare: (type: number) => boolean;
  /** The cover doesn't name the type, which stands before the name. */
  unlabelled?: boolean;
  /** How a card without its cover keeps some body. */
  coverless?: "tall" | "spaced";
  /** Live courses show the size of their class in place of their type. */
  classSize?: boolean;
  onAir?: boolean;
  /** The type stands before the name: of assessments, or wherever no cover carries it. */
  chip?: "assessment" | "coverless";
  /** A promoted product is introduced by its short title. */
  shortTitle?: boolean;
  /** The grey line, or the reductions in its place. */
  line?: "details" | "questions" | "spec" | "extra" | "reductions";
  /** How many lines the name may take: 2, unless a short title says otherwise. */
  titleLines?: 1 | 2;
  /** A mark without a text only makes it a promoted product. */
  badges: [Mark, string][];
  /** Some lists show no badges for a flash sale alone. */
  badgesNeed?: (card: CardRecord) => boolean;
  /** The coupon badge is filled, on some cards with what the coupon gives. */
  coupon?: "filled" | "described";
  /** Tags take the place of the badges while all these marks are known to be off. */
  tags?: { without: Mark[]; limit: number };
  memberBadge?: "shop" | "always";
  /**
   * "parts", "payable": where anything but goods can be paid for. A part without a price is free. "linked": where it
   * can be paid for, and some types everywhere.
   */
  price: "courses" | "goods" | "parts" | "payable" | "linked" | "always";
  /** The price has its "¥" on iOS too. */
  alwaysSigned?: boolean;
  oldPrice?: "plain" | "signed";
  /** "parts", "linked": goods tell how many were sold, others who learns with them. "badge": it leads the badges. */
  count?:
    | "learners"
    | "buyers"
    | "popularity"
    | "sold"
    | "paid"
    | "parts"
    | "linked"
    | "badge";
  hideSales?: boolean;
  /** A gift line: the price, and how many. */
  isGift?: boolean;
}

export interface CardBadge {
  text: string;
  filled?: boolean;
}

export interface ProductCardView {
  cover?: { square: boolean; label: string; onAir: boolean };
  chip?: string;
  title: string;
  titleLines: 1 | 2;
  line?: string;
  reductions: { kind: "seckill" | "discount"; text: string }[];
  badges: CardBadge[];
  price?: { sign: string; amount: string; isFree: boolean; old?: string };
  /** Counts with a flame open the footer, the others close it. */
  count?: { text: string; flame?: "learners" | "assessments" };
}

/** Their prices show on iOS even while payment there is off. */
const pricedEverywhere = [
  productTypes.goods,
  2,
  productTypes.liveCourse,
  productTypes.bundle,
];

/** Whether a value was sent and equals the number; a missing one equals nothing. */
function is(value: unknown, expected: number): boolean {
  return (
    value !== undefined &&
    value !== null &&
    value !== "" &&
    Number(value) === expected
  );
}

function hasCoupon({ coupon }: CardRecord): boolean {
  return typeof coupon === "object"
    ? hasRecord(coupon)
    : !!coupon && coupon !== "0";
}

const flags = {
  shipping: "is_free_shipping",
  gift: "is_gift",
  presale: "is_presale",
  seckill: "is_seckill",
  discount: "is_discount",
  member: "is_user_free",
} as const;

export function isOn(card: CardRecord, mark: Mark): boolean {
  if (mark === "coupon") return hasCoupon(card);
  if (mark === "tiers") return !!card.multi_item_discount?.length;
  return is(card[flags[mark]], 1);
}

function isKnownOff(card: CardRecord, mark: Mark): boolean {
  if (mark === "coupon") return !hasCoupon(card);
  if (mark === "tiers") return card.multi_item_discount?.length === 0;
  return is(card[flags[mark]], 0);
}

function hasCover(
  { img }: CardRecord,
  type: number,
  { cover }: CardPreset,
  { questionHasImg }: CardSurroundings,
): boolean {
  if (cover === "pictured") return !!img;
  if (cover === "always" || questionHasImg === 1) return true;
  if (cover === "all") return false;
  if (cover === "goods")
    return questionHasImg === 0 && type !== productTypes.questionBank;
  return (
    type !== productTypes.questionBank && type !== productTypes.questionSet
  );
}

/** The type of a product; live courses may say the size of their class instead. */
export function labelOf(card: CardRecord, classSize = false): string {
  if (!classSize || Number(card.product_type) !== productTypes.liveCourse) {
    return card.product_type_name ?? "";
  }
  return Number(card.max_users) > 0 ? `1V${card.max_users}` : "大班课";
}

function lineOf(
  card: CardRecord,
  type: number,
  { line }: CardPreset,
): string | undefined {
  if (line === "spec") return card.attr_name && `规格：${card.attr_name}`;
  if (line === "extra") return card.extra;
  if (line !== "details" && line !== "questions") return undefined;
  if (type === productTypes.klass) return card.extra;
  return type === productTypes.questionBank
    ? `包含${card.question_number ?? 0}道${line === "questions" ? "试题" : "题"}`
    : undefined;
}

function reductionsOf(
  card: CardRecord,
  { line }: CardPreset,
  { isIos }: CardSurroundings,
): ProductCardView["reductions"] {
  const amount = Number(card.original_price) - Number(card.sale_price);
  if (line !== "reductions" || !(amount > 0)) return [];
  const reduction = `${amount.toFixed(2)}${isIos ? "" : "¥"}`;
  const found: ProductCardView["reductions"] = [];
  if (isOn(card, "seckill")) {
    found.push({ kind: "seckill", text: `正在秒杀 直降${reduction}` });
  }
  if (isOn(card, "discount")) {
    found.push({ kind: "discount", text: `限时折扣 直降${reduction}` });
  }
  return found;
}

function badgesOf(
  card: CardRecord,
  preset: CardPreset,
  { isShop }: CardSurroundings,
): CardBadge[] {
  const { tags, badgesNeed } = preset;
  const sold =
    preset.count === "badge"
      ? [{ text: `已售${card.virtual_sales ?? 0}件` }]
      : [];
  if (tags?.without.every((mark) => isKnownOff(card, mark))) {
    return listOf(card.tags)
      .filter(Boolean)
      .slice(0, tags.limit)
      .map((text) => ({ text }));
  }
  if (badgesNeed && !badgesNeed(card)) return [];
  const marks = preset.badges
    .filter(([mark, text]) => text && isOn(card, mark))
    .filter(
      ([mark]) =>
        mark !== "member" || isShop || preset.memberBadge === "always",
    )
    .map(([mark, text]) => {
      if (mark !== "coupon" || !preset.coupon) return { text };
      const desc =
        preset.coupon === "described" &&
        typeof card.coupon === "object" &&
        !Array.isArray(card.coupon) &&
        card.coupon?.consume_desc;
      return { text: desc ? `${text} | ${desc}` : text, filled: true };
    });
  return [...sold, ...marks];
}

function showsPrice(
  type: number,
  { price, isGift }: CardPreset,
  { isShop, isIos, isIosPay }: CardSurroundings,
): boolean {
  const canPay = !isIos || isIosPay;
  if (price === "always") return !isGift || canPay;
  if (price === "parts" || price === "payable")
    return canPay || type === productTypes.goods;
  if (price === "linked")
    return canPay || type === 2 || type === productTypes.course;
  if (!isShop || (price === "courses" && type === productTypes.assessment))
    return false;
  return canPay || pricedEverywhere.includes(type);
}

function priceOf(
  card: CardRecord,
  preset: CardPreset,
  { isIos }: CardSurroundings,
): ProductCardView["price"] {
  const { sale_price: sale, original_price: original } = card;
  const sign = isIos && !preset.alwaysSigned ? "" : "¥";
  const isFree = ["courses", "parts"].includes(preset.price)
    ? !(Number(sale) > 0)
    : is(sale, 0);
  if (!isFree && (sale === undefined || sale === null)) return undefined;
  // Struck out is only what was more.
  const hasOld =
    preset.oldPrice && !preset.isGift && Number(original) > (Number(sale) || 0);
  return {
    sign: Number(sale) > 0 ? sign : "",
    isFree,
    amount: isFree ? "免费" : String(sale),
    old: hasOld
      ? `${preset.oldPrice === "signed" && sign ? `${sign} ` : ""}${original}`
      : undefined,
  };
}

function countOf(
  card: CardRecord,
  type: number,
  preset: CardPreset,
): ProductCardView["count"] {
  if (preset.isGift) return { text: "×1" };
  const { virtual_sales: sales } = card;
  if (sales === undefined || sales === null) return undefined;
  const capped = capCount(sales);
  switch (preset.count) {
    case "sold":
      return { text: `销量：${sales}` };
    case "paid":
      return { text: `${sales}人付款` };
    case "popularity":
      if (type !== productTypes.goods)
        return { text: capped, flame: "learners" };
      return preset.hideSales ? undefined : { text: capped };
    case "buyers":
      return { text: `${capped}人购买`, flame: "learners" };
    case "parts":
      return type === productTypes.goods
        ? { text: `销量：${sales}` }
        : {
            text: `${sales}${Number(sales) > 999 ? "+" : ""}人学习`,
            flame: "learners",
          };
    case "linked":
      return {
        text:
          type === productTypes.goods ? `销量：${capped}` : `${capped}人学习`,
      };
    case "learners":
      return type === productTypes.assessment
        ? { text: `${capped}人测评`, flame: "assessments" }
        : { text: `${capped}人学习`, flame: "learners" };
    case "badge":
    case undefined:
      return undefined;
  }
}

export function productCardView(
  card: CardRecord,
  preset: CardPreset,
  surroundings: CardSurroundings,
): ProductCardView {
  const type = Number(card.product_type);
  const covered = hasCover(card, type, preset, surroundings);
  const chipped =
    preset.chip === "coverless"
      ? !covered
      : preset.chip === "assessment" && type === productTypes.assessment;
  const isPromoted = preset.badges.some(([mark]) => isOn(card, mark));
  const short = preset.shortTitle && covered && isPromoted;
  return {
    cover: covered
      ? {
          square: preset.isSquare(type),
          label: preset.unlabelled ? "" : labelOf(card, preset.classSize),
          onAir:
            !!preset.onAir &&
            type === productTypes.liveCourse &&
            is(card.is_live, 1) &&
            !is(card.max_users, 1),
        }
      : undefined,
    chip: chipped ? card.product_type_name : undefined,
    title: (short && card.sub_title) || card.name,
    titleLines: short ? 1 : (preset.titleLines ?? 2),
    line: lineOf(card, type, preset),
    reductions: reductionsOf(card, preset, surroundings),
    badges: badgesOf(card, preset, surroundings),
    price:
      !isDeleted(card) && showsPrice(type, preset, surroundings)
        ? priceOf(card, preset, surroundings)
        : undefined,
    count: countOf(card, type, preset),
  };
}
