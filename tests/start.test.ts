/*
 * Plays the launch of the app in a browser page against the sample server: the advert and where a
 * tap on it leads, the login, and starts that meet slow, lost or refused answers. The tests share
 * one journey. They first change the school's data or put a handler for a path into interfere,
 * then open a page, act on it, and compare what is shown with the requests that the server has
 * received. A handler may return an answer, throw a Refusal or give a promise that holds the
 * answer back, so it has to be set before the request that it is meant for. Tests that tap the
 * advert open the page with its clock stopped.
 */
import { expect, test } from "vitest";
import type { NavItem } from "../src/common/api/shop_index";
import { launchAdvert } from "../sample-server/families/shop_index";
import { Refusal } from "../sample-server/school";
import { logIn, useJourney } from "./app";

const journey = useJourney();

/**
 * A promise that the caller settles from outside. The Promise constructor runs its callback at
 * once, so the empty function has already been replaced by the real one when the object is built.
 */
function deferred() {
  let resolve = () => {};
  const promise = new Promise<void>((done) => (resolve = done));
  return { promise, resolve };
}

test("a newcomer sees the advert, signs in and stays signed in across a reload", async () => {
  // The next line looks for a button that still says 3s, and a running countdown could change that
  // label before the click.
  const page = await journey.open(undefined, { stopClock: true });
  await page.getByRole("button", { name: "跳过 3s" }).click();
  await page.clock.resume();

  await page.getByText("欢迎来到启明网校").waitFor();
  await page.getByLabel("手机号：").fill("13800138000");
  await page.getByRole("button", { name: "获取验证码" }).click();
  await page.getByText("秒后重试").waitFor();
  await page.getByLabel("验证码：").fill("123456");
  // The first attempt is made without the consent box ticked, so it must end in the reminder and
  // not in a login. The second one, after ticking, goes through.
  await page.getByRole("button", { name: "立即登录" }).click();
  await page.getByText("请阅读《用户协议》《隐私协议》并勾选同意").waitFor();
  await page.getByRole("button", { name: "确定" }).click();
  await page.getByLabel("已阅读并同意").check();
  await page.getByRole("button", { name: "立即登录" }).click();

  await page.waitForURL(/NewHomePage\/NewHomePage/);
  await page.reload();
  await page.waitForURL(/NewHomePage\/NewHomePage/);
  // One request may stem from the page before the reload, so a second is awaited. Polling is
  // needed because the address can match before that request has arrived.
  await expect
    .poll(() => journey.received("/user/personalTalentData").length)
    .toBeGreaterThan(1);
});

/** The advert stays until it is tapped, however busy the machine is. */
async function tapAdvert(path: string, page_param: number) {
  // This changes the school's own data, so it must come before the page is opened and asks for the
  // advert. Of the two numbers, page_param is the one that counts for a product: with 302 here the
  // product page asks for id 302, not for 6.
  launchAdvert(journey.app.server.school).item = {
    id: 7,
    img: "/pictures/launch/advert.png",
    page_param,
    pageInfo: { path_url: `/pages/${path}`, default_param: 6 },
  };
  const page = await journey.open(undefined, {
    signedIn: true,
    stopClock: true,
  });
  await page.getByRole("button", { name: "查看活动" }).click();
  // Time runs again only after the tap, so no timer of the advert can get ahead of it.
  await page.clock.resume();
  return page;
}

// The columns are the advert's path, its page_param and a text of the page that should open. The
// text shows that the page has really been drawn, as the address alone would not.
test.each([
  ["shopPackage/courseListPage/courseListPage", 3, "初级会计名师直播大课"],
  ["mainPackage/MemberCenterPage/MemberCenterPage", 0, "138****8000"],
])("a tap on the advert is reported, and opens %s", async (path, id, shown) => {
  const page = await tapAdvert(path, id);
  await page.waitForURL(new RegExp(path));
  await page.getByText(shown).first().waitFor();
  // Comparing the whole list also rules out a second report of the same tap. The 7 is the advert's
  // id from tapAdvert.
  expect(journey.bodies("/index/openScreen")).toEqual([
    { m_id: 61, screen_id: 7 },
  ]);
});

test("the advert's question bank takes the place of the student's last one", async () => {
  // The 503 travels as page_param and must end up as the selected tab 护士执业资格.
  const page = await tapAdvert(
    "mainPackage/StudyCenterPage/StudyCenterPage",
    503,
  );
  await page
    .getByRole("tab", { name: "护士执业资格", selected: true })
    .waitFor();
});

test("the advert's product opens even if the report fails, and the way back leads home", async () => {
  // The report is sent on the tap, so the refusal has to be in place before tapAdvert opens the
  // page.
  journey.app.server.interfere.set("/index/openScreen", () => {
    throw new Refusal("系统繁忙");
  });
  const page = await tapAdvert(
    "shopPackage/ShopDetailPage/ShopDetailPage",
    302,
  );
  await page.getByRole("button", { name: "立即抢购" }).waitFor();
  // Without a request the optional chaining yields undefined, and the test fails on the comparison
  // instead of on a TypeError.
  expect(journey.received("/product/detail")[0]?.body.id).toBe(302);
  await page.getByRole("button", { name: "返回", exact: true }).click();
  await page.waitForURL(/NewHomePage/);
  await page.getByRole("navigation", { name: "主导航" }).waitFor();
});

/** On a slow network the school's settings come only after the tap, once they are sent. */
async function tapAdvertEarly() {
  // Requests for the settings wait until resolve is called, and only then is the usual answer
  // worked out. Once released, the promise stays resolved, so later requests pass without waiting.
  // A caller that forgets sendSettings leaves the app without its settings.
  const { promise: opened, resolve } = deferred();
  journey.app.server.interfere.set("/index/setting", (_, answer) =>
    opened.then(answer),
  );
  const page = await tapAdvert(
    "shopPackage/ShopDetailPage/ShopDetailPage",
    302,
  );
  // Makes sure that the tap has already led to the product while the settings are still held back,
  // which is the situation both callers want to test.
  await page.waitForURL(/ShopDetailPage/);
  return { page, sendSettings: resolve };
}

test("the advert's page stays open, however late the school's settings come", async () => {
  const { page, sendSettings } = await tapAdvertEarly();
  sendSettings();
  await page.getByRole("button", { name: "立即抢购" }).waitFor();
  // Lets the requests that the late settings may set off come to an end, so that the count of
  // advert requests below is not taken too early.
  await page.waitForLoadState("networkidle");
  // The launch page below doesn't begin anew, and so won't lead home by itself.
  await page.getByRole("button", { name: "返回", exact: true }).click();
  await page.getByRole("navigation", { name: "主导航" }).waitFor();
  expect(journey.received("/index/advertScreen")).toHaveLength(1);
});

test("back from the advert's page leads home, also before the school's settings have come", async () => {
  const { page, sendSettings } = await tapAdvertEarly();
  // The order is the point here: the student leaves first and the settings arrive afterwards, the
  // reverse of the test above.
  await page.goBack();
  sendSettings();
  await page.getByRole("navigation", { name: "主导航" }).waitFor();
});

test("after a login on the advert's page the way back leads home, not through the advert", async () => {
  const page = await tapAdvert(
    "shopPackage/ShopDetailPage/ShopDetailPage",
    302,
  );
  const buy = page.getByRole("button", { name: "立即抢购" });
  await buy.waitFor();
  // A new hash changes the route without loading the document again, so the running app and the
  // history beneath the login page are kept.
  await page.evaluate(() => {
    location.hash = "#/pages/userPackage/LoginPage/H5LoginPage";
  });
  await logIn(page);
  // A locator searches the page afresh on each use, so this finds the button that is shown after
  // the login.
  await buy.waitFor();
  await page.getByRole("button", { name: "返回", exact: true }).click();
  await page.getByRole("navigation", { name: "主导航" }).waitFor();
  expect(journey.received("/index/advertScreen")).toHaveLength(1);
});

/**
 * Has to stand above the table, since test.each reads its rows while the file is being loaded.
 */
const home = /NewHomePage\/NewHomePage/;

// An unknown path and an empty pageInfo both have to end on the home page. In the third row
// default_param 11 must turn up in the address as product_type=11.
test.each([
  ["a page that the app doesn't have", { path_url: "/pages/new/new" }, home],
  ["nothing", [], home],
  [
    "clock-in camps",
    {
      path_url: "/pages/otherPackage/examListPage/examListPage",
      default_param: 11,
    },
    /examListPage.*product_type=11/,
  ],
])("an advert for %s lets the student in", async (_what, pageInfo, url) => {
  // Keeps the school's usual advert and swaps its target only. An empty list stands for an advert
  // without one.
  journey.app.server.interfere.set("/index/advertScreen", () => ({
    ...launchAdvert(journey.app.server.school).item,
    pageInfo,
  }));
  const page = await journey.open(undefined, {
    signedIn: true,
    stopClock: true,
  });
  // The clock is not resumed in this test, so the home page can't be reached just because the
  // advert's countdown has run out.
  await page.getByRole("button", { name: "查看活动" }).click();
  await page.waitForURL(url);
});

test("a start asks the server for nothing twice", async () => {
  const page = await journey.open(undefined, { signedIn: true });
  await page.getByRole("button", { name: /跳过/ }).click();
  await page.waitForURL(/NewHomePage\/NewHomePage/);
  await page.getByRole("navigation", { name: "主导航" }).waitFor();
  await page.waitForLoadState("networkidle");
  const paths = journey.app.server.school.received.map(({ path }) => path);
  // Guards the next check, which an empty list would pass as well.
  expect(paths).toContain("/index/navList");
  // A Set keeps the first of equal paths in their order, so a, b, a would become a, b and no
  // longer match.
  expect(paths).toEqual([...new Set(paths)]);
});

const myTab = "/pages/mainPackage/MemberCenterPage/MemberCenterPage";
/**
 * Asked for during a start. The tests below hold these answers back or lose them, one path at a
 * time or together.
 */
const startAnswers = ["/index/navList", "/user/personalTalentData"];

test("neither does a start by a link, however slow the answers are", async () => {
  const { promise: shown, resolve } = deferred();
  // Both paths wait for the same promise, so a single resolve lets both answers go.
  for (const path of startAnswers) {
    journey.app.server.interfere.set(path, (_, answer) => shown.then(answer));
  }
  const page = await journey.open(myTab, { signedIn: true });
  await page.getByText("常用功能").waitFor();
  resolve();
  await page.getByRole("navigation", { name: "主导航" }).waitFor();
  await page.getByText("138****8000").waitFor();
  // Moving on to another page gives the app an occasion to ask again, which the counts below would
  // reveal.
  await page.getByRole("button", { name: "订单", exact: true }).click();
  await page.getByText("暂无数据").waitFor();
  for (const path of startAnswers) {
    expect(journey.received(path)).toHaveLength(1);
  }
});

const lostAnswers = [...startAnswers, "/index/checkVersion"];

test.each(lostAnswers)("a start gets over a lost %s", async (path) => {
  const page = await journey.open(myTab, {
    signedIn: true,
    prepare: async (page) => {
      // The browser drops the first two requests, and the third goes through to the server. A
      // single lost request would not show whether the app keeps trying.
      await page.route(`**/api${path}`, (route) => route.abort(), { times: 2 });
    },
  });
  // As the page is first shown, and when it is shown the next time.
  await page.getByRole("button", { name: "订单", exact: true }).click();
  await page.getByText("暂无数据").waitFor();
  await page.goBack();
  await page.getByRole("navigation", { name: "主导航" }).waitFor();
  await page.getByText("138****8000").waitFor();
});

test("an iPhone that has not heard whether it may pay asks again with the next page", async () => {
  const path = "/index/display";
  const page = await journey.open(myTab, {
    signedIn: true,
    ios: true,
    prepare: async (page) => {
      await page.route(`**/api${path}`, (route) => route.abort(), { times: 1 });
    },
  });
  await page.getByRole("button", { name: "订单", exact: true }).click();
  // The aborted request never got to the server, so the one counted here is the repeated one.
  await expect.poll(() => journey.received(path)).toHaveLength(1);
});

test("a start that can't reach the school is tried again, and closes nothing", async () => {
  const page = await journey.open(undefined, {
    signedIn: true,
    prepare: async (page) => {
      const setting = "**/api/index/setting";
      // Lost once only, so that the press on 重试 meets a working server.
      await page.route(setting, (route) => route.abort(), { times: 1 });
    },
  });
  await page.getByText("网络连接失败，请检查网络后重试").waitFor();
  await page.getByRole("button", { name: "重试" }).click();
  await page.waitForURL(/NewHomePage\/NewHomePage/);
  await page.getByRole("navigation", { name: "主导航" }).waitFor();
});

test.each([
  [undefined, "欢迎来到启明网校"],
  ["/pages/userPackage/MyOrderListPage/MyOrderListPage", "去登录"],
])(
  "a start with a login that has expired leads to the next: %s",
  async (route, shown) => {
    const { interfere } = journey.app.server;
    // The handler removes itself before it refuses, so just the first request for the settings
    // gets code 430 and the next start is answered as usual.
    interfere.set("/index/setting", () => {
      interfere.clear();
      throw new Refusal("", 430);
    });
    const page = await journey.open(route, { signedIn: true });
    // Waits for whichever comes first, the expected page or a failure with a retry button. The
    // short wait that follows then fails soon if it was the button. Taking the first match avoids
    // an error when both are there.
    await page
      .getByText(shown)
      .or(page.getByRole("button", { name: "重试" }))
      .first()
      .waitFor();
    await page.getByText(shown).first().waitFor({ timeout: 5000 });
  },
);

test("a tab bar that the school has changed is there after a reload", async () => {
  const page = await journey.open(myTab, { signedIn: true });
  const bar = page.getByRole("navigation", { name: "主导航" });
  await bar.getByText("我的").waitFor();
  // Set after the first start, so the app has already shown the old names. The usual list is kept
  // and each name gets a prefix: 我的 becomes 新我的.
  journey.app.server.interfere.set("/index/navList", (_, answer) =>
    (answer() as NavItem[]).map((item) => ({
      ...item,
      name: `新${item.name}`,
    })),
  );
  await page.reload();
  // The full new name is needed, because a search for 我的 would also match the old bar.
  await bar.getByText("新我的").waitFor();
});

test("after a failed start the way home makes up for it", async () => {
  const { interfere } = journey.app.server;
  interfere.set("/index/setting", () => {
    throw new Refusal("系统维护中");
  });
  const page = await journey.open(
    "/pages/userPackage/LoginPage/collegeLoginPage",
  );
  await page.getByText("系统维护中").waitFor();
  await page.getByRole("button", { name: "确定" }).click();
  await page.getByText("您的店铺未开通服务，请开通服务后使用。").waitFor();
  // The refusal has held for every request up to here. It must be gone before the way back is
  // taken, which has to fetch the settings again.
  interfere.clear();
  await page.getByRole("button", { name: "返回" }).click();
  await page.getByText("欢迎来到启明网校").waitFor();
});

test("a login that another device has ended starts the app anew", async () => {
  journey.app.server.interfere.set("/user/personalTalentData", () => {
    throw new Refusal("", 431);
  });
  const page = await journey.open("/pages/userPackage/LoginPage/forgetPwd", {
    signedIn: true,
  });
  // The link led to a page for a forgotten password. An advert to skip shows that the app has gone
  // back to its launch, and the welcome after it that the student must log in.
  await page.getByRole("button", { name: /跳过/ }).click();
  await page.getByText("欢迎来到启明网校").waitFor();
});
