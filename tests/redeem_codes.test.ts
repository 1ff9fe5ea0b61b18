/*
 * Redeems codes through the page and through direct calls, then looks at what the student got,
 * what the server received and what the log shows. A refusal is read from its dialog by refusalOf,
 * which leaves the page ready for the next code. Tests that depend on the delay before the log
 * opens stop the browser's clock and move it by hand. Several tests end with checkBooks, so that
 * the school's records are examined along with the page.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { checkBooks } from "../sample-server/books";
import { addSampleCodes } from "../sample-server/catalogue/redeem_codes";
import { cardTerms, levelTerms } from "../sample-server/memberships";
import { Refusal } from "../sample-server/school";
import { addSampleOrders } from "../sample-server/shop/sample_orders";
import type { OwnedProduct } from "../src/common/api/product";
import { compose, logIn, sharedLink, useJourney } from "./app";

const journey = useJourney();
const folder = "/pages/userPackage";
const codePage = `${folder}/MyExchangePage/MyExchangePage`;
const logPage = `${folder}/MyCodeLogPage/MyCodeLogPage`;

const field = (page: Page) => page.getByRole("textbox", { name: "输入兑换码" });
const redeem = (page: Page) =>
  page.getByRole("button", { name: "兑换", exact: true });

/**
 * Enters a code, returns the words of the dialog that refuses it and closes that dialog. It waits
 * until the dialog is detached, as the next call might otherwise read the old one. The field must
 * still hold the code, so that a typing error can be corrected.
 */
async function refusalOf(page: Page, code: string): Promise<string> {
  await field(page).fill(code);
  await redeem(page).click();
  const dialog = page.getByRole("alertdialog");
  const text = await dialog.innerText();
  await dialog.getByRole("button").click();
  await dialog.waitFor({ state: "detached" });
  expect(await field(page).inputValue()).toBe(code);
  return text;
}

test("each code that can't be used says why, and may be corrected", async () => {
  const page = await journey.open(codePage, { signedIn: true });
  expect(await refusalOf(page, "")).toContain("请输入兑换码");
  // An empty field is refused on the page itself, without a request.
  expect(journey.received("/user/markingCode")).toHaveLength(0);
  for (const [code, reason] of [
    ["  ", "兑换码不存在"],
    ["QMUSED", "已被使用"],
    ["QMENDED", "已过期"],
    ["QMSOLDOUT", "已兑完"],
    ["QMFRIEND", "仅限指定学员"],
    ["QMSCHOOL", "其他网校"],
  ] as const) {
    expect(await refusalOf(page, code)).toContain(reason);
    // The code arrives just as it was typed: even the two blanks are sent untrimmed, and it is the
    // server that finds no such code.
    expect(journey.received("/user/markingCode").at(-1)?.body.code).toBe(code);
  }
  await field(page).fill("");
  // Of 13 digits typed key by key, the last is dropped, since the field takes 12.
  await field(page).pressSequentially("1234567890123");
  expect(await field(page).inputValue()).toBe("123456789012");
  checkBooks(journey.app.server.school);
});

test("a code tapped twice is spent once, and what it brought is there", async () => {
  const page = await journey.open(codePage, {
    signedIn: true,
    stopClock: true,
  });
  await field(page).fill("QMSEVERAL");
  await redeem(page).dblclick();
  await page.getByText("兑换成功").waitFor();
  // The clock stands still, so the delay can be measured: after 1900 ms the code page is still
  // there, and after 2100 ms the log has opened. The tap in between falls into the time when the
  // code has been accepted but the page hasn't changed.
  await page.clock.runFor(1900);
  await redeem(page).click();
  expect(page.url()).toContain(codePage);
  await page.clock.runFor(200);
  await page.waitForURL(`**${logPage}`);
  // The pages that follow need a running clock again.
  await page.clock.resume();
  // Three taps were made, two in the double click and one during the delay, yet one request was
  // sent.
  expect(journey.received("/user/markingCode")).toHaveLength(1);
  checkBooks(journey.app.server.school);

  await page.getByText("兑换码：QMSEVERAL").waitFor();
  const line = (name: string) => page.getByRole("button", { name });
  await line("护士资格历年真题集").click();
  await page.waitForURL(/ShopDetailPage\?id=801/);
  await page.goBack();
  await line("初级会计职称考前冲刺班").click();
  await page.waitForURL(/ShopDetailPage\?id=302/);
  await page.goBack();
  await line("初级会计实务").click();
  await page.waitForURL(/listPackage\/StudyCenterPage/);
});

test("a code typed on an iPhone's Chinese keyboard is the one that was given", async () => {
  const page = await journey.open(codePage, { signedIn: true, ios: true });
  await field(page).click();
  await compose(page, "QMSEVERAL");
  await redeem(page).click();
  await page.getByText("兑换成功").waitFor();
  // Matching against an array also compares its length, so this allows one request and no second
  // one with a half-typed code.
  expect(journey.bodies("/user/markingCode")).toMatchObject([
    { code: "QMSEVERAL" },
  ]);
});

test("whoever has left the page isn't taken to the log", async () => {
  const page = await journey.open(codePage, {
    signedIn: true,
    stopClock: true,
  });
  await field(page).fill("QMCOURSE");
  await redeem(page).click();
  await page.getByText("兑换成功").waitFor();
  const mine = `${folder}/MyStudyPage/MyStudyPage`;
  // Changing the hash leaves the page without loading the document anew. A timer started by the
  // code page would therefore still be alive and could pull the student away.
  await page.evaluate((url) => (location.hash = url), mine);
  await page.getByText("教师资格证笔试全程班").waitFor();
  // Well over the two seconds or so after which the log would open.
  await page.clock.runFor(3000);
  expect(page.url()).toContain(mine);
});

test("a code whose answer was lost has done its work once, and says so", async () => {
  const { interfere, school } = journey.app.server;
  const owner = journey.student();
  // Taken before redeeming, to measure afterwards what was added.
  const end = levelTerms.endOf(owner, 2);
  // The server does its work first and fails only then, so the code is spent although the page
  // hears of an error.
  interfere.set("/user/markingCode", (_, answer) => {
    answer();
    throw new Refusal("网络请求异常");
  });
  const page = await journey.open(codePage, { signedIn: true });
  expect(await refusalOf(page, "QMMEMBER")).toContain("网络请求异常");
  interfere.clear();
  expect(await refusalOf(page, "QMMEMBER")).toContain("您已兑换过");
  // Two attempts have added 30 days once, which is 2,592,000,000 ms. Had the second counted too,
  // it would be twice that.
  expect(levelTerms.endOf(owner, 2) - end).toBe(30 * 86_400_000);

  await page.getByRole("button", { name: "兑换记录" }).click();
  await page.getByRole("tab", { name: "会员卡" }).click();
  await page.getByText("时长：30天").waitFor();
  await page.getByRole("button", { name: "黄金会员" }).click();
  await page.waitForURL(/MyUsercenterPage\?level_id=2&type=1/);
  await page.getByRole("heading", { name: "黄金会员" }).waitFor();
  checkBooks(school);
});

// The same student logs in at the end of each case; what differs is who typed the code. It is kept
// if that was a guest or the same student, and removed if it was somebody else.
test.each([
  { typist: "a guest", signedIn: false, kept: "QMCOURSE" },
  { typist: "the same student", signedIn: true, kept: "QMCOURSE" },
  { typist: "another student", signedIn: "13900139000", kept: "" },
])(
  "after a login the code that $typist has typed reads $kept",
  async ({ signedIn, kept }) => {
    journey.student("13900139000");
    const page = await journey.open(codePage, { signedIn });
    await field(page).fill("QMCOURSE");
    // Requests made while the page opens must be over before the sessions are cleared. Otherwise
    // one of them might meet the lost session, and not the tap on the button.
    await page.waitForLoadState("networkidle");
    journey.app.server.school.sessions.clear();
    await redeem(page).click();
    await page.getByRole("button", { name: "去登录" }).click();
    await logIn(page);
    await page.getByLabel("手机号").waitFor({ state: "detached" });
    // By then the profile is there.
    expect(await sharedLink(page)).toContain("shareId=1001");
    expect(await page.locator("#redeem-code").inputValue()).toBe(kept);
  },
);

test("classes open what is in them; a code for several students is used up", async () => {
  const { school } = journey.app.server;
  const owner = journey.student();
  // QMFIRST3 stands here twice: the same student may redeem it again. After that another student
  // is told that none are left. The books are checked after each code, so a mismatch points to the
  // code that caused it.
  for (const code of ["QMCLASS", "QMCARD", "QMFIRST3", "QMFIRST3"]) {
    await journey.call("/user/markingCode", { code });
    checkBooks(school);
  }
  expect(cardTerms.isHeld(owner, 1)).toBe(true);
  // Pairs of a product type and a product that must now be among the student's own of that type.
  for (const [type, id] of [
    [4, 402],
    [3, 302],
    [5, 502],
  ]) {
    const owned = await journey.call("/user/myProduct", { type });
    const ids = (owned as OwnedProduct[]).map(({ product_id }) => product_id);
    expect(ids).toContain(id);
  }
  const { mobile } = journey.student("13900000001").user;
  const page = await journey.open(codePage, { signedIn: mobile });
  expect(await refusalOf(page, "QMFIRST3")).toContain("已兑完");
});

test("the log has every kind, page by page, and can be tried again", async () => {
  const { interfere, school } = journey.app.server;
  addSampleOrders(school);
  addSampleCodes(school);
  checkBooks(school);
  // Fails each request for the log until the interference is cleared, so the retry button is what
  // brings the rows.
  interfere.set("/user/codeLog", () => {
    throw new Refusal("系统繁忙");
  });
  const page = await journey.open(logPage, { signedIn: true });
  await page.getByText("系统繁忙").waitFor();
  interfere.clear();
  await page.getByRole("button", { name: "重试" }).click();
  const rows = page.getByRole("listitem");
  await expect.poll(() => rows.count()).toBe(10);
  await rows.last().scrollIntoViewIfNeeded();
  await page.mouse.wheel(0, 5000);
  await expect.poll(() => rows.count()).toBeGreaterThan(10);

  await page.getByRole("tab", { name: "省钱卡" }).click();
  await page.getByText("时长：28天").waitFor();
  expect(await rows.count()).toBe(1);
  await page.getByRole("button", { name: "省钱月卡" }).click();
  // The card leads to the same page as a member level does, but with type=2 where a level has
  // type=1.
  await page.waitForURL(/MyUsercenterPage\?level_id=1&type=2/);
});

test("a friend's link shares the page; redeeming needs a login", async () => {
  const page = await journey.open(`${codePage}?shareId=9`);
  await field(page).fill("QMCOURSE");
  await redeem(page).click();
  await page.getByRole("button", { name: "去登录" }).waitFor();
  expect(journey.received("/user/markingCode")).toHaveLength(0);
  const student = await journey.open(codePage, { signedIn: true });
  // The link is to carry the student's own number, so it is read only after the page has asked for
  // the student's data.
  await expect
    .poll(() => journey.received("/user/personalTalentData").length)
    .toBeGreaterThan(0);
  // The number 9 of the friend's link is gone; whoever shares the page puts in their own.
  expect(await sharedLink(student)).toContain(`${codePage}?shareId=1001`);
});
