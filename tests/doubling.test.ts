/*
 * Plays the passing on of a coupon package through real pages: a student shares a link, a friend
 * signs up through it and claims, and the student then claims in turn. The browser does the steps,
 * while `worth` and `claimOffer` read and test the sample server's data behind them. The order
 * matters, as the student's reward is looked for after the friend's claim. A second test covers
 * guests and a list that fails, then comes back empty.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { couponsHeld } from "../sample-server/catalogue/coupons";
import { claimOffer, offersFor } from "../sample-server/gift_campaigns";
import { Refusal } from "../sample-server/school";
import { sharedLink, useJourney } from "./app";

const journey = useJourney();
const campaigns = "/pages/userPackage/PackageQrcodeDetail/shareCouponPage";
const home = "/pages/mainPackage/NewHomePage/NewHomePage";

async function signUp(page: Page, mobile: string) {
  await page.getByLabel("手机号：").fill(mobile);
  await page.getByRole("button", { name: "获取验证码" }).click();
  await page.getByText("秒后重试").waitFor();
  await page.getByLabel("验证码：").fill("123456");
  await page.getByLabel("已阅读并同意").check();
  await page.getByRole("button", { name: "立即登录" }).click();
}

/** What the coupons are worth that a student has got since the first, which is everybody's. */
function worth(mobile: string): number[] {
  // The last entry is dropped before sorting; sorted first, the largest amount would go instead.
  // The comparator keeps 5 ahead of 10, which a sort by text would turn round.
  return couponsHeld(journey.student(mobile), "wait")
    .map(({ discount_amount }) => discount_amount)
    .slice(0, -1)
    .sort((a, b) => a - b);
}

test("a friend claims what a student passes on, once, and the student gets it doubled", async () => {
  const page = await journey.open(campaigns, { signedIn: true });
  await page.getByRole("button", { name: "去分享" }).click();
  await page.getByText("【进阶礼包】助学优惠券").last().waitFor();
  const link = await sharedLink(page);

  // What follows the # is the route within the app, the form `journey.open` takes.
  const friend = await journey.open(link.split("#")[1]);
  await friend.getByPlaceholder("请输入商品订单号").fill("26010129");
  const claim = friend.getByRole("button", { name: "立即领取" });
  await claim.click();
  await friend.getByRole("button", { name: "去登录" }).click();
  await signUp(friend, "13900139001");
  const offers = friend.getByRole("dialog", { name: "助学计划翻倍享！" });
  await offers.getByText("获得【进阶礼包】中的以下权益×1").waitFor();
  await offers.getByRole("button", { name: "立即领取" }).click();
  await friend.getByText("成功领取：【进阶礼包】").waitFor();
  expect(worth("13900139001")).toEqual([5, 10, 10]);
  // The login has opened the page anew, and what was typed before it is still there.
  expect(await friend.getByPlaceholder("请输入商品订单号").inputValue()).toBe(
    "26010129",
  );

  // The link holds nothing more for this friend, and nothing for the student.
  expect(offersFor(journey.student("13900139001"), 12)).toEqual([]);
  // Asks the server directly, past the pages, so the refusal is its own and not just a missing
  // button.
  for (const visitor of ["13900139001", "13800138000"]) {
    expect(() => claimOffer(journey.student(visitor), 12, 8101)).toThrow(
      "已领取",
    );
  }

  const sharer = await journey.open(home, { signedIn: true });
  await sharer.getByText("获得【进阶礼包】中的以下权益×1").waitFor();
  await sharer.getByRole("button", { name: "立即领取" }).click();
  await sharer.getByText("成功领取：【进阶礼包】").waitFor();
  // Twice the friend's 5, 10 and 10.
  expect(worth("13800138000")).toEqual([10, 20, 20]);
});

test("a guest is led to the login, and a failed list offers another try", async () => {
  const guest = await journey.open(campaigns);
  await guest.getByRole("button", { name: "去登录" }).click();
  await guest.waitForURL(/LoginPage/);

  journey.app.server.interfere.set("/PackageQrcode/inflateCoupon", () => {
    throw new Refusal("维护中");
  });
  const page = await journey.open(campaigns, { signedIn: true });
  const retry = page.getByRole("button", { name: "重试" });
  await retry.waitFor();
  // Takes the place of the refusal under the same path, so the retry gets an empty list.
  journey.app.server.interfere.set("/PackageQrcode/inflateCoupon", () => []);
  await retry.click();
  await page.getByText("暂无记录活动").waitFor();
});
