/*
 * Checks the report page of a finished assessment: locked, bought, shared, saved as a picture, and
 * after a failed load. `take` first produces a report through direct server calls, and its
 * practice id then completes the `reportPage` address opened in the browser.
 */
import { expect, test } from "vitest";
import { Refusal } from "../sample-server/school";
import type { AssessPaper } from "../src/common/api/assess_analysis";
import { sharedLink, useJourney } from "./app";

const journey = useJourney();
const reportPage = "/pages/otherPackage/assessCenterPage/answerReportPage?id=";

/** The student always takes the first option; what comes back names the report. */
async function take(product_id: number) {
  const practice_id = await journey.call("/question/createPractice", {
    product_id,
    practice_type: "assess",
    target_id: product_id,
  });
  const { detail } = (await journey.call("/AssessAnalysis/info", {
    product_id,
  })) as AssessPaper;
  for (const question_id of detail.flatMap((each) => each.question_ids)) {
    const answer = ["A"];
    await journey.call("/question/answer", {
      practice_id,
      question_id,
      answer,
    });
  }
  await journey.call("/question/submit", { practice_id });
  return practice_id as number;
}

test("a locked report is bought, with the coupon at hand, then read, shared and saved", async () => {
  const id = await take(120003);
  const page = await journey.open(reportPage + id, { signedIn: true });
  const tap = (name: string) =>
    page.getByRole("button", { name }).first().click();
  await page.getByText("LJTW").waitFor();
  expect(await page.getByText("测评报告分析").count()).toBe(0);
  await tap("支付后查看完整报告");
  const sheet = page.getByRole("dialog", { name: "支付订单" });
  // The price is read from the sheet and then looked for in the pay button, so the test fails if
  // the two differ.
  const price = await sheet.getByText(/^¥/).last().innerText();
  await sheet.getByRole("button", { name: `立即支付${price}` }).click();
  // The coupon id must begin with 1 to 9, so an order with couponId=0, without the coupon, does
  // not pass.
  await page.waitForURL(
    /CreateOrderPage.*specsId=\d+.*gid=120003.*couponId=[1-9]/,
  );
  await tap("提交订单");
  await tap("立即支付");
  await tap("支付成功");
  await page.waitForURL(/MyOrderListPage/);
  await page.goBack();

  await page.getByText("本测评将分为4个维度").waitFor();
  await page.getByText("LJTW-温暖的组织者").waitFor();
  expect(await sharedLink(page)).toMatch(
    new RegExp(`answerReportPage\\?shareId=1001&id=${id}$`),
  );
  await page.keyboard.press("Escape");
  await tap("下载报告");
  const poster = page.getByRole("dialog", { name: "图片预览" });
  // An image that has not loaded has a natural width of 0, so polling for 750 also waits until the
  // picture is there.
  const width = () =>
    poster
      .getByRole("img")
      .evaluate((picture: HTMLImageElement) => picture.naturalWidth);
  await expect.poll(width).toBe(750);
});

test("friends read a report without a login; the school's code unlocks it where nothing is sold", async () => {
  const page = await journey.open(reportPage + (await take(120004)));
  await page.getByRole("button", { name: "联系老师查看完整报告" }).click();
  await page.getByRole("dialog", { name: "图片预览" }).waitFor();
  // With nothing for sale, the page must not even ask for a price.
  expect(journey.received("/order/calcPrice")).toHaveLength(0);
});

test("whoever would pay signs in first", async () => {
  const page = await journey.open(reportPage + (await take(120003)));
  await page.getByRole("button", { name: "支付后查看完整报告" }).click();
  await page.waitForURL(/LoginPage/);
});

test("a report that doesn't load can be asked for again, and stays once it is there", async () => {
  const { interfere } = journey.app.server;
  const refuse = () => {
    throw new Refusal("系统繁忙");
  };
  interfere.set("/AssessAnalysis/viewResult", refuse);
  const page = await journey.open(`${reportPage}60001`, { signedIn: true });
  const retry = page.getByRole("button", { name: "重试" });
  await retry.waitFor();
  interfere.clear();
  await retry.click();
  const head = page.getByRole("heading", { name: "测评报告", exact: true });
  await head.waitFor();

  // Coming back makes the page load the report again, and this time it fails. The poll waits for
  // that third request, after the first refusal and the successful retry, so the checks that
  // follow don't pass too early.
  interfere.set("/AssessAnalysis/viewResult", refuse);
  await page.getByRole("button", { name: "修改个人信息" }).click();
  await page.waitForURL(/MyUserInfo/);
  await page.goBack();
  await expect
    .poll(() => journey.received("/AssessAnalysis/viewResult").length)
    .toBe(3);
  await head.waitFor();
  expect(await retry.count()).toBe(0);
});
