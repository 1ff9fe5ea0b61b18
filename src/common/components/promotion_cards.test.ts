/*
 * Mounts the two promotion cards and compares the text of their foot, first with the store as it
 * starts and then as an iPhone on which payment is off.
 */
import { useGlobalStore } from "@/common/store/global_store";
import { createPinia, setActivePinia } from "pinia";
import { beforeEach, expect, test } from "vitest";
import { createApp, type Component } from "vue";
import CommonCard from "./B-GoodsCommonCard.vue";
import GoodsItem from "./B-GoodsItem.vue";

// Each row needs a fresh store, since the test body leaves osName at "ios" and the next row must
// begin without it.
beforeEach(() => setActivePinia(createPinia()));

function footOf(card: Component, data: object): string {
  const host = document.createElement("div");
  const app = createApp(card, { data, mode: "row" });
  app.mount(host);
  const text = host.querySelector(".bottom")?.textContent?.trim() ?? "";
  app.unmount();
  return text;
}

const product = { id: 1, name: "名", product_type: 6, virtual_sales: 1000 };
const gift = { product_id: 1, product_name: "名", sale_num: 1000 };

// The texts run together: "¥59999+人学习" is ¥59 and then 999+, "¥891000人学习" is ¥8, the old price 9
// and then 1000. A row without a fourth item expects the same text on both phones.
test.each([
  [CommonCard, { sale_price: 0, price: 59 }, "¥59999+人学习", "999+人学习"],
  [CommonCard, { sale_price: 0, product_type: 3 }, "免费999+人学习"],
  [
    CommonCard,
    { sale_price: 9, product_type: 1, virtual_sales: 999 },
    "¥9销量：999",
    "销量：999",
  ],
  [
    GoodsItem,
    { sale_price: 0, price: 128, product_type: 6 },
    "¥1281000人学习",
    "1000人学习",
  ],
  [
    GoodsItem,
    { sale_price: "0.00", price: 128, product_type: 3 },
    "免费1000人学习",
  ],
  [GoodsItem, { sale_price: "", price: "", product_type: 3 }, "免费1000人学习"],
  [
    GoodsItem,
    { sale_price: 8, original_price: 9, product_type: 3 },
    "¥891000人学习",
    "891000人学习",
  ],
])(
  "%#: what it costs, and on a phone that can't pay",
  (card, data, text, onIos = text) => {
    const record = { ...(card === CommonCard ? product : gift), ...data };
    expect(footOf(card, record)).toBe(text);
    useGlobalStore().osName = "ios";
    useGlobalStore().isIosPay = false;
    expect(footOf(card, record)).toBe(onIos);
  },
);

// An empty array is truthy in JavaScript, so a bare truth test on the coupon would draw the badge.
test("the server's empty list is no coupon", () => {
  const host = document.createElement("div");
  const data = { ...product, sale_price: 9, coupon: [] };
  const app = createApp(CommonCard, { data, mode: "row" });
  app.mount(host);
  expect(host.textContent).not.toContain("券");
  app.unmount();
});
