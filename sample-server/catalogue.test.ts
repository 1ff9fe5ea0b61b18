/*
 * Calls the sample server's handlers directly by path, with no network between, and compares what
 * different pages say about the same product, price or sale. One school and its first student
 * serve the whole file, so what a test claims, gives or sets stays for the tests after it. Several
 * tests therefore first check that something is not yet owned. Tests that depend on time move a
 * fake clock, which is put back after each of them.
 */
import { afterEach, expect, test, vi } from "vitest";
import type { AreaNode } from "../src/common/api/address";
import type { PriceQuote } from "../src/common/api/order";
import type {
  DiscountCampaign,
  FlashSaleItem,
  MultiItemZone,
  OwnedProduct,
  ProductCard,
  ProductDetail,
} from "../src/common/api/product";
import { giveProduct } from "./catalogue/owned";
import { findProduct, products } from "./catalogue/products";
import { closeSalesAt } from "./catalogue/sale_times";
import { handlers as addressHandlers } from "./families/address";
import { handlers as orderHandlers } from "./families/order";
import { handlers as productHandlers } from "./families/product";
import { handlers as bankHandlers } from "./families/question_bank";
import { handlers as settingsHandlers } from "./families/settings";
import { handlers as shopHandlers } from "./families/shop_index";
import { handlers as ownedHandlers } from "./families/owned";
import { joinHandlers } from "./handlers";
import { createSchool, type SampleUser } from "./school";

const handlers = joinHandlers([
  addressHandlers,
  orderHandlers,
  productHandlers,
  bankHandlers,
  settingsHandlers,
  shopHandlers,
  ownedHandlers,
]);
const school = createSchool();
const [user] = school.users;

/**
 * Errors thrown by a handler pass straight through, which the toThrow checks rely on. A path
 * without a handler gives undefined instead of an error, and callers cast the result to the type
 * they expect.
 */
function ask(path: string, body: Record<string, unknown>): unknown {
  return handlers[path]?.({ school, user, body });
}

// Runs after failed tests too. Without it the tests that follow would go on living in 2031.
afterEach(() => {
  vi.useRealTimers();
});

test("refuses two handlers for one address", () => {
  expect(() => joinHandlers([productHandlers, productHandlers])).toThrow(
    "Two handlers for /product/",
  );
});

test("every product has a page whose prices and promotions agree", () => {
  // Counts distinct product types, so adding or dropping a type in the catalogue means changing
  // this number.
  expect(new Set(products.map(({ type }) => type)).size).toBe(14);
  for (const { id, card } of products) {
    const detail = ask("/product/detail", { id: String(id) }) as ProductDetail;
    // A product without specs falls back to a price of -1, which then fails against the price on
    // its card instead of crashing here. Only the first spec is compared.
    const [{ sale_price, activity } = { sale_price: -1, activity: undefined }] =
      detail.specs;
    // Where an activity is running, the card must show the activity's price, otherwise the
    // ordinary one of the spec.
    expect(activity?.type ? activity.act_price : sale_price).toBe(
      card.sale_price,
    );
    expect(Boolean(detail.seckill)).toBe(card.is_seckill === 1);
    expect(Boolean(detail.discount)).toBe(card.is_discount === 1);
  }
});

/**
 * Ids of what the student owns of one type, asked anew at each call. The limit of 99 is there to
 * get them all in one answer.
 */
const mine = (type: number) =>
  (ask("/user/myProduct", { type, limit: 99 }) as OwnedProduct[]).map(
    ({ product_id }) => product_id,
  );

test("what is claimed for nothing is owned; what costs money is not given away", () => {
  // Makes sure the product isn't owned beforehand, otherwise the check after the claim would prove
  // nothing.
  expect(mine(10)).not.toContain(1004);
  ask("/product/getFreePower", { product_id: 1004 });
  expect(mine(10)).toContain(1004);
  expect(() => ask("/product/getFreePower", { product_id: 502 })).toThrow(
    "需要购买",
  );
  // The refusal must also have left nothing behind.
  expect(mine(5)).not.toContain(502);
});

test("what a class or a bundle teaches opens with it", () => {
  if (!user) throw new Error("no student");
  expect([mine(3), mine(5)].flat()).not.toContain(302);
  // Only 402 and 701 are given. 301, 302 and 502 must then appear by themselves, while the list of
  // type 1 stays empty.
  for (const id of [402, 701])
    giveProduct({ school, user, body: {} }, findProduct(id), 0);
  expect(mine(3)).toEqual(expect.arrayContaining([301, 302]));
  expect(mine(5)).toContain(502);
  expect(mine(1)).toEqual([]);
});

test("what has ended is for sale again, on its page as in the list", () => {
  const rows = ask("/user/myProduct", { type: 3, limit: 99 }) as OwnedProduct[];
  // Picks the product that ends first. The dates are text with the year in front, as their use in
  // a timestamp below shows, so comparing them as text follows time. Without rows, reduce throws,
  // so the student must own something of type 3.
  const first = rows.reduce((a, b) => (b.end_time < a.end_time ? b : a));
  const detail = () =>
    ask("/product/detail", { id: first.product_id }) as ProductDetail;
  expect(detail()).toMatchObject({ power: 1, power_end_time: first.end_time });
  vi.useFakeTimers();
  // The last day itself still counts: at 23:00 the product is open, and two hours later, at 01:00
  // of the next day, it is closed.
  vi.setSystemTime(new Date(`${first.end_time}T23:00:00`));
  expect(detail().power).toBe(1);
  vi.setSystemTime(Date.now() + 2 * 3_600_000);
  expect(detail().power).toBe(0);
  expect(mine(3)).not.toContain(first.product_id);
});

test("sales last however long the server runs, and end on product pages when their lists say so", () => {
  const detail = (id: number) =>
    ask("/product/detail", { id }) as ProductDetail;
  vi.useFakeTimers();
  // Two moments far apart, the first second of a year and the last second of a day, to catch sales
  // tied to fixed dates or failing around midnight.
  for (const day of ["2031-01-01T00:00:00", "2031-03-09T23:59:59"]) {
    vi.setSystemTime(new Date(day));
    // The clock counts milliseconds and the end times are in seconds.
    const now = Date.now() / 1000;
    const flash = ask("/product/sales", { type: "seckill" }) as FlashSaleItem[];
    expect(flash.length).toBeGreaterThan(0);
    for (const { product_id, end_time } of flash) {
      expect(end_time).toBeGreaterThan(now);
      expect(detail(product_id).seckill?.detail.end_time).toBe(end_time);
    }
    const campaigns = ask("/product/sales", {
      type: "limit_discount",
    }) as DiscountCampaign[];
    // A campaign runs either by its own type or because one of its periods is running now.
    const isRunning = ({ type, period_time_attr }: DiscountCampaign) =>
      type === 1 || period_time_attr.some((period) => period.type === 1);
    // Fixes the order of the campaigns as well: the first two run at both moments, the last two at
    // neither.
    expect(campaigns.map(isRunning)).toEqual([true, true, false, false]);
    for (const campaign of campaigns.filter(isRunning)) {
      const { end_time, period_time_attr, goods } = campaign;
      const running = period_time_attr.find(({ type }) => type === 1);
      // With periods, the campaign must end when its running period does. Without any, the end is
      // compared with itself and passes.
      expect(running?.end ?? end_time).toBe(end_time);
      expect(end_time).toBeGreaterThan(now);
      expect(goods.length).toBeGreaterThan(0);
      for (const { product } of goods) {
        expect(detail(product.id).discount?.detail.end_time).toBe(end_time);
      }
    }
  }
});

test("the second piece is cheaper where the product says so", () => {
  const quote = (number: number) =>
    (
      ask("/order/calcPrice", {
        product_id: "106",
        attr_id: "",
        number,
      }) as PriceQuote
    ).priceData;
  // One piece costs 36. Two come to 72, less 3.6, a tenth of the second piece, which leaves 68.4.
  expect(quote(1)).toEqual({ price: 36, payAmount: 36, discountAmount: 0 });
  expect(quote(2)).toEqual({ price: 72, payAmount: 68.4, discountAmount: 3.6 });
});

test("every province has cities, and every city districts", () => {
  const provinces = ask("/address/thirdarea", {}) as AreaNode[];
  const cities = provinces.flatMap(({ sub }) => sub);
  expect(provinces.every(({ sub }) => sub.length > 0)).toBe(true);
  expect(cities.every(({ sub }) => sub.length > 0)).toBe(true);
});

test.each([
  { product_type: 3 },
  { product_type: 3, sortType: "real_sales", pricesort: "desc" },
  { product_type: 1, sortType: "sort_price", pricesort: "asc", cate_id: 1 },
  { product_type: 3, sub_cate_id: 32, keyword: "护理" },
])("the pages of %o hold everything once, in order", (query) => {
  const { sortType, pricesort } = query;
  const rows: ProductCard[] = [];
  // Reads on until a page has fewer than ten cards, so it depends on ten being the page size when
  // no limit is sent. If the total is a multiple of ten, one more empty page ends the loop.
  for (let page = 1, size = 10; size === 10; page += 1) {
    const next = ask("/product/list", { ...query, page }) as ProductCard[];
    size = next.length;
    rows.push(...next);
  }
  // The expected set is computed from the catalogue without the handler. Categories match by their
  // leading digits, and the narrower sub_cate_id goes before cate_id. With neither, the prefix is
  // empty and matches all.
  const wanted = products.filter(
    ({ type, category, card }) =>
      type === query.product_type &&
      String(category).startsWith(
        String(query.sub_cate_id ?? query.cate_id ?? ""),
      ) &&
      card.name.includes(query.keyword ?? ""),
  );
  const ids = rows.map(({ id }) => id);
  expect(ids.length).toBeGreaterThan(1);
  // Both sides are sorted the same way, so only content counts here. A card shown on two pages
  // makes the list too long and fails.
  expect([...ids].sort()).toEqual(wanted.map(({ id }) => id).sort());
  const figures = rows.map((card) =>
    Number(sortType === "sort_price" ? card.sale_price : card.virtual_sales),
  );
  const sign = pricesort === "asc" ? 1 : -1;
  // Compares figures and not ids, so cards with equal figures may stand in either order. Queries
  // without a sort are not checked for order.
  if (sortType) {
    expect(figures).toEqual([...figures].sort((a, b) => (a - b) * sign));
  }
});

test("no two products share a name", () => {
  const names = products.map(({ card }) => card.name);
  // indexOf finds the first place of a name, so exactly the repeats are left and appear in the
  // failure message.
  expect(names.filter((name, i) => names.indexOf(name) !== i)).toEqual([]);
});

test("when a sale ends, the usual price is back everywhere", () => {
  vi.useFakeTimers({ now: new Date("2031-01-01T10:10:00") });
  const [flash, discounted] = [101, 103];
  // Reads the price from the list, the product page and the quote, and demands that all three
  // agree before returning it.
  const prices = () =>
    [flash, discounted].map((product_id) => {
      const listed = ask("/product/list", { product_type: 1, limit: 99 });
      const card = (listed as ProductCard[]).find(
        ({ id }) => id === product_id,
      );
      const page = ask("/product/detail", { id: product_id }) as ProductDetail;
      const { priceData } = ask("/order/calcPrice", {
        product_id,
        number: 1,
      }) as PriceQuote;
      expect(page.sale_price).toBe(card?.sale_price);
      expect(priceData.payAmount).toBe(card?.sale_price);
      return [card?.sale_price, !!page.seckill, !!page.discount];
    });
  ask("/sample/settings", { sales_end_in: 5 });
  expect(prices()).toEqual([
    [59, true, false],
    [25, false, true],
  ]);
  // Moves the clock by exactly the five seconds set above, so a sale must already be over at its
  // very end and not only after it.
  vi.advanceTimersByTime(5000);
  expect(prices()).toEqual([
    [88, false, false],
    [32, false, false],
  ]);
  expect(ask("/product/sales", { type: "seckill" })).toEqual([]);
  closeSalesAt();
});

test("a student's choice of rows or columns holds over the shop's, for that student alone", () => {
  // Calls the handler itself because ask always sends the student. Left out, the reader is a
  // visitor who is not signed in.
  const shownTo = (reader?: SampleUser) =>
    handlers["/index/getGoodsSetStyle"]?.({ school, user: reader, body: {} });
  // The student chooses before the shop's setting changes, so the test would notice if the later
  // change overwrote the choice.
  ask("/user/changeShowGoodsType", { showGoodsType: 2 });
  ask("/sample/settings", { cate_style: 2, show_goods_type: 1 });
  expect(shownTo(user)).toMatchObject({ cate_style: 2, show_goods_type: 2 });
  expect(shownTo()).toMatchObject({
    cate_style: 2,
    show_goods_type: 1,
  });
  // The name is misspelt on purpose: an unknown setting must be refused and not quietly stored.
  expect(() => ask("/sample/settings", { cate_stile: 2 })).toThrow("没有这项");
});

test("the zone of a discount for several pieces holds the goods with the same steps", () => {
  const zone = (product_id: number) =>
    (ask("/product/getMultiItemProduct", { product_id }) as MultiItemZone).list;
  const list = zone(103);
  expect(list.map(({ id }) => id)).toContain(106);
  for (const { multi_item_discount, specs } of list) {
    expect(multi_item_discount).toEqual(list[0]?.multi_item_discount);
    expect(specs?.length).toBeGreaterThan(0);
  }
  // For this product the answer is an empty list, not an error.
  expect(zone(101)).toEqual([]);
});
