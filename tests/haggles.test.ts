/*
 * Plays haggles for booking cards from both sides: the student who starts one and pays, and the
 * friend who cuts the price. Pages are driven in the browser, while help, wallet and haggleOf work
 * directly on the same server's data, so a test can do the other person's part without a second
 * window. The recorded request bodies then show how many orders and payments were really asked
 * for.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { checkBooks } from "../sample-server/books";
import { haggleOf, help } from "../sample-server/booking/haggles";
import { wallet } from "../sample-server/payments";
import { bookingPages } from "../src/common/schedule/booking_pages";
import { logIn, useJourney } from "./app";

const journey = useJourney({ withBookings: true });
const friend = "13900139001";

/**
 * A string must be the whole name, a pattern may match part of it.
 */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: typeof name === "string" });
const sent = (path: string) => journey.bodies(`/ScheduleOrder/${path}`);

test("a haggle is started for nothing, made cheaper by a friend and paid at its new price", async () => {
  const { school } = journey.app.server;
  const page = await journey.open(`${bookingPages.haggle}?id=403`, {
    signedIn: true,
  });
  await button(page, "发起砍价").click();
  await page.getByText("当前价¥840").waitFor();
  await page.getByText("暂无砍价记录").waitFor();
  // An array here also fixes the number: starting a haggle creates exactly one order, and the page
  // goes on without asking for a payment.
  expect(sent("createCardOrder")).toMatchObject([{ pay_type: "ali" }]);

  // Without the browser's own share function the page shows the link in a dialog, where the test
  // can read it.
  await page.evaluate(() =>
    Object.defineProperty(navigator, "share", { value: undefined }),
  );
  await button(page, "邀请帮砍").click();
  const link = await page
    .getByRole("dialog", { name: "分享" })
    .getByText(/^http/)
    .innerText();
  // The [?&] keeps a parameter that merely ends in id, such as gid=5, from being taken for it.
  const id = Number(/[?&]id=(\d+)/.exec(link)?.[1]);
  // The friend's cut happens on the server, unnoticed by the open page, and help returns its size:
  // a cut of 12.5 would make the price 827.5. That is why the page is reloaded next.
  const price = 840 - help(journey.student(friend), id);

  await page.reload();
  await page.getByText(`当前价¥${price}`).waitFor();
  await button(page, "当前价购买").click();
  await page.getByText(`确认支付当前价格${price}`).waitFor();
  await button(page, "确定").click();
  await button(page, "立即支付").click();
  await button(page, "支付成功").click();
  await page.waitForURL(/bargainDetailPage\/bargainDetailPage/);
  await button(page, "原价购买").click();
  await page.getByText("该活动只能参与一次哦!").waitFor();
  checkBooks(school);
});

/** The server does it once, but nobody hears of it. */
const loseAnswer = (page: Page, path: string) =>
  page.route(
    `**/api/ScheduleOrder/${path}`,
    async (route) => {
      // The request is carried out before the connection is dropped, so the page sees a failure
      // for something that has happened. With times set to 1, a second try goes through.
      await route.fetch();
      await route.abort();
    },
    { times: 1 },
  );

test("lost answers neither repeat a cut, a start or a payment, nor leave the student stuck", async () => {
  const theirs = haggleOf(journey.student(), 401)?.id;
  const student = journey.student(friend);
  wallet.change(student, 2000, "充值");
  const page = await journey.open(
    `${bookingPages.haggleProgress}?id=${theirs}`,
    { signedIn: friend },
  );
  await loseAnswer(page, "haggle");
  await button(page, "帮Ta砍一刀").click();
  await button(page, "确定").click();
  await button(page, "已砍过此商品").waitFor();
  await page.getByText(student.user.nickname).waitFor();

  await loseAnswer(page, "createCardOrder");
  await button(page, "我也要砍价拿").click();
  await page.getByText("当前价¥1048").waitFor();

  await loseAnswer(page, "orderPay");
  await button(page, "当前价购买").click();
  await button(page, "确定").click();
  await page.getByRole("radio", { name: /余额支付/ }).click();
  await button(page, "立即支付").click();
  await page.getByText("支付成功").waitFor();
  await page.waitForURL((url) => url.hash.includes(bookingPages.haggle));
  // 2000 paid in less 1048 for the card. A payment that was repeated after its lost answer would
  // leave less.
  expect(wallet.balance(student)).toBe(952);
  checkBooks(journey.app.server.school);
});

test("help stays when the friend's account is deleted", async () => {
  journey.app.server.interfere.set("/ScheduleHaggle/haggleLog", () => [
    { user: null, haggle_price: 12.5 },
  ]);
  const id = haggleOf(journey.student(), 401)?.id;
  const page = await journey.open(`${bookingPages.haggleProgress}?id=${id}`);
  await page.getByText("助力12.5元").waitFor();
});

test("a friend helps once, and goes on with a haggle of their own", async () => {
  const theirs = haggleOf(journey.student(), 401)?.id;
  journey.student(friend);
  const page = await journey.open(
    `${bookingPages.haggleProgress}?id=${theirs}`,
    { signedIn: friend },
  );
  const { interfere } = journey.app.server;
  const thanks = page.getByRole("dialog");
  // The real handler doesn't run here, so this press records no help and the button can be used
  // again after clear().
  interfere.set("/ScheduleOrder/haggle", () => 0);
  await button(page, "帮Ta砍一刀").click();
  await thanks.getByText("砍掉了0元").waitFor();
  await thanks.getByRole("button", { name: "知道了" }).click();
  // The old dialog has to be gone, or the next search for the amount could read its 0.
  await thanks.waitFor({ state: "hidden" });
  interfere.clear();
  await button(page, "帮Ta砍一刀").click();
  const cut = /砍掉了([\d.]+)元/.exec(
    await thanks.getByText("砍掉了").innerText(),
  )?.[1];
  await thanks.getByRole("button", { name: "知道了" }).click();
  await page.getByText(`助力${cut}元`).first().waitFor();
  expect(await button(page, "已砍过此商品").isDisabled()).toBe(true);

  await button(page, "我也要砍价拿").click();
  await page.getByText("当前价¥1048").waitFor();
  await page.getByText("暂无砍价记录").waitFor();
  await button(page, "邀请帮砍").waitFor();
});

test("cards are bought at their full price, with one order however often that is tried", async () => {
  const page = await journey.open(`${bookingPages.haggle}?id=404`, {
    signedIn: true,
  });
  // The first round gives up the payment, the second completes it. Both must use the same order:
  // one createCardOrder, but two orderPay requests.
  for (const end of ["取消支付", "支付成功"]) {
    await button(page, "原价购买").click();
    await button(page, "立即支付").click();
    await button(page, end).click();
    if (end === "取消支付") await button(page, "确定").click();
  }
  await page.waitForURL(/bargainDoingDetailPage/);
  expect(await button(page, "当前价购买").isDisabled()).toBe(true);
  expect(sent("createCardOrder")).toHaveLength(1);
  expect(sent("orderPay")).toHaveLength(2);
});

test("the wallet pays the full price once, and the page stays", async () => {
  const student = journey.student(friend);
  wallet.change(student, 1000, "充值");
  const page = await journey.open(`${bookingPages.haggle}?id=404`, {
    signedIn: friend,
  });
  await button(page, "原价购买").click();
  await page.getByRole("radio", { name: /余额支付/ }).click();
  await button(page, "立即支付").dblclick();
  await page.getByText("支付成功").waitFor();
  await page.getByText("支付成功").waitFor({ state: "hidden" });
  await button(page, "原价购买").click();
  await page.getByText("该活动只能参与一次哦!").waitFor();
  // 1000 less one payment of 699; the double click must not pay twice.
  expect(wallet.balance(student)).toBe(301);
});

test("the friends of a haggle come page by page", async () => {
  const page = await journey.open(`${bookingPages.haggle}?id=401`, {
    signedIn: true,
  });
  // While one line gives way to the next there are two.
  await page.getByText("刚刚帮砍了").first().waitFor();
  await button(page, "发起砍价").click();
  const rows = page.getByRole("listitem").filter({ hasText: "助力" });
  await button(page, "点击加载更多").click();
  // nth counts from 0, so this waits for a twelfth row.
  await rows.nth(11).waitFor();
  expect(await button(page, "点击加载更多").count()).toBe(0);
  // Pressing the start button on a haggle already under way has opened it without a new order.
  expect(sent("createCardOrder")).toEqual([]);
});

test("the catalogue opens on its tab, searches, and sells what the campus has", async () => {
  const page = await journey.open(`${bookingPages.catalogue}?class_type=1`, {
    signedIn: true,
  });
  await button(page, /开学季组合卡/).waitFor();
  expect(journey.received("/ScheduleCard/list")).toEqual([]);

  await page.getByRole("tab", { name: "砍价" }).click();
  await page.getByPlaceholder("搜索卡项").fill("私教");
  await page.keyboard.press("Enter");
  // Waiting for a card that doesn't match to vanish shows that the search took effect; the
  // matching card could have been there before.
  await button(page, /一起砍/).waitFor({ state: "hidden" });
  await button(page, /试讲私教3次卡/).waitFor();

  await page.getByRole("tab", { name: "会员" }).click();
  await button(page, /试讲私教次卡/).click();
  await page.waitForURL(/userCardDetailPage\?id=206/);
});

test("a signed-out student logs in to see the haggles", async () => {
  const page = await journey.open(bookingPages.haggles);
  await page.getByText("请先登录~").waitFor();
  expect(journey.received("/ScheduleHaggle/list")).toEqual([]);
  await button(page, /去登录/).click();
  await logIn(page);
  await button(page, /畅学月卡/).click();
  await button(page, "发起砍价").waitFor();
});
