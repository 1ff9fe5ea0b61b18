import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { checkBooks } from "../sample-server/books";
import { salesOf, wallet } from "../sample-server/payments";
import { goOfflineAfter, useJourney } from "./app";

const journey = useJourney();
const confirmation = "/pages/shopPackage/CreateOrderPage/CreateOrderPage";
const book = (count = 1) =>
  `${confirmation}?type=normal&count=${count}&gid=101&specsId=1011&product_type=1`;

const tap = (page: Page, name: string) =>
  page.getByRole("button", { name, exact: true }).first().click();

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
  await page.goto(`${journey.app.url}?${Date.now()}#${route}`);
}

/** Buys, and hears nothing of it. */
async function buyOffline(
  route: string,
  path: string,
  buy: (page: Page) => Promise<void>,
) {
  wallet.change(journey.student(), 9000, "充值");
  const page = await journey.open(route, { signedIn: true });
  const reconnect = await goOfflineAfter(page, path);
  await buy(page);
  await page.getByText("网络连接失败").first().waitFor();
  reconnect();
  return page;
}

const order = (page: Page) => payFromWallet(page, "提交订单");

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
    const page = await buyOffline(route, path, buy);
    for (const orders of [1, 2]) {
      await startAnew(page, route);
      await buy(page);
      await page.waitForURL(end);
      expect(journey.received(path)).toHaveLength(orders);
    }
    checkBooks(journey.app.server.school);
  },
);

test("goods ordered from the cart are known on their own page, but not taken for another count", async () => {
  await journey.call("/cart/addcart", {
    product_id: 101,
    spec_id: 1011,
    number: 1,
  });
  const cart = await journey.call("/cart/list");
  const [line] = cart as { id: number }[];
  const route = `${confirmation}?type=cart&product_type=1&cartIds=${line?.id}`;
  const page = await buyOffline(route, "/order/create", order);
  const sales = () => salesOf(journey.app.server.school);
  for (const count of [2, 1]) {
    await startAnew(page, book(count));
    await order(page);
    await page.waitForURL(/PaySuccessPage/);
    expect(sales()).toHaveLength(2);
  }
  expect(page.url()).toContain(`order_id=${sales()[0]?.id}`);
});
