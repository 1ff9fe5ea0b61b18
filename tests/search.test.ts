/*
 * Searches the shop as a user would, and compares what the page lists with the requests for
 * `/product/list`. The `search` helper sends a word, and `searches` reads back what was asked for,
 * in order of arrival. Where an answer has to be held back or lost, the test starts on the login
 * page, sets up its route there and only then goes to the search page, so that no request slips
 * past. The last tests cover lists that are reached without the search page.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { useJourney } from "./app";

const journey = useJourney();
const shop = "/pages/shopPackage";
/** The launch page would go on to the home page in the middle of a test. */
const loginPage = "/pages/userPackage/LoginPage/H5LoginPage";
const searchPage = `${shop}/ShopSearchPage/ShopSearchPage`;

/**
 * A string has to be the whole name, while a pattern may match a part of it.
 */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: typeof name === "string" });

/**
 * Filling in the box does not search yet; Enter does. Some tests rely on this and leave a typed
 * word unsent.
 */
async function search(page: Page, text: string) {
  await page.getByRole("searchbox").fill(text);
  await page.getByRole("searchbox").press("Enter");
}

/**
 * One triple for each request: keyword, type of product, page. `["教材", 1, 1]` is the first page of
 * type 1.
 */
const searches = () =>
  journey
    .received("/product/list")
    .map(({ body }) => [body.keyword, body.product_type, body.page]);

test("what was searched for is kept on the phone, and searched for again by a tap", async () => {
  const page = await journey.open(searchPage);
  await page.getByText("暂无搜索历史记录,试试搜索吧").waitFor();
  const words = Array.from({ length: 10 }, (_, i) => `词${i}`);
  for (const word of ["", "最早", ...words, "词3", "教材"])
    await search(page, word);
  await page.getByText("综合素质与教育知识").waitFor();

  await page.reload();
  const history = page.getByRole("listitem");
  await history.first().waitFor();
  // Ten words are kept, newest first. Of the twelve different ones, 最早 and 词0 have dropped out,
  // which leaves 教材 and 词9 down to 词1. The empty search is not kept, and 词3 stays in its old place
  // although it was searched for twice.
  expect(await history.allTextContents()).toEqual([
    "教材",
    ...words.slice(1).reverse(),
  ]);
  await button(page, "教材").click();
  await page.getByText("综合素质与教育知识").waitFor();
  expect(await page.getByRole("searchbox").inputValue()).toBe("教材");
  expect(searches().slice(-2)).toContainEqual(["教材", 1, 1]);

  await page.reload();
  await button(page, /清空历史$/).click();
  await page.reload();
  await page.getByText("暂无搜索历史记录,试试搜索吧").waitFor();
});

test("late answers to an older search are not shown, and further pages belong to the newest", async () => {
  const page = await journey.open(loginPage);
  let answerLate = () => {};
  // Holds back the answers for 慢 until the test calls `answerLate`.
  const isLate = new Promise<void>((resolve) => (answerLate = resolve));
  await page.route("**/api/product/list", async (route) => {
    const {
      keyword,
      page: number,
      product_type,
    } = route.request().postDataJSON();
    if (keyword === "慢") await isLate;
    // Pages 1 and 2 have ten products each and later ones are empty, so a full list has 20. The
    // name tells where a product comes from: 快1第2页9 is keyword 快, type 1, page 2, index 9.
    const data = Array.from({ length: number > 2 ? 0 : 10 }, (_, i) => ({
      id: number * 100 + i,
      product_type,
      name: `${keyword}${product_type}第${number}页${i}`,
      sale_price: 1,
    }));
    await route.fulfill({ json: { status: 200, msg: "", data } });
  });
  await page.goto(`${journey.app.url}#${searchPage}`);
  await search(page, "慢");
  await search(page, "快");
  await page.getByText("快1第1页0").waitFor();
  // Has to listen before the answer is let go, or it could miss it.
  const lateReply = page.waitForResponse(
    (response) => response.request().postDataJSON()?.keyword === "慢",
  );
  answerLate();
  await lateReply;

  // Typed but not sent: the second page must still be asked for with 快.
  await page.getByRole("searchbox").fill("还没搜");
  await page.getByText("快1第1页9").scrollIntoViewIfNeeded();
  // The wheel turns whatever is under the pointer, so the pointer has to be over the list first.
  await page.mouse.move(200, 500);
  await page.mouse.wheel(0, 5000);
  await page.getByText("快1第2页9").waitFor();
  // Twice ten: a page that was fetched twice or mixed with late answers would change the count.
  expect(await page.getByText(/第\d页/).count()).toBe(20);
  expect(await page.getByText(/^慢/).count()).toBe(0);

  // Another type starts a new search, and this one does take the word from the box: 还没搜, type 3,
  // page 1.
  await page.getByRole("tab", { name: "课程" }).click();
  await page.getByText("还没搜3第1页0").waitFor();
  expect(await page.getByText(/^快/).count()).toBe(0);
});

test("only another type than the marked one is searched for", async () => {
  const page = await journey.open(searchPage);
  await search(page, "教材");
  await page.getByText("综合素质与教育知识").waitFor();
  await page.getByRole("searchbox").fill("会计");
  // This tab is marked already, so the tap must not send 会计 with type 1.
  await page.getByRole("tab", { selected: true }).click();
  await page.getByRole("tab", { name: "课程", exact: true }).click();
  await expect.poll(searches).toContainEqual(["会计", 3, 1]);
  // Looked at after the request of the second tap has come, when one from the first tap would be
  // on record too.
  expect(searches()).not.toContainEqual(["会计", 1, 1]);
});

test("a search without the types of products asks for them again", async () => {
  const page = await journey.open(loginPage);
  await page.route("**/api/index/getAllType", (route) => route.abort());
  await page.goto(`${journey.app.url}#${searchPage}`);
  await search(page, "教材");
  await button(page, "重试").waitFor();
  // Without the types no product is asked for; the retry has to fetch them first and then send the
  // search that was waiting.
  expect(searches()).toEqual([]);
  await page.unroute("**/api/index/getAllType");
  await button(page, "重试").click();
  await page.getByText("综合素质与教育知识").waitFor();
  expect(searches()[0]).toEqual(["教材", 1, 1]);
});

test("every type of product opens its own page", async () => {
  const page = await journey.open(searchPage);
  await search(page, "");
  const pages = [
    ["实物商品", /应试教材/, "GoodsDetailPage?id=101"],
    ["训练营", /30天训练营/, "TrainingCampPage?id=901"],
    ["考试", /二级建造师/, "examDetailPage?id=1001"],
    ["打卡督学", /百日打卡营/, "clockDetailPage?id=1102"],
    ["单词本", /核心词汇/, "noteBookDetailPage?id=1401"],
  ] as const;
  for (const [type, name, url] of pages) {
    await page.getByRole("tab", { name: type, exact: true }).click();
    await button(page, name).click();
    // Compares the end of the address, so that a longer id or a further parameter does not pass.
    await page.waitForURL((address) => address.href.endsWith(url));
    // The next round taps another tab without searching again, so the results have to survive the
    // way back.
    await page.goBack();
  }
});

test("a category sorts by price both ways, by all else downwards, and opens what it lists", async () => {
  const page = await journey.open(
    `${shop}/classificationSecond/classificationSecond?id=0&title=教材`,
  );
  await page.getByRole("heading", { name: "教材", exact: true }).waitFor();
  // Opening the list sends `sort desc`. The first 价格 gives `asc`, 销量 gives `desc`, and 价格 after it
  // starts at `asc` again; only a second 价格 in a row turns to `desc`.
  for (const key of ["价格", "销量", "价格", "价格"]) {
    await button(page, new RegExp(`^${key}`)).click();
    await page.getByRole("listitem").first().waitFor();
  }
  expect(
    journey
      .received("/product/list")
      .map(({ body }) => `${body.sortType} ${body.pricesort}`),
  ).toEqual([
    "sort desc",
    "sort_price asc",
    "real_sales desc",
    "sort_price asc",
    "sort_price desc",
  ]);
  await button(page, "切换为双列").click();
  await button(page, "切换为列表").waitFor();
  await page.getByRole("listitem").getByRole("button").first().click();
  await page.waitForURL(/GoodsDetailPage\?id=1\d+$/);
});

test("classes of a category open as such, in rows and in a grid", async () => {
  const page = await journey.open(
    `${shop}/classificationSecond/classificationSecond?product_type=4`,
  );
  const name = "教资面试全程督学班";
  await button(page, name).click();
  await page.waitForURL(/ClassDetailPage/);
  await page.goBack();
  await button(page, "切换为双列").click();
  await button(page, name).click();
  await page.waitForURL(/ClassDetailPage/);
});

test("training camps are found by name, and opened", async () => {
  const page = await journey.open(
    `${shop}/trainCampListPage/trainCampListPage`,
  );
  await button(page, /试讲训练营/).waitFor();
  await search(page, "英语");
  // The other camp has to go first, which shows that the list is the one for 英语.
  await button(page, /试讲训练营/).waitFor({ state: "detached" });
  await button(page, /30天训练营.*780次学习.*丨火热招生中/).click();
  await page.waitForURL(/TrainingCampPage\?id=901$/);
  expect(searches()).toEqual([
    ["", 9, 1],
    ["英语", 9, 1],
  ]);
});
