/** What the cards of designed lists say: by kind, by the list's layout, and by what the shop and the phone allow. */
import { productTypes } from "@/common/utils/product_routes";
import type { Id } from "@/common/api/endpoint";
import type {
  ExchangeItem,
  ProductSection,
  SaleItem,
} from "@/common/api/list_section_types";
import type { ProductCoupon } from "@/common/api/product_coupon";
import type { ProductCard } from "@/common/api/product_types";
import {
  isOn,
  labelOf,
  type CardSurroundings,
  type Mark,
} from "@/common/components/product_card";
import { courseBadges } from "@/common/components/product_card_presets";
import { couponOffer } from "@/common/utils/coupon";
import { capCount } from "@/common/utils/format";
import { pointsCover } from "@/common/utils/points_cover";
import { images } from "@/settings";

/** "tabs" are rows, too, under tabs of categories. */
export type Layout = "large" | "columns" | "three" | "rows" | "strip" | "tabs";

/** By `commodityType`. */
export const layoutCodes: Partial<Record<string | number, Layout>> = {
  0: "large",
  1: "columns",
  2: "three",
  3: "rows",
  5: "strip",
};

/** The designer's 0 for lists without tabs; a missing value is none. */
export function isOneList(section: { commoditylisttype?: Id }): boolean {
  // As text both 0 and "0" match, whereas `Number` would also turn null into 0 and take a missing
  // choice for a list without tabs.
  return String(section.commoditylisttype) === "0";
}

/**
 * Undefined stands for a list without tabs, an empty array for one whose tabs are missing, so a
 * caller can tell the two apart.
 */
export function tabsOf(section: ProductSection) {
  return isOneList(section) ? undefined : (section.commoditylisttypetab ?? []);
}

interface Line {
  text: string;
  icon?: string;
}

/** In design units; without a width the cover is as wide as its card. */
interface CoverBox {
  width?: number;
  height: number;
  /** A tag at the bottom right sits in the very corner. */
  flush?: boolean;
}

/**
 * The common result of all the builders below, so that whoever draws a card needn't know the kind
 * of item. A part left undefined isn't shown.
 */
export interface ListCardView {
  name: string;
  /** How many lines the name may take: 0 any number, 2 when not told. */
  lines?: 0 | 1;
  /**
   * Left out for cards of text alone. An item that merely lacks a picture can still have a cover,
   * with its tag and an empty `img`.
   */
  cover?: CoverBox & { img: string; tag: string };
  extra?: Line;
  badges?: string[];
  /** At the foot, before the price unless that leads. */
  count?: Line;
  price?: Price;
  priceLeads?: boolean;
  /** What a sale saves, and the price before it. */
  sale?: { saved?: string; old?: string };
  /** A thin line parts the card from the next. */
  divided?: boolean;
}

/** The sign and the word beside an amount are small; a word may stand alone. */
interface Price {
  sign?: string;
  amount?: string;
  word?: string;
}

/**
 * A missing or unreadable amount becomes NaN, which is not above 0, so it reads 免费 just like zero.
 * Amounts stay text as they came: "9.90" keeps its last zero, and on iOS only loses the ¥.
 */
function priceOf(amount: Id | undefined, { isIos }: CardSurroundings): Price {
  return Number(amount) > 0
    ? { sign: isIos ? "" : "¥", amount: String(amount) }
    : { word: "免费" };
}

/**
 * Badges come in the order of `texts`, not in that of the item's marks; `goodsCard` relies on
 * this.
 */
function badgesOf(item: ProductCard, texts: [Mark, string][]): string[] {
  return texts.filter(([mark]) => isOn(item, mark)).map(([, text]) => text);
}

/* ---------- courses, classes, question banks, live courses and bundles ---------- */

const courseCovers: Record<Layout, CoverBox> = {
  large: { height: 372 },
  columns: { height: 168 },
  three: { height: 114 },
  rows: { width: 300, height: 168 },
  strip: { height: 138 },
  tabs: { width: 300, height: 168 },
};

/**
 * These have a cover in any shop. Banks and question sets get one only when `questionHasImg` is 1,
 * and types in neither list go without.
 */
const alwaysCovered = [
  productTypes.goods,
  productTypes.course,
  productTypes.klass,
  productTypes.liveCourse,
  productTypes.bundle,
];
const bankTypes = [productTypes.questionBank, productTypes.questionSet];
/** Prices of what is used in the app wait for payment on iOS. */
const unpricedOnIos = [
  productTypes.course,
  productTypes.klass,
  productTypes.questionBank,
];

/** `sectionType`: the type of product that the whole list holds. */
export function courseCard(
  item: ProductCard,
  layout: Layout,
  around: CardSurroundings,
  sectionType: number,
): ListCardView {
  // Types arrive as numbers or as text, and `includes` compares strictly, so "5" must become 5
  // first.
  const type = Number(item.product_type);
  const isBank = bankTypes.includes(type);
  const isCovered =
    alwaysCovered.includes(type) || (isBank && around.questionHasImg === 1);
  const isSmall = layout === "three" || layout === "strip";
  // Goes by the type of the section, not of the item: a bank within a list of another kind doesn't
  // show its extra line.
  const hasExtra =
    sectionType === productTypes.klass ||
    (sectionType === productTypes.questionBank && layout !== "tabs");
  // Nothing is priced outside a shop. On an iPhone without payment a course has no price, while a
  // type not in the list, such as goods, keeps it.
  const isPriced =
    around.isShop &&
    (!around.isIos || around.isIosPay || !unpricedOnIos.includes(type));
  // Goods are square where the cover stands beside the text: 330 in rows, 220 under tabs. In other
  // layouts this number goes unused and `courseCovers` decides.
  const square = layout === "rows" ? 330 : 220;
  const isSquare =
    type === productTypes.goods && (layout === "rows" || layout === "tabs");
  const count = capCount(item.virtual_sales);
  return {
    name: item.name,
    lines:
      layout === "tabs" &&
      [productTypes.klass, productTypes.questionBank].includes(sectionType)
        ? 1
        : undefined,
    cover: isCovered
      ? {
          img: item.img ?? "",
          ...(isSquare
            ? { width: square, height: square }
            : courseCovers[layout]),
          tag: labelOf(item, layout !== "large"),
        }
      : undefined,
    extra:
      hasExtra && !isSmall && item.extra ? { text: item.extra } : undefined,
    badges: isSmall ? [] : badgesOf(item, courseBadges),
    count: isSmall
      ? { text: layout === "three" ? count : `${count}人` }
      : { text: `${count}人学习`, icon: images.learnerHotIconImage },
    price: isPriced ? priceOf(item.sale_price, around) : undefined,
    divided:
      isBank && around.questionHasImg === 0 && !isSmall && layout !== "columns",
  };
}

/**
 * Takes no layout, as camps are drawn in rows only with the cover of a course row. The learners go
 * to `extra`, which leaves `count` at the foot for the camp's own words. There is no price.
 */
export function campCard(item: ProductCard): ListCardView {
  // Added straight after `tag_str`: "30天" with `sign_hot` 1 gives 30天丨火热招生中.
  const hot = Number(item.sign_hot) === 1 ? "丨火热招生中" : "";
  return {
    name: item.name,
    cover: {
      img: item.img ?? "",
      ...courseCovers.rows,
      tag: item.product_type_name ?? "",
    },
    extra: {
      text: `${capCount(item.virtual_sales)}人学习`,
      icon: images.enrolHotIconImage,
    },
    count: { text: `${item.tag_str ?? ""}${hot}` },
  };
}

/* ---------- goods ---------- */

const goodsCovers: Record<Layout, CoverBox> = {
  large: { height: 710 },
  columns: { height: 340 },
  three: { height: 220 },
  rows: { width: 220, height: 220 },
  strip: { height: 138, flush: true },
  tabs: { width: 220, height: 220 },
};

/**
 * 多件折扣 has to stay last. `goodsCard` looks at the first badge found to see whether it stands
 * alone, so with `gift` before it both are kept, and by itself it is dropped.
 */
const goodsBadges: [Mark, string][] = [
  ["shipping", "包邮"],
  ["gift", "赠"],
  ["presale", "预售"],
  ["seckill", "秒杀"],
  ["discount", "折扣"],
  ["coupon", "券"],
  ["tiers", "多件折扣"],
];

/**
 * The wording differs by layout: for 1000 sales, columns say 销量999+, rows 销量：999+ and the small
 * layouts just 999+.
 */
function salesOf(item: ProductCard, layout: Layout): Line {
  const count = capCount(item.virtual_sales);
  const icon = images.learnerHotIconImage;
  switch (layout) {
    case "large":
      return { text: `销量${count}`, icon };
    case "columns":
      return { text: `销量${count}` };
    case "three":
    case "strip":
      return { text: count };
    case "tabs":
      // Goods under tabs leave the switch here and take the same ending as rows; anything else
      // counts learners instead.
      if (Number(item.product_type) !== productTypes.goods)
        return { text: `${count}人学习`, icon };
  }
  return { text: `销量：${count}` };
}

export function goodsCard(
  item: ProductCard,
  layout: Layout,
  around: CardSurroundings,
): ListCardView {
  const isGoods = Number(item.product_type) === productTypes.goods;
  const isSmall = layout === "three" || layout === "strip";
  const badges = isSmall ? [] : badgesOf(item, goodsBadges);
  // In rows the price always shows, even on an iPhone without payment. Elsewhere that phone hides
  // it for all but goods. Unlike `courseCard`, this doesn't ask for `isShop`, so college mode has
  // prices, too.
  const isPriced =
    layout === "rows" || !around.isIos || isGoods || around.isIosPay;
  return {
    name: item.name,
    lines: layout === "large" ? 0 : undefined,
    cover:
      layout === "rows" && !isGoods
        ? undefined
        : {
            img: item.img ?? "",
            ...(layout === "tabs" && !isGoods
              ? courseCovers.tabs
              : goodsCovers[layout]),
            tag: item.product_type_name ?? "",
          },
    // A reduction for several pieces comes last, and never stands alone.
    badges: badges[0] === "多件折扣" ? [] : badges,
    count: salesOf(item, layout),
    price: isPriced ? priceOf(item.sale_price, around) : undefined,
    priceLeads: !isSmall && layout !== "tabs",
  };
}

/* ---------- sales, points, assessments and vouchers ---------- */

const squareCovers: Record<Layout, CoverBox> = {
  ...goodsCovers,
  columns: { height: 330 },
  strip: { height: 248, flush: true },
};

/**
 * The strip has room for the sale price only, and shows it even on iOS. In the other layouts an
 * iPhone without payment keeps the saving and the old price but hides the price itself.
 */
export function saleCard(
  item: SaleItem,
  layout: Layout,
  { isIos, isIosPay }: CardSurroundings,
): ListCardView {
  const sign = isIos ? "" : "¥";
  const isStrip = layout === "strip";
  // Gives undefined for zero, missing or unreadable amounts, so that no empty saving is shown.
  const money = (amount: Id | undefined) =>
    !isStrip && Number(amount) > 0 ? `${sign}${amount}` : undefined;
  // Kept apart so that 原 is only put before an amount that exists. An original price of 50 gives
  // 原¥50, or 原50 on iOS.
  const old = money(item.original_price);
  return {
    name: item.name,
    cover: {
      img: item.img ?? "",
      ...squareCovers[layout],
      tag: item.goods_type_name ?? "",
    },
    sale: { saved: money(item.discount_price), old: old && `原${old}` },
    price:
      isStrip || !isIos || isIosPay
        ? { sign, amount: String(item.price) }
        : undefined,
  };
}

/** `right`: in the right column, where all show a picture of their own. */
export function exchangeCard(
  item: ExchangeItem,
  layout: Layout,
  right: boolean,
): ListCardView {
  // `right` counts only in columns; in any other layout the cover is chosen by `goods_type`,
  // whatever the caller passes.
  const img =
    layout === "columns" && right
      ? item.img
      : pointsCover(item.goods_type, item.img);
  return {
    name: item.name,
    cover: { img, ...squareCovers[layout], tag: item.goods_type_name ?? "" },
    price:
      Number(item.price) > 0
        ? { amount: String(item.price), word: "积分" }
        : { word: "免费" },
    priceLeads: true,
    count:
      layout === "strip"
        ? undefined
        : { text: `库存${capCount(item.stock_num)}` },
  };
}

export function assessCard(item: ProductCard, layout: Layout): ListCardView {
  const count = capCount(item.virtual_sales);
  // Rows alone get a fixed width, a dividing line and the longer wording. Every other layout is
  // treated like columns.
  const isRow = layout === "rows";
  return {
    name: item.name,
    cover: {
      img: item.img ?? "",
      width: isRow ? 336 : undefined,
      height: 168,
      tag: item.product_type_name ?? "",
    },
    badges: item.tags?.filter(Boolean),
    count: {
      text: isRow ? `共有${count}人参与考试` : `${count}人学习`,
      icon: images.assessHotIconImage,
    },
    divided: isRow,
  };
}

/**
 * The price is never hidden here: on iOS a voucher at 9.9 only loses its sign. `extra` carries the
 * offer, such as 全场满100立减10元.
 */
export function voucherCard(
  item: ProductCoupon,
  layout: Layout,
  around: CardSurroundings,
): ListCardView {
  return {
    name: item.name,
    cover: { img: item.img, ...courseCovers[layout], tag: "商品券" },
    extra: { text: couponOffer(item) },
    count: {
      text: `${capCount(item.virtual_sales)}人${layout === "columns" ? "购买" : "学习"}`,
      icon: images.learnerHotIconImage,
    },
    price: priceOf(item.price, around),
  };
}
