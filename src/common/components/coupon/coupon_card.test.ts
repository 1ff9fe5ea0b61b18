/*
 * Mounts the coupon card once per row and looks for the words that lead to the matching products.
 * An absent list gives no such words, while an empty one does, even if `rang_name` is empty. The
 * host stays outside the document, since just its text is read.
 */
import { createPinia, setActivePinia } from "pinia";
import { expect, test } from "vitest";
import { createApp } from "vue";
import CouponCard from "./B-CouponCard.vue";

test.each([
  [undefined, "全场通用", false],
  [[], "指定商品可用", true],
  [[], "", true],
])(
  "%#: a list of products is led to, however little is in it",
  (products, rang_name, isLed) => {
    setActivePinia(createPinia());
    const host = document.createElement("div");
    const item = {
      coupon_id: 1,
      coupon_name: "名",
      rang_name,
      discount_type: 1,
      discount_amount: 5,
      min_pay_amount: 0,
      valid_end_time: "2030-01-01",
      status_str: "立即使用",
      tab_type: "wait",
      products,
    };
    const app = createApp(CouponCard, { item });
    app.mount(host);
    expect(host.textContent.includes("查看适用商品")).toBe(isLed);
    app.unmount();
  },
);
