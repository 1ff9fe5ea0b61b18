/*
 * Checks the builders of list cards without drawing anything. Each view is flattened into one line
 * of text, which is compared with the words expected for a given item, layout and surroundings.
 * The fixtures are spread from a few base objects, so a row of a table shows just what differs
 * from the ordinary case. Covers and dividing lines that the text can't show are checked
 * separately.
 */
import type { ProductCoupon } from "@/common/api/product_coupon";
import type { ProductCard } from "@/common/api/product_types";
import type { CardSurroundings } from "@/common/components/product_card";
import { images } from "@/settings";
import { expect, test } from "vitest";
import {
  assessCard,
  campCard,
  courseCard,
  exchangeCard,
  goodsCard,
  saleCard,
  voucherCard,
  type Layout,
  type ListCardView,
} from "./list_cards";

/**
 * The plain case that the others vary: prices allowed, covers for question banks, no iOS.
 */
const shop: CardSurroundings = {
  isShop: true,
  questionHasImg: 1,
  isIos: false,
  isIosPay: false,
};
const college = { ...shop, isShop: false };
const iPhone = { ...shop, isIos: true };
/**
 * An iPhone on which payment is allowed: the price comes back, still without its ¥ sign.
 */
const payingPhone = { ...iPhone, isIosPay: true };
const plain = { ...shop, questionHasImg: 0 };

/**
 * 1000 sales lie just above the limit of the count, so cards say 999+.
 */
const course: ProductCard = {
  id: 1,
  name: "",
  product_type: 3,
  product_type_name: "课程",
  sale_price: "9.90",
  virtual_sales: 1000,
};
const goods = { ...course, product_type: 1, product_type_name: "商品" };
/**
 * 999 sales lie exactly on the limit and are written without a plus.
 */
const bank = { ...course, product_type: 5, extra: "9道题", virtual_sales: 999 };

/** All that a card says, in the order of the eye. */
function words(view: ListCardView): string {
  const { cover, extra, badges = [], sale, count, price } = view;
  // A card without a price stays undefined here and is filtered out below, while `join` turns a
  // missing sign, amount or word into nothing.
  const cost = price && [price.sign, price.amount, price.word].join("");
  const end = view.priceLeads ? [cost, count?.text] : [count?.text, cost];
  // Only undefined is dropped. An empty tag stays in the list and leaves a space at the start of
  // the line.
  return [cover?.tag, extra?.text, ...badges, sale?.saved, ...end, sale?.old]
    .filter((text) => text !== undefined)
    .join(" ");
}

// The expected line also proves what is absent. A course on an iPhone ends after its count, while
// type 7 keeps a price there; `max_users` 3 turns the tag into 1V3, but not in the large layout.
test.each<[Partial<ProductCard>, Layout, CardSurroundings, string]>([
  [{}, "large", shop, "课程 999+人学习 ¥9.90"],
  [{}, "three", shop, "课程 999+ ¥9.90"],
  [{}, "strip", shop, "课程 999+人 ¥9.90"],
  [{ virtual_sales: 999 }, "strip", shop, "课程 999人 ¥9.90"],
  [{ sale_price: "0.00" }, "rows", shop, "课程 999+人学习 免费"],
  [{}, "rows", college, "课程 999+人学习"],
  [{}, "rows", iPhone, "课程 999+人学习"],
  [{}, "rows", payingPhone, "课程 999+人学习 9.90"],
  [{ product_type: 7 }, "rows", iPhone, "课程 999+人学习 9.90"],
  [{ product_type: 6, max_users: 3 }, "rows", shop, "1V3 999+人学习 ¥9.90"],
  [{ product_type: 6 }, "tabs", shop, "大班课 999+人学习 ¥9.90"],
  [{ product_type: 6, max_users: 3 }, "large", shop, "课程 999+人学习 ¥9.90"],
  [
    { is_user_free: 1, is_free_shipping: 1, is_presale: 1 },
    "columns",
    shop,
    "课程 包邮 会员免费 999+人学习 ¥9.90",
  ],
  [{ is_gift: 1 }, "three", shop, "课程 999+ ¥9.90"],
  [bank, "rows", shop, "课程 9道题 999人学习 ¥9.90"],
  [bank, "rows", plain, "9道题 999人学习 ¥9.90"],
  [bank, "tabs", plain, "999人学习 ¥9.90"],
])("a course with %o in %s", (item, layout, around, expected) => {
  // The item's own type also serves as the type of the section, as in a list that holds one kind.
  // Lists of mixed kinds are not covered by this table.
  const card = { ...course, ...item };
  expect(
    words(courseCard(card, layout, around, Number(card.product_type))),
  ).toBe(expected);
});

test("banks without covers are parted by lines", () => {
  // Three things have to meet: a bank, `questionHasImg` 0 and a layout of full rows.
  const isDivided = (layout: Layout, around: CardSurroundings) =>
    courseCard(bank, layout, around, 5).divided;
  expect(isDivided("rows", plain)).toBe(true);
  expect(isDivided("columns", plain)).toBe(false);
  expect(isDivided("rows", shop)).toBe(false);
});

/**
 * Not goods but sold through the same builder: it loses its cover in rows and its price in columns
 * on an iPhone.
 */
const data = { product_type: 2, product_type_name: "资料" };
test.each<[Partial<ProductCard>, Layout, CardSurroundings, string]>([
  [{}, "large", college, "商品 ¥9.90 销量999+"],
  [{}, "columns", iPhone, "商品 9.90 销量999+"],
  [{}, "three", shop, "商品 999+ ¥9.90"],
  [{}, "strip", shop, "商品 999+ ¥9.90"],
  [{}, "rows", shop, "商品 ¥9.90 销量：999+"],
  [{}, "tabs", shop, "商品 销量：999+ ¥9.90"],
  [data, "rows", iPhone, "9.90 销量：999+"],
  [data, "columns", iPhone, "资料 销量999+"],
  [data, "tabs", payingPhone, "资料 999+人学习 9.90"],
  [{ is_presale: 1 }, "rows", shop, "商品 预售 ¥9.90 销量：999+"],
  [
    { multi_item_discount: [{ number: 2, discount: 9 }] },
    "rows",
    shop,
    "商品 ¥9.90 销量：999+",
  ],
  [
    { is_gift: 1, multi_item_discount: [{ number: 2, discount: 9 }] },
    "rows",
    shop,
    "商品 赠 多件折扣 ¥9.90 销量：999+",
  ],
])("goods with %o in %s", (item, layout, around, expected) => {
  expect(words(goodsCard({ ...goods, ...item }, layout, around))).toBe(
    expected,
  );
});

const sale = {
  id: 1,
  product_type: 3,
  name: "",
  goods_type_name: "课程",
  price: 20,
  original_price: 50,
  discount_price: 30,
};
const voucher: ProductCoupon = {
  id: 1,
  name: "",
  img: "",
  product_type_name: "",
  discount_type: 2,
  discount_amount: 10,
  min_pay_amount: 100,
  price: 0,
  original_price: 0,
  virtual_sales: 1000,
};
/**
 * The empty tag must vanish; otherwise the joined words would have a double space.
 */
const assessment = { ...course, tags: ["报告", ""] };

// The views are built while the table is read, before any test runs, so a builder that throws
// stops the whole file from being collected, not just its own row.
test.each<[string, ListCardView, string]>([
  ["a sale", saleCard(sale, "rows", shop), "课程 ¥30 ¥20 原¥50"],
  ["a sale on iOS", saleCard(sale, "rows", iPhone), "课程 30 原50"],
  ["a strip of sales on iOS", saleCard(sale, "strip", iPhone), "课程 20"],
  [
    "a camp",
    campCard({ ...course, tag_str: "30天", sign_hot: 1 }),
    "课程 999+人学习 30天丨火热招生中",
  ],
  [
    "assessments in columns",
    assessCard(assessment, "columns"),
    "课程 报告 999+人学习",
  ],
  [
    "assessments in rows",
    assessCard(assessment, "rows"),
    "课程 报告 共有999+人参与考试",
  ],
  [
    "a free voucher",
    voucherCard(voucher, "columns", shop),
    "商品券 全场满100立减10元 999+人购买 免费",
  ],
  [
    "a voucher for any order on iOS",
    voucherCard({ ...voucher, discount_type: 1, price: 9.9 }, "rows", iPhone),
    "商品券 全场立减10元 999+人学习 9.9",
  ],
])("%s", (_name, view, expected) => expect(words(view)).toBe(expected));

test("points goods show what they are, except in the right column", () => {
  const coupon = {
    id: 1,
    name: "",
    img: "own.png",
    goods_type: 2,
    price: 50,
    stock_num: 1000,
  } as const;
  // `goods_type` 2 brings the shared coupon picture in place of the item's own, which only the
  // right column shows.
  const left = exchangeCard(coupon, "columns", false);
  expect(left.cover?.img).toBe(images.pointsCouponCoverImage);
  expect(exchangeCard(coupon, "columns", true).cover?.img).toBe("own.png");
  // The leading space comes from the missing `goods_type_name`, which becomes an empty tag. The
  // stock of 1000 is capped like a count of sales.
  expect(words(left)).toBe(" 50积分 库存999+");
  expect(words(exchangeCard({ ...coupon, price: 0 }, "strip", false))).toBe(
    " 免费",
  );
});
