/*
 * Buys access to locked answers and checks that an answer is shown after payment, not before, and
 * is not sold twice. The tests cover a visitor who has to sign in midway, a payment that the
 * school learns of late, a price of zero, and a student's own page, where nothing can be asked.
 * Questions are found by their text, so the texts below must match the sample server's data to the
 * letter.
 */
import type { Page } from "playwright-core";
import { expect, onTestFinished, test } from "vitest";
import { findProduct } from "../sample-server/catalogue/products";
import {
  checkLedger,
  learnOfPayments,
  ledger,
} from "../sample-server/payments";
import { logIn, useJourney } from "./app";

const journey = useJourney();
const folder = "/pages/otherPackage/qaCenterPage";
/**
 * Plain names must match as a whole, while patterns such as /偷偷看/ may match a part, for buttons
 * that have more than these words on them.
 */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: typeof name === "string" });
const question = "存货跌价准备转回，为什么有上限？";
const answer = "因为历史成本是天花板";
const cardOf = (page: Page, text: string) =>
  page.getByRole("article").filter({ hasText: text });

async function questionId(text: string) {
  // Asks for 99 at once to get by with a single page; a question beyond that would give
  // `undefined`.
  const questions = (await journey.call("/PaidQa/qalist", {
    page: 1,
    limit: 99,
  })) as { id: number; ask_info: string }[];
  return questions.find(({ ask_info }) => ask_info === text)?.id;
}

test("a visitor finds a locked answer, signs in, pays for it once and reads it", async () => {
  // The `shareId` has to survive the change of pages and the sign-in, as the order below must
  // carry it as `share_id` 77.
  const page = await journey.open(`${folder}/qaUserPage?id=1&shareId=77`);
  await page.getByRole("heading", { name: "陈思远" }).waitFor();
  const price = cardOf(page, question).getByRole("button", { name: /偷偷看/ });
  await price.scrollIntoViewIfNeeded();
  await price.click();
  await page.getByRole("heading", { name: "解答详情" }).waitFor();
  await button(page, /偷偷看/).click();
  await logIn(page);
  // Signing in does not go on with the purchase; the student presses again.
  await button(page, /偷偷看/).click();
  await button(page, "立即支付").click();
  // An order that was begun but not paid must leave the answer locked.
  await button(page, "取消支付").click();
  await page.getByText("支付失败").waitFor();
  expect(await page.getByText(answer).count()).toBe(0);

  await button(page, /偷偷看/).click();
  await button(page, "立即支付").click();
  await button(page, "支付成功").click();
  await page.getByText(answer).waitFor();
  // The attempt that was called off came earlier, so the last request is the one that was paid.
  expect(journey.received("/order/create").at(-1)?.body).toMatchObject({
    ask_reply_id: await questionId(question),
    share_id: 77,
    number: 1,
  });
  checkLedger(journey.app.server.school);

  await button(page, "点击收起回答").click();
  await expect.poll(() => page.getByText(answer).isVisible()).toBe(false);
  await page.goBack();
  // The card was loaded before the purchase, and yet has to offer the answer now in place of the
  // price.
  await cardOf(page, question)
    .getByRole("button", { name: "点击展开回答" })
    .click();
  await page.getByText(answer).waitFor();
  expect(await button(page, "点击收起回答").count()).toBe(1);
});

test("while the school has yet to learn of a payment, the answer isn't sold again", async () => {
  const { school } = journey.app.server;
  // It arrives when the test says so.
  ledger(school).delay = 3_600_000;
  // Looked up first, because the detail page is opened by id.
  const id = await questionId(question);
  const page = await journey.open(`${folder}/qaDetailPage?id=${id}`, {
    signedIn: true,
  });
  await button(page, /偷偷看/).click();
  await button(page, "立即支付").click();
  await button(page, "支付成功，商家稍后到账").click();
  // The price has given way to this button. Pressing it asks about the payment and does not start
  // another.
  await button(page, "支付确认中").click();
  await page.getByText("正在确认支付结果，请稍候").waitFor();
  // Called only after the waiting message has been seen; the page must then find the answer
  // without another press.
  learnOfPayments(school);
  await page.getByText(answer).waitFor();
  // One order in all, though the button was pressed again while the payment was unknown.
  expect(journey.received("/order/create")).toHaveLength(1);
});

test("a free answer opens where a school takes money from the wallet only", async () => {
  const { card } = findProduct(1301);
  // The card is the catalogue's own object and is changed in place. The price is kept and put back
  // even if the test fails, or later tests would get the answer for nothing.
  const price = card.sale_price;
  card.sale_price = 0;
  onTestFinished(() => void (card.sale_price = price));
  // Only the balance is switched on, so a free answer must not depend on the other ways to pay.
  const methods = { wx: 0, ali: 0, balance: 1 };
  journey.app.server.interfere.set("/index/getAppPayMethod", () => methods);
  const id = await questionId(question);
  const page = await journey.open(`${folder}/qaDetailPage?id=${id}`, {
    signedIn: true,
    ios: true,
  });
  await button(page, /偷偷看/).click();
  await button(page, "立即支付").click();
  await page.getByText(answer).waitFor();
});

test("nobody is offered to ask themselves", async () => {
  const page = await journey.open(`${folder}/qaUserPage?id=20`, {
    signedIn: true,
  });
  // Waits for the content, since a page that is still empty would also have no button for 同问.
  await button(page, "点击展开回答").first().waitFor();
  expect(await button(page, "向Ta咨询").isDisabled()).toBe(true);
  expect(await button(page, /同问/).count()).toBe(0);
});
