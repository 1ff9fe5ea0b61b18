/*
 * Visits the centre of questions and answers as a student, a guest and a member of a college that
 * has it on its tab bar. The same centre stands under two routes, and the tests check how it
 * behaves under each, including the way back and the shared link. They also check that what the
 * page shows fits the category or tab last chosen, even when replies fail or come late, and that a
 * return from another page brings the student to the right place with fresh content.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { questionsOf } from "../sample-server/catalogue/paid_qa";
import { navigation } from "../sample-server/families/shop_index";
import { Refusal } from "../sample-server/school";
import { logIn, sharedLink, useJourney } from "./app";

const journey = useJourney();
const home = "/pages/mainPackage/NewHomePage/NewHomePage";
const centre = "/pages/otherPackage/qaCenterPage/qaCenterPage";
const tabCentre = "/pages/thirdPackage/qaCenterPage/qaCenterPage";

/**
 * Whole names are asked for, since many labels here contain one another, such as 问答 and 问答广场.
 */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: true });
const heading = (page: Page, name: string) =>
  page.getByRole("heading", { name, exact: true });
const tab = (page: Page, name: string) =>
  page.getByRole("tab", { name, exact: true });
const question = "面试穿什么衣服合适？需要化妆吗？";

test("from the home page to the questions of a category, its topics and back", async () => {
  const page = await journey.open(home, { signedIn: true });
  await button(page, "问答").click();
  // The leading `**` stands for the host and whatever precedes the route.
  await page.waitForURL(`**${centre}`);
  await heading(page, "热门问答话题推荐").waitFor();
  await heading(page, "精选问答").waitFor();

  await button(page, "全部分类").click();
  await page.getByRole("dialog").getByRole("button", { name: "小学" }).click();
  await heading(page, "#问答话题").waitFor();
  await heading(page, "最新问答").waitFor();
  await page.getByText(question).waitFor();
  expect(await tab(page, "小学").getAttribute("aria-selected")).toBe("true");
  // Headings of the start view must go once a category is chosen. The count is safe to take now
  // because the category's questions have already appeared.
  expect(await heading(page, "热门问答话题推荐").count()).toBe(0);

  await button(page, "查看更多#问答话题").click();
  await page.waitForURL(/qaTopicListPage\?cat_id=11&cat_name=/);
  await page.goBack();
  await page.getByText(question).click();
  await page.waitForURL(/qaDetailPage\?id=\d+/);
  await page.goBack();
  await button(page, "返回").click();
  await page.waitForURL(`**${home}`);
});

test("on the merchant's tab bar it has no way back, and is shared as a page of its own", async () => {
  // The list is the school's own, so adding to it changes the tab bar that the page will load.
  // That is why it comes before the page is opened.
  const tabs = navigation(journey.app.server.school);
  const [first] = tabs;
  if (!first) throw new Error("no tabs");
  const entry = { id: 161, path_url: tabCentre, default_param: "" };
  tabs.push({ ...first, name: "答疑", page: entry });
  const page = await journey.open(home);
  await button(page, "答疑").click();
  await page.waitForURL(`**${tabCentre}`);
  await heading(page, "精选问答").waitFor();
  expect(await button(page, "答疑").getAttribute("aria-current")).toBe("page");
  expect(await button(page, "返回").count()).toBe(0);
  // Shared from the tab bar, the link still uses the other route, where the centre is a page of
  // its own.
  expect(await sharedLink(page)).toContain(`${centre}?shareId=0`);
});

test("a category that can't be loaded says so, and a slow one never takes another's place", async () => {
  const { interfere } = journey.app.server;
  const page = await journey.open(centre);
  await heading(page, "精选问答").waitFor();
  let release = () => {};
  const held = new Promise<void>((resolve) => (release = resolve));
  // Category 11 is held in the browser before its request reaches the server, while 12 is refused
  // by the server below. The first choice is thus still pending when the second has already
  // failed.
  await page.route("**/PaidQa/qalist", async (route) => {
    if (route.request().postDataJSON().sub_cat === 11) await held;
    await route.continue();
  });
  interfere.set("/PaidQa/qalist", ({ sub_cat }, answer) => {
    if (sub_cat === 12) throw new Refusal("问答整理中");
    return answer();
  });
  await tab(page, "小学").click();
  await tab(page, "初中").click();
  const retry = button(page, "重试");
  await retry.waitFor();
  // Set up before the release so that the reply isn't missed. Requests without a body give null,
  // hence the `?.`.
  const late = page.waitForResponse(
    (reply) => reply.request().postDataJSON()?.sub_cat === 11,
  );
  release();
  await late;
  // The questions of 小学 arrive while 初中 is chosen, and must not appear under it.
  expect(await page.getByText(question).count()).toBe(0);
  // Ends the refusal, so that the retry can succeed. The hold needs no removal: its promise is
  // resolved, and later requests for category 11 pass at once.
  interfere.clear();
  await retry.click();
  await heading(page, "最新问答").waitFor();
  await tab(page, "小学").click();
  await page.getByText(question).waitFor();
});

test("an answer paid for on its own page is open when the student is back", async () => {
  const page = await journey.open(centre, { signedIn: true });
  await tab(page, "小学").click();
  const locked = page
    .getByRole("article")
    .filter({ has: page.getByRole("button", { name: /偷偷看/ }) });
  // A card far below is not drawn yet, and has no inner text.
  const words = (await locked.first().locator(".text").textContent()) ?? "";
  // The card is found again by its words, because `locked` depends on the button 偷偷看, which is
  // gone once the answer is open.
  const card = page.getByRole("article").filter({ hasText: words });
  await card.getByRole("button", { name: /偷偷看/ }).click();
  await page.waitForURL(/qaDetailPage\?id=\d+/);
  const { school, user } = journey.student();
  // Stands for the payment: the student is entered among the listeners on the server, unknown to
  // the page. Comparing the end of the address with `id=` included keeps question 1 from matching
  // `id=11`.
  questionsOf(school)
    .find(({ id }) => page.url().endsWith(`id=${id}`))
    ?.listenerIds.add(user.id);
  await page.goBack();
  // The card in the list must have learned of the change, though it was drawn before the payment.
  await card.getByRole("button", { name: "点击展开回答" }).click();
  await card.getByRole("button", { name: "点击收起回答" }).waitFor();
});

test("opened on the student's own questions, the square waits behind them", async () => {
  const page = await journey.open(`${centre}?toptype=2&topchildtype=1`, {
    signedIn: true,
  });
  await page.getByRole("tab", { name: "偷听的", selected: true }).waitFor();
  expect(await heading(page, "精选问答").isVisible()).toBe(false);
  await tab(page, "问答广场").click();
  await heading(page, "精选问答").waitFor();
  // A return by the tab starts at 问我的 and not at 偷听的, which came from the address. The last
  // request must ask for the type that belongs to it.
  await tab(page, "我的问答").click();
  await page.getByRole("tab", { name: "问我的", selected: true }).waitFor();
  expect(journey.received("/PaidQa/myAskReply").at(-1)?.body.type).toBe(3);
});

test("who signs in to see their own questions is led back to them", async () => {
  const page = await journey.open(tabCentre);
  await tab(page, "我的问答").click();
  await button(page, "去登录").click();
  await logIn(page);
  // The pattern wants something after the route, so the student comes back to an address that says
  // more than the one they left, and lands on their own questions instead of the square.
  await page.waitForURL(`**${tabCentre}?**`);
  await page.getByRole("tab", { name: "问我的", selected: true }).waitFor();
  await page.getByRole("article").first().waitFor();
});
