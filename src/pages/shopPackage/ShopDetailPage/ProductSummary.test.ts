/*
 * Mounts the real product summary in a DOM with data from the sample server and checks which words
 * it shows or leaves out. A row of the table names a product by its id and may override store
 * settings and product fields; `draw` lays these over common defaults, mounts the component and
 * hands back its host element. The test then searches the host's text. The mounted app is kept at
 * module level, so that it can be taken down after the test.
 */
import type { ProductDetail } from "@/common/api/product";
import * as shopApi from "@/common/api/shop_index";
import { useGlobalStore } from "@/common/store/global_store";
import { createEntry, pageKey } from "@/platform/pages";
import { createPinia, setActivePinia } from "pinia";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { createApp, h, nextTick, type App } from "vue";
import { detailOf } from "../../../../sample-server/catalogue/details";
import { findProduct } from "../../../../sample-server/catalogue/products";
import { createSchool } from "../../../../sample-server/school";
import ProductSummary from "./ProductSummary.vue";

let app: App | undefined;
// A new store for every test, so the settings of one row don't reach the next. It must be active
// before `draw` calls `useGlobalStore`.
beforeEach(() => {
  setActivePinia(createPinia());
  // The share button asks for its link.
  vi.spyOn(shopApi, "indexGetSharePlatform").mockResolvedValue(false);
});
afterEach(() => app?.unmount());

/**
 * Whatever a row leaves out keeps the defaults of `draw`, or isn't checked.
 */
interface Case {
  settings?: shopApi.StoreSettings;
  product?: Partial<ProductDetail>;
  shows?: string[];
  hides?: string[];
}

/** What the page says of a product of the sample school. */
async function draw(id: number, { settings, product }: Case) {
  // The row's settings are spread last: `college` turns `know_store_auth_open` from 1 into 3 and
  // leaves the other two as they are. All this happens before mounting, so the first render
  // already sees it.
  useGlobalStore().systemInfos = {
    know_store_auth_open: 1,
    question_has_img: 1,
    member_savings_top: 1,
    ...settings,
  };
  const detail = detailOf(
    { school: createSchool(), user: undefined, body: {} },
    findProduct(id),
  );
  const host = document.createElement("div");
  document.body.replaceChildren(host);
  // Overrides replace top-level fields whole, and one given as `undefined` blanks the sample's
  // value, as with `task_clock`. The spec comes from the sample detail, whatever the row
  // overrides.
  app = createApp(() =>
    h(ProductSummary, {
      product: { ...detail, goods_detail_is_show_barrage: 0, ...product },
      spec: detail.specs[0],
      live: undefined,
    }),
  );
  // Provided before mounting, since the component's setup can inject only what is there by then.
  app.provide(pageKey, createEntry("product")!);
  app.mount(host);
  await nextTick();
  return host;
}

const college = { know_store_auth_open: 3 } as const;
/**
 * The argument goes into `user_info.open`, the student's own state; the outer `open` stays 0 in
 * every offer.
 */
const offer = (open: number) => ({
  vip_recommend: {
    id: 2,
    name: "黄金会员",
    discount: 8.5,
    open: 0,
    user_info: { open },
    checked: { price: 1, valid_date: "year", valid_date_str: "" },
    price: 1,
    renewal_price: 1,
  },
});

// The first entry of a row fills the `%s` of the title, so it reads on from "shows".
test.each<[what: string, id: number, Case]>([
  [
    "a bank without pictures by its name, also while it is cheaper",
    502,
    {
      product: { head_imgs: [], is_discount: 1 },
      shows: ["题库初级会计实务", "折后价"],
    },
  ],
  [
    "a bank, which brings no tasks along and has no classes to fill",
    502,
    {
      product: { task_clock: undefined, task_exams: undefined, max_users: 100 },
      shows: ["已选时长", "保障"],
    },
  ],
  [
    "a price with its offers, and the name",
    305,
    {
      shows: ["热销中¥399.00", "满299减100", "双科精讲", "章节数", "已选时长"],
    },
  ],
  [
    "a flash sale in place of all of them",
    301,
    {
      shows: ["秒杀价¥299.00起", "¥599起", "限时秒杀", "距结束"],
      hides: ["热销中", "满299减100", "精讲班", "章节数"],
    },
  ],
  [
    "no old price of nothing beside it",
    301,
    { product: { original_price: 0 }, shows: ["秒杀价"], hides: ["¥0起"] },
  ],
  [
    "no old price that was the same",
    305,
    {
      product: { original_price: 399 },
      shows: ["热销中¥399.00"],
      hides: ["原价"],
    },
  ],
  [
    "a promotion in college mode too, without what belongs to buying",
    302,
    {
      settings: college,
      shows: ["折后价¥199.00起", "限时直降", "赠品"],
      hides: ["选择", "保障", "分享"],
    },
  ],
  [
    "no plain price in college mode",
    305,
    { settings: college, shows: ["双科精讲"], hides: ["¥", "任务", "免费"] },
  ],
  [
    "a question set by its pictures",
    801,
    { shows: ["历年真题集"], hides: ["章节数"] },
  ],
  ["neither without pictures", 802, { hides: ["易错题集"] }],
  [
    "or by its name, where the school wants no pictures",
    802,
    { settings: { question_has_img: 0 }, shows: ["易错题集", "已售 268"] },
  ],
  [
    "a level that is neither held nor open",
    305,
    {
      product: offer(2),
      shows: ["开通会员尊享多种福利特权", "立即续费"],
    },
  ],
  [
    "the saving card, whatever member discounts do",
    305,
    {
      settings: { member_savings_top: 2 },
      product: { ...offer(1), is_member_discount: 0 },
      shows: ["开通省钱卡尊享省钱福利特权", "立即开通"],
    },
  ],
  [
    "no saving card that isn't there",
    305,
    {
      settings: { member_savings_top: 2 },
      product: { vip_recommend: { ...offer(1).vip_recommend, id: 0 } },
      hides: ["立即开通"],
    },
  ],
  [
    "no end of an access without one, and no empty notes",
    305,
    {
      product: {
        power: 1,
        power_end_time: "",
        is_member_discount: 1,
        gift_integral: 0,
        cata_number: 0,
      },
      shows: ["章节数0"],
      hides: ["截止", "说明"],
    },
  ],
])("shows %s", async (_, id, given) => {
  const host = await draw(id, given);
  // Runs of white space shrink to one blank, and `textContent` joins neighbouring elements without
  // any, so an expected text may span several of them, such as a label and its price.
  const text = host.textContent?.replace(/\s+/g, " ") ?? "";
  for (const words of given.shows ?? []) expect(text).toContain(words);
  // Forbidden words are matched as substrings too: "¥0起" isn't found in "¥299.00起", while a bare
  // "¥" rules out any price with that sign.
  for (const words of given.hides ?? []) expect(text).not.toContain(words);
});
