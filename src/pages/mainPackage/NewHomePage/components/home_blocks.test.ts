/*
 * Mounts the blocks of the home page one at a time and checks their text and what a tap opens. The
 * calls for sales and for navigation are replaced by spies, and the navigation spies write short
 * notes into a shared list instead of leaving the page. Each test sets the reply or the props
 * first, then draws the block and waits, and only then reads or taps. The app and the list are
 * shared by the helpers, so they are renewed or cleared around each test.
 */
import * as product from "@/common/api/product";
import { useGlobalStore } from "@/common/store/global_store";
import * as products from "@/common/utils/goProduct";
import * as navigation from "@/common/utils/navigation";
import { pageKey, type PageEntry } from "@/platform/pages";
import { createPinia, setActivePinia } from "pinia";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { createApp, h, type App, type Component } from "vue";
import discountGoods from "./discountGoods.vue";
import RecommendClock from "./RecommendClock.vue";
import RecommendTiku from "./RecommendTiku.vue";
import skillGoods from "./skillGoods.vue";
import TrampCamp from "./TrampCamp.vue";

/**
 * Holds the latest app only. A test that draws twice has to unmount the first one itself, because
 * the clean-up afterwards reaches no further than this variable.
 */
let app: App;
/** What a tap has opened. */
let opened: string[];

/**
 * A timer runs after the promise callbacks already waiting, so mocked replies have arrived and Vue
 * has drawn them by then.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve));

/** A block, once whatever it asks for has come. */
async function draw(block: Component, props: object = {}) {
  const host = document.body.appendChild(document.createElement("div"));
  app = createApp(() => h(block, props));
  app.provide(pageKey, { key: 1 } as PageEntry);
  app.mount(host);
  await settled();
  return host;
}

/**
 * Taps the first button whose text contains the words. If there is none nothing happens, and only
 * the check of `opened` will notice.
 */
function tap(host: Element, words: string) {
  [...host.querySelectorAll("button")]
    .find(({ textContent }) => textContent?.includes(words))
    ?.click();
}

beforeEach(() => {
  // Must come first: `useGlobalStore` on the next line needs an active Pinia, and a fresh one
  // drops what the last test set, such as `osName`.
  setActivePinia(createPinia());
  useGlobalStore().systemInfos = { know_store_auth_open: 1 };
  opened = [];
  // Notes the last part of the address and the id, such as "QuestionDetailPage 7"; `trim` removes
  // the space left when there is no id.
  vi.spyOn(navigation, "openPage").mockImplementation((url, _kind, params) => {
    opened.push(`${url?.split("/").at(-1)} ${params?.id ?? ""}`.trim());
  });
  vi.spyOn(products, "goProduct").mockImplementation(async (id, type) => {
    opened.push(`product ${id} of type ${type}`);
  });
});
afterEach(() => {
  app.unmount();
  document.body.innerHTML = "";
});

const card = (
  more: Partial<product.ProductCard> = {},
): product.ProductCard => ({
  id: 7,
  product_type: 3,
  name: "好课",
  sale_price: 9,
  ...more,
});

/**
 * Each argument is one campaign with its list of goods. The outer id 70 differs from the product's
 * 7, so an address with the wrong id would show.
 */
function sell(...campaigns: Partial<product.ProductCard>[][]) {
  const reply = campaigns.map((goods) => ({
    goods: goods.map((more) => ({
      id: 70,
      product: { ...card(more), diff_price: 5, original_price: 14 },
    })),
  }));
  vi.spyOn(product, "productSales").mockResolvedValue(reply as never);
}

test("only the first discount campaign counts, even without products", async () => {
  sell([], [{ name: "别的活动" }]);
  const { textContent } = await draw(discountGoods);
  expect(textContent).toContain("拼手速，抢低价");
  expect(textContent).not.toContain("别的活动");
});

test.each([
  ["a bank to be bought", 5, "QuestionDetailPage 7"],
  ["a training camp", 9, "TrainingCampPage 7"],
])("a discount opens %s", async (_, product_type, page) => {
  sell([{ product_type }]);
  const host = await draw(discountGoods);
  // A tap on the card itself must open nothing; only its button leads on.
  host.querySelector("article")?.click();
  expect(opened).toEqual([]);
  tap(host, "去抢购");
  expect(opened).toEqual([page]);
});

test("without payment on iOS one discounted product has no sale price, several do", async () => {
  useGlobalStore().osName = "ios";
  sell([{ sale_price: 9.5 }]);
  const one = await draw(discountGoods);
  expect(one.textContent).toContain("原14");
  expect(one.textContent).not.toMatch(/9\.5|¥/);
  // The second `draw` overwrites `app`, so the first block would otherwise stay mounted.
  app.unmount();
  sell([{ sale_price: 9.5 }, { id: 8 }]);
  expect((await draw(discountGoods)).textContent).toContain("9.5");
});

test.each([
  ["fails", () => Promise.reject(new Error("offline"))],
  ["is refused", () => Promise.resolve(false)],
])("a flash sale that %s leaves nothing behind", async (_, answer) => {
  vi.spyOn(product, "productSales").mockImplementation(answer as never);
  expect((await draw(skillGoods)).textContent).toBe("");
});

test("a bank becomes the current one, a question set opens its page", async () => {
  const host = await draw(RecommendTiku, {
    data: [
      card({ id: 1, product_type: "5", name: "题库甲" }),
      card({ id: 2, product_type: 8, name: "题集乙" }),
    ],
  });
  tap(host, "题库甲");
  await settled();
  tap(host, "题集乙");
  expect(opened).toEqual(["product 1 of type 5", "product 2 of type 8"]);
});

test.each([
  [1, 0, "免费"],
  [1, "19.90", "¥19.90"],
  [2, 0, ""],
  [3, "19.90", ""],
] as const)(
  "store mode %s prices %s as '%s'",
  async (mode, sale_price, price) => {
    useGlobalStore().systemInfos = { know_store_auth_open: mode };
    const { textContent } = await draw(RecommendClock, {
      examdata: [card({ sale_price, virtual_sales: 1000 })],
    });
    // With white space gone, `$` ties the price to the end of the text: an empty price means that
    // nothing may follow the count. The 1000 sales read as 999+.
    expect(textContent?.replace(/\s/g, "")).toMatch(
      new RegExp(`共有999\\+人参与考试${price}$`),
    );
    expect(textContent).not.toContain("打卡督学");
  },
);

test("training camps count every student, and don't count none", async () => {
  const { textContent } = await draw(TrampCamp, {
    data: [card({ virtual_sales: 1000 }), card({ id: 8, virtual_sales: 0 })],
  });
  // Two cards give a single match, so the one with 0 shows no count, and 1000 is written out
  // instead of being cut to 999+.
  expect(textContent?.match(/\d+次学习/g)).toEqual(["1000次学习"]);
});
