/*
 * Follows students through camps where a task is due each day: missing one, making it up, passing
 * midnight and failing an exam. Days go by through a replaced date in the test's process, where
 * the sample server runs, and where the page's own date matters its clock is set too. The shared
 * helper answers a whole practice and hands it in. Going back and reloading between steps check
 * that unfinished work is taken up again and that reminders match what has been done.
 */
import type { Page } from "playwright-core";
import { afterEach, expect, test, vi } from "vitest";
import { daysFromNow } from "../sample-server/dates";
import { useJourney } from "./app";

const journey = useJourney();
// Runs after failed tests too, so a moved date doesn't reach the next one.
afterEach(() => void vi.useRealTimers());

const camp = "/pages/otherPackage/clockDetailPage/clockDetailPage?id=";
const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name });

/** Gives the first answer to every question, and hands in. */
async function practise(page: Page, count: number) {
  // Each question is reached through the answer sheet. The name is anchored and ends in 题, so 第1题
  // doesn't match 第10题.
  for (let number = 1; number <= count; number += 1) {
    await button(page, /答题卡/).click();
    await button(page, new RegExp(`^第${number}题`)).click();
    // The counter shows that the question has changed. Without this wait the click could land on
    // an option of the one before.
    await button(page, `${number}/${count} 答题卡`).waitFor();
    const pane = page.locator(".scroll");
    // A question offers either radio buttons or checkboxes, depending on how many answers it
    // takes.
    const options = pane.getByRole("radio").or(pane.getByRole("checkbox"));
    await options.first().click();
  }
  await button(page, /答题卡/).click();
  await button(page, /^(提交|我要交卷)$/).click();
}

test("a student misses a day, makes it up and goes on", async () => {
  const page = await journey.open(`${camp}1101`, { signedIn: true });
  await page.getByText("你有2个缺卡记录").waitFor();
  await button(page, "知道了").click();
  await button(page, "开始打卡").waitFor();

  // Just Date is replaced. Timers stay real, since polling and the server's answers depend on
  // them.
  vi.useFakeTimers({ toFake: ["Date"], now: daysFromNow(1) });
  await page.reload();
  // Day 5 was left undone and is now in the past, so 2 missed days become 3. After it has been
  // made up the count is 2 again.
  await page.getByText("你有3个缺卡记录").waitFor();
  await button(page, "去补卡").click();
  await button(page, /第5天.*未打卡/).click();
  await page.getByText("你有3张补卡券").waitFor();
  await button(page, "知道了").click();
  await button(page, "1/5 答题卡").waitFor();
  // Leaves the practice before it is finished. The next visit has to offer to go on with it rather
  // than begin another.
  await page.goBack();
  await button(page, /第5天.*未打卡/).click();
  await button(page, "知道了").click();
  await button(page, "继续答题").click();
  await practise(page, 5);
  await page.waitForURL(/TestReportPage/);
  await page.goBack();
  await button(page, /第5天.*已打卡/).waitFor();

  await page.goBack();
  await page.getByText("你有2个缺卡记录").waitFor();
  await button(page, "知道了").click();
  await page.getByRole("heading", { name: "易错题再练" }).waitFor();
  await button(page, "开始打卡").click();
  await button(page, "1/5 答题卡").waitFor();
  await page.goBack();
  await button(page, "知道了").click();
  await button(page, "开始打卡").click();
  await button(page, "继续答题").click();
  await practise(page, 5);
  // The day's poster comes before the report.
  await page.locator('img[src*="/clock/day-6"]').waitFor();
  // One practice for day 5 and one for day 6, although each was entered twice.
  expect(journey.received("/question/createPractice")).toHaveLength(2);

  // Whoever has gone to make up days is not reminded any more.
  const asked = journey.received("/Clock/checkUndo").length;
  // The added query makes this a new document. With a change after the # alone, the running app
  // would stay.
  await page.goto(`${journey.app.url}?again#${camp}1101`);
  await button(page, "打卡详情").click();
  await page.waitForURL(/TestReportPage/);
  expect(journey.received("/Clock/checkUndo")).toHaveLength(asked);
});

test("over midnight the next day's task takes the place of yesterday's, and only a finished hand-in is praised", async () => {
  const page = await journey.open(`${camp}1101`, { signedIn: true });
  await button(page, "知道了").click();
  await page.getByRole("heading", { name: "每日五题" }).waitFor();
  const tomorrow = daysFromNow(1);
  vi.useFakeTimers({ toFake: ["Date"], now: tomorrow });
  // The browser keeps its own time, which the replaced date in this process doesn't touch. Both
  // have to move to tomorrow.
  await page.clock.install({ time: tomorrow });
  // The page still shows yesterday's task. Pressing its button brings up the new day's task
  // instead of opening the old one.
  await button(page, "开始打卡").click();
  await page.getByRole("heading", { name: "易错题再练" }).waitFor();
  await button(page, "知道了").click();

  // Fails the first hand-in and lets the second through, so that the same answers can be sent
  // again.
  await page.route("**/question/submit", (route) => route.abort(), {
    times: 1,
  });
  await button(page, "开始打卡").click();
  await practise(page, 5);
  const poster = page.locator('img[src*="/clock/day-6"]');
  await page.getByText("提交失败").waitFor();
  expect(await poster.count()).toBe(0);
  await button(page, "重新提交").click();
  await poster.waitFor();
  // The failed attempt must not have clocked the student in, so one hand-in is recorded in all.
  expect(journey.received("/Clock/homeWorkSubmit")).toHaveLength(1);
});

test("a missed exam keeps the next day closed until it is passed", async () => {
  const page = await journey.open(`${camp}110003`, { signedIn: true });
  // The notice and the missed days come one after the other, in either order.
  for (let i = 0; i < 2; i += 1) await button(page, "知道了").click();
  // Both messages have to be gone before the button is looked at.
  await expect.poll(() => page.getByRole("dialog").count()).toBe(0);
  expect(await button(page, "开始打卡").isDisabled()).toBe(true);

  await button(page, "所有章节").click();
  await button(page, /第8天.*通过第7天考试后解锁/).waitFor();
  await button(page, /^第7天/).click();
  await page.getByText("及格分：").waitFor();
  await button(page, "开始答题").click();
  await button(page, "1/10 答题卡").waitFor();
  // An exam left halfway is resumed like a practice, after its introduction has been passed again.
  await page.goBack();
  await button(page, /^第7天/).click();
  await button(page, "开始答题").click();
  await button(page, "继续答题").click();
  await practise(page, 10);
  await page.waitForURL(/examReportPage/);
  await page.goBack();
  // With the first option taken throughout, the exam still states its condition for the next day
  // and offers another try.
  await button(page, /考试需高于60分解锁下一章节.*重考/).waitFor();
});

test("a camp that costs nothing is joined at once, and begins today", async () => {
  const guest = await journey.open(`${camp}1101`);
  await button(guest, "立即购买").click();
  await guest.waitForURL(/H5LoginPage/);

  // A second student, for whom the camp is still to be joined. Signing in takes the mobile number
  // to tell who it is.
  const { user } = journey.student("13900139000");
  const page = await journey.open(`${camp}1101`, { signedIn: user.mobile });
  await button(page, "免费领取").click();
  await page.getByText("领取成功").waitFor();
  await page.getByRole("heading", { name: "写下你的备考计划" }).waitFor();
  await button(page, "开始打卡").click();
  await page.waitForURL(/clockHomeworkPage/);
});
