import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { Refusal } from "../sample-server/school";
import { logIn, useJourney } from "./app";

const journey = useJourney();
const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name });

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
  "examPackage/examCenterPage/TestReportPage?id=1",
  "examPackage/examCenterPage/examReportPage?id=1",
  "examPackage/questionRankPage/questionRankPage?id=501",
  "examPackage/questionRankPage/questionPaperRankPage?id=501",
  "otherPackage/assessCenterPage/answerReportPage?id=60001",
  "otherPackage/qaCenterPage/qaAskLogPage?id=8",
])("%s leads a guest to the login, and back", async (route) => {
  // The sample school shows reports to everybody; another may not.
  journey.app.server.interfere.set("/AssessAnalysis/viewResult", () => {
    throw new Refusal("未登录", 430);
  });
  const page = await journey.open(`/pages/${route}`);
  await page.getByText("请先登录~").waitFor();
  expect(await page.getByRole("alertdialog").count()).toBe(0);
  await button(page, "去登录").click();
  journey.app.server.interfere.clear();
  await logIn(page);
  await page.getByLabel("验证码").waitFor({ state: "detached" });
  await expect.poll(() => page.url()).toContain(route);
  expect(await page.getByText("请先登录~").count()).toBe(0);
});

test("a guest whose answer was lost may try again", async () => {
  const page = await journey.open(
    "/pages/otherPackage/qaCenterPage/qaAskLogPage?id=8",
    {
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
    await page.waitForLoadState("networkidle");
    journey.app.server.school.sessions.clear();
    await button(page, name).first().click();
    await page
      .getByRole("alertdialog")
      .getByRole("button", { name: "去登录" })
      .click();
    await page.waitForURL(/H5LoginPage/);
  },
);
