/*
 * Fills fixed tables of named icons that lead on to other pages. One helper builds each entry when
 * the module loads, binding a page address and its parameters to a function, so that no page opens
 * until `open` is called. The keyed tables let a caller pick a single entry, while the arrays hold
 * entries in a set order. The campus orders spread a finished entry and add a note to it.
 */
import type { IconName } from "@/common/icons";
import { bookingPages } from "@/common/schedule/booking_pages";
import { courseList, memberCentre, orderList } from "@/common/utils/main_pages";
import { authOpenPage, type EntryParams } from "@/common/utils/navigation";
import { productTypes } from "@/common/utils/product_routes";

/** Something on the page that leads on: an icon with its name. */
export interface Entry {
  name: string;
  icon: IconName;
  open: () => unknown;
}

/** An entry for a page of the student's own. */
function entry(
  name: string,
  icon: IconName,
  url: string,
  params?: EntryParams,
): Entry {
  // The call is wrapped in a function because calling `authOpenPage` right here would navigate
  // while the tables are still being built.
  return { name, icon, open: () => authOpenPage(url, "navigateTo", params) };
}

/**
 * No slash at the end of these roots, since each template that uses them adds its own.
 */
const mine = "/pages/userPackage";
const shop = "/pages/shopPackage";
const other = "/pages/otherPackage";

export const shortcuts = {
  orders: entry("订单", "orders-o", orderList, { status: "all" }),
  gifts: entry("赠品", "gift-o", `${mine}/MyGiftPage/MyGiftPage`),
  coupons: entry("优惠券", "coupon-o", `${mine}/MyCouponPage/MyCouponPage`),
  codes: entry("兑换", "exchange", `${mine}/MyExchangePage/MyExchangePage`),
  addresses: entry(
    "地址",
    "location-o",
    `${mine}/MyAddressListPage/MyAddressListPage`,
  ),
};

/**
 * Two services share this address: 考试 opens it plain, and only the added `product_type` makes it
 * 打卡.
 */
const exams = `${other}/examListPage/examListPage`;

/** In college mode the services are the same for every school. */
export const collegeServices = [
  entry("课程", "play-circle-o", courseList),
  entry("题库", "edit", `${shop}/QuestionCenterPage/QuestionListPage`),
  entry("训练营", "flag-o", `${shop}/trainCampListPage/trainCampListPage`),
  entry("证书", "certificate", `${mine}/MyCertsPage/MyCertsPage`),
  entry("收藏", "star-o", `${mine}/MyCollectListPage/MyCollectListPage`),
  entry("考试", "records-o", exams),
  entry("打卡", "todo-list-o", exams, { product_type: productTypes.clockIn }),
  entry("测评", "bar-chart-o", `${other}/assessCenterPage/assessListPage`),
];

/**
 * `about` hands over its title and `keytype` as parameters, so the address alone doesn't say which
 * text is wanted.
 */
export const functions = {
  booking: entry("我要约课", "calendar-o", bookingPages.booking),
  members: entry("会员中心", "vip-card-o", memberCentre),
  wallet: entry("会员储值", "balance-o", `${mine}/MyWallet/MyWallet`),
  about: entry("关于我们", "info-o", `${mine}/MyAboutPage/MyAboutPage`, {
    title: "关于我们",
    keytype: "about_us",
  }),
  feedback: entry(
    "意见反馈",
    "comment-o",
    `${mine}/MyFeedbackPage/MyFeedformPage`,
  ),
};

/** What schools with campuses sell, in orders of three kinds. */
export const campusOrders = [
  {
    ...entry("课程订单", "orders-o", bookingPages.orders, { status: 0 }),
    note: "约课购买记录",
  },
  {
    ...entry("会员订单", "orders-o", bookingPages.cardOrders, { status: -1 }),
    note: "会员卡课购买记录",
  },
  {
    ...entry("砍价订单", "orders-o", bookingPages.activityOrders),
    note: "限时/砍价订单",
  },
];

export const campusEntries = [
  entry("我的课表", "calendar-o", bookingPages.timetable),
  entry("会员卡包", "vip-card-o", bookingPages.cardPack),
  entry("砍价活动", "discount-o", bookingPages.haggles),
  entry("消息通知", "bell", bookingPages.notices),
];
