/*
 * Drives the shop page in a browser and judges it by what is shown and by the list requests the
 * server has received. The journey keeps the request bodies, so a test can count the questions as
 * well as read their fields. Each test sets the school's cate_style before the shop opens, 0 for
 * the tabs and 1 for the column, because the page is laid out by it.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { designStyle } from "../sample-server/families/shop_index";
import { useJourney } from "./app";

const journey = useJourney();
const shop = "/pages/mainPackage/ShopCenterPage/ShopCenterPage";

/**
 * A function, so that each poll reads the requests that have arrived by then.
 */
const asked = () => journey.bodies("/product/list");
const goods = (page: Page) => page.locator(".product-card");

test("goods are found by tab, by menu and by words, and each choice asks once", async () => {
  designStyle(journey.app.server.school).cate_style = 0;
  const page = await journey.open(shop, { signedIn: true });
  await goods(page).first().waitFor();
  await page.getByRole("complementary", { name: "广告" }).waitFor();
  // With an array, toMatchObject also compares the length, so a second request on opening would
  // fail here.
  expect(asked()).toMatchObject([{ product_type: 1, cate_id: 1, page: 1 }]);

  await page.getByRole("tab", { name: "财会考试" }).click();
  await goods(page).first().waitFor();
  await page.getByRole("button", { name: "选择分类" }).click();
  const menu = page.getByRole("dialog", { name: "选择分类" });
  await menu.getByRole("button", { name: "教师资格" }).click();
  // The tabs above the menu follow it.
  await page.getByRole("tab", { name: "教师资格", selected: true }).waitFor();
  // The whole history is compared: 1 on opening, 2 from the tab, and 1 again from the menu.
  await expect
    .poll(() => asked().map(({ cate_id }) => cate_id))
    .toEqual([1, 2, 1]);

  await menu.getByRole("button", { name: "初中" }).click();
  await page.waitForURL(/classificationSecond.*product_type=1/);
  // The ampersand ends the number, so that 120 would not pass for 12.
  expect(page.url()).toContain("id=12&");
  // The part has a list of its own, whose question must not come in between later.
  await expect.poll(() => asked().at(-1)).toMatchObject({ sub_cate_id: 12 });
  await page.goBack();
  await menu.getByRole("button", { name: "关闭" }).click();

  await page.getByRole("searchbox").fill("教材");
  await page.getByRole("button", { name: "搜索" }).click();
  await expect
    .poll(() => asked().at(-1))
    .toMatchObject({ keyword: "教材", cate_id: 1 });
  // The count at the end leaves out bodies whose cate_id is missing or 0. What remains is 1, 2, 1
  // and the search, so four.
  await goods(page).first().click();
  await page.waitForURL(/GoodsDetailPage/);
  // The part's own page may have asked for its goods before it was left.
  expect(asked().filter(({ cate_id }) => cate_id)).toHaveLength(4);
});

test("words that were taken out of the search box no longer narrow the tabs", async () => {
  designStyle(journey.app.server.school).cate_style = 0;
  const page = await journey.open(shop);
  await page.getByRole("searchbox").fill("教材");
  await page.getByRole("button", { name: "搜索" }).click();
  await expect.poll(() => asked().at(-1)?.keyword).toBe("教材");
  // The box is emptied without pressing search again, so the tab's own request has to take up the
  // change.
  await page.getByRole("searchbox").clear();
  await page.getByRole("tab", { name: "财会考试" }).click();
  // This comes first, because only when the tab's request is the last one does its keyword tell
  // anything.
  await expect.poll(() => asked().at(-1)?.cate_id).toBe(2);
  expect(asked().at(-1)?.keyword).toBe("");
});

test("a shop without categories lists everything, and asks no more than once", async () => {
  designStyle(journey.app.server.school).cate_style = 0;
  // Another page is opened first, so that the empty answer is in place before the shop asks for
  // its categories.
  const page = await journey.open("/pages/userPackage/LoginPage/H5LoginPage");
  await page.route("**/product/category", (route) =>
    route.fulfill({ json: { status: 200, msg: "ok", data: [] } }),
  );
  await page.goto(`${journey.app.url}#${shop}`);
  // A new hash alone doesn't load the document again; the reload starts the app afresh on the
  // shop.
  await page.reload();
  await goods(page).first().waitFor();
  expect(await page.getByRole("tab").count()).toBe(0);
  // Nobody is signed in whom the advert could be for.
  expect(journey.received("/index/getAdvertUnit")).toEqual([]);

  await page.getByRole("searchbox").fill("教材");
  // The wait begins before the click, as a response that came earlier would be missed.
  const renewed = page.waitForResponse(/product\/category/);
  await page.getByRole("button", { name: "搜索" }).click();
  await renewed;
  await goods(page).first().waitFor();
  // One request on arrival and one for the search: renewing the categories must not ask for the
  // goods a further time.
  expect(asked()).toHaveLength(2);
});

test("beside a column of categories, addresses and cart are a tap away", async () => {
  designStyle(journey.app.server.school).cate_style = 1;
  const page = await journey.open(shop, { signedIn: true });
  await page.getByRole("button", { name: "购物车" }).click();
  await page.waitForURL(/MyCartListPage/);
  await page.goBack();
  await page.getByRole("button", { name: "地址" }).click();
  await page.waitForURL(/MyAddressListPage/);
});
