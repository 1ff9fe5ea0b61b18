/*
 * Checks that a purchase whose outcome the phone didn't hear of is neither paid twice nor offered
 * again. The tests cut the connection, restart the app, end the login or delay the news of a
 * payment, then order once more and compare the number of orders the server received. The helpers
 * are passed around as steps: buyOffline takes the function that buys, and startAnew with
 * hearOfEarlierOrder follows it. Restarting drops what the page held in memory, while the
 * browser's storage lives on.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { addSampleBookings } from "../sample-server/booking/sample_bookings";
import { findCampus } from "../sample-server/booking/school";
import { bookingOf, seatsLeft } from "../sample-server/booking/seats";
import { sessionsOn } from "../sample-server/booking/sessions";
import { checkBooks } from "../sample-server/books";
import { dayAfter, dayText } from "../sample-server/dates";
import {
  learnOfPayments,
  ledger,
  salesOf,
  wallet,
} from "../sample-server/payments";
import { Refusal } from "../sample-server/school";
import { goOfflineAfter, logIn, turnAway, useJourney } from "./app";

const journey = useJourney();
const confirmation = "/pages/shopPackage/CreateOrderPage/CreateOrderPage";
const book = (count = 1) =>
  `${confirmation}?type=normal&count=${count}&gid=101&specsId=1011&product_type=1`;

function freeClass() {
  const call = journey.student();
  const tomorrow = dayAfter(dayText(Date.now()), 1);
  // Skips classes that the student has already booked or that are full, as either would make the
  // booking fail for another reason.
  const free = sessionsOn(findCampus(1), 0, tomorrow).find(
    (each) => !bookingOf(call, each.id) && seatsLeft(call, each) > 0,
  );
  return `/pages/schedulePackage/createOrderPage/createOrderPage?id=${free?.id}&date=${tomorrow}&is_hole=0`;
}

const tap = (page: Page, name: string) =>
  page.getByRole("button", { name, exact: true }).first().click();

/**
 * The extra names are the buttons to tap before the choice of payment appears, such as the one
 * that submits the order.
 */
async function payFromWallet(page: Page, ...buttons: string[]) {
  for (const name of buttons) await tap(page, name);
  await page.getByRole("radio", { name: "余额支付" }).click();
  await tap(page, "立即支付");
}

async function buyCards(page: Page) {
  await tap(page, "立即开通");
  await page.getByRole("checkbox").check();
  await payFromWallet(page, "确认购买");
}

async function startAnew(page: Page, route: string) {
  // The time in the query makes each address a new one, so the browser really loads the app again.
  // With just another hash it would stay in the running page.
  await page.goto(`${journey.app.url}?${Date.now()}#${route}`);
}

/** Buys, and hears nothing of it. */
async function buyOffline(
  route: string,
  path: string,
  buy: (page: Page) => Promise<void>,
) {
  // Added before the purchase so that the wallet can pay for it, and for the second one that some
  // tests make.
  wallet.change(journey.student(), 9000, "充值");
  const page = await journey.open(route, { signedIn: true });
  // The purchase reaches the server, but its answer doesn't reach the page. The function it
  // returns restores the connection, and must be called before the page is used again.
  const reconnect = await goOfflineAfter(page, path);
  await buy(page);
  await page.getByText("网络连接失败").first().waitFor();
  reconnect();
  return page;
}

/** It must not pass for a new purchase, which may have had another address. */
async function hearOfEarlierOrder(page: Page) {
  await page.getByText("本次没有重复提交").waitFor();
  await tap(page, "确定");
}

const order = (page: Page) => payFromWallet(page, "提交订单");

/** From another app, as from that of the payment service. */
const comeBack = (page: Page) => page.evaluate(turnAway, [true, false]);

async function fromCart() {
  const goods = { product_id: 101, spec_id: 1011, number: 1 };
  await journey.call("/cart/addcart", goods);
  // The cart gives its line an id of its own, and the confirmation page is opened with that, not
  // with the product's id.
  const [line] = (await journey.call("/cart/list")) as { id: number }[];
  return `${confirmation}?type=cart&product_type=1&cartIds=${line?.id}`;
}

test.each([
  {
    what: "goods",
    route: book(),
    path: "/order/create",
    buy: order,
    end: /PaySuccessPage/,
  },
  {
    what: "a card",
    route:
      "/pages/schedulePackage/userCardDetailPage/userCardDetailPage?id=201",
    path: "/ScheduleOrder/createCardOrder",
    buy: buyCards,
    end: /MyCardOrdersPage/,
  },
  {
    what: "a group of cards",
    route:
      "/pages/schedulePackage/activityDetailPage/activityDetailPage?id=304",
    path: "/ScheduleOrder/createCardOrder",
    buy: buyCards,
    end: /MyActivityOrdersPage/,
  },
  {
    what: "a voucher",
    route: "/pages/shopPackage/ShopDetailPage/CouponDetailPage?id=2001",
    path: "/productCoupon/couponCreateOrder",
    buy: (page: Page) => payFromWallet(page, "立即抢购"),
    end: /MyCouponPage/,
  },
  {
    what: "points goods",
    route: "/pages/shopPackage/CreateOrderPage/exchangeCreateOrderPage?gid=2",
    path: "/IntegralProduct/exchange",
    buy: (page: Page) => tap(page, "确认兑换"),
    end: /MyOrderListPage/,
  },
])(
  "$what: what was bought unheard is not paid again after a restart, until another is wanted",
  async ({ route, path, buy, end }) => {
    // Older orders of cards must not be taken for the lost one.
    addSampleBookings(journey.app.server.school);
    const page = await buyOffline(route, path, buy);
    // The first round meets the lost order: the student is told of it and the count stays at 1.
    // That settles it, so the second round is a new purchase and brings the count to 2.
    for (const orders of [1, 2]) {
      await startAnew(page, route);
      await buy(page);
      if (orders === 1) await hearOfEarlierOrder(page);
      await page.waitForURL(end);
      expect(journey.received(path)).toHaveLength(orders);
    }
    checkBooks(journey.app.server.school);
  },
);

test("an exchange that is under way can't be left, to be made again", async () => {
  const page = await journey.open(
    "/pages/shopPackage/ShopDetailPage/ExchangeDetailPage?id=2",
    { signedIn: true },
  );
  await tap(page, "立即兑换");
  journey.app.server.interfere.set(
    "/IntegralProduct/exchange",
    async (_, run) => {
      // Goes back while the server is still working on the exchange. The page must stay and lead
      // to the orders once the answer comes.
      await page.goBack();
      return run();
    },
  );
  await tap(page, "确认兑换");
  await page.waitForURL(/MyOrderListPage/);
});

test.each([
  { what: "an order", route: () => book(), end: /LoginPage/ },
  { what: "a booking", route: freeClass, end: /paySuccessPage/, agrees: true },
  {
    what: "an order before a restart",
    route: () => book(),
    restartsBy: "/order/sure",
    end: /LoginPage/,
  },
  {
    what: "a booking before a restart",
    route: freeClass,
    restartsBy: "/ScheduleCourse/sure",
    end: /LoginPage/,
    agrees: true,
  },
])(
  "$what that is paid while the login ends is not offered again after the next",
  async ({ route, end, restartsBy, agrees }) => {
    const page = await journey.open(route(), { signedIn: true });
    await page.getByRole("textbox").fill("请开发票");
    if (agrees) await page.getByRole("checkbox").check();
    await tap(page, "提交订单");
    await tap(page, "立即支付");
    await page.getByRole("button", { name: "取消支付" }).waitFor();
    // Back from the payment service, the page asks the server again.
    if (restartsBy) {
      // The other calls of the page go through: whichever is told first ends the login, and only this one restarts.
      journey.app.server.interfere.set(restartsBy, () => {
        // Refused with code 431, this request ends the login and makes the app load anew, whereas
        // clearing the sessions ends it without a restart.
        throw new Refusal("", 431);
      });
    } else journey.app.server.school.sessions.clear();
    // Listening starts before the return that causes the restart. In the rows without one this
    // stays undefined, and the payment is confirmed by hand instead.
    const restart = restartsBy && page.waitForEvent("load");
    await comeBack(page);
    // The token vanishing from storage is the sign that the app has noticed the end of the login.
    await page.waitForFunction(() => !localStorage.getItem("quorvel.token"));
    if (restart) await restart;
    else {
      // Sends the event straight to the button, without the checks a normal click makes, such as
      // whether something covers it.
      await page
        .getByRole("button", { name: "支付成功", exact: true })
        .dispatchEvent("click");
    }
    await page.waitForURL(end);
    // A login normally leads back to where the student was. Ending on the home page shows that the
    // paid order or booking is no longer waiting there.
    await startAnew(page, "/pages/userPackage/LoginPage/H5LoginPage");
    await logIn(page);
    await page.waitForURL((url) => !url.hash.includes("LoginPage"));
    await page.getByRole("navigation").waitFor();
    expect(page.url()).toContain("NewHomePage");
  },
);

const payments = ["提交订单", "立即支付", "支付成功，商家稍后到账"];

const course = `${confirmation}?type=normal&count=1&gid=302&specsId=3021&product_type=3`;

test.each([
  {
    how: "from the list of orders",
    async pay(page: Page) {
      // Together with the first two taps this makes: submit, pay, cancel, continue, pay, confirm.
      // The payment is thus made from the list of orders and not from the page that created the
      // order.
      const again = ["取消支付", "继续支付", ...payments.slice(1)];
      for (const name of ["提交订单", "立即支付", ...again])
        await tap(page, name);
      await page.getByRole("alertdialog", { name: "支付成功" }).waitFor();
    },
    end: /MyOrderListPage/,
  },
  { how: "from the wallet", pay: order, end: /PaySuccessPage/ },
])("a course that was paid $how is not sold again", async ({ pay, end }) => {
  wallet.change(journey.student(), 9000, "充值");
  ledger(journey.app.server.school).delay = 3_600_000;
  const page = await journey.open(course, { signedIn: true });
  await pay(page);
  await page.waitForURL(end);
  // As from a page that doesn't know of it yet.
  await startAnew(page, course);
  await order(page);
  await hearOfEarlierOrder(page);
  await page.waitForURL(end);
  expect(journey.received("/order/create")).toHaveLength(1);
});

test("what the phone has paid is not sold again, whether or not the merchant knows; goods are", async () => {
  const books = ledger(journey.app.server.school);
  // So long a delay keeps the merchant ignorant of the payment for the whole test, until
  // learnOfPayments is called.
  books.delay = 3_600_000;
  const page = await journey.open(course, { signedIn: true });
  const ordered = () => journey.received("/order/create").length;
  for (const name of payments) await tap(page, name);
  await page.waitForURL(/MyOrderListPage/);
  // In the first round only the phone knows of the payment, so the student lands on the list of
  // orders. The call at the end of that round informs the merchant, and the second round leads to
  // the page for paid orders. The count stays at 1 in both.
  for (const end of [/MyOrderListPage/, /PaySuccessPage/]) {
    await startAnew(page, course);
    await order(page);
    await hearOfEarlierOrder(page);
    await page.waitForURL(end);
    expect(ordered()).toBe(1);
    learnOfPayments(journey.app.server.school);
  }
  // Goods may be bought again, unlike a course. The course was order 1, so the two purchases bring
  // the count to 2 and 3.
  for (const orders of [2, 3]) {
    await startAnew(page, book());
    for (const name of payments) await tap(page, name);
    await page.waitForURL(/MyOrderListPage/);
    expect(ordered()).toBe(orders);
  }
});

test("an order whose payment the merchant has yet to hear of is neither made again nor called unpaid", async () => {
  ledger(journey.app.server.school).delay = 3_600_000;
  const page = await journey.open(await fromCart(), { signedIn: true });
  // The connection breaks when the payment is settled, so the page sees a failure although the
  // money is on its way.
  const reconnect = await goOfflineAfter(page, "/sample/settlePayment");
  for (const name of payments) await tap(page, name);
  await page.getByText("网络连接失败").waitFor();
  await tap(page, "确定");
  reconnect();
  // The school has taken the goods out of the cart.
  const asked = page.waitForResponse(/order.sure/);
  await comeBack(page);
  // The cart is already empty on the server, so the page can't confirm this order afresh and has
  // to recognise it by what it remembers.
  expect(await (await asked).text()).toContain("购物车商品不存在");
  await order(page);
  await hearOfEarlierOrder(page);
  await page.waitForURL(/MyOrderListPage/);
  await page.getByRole("button", { name: "支付确认中" }).waitFor();
  expect(journey.received("/order/create")).toHaveLength(1);
});

test("goods ordered from the cart are known on their own page, but not taken for another count", async () => {
  const page = await buyOffline(await fromCart(), "/order/create", order);
  const sales = () => salesOf(journey.app.server.school);
  // Two copies differ from the one bought through the cart, so the first round is a true second
  // sale. One copy matches it, so the second round adds none, and the total is 2 both times.
  for (const count of [2, 1]) {
    await startAnew(page, book(count));
    await order(page);
    if (count === 1) await hearOfEarlierOrder(page);
    await page.waitForURL(/PaySuccessPage/);
    expect(sales()).toHaveLength(2);
  }
  // The first sale is the one from the cart, so the last round ended on that earlier order.
  expect(page.url()).toContain(`order_id=${sales()[0]?.id}`);
});
