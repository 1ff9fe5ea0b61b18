/*
 * Walks a signed-in student through the word pages of book 1401 and through the pages for own
 * words, checking what the screen shows and, once, how many requests were sent. Steps build on one
 * another: a list must be loaded before its words are read, and these are then compared with what
 * the study page shows. Where taps and pauses matter, the page's clock is installed first, so that
 * the tests can move time on themselves.
 */
import { expect, test } from "vitest";
import { useJourney } from "./app";

const journey = useJourney();
const folder = "/pages/listPackage";
const units = `${folder}/notebookCenterPage/studyingPage?id=1401`;

test("a word of a unit is learned in four steps", async () => {
  const page = await journey.open(units, { signedIn: true });
  const rows = page.getByRole("listitem");
  // Counting starts at 0, so this is the seventh tab.
  await page.getByRole("tab").nth(6).click();
  await expect.poll(() => rows.count()).toBe(10);
  // The number is read up to the first character that isn't a digit: "35词" gives 35.
  const total = Number.parseInt(
    await page.getByText(/^\d+词$/).innerText(),
    10,
  );
  // Ten rows are there at first, so a total above 20 proves that the list has to grow while it is
  // scrolled below.
  expect(total).toBeGreaterThan(20);
  // The list grows as it is scrolled, and ends with the unit.
  await expect
    .poll(async () => {
      // The locator is resolved anew in each round, so this is the last row of the list as it has
      // grown by then.
      await rows.last().scrollIntoViewIfNeeded();
      await page.mouse.wheel(0, 2000);
      return rows.count();
    })
    .toBe(total);

  // The row must start without the mark, or finding it at the end would prove nothing.
  const row = rows.nth(1);
  expect(await row.locator(".van-icon-success").count()).toBe(0);
  const open = row.getByRole("button", { name: /^打开/ });
  // The label is "打开" followed by the word; dropping two characters leaves the word, which the
  // heading and the dictation need.
  const word = (await open.getAttribute("aria-label"))?.slice(2) ?? "";
  await open.click();

  await page.getByRole("heading", { name: word, exact: true }).waitFor();
  await page.getByRole("button", { name: "开始跟读" }).click();
  await page.getByRole("button", { name: "点击录音" }).waitFor();
  await page.getByRole("button", { name: "继续练习" }).click();
  await page.getByText("从以下4个选项中选择正确释义").waitFor();
  // The first option is taken without a look at its meaning; what counts here is that the
  // dictation follows.
  await page.locator("article li button").first().click();

  const field = page.getByLabel("输入单词");
  await field.waitFor();
  // It can't be read where it stands among the others.
  await page.getByRole("tab", { name: "正在默写的单词" }).waitFor();
  await field.fill(word);
  await page.getByRole("button", { name: "确认" }).click();
  await page.getByRole("img", { name: "默写正确" }).waitFor();
  // On to the next.
  await page.getByRole("button", { name: "开始跟读" }).waitFor();
  expect(
    await page.getByRole("tab", { selected: true }).last().innerText(),
  ).not.toBe(word);

  await page.goBack();
  await row.locator(".van-icon-success").waitFor();
});

test("today's words of a mixed book are learned in their order", async () => {
  const page = await journey.open(`${units}&mode=random`, { signedIn: true });
  const names = page.getByRole("listitem").locator(".name");
  // Reading all texts doesn't wait for rows, so an early read could give an empty list.
  await names.first().waitFor();
  const words = await names.allInnerTexts();
  await page.getByRole("button", { name: "去背单词" }).click();
  const tabs = page.getByRole("tab");
  await tabs.first().waitFor();
  // The comparison includes the order, not just the set of words.
  expect(await tabs.allInnerTexts()).toEqual(words.map((word) => word.trim()));

  await page.clock.install();
  // The second half of a double tap doesn't pass a word that nobody has seen.
  await page.getByRole("button", { name: "下一词" }).dblclick();
  // One request for the first word and one for the second; a third would mean that the double tap
  // went too far.
  await expect.poll(() => journey.received("/word/detail").length).toBe(2);
  expect(await tabs.nth(1).getAttribute("aria-selected")).toBe("true");
  await page.clock.fastForward(1000);

  await tabs.last().click();
  await page.getByRole("button", { name: "完成学习" }).click();
  await page.getByRole("dialog", { name: "太棒了" }).waitFor();
});

test("the student's own words are a preview", async () => {
  const page = await journey.open(`${folder}/wordCenterPage/wordCenterPage`, {
    signedIn: true,
  });
  await page.getByRole("button", { name: "管理生词" }).click();
  const all = page.getByRole("checkbox", { name: "全选" });
  const rows = page.getByRole("listitem").getByRole("checkbox");
  for (const row of await rows.all()) await row.check();
  // The box for all was not touched: it has to follow from the rows.
  expect(await all.isChecked()).toBe(true);
  await rows.first().uncheck();
  expect(await all.isChecked()).toBe(false);
  await page.getByRole("tab", { name: "今日掌握" }).click();
  // The first row was unchecked above, so the second is the one to show that the choice outlives a
  // change of tab.
  expect(await rows.nth(1).isChecked()).toBe(true);
});

test("the practice of own words ends after five", async () => {
  const page = await journey.open(
    `${folder}/studyNewWordPage/studyNewWordPage`,
    { signedIn: true },
  );
  const known = page.getByRole("button", { name: "想起来了", exact: true });
  await known.waitFor();
  await page.clock.install();
  // Four taps lead from 1/5 to 5/5; the fifth word is then answered the other way, which has to
  // end the practice too.
  for (const place of [2, 3, 4, 5]) {
    await known.click();
    await page.clock.runFor(2000);
    await page.getByText(`${place}/5`).waitFor();
  }
  await page.getByRole("button", { name: "没想起来" }).click();
  await page.getByRole("button", { name: "记住了，下一单词" }).click();
  await page.clock.runFor(2000);
  await expect.poll(() => page.url()).toContain("studyOverPage");
});
