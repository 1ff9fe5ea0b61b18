/*
 * Plays a student at the points centre in a browser and compares what the page shows with what the
 * sample server was asked and booked. The shared journey opens pages, calls the server directly
 * and lists the requests received. Single answers are bent through `interfere`: a handler gets the
 * request body and a function that carries out the regular request, so a test can refuse with or
 * without the work being done. Balances start at 320 points, and the amounts below count from
 * there.
 */
import { expect, test } from "vitest";
import { checkBooks } from "../sample-server/books";
import { Refusal } from "../sample-server/school";
import type { PointsCentre } from "../src/common/api/integral_center";
import { useJourney } from "./app";

const journey = useJourney();
const folder = "/pages/userPackage/MyExchangeIntergal";
const centre = `${folder}/MyExchangeIntergal`;

test("a visit signs in once, even if the server asks again and again; each claim is paid once", async () => {
  const { interfere, school } = journey.app.server;
  // Each load of the centre asks for a sign-in again, even when the student has already signed in.
  // The count of sign requests further down shows whether the page followed the flag more than
  // once.
  interfere.set("/IntegralCenter/index", (_, answer) => {
    const reply = answer() as Required<PointsCentre>;
    return { ...reply, sign_info: { ...reply.sign_info, anto_sign: 1 } };
  });
  const page = await journey.open(centre, { signedIn: true });
  await page.getByText("签到成功").waitFor();
  // The third day in a row brings 10.
  const balance = page.getByRole("button").filter({ hasText: /^\d+\s*积分$/ });
  // 320 and the 10 for the third day make 330. The task's 20 then bring 350; a claim paid twice
  // would show 370.
  await balance.filter({ hasText: "330" }).waitFor();

  const task = page.getByRole("listitem").filter({ hasText: "完善个人资料" });
  // The second click comes while the first claim may still be under way, and must not send a claim
  // of its own.
  await task.getByRole("button", { name: "领取" }).dblclick();
  await task.getByText("已完成").waitFor();
  await balance.filter({ hasText: "350" }).waitFor();
  expect(journey.received("/IntegralCenter/sign")).toHaveLength(1);
  expect(journey.received("/IntegralCenter/receive")).toHaveLength(1);
  checkBooks(school);

  await balance.click();
  await page.getByText("任务奖励：完善个人资料").waitFor();
  await page.getByText("+20 积分").waitFor();
  await page.evaluate(
    () =>
      (location.hash =
        "/pages/mainPackage/IntegralCenterPage/IntegralCenterPage"),
  );
  await page.getByText("350 积分").waitFor();
});

test("what was refused is not shown as done", async () => {
  const { interfere } = journey.app.server;
  // It throws without calling the regular answer, so the server does nothing: no sign-in is booked
  // and the reminder isn't switched.
  const refuse = () => {
    throw new Refusal("系统繁忙");
  };
  interfere.set("/IntegralCenter/sign", refuse);
  interfere.set("/IntegralCenter/signNotice", refuse);
  const page = await journey.open(centre, { signedIn: true });
  const agree = page.getByRole("button", { name: "确定" });
  await page.getByText("系统繁忙").waitFor();
  await agree.click();
  // count() reads at once and doesn't wait, so it stands after the refusal has been shown and
  // confirmed.
  expect(await page.getByText("签到成功").count()).toBe(0);

  const reminder = page.getByRole("switch", { name: "签到提醒" });
  await reminder.click();
  await agree.click();
  expect(await reminder.getAttribute("aria-checked")).toBe("true");
  interfere.delete("/IntegralCenter/signNotice");
  // The reminder is still on after the refusal. With the handler gone the first click switches it
  // off, the second on again.
  for (const state of ["false", "true"]) {
    await reminder.click();
    await expect.poll(() => reminder.getAttribute("aria-checked")).toBe(state);
  }
});

test("what was done although its answer was lost is shown as done", async () => {
  const { interfere } = journey.app.server;
  for (const path of ["/IntegralCenter/sign", "/IntegralCenter/signNotice"]) {
    interfere.set(path, (_, answer) => {
      // The work is done before the error is thrown, so the server has booked what the page is
      // told has failed.
      answer();
      throw new Refusal("系统繁忙");
    });
  }
  const page = await journey.open(centre, { signedIn: true });
  const agree = page.getByRole("button", { name: "确定" });
  await agree.click();
  await page.getByText(/已经连续签到\s*3\s*天/).waitFor();

  const reminder = page.getByRole("switch", { name: "签到提醒" });
  await reminder.click();
  await agree.click();
  await expect.poll(() => reminder.getAttribute("aria-checked")).toBe("false");
});

test("whoever is signed out is told so, once", async () => {
  const page = await journey.open(centre);
  const dialog = page.getByRole("button", { name: "确定" });
  await dialog.click();
  await page.getByRole("button", { name: "去登录" }).waitFor();
  // The constant holds the message's button. If a second message followed the first, the button
  // would stay or come back.
  await dialog.waitFor({ state: "detached" });
  expect(journey.received("/IntegralCenter/index")).toHaveLength(0);
});

test("whoever goes to the login at once isn't told there that it is needed", async () => {
  // While the page's clock stands still, no timer of the page can bring up the message before the
  // click. The 3000 ms that run later, on the login page, would set off one that was left behind.
  const page = await journey.open(centre, { stopClock: true });
  await page
    .getByRole("button", { name: "积分", exact: false })
    .first()
    .click();
  await page.getByLabel("手机号").waitFor();
  await page.clock.runFor(3000);
  expect(await page.getByRole("alertdialog").count()).toBe(0);
});

test("tasks pay for what was done, and nothing else", async () => {
  const states = async () => {
    const { task_daily } = (await journey.call(
      "/IntegralCenter/index",
    )) as PointsCentre;
    return task_daily.map(({ can_revieve }) => can_revieve);
  };
  expect(await states()).toEqual([0, 0, 0, 0]);
  // Claimed before anything was shared, so this must pay nothing. After the share the same claim
  // is made twice and pays once: 320 + 3 = 323.
  await journey.call("/IntegralCenter/receive", { task_id: 14 });
  await journey.call("/IntegralCenter/setShareLog");
  expect(await states()).toEqual([0, 0, 0, 1]);
  await journey.call("/IntegralCenter/receive", { task_id: 14 });
  await journey.call("/IntegralCenter/receive", { task_id: 14 });
  expect(await journey.call("/user/personalTalentData")).toMatchObject({
    base: { integral: 323 },
  });
});

test("what was bought with points is found again, with its parcel", async () => {
  await journey.call("/IntegralProduct/exchange", { id: 2, number: 1 });
  await journey.call("/IntegralProduct/exchange", {
    id: 1,
    number: 2,
    address_id: 1,
  });
  const page = await journey.open(`${folder}/myExchangeLogPage`, {
    signedIn: true,
  });
  await page.getByText("+320 积分").waitFor();
  await page.getByRole("tab", { name: "消耗记录" }).click();
  await page.getByText(/^-240 积分$/).waitFor();
  // The spending is already on show here, so the opening balance would be seen if it were listed
  // under it.
  expect(await page.getByText("期初余额").count()).toBe(0);

  await page.evaluate(
    (url) => (location.hash = url),
    `${folder}/myExchangeOrderPage`,
  );
  await page.getByText("满99减10元优惠券", { exact: true }).waitFor();
  // A coupon isn't sent.
  expect(await page.getByText("实物商品").count()).toBe(1);
  await page.getByRole("button", { name: /240积分/ }).click();
  await page.getByText("等待商家发货").waitFor();
  // The first order is the one exchanged last, the goods with the parcel. Shipping it by a direct
  // call happens behind the page's back, hence the reload.
  const [order] = (await journey.call("/IntegralProduct/order")) as {
    id: number;
  }[];
  await journey.call("/sample/merchant", { order_id: order?.id, act: "ship" });
  await page.reload();
  await page.getByText("顺丰速运").waitFor();
  await page.getByText("发货时间").waitFor();
  expect(await page.getByText("待发货").count()).toBe(0);
});
