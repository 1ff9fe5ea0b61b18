/*
 * Follows a study plan from the shop and the plan page to the home page of the current book, and
 * compares what was tapped with the requests that the sample server received. The home page
 * depends on a plan that was kept: without one it leads to the shop, so most tests finish the plan
 * page first. Failures are staged by interfering with single server paths or with the browser's
 * own requests, and the school's design is changed on the server before the page opens.
 */
import type { Locator, Page } from "playwright-core";
import { expect, test } from "vitest";
import { designStyle } from "../sample-server/families/shop_index";
import { Refusal } from "../sample-server/school";
import type { WordPlan } from "../src/common/api/word";
import { logIn, useJourney } from "./app";

const journey = useJourney();
const folder = "/pages/listPackage/notebookCenterPage";
const plan = `${folder}/notebookSetPage?id=1401`;
const home = `${folder}/wordStudyPage`;

/**
 * A locator is accepted as well as a page, so that a search can be kept within one dialog.
 */
const button = (page: Page | Locator, name: string | RegExp) =>
  page.getByRole("button", { name });

/** Sends a wheel to its end, and doesn't wait until it is there. */
async function flick(page: Page, wheel: Locator): Promise<void> {
  // There is no box for an element that isn't visible; failing here is clearer than touching a
  // wrong place.
  const box = await wheel.boundingBox();
  if (!box) throw new Error("no wheel");
  // Playwright's own touchscreen can tap but not drag, so the touches go through the DevTools
  // protocol, which ties this helper to Chromium.
  const touch = await page.context().newCDPSession(page);
  const x = box.x + box.width / 2;
  // `up` is measured from a point 20 pixels above the lower edge of the wheel: with that edge at
  // 600, an `up` of 140 touches at 440.
  const send = (type: "touchStart" | "touchMove", up: number) =>
    touch.send("Input.dispatchTouchEvent", {
      type,
      touchPoints: [{ x, y: box.y + box.height - 20 - up }],
    });
  // However busy the machine is, the finger is quick.
  await page.clock.setFixedTime(Date.now());
  await send("touchStart", 0);
  for (const up of [30, 80, 140]) await send("touchMove", up);
  await touch.send("Input.dispatchTouchEvent", {
    type: "touchEnd",
    touchPoints: [],
  });
}

test("a plan is kept as its page shows it, and is the one of today", async () => {
  const page = await journey.open(plan, { signedIn: true });
  await button(page, "更改比例").click();
  await button(page, "1:2").click();
  await button(page, "随机顺序").click();
  await page.getByText("新词 20").click();
  // The ratio 1:2 turns 20 new words into 40 to review, without a tap on the second number.
  await page.getByText("复习 40").waitFor();
  await button(page, "完成设置").click();
  await page.waitForURL(/wordStudyPage/);
  expect(journey.received("/word/setting")[0]?.body).toMatchObject({
    product_id: 1401,
    new_word: 20,
    old_word: 40,
    mode: "random",
  });
  await page.getByText("/20").waitFor();

  // What is learned on other pages counts as soon as the student is back.
  const [word] = (await journey.call("/word/getUnitWordListForOnlyName", {
    product_id: 1401,
    catalog_id: (
      (await journey.call("/word/getUnit", { product_id: 1401 })) as {
        id: number;
      }[]
    ).at(-1)?.id,
  })) as { id: number }[];
  // The home page has to be left before the word is learned, since the test is about what it shows
  // on return.
  await button(page, "变更").click();
  await button(page, "完成设置").waitFor();
  await journey.call("/word/detail", {
    product_id: 1401,
    word_id: word?.id,
    log_type: 1,
  });
  await page.goBack();
  // The label is no longer "开始学习" once a word of today has been learned. The address below also
  // shows that the kept order is handed on.
  await button(page, "继续学习").click();
  await page.waitForURL(/studyingPage\?id=1401&mode=random/);
});

test("after a login that has ended, the student's book waits for nobody else", async () => {
  const page = await journey.open(plan, { signedIn: true });
  // Keeping the plan makes this the student's current book, which the home page needs below.
  await button(page, "完成设置").click();
  await page.waitForURL(/wordStudyPage/);
  const change = button(page, "变更").filter({ visible: true });
  // Ends the login on the server while the page still believes in it, signs in again from the
  // prompt, and goes from the plan page back to the home page. Without a number, `logIn` chooses
  // the account.
  const signInAgain = async (mobile?: string) => {
    await change.waitFor();
    // The home page must have loaded by now, or it would meet the ended login itself, before the
    // tap.
    journey.app.server.school.sessions.clear();
    await change.click();
    await button(page, "去登录").first().click();
    await logIn(page, mobile);
    await page.waitForURL(/notebookSetPage/);
    // A new hash doesn't reload the document. Whatever the page remembers of the student before is
    // therefore still there, which is what this test is after.
    await page.evaluate((route) => (location.hash = route), home);
  };
  // The next call begins by waiting for the button "变更", and so proves that the first student got
  // the book back.
  await signInAgain();
  // Whoever has no book is led to the shop.
  await signInAgain("13900139000");
  await page.waitForURL(/notebookCenterPage$/);
});

test("a wheel that is still turning stops at what is kept", async () => {
  const page = await journey.open(plan, { signedIn: true });
  // The touches are sent to coordinates of the screen, so the wheel has to be in view before its
  // box is measured.
  await page.getByText("设置背词顺序").scrollIntoViewIfNeeded();
  const rows = page.getByText(/^新词 \d+/);
  // Everything but the digits is removed: "新词 50" becomes "50". The last row is where the flick is
  // bound to end.
  const last = (await rows.allInnerTexts()).at(-1)?.replace(/\D/g, "");
  await flick(page, page.locator(".study-plan-picker"));
  // This follows the flick at once; the plan must hold the row where the wheel will stop, not one
  // that it is passing.
  await button(page, "完成设置").click();
  await page.waitForURL(/wordStudyPage/);
  expect(journey.received("/word/setting")[0]?.body.new_word).toBe(
    Number(last),
  );

  await button(page, "学习提醒").click();
  const sheet = page.getByRole("dialog", { name: "开启学习提醒" });
  // More than one column may hold a 10. The time 10:00 below confirms that the first match belongs
  // to the hours.
  await sheet.getByText("10", { exact: true }).first().click();
  await button(sheet, "开启提醒").click();
  await sheet.getByText("学习提醒时间：10:00").waitFor();
});

test("a first plan is chosen, not taken for granted", async () => {
  // The real answer is fetched first and then altered: with no setting and no plan checked, it
  // looks like that of a student who has yet to choose.
  journey.app.server.interfere.set("/word/getSettingData", async (_, run) => {
    const offer = (await run()) as WordPlan;
    const plans = offer.plans.map((each) => ({ ...each, checked: 0 }));
    return { ...offer, setting: null, plans };
  });
  const page = await journey.open(plan, { signedIn: true });
  await button(page, "完成设置").click();
  await page.getByText("请选择任务单词").waitFor();
  await button(page, "确定").click();
  // The wheel stands there already.
  await page.getByText("新词 5", { exact: true }).click();
  await page.getByText(/^预计完成日期：\d{4}/).waitFor();
  await button(page, "完成设置").click();
  await page.waitForURL(/wordStudyPage/);
  // The whole list is compared, so the first attempt, made without a choice, must not have sent
  // anything.
  expect(journey.bodies("/word/setting")).toEqual([
    expect.objectContaining({ new_word: 5, old_word: 15, mode: "unit" }),
  ]);
});

test("without today's words the book still shows, and nothing opens by guess", async () => {
  const { interfere } = journey.app.server;
  interfere.set("/word/getToday", () => {
    throw new Refusal("太忙了");
  });
  const page = await journey.open(plan, { signedIn: true });
  await button(page, "完成设置").click();
  await page.getByText("太忙了").waitFor();
  await button(page, "确定").click();
  await page.getByText("大学英语核心词汇").waitFor();
  // Today's words are still unknown, so this tap has to offer another try instead of opening a
  // page.
  await button(page, "数据记录").click();
  // The refusal must be lifted before the retry, or that would fail in the same way.
  interfere.delete("/word/getToday");
  await button(page, "重试").click();
  await button(page, "开始学习").waitFor();
  // The retry loads the data but doesn't carry out the earlier tap: the student is still on the
  // home page and has to tap again.
  expect(page.url()).toMatch(/wordStudyPage$/);
  await button(page, "数据记录").click();
  await page.waitForURL(/studyDataListPage/);
});

test("what is refused changes nothing; progress is only lost when that is wanted", async () => {
  const page = await journey.open(plan, { signedIn: true });
  // The browser answers in place of the server, which therefore keeps no plan; the end of this
  // test relies on that. The refusal is in the JSON, while the HTTP status is the usual 200.
  await page.route("**/word/setting", (route) =>
    route.fulfill({ json: { status: 400, msg: "稍后再试", data: null } }),
  );
  await button(page, "完成设置").click();
  await page.getByText("稍后再试").waitFor();
  await button(page, "确定").click();

  for (const answer of ["取消重置", "确认重置"]) {
    // In the second round this runs after "取消重置" and shows that cancelling sent nothing. After
    // "确认重置" the loop is over, so the request may go out.
    expect(journey.received("/word/restStudyLog")).toEqual([]);
    await button(page, "重置学习进度").click();
    await button(page, answer).click();
  }
  await page.getByText("已学 0/").waitFor();
  // With nothing learned there is nothing to reset, and the button has to go.
  await button(page, "重置学习进度").waitFor({ state: "detached" });

  // No plan was kept: there is no current book.
  await page.goto(`${journey.app.url}#${home}`);
  await page.waitForURL(/notebookCenterPage$/);
  await page.goBack();
  await button(page, "选择词书").click();
  await page.waitForURL(/notebookCenterPage$/);
});

test("where the school arranges its catalogues, a category of the menu opens with its first part", async () => {
  designStyle(journey.app.server.school).cate_style = 3;
  const page = await journey.open(`${folder}/notebookCenterPage`);
  await button(page, "选择分类").click();
  const menu = page.getByRole("dialog");
  await button(menu, "外语考试").click();
  // Nobody tapped this part: it must be pressed as soon as its category is chosen.
  await menu.getByRole("button", { name: "英语四级", pressed: true }).waitFor();
  await expect
    .poll(() => journey.bodies("/product/list").at(-1))
    .toMatchObject({ cate_id: 5, sub_cate_id: 51 });
});

test("the shop narrows its books by a menu, and leads to their plans", async () => {
  designStyle(journey.app.server.school).cate_style = 0;
  const page = await journey.open(`${folder}/notebookCenterPage`);
  await page.locator(".product-card").first().waitFor();
  await button(page, "选择分类").click();
  const menu = page.getByRole("dialog");
  // No category is chosen before; the parts on offer when the menu opens are enough.
  const part = menu.getByRole("list", { name: "子分类" }).getByRole("button");
  await part.first().click();
  await menu.waitFor({ state: "hidden" });
  // Which part comes first is left open, so any number will do for it.
  await expect
    .poll(() => journey.received("/product/list").at(-1)?.body)
    .toMatchObject({ product_type: 14, sub_cate_id: expect.any(Number) });

  await page
    .getByText(/共\d+词/)
    .first()
    .click();
  await page.waitForURL(/notebookSetPage\?id=\d+/);
  // Guests choose the plan before they sign in to keep it.
  await button(page, "更改比例").click();
  await button(page, "1:2").click();
  await button(page, "随机顺序").click();
  await page.getByText("新词 20").click();
  await button(page, "完成设置").click();
  await button(page.getByRole("alertdialog"), "去登录").click();
  await logIn(page);
  await page.waitForURL(/notebookSetPage\?id=\d+/);
  // The order chosen as a guest must have survived the way through the login.
  await page.getByRole("button", { name: "随机顺序", pressed: true }).waitFor();
  await button(page, "完成设置").click();
  await page.waitForURL(/wordStudyPage/);
  // These numbers were not chosen again after the login, so they too must come from the guest's
  // taps.
  expect(journey.bodies("/word/setting").at(-1)).toMatchObject({
    new_word: 20,
    old_word: 40,
    mode: "random",
  });
});
