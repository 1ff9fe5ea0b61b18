/*
 * Takes exams through the browser and checks when they may be begun, resumed, repeated or claimed.
 * Time runs on two clocks: `page.clock` moves the page's, while faking `Date` in the test process
 * moves that of the sample server running inside it. A test that needs the server to agree that
 * time has passed has to move both. Where a state is hard to reach, `interfere` alters or replaces
 * a reply instead.
 */
import { afterEach, expect, test, vi } from "vitest";
import { Refusal } from "../sample-server/school";
import type { ProductDetail } from "../src/common/api/product";
import { useJourney, logIn } from "./app";

const journey = useJourney();
const detail = "/pages/otherPackage/examDetailPage/examDetailPage";

// A faked date would otherwise leak from the first test into those after it. `void` makes the hook
// return nothing.
afterEach(() => void vi.useRealTimers());

test("an exam is taken, and after a wait taken again", async () => {
  const page = await journey.open(`${detail}?id=100002`, { signedIn: true });
  await page.getByText("考试得分").waitFor();
  await page.clock.install();
  // Locators are looked up anew at each use, so this one also finds the records on the list page
  // further down.
  const own = page.getByRole("button", { name: /^交卷时间/ });
  const before = await own.innerText();
  const start = page.getByRole("button", { name: /^开始考试/ });
  await start.click();
  const options = page.getByRole("radio").or(page.getByRole("checkbox"));
  // Each round answers one question and moves on through the answer sheet. In round 1 it waits for
  // 1/10, picks the first option, opens the sheet and presses 第2题; in round 10 it presses 提交
  // instead. Waiting for the number keeps the click from landing on the options of the question
  // before.
  for (let number = 1; number <= 10; number++) {
    const sheet = page.getByRole("button", { name: `${number}/10 答题卡` });
    await sheet.waitFor();
    await options.first().click();
    await sheet.click();
    const next = number < 10 ? `第${number + 1}题` : "提交";
    await page.getByRole("button", { name: next }).click();
  }
  await page.waitForURL(/examReportPage/);
  await page.goBack();

  await page.getByText(/还有 00:0\d:\d\d 才可进行下一次考试/).waitFor();
  expect(await start.innerText()).toContain("剩余1次");
  expect(await start.isDisabled()).toBe(true);
  // The page fetches its data again after coming back, so the new record may take a moment to
  // replace the old one.
  await expect.poll(() => own.innerText()).not.toBe(before);
  // Moves only the page's clock, which is enough for its countdown to run out. The server still
  // counts from the real time.
  await page.clock.fastForward(61_000);
  await expect.poll(() => start.isEnabled()).toBe(true);

  await page.getByRole("button", { name: /全部记录/ }).click();
  await page.waitForURL(/examLogListPage/);
  // The record that was there before and the one just made.
  await expect.poll(() => own.count()).toBe(2);
  await own.last().click();
  await page.waitForURL(/examReportPage/);
  await page.goBack();

  // Before the page comes back and asks anew.
  vi.useFakeTimers({ toFake: ["Date"], now: Date.now() + 61_000 });
  // The exam page now asks a server whose date is 61 seconds ahead, so both sides agree that the
  // wait is over. Only `Date` is faked: timers stay real, and the waits of the test itself go on
  // working.
  await page.goBack();
  await start.click();
  await page.waitForURL(/directExamPage/);
  await page.getByRole("button", { name: "1/10 答题卡" }).waitFor();
});

test("an exam goes on after a login that had ended elsewhere when the app started anew", async () => {
  const page = await journey.open(`${detail}?id=100002`, { signedIn: true });
  await page.getByRole("button", { name: /^开始考试/ }).click();
  const options = page.getByRole("radio").or(page.getByRole("checkbox"));
  await options.first().click();
  await expect.poll(() => options.first().isChecked()).toBe(true);
  const { interfere } = journey.app.server;
  // The handler removes itself on its first call, so just one request after the reload is refused
  // and the login that follows meets a normal server.
  interfere.set("/index/setting", () => {
    interfere.clear();
    throw new Refusal("登录已失效", 431);
  });
  await page.reload();
  await logIn(page);
  await page.waitForURL(/directExamPage/);
  await page.getByRole("button", { name: "1/10 答题卡" }).waitFor();
  expect(await options.first().isChecked()).toBe(true);
  // A single practice was created, so the exam was taken up again and not begun a second time.
  expect(journey.received("/question/createPractice")).toHaveLength(1);
});

test("whoever waits on the page of an exam gets in when it begins", async () => {
  const hour = 3_600_000;
  // The handler below reads this object at each request, so changing `can_join` later changes the
  // replies from then on.
  const rules = {
    exam_time_type: 1,
    // As 2026-05-01 10:00:00.
    exam_start_time: new Date(Date.now() + hour).toLocaleString("sv"),
    can_join: 0,
  };
  journey.app.server.interfere.set("/product/detail", (_body, answer) => {
    const exam = answer() as ProductDetail;
    // The rules come last in the spread and so win over the exam's own values.
    return { ...exam, exam_info: { ...exam.exam_info, ...rules } };
  });
  const page = await journey.open(`${detail}?id=100002`, {
    signedIn: true,
    stopClock: true,
  });
  await page.clock.resume();
  const start = page.getByRole("button", { name: /^开始考试/ });
  await start.waitFor();
  expect(await start.isDisabled()).toBe(true);
  await page.clock.fastForward(hour);
  await page.clock.fastForward(10_000);
  // By now the page's clock is at least ten seconds past the start, yet the server has kept saying
  // no. The next ten seconds must bring another request, or the button would stay disabled.
  rules.can_join = 1;
  await page.clock.fastForward(10_000);
  await expect.poll(() => start.isEnabled()).toBe(true);
});

// The function turns the practice made beforehand into the id expected in the address: the same
// one when going on, 0 when starting afresh.
test.each([
  ["继续答题", (practice: unknown) => practice],
  ["重新开始", () => 0],
])("an unfinished exam: %s", async (choice, opened) => {
  const practice = await journey.call("/question/createPractice", {
    practice_type: "professional",
    target_id: 1002,
  });
  const page = await journey.open(`${detail}?id=1002&link_product_id=801`, {
    signedIn: true,
  });
  await page.getByRole("button", { name: "开始考试" }).click();
  await page.getByText("您上次有未完成的考试，是否继续?").waitFor();
  await page.getByRole("button", { name: choice }).click();
  await page.waitForURL(/directExamPage/);
  // The query is cut out by hand because the app's route, query included, stands behind the # of
  // the address.
  const params = new URLSearchParams(page.url().split("?")[1]);
  expect(Object.fromEntries(params)).toMatchObject({
    last_practice_id: String(opened(practice)),
    link_product_id: "801",
    exam_type: "1",
  });
  await page.getByRole("button", { name: /答题卡/ }).waitFor();
});

test("guests log in first; then a free exam is claimed, and others' results are liked", async () => {
  const page = await journey.open(`${detail}?id=1004`);
  await page.getByRole("button", { name: "立即购买" }).click();
  await logIn(page);
  await page.getByRole("button", { name: "免费领取" }).click();
  await page.getByText("领取成功").waitFor();
  await page.getByRole("button", { name: "开始考试" }).waitFor();

  const heart = page.getByRole("button", { name: /^赞/ }).first();
  const likes = Number(await heart.innerText());
  await heart.click();
  // Waits for the pressed state first, since reading the number afterwards doesn't wait for it to
  // change.
  await expect.poll(() => heart.getAttribute("aria-pressed")).toBe("true");
  expect(Number(await heart.innerText())).toBe(likes + 1);
});

test("an exam that costs money is given to those who come from a study group", async () => {
  const route = `${detail}?id=1003`;
  const page = await journey.open(`${route}&join_chat_study_activity_id=7`, {
    signedIn: true,
  });
  await page.getByRole("button", { name: "立即领取" }).click();
  await page.getByText("领取成功").waitFor();
  await page.getByRole("button", { name: "开始考试" }).waitFor();
  await page.getByText("恭喜你参与的入群即学").waitFor({ state: "hidden" });
});

test("an exam that a teacher has yet to mark says so, also when its score comes as a text", async () => {
  // The score is the text "-1", which a strict comparison with the number -1 would miss.
  journey.app.server.interfere.set("/question/getAnswerResult", () => ({
    score: "-1",
    extra: "老师阅卷中",
  }));
  const page = await journey.open(
    "/pages/examPackage/examCenterPage/examReportPage?id=1",
    { signedIn: true },
  );
  await page.getByText("老师阅卷中").waitFor();
});
