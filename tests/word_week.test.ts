/*
 * Follows one new student from signing in through learning, buying and reviewing, across the turn
 * of the year. Two clocks have to agree on the day: the faked `Date` of this process, which the
 * sample server goes by, and the page's own clock. Both start on the last evening of 2026 and are
 * moved on together. The words learned on the first day are the yardstick for the review and the
 * records that follow.
 */
import type { Locator, Page } from "playwright-core";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { findBook } from "../sample-server/vocabulary/books";
import { turnAway, useJourney } from "./app";

// The school is built on the first of the two days.
beforeEach(() => {
  // Only `Date` is faked; real timers are still needed for polling and for talking to the browser.
  // The hook stands above `useJourney()` because setup hooks run in the order they are registered.
  // The time has no zone and is read as local time.
  vi.useFakeTimers({
    toFake: ["Date"],
    now: new Date("2026-12-31T20:00:00"),
  });
});
afterEach(() => {
  vi.useRealTimers();
});
const journey = useJourney();

/**
 * A string matches any part of a name here, and `first()` settles it where several buttons fit. A
 * locator instead of the page narrows the search, for example to a dialog.
 */
const button = (page: Page | Locator, name: string | RegExp) =>
  page.getByRole("button", { name }).first();

/** Words are asked for by their names, and chosen by what they mean. */
async function chooseMeaning(page: Page, name: string): Promise<void> {
  // The name must come from book 1401. For another one the meaning is undefined, and the search
  // would no longer be limited to one answer.
  const word = findBook(1401).words.find((each) => each.name === name);
  await page
    .getByRole("listitem")
    .getByRole("button", { name: word?.explains[0] })
    .click();
}

async function learn(page: Page, name: string): Promise<void> {
  await page.getByRole("heading", { name, exact: true }).waitFor();
  await button(page, "开始跟读").click();
  await button(page, "继续练习").click();
  await chooseMeaning(page, name);
  await page.getByLabel("输入单词").fill(name);
  await button(page, "确认").click();
  await page.getByRole("img", { name: "默写正确" }).waitFor();
  // Skips the pause after the right spelling. The next call then waits for its own heading before
  // it touches anything.
  await page.clock.fastForward(1500);
}

async function buyBook(page: Page): Promise<void> {
  await button(page, "立即抢购").click();
  await button(page, "立即购买").click();
  await button(page, "提交订单").click();
  await button(page, "立即支付").click();
  await page.getByRole("button", { name: "支付成功", exact: true }).click();
  await page.waitForURL(/MyOrderListPage/);
}

/** Of the chosen day. */
const listed = (page: Page) =>
  page
    .getByRole("button", { name: /^打开/ })
    .evaluateAll((rows) =>
      rows.map((row) => row.getAttribute("aria-label")?.slice(2)),
    );

/** The phone lies there, and is taken up again at another time. */
async function sleepUntil(page: Page, time: string): Promise<void> {
  // Both clocks are changed while the page is turned away, so it finds the new day on its return.
  // If only one moved, page and server would disagree about today.
  await page.evaluate(turnAway, [true]);
  vi.setSystemTime(new Date(time));
  await page.clock.setSystemTime(new Date(time));
  await page.evaluate(turnAway, [false]);
}

test("a new student learns, reviews them in the new year, and finds just that in the records", async () => {
  const page = await journey.open("/pages/userPackage/LoginPage/H5LoginPage");
  // `Date.now()` already gives the faked evening. The reload lets the page's scripts start under
  // that clock.
  await page.clock.install({ time: Date.now() });
  await page.reload();
  await page.getByLabel("手机号").fill("13911112222");
  await page.getByLabel("验证码").fill("123456");
  await page.getByRole("checkbox").check();
  await button(page, "立即登录").click();

  await button(page, "背单词").click();
  await page.getByText("大学英语核心").first().click();
  await button(page, "字母顺序").click();
  await page.getByText("新词 5", { exact: true }).click();
  await button(page, "完成设置").click();
  await button(page, "开始学习").click();
  await button(page, "去背单词").click();
  const tabs = page.getByRole("tab");
  await expect.poll(() => tabs.count()).toBe(5);
  const words = await tabs.allInnerTexts();
  for (const word of words) await learn(page, word);
  // The same five words in the order of the book, whatever the order of the tabs: tabs c, a, b
  // would give a, b, c. Learning goes by the tabs, the review and the records by this list.
  const inBook = findBook(1401)
    .words.map(({ name }) => name)
    .filter((name) => words.includes(name));
  await button(
    page.getByRole("dialog", { name: "太棒了" }),
    "继续学习",
  ).click();
  await page.waitForURL(/notebookCenterPage$/);

  // Back at the last word nothing is in the way.
  for (const route of [/memorizeWordPage/, /studyingPage/, /wordStudyPage/]) {
    await button(page, "返回").click();
    await page.waitForURL(route);
  }
  await page.getByText("5/5").waitFor();

  // The records come with the book.
  await button(page, "数据记录").click();
  await buyBook(page);
  await page.goBack();
  await button(page, "继续背词").waitFor();
  await page.goBack();
  await button(page, "数据记录").click();
  // `listed` reads the rows of the moment, possibly none, so it is polled. It cuts the two
  // characters 打开 off each label, turning 打开apple into apple.
  await expect.poll(() => listed(page)).toEqual(inBook);

  await sleepUntil(page, "2027-01-01T08:00:00");
  // The records were left open overnight and must move on to the new day without a reload, with
  // nothing listed yet.
  await page.getByText("2027年01月01日").waitFor();
  await page.getByText("暂无单词记录").waitFor();
  await page.goBack();
  await page.getByText("0/5").first().waitFor();
  await button(page, "开始复习").click();
  await page.getByText("复习词数：5词").waitFor();
  await button(page, "开始复习").click();
  for (const word of inBook) {
    await page.getByRole("heading", { name: word, exact: true }).waitFor();
    await chooseMeaning(page, word);
  }
  await page.getByText("本次共学单词：5个").waitFor();
  await button(page, "继续学习").click();
  await page.getByText("已复习5词").waitFor();
  await button(page, "数据记录").click();
  await expect.poll(() => listed(page)).toEqual(inBook);
  await page.getByText("2天").waitFor();
  await button(page, "上个月").click();
  // A day that is still sliding into its place is missed on a busy machine.
  await page.emulateMedia({ reducedMotion: "reduce" });
  await button(page, "整月").click();
  // Leaves out a 31 that cannot be chosen. One month back from January 2027 is December 2026, so
  // the way also crosses the year.
  await page
    .getByRole("button", { name: /^31 已学习$/, disabled: false })
    .click();
  await page.getByText("2026年12月31日").waitFor();
  await expect.poll(() => listed(page)).toEqual(inBook);
});
