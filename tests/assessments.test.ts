/*
 * Answers assessments in the browser while requests fail, logins end, time runs out or a second
 * window is open, and checks that the report still reflects what was chosen. `choose`, `isAt` and
 * `answer` move through the questions, and `reportOn` reads the result from the server at the end.
 * Tests that go back begin on the list page and change the hash, so there is a page to return to
 * within the app. Timed tests stop the page's clock, so time passes only when they move it.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type { AssessReport } from "../src/common/api/assess_analysis";
import type { QuestionDetail } from "../src/common/api/question";
import { paperOf } from "../sample-server/catalogue/assessments";
import { giveProduct } from "../sample-server/catalogue/owned";
import { findProduct } from "../sample-server/catalogue/products";
import { Refusal } from "../sample-server/school";
import { logIn, useJourney } from "./app";

const journey = useJourney();
const folder = "/pages/otherPackage/assessCenterPage";
const answering = `${folder}/evaluationPracticePage`;
/** Twelve questions in four dimensions, of which the second and the last take several options. */
const untimed = `${answering}?product_id=120003`;
const timed = `${answering}?product_id=120004`;

const button = (page: Page, name: string) =>
  page.getByRole("button", { name, exact: true });

async function choose(page: Page, key: string): Promise<void> {
  // An option's accessible name begins with its letter. Single-choice questions offer radios and
  // the others checkboxes, where choosing the same letter twice takes the answer back.
  const name = new RegExp(`^${key}`);
  await page
    .getByRole("radio", { name })
    .or(page.getByRole("checkbox", { name }))
    .click();
}

const isAt = (page: Page, place: number) =>
  page.getByText(`${place} /12`).waitFor();

/** From one question to the one before another. */
async function answer(page: Page, from: number, to: number): Promise<void> {
  // Question `to` is reached but not answered: `answer(page, 1, 5)` answers 1 to 4 and stops at 5.
  for (let place = from; place < to; place++) {
    await isAt(page, place);
    await choose(page, "A");
    await button(page, "下一题").or(button(page, "完成")).click();
  }
  await isAt(page, to);
}

async function reportOn(page: Page): Promise<AssessReport> {
  await page.waitForURL(/answerReportPage\?id=/);
  // The school tells the rest only once the report is unlocked.
  for (const id of [120003, 120004]) {
    // Both assessments are given to the student, whichever was taken, so that one helper serves
    // the timed and the untimed tests.
    giveProduct(journey.student(), findProduct(id), 0);
  }
  // The report's address ends in the practice id, so what follows "id=" is the id itself.
  const practice_id = new URL(page.url()).hash.split("id=")[1];
  return (await journey.call("/AssessAnalysis/viewResult", {
    practice_id,
  })) as AssessReport;
}

const codeOf = ({ result }: AssessReport) => result.user_code;

test("every answer reaches the report, whatever got lost on the way", async () => {
  const { interfere } = journey.app.server;
  const page = await journey.open(folder + "/assessListPage", {
    signedIn: true,
  });
  const open = () =>
    page.evaluate((route) => (location.hash = `#${route}`), untimed);
  await open();
  await isAt(page, 1);
  await button(page, "下一题").click();
  await page.getByText("请选择答题选项").waitFor();
  await button(page, "确定").click();

  // This stays in force until it is cleared, so the answers given from here on reach no practice
  // for the time being and the page has to keep them.
  interfere.set("/question/answer", () => {
    throw new Refusal("稍后再试");
  });
  await answer(page, 1, 5);
  // Changed, and left through the answer sheet.
  await choose(page, "B");
  await button(page, "答题卡").click();
  // The answer sheet numbers questions anew in each dimension: places 1 to 3, 4 to 6, 7 to 9 and
  // 10 to 12. The first "第1题" is therefore place 1.
  await page.getByRole("button", { name: "第1题，已答" }).first().click();
  await isAt(page, 1);
  await choose(page, "B");
  await page.goBack();
  // The page must be gone before the refusals are cleared, so that the answers are still unsent
  // when it closes.
  await page.getByText("1 /12").waitFor({ state: "hidden" });
  interfere.clear();

  await open();
  await isAt(page, 1);
  const chosen = page.getByRole("radio", { name: /^B/, checked: true });
  await chosen.waitFor();
  await button(page, "答题卡").click();
  // The last unanswered "第3题" is the third of the fourth dimension, which is place 12.
  await page.getByRole("button", { name: "第3题，未答" }).last().click();
  await isAt(page, 12);
  await choose(page, "A");
  await button(page, "完成").click();
  await page.getByText("您有答题选项未选择").waitFor();
  await button(page, "确定").click();
  await button(page, "答题卡").click();
  // Place 3 is already answered, so the first unanswered "第3题" is the third of the second
  // dimension, place 6.
  await page.getByRole("button", { name: "第3题，未答" }).first().click();
  // The login ends in the middle.
  await isAt(page, 6);
  await choose(page, "A");
  // Ending all sessions on the server makes the next request fail for want of a login. After
  // logging in, the student must go on at place 7 without losing anything.
  journey.app.server.school.sessions.clear();
  await button(page, "下一题").click();
  await button(page, "去登录").click();
  await logIn(page);
  // Place 12 was answered earlier, so stopping there leaves nothing open.
  await answer(page, 7, 12);
  const submit = async () => {
    await button(page, "提交").click();
    await page.getByText("是否确认完成全部答题？").waitFor();
    await button(page, "确定").click();
  };
  interfere.set("/question/submit", () => {
    throw new Refusal("系统繁忙");
  });
  await submit();
  await page.getByText("系统繁忙").waitFor();
  await button(page, "确定").last().click();
  interfere.clear();
  await submit();
  const report = await reportOn(page);
  expect(codeOf(report)).toBe("LJTW");
  // One of the first three questions, and one of the next three, were answered the other way.
  const rates = report.result.dimension.map(({ rate }) => rate);
  // Places 1 and 5 got B, so two of three answers in the first and second dimensions are A, which
  // gives 67. The other two have A throughout and give 100.
  expect(rates).toEqual([67, 67, 100, 100]);
  // One practice serves the whole attempt, across leaving, the new login and the refused
  // submission.
  expect(journey.received("/question/createPractice")).toHaveLength(1);

  // What has been handed in is over: the next time begins anew.
  await open();
  await isAt(page, 1);
  await chosen.waitFor({ state: "detached" });
});

test("questions that the school has removed, or that have no options, hold up nobody", async () => {
  const { detail } = paperOf(findProduct(120003));
  const ids = detail.flatMap(({ question_ids }) => question_ids);
  // Kept in a set so that the question can be made available again later in the test, while the
  // others stay unusable.
  const busy = new Set([ids[4]]);
  journey.app.server.interfere.set(
    "/question/detail",
    ({ question_id }, run) => {
      // Indexes are one less than places: place 2 is refused as missing, 3 comes back empty, 5 is
      // busy for a while and 12 has no options.
      if (question_id === ids[1]) throw new Refusal("试题不存在");
      if (question_id === ids[2]) return [];
      if (busy.has(Number(question_id))) throw new Refusal("系统繁忙");
      const question = run() as QuestionDetail;
      return question_id === ids[11] ? { ...question, options: [] } : question;
    },
  );
  const page = await journey.open(untimed, { signedIn: true });
  await answer(page, 1, 2);
  await page.getByText("试题不存在").waitFor();
  await button(page, "确定").click();
  await button(page, "下一题").click();
  await isAt(page, 3);
  await button(page, "重试").waitFor();
  await button(page, "下一题").click();
  await answer(page, 4, 5);
  await page.getByText("系统繁忙").waitFor();
  await button(page, "确定").click();
  await button(page, "下一题").click();
  // What was passed by is not known any more.
  await page.reload();
  await answer(page, 6, 12);
  const submit = async () => {
    await button(page, "提交").click();
    await button(page, "确定").click();
  };
  // From here place 5 can be loaded, so it counts as a question that the student still has to
  // answer, and the first submission is held back.
  busy.clear();
  await submit();
  await page.getByText("您有答题选项未选择").waitFor();
  await button(page, "确定").click();
  await button(page, "答题卡").click();
  // Place 2 is the first unanswered "第2题", and place 5, the second of the next dimension, comes
  // after it; hence index 1.
  await page.getByRole("button", { name: "第2题，未答" }).nth(1).click();
  await answer(page, 5, 6);
  await button(page, "答题卡").click();
  await page.getByRole("button", { name: "第3题，未答" }).last().click();
  await isAt(page, 12);
  // Only places 2, 3 and 12 are still open, none of which can be answered, so the submission must
  // go through now.
  await submit();
  await page.waitForURL(/answerReportPage/);
});

test("when the time is up the answers are handed in, though the school has closed the practice before", async () => {
  const { interfere } = journey.app.server;
  const page = await journey.open(timed, { signedIn: true, stopClock: true });
  await answer(page, 1, 3);
  await page.getByRole("timer").getByText("03:00").waitFor();
  // Both answers must have arrived before the practice is closed behind the page's back; the first
  // one also tells its id.
  await expect.poll(() => journey.received("/question/answer").length).toBe(2);
  const { practice_id } = journey.received("/question/answer")[0]!.body;
  await journey.call("/question/submit", { practice_id });
  await choose(page, "B");

  interfere.set("/question/submit", () => {
    throw new Refusal("稍后再试");
  });
  // Two seconds more than the three minutes, so the time is surely up and the page has tried to
  // submit by itself.
  await page.clock.runFor("03:02");
  await page.getByText("稍后再试").waitFor();
  expect(await page.getByText("已为您提交答案").count()).toBe(0);
  await button(page, "确定").click();
  // Once time is up no option can be changed, even though the submission failed and has to be
  // repeated by hand.
  expect(await page.getByRole("radio", { disabled: false }).count()).toBe(0);

  interfere.clear();
  // The dialog fades away.
  await page.clock.runFor(500);
  await button(page, "提交").click();
  await page.getByText("报告生成中").waitFor();
  await page.clock.runFor(2500);
  const { result } = await reportOn(page);
  // The first dimension got A, A and B, two of three, hence 67. The three dimensions without
  // answers come out at 50.
  expect(result.dimension.map(({ rate }) => rate)).toEqual([67, 50, 50, 50]);
});

test("time goes on while the phone sleeps, and stands still while the page of a begun assessment is closed", async () => {
  const page = await journey.open(`${folder}/assessListPage`, {
    signedIn: true,
    stopClock: true,
  });
  // The first visit ends before the question is there.
  await page.route("**/question/detail", () => undefined, { times: 1 });
  const asked = page.waitForRequest("**/question/detail");
  await page.evaluate((route) => (location.hash = `#${route}`), timed);
  await asked;
  await page.goBack();
  // Each visit lasts one minute, followed by ten with the page closed. The first leaves no answer,
  // so the second begins at 03:00 again; that one leaves an answer, so the third begins at 02:00;
  // the third takes it back, so the fourth has the full 03:00.
  for (const { left, taps } of [
    { left: "03:00", taps: false },
    { left: "03:00", taps: true },
    // The second tap takes the answer back, and nothing is left to go on with.
    { left: "02:00", taps: true },
    { left: "03:00", taps: false },
  ]) {
    await page.evaluate((route) => (location.hash = `#${route}`), timed);
    const timer = page.getByRole("timer");
    await timer.getByText(left).waitFor();
    if (taps) {
      await button(page, "答题卡").click();
      await page
        .getByRole("button", { name: /^第2题/ })
        .first()
        .click();
      await isAt(page, 2);
      await choose(page, "A");
    }
    // `fastForward` jumps ahead like a sleeping phone and does not run each tick in between, so
    // counting ticks would lose the minute.
    await page.clock.fastForward("01:00");
    await page.goBack();
    // Ten more minutes may pass only after the page is gone, or they would be taken from the open
    // timer.
    await timer.waitFor({ state: "detached" });
    await page.clock.fastForward("10:00");
  }
});

/** Left before its practice was there and opened again. The first practice comes once the result is called. */
async function openTwice(page: Page, route: string) {
  const { interfere } = journey.app.server;
  const open = () =>
    page.evaluate((route) => (location.hash = `#${route}`), route);
  // The promise's executor runs at once, so the empty function has been replaced by the real
  // resolver before anything can call it.
  let createLate = () => {};
  const held = new Promise<void>((resolve) => (createLate = resolve));
  interfere.set("/question/createPractice", async (_, reply) => {
    // Cleared before waiting, so the second opening gets its practice at once while the first is
    // held. This removes every other handler in `interfere` too, so a caller should set its own
    // afterwards.
    interfere.clear();
    await held;
    return reply();
  });
  const asked = page.waitForRequest("**/question/createPractice");
  await open();
  await asked;
  await page.goBack();
  await page.waitForURL(/assessListPage/);
  await open();
  await isAt(page, 1);
  return async () => {
    // Listening starts before the release; the response could otherwise arrive unnoticed.
    const created = page.waitForResponse("**/question/createPractice");
    createLate();
    await created;
  };
}

test("opened again before its practice was there, an assessment keeps its answers", async () => {
  const page = await journey.open(`${folder}/assessListPage`, {
    signedIn: true,
  });
  const createLate = await openTwice(page, untimed);
  await answer(page, 1, 3);
  // The late practice arrives after two answers were given. The reload shows whether it has
  // displaced them: the page must open at place 3, with A still chosen at place 2.
  await createLate();
  await page.reload();
  await isAt(page, 3);
  await button(page, "上一题").click();
  await page.getByRole("checkbox", { name: /^A/, checked: true }).waitFor();
});

test("opened twice before its first answer, an assessment is handed in with it", async () => {
  const page = await journey.open(`${folder}/assessListPage`, {
    signedIn: true,
    stopClock: true,
  });
  const createLate = await openTwice(page, timed);
  await createLate();
  await choose(page, "A");
  await page.clock.runFor("03:02");
  // The phone lies aside: nobody closes the message.
  await page.getByText("报告生成中").waitFor();
  await page.clock.runFor(2500);
  await page.waitForURL(/answerReportPage/);
  await page.getByText("测评时间到").waitFor();
  const [sent] = journey.bodies("/question/answer");
  // Exactly one submission is allowed, and it must name the practice that received the answer, not
  // the other of the two that were created.
  expect(journey.bodies("/question/submit")).toEqual([
    { practice_id: sent?.practice_id, m_id: 61 },
  ]);
});

test("an assessment open in two windows loses no answer", async () => {
  const page = await journey.open(untimed, { signedIn: true });
  await isAt(page, 1);
  // A page of the same browser context shares cookies and storage with the first, as a second
  // window of the same student would.
  const other = await page.context().newPage();
  await other.goto(page.url());
  await isAt(other, 1);
  await page.bringToFront();
  await answer(page, 1, 12);
  await choose(page, "A");
  await button(page, "完成").click();
  await page.waitForURL(/answerReportPage/);

  await other.bringToFront();
  // Changed after it was handed in, it is another attempt.
  await choose(other, "B");
  await button(other, "答题卡").click();
  // The other window was opened before these answers were given, yet its sheet must show the last
  // question as answered.
  await other.getByRole("button", { name: "第3题，已答" }).last().click();
  await isAt(other, 12);
  await button(other, "提交").click();
  await button(other, "确定").click();
  const { result } = await reportOn(other);
  // Only place 1 was changed to B, giving 67; the 100s show that the remaining answers came over
  // from the first window.
  expect(result.dimension.map(({ rate }) => rate)).toEqual([67, 100, 100, 100]);
  expect(other.url()).not.toBe(page.url());
});

test("what was left half done goes on or starts anew, as the student likes", async () => {
  const page = await journey.open(`${folder}/assessDetailPage?id=120003`, {
    signedIn: true,
  });
  const start = async () => {
    // The sheet of an earlier round may still be closing, and it would be mistaken for the new
    // one.
    await expect.poll(() => page.getByRole("dialog").count()).toBe(0);
    await button(page, "开始测评").click();
    await page.getByRole("dialog").getByText("开始测评").click();
  };
  await start();
  await answer(page, 1, 3);
  await page.goBack();
  await start();
  await button(page, "继续答题").click();
  await isAt(page, 3);
  await page.goBack();
  await start();
  await button(page, "重新开始").click();
  await isAt(page, 1);
  await choose(page, "B");
  await button(page, "下一题").click();
  await isAt(page, 2);
  // Waits until the question has loaded; counting checked boxes on an empty page would give 0 and
  // prove nothing.
  await page.getByRole("checkbox", { checked: false }).first().waitFor();
  expect(await page.getByRole("checkbox", { checked: true }).count()).toBe(0);
  const practices = journey
    .bodies("/question/answer")
    .map(({ practice_id }) => practice_id);
  // Answers before and after "继续答题" belong to one practice, and "重新开始" makes the second.
  expect(new Set(practices).size).toBe(2);
});

test("looking at the answers again writes nothing", async () => {
  const page = await journey.open(
    `${answering}?product_id=1201&practice_id=60001&mode=lianti&state=complate`,
    { signedIn: true },
  );
  await page.getByText("题目含义").waitFor();
  // Counting the options that can still be changed must give none, since the finished practice is
  // only looked at.
  expect(await page.getByRole("radio", { disabled: false }).count()).toBe(0);
  await button(page, "答题卡").click();
  await page.getByRole("button", { name: "第6题，已答" }).last().click();
  await page.getByText("返回", { exact: true }).click();
  await page.getByText("题目含义").waitFor({ state: "hidden" });
  expect(journey.received("/question/answer")).toEqual([]);
  expect(journey.received("/question/submit")).toEqual([]);
});
