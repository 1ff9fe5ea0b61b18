/*
 * Drives the course and class centres in a browser against the sample server, and checks both what
 * the student sees and what the server was asked for. The tests that depend on the place of the
 * categories set it on the server before they open the page, so that the page loads with it. Steps
 * on the page then lead to requests for the list, and polling bridges the time until the newest
 * one carries the expected values. Failures are brought about either in the browser, by aborting a
 * request, or on the server, by replacing an answer.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { Refusal } from "../sample-server/school";
import type { Category } from "../src/common/api/product_types";
import { useJourney } from "./app";

const journey = useJourney();
const courses = "/pages/mainPackage/CourseCenterPage/CourseCenterPage";
const classes = "/pages/mainPackage/ClassCenterPage/ClassCenterPage";

const arrange = (cate_style: number) =>
  journey.call("/sample/settings", { cate_style, show_goods_type: 1 });
/**
 * Hidden articles are left out, so that counts and positions refer to the cards on show.
 */
const cards = (page: Page) => page.locator("article:visible");
/**
 * Text that is no number counts as 0, so "12.50" gives 12.5 and a word gives 0. Without this, NaN
 * would get into the comparisons and make the sorted order meaningless.
 */
const prices = async (page: Page) =>
  (await cards(page).locator(".price > span").allTextContents()).map(
    (price) => Number(price) || 0,
  );
/**
 * Undefined until a list has been asked for. A poll with toMatchObject fails on that and tries
 * again.
 */
const lastAsked = () => journey.received("/product/list").at(-1)?.body;

test("with categories at the side, the student sorts everything, then narrows it down", async () => {
  await arrange(1);
  const page = await journey.open(courses);
  const categories = page.getByRole("navigation", { name: "分类" });
  const price = page.getByRole("button", { name: "价格" });
  await cards(page).first().waitFor();
  await price.click();
  await expect.poll(() => prices(page)).toHaveLength(10);
  // Taken once and then compared with a sorted copy. toSorted leaves the array itself alone, so
  // the check isn't made against its own result.
  const rising = await prices(page);
  expect(rising).toEqual(rising.toSorted((a, b) => a - b));
  await price.click();
  // Tells the falling order from the rising one as long as the cheapest product costs 0: the
  // rising list then begins with 0, and a first price above it means that the new list has come.
  await expect.poll(async () => (await prices(page))[0]).toBeGreaterThan(0);
  const falling = await prices(page);
  expect(falling).toEqual(falling.toSorted((a, b) => b - a));

  // Far down a long list: the next one is read from its beginning.
  // Scrolling to the button would load more by itself, and take it away before it is pressed.
  await page
    .getByRole("button", { name: "点击加载更多" })
    .dispatchEvent("click");
  await expect.poll(() => cards(page).count()).toBeGreaterThan(10);
  await cards(page).nth(12).scrollIntoViewIfNeeded();
  await categories.getByRole("button", { name: "教师资格" }).click();
  // The sort button goes away with the choice of a category. Waiting for that keeps the next steps
  // from acting on the list of everything.
  await expect.poll(() => price.count()).toBe(0);
  const parts = page.getByRole("tablist", { name: "子分类" }).getByRole("tab");
  await parts.nth(1).click();
  expect(await parts.nth(1).getAttribute("aria-selected")).toBe("true");
  // The sort by price still goes along, although its button is no longer there.
  await expect
    .poll(lastAsked)
    .toMatchObject({ cate_id: 1, sub_cate_id: 12, sortType: "sort_price" });
  const banner = page.getByRole("button", { name: "教师资格推荐" });
  // The page stood at the thirteenth card, so a banner less than 150 pixels from the top shows
  // that it went back to the beginning. A banner without a box gives undefined, which fails and is
  // polled again.
  await expect
    .poll(async () => (await banner.boundingBox())?.y)
    .toBeLessThan(150);

  await banner.click();
  await page.waitForURL(/ShopDetailPage/);
  await page.goBack();
  await parts.nth(1).waitFor();
  expect(await parts.nth(1).getAttribute("aria-selected")).toBe("true");
});

test("a category's banner that leads nowhere says nothing", async () => {
  await arrange(1);
  const { interfere } = journey.app.server;
  // The server's own categories are kept except for pageInfo, which is emptied so that the banners
  // have no target.
  interfere.set("/product/category", (_, run) =>
    (run() as Category[]).map((each) => ({ ...each, pageInfo: [] })),
  );
  const page = await journey.open(courses);
  const category = (name: string) => page.getByRole("button", { name });
  await category("教师资格").click();
  await category("教师资格推荐").click();
  // A dialog would lie over it.
  await category("财会考试").click();
  await category("财会考试推荐").waitFor();
});

test("with categories on top, a link opens its part, and the student's layout stays", async () => {
  await arrange(2);
  // The link names the part alone. The page has to find category 2 for part 22 by itself, as the
  // marked tabs and the request show.
  const page = await journey.open(`${classes}?sub_cate_id=22`, {
    signedIn: true,
    width: 320,
  });
  const marked = page.locator("[role=tab][aria-selected=true]:visible");
  await expect
    .poll(() => marked.allTextContents())
    .toEqual(["财会考试", "中级会计"]);
  await expect.poll(lastAsked).toMatchObject({ cate_id: 2, sub_cate_id: 22 });

  await page.getByRole("tab", { name: "全部商品" }).click();
  await cards(page).nth(1).waitFor();
  const left = async (index: number) =>
    (await cards(page).nth(index).boundingBox())?.x;
  // Equal left edges mean one column. In a window 320 wide, a second card that begins beyond 150
  // stands in a second column.
  expect(await left(1)).toBe(await left(0));
  await page.getByRole("button", { name: "切换为双列" }).click();
  await expect.poll(() => left(1)).toBeGreaterThan(150);
  await page.reload();
  await page.getByRole("button", { name: "切换为列表" }).waitFor();
});

test("a list that could not be loaded says so, and loads on demand", async () => {
  await arrange(2);
  const page = await journey.open(courses);
  await cards(page).first().waitFor();
  // Set up after the first list has come, so that just the requests from here on fail.
  await page.route("**/product/list", (route) => route.abort());
  await page.getByRole("tab", { name: "财会考试" }).click();
  const retry = page.getByRole("button", { name: "重试" });
  await retry.waitFor();
  // A failure must not be passed off as an empty category.
  expect(await page.getByText("暂无商品").count()).toBe(0);
  await page.unroute("**/product/list");
  await retry.click();
  await cards(page).first().waitFor();
  expect(lastAsked()).toMatchObject({ cate_id: 2 });
});

test("a list that only signed-in students may see leads to the login", async () => {
  const page = await journey.open(courses, { signedIn: true });
  await cards(page).first().waitFor();
  const { school, interfere } = journey.app.server;
  school.sessions.clear();
  // Stays in place for the rest of the test, so the retry is refused as well and the way to the
  // login is offered.
  interfere.set("/product/list", () => {
    throw new Refusal("未登录", 430);
  });
  await page.getByRole("button", { name: "价格" }).click();
  // It could still be open to everybody.
  await page.getByRole("button", { name: "重试" }).click();
  await page.getByRole("button", { name: "去登录" }).click();
  await page.waitForURL(/LoginPage/);
});
