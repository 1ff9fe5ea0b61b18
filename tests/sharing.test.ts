/*
 * Follows a product from the person who shares it to the friend who opens the link, and checks
 * that the sharer's id lasts through logins, lost requests and a new password. `sharedLink`
 * supplies the link, and `sharerOn` reads what the friend's browser has stored. The later tests
 * cover the ways of sharing: the app's own sheet, the phone's share function and the poster with
 * its preview.
 */
import type { Page } from "playwright-core";
import { expect, it } from "vitest";
import { storeSettings } from "../sample-server/families/shop_index";
import { Refusal, sampleLogin } from "../sample-server/school";
import { drawFinger, logIn, sharedLink, useJourney } from "./app";

const journey = useJourney();
const course = "/pages/shopPackage/ShopDetailPage/ShopDetailPage?id=302";

/** Every order takes its `share_id` from here. */
const sharerOn = (page: Page) =>
  page.evaluate(() => localStorage.getItem("quorvel.share_id"));

it("remembers who has shared a product, for the friend's orders", async () => {
  const page = await journey.open(course, { signedIn: true });
  const link = await sharedLink(page);
  // The back key closes the sheet alone; the address must still be that of the product.
  await page.goBack();
  const sheet = page.getByRole("dialog", { name: "分享" });
  await sheet.waitFor({ state: "detached" });
  expect(page.url()).toContain("id=302");

  const friend = await journey.open();
  // Addresses that differ only after the `#` do not load the document again. The detour makes the
  // app start afresh, as it does for a link from outside.
  await friend.goto("about:blank");
  await friend.goto(link);
  await friend.getByText("初级会计职称考前冲刺班").first().waitFor();
  expect(await sharerOn(friend)).toBe("1001");

  // A link by somebody who was signed out takes nothing away.
  await friend.goto("about:blank");
  // The 0 must not overwrite the 1001 stored before.
  await friend.goto(link.replace("shareId=1001", "shareId=0"));
  await friend.getByText("初级会计职称考前冲刺班").first().waitFor();
  expect(await sharerOn(friend)).toBe("1001");
});

it("names the sharer although the profile was lost at the start", async () => {
  const profile = "**/api/user/personalTalentData";
  const page = await journey.open(course, {
    signedIn: true,
    // Blocked before the app starts, so it runs without a profile until the route is taken away.
    prepare: async (page) => {
      await page.route(profile, (route) => route.abort());
    },
  });
  await page.getByRole("button", { name: "分享本页" }).click();
  const failure = page.getByText("分享失败，请稍后重试");
  await failure.waitFor();
  await failure.waitFor({ state: "hidden" });
  await page.unroute(profile);
  // The id can only be right if the app asks for the profile again when sharing.
  expect(await sharedLink(page)).toContain("shareId=1001");
});

it("leads a friend who has signed in back to the product, and from there to the list", async () => {
  const friend = await journey.open(
    "/pages/shopPackage/courseListPage/courseListPage",
  );
  await friend.getByText("初级会计职称考前冲刺班").first().click();
  await friend.getByRole("button", { name: "立即抢购" }).click();
  await friend.getByText("密码登录").click();
  await friend.getByLabel("手机号：").fill(sampleLogin.mobile);
  await friend.getByLabel("密码：").fill(sampleLogin.password);
  await friend.getByRole("checkbox").check();
  await friend.getByRole("button", { name: "立即登录" }).click();
  // The address alone may still be that of the page below the login.
  await friend.getByRole("button", { name: "立即抢购" }).waitFor();
  expect(friend.url()).toMatch(/ShopDetailPage.*id=302/);
  // The login leaves nothing in the history: one step back from the product is the list, and the
  // next is home.
  await friend.goBack();
  await friend.waitForURL(/courseListPage/);
  await friend.getByText("初级会计职称考前冲刺班").first().waitFor();
  await friend.goBack();
  await friend.waitForURL(/NewHomePage/);
  // The home page was built under the product, without room for its banners.
  const banners = friend.locator(".van-swipe__track").first();
  // A track laid out without room has the width `0px` or none, and neither matches; something like
  // `375px` does. Polled, because the width may be set a moment after the page is shown.
  await expect
    .poll(() => banners.evaluate((track) => track.style.width))
    .toMatch(/^[1-9]/);
});

it.each([
  // Before the page is built, and while it loads.
  { endedBy: "/index/setting", mobile: sampleLogin.mobile },
  { endedBy: "/product/detail", mobile: "13900139000" },
])(
  "brings a friend whose login had ended elsewhere to the product after the next one ($endedBy)",
  async ({ endedBy, mobile }) => {
    const { interfere } = journey.app.server;
    interfere.set(endedBy, () => {
      // Cleared before the refusal is thrown, so that only one request is refused and the login
      // that follows gets ordinary answers.
      interfere.clear();
      throw new Refusal("", 431);
    });
    const friend = await journey.open(`${course}&shareId=1002`, {
      signedIn: true,
    });
    await friend.getByLabel("验证码").waitFor();
    // Also where the login leads home, as from a tab.
    expect(await sharerOn(friend)).toBe("1002");
    await logIn(friend, mobile);
    await friend.getByRole("button", { name: "立即抢购" }).waitFor();
    // The link opened the product directly, so back leads home and not to the login.
    await friend.goBack();
    await friend.waitForURL(/NewHomePage/);
  },
);

it("keeps the friend's credit while a guest sets a new password", async () => {
  const friend = await journey.open(`${course}&shareId=1002`);
  // The product has to be up before leaving, as the test needs the sharer's id to be stored by
  // then.
  await friend.getByRole("button", { name: "立即抢购" }).waitFor();
  await friend.goto("about:blank");
  await friend.goto(
    `${journey.app.url}#/pages/userPackage/LoginPage/forgetPwd`,
  );
  await friend.getByLabel("手机号：").fill(sampleLogin.mobile);
  await friend.getByLabel("验证码：").fill("123456");
  await friend.getByLabel("新密码：").fill("quorvel456");
  await friend.getByLabel("确认密码：").fill("quorvel456");
  await friend.getByRole("button", { name: "确认提交" }).click();
  await friend.getByRole("button", { name: "立即登录" }).waitFor();
  expect(await sharerOn(friend)).toBe("1002");
});

it("says when the share sheet could not be fetched, and opens it on the very next tap", async () => {
  const page = await journey.open(course);
  const script = "**/assets/ShareSheet*.js";
  await page.route(script, (route) => route.abort());
  const share = page.getByRole("button", { name: "分享本页" });
  await share.waitFor();
  // The toast stays.
  await page.clock.install({ time: Date.now() });
  // A paused clock runs no timers, so the toast cannot time out and the second tap comes while it
  // still shows. The time lies a second ahead because the clock can only be moved forward.
  await page.clock.pauseAt(Date.now() + 1000);
  // Without the phone's own share function the app has to use its sheet, whose script is blocked
  // here.
  await page.evaluate(() =>
    Object.defineProperty(navigator, "share", { value: undefined }),
  );
  await share.click();
  await page.getByText("分享失败，请稍后重试").waitFor();
  // The failed fetch must not be remembered: the next tap has to ask for the script again.
  await page.unroute(script);
  await share.click();
  await page.getByRole("dialog", { name: "分享" }).waitFor();
});

it("hands title and link to the phone, and offers neither in college mode", async () => {
  const page = await journey.open(course);
  await page.evaluate(() => {
    // Writes what it was handed into the document's title, where the test can read it from outside
    // the page.
    const share = async (data: ShareData) => {
      document.title = `${data.title} ${data.url}`;
    };
    Object.defineProperty(navigator, "share", { value: share });
  });
  await page.getByRole("button", { name: "分享本页" }).click();
  // Nobody is signed in, so the link carries `shareId=0`.
  await expect
    .poll(() => page.title())
    .toMatch(/^初级会计职称考前冲刺班 http.*shareId=0&id=302$/);

  // Set before the second page is opened, which then starts with this setting.
  storeSettings(journey.app.server.school).know_store_auth_open = 3;
  const college = await journey.open(course);
  // `count()` does not wait, so the product has to be shown first; on an empty page 0 would mean
  // nothing.
  await college.getByText("初级会计职称考前冲刺班").first().waitFor();
  expect(await college.getByRole("button", { name: "分享本页" }).count()).toBe(
    0,
  );
});

it("draws a poster that can be saved, and the back key closes it alone", async () => {
  const page = await journey.open(course.replace("302", "304"), {
    signedIn: true,
  });
  await page.getByRole("button", { name: "分享", exact: true }).click();
  await page.getByRole("button", { name: "生成海报" }).click();
  const preview = page.getByRole("dialog", { name: "图片预览" });
  // Listens before the tap, or the download could begin unnoticed.
  const saved = page.waitForEvent("download");
  await preview.getByRole("button", { name: "保存图片" }).click();
  expect((await saved).suggestedFilename()).toMatch(/^图片-\d+\.svg$/);
  await page.goBack();
  await preview.waitFor({ state: "detached" });
  expect(page.url()).toContain("id=304");
});

it("lets a finger move an enlarged picture up and down", async () => {
  const page = await journey.open(course.replace("302", "304"), {
    signedIn: true,
  });
  await page.getByRole("button", { name: "分享", exact: true }).click();
  await page.getByRole("button", { name: "生成海报" }).click();
  await page.getByRole("dialog", { name: "图片预览" }).waitFor();
  // The scale of the page is set through the browser's debugging protocol, which Playwright offers
  // for Chromium only.
  const phone = await page.context().newCDPSession(page);
  await phone.send("Emulation.setPageScaleFactor", { pageScaleFactor: 3 });
  // The finger goes up from 400 to 200, which moves the visible part down the page. `drawFinger`
  // leaves the finger on the glass and returns the function that lifts it.
  const lift = await drawFinger(page, { x: 200, y: 400 }, { x: 200, y: 200 });
  await lift();
  // `offsetTop` stays near 0 if the preview swallows the movement.
  await expect
    .poll(() => page.evaluate(() => window.visualViewport?.offsetTop))
    .toBeGreaterThan(20);
});
