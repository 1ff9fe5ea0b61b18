/*
 * Follows a coupon on a course page from claiming it to the order that uses it. The server's
 * replies are replaced where a test needs a refusal or a slow answer, while the rest runs as
 * usual. The page has to cope with a failed claim, with a student who leaves midway, with a ticket
 * already claimed and with a guest.
 */
import { expect, test } from "vitest";
import type { ProductDetail } from "../src/common/api/product";
import { Refusal } from "../sample-server/school";
import { useJourney } from "./app";

const journey = useJourney();
const course = "/pages/shopPackage/ShopDetailPage/ShopDetailPage?id=305";

test("a student claims a coupon and buys with it", async () => {
  const page = await journey.open(course, { signedIn: true });
  await page.getByRole("button", { name: "每满299立减" }).click();
  const sheet = page.getByRole("dialog", { name: "优惠券" });
  const coupon = sheet.getByRole("article").filter({ hasText: "课程通用券" });

  // The replacement stays in force until it is deleted below, so the first claim fails and the
  // second one, from the same sheet, goes through.
  journey.app.server.interfere.set("/user/receiveCoupon", () => {
    throw new Refusal("优惠券已领完");
  });
  await coupon.getByRole("button", { name: "领取" }).click();
  await page.getByText("优惠券已领完").waitFor();
  // A refusal must leave the sheet open, or the student could not try again.
  await sheet.waitFor();

  journey.app.server.interfere.delete("/user/receiveCoupon");
  await coupon.getByRole("button", { name: "领取" }).click();
  await page.getByText("恭喜您获得补贴红包").waitFor();
  await sheet.waitFor({ state: "hidden" });
  await page.getByRole("button", { name: "立即使用" }).click();

  await page.getByRole("button", { name: "立即购买" }).click();
  // The order must carry the coupon just claimed, not merely open.
  await page.waitForURL(/CreateOrderPage.*couponId=9002/);
});

test("a student who leaves before the coupon is there buys nothing", async () => {
  const { interfere } = journey.app.server;
  let release = () => {};
  const held = new Promise<void>((resolve) => (release = resolve));
  let loads = 0;
  // Counts the loads to hold back just the second, the one that follows 立即使用. Load 1 opens the
  // page and load 3 belongs to the page the student moves on to. A single version is kept, so
  // there is nothing to choose before an order.
  interfere.set("/product/detail", async (_, run) => {
    const detail = run() as ProductDetail;
    if (++loads === 2) await held;
    return { ...detail, specs: detail.specs.slice(0, 1) };
  });
  const page = await journey.open(course, { signedIn: true });
  await page.getByRole("button", { name: "满99减10 领" }).click();
  await page.getByRole("button", { name: "立即使用" }).click();
  await expect.poll(() => loads).toBe(2);
  // Changing the hash moves on inside the running app, so the pending work of the page that was
  // left lives on and could still act. A full reload would have ended it.
  await page.evaluate(() => (location.hash += "&again=1"));
  await expect.poll(() => loads).toBe(3);
  const answered = page.waitForResponse(/product.detail/);
  release();
  await answered;
  // Leaves time for a late jump to the order page, which would show in the address.
  await page.waitForTimeout(500);
  expect(page.url()).toContain("again=1");
});

test("a claimed ticket can't be claimed again; a guest signs in first", async () => {
  const page = await journey.open(course, { signedIn: true });
  await page.getByRole("button", { name: "满99减10 领" }).click();
  await page.getByText("恭喜您获得补贴红包").waitFor();
  await page.getByRole("button", { name: "关闭" }).click();
  const claimed = page.getByRole("button", { name: "满99减10 已领" });
  await claimed.waitFor();
  expect(await claimed.isDisabled()).toBe(true);

  const guest = await journey.open(course);
  await guest.getByRole("button", { name: "满99减10 领" }).click();
  await guest.waitForURL(/LoginPage/);
});
