/*
 * Runs the vocabulary test, the listening report and the weekly test in a browser while reaching
 * into the sample server's state. Requests can be refused by path until the refusals are cleared,
 * and the server's record of received requests tells how often the page really asked. In the two
 * tests with a stopped clock, transitions and pauses pass only when `runFor` moves the time.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { Refusal } from "../sample-server/school";
import { findBook } from "../sample-server/vocabulary/books";
import { latestTest } from "../sample-server/vocabulary/logs";
import { useJourney } from "./app";

const journey = useJourney();
const folder = "/pages/listPackage";

const button = (page: Page, name: string) =>
  page.getByRole("button", { name, exact: true });
const count = (path: string) => journey.received(`/word/${path}`).length;

function refuse(path: string): void {
  // The refusal stays in force for every request to this path until `closeMessage` clears it. Its
  // text is the one that `closeMessage` waits for.
  journey.app.server.interfere.set(`/word/${path}`, () => {
    throw new Refusal("稍后再试");
  });
}

async function closeMessage(page: Page): Promise<void> {
  await page.getByText("稍后再试").waitFor();
  // Clears the refusals of all paths, and does so before the message is closed, so that whatever
  // the page asks next is answered.
  journey.app.server.interfere.clear();
  await page.getByRole("alertdialog").getByRole("button").click();
  await page.clock.runFor(500);
}

test("every word of a vocabulary test counts once, and the next one is there without waiting", async () => {
  const page = await journey.open(
    `${folder}/wordsDetectionPage/wordsDetectionPage?id=1401`,
    { signedIn: true, stopClock: true },
  );
  const answers = page.locator("main li button");
  await answers.first().waitFor();
  const taken = latestTest(journey.student(), findBook(1401));
  // `splice` shortens the server's own list in place, which ends the test after three words. A
  // copy made with `slice` would leave the server's list at full length.
  taken.words.splice(3);
  const word = (place: number) =>
    page.getByRole("heading", { name: taken.words[place]?.name, exact: true });

  // An answer that got lost is given again.
  refuse("pracitce");
  await answers.first().click();
  await closeMessage(page);
  await page.getByText("已测试0个单词").waitFor();
  // The refused answer left the count at 0, so the same word is answered again, and only now does
  // it reach 1.
  await answers.nth(1).click();
  await page.getByText("已测试1个单词").waitFor();
  await answers.nth(2).click();

  // While the mark still shows.
  await expect.poll(() => count("wordInterpretationSel")).toBe(2);
  await word(0).waitFor();
  // The poll above makes sure that the second word's meanings were already asked for. From here
  // both requests are refused, so `word(1)` can only appear if it was fetched ahead.
  refuse("wordInterpretationSel");
  refuse("getNextWord");
  await page.clock.runFor(1000);
  await word(1).waitFor();
  await answers.first().click();
  await page.getByText("已测试2个单词").waitFor();

  // Another try at the next word is no other answer to this one.
  await expect.poll(() => count("getNextWord")).toBe(2);
  await page.clock.runFor(1000);
  await closeMessage(page);
  await button(page, "重新加载").click();
  await word(2).waitFor();
  // The refused answer, its repeat and the answer to the second word make three. The tap made
  // while the mark showed adds none.
  expect(count("pracitce")).toBe(3);

  await button(page, "返回").click();
  await page.clock.runFor(500);
  await button(page, "继续测试").click();
  await page.clock.runFor(500);
  await answers.first().click();
  await page.getByText("已测试3个单词").waitFor();
  await button(page, "完成测试").click();
  await page.getByText("已测试3个单词 测试越多结果越准确").waitFor();
  await button(page, "确认完成").click();
  await page.getByText("测试词汇量：3(词)").waitFor();
  expect(taken.answers.size).toBe(3);

  await page.clock.runFor(500);
  await button(page, "重新测试").click();
  await page.getByText("已测试0个单词").waitFor();
  // One test was created on opening the page, the other by starting again.
  expect(count("createVocabularyTesting")).toBe(2);

  // Neither test is left behind for the way back.
  await page.evaluate(() =>
    localStorage.setItem("quorvel.word_product_id", "1401"),
  );
  await button(page, "返回").click();
  await page.clock.runFor(500);
  await button(page, "确认退出").click();
  await page.waitForURL(/wordStudyPage/);
  await page.clock.runFor(500);
  await button(page, "返回").click();
  await page.waitForURL(/mainPackage/);
});

test("the sample of a listening report is whole", async () => {
  const page = await journey.open(
    `${folder}/listenExamPage/listenExamReportPage`,
    { signedIn: true },
  );
  await page.getByText(/^当前正在背《.+》$/).waitFor();
  await button(page, "分享下载报告").click();
  await button(page, "保存图片").waitFor();
});

test("the weekly test moves on by right letters only, and no further than its last word", async () => {
  const page = await journey.open(
    `${folder}/wordMoniExamPage/wordMoniExamPage?mode=fillwordnum`,
    { signedIn: true, stopClock: true },
  );
  const isAt = (place: number) => page.getByText(`${place}/5`).waitFor();
  await button(page, "el").click();
  await page.clock.runFor(2000);
  // The two seconds come first, so that a wrong step forward would have had time to show.
  await isAt(1);
  await page.getByRole("button", { name: "al" }).click();
  await page.clock.runFor(2000);
  await isAt(2);
  // The clock stands still between these taps. Five steps from 2 would lead to 7, but the count
  // has to end at 5/5.
  for (let tap = 0; tap < 5; tap++) {
    await page.getByRole("button", { name: "al" }).click();
  }
  await page.clock.runFor(2000);
  await isAt(5);
});
