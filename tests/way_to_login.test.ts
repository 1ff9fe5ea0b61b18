/*
 * Covers how a user gets to a login and where they end up afterwards: guests on pages that need an
 * account, students whose session ended, and the staff and visitors of a college. Lost sessions
 * and refusals are brought about on the server side, by clearing its sessions or putting entries
 * into interfere, while the browser goes on as before. The college tests start from
 * openCollegeLogin, which switches the school's setting before any page is opened. They then
 * compare the exact bodies sent, so an extra request fails them too.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { storeSettings } from "../sample-server/families/shop_index";
import { Refusal, sampleLogin } from "../sample-server/school";
import { logIn, openTab, useJourney } from "./app";

const journey = useJourney();
const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name });

// Each route is opened as a guest. Those with a query must get it back after the login, as the
// whole route is looked for in the address.
test.each([
  "userPackage/MyFeedbackPage/MyFeedformPage",
  "userPackage/MyShareListPage/MyShareListPage",
  "userPackage/RefundPage/RefundPage?id=1",
  "userPackage/MyCommentListPage/addCommentPage?id=1",
  "userPackage/ShowShippingPage/ShowShippingPage?id=1",
  "userPackage/AddOrUpdateAddressPage/AddOrUpdateAddressPage?id=1",
  "userPackage/MyUserInfo/MyUserInfo",
  "shopPackage/CreateOrderPage/exchangeCreateOrderPage?gid=1",
  "shopPackage/CreateOrderPage/CreateGiftOrderPage?id=1",
  "shopPackage/ShopDetailPage/ExchangeDetailPage?id=2&shareId=77",
  "examPackage/examCenterPage/TestReportPage?id=1",
  "examPackage/examCenterPage/examReportPage?id=1",
  "examPackage/questionRankPage/questionRankPage?id=501",
  "examPackage/questionRankPage/questionPaperRankPage?id=501",
  "otherPackage/assessCenterPage/answerReportPage?id=60001",
  "otherPackage/qaCenterPage/qaAskLogPage?id=8",
  "otherPackage/qaCenterPage/myAskDetailPage?id=1&ask_from=tome",
])("%s leads a guest to the login, and back", async (route) => {
  // The sample school shows reports to everybody; another may not.
  journey.app.server.interfere.set("/AssessAnalysis/viewResult", () => {
    throw new Refusal("未登录", 430);
  });
  const page = await journey.open(`/pages/${route}`);
  await page.getByText("请先登录~").waitFor();
  // The page itself says that a login is needed; a dialog on top of it would say so twice.
  expect(await page.getByRole("alertdialog").count()).toBe(0);
  await button(page, "去登录").click();
  // Has to come before the login, or the page would be refused again on return.
  journey.app.server.interfere.clear();
  await logIn(page);
  // The code field disappears with the login form. Only after that are the address and the page
  // behind it worth checking.
  await page.getByLabel("验证码").waitFor({ state: "detached" });
  await expect.poll(() => page.url()).toContain(route);
  expect(await page.getByText("请先登录~").count()).toBe(0);
});

test("a guest whose answer was lost may try again", async () => {
  const page = await journey.open(
    "/pages/otherPackage/qaCenterPage/qaAskLogPage?id=8",
    {
      // The route has to be in place before the page makes its first request. It fails once, so
      // the retry reaches the server and learns that a login is needed.
      prepare: async (page) => {
        const log = "**/api/PaidQa/replyLog";
        await page.route(log, (route) => route.abort(), { times: 1 });
      },
    },
  );
  await button(page, "重试").click();
  await button(page, "去登录").waitFor();
});

test.each([
  ["a price", "shopPackage/ShopDetailPage/ShopDetailPage?id=302", "立即抢购"],
  ["a bank", "shopPackage/QuestionCenterPage/QuestionListPage", "护士执业资格"],
  ["an SMS code", "userPackage/SettingPage/Checkcode", "获取验证码"],
])(
  "whoever asks for %s after the login has ended is offered a new one",
  async (_what, route, name) => {
    const page = await journey.open(`/pages/${route}`, { signedIn: true });
    await button(page, name).first().waitFor();
    // Requests still under way could meet the ended session by themselves and open the dialog
    // before the click does.
    await page.waitForLoadState("networkidle");
    // Only the server forgets the session. The phone still takes itself to be signed in and finds
    // out with its next request.
    journey.app.server.school.sessions.clear();
    await button(page, name).first().click();
    await page
      .getByRole("alertdialog")
      .getByRole("button", { name: "去登录" })
      .click();
    await page.waitForURL(/H5LoginPage/);
  },
);

test.each([
  ["the same student", sampleLogin.mobile, /MyOrderListPage/],
  ["another one", "13900139000", /NewHomePage/],
])(
  "after a login that ended elsewhere, %s finds what was open, or home",
  async (_who, mobile, end) => {
    const page = await journey.open(
      "/pages/mainPackage/MemberCenterPage/MemberCenterPage",
      { signedIn: true },
    );
    await page.getByText("138****8000").waitFor();
    const { interfere } = journey.app.server;
    // Refuses a single request: the entry clears the map before it throws, so the order list can
    // load after the new login.
    interfere.set("/user/orderList", () => {
      interfere.clear();
      throw new Refusal("", 431);
    });
    await button(page, "订单").first().click();
    await logIn(page, mobile);
    // The two students land on different pages. Either the main navigation or the empty list shows
    // that one has been reached, and the address then tells which.
    await page
      .getByRole("navigation", { name: "主导航" })
      .or(page.getByText("暂无数据"))
      .first()
      .waitFor();
    // The same student gets the order list that was being opened. Another one starts at home and
    // doesn't inherit it.
    expect(page.url()).toMatch(end);
  },
);

/** From the profile, which tells staff from visitors once they are back. */
async function openCollegeLogin(): Promise<Page> {
  // Must be set before the page is opened, as it decides which login the button leads to.
  storeSettings(journey.app.server.school).know_store_auth_open = 3;
  const page = await journey.open("/pages/userPackage/MyUserInfo/MyUserInfo");
  await button(page, "去登录").click();
  await page.getByText("请选择用户角色账号进行登录").waitFor();
  await page.getByLabel("已阅读并同意").check();
  return page;
}

test("a college's staff sign in by password, and are known by their departments", async () => {
  const { mobile } = sampleLogin;
  // As long as the school allows.
  const password = "quorvel-2026-abc";
  journey.student().user.password = password;
  const page = await openCollegeLogin();
  await page.getByLabel("手机号").fill(mobile);
  // Tried without a password first. The page stops this by itself, so the server later shows just
  // one login request.
  await button(page, "立即登录").click();
  await page.getByText("请输入登录密码").waitFor();
  await button(page, "确定").click();
  // Typed key by key, so that a limit on the field's length would cut the password as it would for
  // a person, and the comparison below would fail.
  await page.getByLabel("密 码").pressSequentially(password);
  await button(page, "立即登录").click();

  await page.getByText("题库教研组").waitFor();
  expect(journey.bodies("/login/collegeLogin")).toEqual([
    { m_id: 61, type: 1, mobile, password, yzcode: "" },
  ]);
  const [profile] = journey.received("/user/personalTalentData");
  // The first profile request after the login already has to name the channel.
  expect(profile?.headers.channel).toBe("college");
});

test("a college's staff find their login on the ordinary one, and the way back", async () => {
  const { school } = journey.app.server;
  const ordinary = "/pages/userPackage/LoginPage/H5LoginPage";
  const page = await journey.open(ordinary);
  // The page must be drawn before buttons are counted, because a count of 0 is also what an empty
  // page gives.
  await button(page, "账号密码登录").waitFor();
  expect(await button(page, "员工登录").count()).toBe(0);

  // The setting changes on the server only, so the page has to be reloaded to learn of it.
  storeSettings(school).know_store_auth_open = 3;
  await page.reload();
  await button(page, "员工登录").click();
  await page.getByText("请选择用户角色账号进行登录").waitFor();
  await page.goBack();
  await button(page, "账号密码登录").waitFor();
});

test("a college's visitors sign in by SMS code, and belong to no department", async () => {
  const mobile = "13900139000";
  const page = await openCollegeLogin();
  // Staff is the role chosen at the start. Picking 游客 asks for a code instead of a password and
  // sends type 2 instead of 1.
  await button(page, "角 色").click();
  await button(page, "游客").click();
  await page.getByLabel("手机号").fill(mobile);
  await button(page, "获取验证码").click();
  await page.getByText("秒后重试").waitFor();
  await page.getByLabel("验证码").fill("123456");
  await button(page, "立即登录").click();

  // Reading the name waits for the field, so the profile is there when departments are counted.
  // The name ends in the last four digits of the number.
  expect(await page.getByLabel("用户名").inputValue()).toBe("学员9000");
  expect(await page.getByText("部门").count()).toBe(0);
  expect(journey.bodies("/login/sendCode")).toEqual([
    { m_id: 61, mobile, scene: "LOGIN" },
  ]);
  expect(journey.bodies("/login/collegeLogin")).toEqual([
    { m_id: 61, type: 2, mobile, password: "", yzcode: "123456" },
  ]);
});

test("on an iPhone one may look around without a number, and without agreeing to anything", async () => {
  const page = await journey.open("/pages/userPackage/LoginPage/H5LoginPage", {
    ios: true,
  });
  await button(page, "随便逛逛").click();
  await page.waitForURL(/NewHomePage/);
  await openTab(page, "我的");
  await page.getByText("未绑定手机").waitFor();
  // Nothing but the school's id is sent, and it is sent once.
  expect(journey.bodies("/login/guestModeLogin")).toEqual([{ m_id: 61 }]);
});
