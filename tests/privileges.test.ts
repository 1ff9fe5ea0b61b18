/*
 * Checks what members and holders of saving cards get: weekly coupons, privileges, benefits and
 * the coupons of a recharge. The tests on coupons depend on time and on the order of replies, so
 * they hold back a reply or move the clock to bring about cases that would otherwise be rare. A
 * card that must be held is bought by a direct call before the page opens. The other tests follow
 * links from a benefit to the product it leads to.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import type { SavingCoupon } from "../src/common/api/vip_level";
import { turnAway, useJourney } from "./app";

const journey = useJourney();
const centre =
  "/pages/userPackage/MyUsercenterPage/MyUsercenterPage?level_id=1&type=2";
const member = "name=黄金会员&level_id=2";
const privileges = `/pages/userPackage/MyUsercenterPage/MyUserPackagePage?${member}`;
const rights = "/pages/userPackage/userRightsPage/userRightsPage?id=2";

test("a weekly coupon is claimed once, for the week that is shown", async () => {
  await journey.call("/VipLevel/createSavingCardOrder", {
    card_id: 1,
    pay_type: "yue",
  });
  const page = await journey.open(centre, { signedIn: true });
  const weeks = page.getByRole("region", { name: "每周优惠券" });
  const claims = weeks.getByRole("button", { name: "领取" });
  // The second button is taken on purpose: the request must carry `key: 1`, the position counted
  // from zero, as checked at the end.
  await claims.nth(1).click();
  await page.getByText("领取成功").waitFor();
  await weeks.getByText("已领取").waitFor();
  await weeks.getByText(/到期/).waitFor();
  expect(await claims.count()).toBe(2);
  expect(await journey.call("/user/myCoupon", { status: "wait" })).toEqual([
    expect.objectContaining({ coupon_name: "省钱月卡·周券" }),
    expect.anything(),
  ]);

  // The reply for a week that the student has left comes last.
  let release = () => {};
  // The executor runs at once, so `release` already resolves this promise when the next line is
  // reached.
  const held = new Promise<void>((resolve) => (release = resolve));
  journey.app.server.interfere.set(
    "/VipLevel/changeWeek",
    async (body, run) => {
      // The coupons are worked out before the wait, so week 2 gets its own proper reply, merely
      // late. Other weeks pass straight through, which lets week 3 overtake it.
      const coupons = run() as SavingCoupon[];
      if (Reflect.get(body, "week_num") === 2) await held;
      return coupons;
    },
  );
  await weeks.getByRole("tab", { name: "第2周" }).click();
  await weeks.getByRole("tab", { name: "第3周" }).click();
  await weeks.getByText("满99可用").waitFor();
  await weeks.getByText("未到领取开放周期").waitFor();
  expect(await claims.first().isDisabled()).toBe(true);
  // Listening starts before the release, or the reply could arrive unnoticed and the wait would
  // hang. Week 3 has already been drawn, so the reply still to come is that of week 2.
  const late = page.waitForResponse(/changeWeek/);
  release();
  await late;
  // The page needs a moment to draw the late reply if it wrongly accepts it. A count taken at once
  // could be zero just because nothing had been drawn yet.
  await page.waitForTimeout(200);
  expect(await weeks.getByText("满199可用").count()).toBe(0);
  // A single request is expected for the whole test, so the disabled button of week 3 has sent
  // nothing.
  const asked = journey.received("/VipLevel/reciveSavingCoupon");
  expect(asked.map(({ body }) => body)).toEqual([
    expect.objectContaining({ card_id: 1, week_num: 1, key: 1 }),
  ]);
});

test("after a late week of a long card, a short one shows its last", async () => {
  const page = await journey.open(
    "/pages/userPackage/MyUsercenterPage/MyUsercenterPage?level_id=2&type=2",
    { signedIn: true },
  );
  await page.getByRole("tab", { name: "第8周" }).click();
  // The other card has no week 8, so the choice is cut down to its last week, 4. The request must
  // follow the tab, or the page would show week 4 above the coupons of another week.
  await page.getByRole("tab", { name: "省钱月卡" }).click();
  await page.getByRole("tab", { name: "第4周", selected: true }).waitFor();
  await expect
    .poll(() => journey.bodies("/VipLevel/changeWeek").at(-1))
    .toMatchObject({ card_id: 1, week_num: 4 });
  // Cutting the choice down for the short card must not overwrite it: the long card still stands
  // at week 8.
  await page.getByRole("tab", { name: "省钱季卡" }).click();
  await page.getByRole("tab", { name: "第8周", selected: true }).waitFor();
});

test("the holder of a saving card finds this week's coupons, before they lapse", async () => {
  await journey.call("/VipLevel/createSavingCardOrder", {
    card_id: 2,
    pay_type: "yue",
  });
  // Registered before the clock is replaced, so that the real one returns even when an assertion
  // fails, and later tests don't run in the future.
  onTestFinished(() => void vi.useRealTimers());
  // After 57 days eight full weeks, 56 days, have passed, so the ninth is running.
  const inNinthWeek = Date.now() + 57 * 24 * 60 * 60_000;
  // Only Date is replaced. Timers stay real, because the polling and waiting below depend on them.
  vi.useFakeTimers({ toFake: ["Date"], now: inNinthWeek });
  const page = await journey.open(
    "/pages/userPackage/MyUsercenterPage/MyUsercenterPage?level_id=2&type=2",
    { signedIn: true },
  );
  const weeks = page.getByRole("region", { name: "每周优惠券" });
  const now = weeks.getByRole("tab", { name: "第9周 可领取", selected: true });
  await now.waitFor();
  // Compares the edges of the tab with those of its parent, allowing one pixel for rounding. A tab
  // that is selected but scrolled out of the strip gives false, as does one without a parent. It
  // is polled, since scrolling may take a while.
  const isInView = () =>
    now.evaluate((tab) => {
      const strip = tab.parentElement?.getBoundingClientRect();
      const { left, right } = tab.getBoundingClientRect();
      return !!strip && left >= strip.left - 1 && right <= strip.right + 1;
    });
  await expect.poll(isInView).toBe(true);
  await weeks.getByRole("button", { name: "领取" }).first().click();
  await page.getByText("领取成功").waitFor();

  await weeks.getByRole("tab", { name: "第8周 已过期" }).click();
  await weeks.getByText("该周领取时间已过").waitFor();
  await weeks.getByRole("tab", { name: "第10周 待开放" }).click();
  await weeks.getByText("未到领取开放周期").waitFor();
  // A card that isn't held begins with its first week, unless the student has chosen one.
  await page.reload();
  await now.waitFor();
  await page.getByRole("tab", { name: "省钱月卡" }).click();
  await weeks.getByRole("tab", { name: "第1周", selected: true }).waitFor();
  // Back on the held card, the ninth week must be scrolled into view afresh, not only selected.
  await page.getByRole("tab", { name: "省钱季卡" }).click();
  await expect.poll(isInView).toBe(true);

  // The page is still open when the next week has begun.
  vi.setSystemTime(inNinthWeek + 7 * 24 * 60 * 60_000);
  // The page's own timers come under control here, so that a minute away passes without waiting.
  // Turning away, the passing minute and turning back must come in this order: the page is
  // expected to notice the new week on return, with no reload.
  await page.clock.install();
  await page.evaluate(turnAway, [true]);
  await page.clock.fastForward(60_000);
  await page.evaluate(turnAway, [false]);
  const next = weeks.getByRole("tab", {
    name: "第10周 可领取",
    selected: true,
  });
  await next.waitFor();
});

test("a member reads what a privilege brings, and comes back to it", async () => {
  const page = await journey.open(`${privileges}&levelval=integral`, {
    signedIn: true,
  });
  await page.getByText("#开通会员享受200积分赠送").waitFor();
  await page.getByRole("button", { name: "优惠券" }).click();
  await page.getByRole("button", { name: "查看适用商品" }).click();
  const sheet = page.getByRole("dialog", { name: "优惠券可用商品" });
  await sheet.getByRole("button", { name: /督学班/ }).click();
  await page.waitForURL(/ClassDetailPage\?id=401/);
  await page.goBack();
  // The sheet is expected to be still open after the return. If the page had started afresh, there
  // would be no button to close.
  await sheet.getByRole("button", { name: "关闭" }).click();
  await page.getByText("会员专属优惠券").waitFor();

  await page.getByRole("button", { name: "赠送课程" }).click();
  await page.getByRole("button", { name: /护士资格免费试听课/ }).click();
  await page.waitForURL(/ShopDetailPage\?id=303/);
});

test("benefits stand under their tabs, for whoever is signed in", async () => {
  const page = await journey.open(`${rights}&index=8`, { signedIn: true });
  await page.getByRole("button", { name: "护士资格历年真题集" }).waitFor();
  await page.getByRole("tab", { name: "题库" }).click();
  await page.getByText("暂无数据~").waitFor();
  await page.getByRole("tab", { name: "课程" }).click();
  await page.getByRole("button", { name: "护士资格免费试听课" }).click();
  await page.waitForURL(/ShopDetailPage\?id=303/);

  // Opened without signing in. The empty text is awaited first, so that the count of dialogs is
  // taken on a page that has finished drawing; a guest must see the empty tab, not be stopped by a
  // dialog.
  const guest = await journey.open(rights);
  await guest.getByRole("tab", { name: "直播课" }).click();
  await guest.getByText("暂无数据~").waitFor();
  expect(await guest.getByRole("dialog").count()).toBe(0);
});

test("the coupons of a recharge lead only to products that they can pay", async () => {
  const page = await journey.open(
    "/pages/userPackage/userWalletRightPage/userWalletRightPage?id=4",
    { signedIn: true },
  );
  await page.getByText("满299元可用").waitFor();
  await page.getByRole("button", { name: "查看适用商品" }).click();
  await page.getByRole("button", { name: /陪跑班/ }).click();
  await page.waitForURL(/ClassDetailPage\?id=402/);
});
