/*
 * Follows the news page through searching, paging, changing category and recovering from failures,
 * and checks where banners lead and when sharing is offered. The tests compare the articles on
 * screen with the requests sent for them, which asked() reduces to category, keyword and page.
 * Held or refused answers come from interfere, where setting a path again replaces its earlier
 * handler.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { newsBanners } from "../sample-server/catalogue/home";
import { storeSettings } from "../sample-server/families/shop_index";
import { Refusal } from "../sample-server/school";
import { useJourney } from "./app";

const journey = useJourney();
const news = "/pages/mainPackage/InformationCenterPage/InformationCenterPage";

const titles = (page: Page) => page.locator(".article-row strong");
const tab = (page: Page, name: string) => page.getByRole("tab", { name });
/**
 * The first page of category 1 without a keyword becomes [1, "", 1]. The order is that of arrival,
 * so at(-1) is the latest request.
 */
const asked = () =>
  journey.received("/article/list").map(({ body }) => {
    const { cate_id, keyword, page } = body;
    return [cate_id, keyword, page];
  });

test("what is typed is looked for in every category, until it is found and read", async () => {
  const page = await journey.open(news);
  await titles(page).first().waitFor();
  await page.getByPlaceholder("输入关键词查找").fill("面试试讲");
  await page.getByRole("button", { name: "搜索" }).click();
  await page.getByText("暂无数据~").waitFor();
  // The keyword stays when the category changes, so this tab searches without anything being typed
  // again.
  await tab(page, "名师干货").click();
  await page.getByRole("button", { name: /面试试讲十分钟/ }).click();
  await page.waitForURL(/InformationDetailPage.*id=12&title=/);
  expect(asked()).toContainEqual([1, "", 1]);
  expect(asked()).toContainEqual([1, "面试试讲", 1]);
  expect(asked()).toContainEqual([3, "面试试讲", 1]);

  await page.goBack();
  await titles(page).first().waitFor();
  // Going back restores the search too; the full list would hold more than one title.
  expect(await titles(page).count()).toBe(1);
});

test("no article is left out or shown twice when a page of them fails", async () => {
  // Counted down only for page 2, since && stops before it otherwise: the first such request finds
  // 1 and is refused, the next finds 0 and passes.
  let failures = 1;
  let last: unknown[] = [];
  journey.app.server.interfere.set("/article/list", (body, answer) => {
    if (body.page === 2 && failures-- > 0) throw new Refusal("稍后再试");
    const rows = answer() as unknown[];
    // An article that was added meanwhile moves the last one on to the next page.
    if (rows.length) rows.unshift(...last);
    // If page 1 ends with an article, page 2 now begins with the same one. A refused request
    // throws before this and leaves last as it was, and an empty answer stays empty.
    last = rows.slice(-1);
    return rows;
  });
  const page = await journey.open(news);
  await titles(page).nth(9).waitFor();
  // Not searched for yet.
  await page.getByRole("searchbox").fill("面试");
  await titles(page).last().scrollIntoViewIfNeeded();
  await page.mouse.wheel(0, 3000);
  await page.getByRole("button", { name: "点击加载更多" }).click();
  await titles(page).nth(10).waitFor();
  await expect
    .poll(async () => {
      // Each page is loaded on reaching the end of the list, so every poll scrolls once more.
      await page.mouse.wheel(0, 3000);
      return titles(page).count();
    })
    .toBe(25);
  expect(new Set(await titles(page).allInnerTexts()).size).toBe(25);
  // The categories stay in sight, below the header.
  const place = await tab(page, "学校通知").boundingBox();
  // After so much scrolling, tabs that moved along with the list would be far above the window.
  expect(place?.y).toBeGreaterThanOrEqual(45);
});

test("a late answer for one category never shows under another", async () => {
  const page = await journey.open(news);
  await titles(page).first().waitFor();
  let release = () => {};
  const held = new Promise<void>((resolve) => (release = resolve));
  journey.app.server.interfere.set("/article/list", async (body, answer) => {
    if (body.cate_id === 2) await held;
    return answer();
  });
  await tab(page, "备考经验").click();
  // The request must be on its way before the category changes, or there would be no late answer
  // at all.
  await expect.poll(() => asked().at(-1)).toEqual([2, "", 1]);
  await tab(page, "学校通知").click();
  await page.getByRole("button", { name: /国庆假期/ }).waitFor();
  // Listens before the answer is released, so that it can't be missed.
  const late = page.waitForResponse((reply) =>
    (reply.request().postData() ?? "").includes('"cate_id":2'),
  );
  release();
  await (await late).finished();
  await page.getByRole("button", { name: /国庆假期/ }).waitFor();
  // The one match is the tab itself; an article of that category would add another.
  expect(await page.getByText("备考经验").count()).toBe(1);
});

test("after a failure the news can be asked for again; without categories all of them are listed", async () => {
  const { interfere } = journey.app.server;
  interfere.set("/article/category", () => {
    throw new Refusal("系统繁忙");
  });
  const page = await journey.open(news);
  const retry = page.getByRole("button", { name: "重试" });
  await retry.waitFor();
  interfere.set("/article/category", () => []);
  await retry.click();
  await titles(page).first().waitFor();
  // The very first list request carries no category, so none was sent while the categories were
  // failing.
  expect(asked()[0]).toEqual([undefined, "", 1]);
  expect(await page.getByRole("tab").count()).toBe(0);
});

test("a banner for a bank opens the study centre with it", async () => {
  journey.app.server.interfere.set("/index/banner", () => [
    {
      ...newsBanners[0],
      page_param: 502,
      pageInfo: {
        path_url: "/pages/mainPackage/StudyCenterPage/StudyCenterPage",
      },
    },
  ]);
  const page = await journey.open(news);
  await page.getByRole("button", { name: "查看活动" }).click();
  await page.waitForURL(/StudyCenterPage/);
  // Storage keeps strings only, so the number 502 comes back as "502".
  expect(await page.evaluate(() => localStorage.getItem("quorvel.q_id"))).toBe(
    "502",
  );
});

test("colleges keep their news to themselves", async () => {
  const share = (page: Page) => page.getByRole("button", { name: "分享本页" });
  const page = await journey.open(news);
  await share(page).waitFor();
  // Changed after the first page has shown its button; only the page opened next reads the new
  // setting.
  storeSettings(journey.app.server.school).know_store_auth_open = 3;
  const college = await journey.open(news);
  await titles(college).first().waitFor();
  // The titles have arrived by now, so the missing button isn't just a page that is still loading.
  expect(await share(college).count()).toBe(0);
});
