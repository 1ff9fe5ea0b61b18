/*
 * Checks that money paid into the wallet is credited exactly once, whatever happens between
 * payment and report. On iOS the purchase goes through a simulated shop on the phone, which keeps
 * a payment in local storage until it is reported; elsewhere the usual payment sheet is used.
 * After acting on the page, or calling the server directly, the tests compare the balance shown
 * with the log entries from amounts. The student starts with 128.5, which is also the oldest entry
 * in the log.
 */
import type { Page, Route } from "playwright-core";
import { expect, test } from "vitest";
import type { WalletLogEntry } from "../src/common/api/wallet";
import { checkBooks } from "../sample-server/books";
import { useJourney } from "./app";

const journey = useJourney();
const walletPage = "/pages/userPackage/MyWallet/MyWallet";
const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: typeof name === "string" });
/**
 * Waits for the amount as a whole text, so a longer text that merely contains it won't do.
 */
const balance = (page: Page, money: string) =>
  page.getByText(money, { exact: true }).waitFor();

/** The latest amounts in the wallet's log, and the books behind them. */
async function amounts() {
  checkBooks(journey.app.server.school);
  const rows = await journey.call("/wallet/log", { type: "all" });
  return (rows as WalletLogEntry[]).map(({ amount }) => amount);
}

/** Up to the phone's own shop, through the question for the agreement. */
async function buyOnIos(page: Page, name: RegExp) {
  await button(page, name).click();
  await button(page, "立即储值").click();
  await button(page, "确定").click();
  await page.getByRole("dialog", { name: "模拟应用内购买" }).waitFor();
}

/** What the phone's shop still keeps. */
const shopKeeps = (page: Page, text: string) =>
  page.waitForFunction(
    (part) => localStorage.getItem("phone-shop")?.includes(part),
    text,
  );

const breaks: {
  why: string;
  ending: string;
  onReport?: (route: Route) => Promise<void>;
  says?: string;
}[] = [
  { why: "the app ended before it could report", ending: "付款后应用中断" },
  {
    why: "the server did not store the payment",
    ending: "购买成功",
    // Answered here without reaching the server, so the report looks delivered while nothing was
    // credited.
    onReport: (route) => route.fulfill({ json: { status: 200, data: false } }),
  },
  {
    why: "the server's answer was lost",
    ending: "购买成功",
    async onReport(route) {
      // The report does reach the server and is credited; only then is the connection cut. The
      // page can't tell this from a failure and will report again.
      await route.fetch();
      await route.abort();
    },
    says: "请勿重复支付",
  },
];
test.each(breaks)(
  "a payment on iOS is made good at the next load and counts once when $why",
  async ({ ending, onReport, says }) => {
    const page = await journey.open(walletPage, { signedIn: true, ios: true });
    await balance(page, "128.5");
    const report = "**/wallet/setOrderStatus";
    // It lasts until the app is opened anew.
    await page.route(report, onReport ?? ((route) => route.abort()));
    await buyOnIos(page, /学习起步/);
    await button(page, ending).click();
    if (says) {
      await page.getByText(says).waitFor();
      await button(page, "确定").click();
    }
    // The payment has to be on record before the page is reloaded, as the reload loses everything
    // held in memory.
    await shopKeeps(page, "paid");
    await page.unroute(report);
    await page.reload();

    await balance(page, "228.5");
    await shopKeeps(page, "[]");
    // 128.5 + 100 gives 228.5. A further load must leave it there, since the shop's record is now
    // empty.
    await page.reload();
    await balance(page, "228.5");
    expect(await amounts()).toEqual([100, 128.5]);
  },
);

test("on iOS a purchase pays at once, and a cancelled one is never reported", async () => {
  const page = await journey.open(walletPage, { signedIn: true, ios: true });
  await buyOnIos(page, /备考无忧/);
  await page.getByText("wallet.recharge.300").waitFor();
  await button(page, "取消购买").click();
  await page.getByRole("alertdialog", { name: "支付失败" }).waitFor();
  await button(page, "确定").click();
  // A cancelled purchase has nothing to report, and the phone must not keep it for later either.
  expect(journey.received("/wallet/setOrderStatus")).toEqual([]);
  await shopKeeps(page, "[]");

  // No package is clicked this time: after the cancelled 300 the purchase is for 50, so the
  // balance becomes 178.5.
  await button(page, "立即储值").click();
  await page.getByText("wallet.recharge.50").waitFor();
  await button(page, "购买成功").click();
  await balance(page, "178.5");
  expect(await amounts()).toEqual([50, 128.5]);
});

test("a payment reported again, or for another order, credits nothing", async () => {
  const order = async () => {
    const body = { price: 100, pay_type: "wx", is_ios: true };
    const ticket = await journey.call("/wallet/createOrder", body);
    return (ticket as { payment: { order_no: string } }).payment.order_no;
  };
  const report = (order_no: string, transactionIdentifier: string) =>
    journey.call("/wallet/setOrderStatus", { order_no, transactionIdentifier });
  const first = await order();
  // Both reports run at the same time, so the second can't rely on the first being finished.
  await Promise.all([report(first, "T1"), report(first, "T1")]);
  // The same transaction for a second order, then a second transaction for an order already paid,
  // then an order that doesn't exist. Of five reports one counts, and 100 is logged once.
  await report(await order(), "T1");
  await report(first, "T2");
  await report("unknown", "T3");
  expect(await amounts()).toEqual([100, 128.5]);
});

test("elsewhere an amount of one's own is paid like any order, and stands in the log", async () => {
  const page = await journey.open(walletPage, { signedIn: true });
  await button(page, /推荐/).click();
  await page.getByText("送200积分").waitFor();
  const amount = page.getByLabel("自定义金额");
  const pay = async () => {
    await button(page, "立即储值").click();
    await button(page, "立即支付").click();
  };
  await amount.click();
  await button(page, /同意《会员储值协议》/).click();
  await button(page, "知道了").click();
  await pay();
  await page.getByText("请填写储值金额").waitFor();
  await button(page, "确定").click();
  // JavaScript's Number would read this as 5, so a bare check for a number would let it through.
  await amount.fill("0x5");
  await pay();
  await page.getByText("请填写储值金额").waitFor();
  await button(page, "确定").click();
  // Neither the empty nor the malformed amount may get as far as an order.
  expect(journey.received("/wallet/createOrder")).toEqual([]);

  await amount.fill("20.5");
  await pay();
  await button(page, "取消支付").click();
  await page.getByText("支付失败").waitFor();
  await button(page, "确定").click();
  // The amount is still in the field after the cancelled payment, so it isn't filled in again.
  await pay();
  await button(page, "支付成功").click();
  await page.getByText("储值成功").waitFor();
  await button(page, "确定").click();
  // 128.5 + 20.5. The cancelled attempt changes neither the balance nor the log.
  await balance(page, "149");
  expect(await amounts()).toEqual([20.5, 128.5]);

  await button(page, /交易记录/).click();
  await page.getByRole("tab", { name: "充值" }).click();
  await page.getByText("¥ 20.5").waitFor();
  await page.getByRole("tab", { name: "消费" }).click();
  await page.getByText("暂无数据").waitFor();
});

test("a recharge in another window doesn't pass for the one cancelled here", async () => {
  const page = await journey.open(walletPage, { signedIn: true });
  await button(page, "立即储值").click();
  await button(page, "确定").click();
  // The payment sheet must be open before the other recharge happens, so that the balance rises
  // while this payment is pending.
  await button(page, "立即支付").waitFor();
  const body = { price: 100, pay_type: "wx", is_ios: false };
  const ticket = await journey.call("/wallet/createOrder", body);
  const { payment } = ticket as { payment: string };
  // Settles an order the page knows nothing of. Its 100 must not make the cancelled payment look
  // successful.
  await journey.call("/sample/settlePayment", { payment });

  await button(page, "立即支付").click();
  await button(page, "取消支付").click();
  await page.getByText("支付失败").waitFor();
  expect(await amounts()).toEqual([100, 128.5]);
});
