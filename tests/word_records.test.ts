/*
 * Checks the pages that show what a student has learned: the records with their calendar, the word
 * lists behind them, and the settings. Words are learned or answers changed behind the page's
 * back, and the test then looks at what is shown on return or requested next. The order matters:
 * figures are read before a word is learned, and a refusal is lifted before the retry.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { Refusal } from "../sample-server/school";
import { useJourney } from "./app";

const journey = useJourney();
/**
 * The name is used twice: "studyDataPage" gives /pages/listPackage/studyDataPage/studyDataPage.
 */
const folder = (name: string) => `/pages/listPackage/${name}/${name}`;
const book = 1401;
const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name });

test("the records are true whenever the student is back, and day by day", async () => {
  const { interfere } = journey.app.server;
  const page = await journey.open(`${folder("studyDataListPage")}?id=${book}`, {
    signedIn: true,
  });
  await page.getByText("暂无单词记录").waitFor();
  await button(page, "已掌握当前词汇").click();
  await page.getByRole("tab", { name: "已掌握", selected: true }).waitFor();
  // Kept as the text shown, such as "3词", to be found again after the word has been learned.
  const mastered = await page
    .getByRole("main")
    .last()
    .getByText(/^\d+词$/)
    .innerText();

  // Meanwhile a word is learned.
  await page.getByRole("tab", { name: "待学单词" }).click();
  const next = button(page, /^打开/).first();
  const name = (await next.getAttribute("aria-label"))?.slice(2) ?? "";
  await next.click();
  await page.waitForURL(/memorizeWordPage/);
  // The sign before `id` matters: in "?product_id=1401&id=7" the match must give 7, not 1401.
  const id = Number(/[?&]id=(\d+)/.exec(page.url())?.[1]);
  await journey.call("/word/detail", {
    product_id: book,
    word_id: id,
    log_type: 1,
  });
  // One step leaves the word, the other the list; the records come after that.
  await page.goBack();
  await page.goBack();
  const word = button(page, `打开${name}`);
  await word.waitFor();
  await page.getByText(mastered).waitFor();

  // Folded, the month is a single week.
  const days = page.getByRole("button", {
    name: /^(今|\d+)( 已学习)?$/,
    disabled: false,
  });
  await button(page, /^今 已学习$/).waitFor();
  // A week has seven days at most.
  expect(await days.count()).toBeLessThan(8);
  await button(page, "整月").click();
  // Even the shortest month has 28 days.
  await expect.poll(() => days.count()).toBeGreaterThan(27);

  // Words and figures of today aren't shown as those of another day.
  interfere.set("/word/getDayStudyInfo", () => {
    throw new Refusal("太忙了");
  });
  // Today is named "今" instead of a number, so this picks another day.
  await days.filter({ hasText: /^\d/ }).first().click();
  await button(page, "重试").waitFor();
  // The word was learned today; it must be gone even though the chosen day couldn't be loaded.
  expect(await word.count()).toBe(0);
  interfere.delete("/word/getDayStudyInfo");
  await button(page, "重试").click();
  await button(page, "重试").waitFor({ state: "detached" });
  // The last two requests are the refused one and its retry. Both must ask for the same day, or
  // the retry would have fallen back to another.
  const asked = journey.received("/word/getDayStudyInfo").slice(-2);
  expect(asked[0]?.body.day).toBe(asked[1]?.body.day);

  // There is nothing to see of months to come.
  const later = button(page, "下个月");
  expect(await later.isDisabled()).toBe(true);
  await button(page, "上个月").click();
  // A month that is opened from another one starts with its first day chosen.
  await page.getByText(/^\d{4}年\d+月1日$/).waitFor();
  await later.click();
  await expect.poll(() => later.isDisabled()).toBe(true);
});

test("a word is learned among those that the list has shown", async () => {
  const page = await journey.open(
    `${folder("studyDataPage")}?id=${book}&type=0`,
    { signedIn: true },
  );
  const words = button(page, /^打开/);
  await expect.poll(() => words.count()).toBe(10);
  // The wheel scrolls what is under the pointer, so the pointer has to be over the list.
  await words.last().hover();
  await page.mouse.wheel(0, 5000);
  // The fifteenth word isn't among the ten of the first load, so the list must have grown.
  await words.nth(14).waitFor();
  const name = (await words.nth(14).getAttribute("aria-label"))?.slice(2);
  await words.nth(14).click();
  await page.waitForURL(/memorizeWordPage/);
  const handed = await page.evaluate(() =>
    JSON.parse(localStorage.getItem("quorvel.storageWordIds") ?? "[]"),
  );
  // The place in the stored list must be that in the list shown, and the id that of the address.
  expect(handed[14]).toEqual({
    id: Number(/[?&]id=(\d+)/.exec(page.url())?.[1]),
    name,
  });
});

test("a list whose pages are numbered by texts goes on after the second of twelve", async () => {
  const path = "/word/getWordListByType";
  // The server's answer is kept except for its page numbers, which become texts. Compared as
  // texts, "2" comes after "12", and the list would seem to end there; a request for page 3 proves
  // that they are compared as numbers.
  journey.app.server.interfere.set(path, async (body, answer) => ({
    ...((await answer()) as object),
    current_page: String(body.page),
    last_page: "12",
  }));
  const page = await journey.open(
    `${folder("studyDataPage")}?id=${book}&type=1`,
    { signedIn: true, height: 2400 },
  );
  await button(page, /^打开/).first().hover();
  await page.mouse.wheel(0, 5000);
  await expect
    .poll(() => journey.bodies(path).map((body) => body.page))
    .toContain(3);
});

test("settings are kept with every tap", async () => {
  const route = folder("wordStudySetPage");
  const page = await journey.open(route, { signedIn: true });
  await button(page, "美式").click();
  await page.getByRole("switch", { name: "例句自动发音" }).click();
  // The page is a parameter because the same group is looked up on two pages.
  const count = (on: Page) => on.getByRole("group", { name: "单词默写" });
  await count(page).getByRole("button", { name: "增加" }).click();
  await count(page).getByText("50个").waitFor();
  // The settings must have reached the server before the page is opened again, or it could still
  // show the old ones.
  await expect.poll(() => journey.received("/word/userSetting").length).toBe(4);

  const again = await journey.open(route, { signedIn: true });
  await count(again).getByText("50个").waitFor();
  await again.getByRole("button", { name: "美式", pressed: true }).waitFor();
  await again
    .getByRole("switch", { name: "例句自动发音", checked: true })
    .waitFor();
});
