/*
 * Tries the student's own tab and the pages behind it: practice history, gifts and certificates.
 * Tests of the tab mostly watch its requests, as journey.received records them, and leave for the
 * order list and come back to see what is loaded again. Answers are reshaped, refused or delayed
 * through interfere, or lost by aborting the request in the browser. Since count() doesn't wait, a
 * test first waits for something that appears and only then checks that something else is absent.
 */
import { expect, test } from "vitest";
import { findProduct } from "../sample-server/catalogue/products";
import { Refusal } from "../sample-server/school";
import { useJourney } from "./app";

const journey = useJourney();
const tab = "/pages/mainPackage/MemberCenterPage/MemberCenterPage";
const mine = "/pages/userPackage";

test("a member sees who they are and what they have done, and gets to their things", async () => {
  const figures = (await journey.call("/study/getStudyStatistics")) as {
    total_count: number;
  };
  // A total of 0 would prove nothing, because the tab also shows 0道 when the figures are missing.
  expect(figures.total_count).toBeGreaterThan(0);
  const page = await journey.open(tab, { signedIn: true });
  await page.getByText("138****8000").waitFor();
  await page.getByText(`${figures.total_count}道`).waitFor();
  await page.getByText("丨已享会员黄金专项特权").waitFor();
  // Coming back loads nothing again.
  const asked = journey.received("/study/getStudyStatistics").length;
  // Without exact the name would also match 约课订单, 会员订单 and 砍价订单.
  await page.getByRole("button", { name: "订单", exact: true }).click();
  await page.waitForURL(/MyOrderListPage.*status=all/);
  await page.getByText("暂无数据").waitFor();
  await page.goBack();
  await page.getByRole("button", { name: "省钱卡" }).click();
  await page.waitForURL(/MyUsercenterPage.*level_id=1&type=2/);
  // Compared with the earlier count and not with a fixed number, so it doesn't matter how many
  // requests came before.
  expect(journey.received("/study/getStudyStatistics")).toHaveLength(asked);
});

test("what was booked at a campus is found again among the services", async () => {
  const page = await journey.open(tab, { signedIn: true });
  // The ordinary order list is called MyOrderListPage too, so the pattern for 约课订单 also asks for
  // schedulePackage. With as const each pair keeps its own types, a string and a pattern.
  for (const [name, route] of [
    ["我的课表", /MyCourseTablePage$/],
    ["会员卡包", /userCardPackPage$/],
    ["约课订单", /schedulePackage.*MyOrderListPage$/],
    ["会员订单", /MyCardOrdersPage$/],
    ["砍价订单", /MyActivityOrdersPage$/],
  ] as const) {
    await page.getByRole("button", { name }).click();
    await page.waitForURL(route);
    await page.goBack();
  }
});

test("yesterday's sign-in isn't shown today, also when a first answer gets lost", async () => {
  const path = "/study/getStudyStatistics";
  // Read anew for every answer, so assigning it later changes what the server says from then on.
  let is_sign = 1;
  journey.app.server.interfere.set(path, (_, answer) => ({
    ...(answer() as object),
    is_sign,
  }));
  const page = await journey.open(tab, { signedIn: true });
  await page.getByRole("button", { name: "已签到" }).waitFor();
  await page.getByRole("button", { name: "会员储值" }).waitFor();
  // Waits for the order list to settle before going back, so that each return is a visit of its
  // own.
  async function comeBack() {
    await page.getByRole("button", { name: "订单", exact: true }).click();
    await page.getByText("暂无数据").waitFor();
    await page.goBack();
  }
  is_sign = 0;
  // Adds 24 × 3,600,000 ms, exactly one day. Only the date is fixed; the page's timers run on.
  await page.clock.setFixedTime(Date.now() + 24 * 3600_000);
  await page.route(`**/api${path}`, (route) => route.abort(), { times: 1 });
  // The listener has to be there before the tab is shown again, or the failed request could be
  // over before anyone waits for it.
  await Promise.all([
    page.waitForEvent("requestfailed", (lost) => lost.url().endsWith(path)),
    comeBack(),
  ]);
  await comeBack();
  // The lookbehind keeps 已签到 from matching, as it contains 签到 as well.
  await page.getByRole("button", { name: /(?<!已)签到/ }).waitFor();
  await comeBack();
  await page.getByText("138****8000").waitFor();
  // The tab was shown four times. Three requests fit the opening and the two returns before the
  // new day's figures had arrived, which leaves none for the last return.
  expect(journey.received("/user/personalTalentData")).toHaveLength(3);
});

test("without a login the tab asks for nothing, and what is the student's own leads to the login", async () => {
  const page = await journey.open(tab);
  await page.getByRole("button", { name: /登录.注册/ }).waitFor();
  // Tapping something of the student's own brings up the login form, recognised by its field for
  // the phone number.
  await page.getByRole("button", { name: "赠品" }).click();
  await page.getByLabel("手机号：").waitFor();
  expect(journey.received("/study/getStudyStatistics")).toEqual([]);
  expect(journey.received("/index/serviceList")).toEqual([]);
});

// The last value is the number of 去绑定 prompts expected: one beside the membership's words, none
// where the growth value takes that place.
test.each([
  ["a lapsed membership", { level_type: 2, status: 2 }, "丨续费会员享黄金", 1],
  ["growth, in place of the phone", { level_type: 1 }, "成长值320/500", 0],
])("the head tells of %s", async (_case, change, words, asksForPhone) => {
  // The level is merged on its own, because spreading the profile copies only the top layer and
  // change would otherwise replace the whole level.
  journey.app.server.interfere.set("/user/personalTalentData", (_, answer) => {
    const profile = answer() as { level: object };
    return { ...profile, mobile: "", level: { ...profile.level, ...change } };
  });
  const page = await journey.open(tab, { signedIn: true });
  await page.getByText(words).waitFor();
  expect(await page.getByText("去绑定").count()).toBe(asksForPhone);
});

test("what can't be loaded leaves the rest of the tab as it is", async () => {
  for (const path of ["/study/getStudyStatistics", "/vipLevel/list"]) {
    journey.app.server.interfere.set(path, () => {
      throw new Refusal("系统繁忙");
    });
  }
  const page = await journey.open(tab, { signedIn: true });
  await page.getByRole("button", { name: "我的课程" }).waitFor();
  await page.getByText("0道").waitFor();
  // Checked after the other blocks are there, so a message about the refusals would have had time
  // to show.
  expect(await page.getByText("系统繁忙").count()).toBe(0);
});

test("the blocks of the tab come together, but don't wait for one that is late", async () => {
  let answerLate = () => {};
  // The promise runs its function at once, so answerLate already is the real resolve when the page
  // opens.
  const late = new Promise<void>((resolve) => (answerLate = resolve));
  journey.app.server.interfere.set("/vipLevel/list", async (_, answer) => {
    await late;
    return answer();
  });
  // With the clock stopped, the page's limit on waiting can't run out by itself, however slow the
  // test is.
  const page = await journey.open(tab, { signedIn: true, stopClock: true });
  await page.getByText("138****8000").waitFor();
  // The digit before 道 may not be 0, so the figure shown for want of data doesn't match.
  await page.getByText(/[1-9]道/).waitFor();
  const points = page.getByRole("button", { name: "积分中心" });
  // The other blocks are held back as long as the membership list is outstanding and the limit
  // hasn't passed.
  expect(await points.count()).toBe(0);
  // Runs the page's timers through one second, after which the tab gives up waiting for the late
  // block.
  await page.clock.runFor(1000);
  await points.waitFor();
  await page.getByRole("button", { name: "我的课程" }).waitFor();
  answerLate();
  await page.getByText("丨已享会员黄金专项特权").waitFor();
});

test("what got lost is asked for again when the student is back", async () => {
  const lost = [
    "study/getStudyStatistics",
    "index/serviceList",
    "vipLevel/list",
  ];
  // The route below looks at this for each request, so switching it off mends the connection
  // without removing the route.
  let isWeak = true;
  const page = await journey.open(tab, {
    signedIn: true,
    // The first requests leave as soon as the tab opens, so the route must be set up before that.
    prepare: async (page) => {
      await page.route(new RegExp(lost.join("|")), (route) =>
        isWeak ? route.abort() : route.fallback(),
      );
    },
  });
  await page.getByText("138****8000").waitFor();
  // All first attempts have to be over before the connection recovers; a late one would succeed,
  // and the return would prove nothing.
  await page.waitForLoadState("networkidle");
  isWeak = false;
  await page.getByRole("button", { name: "订单", exact: true }).click();
  await page.getByText("暂无数据").waitFor();
  await page.goBack();
  await page.getByText(/[1-9]道/).waitFor();
  await page.getByRole("button", { name: "我的课程" }).waitFor();
  await page.getByText("丨已享会员黄金专项特权").waitFor();
});

test("practices are narrowed by kind and by progress", async () => {
  const page = await journey.open(
    `${mine}/MyPracticeHistoryPage/MyPracticeHistoryPage?id=501`,
    { signedIn: true },
  );
  const button = (name: string) =>
    page.getByRole("button", { name, exact: true });
  // Gives the body of the latest request, or undefined if there was none.
  const lastAsked = () =>
    journey.received("/question/practiceLog").at(-1)?.body;
  const panel = page.getByRole("dialog", { name: "筛选" });
  await page.getByText("题量:").first().waitFor();

  await button("全部类型").click();
  await button("错题重练").waitFor();
  // The other filter takes the place of the first in the open panel.
  await button("全部进度").click();
  await button("待提交").click();
  await page.getByText("题量:").first().waitFor();
  expect(lastAsked()).toMatchObject({ practice_type: "", status: 0 });

  // Once chosen, 待提交 is the name of the filter on the page as well as of the option in the panel,
  // so both are looked up within their own part.
  await page.getByRole("main").getByRole("button", { name: "待提交" }).click();
  await panel.getByRole("button", { name: "待提交", pressed: true }).waitFor();
  // Despite its name, this option in the progress panel lifts the limit on progress: the filter
  // reads 全部进度 again, and status goes from 0 to "-1".
  await panel.getByRole("button", { name: "全部类型" }).click();
  await button("全部进度").waitFor();
  // A sixth entry shows that the longer, unfiltered list has arrived.
  await page.getByText("题量:").nth(5).waitFor();
  expect(lastAsked()).toMatchObject({ page: 1, status: "-1" });
  await page.getByText("题量:").first().click();
  await page.waitForURL(/TestReportPage\?id=\d+/);
});

test("a claimed gift is no longer offered on the list that the student returns to", async () => {
  await journey.call("/order/create", {
    type: "normal",
    product_id: 101,
    attr_id: 1011,
    number: 1,
    address_id: 1,
    pay_type: "yue",
  });
  const page = await journey.open(`${mine}/MyGiftPage/MyGiftPage`, {
    signedIn: true,
  });
  await page.getByRole("button", { name: "立即领取" }).first().click();
  await page.getByRole("button", { name: "确认兑换" }).click();
  await page.waitForURL(/MyGiftPage/);
  await page.getByText("已领取").waitFor();
  // One gift was claimed, so one is left; a list kept from before would still show the claimed one
  // as open.
  expect(await page.getByText("未领取").count()).toBe(1);
});

test.each([
  [501, /QuestionDetailPage\?id=501/],
  [901, /TrainingCampPage\?id=901/],
  [1401, /noteBookDetailPage\?id=1401/],
])("gift %i shows its own page", async (id, address) => {
  const product = findProduct(id).card;
  const specs = { id: 1, name: "一年有效" };
  // Replaces the whole answer without asking the server, so the gift under test is the only one
  // listed.
  journey.app.server.interfere.set("/user/myGift", () => [
    { id: 1, receive_end_time: "", can_receive: 1, product, specs },
  ]);
  const page = await journey.open(`${mine}/MyGiftPage/MyGiftPage`, {
    signedIn: true,
  });
  await page.getByRole("button", { name: product.name }).click();
  await page.waitForURL(address);
});

test("certificates are counted in all, and shown on request", async () => {
  // The total is set apart from the rows, so the page has to show the server's number and not
  // count what it has loaded.
  journey.app.server.interfere.set("/user/myCertificate", (_, answer) => ({
    ...(answer() as object),
    total: 23,
  }));
  const page = await journey.open(`${mine}/MyCertsPage/MyCertsPage`, {
    signedIn: true,
  });
  await page.getByText("共获得证书（23）").waitFor();
  await page.getByRole("button", { name: /查看证书.*全勤/ }).click();
  await page.getByRole("img", { name: "证书" }).waitFor();
});
