/*
 * Follows vouchers from purchase to use, refund and sharing, through the pages and through direct
 * calls to the sample server. Most steps go through pay, which buys on an open voucher page, and
 * bought, which reads the resulting coupons from the server's side. Payment is simulated, so a
 * test picks the outcome by clicking a button or, for a payment that settles late, by telling the
 * server itself. The totals in the tests build up from step to step, so the steps can't be
 * reordered without changing the numbers.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { checkBooks } from "../sample-server/books";
import { heldCoupons } from "../sample-server/catalogue/coupons";
import { dayText, daysFromNow } from "../sample-server/dates";
import { learnOfPayments, refund, salesOf } from "../sample-server/payments";
import { Refusal } from "../sample-server/school";
import { sharedLink, useJourney } from "./app";

const journey = useJourney();
const voucher = (id: number) =>
  `/pages/shopPackage/ShopDetailPage/CouponDetailPage?id=${id}`;
const order = (id: number) =>
  `/pages/userPackage/MyCouponPage/MyCouponOrderDetailPage?id=${id}`;
const myCoupons = /MyCouponPage\/MyCouponPage/;
const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name });

/**
 * Needs the voucher page to be open. It ends with the payment asked for, not settled: for 微信 and
 * 支付宝 the caller still has to choose how it turns out, except where the price is 0.
 */
async function pay(page: Page, by: string) {
  await button(page, "立即抢购").click();
  await page.getByRole("radio", { name: by }).click();
  // Clicked twice on purpose: an impatient second click must not lead to a second sale.
  await button(page, "立即支付").dblclick();
}

/** The coupons that came with each purchase. */
function bought() {
  const student = journey.student();
  // The books are checked with every count, so an error in the accounts shows up at the step that
  // caused it.
  checkBooks(student.school);
  // Coupons without an order were not bought with a voucher and would spoil the count.
  return heldCoupons(student).filter(({ orderId }) => orderId);
}

test("each purchase brings its coupons once, however it is paid", async () => {
  const { server } = journey.app;
  const { school } = server;
  const page = await journey.open(voucher(2001), { signedIn: true });

  await pay(page, "微信");
  await button(page, "支付出错").click();
  await page.getByText("支付失败").waitFor();
  // The failed payment leaves an unpaid sale behind, but no coupons. From here each paid purchase
  // of this voucher adds two.
  expect(bought()).toHaveLength(0);

  await pay(page, "支付宝");
  await button(page, "支付成功").first().click();
  await page.waitForURL(myCoupons);
  expect(bought()).toHaveLength(2);
  await page.goBack();

  // The same voucher again is another purchase, and no answer that was lost.
  await pay(page, "余额支付");
  await page.getByText("支付成功").waitFor();
  await page.waitForURL(myCoupons);
  expect(bought()).toHaveLength(4);
  await page.goBack();

  const path = "/productCoupon/couponCreateOrder";
  // The entry removes itself first, so only one request is hit. It then runs the real handler,
  // which makes the order, and throws, so that the page never hears of it.
  server.interfere.set(path, (_, run) => {
    server.interfere.delete(path);
    run();
    throw new Refusal("网络请求异常");
  });
  await pay(page, "余额支付");
  await page.waitForURL(myCoupons);
  // One more purchase, from 4 to 6. Had the lost order been made again as a new one, there would
  // be 8.
  expect(bought()).toHaveLength(6);
  const states = salesOf(school).map(({ state }) => state);
  // In order: the failed 微信 payment, 支付宝, the balance, and the order whose answer was lost.
  expect(states).toEqual(["unpaid", "paid", "paid", "paid"]);

  // So is one made after a purchase on another page of the same voucher.
  await page.evaluate((url) => (location.hash = url), `${voucher(2001)}&b=1`);
  await page.waitForURL(/b=1/);
  await pay(page, "余额支付");
  await page.waitForURL(myCoupons);
  await page.goBack();
  // Each step back is awaited before the next. The way leads from the coupons over the page with
  // b=1 and the earlier coupons to the first voucher page.
  await page.waitForURL(/b=1/);
  await page.goBack();
  await page.waitForURL(myCoupons);
  await page.goBack();
  await page.waitForURL(/id=2001$/);
  await pay(page, "余额支付");
  await page.waitForURL(myCoupons);
  // Two more purchases, one from each page: 6 + 2 + 2.
  expect(bought()).toHaveLength(10);
});

test("what is paid but not yet known to the shop isn't sold again", async () => {
  const { school } = journey.app.server;
  const page = await journey.open(voucher(2001), { signedIn: true });
  await pay(page, "微信");
  await button(page, "稍后到账").click();
  await page.getByText("付款确认中，优惠券稍后到账").waitFor();
  await page.waitForURL(myCoupons);
  // Phones like to end an app that lies behind the payment service's own.
  await page.goto(`${journey.app.url}?again#${voucher(2001)}`);
  await button(page, "支付确认中").click();
  await page.getByText("正在确认支付结果").waitFor();
  // Only now does the shop hear of the payment. Until then the button must not offer the voucher
  // for sale again.
  learnOfPayments(school);
  await button(page, "立即抢购").waitFor();
  expect(bought()).toHaveLength(2);
});

test("coupons serve what they promise until the day they name, or until they are refunded", async () => {
  const { school } = journey.app.server;
  const page = await journey.open(voucher(2003), { signedIn: true });
  await button(page, "适用商品").click();
  const sheet = page.getByRole("dialog");
  await sheet.getByText("教资面试结构化与试讲精讲课").waitFor();
  await sheet.getByRole("button", { name: "关闭" }).click();
  await pay(page, "余额支付");
  await page.waitForURL(myCoupons);
  const [coupon] = bought();
  expect(coupon?.coupon.valid_end_time).toBe(dayText(daysFromNow(60)));
  // The coupon's end lies beyond the moment that daysFromNow gives for the named day, so the text
  // and the real limit are checked apart.
  expect(coupon?.endsAt).toBeGreaterThan(daysFromNow(60));
  // Asks for a price quote and looks for the bought coupon among those offered. The variant
  // follows from the product, so 305 is quoted with attr_id 3051.
  const usable = async (id: number) => {
    const quote = { product_id: id, attr_id: id * 10 + 1, number: 1 };
    const reply = await journey.call("/order/calcPrice", quote);
    const { user_coupon } = reply as { user_coupon: { id: number }[] };
    return user_coupon.some((each) => each.id === coupon?.id);
  };
  // The coupon is good for 305, a product it covers, and is not offered for 401.
  expect([await usable(305), await usable(401)]).toEqual([true, false]);

  const [sale] = salesOf(school);
  if (!sale) throw new Error("no sale");
  await page.goto(`${journey.app.url}#${order(sale.id)}`);
  await page.getByText("优惠券已发放用户").waitFor();
  await page.getByText("优惠折扣").waitFor();
  await button(page, /教资笔试面试专享券/).click();
  await button(page, "立即抢购").waitFor();
  // Refunded on the server while another page is open, so the order page has to fetch the new
  // state on return.
  refund(sale);
  await page.goBack();
  await page.getByText("卖家已退款，发放优惠券已失效").waitFor();
  await page.getByText("退款时间").waitFor();
  expect(await usable(305)).toBe(false);
  checkBooks(school);
});

test("a friend gets a voucher for nothing, after signing in", async () => {
  const student = await journey.open(voucher(2002), { signedIn: true });
  await student.getByText("此商品券不参与会员折扣").waitFor();
  const link = await sharedLink(student);
  expect(link).toMatch(/CouponDetailPage\?shareId=1001&id=2002$/);

  const { school, user } = journey.student("13900000001");
  // A shared link is a full address, while open takes the route behind the hash.
  const guest = await journey.open(link.split("#")[1]);
  await button(guest, "立即抢购").click();
  await guest.waitForURL(/LoginPage/);
  const friend = await journey.open(link.split("#")[1], {
    signedIn: user.mobile,
  });
  await pay(friend, "支付宝");
  await friend.waitForURL(myCoupons);
  // The list must match in length too: exactly one sale, paid, at no cost, and held by the friend.
  expect(salesOf(school)).toMatchObject([{ state: "paid", price: 0, user }]);
  const [sent] = journey.received("/productCoupon/couponCreateOrder");
  // The inviter's id from the link has to survive up to the order.
  expect(sent?.body).toMatchObject({ coupon_id: 2002, share_id: 1001 });
  checkBooks(school);
});

test("an iPhone with an empty wallet gets a free voucher, and only that", async () => {
  const { school } = journey.app.server;
  const user = { id: 1002, mobile: "13900000001", password: "", nickname: "" };
  // The account must exist before open signs in with its number.
  school.users.push(user);
  const phone = { signedIn: user.mobile, ios: true };
  const page = await journey.open(voucher(2002), phone);
  await button(page, "立即抢购").click();
  await page.getByRole("radio", { name: "余额支付", checked: true }).waitFor();
  await button(page, "立即支付").dblclick();
  await page.waitForURL(myCoupons);
  expect(salesOf(school)).toMatchObject([{ state: "paid", price: 0, user }]);

  const other = await journey.open(voucher(2001), phone);
  await button(other, "立即抢购").click();
  await button(other, "立即支付").dblclick();
  await other.getByText("请到钱包充值后购买").waitFor();
  // The refused purchase leaves no sale behind, not even an unpaid one.
  expect(salesOf(school)).toHaveLength(1);
});

test("links, posters and cards of vouchers show the voucher", async () => {
  const card = await journey.call("/product/shareInfo", { id: 2001, type: 2 });
  expect(card).toMatchObject({ title: "课程通用券：全场课程可用" });
  expect(
    await journey.call("/index/getSharePlatform", { product_id: 2001 }),
  ).toMatchObject({ h5: expect.stringContaining("CouponDetailPage") });
  const poster = await journey.call("/product/createPoster", {
    product_id: 2001,
    type: 2,
  });
  // The server answers with a path, which is made whole against the app's address. The poster's
  // content can be read as text, so the price is looked for in it directly.
  const drawn = await fetch(new URL(String(poster), journey.app.url));
  expect(await drawn.text()).toContain("9.9 元");
});
