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

async function haggle() {
  const activity = { activity_id: 403, order_type: 4, card_item_id: 0 };
  const ticket = await journey.call("/ScheduleOrder/createCardOrder", {
    ...activity,
    pay_type: "ali",
  });
  const { order_id } = ticket as { order_id: number };
  return `${bookingPages.haggleProgress}?id=${order_id}`;
}

function lesson() {
  const tomorrow = dayAfter(dayText(Date.now()), 1);
  const [session] = sessionsOn(findCampus(1), 0, tomorrow);
  return `/pages/schedulePackage/createOrderPage/createOrderPage?id=${session?.id}&date=${tomorrow}&is_hole=0`;
}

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
    route: haggle,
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
    wallet.change(owner, -wallet.balance(owner), "测试");
    const page = await journey.open(await route(), {
      signedIn: true,
      ios: true,
      prepare: payNothing,
    });
    for (const name of taps) {
      if (name === "同意") await page.getByRole("checkbox").check();
      else await page.getByRole("button", { name }).first().click();
    }
    await page.getByRole("button", { name: "立即支付" }).click();
    await expect
      .poll(() => journey.bodies(path).at(-1))
      .toMatchObject({ pay_type: "yue" });
    // Replies that are still on their way end with the phone.
    await page.unrouteAll({ behavior: "ignoreErrors" });
  },
);
