/** What the school says on one page, it keeps to on the next, and on later days. */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { Coupon, UserCoupon } from "../src/common/api/coupon";
import type { ClassLiveSession } from "../src/common/api/live";
import type { OrderConfirmation } from "../src/common/api/order";
import type { OwnedProduct, ProductDetail } from "../src/common/api/product";
import type { BankDashboard } from "../src/common/api/question";
import type { UserGift } from "../src/common/api/user";
import { classSessions, liveCourses } from "./catalogue/live";
import { findProduct } from "./catalogue/products";
import { dayAfter } from "./dates";
import { findOrRegister } from "./families/login";
import { popups } from "./families/shop_index";
import { joinHandlers } from "./handlers";
import { drawPicture } from "./pictures";
import { createSchool, type Handlers, type UserCall } from "./school";
import { promiseGifts, withdrawGifts } from "./shop/gifts";

/**
 * Eager loading puts the handlers export of each module here at once, without promises. A new file
 * in the folder joins in without a change to this test.
 */
const families = import.meta.glob<Handlers>("./families/*.ts", {
  eager: true,
  import: "handlers",
});
const handlers = joinHandlers(Object.values(families));

const start = "2031-03-03";
/**
 * The text names no time zone, so it is read as local time. Days count from the start, not from
 * the day set before.
 */
const goTo = (days: number, time = "10:00") =>
  vi.setSystemTime(new Date(`${dayAfter(start, days)}T${time}:00`));

let member: UserCall;
let newcomer: UserCall;

// Just Date is faked; timers keep running for real. The clock is set before the school is made, so
// that whatever the school dates begins on the start day.
beforeEach(() => {
  vi.useFakeTimers({ toFake: ["Date"] });
  goTo(0);
  const school = createSchool();
  member = { school, user: school.users[0]!, body: {} };
  // Shares the member's school, so both users see the same state within a test; the next test gets
  // a new school.
  newcomer = { ...member, user: findOrRegister(school, "13900000000") };
});
afterEach(() => void vi.useRealTimers());

/**
 * Calls the handler directly, without a server. The body replaces the one in the call, and Reply
 * is a cast that nothing checks at run time.
 */
const ask = <Reply>(call: UserCall, path: string, body = {}) =>
  handlers[path]!({ ...call, body }) as Reply;
const pageOf = (call: UserCall, id: number) =>
  ask<ProductDetail>(call, "/product/detail", { id });
const billOf = (call: UserCall, product_id: number, more = {}) =>
  ask<OrderConfirmation>(call, "/order/sure", {
    type: "normal",
    product_id,
    number: 1,
    ...more,
  }).priceData;

// The newcomer pays 8 without a level and with silver, but 0 when gold is bought in the same
// order. By day 201 the member's level has run out, and bill and page both say 8.
test("a level with free shipping pays none, from the order that buys it until it runs out", () => {
  const shipping = (call: UserCall, level_id = 0) =>
    billOf(call, 102, { level_id, valid_date: "month" }).shippingFee;
  const [gold, silver] = [2, 4];
  expect([shipping(member), shipping(member, silver)]).toEqual([0, 0]);
  expect(pageOf(member, 102).is_free_shipping).toBe(1);
  expect([0, silver, gold].map((id) => shipping(newcomer, id))).toEqual([
    8, 8, 0,
  ]);
  goTo(201);
  expect([shipping(member), pageOf(member, 102).shipping_fee]).toEqual([8, 8]);
});

test("the days until an exam are counted down", () => {
  // Day 0 has to be asked first, as the count starts when the school first tells of the exam. With
  // 58 days to go, day 57 leaves 1, and day 70 stays at 0 instead of going negative.
  const left = [0, 1, 57, 58, 70].map((days) => {
    goTo(days);
    return ask<BankDashboard>(member, "/question/index", { id: 501 }).test_info
      ?.diff_day;
  });
  expect(left).toEqual([58, 57, 1, 0, 0]);
});

test.each(["00:00", "08:15", "09:20", "19:45", "23:59"])(
  "at %s a lesson is on air, over or awaited as its time says",
  (now) => {
    goTo(0, now);
    const today = ask<ClassLiveSession[]>(member, "/live/list", {
      date: start,
    });
    // Makes sure that the loop below has something to check: an empty list would pass it
    // unnoticed.
    expect(today.map(({ is_join }) => is_join)).toContain(1);
    for (const { live_time, is_join } of today) {
      // The last 11 characters are two times of five with a hyphen between. Padded with zeros,
      // they compare correctly as text. The start belongs to the lesson and the end does not:
      // 08:15-09:20 would be on air at 08:15 and over at 09:20.
      const [from = "", to = ""] = live_time.slice(-11).split("-");
      expect(is_join, live_time).toBe(now < from ? 0 : now < to ? 1 : -1);
    }
  },
);

test("a course is marked as on air only with a lesson that is", () => {
  for (const { id, card } of liveCourses) {
    const isOnAir = classSessions(id).some(({ is_join }) => is_join === 1);
    expect(Boolean(card.is_live), card.name).toBe(isOnAir);
  }
});

test("a coupon takes money off until the end of the day that it names, and is then offered anew", () => {
  const offer = () => ask<Coupon[]>(newcomer, "/index/coupons")[2];
  const held = (status: string) =>
    ask<UserCoupon[]>(newcomer, "/user/myCoupon", { status }).map(
      ({ valid_end_time }) => valid_end_time,
    );
  // The coupon still counts at 23:59 on day 30 and is expired a minute later. The new offer then
  // runs 30 days from day 31, hence day 61.
  const lastDay = dayAfter(start, 30);
  expect(offer()?.valid_end_time).toBe(lastDay);
  ask(newcomer, "/user/receiveCoupon", { coupon_id: offer()?.id, number: 1 });
  goTo(30, "23:59");
  expect(offer()).toMatchObject({ is_receive: 1, valid_end_time: lastDay });
  expect(held("wait")).toEqual([lastDay, lastDay]);
  expect(billOf(newcomer, 307).couponFee).toBe(100);
  goTo(31, "00:00");
  expect(held("expire")).toEqual([lastDay, lastDay]);
  expect(billOf(newcomer, 307).couponFee).toBe(0);
  expect(offer()).toMatchObject({
    is_receive: undefined,
    valid_end_time: dayAfter(start, 61),
  });
});

test.each([
  [1001, 19.9],
  [1102, 29],
])("the price after a coupon of %i is what its order asks", (id, price) => {
  // Page and order must agree exactly, while the expected price is compared loosely because of
  // floating-point subtraction. For 1001 the prices are 14.9, then 11.9 with coupon 13, then 19.9
  // once the coupons have expired. A missing coupon becomes NaN, which is not above 0.
  const expectPrice = (off: number) => {
    const { sale_price, coupon } = pageOf(newcomer, id);
    expect(sale_price).toBeCloseTo(price - off);
    expect(billOf(newcomer, id).payAmount).toBe(sale_price);
    expect(Number(coupon?.id) > 0).toBe(off > 0);
  };
  expectPrice(5);
  ask(newcomer, "/user/receiveCoupon", { coupon_id: 13, number: 1 });
  expectPrice(8);
  goTo(31);
  expectPrice(0);
});

test("no pop-up calls free what costs money", () => {
  const adverts = Object.values(popups(member.school)).flat();
  for (const { img, page_param } of adverts) {
    // An advert without a product, or for one that costs nothing, may use the words for free and
    // claim.
    if (page_param && findProduct(Number(page_param)).card.sale_price > 0) {
      expect(drawPicture(img)).not.toMatch(/免费|领取/);
    }
  }
});

test("a new student has no address", () => {
  expect(ask(newcomer, "/address/list")).toEqual([]);
  expect(ask(member, "/address/list")).toHaveLength(1);
});

test("a free bank that is taken up is the student's, one that is sold is not", () => {
  const mine = () =>
    ask<OwnedProduct[]>(newcomer, "/user/myProduct", { type: 5 });
  expect(mine()).toEqual([]);
  // Taking up 504 twice must not list it twice, and asking for 502, which is sold, must not list
  // it at all. The match below also compares the length of the list.
  for (const id of [504, 502, 504]) {
    ask(newcomer, "/question/joinQuestionLastID", { id });
  }
  expect(mine()).toMatchObject([{ product_id: 504, end_time: "永久" }]);
});

test("a gift that is withdrawn could be claimed until then", () => {
  const line = { product: findProduct(101) };
  promiseGifts(member, line);
  // The clock moves between promise and withdrawal, so the end time can be told apart from the
  // moment of the promise.
  goTo(2, "15:30");
  withdrawGifts(member, line);
  expect(ask<UserGift[]>(member, "/user/myGift")[0]).toMatchObject({
    can_receive: 0,
    receive_end_time: `${dayAfter(start, 2)} 15:30`,
  });
});
