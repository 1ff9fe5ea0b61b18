/*
 * Checks how the filter, the category tabs, the search and the link's query shape the request for
 * a list. Steps on the page are followed by a look at the newest request the server received,
 * polled until it matches. The server's settings are put in place before the page opens, by the
 * hook that runs ahead of each test and by the test for colleges on top of it. The last tests go
 * the other way, from a link to the title, the marks and the requests.
 */
import type { Page } from "playwright-core";
import { beforeEach, expect, test } from "vitest";
import { sharedLink, useJourney } from "./app";

const journey = useJourney();
const courses = "/pages/shopPackage/courseListPage/courseListPage";
const classes = "/pages/shopPackage/classListPage/classListPage";
const courseCentre = "/pages/mainPackage/CourseCenterPage/CourseCenterPage";

/**
 * The name has to match as a whole. Otherwise a category would also match a longer name that
 * contains it, and a click on two matches fails.
 */
const button = (page: Page, name: string) =>
  page.getByRole("button", { name, exact: true });
const tab = (page: Page, name: string) =>
  page.getByRole("tab", { name, exact: true });

/** What the newest list was asked for; waits until nothing is on its way. */
async function listed(page: Page) {
  // Text that isn't there at all counts as hidden too. Right after a click this can pass before
  // the new request has started, which is why callers poll when they expect a change.
  await page.getByText("加载中").waitFor({ state: "hidden" });
  return journey.received("/product/list").at(-1)?.body;
}

beforeEach(async () => {
  await journey.call("/sample/settings", { cate_style: 0 });
});

test("courses are sorted and filtered, and the filter is taken back", async () => {
  const page = await journey.open(courses);
  await button(page, "价格").click();
  await expect
    .poll(() => listed(page))
    .toMatchObject({
      sortType: "sort_price",
      pricesort: "asc",
    });

  // Compared below, to show that opening a category inside the filter asks for no new list.
  const before = journey.received("/product/list").length;
  const filter = page.getByRole("dialog", { name: "筛选" });
  await button(page, "筛选").click();
  // Here categories only lead to their parts.
  await button(page, "财会考试").click();
  await button(page, "中级会计").waitFor();
  expect(journey.received("/product/list")).toHaveLength(before);
  await button(page, "中级会计").click();
  await filter.waitFor({ state: "hidden" });
  // Choosing a part puts the sort back to "sort" and begins at page 1, while pricesort keeps the
  // "asc" from the earlier click.
  await expect
    .poll(() => listed(page))
    .toMatchObject({
      sub_cate_id: 22,
      sortType: "sort",
      pricesort: "asc",
      page: 1,
    });

  await button(page, "筛选").click();
  expect(await button(page, "中级会计").getAttribute("aria-pressed")).toBe(
    "true",
  );
  // The keys above stay in reach, and end the filtering.
  await button(page, "最新").click();
  await filter.waitFor({ state: "hidden" });
  await expect
    .poll(() => listed(page))
    .toMatchObject({
      sub_cate_id: 22,
      sortType: "create_time",
    });

  await button(page, "筛选").click();
  await button(page, "重置").click();
  // Taking the filter back sends 0 as the part instead of leaving the field out.
  await expect.poll(() => listed(page)).toMatchObject({ sub_cate_id: 0 });
  await button(page, "筛选").click();
  expect(await button(page, "中级会计").getAttribute("aria-pressed")).toBe(
    "false",
  );
  // With the filter open, going back closes it and stays on the page, so the address is still that
  // of the courses.
  await page.goBack();
  await filter.waitFor({ state: "hidden" });
  expect(page.url()).toContain(courses);
});

test("a college's courses go by category, and their layout is not kept", async () => {
  await journey.call("/sample/settings", { know_store_auth_open: 3 });
  const page = await journey.open(courseCentre, { signedIn: true });
  // Nothing has been chosen yet, so the first category comes with its first part: 1 with 11.
  // Changing to category 2 likewise moves on to its first part, 21.
  await expect
    .poll(() => listed(page))
    .toMatchObject({
      cate_id: 1,
      sub_cate_id: 11,
    });
  await tab(page, "财会考试").click();
  await expect
    .poll(() => listed(page))
    .toMatchObject({
      cate_id: 2,
      sub_cate_id: 21,
    });
  await tab(page, "中级会计").click();
  await expect.poll(() => listed(page)).toMatchObject({ sub_cate_id: 22 });
  // Whoever searches doesn't know where it stands.
  const search = page.getByRole("searchbox");
  await search.fill("教师");
  await search.press("Enter");
  await page.getByText("教师资格证系统精讲班").first().waitFor();
  // During a search no tab is marked. The choice isn't lost, though: emptying the search marks the
  // same part again.
  expect(await page.getByRole("tab", { selected: true }).count()).toBe(0);
  await search.fill("");
  await search.press("Enter");
  await page.getByRole("tab", { name: "中级会计", selected: true }).waitFor();
  await button(page, "切换为双列").click();
  await button(page, "切换为列表").waitFor();
  // Checked after the button has changed its name, so the layout has been switched by then and an
  // empty record means that the server wasn't told.
  expect(journey.received("/user/changeShowGoodsType")).toEqual([]);
  expect(await page.getByText("猜你喜欢").count()).toBe(0);
});

test("a link to a part of a category marks it, and sharing leads there again", async () => {
  const page = await journey.open(`${classes}?sub_cate_id=21`);
  await expect
    .poll(() => listed(page))
    .toMatchObject({
      product_type: 4,
      sub_cate_id: 21,
    });
  await page.getByRole("heading", { name: "猜你喜欢" }).waitFor();
  await button(page, "筛选").click();
  expect(await button(page, "初级会计").getAttribute("aria-pressed")).toBe(
    "true",
  );
  await button(page, "中级会计").click();
  // The shared link follows the part chosen last, 22, and not the 21 that the page was opened
  // with.
  expect(await sharedLink(page)).toContain("sub_cate_id=22");
});

// Each row holds the query, the title, the product_type asked of the list and the one asked of the
// categories, which differ: 3 and 6 both go with 2, and 7 goes with 8. In the last row scene
// decodes to product_type=7 and wins over the plain 6.
test.each([
  ["", "精选课程", 3, 2],
  ["?product_type=6", "直播课", 6, 2],
  ["?product_type=7", "组合商品", 7, 8],
  ["?product_type=6&scene=product_type%3D7", "组合商品", 7, 8],
])("courses%s are titled %s", async (query, title, type, kind) => {
  const page = await journey.open(courses + query);
  await page.getByRole("heading", { name: title }).waitFor();
  await expect.poll(() => listed(page)).toMatchObject({ product_type: type });
  expect(journey.received("/product/category").at(-1)?.body).toMatchObject({
    product_type: kind,
  });
});
