/*
 * Drives the pages for a distributor's income, withdrawals, application and promotion list in a
 * browser, and checks both what the student reads and which requests reach the sample server. A
 * test first bends the server's state, through the distributor object or a handler in `interfere`,
 * and then opens the page that reads it. Failures are staged either there or by aborting requests
 * in the browser. The request log closes most money cases, since the text on the page can't tell
 * whether a withdrawal was sent twice or not at all.
 */
import { expect, test } from "vitest";
import { answerWithdrawal, distributor } from "../sample-server/distribution";
import { Refusal } from "../sample-server/school";
import type { IncomeSummary } from "../src/common/api/user";
import { goOfflineAfter, useJourney } from "./app";

const journey = useJourney();
const income = "/pages/userPackage/MyIncomePage/MyIncomePage";
const withdrawal = "/user/incomeWithdrawal";

/**
 * Looks the student up at each call, so a test gets the distributor of its own run. Changes to the
 * result are meant for the server's copy, which is why the tests assign to its fields directly.
 */
const sampleDistributor = () => distributor(journey.student());

test("a distributor says who they are at WeChat, then withdraws to the cent", async () => {
  const page = await journey.open(income, { signedIn: true });
  await page.getByRole("button", { name: "申请提现" }).click();
  const amount = page.getByRole("textbox", { name: "提现金额" });
  const submit = page.getByRole("button", { name: "提交申请" });
  await submit.click();
  await page.getByText("请输入可提现金额").waitFor();
  // One cent above the 389.75 that the button for the whole balance fills in below, so a limit
  // that rounds would let this pass.
  await amount.fill("389.76");
  await submit.click();
  await page.getByText("输入金额超过可用余额").waitFor();

  await page.getByRole("button", { name: "全部提现" }).click();
  await submit.click();
  const school = page.frameLocator("iframe");
  await school.getByRole("button", { name: "同意授权" }).click();
  await school.getByText("请返回上一页").waitFor();
  expect(page.url()).toContain("user_id=1001&money=389.75");
  // At this point the amount has only travelled in the address of the school's page. The
  // withdrawal itself must wait until the student is back and submits again.
  expect(journey.received(withdrawal)).toEqual([]);
  await page.goBack();

  // The page asks again who the student is, and knows the amount still.
  await expect.poll(() => journey.received("/user/incomeIndex").length).toBe(3);
  await submit.click();
  await page.getByText("提现申请成功").waitFor();
  await page.getByRole("button", { name: "确定" }).click();
  await page.waitForURL(/MemberCenterPage/);
  // Comparing the whole list also proves that there was one request. The amount is the text
  // "389.75", not a number, and on this channel the name and account stay empty.
  expect(journey.bodies(withdrawal)).toEqual([
    { m_id: 61, name: "", extra_info: "", pay_type: 3, amount: "389.75" },
  ]);
});

test("money leaves once when the answer is lost, and the income page shows it", async () => {
  sampleDistributor().channel = "zfb";
  const page = await journey.open(income, { signedIn: true });
  await page.getByRole("tab", { name: "提现明细" }).click();
  await page.getByText("提现驳回 收款账户信息有误").waitFor();
  await page.getByRole("button", { name: "申请提现" }).click();
  await page.getByRole("heading", { name: "提现至支付宝" }).waitFor();
  await page.getByRole("textbox", { name: "提现金额" }).fill("50");
  const submit = page.getByRole("button", { name: "提交申请" });

  // The phone is offline from the moment the school has the request.
  let isOffline = false;
  // The pattern covers the withdrawal and the income queries alike, so once `isOffline` is set the
  // page can't look up what became of its request either.
  await page.route(/\/user\/income/, async (route) => {
    if (isOffline) return route.abort();
    if (!route.request().url().endsWith(withdrawal)) return route.continue();
    // Set before the request is passed on, so that a query started while the server is still
    // working fails too. The server then does its work, and only the answer is dropped.
    isOffline = true;
    await route.fetch();
    await route.abort();
  });
  await submit.click();
  await page.getByText("网络连接失败").first().waitFor();
  await page.getByRole("button", { name: "确定" }).click();
  // From here queries get through. A second withdrawal would run into the handler again, be cut
  // off like the first, and appear as a second entry in the bodies checked at the end.
  isOffline = false;
  await submit.click();
  await page.getByText("本次没有重复提交").waitFor();
  await page.getByRole("button", { name: "确定" }).click();
  await page.getByText("申请成功，等待商家处理").waitFor();
  await page.getByRole("button", { name: "确定" }).click();

  // 389.75 less one withdrawal of 50 leaves 339.75; had the money left twice, it would be 289.75.
  await page.getByText("339.75").waitFor();
  await page.getByText("-50.00").nth(1).waitFor();
  expect(journey.bodies(withdrawal)).toEqual([
    {
      m_id: 61,
      name: "林小满",
      extra_info: "13800138000",
      pay_type: 2,
      amount: "50",
    },
  ]);
});

test("whoever's account at Alipay the school doesn't know is told where to name it", async () => {
  sampleDistributor().channel = "zfb";
  // Runs the real answer and replaces one field, so the rest of the summary stays as the server
  // gives it.
  journey.app.server.interfere.set("/user/incomeIndex", async (_, run) => ({
    ...((await run()) as IncomeSummary),
    alipay: null,
  }));
  const page = await journey.open(
    "/pages/userPackage/ShareWithdrawalPage/ShareWithdrawalPage",
    { signedIn: true },
  );
  await page.getByRole("textbox", { name: "提现金额" }).fill("50");
  await page.getByRole("button", { name: "提交申请" }).click();
  await page.getByText("商家尚未登记您的支付宝账号，请联系客服").waitFor();
  expect(journey.received(withdrawal)).toEqual([]);
});

test("what the school has turned down is asked for anew, also when nobody heard of the first try", async () => {
  // `Object.assign` returns the distributor itself, so `withdrawals` is the live list and shows
  // entries that are added after this line.
  const { withdrawals } = Object.assign(sampleDistributor(), {
    channel: "zfb",
  });
  const page = await journey.open(
    "/pages/userPackage/ShareWithdrawalPage/ShareWithdrawalPage",
    { signedIn: true },
  );
  await page.getByRole("textbox", { name: "提现金额" }).fill("50");
  const goOnline = await goOfflineAfter(page, withdrawal);
  const submit = page.getByRole("button", { name: "提交申请" });
  await submit.click();
  await page.getByText("网络连接失败").first().waitFor();
  await page.getByRole("button", { name: "确定" }).click();
  // New entries stand first, so index 0 is the request just made. It has to be refused before the
  // phone is online again, or the second try would find it still open.
  answerWithdrawal(journey.app.server.school, withdrawals[0]!.id, "refused");
  goOnline();
  await submit.click();
  await page.getByText("申请成功，等待商家处理").waitFor();
  expect(withdrawals.slice(0, 2)).toMatchObject([
    { price: 50, stage: "asked" },
    { price: 50, stage: "refused" },
  ]);
});

test("who applies needs a login, and may try again after a refusal", async () => {
  const apply = "/pages/shopPackage/shareApplyPage/shareApplyPage?shareId=77";
  const stranger = await journey.open(apply);
  await stranger.getByRole("button", { name: "申请成为分销员" }).click();
  await stranger.waitForURL(/H5LoginPage/);
  expect(journey.received("/user/sharerUserApply")).toEqual([]);

  const page = await journey.open(apply, { signedIn: true });
  const button = page.getByRole("button", { name: "申请成为分销员" });
  // Set once the page is open and before the first press, so that the application below comes from
  // somebody whose `since` lies ahead of any clock.
  sampleDistributor().since = Infinity;
  const { interfere } = journey.app.server;
  interfere.set("/user/sharerUserApply", () => {
    throw new Refusal("暂停招募");
  });
  await button.click();
  await page.getByText("暂停招募").waitFor();
  await page.getByRole("button", { name: "确定" }).click();
  // Removes the handler, so the second press gets the server's own answer. Clearing it before the
  // refusal is on screen could let the first press succeed.
  interfere.clear();
  await button.click();
  await page.getByText("已申请成功，请耐心等待商家联系").waitFor();
  await page.getByRole("button", { name: "知道了" }).click();
});

test("the promotion list shows the type chosen last, and draws a poster", async () => {
  const { interfere } = journey.app.server;
  // Holds the function that lets the answer for type 1 go. It stays undefined until that request
  // has arrived, which the poll below relies on.
  let answerBooks: (() => void) | undefined;
  interfere.set("/user/myPromotion", async ({ product_type }, answer) => {
    if (Number(product_type) === 1) {
      await new Promise<void>((resolve) => (answerBooks = resolve));
    }
    return answer();
  });
  const page = await journey.open(
    "/pages/userPackage/MyShareListPage/MyShareListPage",
    { signedIn: true },
  );
  await expect.poll(() => answerBooks).toBeDefined();
  await page.getByRole("tab", { name: "考试" }).click();
  const exam = page.getByRole("article").filter({ hasText: "二级建造师" });
  await exam.getByText("¥ 3.98").waitFor();
  // The listener has to exist before the answer is let go, or the response could pass unnoticed.
  // By now the exam list is on screen, so this answer is the late one.
  const late = page.waitForResponse(/myPromotion/);
  answerBooks?.();
  await late;
  await exam.getByRole("button", { name: "分享" }).click();
  await page.getByRole("dialog", { name: "图片预览" }).waitFor();
  // `count()` doesn't wait, so it proves something only after the late answer has come in. The
  // poster steps in between give the page time to draw a wrong list.
  expect(await page.getByText("教师资格证应试教材").count()).toBe(0);
  expect(journey.received("/product/createPoster")[0]?.body).toEqual({
    m_id: 61,
    product_id: 1001,
  });
});
