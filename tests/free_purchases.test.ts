/*
 * Checks how purchases on an iPhone choose between paying from the wallet and sending the buyer to
 * fill it up. The first table makes everything free and empties the wallet; the second sets an
 * exact balance against a price. Both go through `pay` and then look at the `pay_type` the page
 * sent, where "yue" stands for the wallet. The balance and any orders needed are prepared on the
 * server before the page opens.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { findCampus } from "../sample-server/booking/school";
import { sessionsOn } from "../sample-server/booking/sessions";
import { dayAfter, dayText } from "../sample-server/dates";
import { wallet } from "../sample-server/payments";
import { bookingPages } from "../src/common/schedule/booking_pages";
import { useJourney } from "./app";

const journey = useJourney();
const shop = "/pages/shopPackage";
const user = "/pages/userPackage";

/** As if the school gave everything away. */
const payNothing = async (page: Page) => {
  // Lets each request reach the server and rewrites only the reply, so the server keeps its real
  // prices. `"price":58.5` becomes `"price":0`, while a price sent as a quoted text is left alone.
  // The opening quote is part of the pattern, so `original_price` isn't taken for `price`.
  await page.route("**/api/**", async (route) => {
    const response = await route.fetch();
    const body = (await response.text()).replace(
      /"(price|sale_price|payAmount|pay_price|start_price|renewal_price)":[\d.]+/g,
      '"$1":0',
    );
    await route.fulfill({ response, body });
  });
};

async function unpaidOrder() {
  const order = { product_id: 502, attr_id: 5021, number: 1, type: "normal" };
  await journey.call("/order/create", { ...order, pay_type: "wx" });
  return `${user}/MyOrderListPage/MyOrderListPage?status=unpay`;
}

async function startHaggle() {
  const activity = { activity_id: 403, order_type: 4, card_item_id: 0 };
  const ticket = await journey.call("/ScheduleOrder/createCardOrder", {
    ...activity,
    pay_type: "ali",
  });
  return (ticket as { order_id: number }).order_id;
}

function lesson() {
  // A lesson of tomorrow can't have begun yet, whatever the hour at which the test runs.
  const tomorrow = dayAfter(dayText(Date.now()), 1);
  const [session] = sessionsOn(findCampus(1), 0, tomorrow);
  return `/pages/schedulePackage/createOrderPage/createOrderPage?id=${session?.id}&date=${tomorrow}&is_hole=0`;
}

/**
 * The taps are what leads up to the final 立即支付, which is the same for every purchase. 同意 is a
 * checkbox and has to be ticked, not pressed as a button.
 */
async function pay(page: Page, taps: string[]) {
  for (const name of taps) {
    if (name === "同意") await page.getByRole("checkbox").check();
    else await page.getByRole("button", { name }).first().click();
  }
  await page.getByRole("button", { name: "立即支付" }).click();
}

// Routes are functions because some must first create an order or find a lesson, which should
// happen when the test runs and not while the table is built. A name listed twice is pressed
// twice.
test.each([
  {
    what: "an order",
    route: () =>
      `${shop}/CreateOrderPage/CreateOrderPage?type=normal&count=1&gid=502&specsId=5021&product_type=5`,
    taps: ["提交订单"],
    path: "/order/create",
  },
  {
    what: "an order paid later",
    route: unpaidOrder,
    taps: ["继续支付"],
    path: "/order/payAgainOrder",
  },
  {
    what: "a membership",
    route: () => `${user}/MyUsercenterPage/MyUsercenterPage?level_id=4&type=1`,
    taps: ["确认协议并开通会员", "确认协议并开通会员", "确定"],
    path: "/vipLevel/createOrder",
  },
  {
    what: "an article",
    route: () => `${shop}/InformationPage/InformationDetailPage?id=6`,
    taps: ["购买查看全部", "立即购买"],
    path: "/article/createOrder",
  },
  {
    what: "a card",
    route: () =>
      "/pages/schedulePackage/userCardDetailPage/userCardDetailPage?id=201",
    taps: ["立即开通", "同意", "确认购买"],
    path: "/ScheduleOrder/createCardOrder",
  },
  {
    what: "a haggle",
    route: async () =>
      `${bookingPages.haggleProgress}?id=${await startHaggle()}`,
    taps: ["当前价购买", "确定"],
    path: "/ScheduleOrder/orderPay",
  },
  {
    what: "a lesson",
    route: lesson,
    taps: ["同意", "提交订单"],
    path: "/ScheduleCourse/createOrder",
  },
])(
  "$what that costs nothing needs no money in an iPhone's wallet",
  async ({ route, taps, path }) => {
    const owner = journey.student();
    // Takes away exactly what is there, leaving 0.
    wallet.change(owner, -wallet.balance(owner), "测试");
    const page = await journey.open(await route(), {
      signedIn: true,
      ios: true,
      prepare: payNothing,
    });
    await pay(page, taps);
    // Polls because the request goes out some time after the last press, and takes the latest body
    // in case there were several.
    await expect
      .poll(() => journey.bodies(path).at(-1))
      .toMatchObject({ pay_type: "yue" });
    // Replies that are still on their way end with the phone.
    await page.unrouteAll({ behavior: "ignoreErrors" });
  },
);

const voucher = `${shop}/ShopDetailPage/CouponDetailPage?id=2001`;
const haggle = `${bookingPages.haggle}?id=403`;
/** Of an activity whose price may go down to nothing. */
const haggleAt = (pay_price: number) => ({
  "/ScheduleHaggle/detail": { floor_price: 0 },
  "/ScheduleHaggle/orderDetail": { pay_price },
});

// Rows come in pairs where one thing decides: 9 in the wallet will do for a member but not for
// another student, and an empty one will do at a `pay_price` of 0 but not at 840. The card shows
// that the reduced amount counts, with 600 against 580.
test.each<{
  what: string;
  mobile?: string;
  money: number;
  route: string;
  taps: string[];
  replies?: Record<string, object>;
  /** Where it is paid; else the way leads to the wallet. */
  path?: string;
}>([
  {
    what: "a voucher at the price for members",
    money: 9,
    route: voucher,
    taps: ["立即抢购"],
    path: "/productCoupon/couponCreateOrder",
  },
  {
    what: "a voucher at the price for others",
    mobile: "13900000001",
    money: 9,
    route: voucher,
    taps: ["立即抢购"],
  },
  {
    what: "a card at a reduced price",
    money: 600,
    route:
      "/pages/schedulePackage/userCardDetailPage/userCardDetailPage?id=201",
    taps: ["立即开通", "同意", "确认购买"],
    replies: { "/ScheduleCard/sure": { discountAmount: 100, payAmount: 580 } },
    path: "/ScheduleOrder/createCardOrder",
  },
  {
    what: "a haggle that friends have yet to make cheaper",
    money: 0,
    route: haggle,
    taps: ["原价购买"],
    replies: haggleAt(840),
  },
  {
    what: "a haggle that friends have brought down to nothing",
    money: 0,
    route: haggle,
    taps: ["原价购买"],
    replies: haggleAt(0),
    path: "/ScheduleOrder/orderPay",
  },
])(
  "an iPhone knows whether $money in the wallet will do for $what",
  async ({ mobile, money, route, taps, replies = {}, path }) => {
    const owner = journey.student(mobile);
    // Brings the balance to `money` from wherever it stands: with 50 there and 9 wanted, the
    // change is -41.
    wallet.change(owner, money - wallet.balance(owner), "测试");
    // The haggle has to be under way before its page opens, so that there is an order whose price
    // can be altered.
    if (route === haggle) await startHaggle();
    for (const [asked, fields] of Object.entries(replies)) {
      // Lays the fields over the top level of the real reply, in a new object. Nested fields of
      // the same name are not touched.
      journey.app.server.interfere.set(asked, async (_, run) =>
        Object.assign({}, await run(), fields),
      );
    }
    const page = await journey.open(route, {
      signedIn: owner.user.mobile,
      ios: true,
    });
    await pay(page, taps);
    if (path) {
      await expect
        .poll(() => journey.bodies(path).at(-1))
        .toMatchObject({ pay_type: "yue" });
    } else await page.getByText("请到钱包充值后购买").waitFor();
  },
);
