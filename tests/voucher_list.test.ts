/*
 * Drives the voucher list and the invitation page in a browser against the sample server. The
 * tests share one journey: it opens pages, keeps the requests the server received, and through its
 * interfere map lets a test replace or delay the answer to a path. A test acts through visible
 * labels and then checks what the page shows, which requests were made, or both. Counts of
 * requests matter as much as the cards, because a needless or missing request would not show on
 * the page.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { vouchers } from "../sample-server/catalogue/vouchers";
import { sampleLogin } from "../sample-server/school";
import { useJourney } from "./app";

const journey = useJourney();
const shelf = "/pages/otherPackage/CouponGoodsPage/CouponGoodsPage";
const referral = `/pages/otherPackage/CouponSharePage/CouponSharePage?id=${vouchers[0]?.id}`;

/**
 * A string has to match the whole label, as Playwright otherwise accepts part of it. Patterns
 * ignore the exact option, so they stay loose.
 */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: typeof name === "string" });
const cards = (page: Page) => page.getByRole("article");
/**
 * One row for each list request so far, in order of arrival, such as ["price", "asc", 1]. Tests
 * compare lengths and slices, so it must be read afresh each time.
 */
const asked = () =>
  journey
    .received("/productCoupon/list")
    .map(({ body }) => [body.sortType, body.pricesort, body.page]);

test("vouchers are sorted, searched for and opened", async () => {
  const page = await journey.open(shelf, { signedIn: true });
  await expect
    .poll(() => cards(page).first().innerText())
    .toMatch(/课程通用券.*\s+全场满299立减50元\s+999\+人购买\s+¥\s*9.9/);
  // A short page is the last one.
  await page.getByText("英语听力课券").scrollIntoViewIfNeeded();
  await page.mouse.wheel(0, 9000);
  await expect.poll(() => cards(page).count()).toBe(vouchers.length);
  await page.mouse.wheel(0, -9000);
  await page.mouse.wheel(0, 9000);

  // Two pages hold all the vouchers. Reaching the bottom a second time must not have asked for a
  // third.
  const before = asked().length;
  expect(before).toBe(2);
  // The direction turns round whichever key it belonged to.
  for (const key of ["价格", "价格", "综合", "价格", "销量", "最新"])
    await button(page, key).click();
  await expect.poll(() => asked().length).toBe(before + 6);
  // Each click starts again at page 1. 价格 gives asc, then desc; 综合 is asked with desc, so the next
  // 价格 turns to asc once more. 销量 and 最新 get desc as well. The clicks don't wait for answers, so
  // all six requests must still arrive, and in this order.
  expect(asked().slice(before)).toEqual([
    ["price", "asc", 1],
    ["price", "desc", 1],
    ["sort", "desc", 1],
    ["price", "asc", 1],
    ["real_sales", "desc", 1],
    ["create_time", "desc", 1],
  ]);

  await page.getByRole("searchbox").fill("会计");
  await button(page, "搜索").click();
  await expect.poll(() => cards(page).count()).toBe(3);
  await button(page, "切换为双列").click();
  expect(await cards(page).count()).toBe(3);
  // The search made the seventh request after before; changing to two columns only rearranges the
  // cards and asks for nothing.
  expect(asked().length).toBe(before + 7);

  await button(page, "会计题库八折起").click();
  await page.waitForURL(/CouponDetailPage\?id=\d+$/);
  await page.goBack();
  // Coming back loads the list once more, and the search still holds: three cards, not all of
  // them.
  await expect.poll(() => asked().length).toBe(before + 8);
  await expect.poll(() => cards(page).count()).toBe(3);
});

test("a late answer to an older order is not shown", async () => {
  const page = await journey.open(shelf, { signedIn: true });
  await cards(page).first().waitFor();
  let answerLate = () => {};
  // The resolver is taken out of the promise so that the test itself decides when the held answer
  // may go.
  const isLate = new Promise<void>((resolve) => (answerLate = resolve));
  journey.app.server.interfere.set(
    "/productCoupon/list",
    async (body, answer) => {
      // Only the order by price is held back. The later request for the newest is answered at once
      // and so overtakes it.
      if (body.sortType === "price") await isLate;
      return answer();
    },
  );
  // The wait has to be set up before the click, or the response could be missed.
  const lateReply = page.waitForResponse(
    (response) => response.request().postDataJSON()?.sortType === "price",
  );
  await button(page, "价格").click();
  await button(page, "最新").click();
  await cards(page).first().waitFor();
  answerLate();
  await (await lateReply).finished();
  // The body has arrived, but the page may not have drawn it yet. Without waiting for a frame the
  // check could pass before a wrong list appears.
  await page.evaluate(() => new Promise(requestAnimationFrame));
  expect(await cards(page).first().innerText()).toContain("会计陪跑班券");
});

test("who is signed out is led to the login, and from there to the vouchers", async () => {
  const page = await journey.open(shelf);
  await button(page, "去登录").click();
  await page.getByText("密码登录").click();
  await page.getByLabel("手机号：").fill(sampleLogin.mobile);
  await page.getByLabel("密码：").fill(sampleLogin.password);
  await page.getByRole("checkbox").check();
  await button(page, "立即登录").click();
  await cards(page).first().waitFor();
  expect(page.url()).toContain(shelf);
});

test("friends are invited by a link that names the student, by chat, copy or poster", async () => {
  const page = await journey.open(referral, { signedIn: true });
  // Sharing and copying both end up in the document title, which the test can read. The properties
  // are redefined because plain assignment does not replace these read-only parts of navigator.
  await page.evaluate(() => {
    const share = async (data: ShareData) => {
      document.title = [data.title, data.text, data.url].join(" ");
    };
    Object.defineProperty(navigator, "share", { value: share });
    const clipboard = {
      writeText: async (text: string) => void (document.title = text),
    };
    Object.defineProperty(navigator, "clipboard", { value: clipboard });
  });
  await page.getByText("已成功邀请3人").waitFor();
  const reward = button(page, /每邀请1位好友，您可获得\s*50元/);
  const sheet = page.getByRole("dialog", { name: "分享" });
  // The link carries 1001, the id of the signed-in student, ahead of the voucher's id.
  const link = /http\S+CouponDetailPage\?shareId=1001&id=\d+$/;

  await reward.click();
  // Without a link nothing is shared, and the other ways stay open.
  const { interfere } = journey.app.server;
  // An empty link stands for a server that has none to give. The entry stays until clear, so
  // sharing and copying both meet it.
  interfere.set("/productCoupon/shareUrl", () => "");
  await button(page, "分享给好友").click();
  await button(page, "复制链接").click();
  await page.getByText("暂时没有可分享的链接").waitFor();
  await button(page, "确定").click();
  interfere.clear();

  await button(page, "复制链接").click();
  await page.getByText("复制成功").waitFor();
  expect(await page.title()).toMatch(link);
  await button(page, "分享朋友圈").click();
  await expect
    .poll(() => page.title())
    .toMatch(/^课程通用券：全场课程可用 邀好友领红包 http/);
  await sheet.waitFor({ state: "detached" });

  await reward.click();
  await button(page, "面对面邀请").click();
  await page.getByRole("dialog", { name: "图片预览" }).waitFor();
  await sheet.waitFor({ state: "detached" });
});

test("a guest may invite too, is told that it doesn't count, and gets no poster", async () => {
  const { interfere } = journey.app.server;
  // The real answer is kept and only its logs are emptied, so no line about earlier invitations
  // can appear.
  interfere.set("/productCoupon/couponDetail", (_body, answer) => ({
    ...(answer() as object),
    logs: [],
  }));
  const page = await journey.open(referral);
  await button(page, /您可获得/).click();
  // Counting does not wait. Once this button is there the sheet is open, and a count of 0 for the
  // poster means something.
  await button(page, "分享朋友圈").waitFor();
  expect(await button(page, "面对面邀请").count()).toBe(0);
  expect(await page.getByText("邀请了").count()).toBe(0);
  await button(page, /去登录$/).click();
  await page.waitForURL(/LoginPage/);
});

test("a student without a phone number is asked for one", async () => {
  const { interfere } = journey.app.server;
  interfere.set("/productCoupon/couponDetail", (_body, answer) => ({
    ...(answer() as object),
    mobile: "",
  }));
  const page = await journey.open(referral, { signedIn: true });
  await page.getByText("绑定你的手机号").waitFor();
});
