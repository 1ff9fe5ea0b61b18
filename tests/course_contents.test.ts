/** What a product holds, from its own page: lessons, question units and live sessions. */
import { expect, test } from "vitest";
import type { Page } from "playwright-core";
import type { CourseLesson } from "../src/common/api/product";
import { Refusal } from "../sample-server/school";
import { useJourney } from "./app";

const journey = useJourney();
const product = "/pages/shopPackage/ShopDetailPage/ShopDetailPage";
const course = `${product}?id=301`;

/**
 * Matches a part of the text, so a longer title that contains the name is found too; callers add
 * `first()` where that can happen.
 */
const row = (page: Page, name: string) =>
  page.getByRole("listitem").filter({ hasText: name });

test("a course shows its chapters; a page of them that fails is asked for again", async () => {
  const page = await journey.open(course, { signedIn: true });
  const more = page.getByRole("button", { name: "点击加载更多" });
  let fails = true;
  // Refuses the second page once and lets everything else through, so the same button can succeed
  // when it is tapped again.
  journey.app.server.interfere.set("/product/courseCata", (body, answer) => {
    if (body.page !== 2 || !fails) return answer();
    fails = false;
    throw new Refusal("稍后再试");
  });
  await page.getByRole("button", { name: "职业理念" }).click();
  await row(page, "职业理念：考点梳理").first().waitFor();
  // Other lists have such a button as well, so their number before the failure is what shows,
  // further down, that this one has returned.
  const buttons = await more.count();
  await more.last().click();
  // Two requests by now: the first page, and the second that was refused.
  await expect
    .poll(() => journey.received("/product/courseCata").length)
    .toBe(2);
  // The button is away until the failure has arrived; the last one is another list's meanwhile.
  await expect.poll(() => more.count()).toBe(buttons);
  await more.last().click();
  await page.getByRole("button", { name: "教学实施与评价" }).waitFor();

  // The first button belongs to another list, which has to grow on its own after the chapters
  // have.
  await more.first().click();
  await row(page, "职业理念：要点速记（3）").waitFor();

  await page.getByRole("button", { name: "解锁备考时间表" }).click();
  await page.getByRole("button", { name: "永久有效" }).click();
  // Choosing the version has to bring its price before the purchase goes on; the order page then
  // has to carry that version's id.
  await page.getByRole("dialog").getByText("449").first().waitFor();
  await page.getByRole("button", { name: "立即购买" }).click();
  await page.waitForURL(/CreateOrderPage.*specsId=3012/);
});

test.each([
  ["an owner", true, "下载"],
  ["a guest who may try it", false, "试学"],
])("%s downloads the document of a lesson", async (_, signedIn, name) => {
  // Sets `is_see` on the lessons for both rows of the table, so owner and guest differ by the
  // login alone: one downloads, the other tries.
  journey.app.server.interfere.set("/product/sourceList", (_, run) =>
    (run() as CourseLesson[]).map((lesson) => ({ ...lesson, is_see: 1 })),
  );
  const page = await journey.open(`${product}?id=303`, { signedIn });
  await page.getByRole("button", { name: "循环系统" }).click();
  // Starts listening before the tap, as a download that begins at once would otherwise be missed.
  const download = page.waitForEvent("download");
  await row(page, "循环系统：课后讲义").getByRole("button", { name }).click();
  expect((await download).suggestedFilename()).toBe("讲义.pdf");
});

test("a unit of a question set is practised, and gone on with later", async () => {
  const page = await journey.open(`${product}?id=801`, { signedIn: true });
  // Stores the way of practising beforehand, so that the tap on the unit leads straight to the
  // first of ten questions.
  await journey.call("/user/userSetting", {
    set_type: "set",
    setting: { practicetype: 1, practicemode: 2 },
  });
  const start = page.getByRole("button", { name: "练习第 2 单元" });
  await start.click();
  await page.getByText("1/10").first().waitFor();
  // Until the request arrives there is no first entry, and `?.` gives undefined, which is simply
  // tried again.
  await expect
    .poll(() => journey.received("/question/createPractice")[0]?.body)
    .toMatchObject({ practice_type: "course", target_id: "80102" });
  await page.goBack();

  await start.click();
  await page.getByText("您上次有未完成的练题，是否继续?").waitFor();
  await page.getByRole("button", { name: "继续答题" }).click();
  await page.waitForURL(/practice_from=1/);
  await page.getByText("1/10").first().waitFor();
  // Still the one request from the first start: going on takes up the paper that exists and makes
  // no second one.
  expect(journey.received("/question/createPractice")).toHaveLength(1);
});

test("a live course is entered, booked and played back by those who have it", async () => {
  const page = await journey.open(`${product}?id=601`, { signedIn: true });
  // Three sessions of one course in three states: this one can be booked and then says so, the
  // next has a recording, and the last is running now.
  await row(page, "财产清查").getByRole("button", { name: "预约直播" }).click();
  await row(page, "财产清查").getByRole("button", { name: "已预约" }).waitFor();
  await row(page, "借贷记账法").getByRole("button", { name: "看回放" }).click();
  await page.getByText(/^课程回放 /).waitFor();
  await page.goBack();
  await row(page, "长期股权投资")
    .getByRole("button", { name: "直播中" })
    .click();
  await page.getByText(/^三分屏直播间 /).waitFor();
});
