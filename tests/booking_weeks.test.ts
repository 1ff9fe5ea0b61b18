/** A new student's first two days in a school that lives from its campuses, by what can be seen and tapped. */
import type { Locator, Page } from "playwright-core";
import { afterEach, expect, test, vi } from "vitest";
import { dayLength } from "../sample-server/dates";
import { checkLedger } from "../sample-server/payments";
import { bookingPages } from "../src/common/schedule/booking_pages";
import { useJourney } from "./app";

const journey = useJourney({ withBookings: true });
// The test moves the Date of this process a day ahead, and a failure halfway would otherwise leave
// it moved.
afterEach(() => {
  vi.useRealTimers();
});

const mobile = "13700137001";
/**
 * A string has to be the whole name, while a pattern may match a part. Hidden matches are dropped
 * and the first visible one is taken, since a locator that finds several refuses to click.
 */
const button = (page: Page, name: string | RegExp) =>
  page
    .getByRole("button", { name, exact: typeof name === "string" })
    .filter({ visible: true })
    .first();
const tap = (page: Page, name: string | RegExp) => button(page, name).click();
const classOf = (page: Page, name: string) =>
  page.getByRole("article").filter({ hasText: name });

async function openTab(page: Page, name: string) {
  await page
    .getByRole("navigation")
    .getByText(name, { exact: true })
    .filter({ visible: true })
    .click();
}

async function pay(page: Page) {
  await tap(page, "立即支付");
  await tap(page, "支付成功");
}

/** Of the class on the page, by card or in money. */
async function book(page: Page, { card }: { card?: RegExp } = {}) {
  await tap(page, /^首次体验价/);
  await tap(page, /^预约席位 1人/);
  await page
    .getByRole("dialog")
    .getByRole("button", { name: "2人", exact: true })
    .click();
  await tap(page, "确定");
  // The choice has arrived when the label says two people; ordering earlier could still book one
  // seat.
  await button(page, /^预约席位 2人/).waitFor();
  if (card) await page.getByText(card).click();
  await page.getByRole("checkbox").check();
  await tap(page, "提交订单");
  if (!card) await pay(page);
  await tap(page, "返回预约");
}

/** On the student's own tab. */
async function cardSays(page: Page, left: string) {
  await tap(page, "会员卡包");
  await page.getByText(`剩余可用次数：${left}`).waitFor();
  await page.goBack();
}

test("the last seats are booked by card, another booking is given back, and after class everything agrees", async () => {
  journey.student(mobile);
  // Straight to the sample server, past the page. An m_id in the body would replace 61, as the
  // body is spread last.
  const post = (path: string, body: object) =>
    fetch(new URL(`api/sample/${path}`, journey.app.url), {
      method: "POST",
      body: JSON.stringify({ m_id: 61, ...body }),
    });
  await post("settings", { scheduling: 1 });
  const page = await journey.open(bookingPages.homeTab, { signedIn: mobile });

  await openTab(page, "购卡");
  await tap(page, /小班课次卡/);
  await tap(page, "立即开通");
  await page.getByRole("checkbox").check();
  await tap(page, "确认购买");
  await pay(page);
  await page.waitForURL(/MyCardOrdersPage/);
  await page.goBack();

  await openTab(page, "约课");
  const days = page.getByRole("tablist", { name: "日期" }).getByRole("tab");
  // The second day: the clock is put forward by one day below, which makes this the lesson to sign
  // in to.
  await days.nth(1).click();
  const last = classOf(page, "会计实操");
  await last.getByRole("button", { name: "立即预约" }).click();
  await page.getByText("剩余2席").waitFor();
  // Two people take both seats that are left, 2 to 0, and two of the ten uses, so the card must
  // say 8 from here on.
  await book(page, { card: /可用次数：10次/ });
  await page.getByText("剩余0席").waitFor();
  await button(page, "已成功购买").waitFor();
  await page.goBack();
  await last.getByRole("button", { name: "已预约" }).waitFor();

  // What it costs is no longer the price for the first time.
  const other = classOf(page, "结构化问答突破");
  await other.getByRole("button", { name: "立即预约" }).click();
  await button(page, "首次体验价 ¥79 原价¥79").waitFor();
  await book(page);
  await button(page, "已成功购买").waitFor();
  await page.goBack();

  await openTab(page, "我的");
  await cardSays(page, "8次");
  await tap(page, /^课程订单/);
  // Locators look again at each use, so the same two work on the list of orders and on its refund
  // tab.
  const [given, kept] = ["结构化问答突破", "会计实操"].map((name) =>
    page.getByRole("listitem").filter({ hasText: name }),
  ) as [Locator, Locator];
  await given.getByRole("button", { name: "取消预约" }).click();
  await tap(page, "确认取消");
  await tap(page, "确定");
  await given.getByText("售后处理中").waitFor();
  // The refund is the merchant's step, done on the server with the digits that follow YK in the
  // row. Two seats at ¥79 give back ¥158.
  await post("merchant", {
    order_id: Number(/YK(\d+)/.exec(await given.innerText())?.[1]),
    act: "refund",
  });
  await page.getByRole("tab", { name: "退款" }).click();
  await given.getByText("退款成功 ¥ 158").waitFor();
  expect(await kept.count()).toBe(0);
  await page.goBack();
  await tap(page, "消息通知");
  await page.getByText(/「结构化问答突破」.*已取消，¥158已原路退回/).waitFor();

  const tomorrow = Date.now() + dayLength;
  // The test's process and the browser have a clock each, and both get the same time. Only Date is
  // faked here, so that timers, and with them the waiting, go on.
  vi.useFakeTimers({ toFake: ["Date"], now: tomorrow });
  await page.clock.install({ time: tomorrow });
  await page.goBack();
  await page.reload();
  // What was given back is no lesson of today.
  await button(page, "上课签到").waitFor();
  // Counting doesn't wait, so the button above has to be there first.
  expect(await page.getByText("结构化问答突破").count()).toBe(0);
  await tap(page, "我的课表");
  await page.getByText("已退款").waitFor();
  await page
    .getByRole("article")
    .filter({ hasText: "会计实操" })
    .getByRole("button", { name: "上课签到" })
    .click();
  await tap(page, "确定");
  await tap(page, "给个评价");
  for (const whom of ["老师", "课程", "校区"]) {
    await page
      .getByPlaceholder(`请填写您对${whom}的评价`)
      .fill(`这里的${whom}真好`);
  }
  await tap(page, "发布评价");
  await page.getByText("点滴汇聚，终成星河").waitFor();
  await page.goBack();
  await button(page, "已签到").waitFor();
  // Signing in to the lesson takes nothing more from the card: the two uses went with the booking.
  await cardSays(page, "8次");

  await openTab(page, "首页");
  // One more than the 28 that the sample data has for this campus.
  await page.getByText("29条评价").first().waitFor();
  for (const [place, words] of [
    [/^会计实操/, "这里的课程真好"],
    [/^周明远/, "这里的老师真好"],
    [/^西湖文三校区.*评价/, "这里的校区真好"],
  ] as const) {
    await tap(page, place);
    await page.getByText(words).waitFor();
    await page.goBack();
  }
  checkLedger(journey.app.server.school);
});
