/*
 * Plays a student at the membership page in a browser, against the sample server, and compares
 * what the page shows with what the school has booked. A test opens the page with a level or card
 * in the address, then goes through offer, agreement, means of payment and outcome. Trouble is
 * staged through interfere, which stands between the server's answer and the page, through aborted
 * requests, or by moving a term directly with levelTerms or cardTerms. The order of steps matters:
 * such a change has to come after the page has read the old state and before the tap that should
 * notice it.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { checkBooks } from "../sample-server/books";
import { cardTerms, levelTerms } from "../sample-server/memberships";
import { salesOf } from "../sample-server/payments";
import { Refusal } from "../sample-server/school";
import type {
  LevelPayRule,
  MemberOffers,
  SavingCard,
} from "../src/common/api/vip_level";
import { goOfflineAfter, useJourney } from "./app";

const journey = useJourney();
const centre = "/pages/userPackage/MyUsercenterPage/MyUsercenterPage";
/**
 * A string matches every button whose name contains it, so callers add .first() where several may
 * match; a click on more than one match fails.
 */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name });

const changed = "会员信息有变动，请确认后重新提交";

/**
 * Callers pass this student's mobile to signedIn, so that the page and the checks on sales and
 * terms concern the same person.
 */
const newStudent = () => journey.student("13900000001");

/** Pulls the card in view aside. */
async function swipe(page: Page): Promise<void> {
  // The function runs inside the browser, where Touch and TouchEvent exist; it can't use variables
  // of the test around it.
  await page.locator(".card-swiper .van-swipe__track").evaluate((track) => {
    const send = (type: string, clientX: number) => {
      const touch = new Touch({ identifier: 1, target: track, clientX });
      // A lifted finger is no longer among the touches, so at touchend its last position is found
      // in changedTouches alone.
      const touches = type === "touchend" ? [] : [touch];
      const options = { touches, changedTouches: [touch], cancelable: true };
      track.dispatchEvent(new TouchEvent(type, { bubbles: true, ...options }));
    };
    // The finger travels from 300 to 100, so 200 pixels to the left, which brings in the next
    // card.
    send("touchstart", 300);
    for (const x of [280, 200, 100]) send("touchmove", x);
    send("touchend", 100);
  });
}

test("a student buys the plan they were offered, and then sees their membership", async () => {
  const owner = newStudent();
  const page = await journey.open(
    `${centre}?level_id=4&type=1&valid_date=quarter`,
    { signedIn: owner.user.mobile },
  );
  // The first tap only shows the plans.
  await button(page, "确认协议并开通会员").click();
  // Nobody has tapped a plan yet: the quarter is checked because valid_date in the address asked
  // for it.
  await page.getByRole("radio", { name: /三个月/, checked: true }).waitFor();
  await button(page, "确认协议并开通会员").click();
  await page.getByText("请阅读并勾选会员开通协议").waitFor();
  // Agreeing in the dialog carries the purchase on to the means of payment, without another tap on
  // the main button.
  await page.getByRole("alertdialog").getByRole("button").click();
  await page.getByRole("radio", { name: "支付宝" }).click();
  await button(page, "立即支付").dblclick();
  await button(page, "支付成功").first().click();
  await page.getByText("开通成功").waitFor();
  await page.getByRole("alertdialog").getByRole("button").click();
  await button(page, "去续费").waitFor();
  await page.getByRole("heading", { name: "白银会员" }).waitFor();

  // toMatchObject compares the length of arrays too, so this also proves that the double click
  // above made one sale and not two.
  expect(salesOf(owner.school)).toMatchObject([{ state: "paid", price: 30 }]);
  // Some time has passed since the purchase, so the result is slightly under 90, such as 89.9999,
  // and has to be rounded.
  const days = (levelTerms.endOf(owner, 4) - Date.now()) / 86_400_000;
  expect(Math.round(days)).toBe(90);
  checkBooks(owner.school);
});

test("what is ordered is the card in view, even when its details could not be loaded", async () => {
  const owner = newStudent();
  // Set before the page opens, so that no details get through. The text of the Refusal is what the
  // student reads in the dialog after the swipe.
  journey.app.server.interfere.set("/vipLevel/detail", () => {
    throw new Refusal("会员信息暂时无法读取");
  });
  const page = await journey.open(centre, { signedIn: owner.user.mobile });
  await page.getByText("尊享17大特权").waitFor();
  await swipe(page);
  await page.getByText("会员信息暂时无法读取").waitFor();
  await page.getByRole("alertdialog").getByRole("button").click();
  await page.getByText("尊享5大特权").waitFor();
  // The filter ties the tap to the card that names this level, whatever other cards the page
  // holds.
  const inView = page.getByRole("article").filter({ hasText: "白银会员" });
  await inView.getByRole("button", { name: "立即开通" }).click();
  await page.getByRole("radio", { name: /一个月/, checked: true }).waitFor();
  // With the agreement ticked beforehand, the next tap leads to the payment without a dialog.
  await page.getByRole("checkbox", { name: "同意会员开通协议" }).click();
  await button(page, "确认协议并开通会员").click();
  await page.getByRole("radio", { name: "微信" }).click();
  await button(page, "立即支付").click();
  await button(page, "支付出错").click();
  await page.getByText("支付失败").waitFor();
  const [order] = journey.received("/vipLevel/createOrder");
  // Level 4 is the card that was swiped to, so the order follows the view and not the card shown
  // at first.
  expect(order?.body).toMatchObject({ vip_id: 4, valid_date: "month" });
  expect(levelTerms.isHeld(owner, 4)).toBe(false);
});

test("a saving card is bought and renewed at its own price", async () => {
  const [user] = journey.app.server.school.users;
  // An empty list of users would leave user undefined; stopping here tells that more plainly than
  // a failure further on.
  if (!user) throw new Error("no student");
  const owner = { school: journey.app.server.school, user };
  const page = await journey.open(`${centre}?level_id=2&type=2`, {
    signedIn: true,
  });
  // The second label can be found only once the page knows that the card is held, since the price
  // then changes from 26.8 to 23.8.
  for (const label of ["支付26.8开通会员", "支付23.8续费会员"]) {
    await button(page, label).click();
    const dialog = page.getByRole("alertdialog").getByRole("button");
    // What has been agreed to is not asked again.
    if (label.includes("开通")) await dialog.click();
    await page.getByRole("radio", { name: "余额支付" }).click();
    await button(page, "立即支付").dblclick();
    await page.getByText("开通成功").waitFor();
    // Were the first message still there, the second round could take it for its own and go on
    // before its payment was done.
    await page.getByText("开通成功").waitFor({ state: "hidden" });
    await page.getByText("累计已省").waitFor();
  }
  await expect.poll(() => salesOf(owner.school).length).toBe(2);
  expect(salesOf(owner.school)).toMatchObject([
    { price: 26.8, state: "paid" },
    { price: 23.8, state: "paid" },
  ]);
  const days = (cardTerms.endOf(owner, 2) - Date.now()) / 86_400_000;
  // Two terms of 84 days make 168: a renewal is added to the end of the running term. Counted from
  // today it would give 84 again.
  expect(Math.round(days)).toBe(168);
  checkBooks(owner.school);
});

test.each([
  { what: "a card", endOf: (card: SavingCard) => card.end_time },
  { what: "a card without an end", endOf: () => "" },
])(
  "$what that was paid unheard is not paid again, until it is to be renewed",
  async ({ endOf }) => {
    const owner = journey.student();
    // Lets the server answer as usual and changes only the end of each card, on copies, so that
    // recognising a finished purchase is tried with different ends.
    journey.app.server.interfere.set("/vipLevel/list", async (_, run) => {
      const offers = (await run()) as MemberOffers;
      const cards = offers.cards.map((card) => ({
        ...card,
        end_time: endOf(card),
      }));
      return { ...offers, cards };
    });
    const route = `${centre}?level_id=2&type=2`;
    const page = await journey.open(route, { signedIn: true });
    const payFromWallet = async (label: string) => {
      await button(page, label).click();
      const dialog = page.getByRole("alertdialog").getByRole("button");
      // The agreement may or may not be asked for, so this waits for whichever comes first.
      // isVisible doesn't wait, and would answer too early without it.
      await dialog.or(page.getByRole("radio", { name: "余额支付" })).waitFor();
      if (await dialog.isVisible()) await dialog.click();
      await page.getByRole("radio", { name: "余额支付" }).click();
      await button(page, "立即支付").dblclick();
    };
    // Has to be in place before paying. The order still reaches the server, as the single sale
    // below shows, but the page doesn't hear of it.
    const reconnect = await goOfflineAfter(
      page,
      "/VipLevel/createSavingCardOrder",
    );
    await payFromWallet("支付26.8开通会员");
    await page.getByText("网络连接失败").waitFor();
    reconnect();
    await page.reload();
    // After the reload the page finds out by itself that the card was bought; no button has been
    // tapped.
    await page.getByText("开通成功").waitFor();
    await page.getByRole("alertdialog").getByRole("button").click();
    expect(salesOf(owner.school)).toHaveLength(1);
    await payFromWallet("支付23.8续费会员");
    await expect.poll(() => salesOf(owner.school).length).toBe(2);
    // While the payment is under way no dialog may have come yet, so the count of dialogs means
    // something only after this.
    await expect.poll(() => page.getByText("交易进行中").count()).toBe(0);
    expect(await page.getByRole("alertdialog").count()).toBe(0);
    checkBooks(owner.school);
  },
);

test("a payment that was cancelled doesn't pass for an extension from elsewhere", async () => {
  const owner = newStudent();
  levelTerms.extend(owner, 4, 30);
  const page = await journey.open(`${centre}?level_id=4&type=1`, {
    signedIn: owner.user.mobile,
  });
  await button(page, "去续费").click();
  // Moves the end of the term after the page has read it, as a purchase on another device would.
  levelTerms.extend(owner, 4, 30);
  await button(page, "确认协议并开通会员").click();
  await page.getByRole("alertdialog").getByRole("button").click();
  await page.getByText(changed).waitFor();
  await page.getByRole("alertdialog").getByRole("button").click();
  await button(page, "确认协议并开通会员").click();
  await button(page, "立即支付").dblclick();
  await button(page, "取消支付").first().click();
  // The term did grow since the page was opened, but not through this payment, so a later end
  // alone must not count as success.
  await page.getByText("支付失败").waitFor();
});

// Each edit is applied to the plans of every level, after the quarter was chosen. Dropping the
// first plan moves the others up by one, so a choice remembered by position would land on another
// plan. Where asksAgain is left out, the order has to go ahead.
test.each<{
  what: string;
  edit: (plans: LevelPayRule[]) => unknown[];
  asksAgain?: boolean;
}>([
  { what: "stands elsewhere", edit: (plans) => plans.slice(1) },
  {
    what: "is written in other ways",
    // The same plans, but with their keys reversed, a price of 30 written as "30.00" and a field
    // that differs in every answer. Comparing whole objects or their JSON would wrongly see a
    // change.
    edit: (plans) =>
      plans.map((plan) => ({
        ...Object.fromEntries(Object.entries(plan).toReversed()),
        price: plan.price.toFixed(2),
        now: performance.now(),
      })),
  },
  {
    what: "costs more",
    edit: (plans) => plans.map((plan) => ({ ...plan, price: 99 })),
    asksAgain: true,
  },
  {
    what: "has gone",
    edit: (plans) => plans.filter(({ valid_date }) => valid_date !== "quarter"),
    asksAgain: true,
  },
])(
  "a plan that $what by the time it is bought is never another than the one chosen",
  async ({ edit, asksAgain }) => {
    const { interfere } = journey.app.server;
    const page = await journey.open(`${centre}?level_id=2&type=1`, {
      signedIn: newStudent().user.mobile,
    });
    await button(page, "确认协议并开通会员").click();
    await page.getByRole("radio", { name: /三个月/ }).click();
    await page.getByRole("checkbox", { name: "同意会员开通协议" }).click();
    // Set only now, so that the choice was made from the original list and the next tap meets the
    // edited one.
    interfere.set("/vipLevel/list", async (_, run) => {
      const offers = (await run()) as MemberOffers;
      const list = offers.list.map((level) => ({
        ...level,
        pay_rules: edit(level.pay_rules),
      }));
      return { ...offers, list };
    });
    await button(page, "确认协议并开通会员").click();
    if (asksAgain) {
      await page.getByText(changed).waitFor();
      expect(await button(page, "立即支付").count()).toBe(0);
      return;
    }
    await button(page, "立即支付").click();
    // Once the outcome can be chosen, the order has been sent and its body can be read.
    await button(page, "支付成功").first().waitFor();
    const [order] = journey.bodies("/vipLevel/createOrder");
    expect(order).toMatchObject({ vip_id: 2, valid_date: "quarter" });
  },
);

test("a card whose purchase went through a moment after it seemed lost is not bought twice", async () => {
  const owner = journey.student();
  const page = await journey.open(`${centre}?level_id=2&type=2`, {
    signedIn: true,
  });
  await page.getByRole("checkbox", { name: "同意会员开通协议" }).click();
  // The request is cut off before it gets to the server, and only once, so later orders pass.
  await page.route(
    "**/api/VipLevel/createSavingCardOrder",
    (route) => route.abort(),
    { times: 1 },
  );
  await button(page, "支付26.8开通会员").click();
  await page.getByRole("radio", { name: "余额支付" }).click();
  await button(page, "立即支付").click();
  await page.getByText("网络连接失败").waitFor();
  await page.getByRole("alertdialog").getByRole("button").click();
  // The page has to be done with the lost payment first; otherwise the extension below could pass
  // for its success.
  await expect.poll(() => page.getByText("交易进行中").count()).toBe(0);
  // Stands for the lost purchase taking effect late. The page still shows the old price, and has
  // to notice at the next tap.
  cardTerms.extend(owner, 2, 84);
  await button(page, "支付26.8开通会员").click();
  await page.getByText(changed).waitFor();
  await page.getByRole("alertdialog").getByRole("button").click();
  // Whoever wants to renew it at once still can.
  await button(page, "支付23.8续费会员").click();
  await button(page, "立即支付").waitFor();
});

test("the card that was bought stays in view when the shop lists it elsewhere", async () => {
  const { interfere } = journey.app.server;
  const page = await journey.open(centre, { signedIn: true });
  await page.getByRole("tab", { name: "省钱" }).click();
  await button(page, "支付9.9开通会员").click();
  await page.getByRole("alertdialog").getByRole("button").click();
  await page.getByRole("radio", { name: "余额支付" }).click();
  // Reversed only after the card was chosen, so the list that is loaded after the payment has it
  // in another place. A view kept by index would then show a different card.
  interfere.set("/vipLevel/list", async (_, run) => {
    const offers = (await run()) as MemberOffers;
    return { ...offers, cards: offers.cards.toReversed() };
  });
  await button(page, "立即支付").dblclick();
  await page.getByRole("tab", { name: "省钱月卡", selected: true }).waitFor();
  await page.getByRole("button", { name: /续费会员/ }).waitFor();
});
