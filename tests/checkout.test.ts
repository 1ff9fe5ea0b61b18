/*
 * Takes students from the order confirmation through payment, and compares the amount on the page
 * with the sales that the server has recorded. The server's school is read and changed directly
 * from the tests, while the page is worked like a student would. Most checks follow one pattern:
 * read the amount, pay, wait for the page that follows, then look at the sales. The amount has to
 * be read first, because paying leaves the confirmation.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type { NewOrder } from "../src/common/api/order";
import { checkBooks } from "../sample-server/books";
import { claimCoupon } from "../sample-server/catalogue/coupons";
import { findProduct } from "../sample-server/catalogue/products";
import { lapseMemberships } from "../sample-server/memberships";
import { storeSettings } from "../sample-server/families/shop_index";
import { salesOf, wallet } from "../sample-server/payments";
import { Refusal } from "../sample-server/school";
import { useJourney } from "./app";

const journey = useJourney();
const confirmation = (query: string) =>
  `/pages/shopPackage/CreateOrderPage/CreateOrderPage?type=normal&count=1&${query}`;
const bank = confirmation("gid=502&specsId=5021&product_type=5");
const book = confirmation("gid=101&specsId=1011&product_type=1");
const handout = confirmation("gid=201&specsId=2011&product_type=2");

const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name });
/**
 * Everything but digits and points is dropped, so a text like "应付 ¥99.00" becomes 99.
 */
const toPay = async (page: Page) =>
  Number((await page.getByText("应付").innerText()).replace(/[^\d.]/g, ""));

test("however a payment goes, it leaves one order for the amount shown", async () => {
  const { server } = journey.app;
  const { school } = server;
  // This shop offers a saving card along with its orders, others a member level.
  storeSettings(school).member_savings_top = 2;
  const page = await journey.open(undefined, { signedIn: true });
  // A road with a phone ends with that button being pressed and leads to the list of orders. One
  // without it is settled from the balance and leads to the success page. Where no product is
  // given, the book is bought.
  const roads = [
    { by: "支付宝", phone: "支付成功", state: "paid" },
    { by: "微信", phone: "支付出错", state: "unpaid" },
    { by: "微信", phone: "取消支付", state: "unpaid" },
    { by: "余额支付", of: handout, state: "paid" },
    { by: "余额支付", of: bank, losesAnswer: true, state: "paid" },
  ];
  for (const { by, of = book, phone, losesAnswer, state } of roads) {
    // Sales pile up from round to round. Slicing from this count leaves just what the current
    // round has made.
    const before = salesOf(school).length;
    await page.goto(`${journey.app.url}#${of}`);
    // Going to an address that differs only after the # doesn't load the document again, so the
    // reload gives each round a fresh page.
    await page.reload();
    await button(page, "提交订单").waitFor();
    const pay = async () => {
      await button(page, "提交订单").click();
      await page.getByRole("radio", { name: by }).click();
      // Pressed twice on purpose: the second press must not make a second order.
      await button(page, "立即支付").dblclick();
    };
    if (losesAnswer) {
      // The order is made on the server, and then its answer is replaced by a failure. The
      // interference removes itself first, so a further request gets through normally and would
      // show up as a second sale.
      server.interfere.set("/order/create", (_, run) => {
        server.interfere.delete("/order/create");
        run();
        throw new Refusal("网络请求异常");
      });
    }
    const amount = await toPay(page);
    await pay();
    if (phone) await button(page, phone).first().click();
    await page.waitForURL(
      phone ? /MyOrderListPage.*status=all/ : /PaySuccessPage/,
    );
    const made = salesOf(school).slice(before);
    // toMatchObject also compares the length of arrays, so one sale more or less fails here.
    expect(made).toMatchObject([{ state, price: amount }]);
    checkBooks(school);
  }
});

test("after paying, what is recommended comes with the gifts above it, and soon without them", async () => {
  let answerLate = () => {};
  // The promise runs its function at once, so answerLate already settles it before anything waits.
  // The gifts are held back until it is called.
  const late = new Promise<void>((resolve) => (answerLate = resolve));
  const gift = findProduct(101).card;
  journey.app.server.interfere.set("/user/orderDetail", async () => {
    await late;
    return { gifts: [gift] };
  });
  const page = await journey.open(
    "/pages/shopPackage/CreateOrderPage/PaySuccessPage?order_id=1",
    { signedIn: true, stopClock: true },
  );
  const recommended = page.getByText("猜你喜欢");
  // The recommendations are in the document by now but not shown, because the gifts that belong
  // above them are still being waited for.
  await recommended.waitFor({ state: "attached" });
  expect(await recommended.isVisible()).toBe(false);
  // A second of the page's time is enough to show the recommendations without the gifts. With the
  // clock stopped, the test decides when it passes.
  await page.clock.runFor(1000);
  await recommended.waitFor();
  answerLate();
  // An answer that comes after this wait still brings the gifts onto the page.
  await page.getByText("您有赠品待领取").waitFor();
});

test("the order is what the student has chosen and seen the price of", async () => {
  const { school } = journey.app.server;
  lapseMemberships(school);
  claimCoupon(journey.student(), 2);
  const page = await journey.open(
    confirmation("gid=305&specsId=3051&product_type=3"),
    { signedIn: true },
  );
  await button(page, /^优惠券/).click();
  const coupons = page.getByRole("radio");
  await coupons.last().check();
  await button(page, "关闭").click();
  await page.getByRole("checkbox", { name: "黄金会员" }).check();
  // The amount is read after the membership fee has appeared, so that it includes the fee.
  await page.getByText("会员费").waitFor();
  await page.getByLabel("订单备注").fill("请开发票");
  const amount = await toPay(page);
  await button(page, "提交订单").click();
  await button(page, "立即支付").click();
  await button(page, "支付成功").first().click();
  await page.waitForURL(/MyOrderListPage/);
  expect(journey.received("/order/create")[0]?.body).toMatchObject({
    level_id: 2,
    valid_date: "year",
    customer_notes: "请开发票",
    address_id: 0,
  } satisfies Partial<NewOrder>);
  expect(salesOf(school).at(-1)?.price).toBe(amount);
  checkBooks(school);
});

test("nothing is charged but what was shown, and another window's order is not taken for this one", async () => {
  const { school } = journey.app.server;
  // Takes enough out of the wallet for the balance to fall short of this product's price.
  wallet.change(journey.student(), -120, "已花费");
  const page = await journey.open(bank, { signedIn: true });
  const pay = async (by: string) => {
    await button(page, "提交订单").click();
    await page.getByRole("radio", { name: by }).click();
    await button(page, "立即支付").click();
  };
  // The message is picked by its text, so one that says something else can't be closed by mistake.
  const confirmMessage = async (text: string) => {
    const message = page.getByRole("alertdialog").filter({ hasText: text });
    await message.getByRole("button").click();
  };
  await pay("余额支付");
  await confirmMessage("余额不足");
  // The other window's order takes the coupon along.
  await journey.call("/order/create", {
    product_id: 101,
    attr_id: 1011,
    number: 1,
    type: "normal",
    address_id: 1,
    coupon_id: 9001,
    pay_type: "wx",
  });
  await pay("支付宝");
  await confirmMessage("订单金额有变动");
  // This one sale is the other window's. Neither the short balance nor the changed amount has left
  // an order behind.
  expect(salesOf(school)).toHaveLength(1);
  // Read anew, because the refused attempt has changed what is to be paid. The next payment has to
  // match this figure.
  const amount = await toPay(page);
  await pay("支付宝");
  await button(page, "支付成功").first().click();
  await page.waitForURL(/MyOrderListPage/);
  expect(salesOf(school)).toMatchObject([
    { state: "unpaid" },
    { state: "paid", price: amount },
  ]);
  checkBooks(school);
});

test("whose login ends on the confirmation is led to another", async () => {
  const page = await journey.open(book, { signedIn: true });
  await button(page, "提交订单").waitFor();
  // The login ends on the server while the confirmation is already open, so the press on the order
  // button is what runs into it.
  journey.app.server.school.sessions.clear();
  await button(page, "提交订单").click();
  await button(page, "去登录").click();
  await page.waitForURL(/LoginPage/);
});
