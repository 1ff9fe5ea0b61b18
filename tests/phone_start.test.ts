/*
 * Follows the app through its start and its settings page on a pretended phone, mostly Android and
 * once an iPhone. Some tests change the browser before the app's scripts run, others leave the
 * phone's answers out or alter the server's. What counts is what the student sees, what the
 * phone's storage holds and what was asked of phone and server.
 */
import { expect, test } from "vitest";
import { usePhone } from "./phone";

const { journey, open } = usePhone();

test("the phone's own storage keeps the student signed in", async () => {
  const { page, stored, asked } = await open(
    "/pages/userPackage/SettingPage/SettingPage",
    { signedIn: true },
  );
  await page.getByText("检查更新（当前版本2.3.1）").waitFor();
  expect(journey.received("/user/bindPushClientid").at(-1)?.body).toMatchObject(
    { deviceModel: "Redmi 9A", deviceBrand: "Xiaomi", appVersion: "2.3.1" },
  );
  // The browser's storage must stay empty, as the token belongs in the phone's.
  expect(await page.evaluate(() => localStorage.length)).toBe(0);
  await page.getByRole("button", { name: "退出登录" }).click();
  await page.getByRole("button", { name: "确定" }).click();
  await expect.poll(() => stored.has("token")).toBe(false);
  // Signing out asks for the storage to be cleared, yet the chosen shop must still be there once
  // the token is gone.
  expect(stored.get("store_id")).toBe("61");
  expect(asked("Preferences", "clear")).toHaveLength(1);
  // The next student must not find this one's chat with the customer service.
  await expect.poll(() => asked("Phone", "forgetWebPages")).toHaveLength(1);
});

test("the app starts although the phone owes it answers", async () => {
  const silence = () => new Promise(() => undefined);
  const { page } = await open("/pages/userPackage/SettingPage/SettingPage", {
    signedIn: true,
    stopClock: true,
    native: {
      Phone: { services: silence },
      Network: { getStatus: silence },
    },
  });
  const logout = page.getByRole("button", { name: "退出登录" });
  await expect
    .poll(async () => {
      // The clock stands still, so waiting in real time would get nowhere. Each round moves it by
      // 8 seconds until the app gives up on the silent phone and shows the page.
      await page.clock.runFor(8000);
      return logout.count();
    })
    .toBe(1);
});

test("a web view that is too old is told so, by the number of its engine", async () => {
  const { page } = await open(undefined, {
    prepare: async (page) => {
      await page.addInitScript(() => {
        const userAgent = navigator.userAgent.replace(
          /Chrome\/\d+/,
          "Chrome/99",
        );
        // Defined on the object itself, this hides the browser's own value, which can't simply be
        // assigned.
        Object.defineProperty(navigator, "userAgent", { value: userAgent });
      });
    },
  });
  await page.getByText("请先更新系统组件").waitFor();
  // The check has to come before the first request to the server.
  expect(journey.app.server.school.received).toEqual([]);
});

test("the installed app is offered a newer one, and insists only if it can be had", async () => {
  const { page } = await open("/pages/userPackage/SettingPage/SettingPage");
  const check = page.getByRole("button", { name: "检查更新" });
  const update = page.getByRole("button", { name: "立即更新" });
  const later = page.getByRole("button", { name: "稍后再说" });
  await check.click();
  await page.getByText("已经是最新版本").waitFor();
  await page.getByRole("button", { name: "确定" }).click();

  // Marked as compulsory but without an address, so it must still be possible to put it off. The
  // server hands out this same object, and changing its url below alters the next answer.
  const offer = { id: 5, url: "", desc: "修复了一些问题", force: "1" };
  journey.app.server.interfere.set("/index/checkVersion", () => offer);
  await check.click();
  await later.waitFor();
  await update.click();
  await page.getByText("下载地址无效").waitFor();
  await update.waitFor({ state: "detached" });

  offer.url = "itms-apps://apps.example/cn/app/id1";
  await check.click();
  await page.getByText("修复了一些问题").waitFor();
  expect(await later.count()).toBe(0);
  // Answered here, so that the test needs no outside server.
  await page.context().route(/apps\.example/, (route) => route.fulfill());
  // The wait begins before the click, since the request could otherwise pass unnoticed.
  const [request] = await Promise.all([
    page
      .context()
      .waitForEvent("request", (each) => each.isNavigationRequest()),
    update.click(),
  ]);
  expect(request.url()).toBe("https://apps.example/cn/app/id1");
  // A compulsory update stays on offer even after the student has been sent to the shop.
  expect(await update.count()).toBe(1);
});

test("an iPhone's keyboard has the bar that puts it away", async () => {
  const { asked } = await open(undefined, {
    ios: true,
    native: { Keyboard: { setAccessoryBarVisible: () => undefined } },
  });
  await expect
    .poll(() => asked("Keyboard", "setAccessoryBarVisible"))
    .toEqual([{ isVisible: true }]);
});
