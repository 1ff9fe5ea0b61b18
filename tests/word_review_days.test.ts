/*
 * Drives the review, word and end-of-study pages in a browser and measures them against answers
 * fetched from the server directly. Route handlers decide what becomes of a page's request: it is
 * held, dropped, forged or let through to the server. A held route waits in an array until the
 * test releases it, and the listener for its response is set up before the release. Where a
 * recording or a picture takes time, the page's clock is moved instead of waiting.
 */
import type { Page, Route } from "playwright-core";
import { expect, test } from "vitest";
import { useJourney } from "./app";

const journey = useJourney();
const pages = "/pages/listPackage";
const book = 1401;

const button = (page: Page, name: string) =>
  page.getByRole("button", { name, exact: true });
const wordsShown = (page: Page) =>
  page.getByRole("listitem").getByRole("button", { name: /^播放.+的发音$/ });
const dayWords = (date?: string) =>
  journey.call("/word/getDayWords", { product_id: book, date }) as Promise<
    { id: number; name: string }[]
  >;

test("a review takes the words of the day that is chosen, however late another day's words come", async () => {
  const page = await journey.open(
    `${pages}/reviewStudyPage/reviewStudyPage?id=${book}`,
    { signedIn: true },
  );
  const days = page.getByRole("tab");
  // The dates are taken to stand in the same order as the tabs, so `second` belongs to
  // `days.nth(1)` and `third` to `days.nth(2)`.
  const [first, second, third] = (await journey.call(
    "/word/getreviewDays",
  )) as { date: string }[];
  const today = await dayWords(first?.date);
  await page.getByText(`${today.length}词`).waitFor();
  // `count()` reads the page at once without waiting, which is why the total has to show first.
  expect(await wordsShown(page).count()).toBe(today.length);

  const late: Route[] = [];
  // A handler that neither answers nor continues leaves the request hanging. With `times: 1` only
  // the second day's request is caught, and the third day's goes through.
  await page.route("**/word/getDayWords", (route) => void late.push(route), {
    times: 1,
  });
  await days.nth(1).click();
  await expect.poll(() => late.length).toBe(1);
  // Nothing may be reviewed under the name of a day whose words are still to come.
  expect(await button(page, "开始复习").isDisabled()).toBe(true);
  const wanted = await dayWords(third?.date);
  await days.nth(2).click();
  await page.getByText(`${wanted.length}词`).waitFor();
  // Listening starts before the release, or the answer could pass unnoticed. The third day's words
  // are already on the page, so the next response is the held one.
  const answered = page.waitForResponse("**/word/getDayWords");
  // The forged list holds one word with id 1. Had the page taken it over, that id would turn up in
  // `wordIds` below.
  await late[0]?.fulfill({
    json: {
      status: 200,
      data: [{ id: 1, name: "late", explains: [second?.date] }],
    },
  });
  await answered;

  await page.getByRole("switch", { name: "遮挡释义" }).click();
  expect(await page.getByRole("img", { name: "释义已遮挡" }).count()).toBe(
    wanted.length,
  );
  await button(page, "开始复习").click();
  await page.waitForURL(/reviewWordPage/);
  // Cutting at the question mark finds the query even where it stands behind a `#`, which
  // `URL.search` would miss.
  const query = new URLSearchParams(page.url().split("?")[1]);
  expect(query.get("wordIds")).toBe(wanted.map(({ id }) => id).join(","));
  expect(query.get("date")).toBe(third?.date);
});

test("a day whose words don't come can be asked for again; one without words can't be reviewed", async () => {
  const page = await journey.open(
    `${pages}/reviewStudyPage/reviewStudyPage?id=${book}`,
    { signedIn: true },
  );
  // The opening request has to be over, or it would use up the single abort meant for the tab.
  await wordsShown(page).first().waitFor();
  await page.route("**/word/getDayWords", (route) => route.abort(), {
    times: 1,
  });
  await page.getByRole("tab").last().click();
  await page.getByText("仅可查看近7天记录").waitFor();
  await button(page, "确定").click();
  expect(await button(page, "开始复习").isDisabled()).toBe(true);
  // The abort was good for one request, so this one reaches the server.
  await button(page, "重试").click();
  await wordsShown(page).first().waitFor();

  // Without `times` this holds for every later request of the page.
  await page.route("**/word/getDayWords", (route) =>
    route.fulfill({ json: { status: 200, data: [] } }),
  );
  await page.getByRole("tab").first().click();
  await page.getByText("暂无单词记录").waitFor();
  expect(await button(page, "开始复习").isDisabled()).toBe(true);
});

test("a word found by searching goes into the notebook once the server has taken it", async () => {
  const [word] = await dayWords();
  const page = await journey.open(
    `${pages}/wordExplainPage/wordExplainPage?id=${word?.id}&product_id=${book}&from=search`,
    { signedIn: true },
  );
  await page.route("**/word/collect", (route) => route.abort(), { times: 1 });
  await button(page, "加入单词本").click();
  await button(page, "确定").click();
  // Where only the answer gets lost, the word is in, and another tap would take it out.
  await page.route(
    "**/word/collect",
    async (route) => {
      // `fetch` lets the server carry out the request, and `abort` then keeps its answer from the
      // page. The abort further up stops the request before the server sees it.
      await route.fetch();
      await route.abort();
    },
    { times: 1 },
  );
  await button(page, "加入单词本").click();
  // No message is confirmed this time: the page has to get here from the lost answer without help.
  await page.getByText("已添加至生词本").waitFor();
  await button(page, "移除生词本").click();
  await page.getByText("已移出生词本").waitFor();
  await button(page, "加入单词本").waitFor();
});

test("an example is read aloud and heard again, until its sheet is closed", async () => {
  const [word] = await dayWords();
  const page = await journey.open(
    `${pages}/wordExplainPage/wordExplainPage?id=${word?.id}&product_id=${book}`,
    { signedIn: true },
  );
  await button(page, "跟读").waitFor();
  // Installed before the sheet opens, so that timers started by the recording follow
  // `fastForward`, and a second of recording costs no real second.
  await page.clock.install();
  await button(page, "跟读").click();
  const sheet = page.getByRole("dialog", { name: "例句跟读" });
  await sheet.getByRole("button", { name: "点击录音" }).click();
  await sheet.getByRole("button", { name: "点击停止" }).waitFor();
  await page.clock.fastForward(1000);
  await sheet.getByRole("button", { name: "点击停止" }).click();
  await sheet.getByRole("button", { name: "播放我的录音" }).click();
  await sheet.getByRole("button", { name: "重新录制" }).waitFor();
  await sheet.getByRole("button", { name: "关闭" }).click();
  await button(page, "跟读").click();
  // The same locator finds the reopened sheet, as it is looked up anew at each use. Waiting here
  // also keeps the count below from being read too early.
  await sheet.getByRole("button", { name: "点击录音" }).waitFor();
  expect(await button(page, "播放我的录音").count()).toBe(0);
});

test("the end of a day's learning is celebrated for two seconds", async () => {
  const page = await journey.open(
    `${pages}/studyOverPage/studyOverPage?product_id=${book}`,
    { signedIn: true, stopClock: true },
  );
  const picture = page.getByRole("img", { name: "学习完成" });
  await picture.waitFor();
  // 1900 ms is just short of the two seconds, and 200 more make 2100, just past them. The picture
  // must stand at the first mark and be gone at the second.
  await page.clock.runFor(1900);
  expect(await picture.isVisible()).toBe(true);
  await page.clock.runFor(200);
  await picture.waitFor({ state: "detached" });
});

test("after a review its words are listed and heard, the one tapped last", async () => {
  const words = await dayWords();
  const page = await journey.open(
    `${pages}/studyOverPage/reviewOverPage?product_id=${book}&from=0`,
    { signedIn: true },
  );
  await page.getByText(`${words.length}个`).waitFor();
  const late: Route[] = [];
  await page.route(
    "**/word/getwordAudioUrl",
    (route) => void late.push(route),
    { times: 1 },
  );
  const heard: string[] = [];
  page.on("request", (request) => {
    if (request.url().includes("/media/")) heard.push(request.url());
  });
  await wordsShown(page).nth(0).click();
  await expect.poll(() => late.length).toBe(1);
  // The first word's address is still held, so this later tap overtakes it. When the first address
  // does come, its sound must not be fetched.
  await wordsShown(page).nth(1).click();
  await expect.poll(() => heard.length).toBeGreaterThan(0);
  const answered = page.waitForResponse("**/word/getwordAudioUrl");
  await late[0]?.continue();
  await answered;

  // Nor does a word speak on the page that the student has gone on to.
  await page.route(
    "**/word/getwordAudioUrl",
    (route) => void late.push(route),
    { times: 1 },
  );
  // `late` keeps the route from before, so this one is its second entry, `late[1]`.
  await wordsShown(page).nth(2).click();
  await expect.poll(() => late.length).toBe(2);
  await button(page, "再来一组").click();
  await page.waitForURL(/reviewStudyPage\?id=1401/);
  const answeredLate = page.waitForResponse("**/word/getwordAudioUrl");
  await late[1]?.continue();
  await answeredLate;
  // Going on to another page also gives a wrongly started sound time to be noticed in `heard`.
  await button(page, "开始复习").click();
  await page.waitForURL(/reviewWordPage/);
  // `every` is true for an empty list too; the poll for a first sound above rules that out.
  expect(heard.every((url) => url.includes(`${words[1]?.name}.mp3`))).toBe(
    true,
  );
});
