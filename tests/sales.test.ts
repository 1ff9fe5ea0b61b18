/*
 * Checks sale pages in a browser: countdowns, campaigns and their periods, what is shown after a
 * return, and lists too long to be built whole. Most tests use sell to decide what the server
 * answers for sales, and call it again when a sale is to change while the student is elsewhere.
 * The page notices such a change at its next request, which comes with the end of a sale or a
 * return. Some tests stop the browser's clock to reach an end at once, and some hold on to a DOM
 * node to see whether the page keeps its cards.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type {
  DiscountCampaign,
  FlashSaleItem,
} from "../src/common/api/product";
import type { PromotionItem } from "../src/common/api/user";
import type { MemberLevel, MemberOffers } from "../src/common/api/vip_level";
import { findProduct } from "../sample-server/catalogue/products";
import { Refusal } from "../sample-server/school";
import { storeSettings } from "../sample-server/families/shop_index";
import { turnAway, useJourney } from "./app";

const journey = useJourney();
const main = "/pages/mainPackage";
const shop = "/pages/shopPackage";
const flashTab = `${main}/SkillCenterPage/SkillCenterPage`;
const flashPage = `${shop}/skillCenterPage/skillCenterPage`;
const discountPage = `${shop}/discountCenterPage/discountCenterPage`;

/**
 * The number of requests for sales so far; tests compare it before and after an event.
 */
const asked = () => journey.received("/product/sales").length;
const inSeconds = (more: number) => Math.floor(Date.now() / 1000) + more;
const buyButton = (page: Page) => page.getByRole("button", { name: "去抢购" });

/** The sale is what the test makes of it, from now on. */
async function sell<Sale>(type: string, change: (sales: Sale[]) => unknown) {
  const sales = (await journey.call("/product/sales", { type })) as Sale[];
  const { interfere } = journey.app.server;
  interfere.set("/product/sales", () => change(structuredClone(sales)));
}

test("a flash sale that ends is asked for once more, and is gone", async () => {
  // Half a minute over, since the phone's clock starts a little later.
  const [soon, later] = [inSeconds(3030), inSeconds(90_600)];
  await sell<FlashSaleItem>("seckill", ([first, second]) => [
    { ...first, end_time: soon, sale_price: 0, price: 42 },
    { ...second, end_time: later },
  ]);
  const page = await journey.open(flashPage, { stopClock: true });
  await buyButton(page).nth(1).waitFor();
  await page.clock.runFor(1000);
  const timers = page.getByRole("timer");
  await expect.poll(() => timers.first().innerText()).toMatch(/^50\s*分/);
  expect(await timers.nth(1).innerText()).toMatch(/^1\s*天\s*01\s*时/);
  // The sale price of the first product is 0, and the page shows its price of 42.
  await page.getByText("42").waitFor();

  // The phone's clock is ahead: the server still sends what has ended.
  const before = asked();
  // 3100 seconds, which is past the first end at 3030 but far from the second at 90,600.
  await page.clock.fastForward(3_100_000);
  await expect.poll(asked).toBe(before + 1);
  // The answer still holds the ended sale. Its timer has to rest at zero and must not ask again
  // every second.
  await page.clock.runFor(5000);
  expect(await timers.first().innerText()).toMatch(/^00\s*分\s*00\s*秒$/);
  expect(asked()).toBe(before + 1);

  await sell<FlashSaleItem>("seckill", () => []);
  // With the 25 hours added here the clock is past the second end too. That brings another
  // request, now answered with an empty list.
  await page.clock.fastForward(90_000_000);
  await page.getByText("暂无数据").waitFor();
});

test("the whole card opens its product, and the sale is loaded anew on return; the arrow leads home", async () => {
  const page = await journey.open(flashPage);
  await buyButton(page).nth(1).waitFor();
  // A handle stands for this one DOM node, whereas a locator would also find a new card in its
  // place.
  const other = await buyButton(page).nth(1).elementHandle();
  await page.getByText("教师资格证应试教材").click();
  await page.waitForURL(/GoodsDetailPage\?id=101/);
  // The first product leaves the sale while its own page is open.
  await sell<FlashSaleItem>("seckill", ([, second]) => [second]);
  await page.goBack();
  await page.getByText("教师资格证应试教材").waitFor({ state: "detached" });
  // Cards made anew would lose the place where the student was in the list.
  expect(await other?.isVisible()).toBe(true);
  await page.getByRole("button", { name: "返回首页" }).click();
  await page.waitForURL(/NewHomePage/);
});

test.each([
  ["a flash sale", flashPage],
  ["the ranking", `${shop}/ShopGoodsRankPage/ShopGoodsRankPage?product_type=5`],
  ["the cart", "/pages/userPackage/MyCartListPage/MyCartListPage"],
])("a bank that %s offers is bought on its own page", async (_, route) => {
  const bank = findProduct(502).card;
  // The bank is put into the recommendations as well as the flash sale, so that each of the three
  // pages has it to offer.
  const { interfere } = journey.app.server;
  interfere.set("/product/recommend", () => [bank]);
  await sell<FlashSaleItem>("seckill", ([first]) => [
    { ...first, product_id: 502, product_type: 5, product_name: bank.name },
  ]);
  const page = await journey.open(route, { signedIn: true });
  await page.getByText(bank.name).click();
  await page.waitForURL(/QuestionDetailPage\?id=502/);
  await page.getByRole("button", { name: "立即抢购" }).waitFor();
  await page.goBack();
  await page.waitForURL(`**${route}`);
});

test("a sale that fails to load offers another try", async () => {
  const { interfere } = journey.app.server;
  // Clearing the interference lets the retry succeed, so it has to be set again for the second
  // page.
  for (const route of [flashPage, discountPage]) {
    interfere.set("/product/sales", () => {
      throw new Refusal("服务器繁忙");
    });
    const page = await journey.open(route);
    const retry = page.getByRole("button", { name: "重试" });
    await retry.waitFor();
    interfere.clear();
    await retry.click();
    await buyButton(page).first().waitFor();
  }
});

test("a college shares the flash sale from its tab alone", async () => {
  storeSettings(journey.app.server.school).know_store_auth_open = 3;
  const share = { name: "分享本页" };
  const tab = await journey.open(flashTab);
  await tab.getByRole("button", share).waitFor();
  await tab.getByRole("navigation", { name: "主导航" }).waitFor();
  const page = await journey.open(flashPage);
  // The page must have its content before the absence of a button means anything.
  await buyButton(page).first().waitFor();
  expect(await page.getByRole("button", share).count()).toBe(0);
});

test("a period tells its own time; another campaign starts afresh", async () => {
  // One product stands in both campaigns, and twice in the first.
  await sell<DiscountCampaign>("limit_discount", ([first, second]) => {
    // The same offer goes into the first campaign twice and into the second between two others.
    // After the change of tab exactly the three of the second may be left.
    const [offer] = first?.goods ?? [];
    const [before, after] = second?.goods ?? [];
    // No hour ends while the test looks at them.
    const periods = second?.period_time_attr?.map((period, index) => ({
      ...period,
      end: Math.floor(Date.now() / 1000) + (index + 0.5) * 3600,
    }));
    return [
      { ...first, goods: [offer, offer] },
      {
        ...second,
        goods: [before, offer, after],
        period_time_attr: periods,
      },
    ];
  });
  const page = await journey.open(discountPage);
  await page.getByRole("tab", { name: "整点特惠" }).click();
  await page.getByText("四六级核心词汇便携手册").waitFor();
  expect(await buyButton(page).count()).toBe(3);
  const running = page.getByRole("button", { name: "抢购中(8折)" });
  const coming = page.getByRole("button", { name: "即将开抢(8折)" });
  const isPressed = (period: typeof running) =>
    period.getAttribute("aria-pressed");
  // Parsing stops at the first character that is no digit, so of the whole timer only the leading
  // number is read.
  const hours = async () =>
    parseInt(await page.getByRole("timer").innerText(), 10);
  const left = await hours();
  expect(await isPressed(running)).toBe("true");
  await coming.click();
  await expect.poll(hours).toBe(left + 1);
  expect(await isPressed(running)).toBe("false");
  await running.click();
  await expect.poll(hours).toBe(left);

  // A period chosen in one campaign is forgotten when another campaign is opened, even if the
  // student comes back to the first.
  await coming.click();
  await page.getByRole("tab", { name: "限时直降" }).click();
  await page.getByRole("tab", { name: "整点特惠" }).click();
  expect(await isPressed(coming)).toBe("false");

  // Only the button acts.
  await page.getByText("四六级核心词汇便携手册").click();
  expect(page.url()).toContain(discountPage);
  await buyButton(page).first().click();
  await page.waitForURL(/GoodsDetailPage/);
});

test("when the selected campaign is gone after a return, the first one is shown", async () => {
  const page = await journey.open(discountPage);
  await page.getByRole("tab", { name: "整点特惠" }).click();
  await page.getByRole("button", { name: "即将开抢" }).click();
  await buyButton(page).first().click();
  await page.waitForURL(/GoodsDetailPage/);
  // Only the first campaign is left, and it has no periods. The tab that was selected before the
  // purchase page no longer exists.
  await sell<DiscountCampaign>("limit_discount", ([first]) => [
    { ...first, type: 2, period_time_attr: [] },
  ]);
  await page.goBack();
  await page.getByRole("tab", { name: "限时直降", selected: true }).waitFor();
  await buyButton(page).first().waitFor();
  // It has nothing to count down to.
  expect(await page.getByRole("timer").count()).toBe(0);
});

test("after a return, the same campaign and period are marked and counted, wherever they are by then", async () => {
  const page = await journey.open(discountPage);
  await page.getByRole("tab", { name: "整点特惠" }).click();
  const coming = page.getByRole("button", { name: "即将开抢(8折)" });
  const hours = async () =>
    parseInt(await page.getByRole("timer").innerText(), 10);
  const left = await hours();
  await coming.click();
  await expect.poll(hours).toBe(left + 1);
  await buyButton(page).first().click();
  await page.waitForURL(/GoodsDetailPage/);
  // The hourly campaign moves from second to first place, and its selected period does too, as the
  // one before it is cut off. A page that remembered positions would now mark the wrong ones.
  await sell<DiscountCampaign>("limit_discount", ([, hourly, ...others]) => [
    { ...hourly, period_time_attr: hourly?.period_time_attr.slice(1) },
    ...others,
  ]);
  await page.goBack();
  await page
    .getByRole("tab", { name: "限时直降" })
    .waitFor({ state: "detached" });
  await page.getByRole("tab", { name: "整点特惠", selected: true }).waitFor();
  expect(await coming.getAttribute("aria-pressed")).toBe("true");
  // The timer must still count down to the selected period, one hour more than the one that has
  // gone.
  expect(await hours()).toBe(left + 1);
});

/** As many as some schools have, all named by their place. */
const hundreds = <Row>(
  [row]: Row[],
  named: (name: string, index: number) => Partial<Row>,
) =>
  Array.from({ length: 300 }, (_, index) => ({
    ...row,
    ...named(`第${index + 1}件`, index),
  }));
const withBenefits = (level: MemberLevel) => ({
  ...level,
  exclusive_products: hundreds(level.exclusive_products, (name) => ({ name })),
});

// Each case has a page, the path that feeds it and a function that blows up the reply. Because the
// parameter is typed never, functions for quite different replies fit into one table.
test.each<[string, string, (reply: never) => unknown]>([
  [
    flashPage,
    "/product/sales",
    (sales: FlashSaleItem[]) =>
      hundreds(sales, (product_name) => ({ product_name })),
  ],
  [
    discountPage,
    "/product/sales",
    ([campaign]: [DiscountCampaign]) => {
      // In a campaign the name belongs to the product inside each row, so that has to be copied
      // and renamed.
      const [{ product }] = campaign.goods as [DiscountCampaign["goods"][0]];
      const goods = hundreds(campaign.goods, (name) => ({
        product: { ...product, name },
      }));
      return [{ ...campaign, goods }];
    },
  ],
  [
    "/pages/userPackage/MyShareListPage/MyShareListPage",
    "/user/myPromotion",
    (products: PromotionItem[]) => hundreds(products, (name) => ({ name })),
  ],
  [
    "/pages/userPackage/MyUsercenterPage/MyUsercenterPage",
    "/vipLevel/list",
    ({ list, ...offers }: MemberOffers) => ({
      ...offers,
      list: list.slice(0, 1).map(withBenefits),
    }),
  ],
  [
    "/pages/userPackage/MyUsercenterPage/MyUserPackagePage?level_id=2&levelval=exclusive",
    "/vipLevel/detail",
    withBenefits,
  ],
])(
  "of hundreds of products on %s only those near the screen are built, also at the last",
  async (route, path, change) => {
    journey.app.server.interfere.set(path, async (_, answer) =>
      change((await answer()) as never),
    );
    const page = await journey.open(route, { signedIn: true });
    const rows = page.getByText(/第\d+件$/);
    await rows.first().waitFor();
    // All 300 are in the reply, so a small count shows that the others haven't been built.
    expect(await rows.count()).toBeLessThan(100);
    const last = page.getByText(/第300件$/);
    // Never past the list: on some pages more follows.
    while (!(await last.count())) {
      // Bringing the last built row into view makes the page build the ones after it, and so on
      // step by step to the 300th.
      await rows.last().evaluate((row) => row.scrollIntoView());
    }
    await last.scrollIntoViewIfNeeded();
    // At the end the count must be small again: rows left behind at the top are removed.
    await expect.poll(() => rows.count()).toBeLessThan(100);
  },
);

test("what the student looks at stays in its place when sales above it end", async () => {
  // How many sales at the top are over. The function given to sell reads it at each request, so
  // raising it changes the next answer.
  let ended = 0;
  // Names and ids are given before the ended rows are cut off, so a product keeps both when those
  // above it vanish. The stock falls along with it, from 100 to 96 after four have ended.
  await sell<FlashSaleItem>("seckill", (sales) =>
    hundreds(sales, (product_name, product_id) => ({
      product_name,
      product_id,
      stock_num: 100 - ended,
    })).slice(ended),
  );
  const page = await journey.open(flashPage);
  // The leading 第 keeps the 121st and 221st rows from matching.
  const seen = page.getByRole("listitem").filter({ hasText: "第21件" });
  await page.getByText("第1件").waitFor();
  await page.mouse.move(200, 600);
  // The row isn't built until the list is scrolled near it.
  while (!(await seen.count())) await page.mouse.wheel(0, 500);
  await seen.evaluate((row) => row.scrollIntoView({ block: "center" }));
  const card = await seen.elementHandle();
  // A card that was taken out of the page has no box, and -1 then fails the checks.
  const place = async () => (await card?.boundingBox())?.y ?? -1;
  await expect.poll(place).toBeGreaterThan(200);
  const before = await place();

  ended = 4;
  await page.evaluate(turnAway, [true, false]);
  // This stock appears only in the new answer, so the list has been replaced by the time the place
  // is measured again.
  await seen.getByText("仅剩96件").waitFor();
  // Four cards fewer above would shift the row by their full height if the page didn't make up for
  // it; under 3 pixels are allowed for rounding.
  expect(Math.abs((await place()) - before)).toBeLessThan(3);
});
