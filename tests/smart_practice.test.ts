/*
 * Follows a signed-in student through practices that are put together for them, from the setting
 * up over the first question to the way back. Tests prepare their scene by changing the server's
 * records directly or by replacing its answers, and then work the pages as a student would. The
 * outcome is read from the screen, from the requests the journey received and, for forgetting,
 * from the server's own record.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { giveProduct } from "../sample-server/catalogue/owned";
import { findProduct } from "../sample-server/catalogue/products";
import { studyRecord } from "../sample-server/question_bank/access";
import { questionIdsUnder } from "../sample-server/question_bank/banks";
import { turnAway, useJourney } from "./app";

const journey = useJourney();
const exam = "/pages/examPackage";

/**
 * The exact name matters: 抗遗忘 is also the beginning of 抗遗忘训练, and a loose match would find both
 * buttons.
 */
const button = (page: Page, name: string) =>
  page.getByRole("button", { name, exact: true });

test.each([
  ["guessWrongPage/guessWrongPage", "开始练习"],
  ["weakImprovementPage/weakImprovementPage", "开始练习"],
  ["weakImprovementPage/weakForgetPage", "抗遗忘训练"],
  ["weakImprovementPage/mindQeustionPage", "开始练习"],
])("%s leads into a practice as it was set up", async (route, start) => {
  // The rows of every kind hold what the pages tell the others by.
  const { interfere } = journey.app.server;
  for (const path of [
    "questionAllById",
    "getAllLibs",
    "getPreventForgetLibs",
    "getOnlyChapter",
  ]) {
    interfere.set(`/question/${path}`, async (_body, answer) => {
      const rows = (await answer()) as object[];
      const power = path === "getOnlyChapter" ? 1 : 0;
      // The row is spread last, so the server's own values win and the two fields are only filled
      // in where they are missing.
      return rows.map((row) => ({ q_count: 3, power, ...row }));
    });
  }
  const page = await journey.open(`${exam}/${route}?id=501`, {
    signedIn: true,
  });
  await button(page, "20题").click();
  await button(page, "背题模式").click();
  // The rows must be there before the boxes are counted, since count doesn't wait. Of these pages,
  // the ones that start with 开始练习 offer banks to tick.
  await page.getByText("教师").first().waitFor();
  expect((await page.getByRole("checkbox").count()) > 0).toBe(
    start === "开始练习",
  );
  await button(page, start).click();
  // The total shows that the chosen number of questions reached the practice.
  await page.getByText("/20").waitFor();
  // Reciting shows the answers at once.
  await page.getByText("题目解析").first().waitFor();
  await button(page, "返回").last().click();
  // Back on the page, the choice must still be pressed and not have returned to its default.
  await page.locator('[aria-pressed="true"]', { hasText: "20题" }).waitFor();
});

test.each([
  "guessWrongPage/guessWrongPage",
  "weakImprovementPage/weakImprovementPage",
])(
  "a bank that is bought from %s can be ticked there, and ticks stay",
  async (route) => {
    const page = await journey.open(`${exam}/${route}?id=501`, {
      signedIn: true,
    });
    const box = (name: RegExp) => page.getByRole("checkbox", { name });
    // A tick is taken away before leaving, so that a page which merely ticked everything anew
    // would be found out.
    await box(/综合素质/).uncheck();
    await page.getByRole("button", { name: /初级会计.*未购买/ }).click();
    await button(page, "开通题库").click();
    await page.waitForURL(/QuestionDetailPage/);
    // The purchase is entered at the server while the product page is open, so the list has to
    // notice it on return.
    giveProduct(journey.student(), findProduct(502), 0);
    await page.goBack();
    await box(/初级会计/).waitFor();
    expect(await box(/综合素质/).isChecked()).toBe(false);
  },
);

test("a smart practice without questions sends the student to practise", async () => {
  const { interfere } = journey.app.server;
  interfere.set("/question/getPreventForgetLibs", () => []);
  const page = await journey.open(
    `${exam}/weakImprovementPage/weakForgetPage`,
    { signedIn: true },
  );
  await page.getByText("暂无数据~").waitFor();
  await button(page, "抗遗忘训练").click();
  await page.getByText("当前抗遗忘题量不足").waitFor();
  // The page has to turn the student away by itself, without asking the server for questions.
  expect(journey.received("/question/getPreventForgetQuestions")).toEqual([]);
});

test("a question marked against forgetting is listed under its chapter, fills a training and is taken out again", async () => {
  // One short of a training, all in another bank.
  const { preventForget } = studyRecord(journey.student());
  preventForget.clear();
  // A training takes ten questions. Nine from one bank leave it one short, and the question marked
  // later from bank 501 completes it.
  for (const id of questionIdsUnder(50401).slice(0, 9)) {
    preventForget.set(id, { addedAt: Date.now(), reviews: 0 });
  }
  const page = await journey.open(
    "/pages/mainPackage/StudyCenterPage/StudyCenterPage",
    { signedIn: true },
  );
  // The count is matched with its brackets, so 1 can't be found within 11.
  const chapter = (name: string, count: number) =>
    page
      .getByRole("listitem")
      .filter({ hasText: name })
      .getByText(`(共${count}道题)`);
  async function openList() {
    await button(page, "抗遗忘").first().click();
    await page.getByText("公务员常识题海").waitFor();
    await button(page, "查看更多").click();
  }
  async function backToStudyCentre() {
    // Each step back is waited for, so that the second isn't taken before the first has arrived.
    for (const below of [/weakForgetPage/, /StudyCenterPage/]) {
      await page.goBack();
      await page.waitForURL(below);
    }
  }

  await openList();
  await chapter("常识专项 1", 9).waitFor();
  await button(page, "抗遗忘训练").click();
  await page.getByText("当前抗遗忘题量不足").waitFor();
  await button(page, "我知道了").click();
  await backToStudyCentre();

  await button(page, "练习题型全览").click();
  await page.getByText("张老师发现班上一名学生").waitFor();
  await button(page, "抗遗忘").click();
  await button(page, "已加入").waitFor();
  // The whole list is compared, so marking the question must send exactly one request.
  expect(journey.bodies("/question/preventForget")).toEqual([
    { m_id: 61, question_id: 10001, lib_id: "501" },
  ]);
  await page.goBack();
  await page.waitForURL(/StudyCenterPage/);

  await openList();
  await chapter("题型全览", 1).waitFor();
  // The other bank has a tab of its own, and the chapter of the first bank may not be listed under
  // it.
  await page.getByRole("tab", { name: "公务员常识题海" }).click();
  await chapter("常识专项 1", 9).waitFor();
  expect(await chapter("题型全览", 1).count()).toBe(0);
  await button(page, "抗遗忘训练").click();
  await button(page, "1/10 答题卡").waitFor();

  // A Map keeps the order of insertion, so this is the question that was added first, with which
  // the training begins.
  const [trained] = preventForget.keys();
  await button(page, "已加入").click();
  await page.getByText("是否确认移除抗遗忘训练记录？").waitFor();
  // The question to the student alone changes nothing; all ten stay until it is confirmed.
  expect(preventForget.size).toBe(10);
  await button(page, "确认").click();
  await button(page, "抗遗忘").waitFor();
  // Adding and removing use the same path, so the removal is the second request.
  expect(journey.received("/question/preventForget")).toHaveLength(2);
  expect([...preventForget.keys()]).not.toContain(trained);
});

test("the daily practice of a bank: today, a missed day, another bank", async () => {
  const page = await journey.open(undefined, { signedIn: true });
  await page.evaluate(() => {
    const banks = [
      { id: 501, name: "综合素质", is_select: 1 },
      { id: 504, name: "常识题海", is_select: 1 },
    ];
    // The app's choice of banks is written to its storage, and the reload below makes it start
    // with that.
    localStorage.setItem("quorvel.qtopdata", JSON.stringify(banks));
  });
  const route = `${exam}/priacticeDayListPage/priacticeDayListPage?id=501`;
  await page.goto(`${journey.app.url}#${route}`);
  await page.reload();
  await button(page, "开始练习").click();
  await page.getByText("/10").waitFor();
  // Handed in elsewhere; the calendar asks again on return.
  await page.evaluate(async () => {
    // Declared inside, because a function of the test itself can't be reached from code that runs
    // in the browser.
    const ask = async (path: string, body: object) => {
      const reply = await fetch(`/api/question/${path}`, {
        method: "POST",
        headers: { authorization: "test-session" },
        body: JSON.stringify({ m_id: 61, ...body }),
      });
      return (await reply.json()).data;
    };
    // The Swedish format is year-month-day in local time, whereas toISOString would give the day
    // in UTC.
    const day = new Date().toLocaleDateString("sv");
    // The three requests build on each other: the day's practice gives the id, starting it gives
    // the practice_id, and that one is handed in.
    const { id } = await ask("dayPractice", { id: 501, day });
    const target = { target_id: id, mode: "sort", practice_type: "day" };
    const { practice_id } = await ask("lastPractice", target);
    await ask("submit", { practice_id });
  });
  await button(page, "返回").last().click();
  await page.getByText("今日已打卡").waitFor();
  await button(page, "查看记录").waitFor();

  // The other bank must still be open today, as a day is ticked off for each bank separately.
  await page.getByRole("tab", { name: "常识题海" }).click();
  await page.getByText("今日待打卡").waitFor();
  await button(page, "开始练习").waitFor();

  const yesterday = new Date(Date.now() - 86_400_000);
  // On the first of a month yesterday lies on the calendar's previous leaf.
  if (yesterday.getMonth() !== new Date().getMonth()) {
    await button(page, "上个月").click();
  }
  await button(page, `未打卡 ${yesterday.getDate()}`).last().click();
  await button(page, "补卡").click();
  await page.getByText("/10").waitFor();
  // Making up a missed day must name that day and the bank chosen by tab, not today and the 501 of
  // the address.
  expect(journey.received("/question/dayPractice").at(-1)?.body).toMatchObject({
    id: "504",
    day: yesterday.toLocaleDateString("sv"),
  });
});

test("a calendar left open over New Year's Eve goes on with the new day", async () => {
  const page = await journey.open(undefined, { signedIn: true });
  // Months count from 0, so 11 is December. The clock is installed before the page is loaded, so
  // that the app starts two minutes before midnight.
  await page.clock.install({ time: new Date(2026, 11, 31, 23, 58) });
  const route = `${exam}/priacticeDayListPage/priacticeDayListPage?id=501`;
  await page.goto(`${journey.app.url}#${route}`);
  await page.reload();
  await page.getByText("2026年12月").waitFor();
  // Minutes and seconds: five minutes lead from 23:58 to 00:03 in the new year.
  await page.clock.runFor("05:00");
  // The phone is taken up again.
  await page.evaluate(turnAway, [true, false]);
  await page.getByText("2027年01月").waitFor();
  await button(page, "今 1").waitFor();
  // A new heading isn't enough; the server has to be asked about the new day as well.
  await expect
    .poll(() => journey.received("/question/checkDayPractice").at(-1)?.body.day)
    .toBe("2027-01-01");
});
