/*
 * Runs the app's pages in a browser against a sample server, with a pretended phone whose services
 * each test defines. Calls go from the page to these functions, whose answers or refusals lead to
 * the dialogs the tests read and close. Many of the functions share a variable or a queue with
 * their test, which thereby decides what the next call meets. The tests also look at what the
 * phone and the server were asked, and poll for it, since the page works on its own time.
 */
import type { Locator, Page } from "playwright-core";
import { expect, test } from "vitest";
import { designStyle } from "../sample-server/families/shop_index";
import { Refusal } from "../sample-server/school";
import { refusal, usePhone, type Native } from "./phone";

const { journey, open } = usePhone();

const button = (page: Page | Locator, name: string | RegExp) =>
  page.getByRole("button", { name, exact: true });
/**
 * Waits until the dialog is gone, so that the next click isn't caught by it and a later dialog
 * with the same text isn't mistaken for it.
 */
async function close(page: Page, text: string): Promise<void> {
  const dialog = page.getByRole("alertdialog").filter({ hasText: text });
  await dialog.getByRole("button", { name: "确定" }).click();
  await dialog.waitFor({ state: "detached" });
}

type Call = (...args: unknown[]) => unknown;

/** A phone on which the school's app has these services, by name and method. */
function withServices(
  services: Record<string, Record<string, Call>>,
  more: Native[string] = {},
): Native {
  // The further functions are spread first, so they can't displace the two below. The app learns
  // the names from one and calls by name through the other.
  return {
    Phone: {
      ...more,
      services: () => ({ names: Object.keys(services) }),
      async callService({ service, method, args }) {
        const call = services[`${service}`]?.[`${method}`];
        // A service or method that the test didn't define is refused with a code of its own,
        // unlike a service that fails.
        if (!call) throw refusal("no such service", "UNAVAILABLE");
        // Awaiting lets a service answer at once or with a promise; what it throws reaches the
        // page as a refusal.
        return { value: await call(...(args as unknown[])) };
      },
    },
  };
}

const wallet = "/pages/userPackage/MyWallet/MyWallet";
/**
 * Tells the sample server that the order has been paid, as the payment's provider would. The
 * answer to the page is a separate matter, which lets a test pay without ever answering.
 */
const settle = (payment: unknown) =>
  journey.call("/sample/settlePayment", { payment });
/**
 * A promise that never settles, for a phone that owes an answer.
 */
const silence = () => new Promise(() => undefined);

/**
 * For a later purchase on the same page, which has no 确定 between its two steps, unlike the first.
 */
async function recharge(page: Page) {
  await button(page, "立即储值").click();
  await button(page, "立即支付").click();
}

/**
 * Without pay the app has no such service at all. With leaves the call never answers, and the page
 * has to find out by itself after the student returns. The text in says is that of the first
 * dialog.
 */
const payments: { why: string; pay?: Call; leaves?: true; says: string }[] = [
  { why: "paid", pay: settle, says: "储值成功" },
  {
    why: "turned away",
    pay() {
      throw refusal("cancelled", "CANCELLED");
    },
    says: "支付失败",
  },
  {
    why: "failed",
    pay() {
      throw refusal("no network");
    },
    says: "支付失败",
  },
  {
    why: "failed, and no more is known",
    pay() {
      throw refusal("支付失败");
    },
    says: "支付失败",
  },
  {
    why: "not possible on this phone",
    pay() {
      throw refusal("请先安装支付宝");
    },
    says: "请先安装支付宝",
  },
  {
    why: "still under way",
    pay() {
      throw refusal("pending", "UNSURE");
    },
    says: "支付结果待确认",
  },
  {
    why: "paid, with no way back but the list of apps",
    async pay(order) {
      await settle(order);
      await silence();
    },
    leaves: true,
    says: "储值成功",
  },
  { why: "left open", pay: silence, leaves: true, says: "支付结果待确认" },
  { why: "not possible with this app", says: "当前应用不支持支付宝" },
];
// The first call meets the case's own pay and later ones meet settle, as tries is 0 just once. So
// each case that has the service ends with a purchase that works, which shows that the first left
// nothing blocked.
test.each(payments)(
  "a payment that was $why: $says",
  async ({ pay, leaves, says }) => {
    let tries = 0;
    const { page, asked, leaveAndReturn } = await open(wallet, {
      signedIn: true,
      native: withServices(
        pay
          ? { alipay: { pay: (order) => (tries++ ? settle : pay)(order) } }
          : {},
      ),
    });
    await page.getByText("128.5").waitFor();
    await button(page, "立即储值").click();
    await button(page, "确定").click();
    // Installed after the page has loaded and before the payment starts, so that the waiting which
    // follows can be skipped by moving the clock.
    await page.clock.install();
    await button(page, "立即支付").click();
    if (leaves) {
      // Leaving before the phone has been called would try out something else: a student who went
      // away without paying.
      await expect.poll(() => asked("Phone", "callService").length).toBe(1);
      await leaveAndReturn();
      await page.clock.fastForward(8000);
    }
    await close(page, says);
    // A reason that names the payment's app comes first, and the general failure follows in a
    // second dialog.
    if (/支付宝/.test(says)) await close(page, "支付失败");
    if (!pay) return;
    if (says === "支付结果待确认") {
      // Whoever has paid after all must not pay twice, and nobody else is to wait.
      for (const name of ["支付确认中", "再次查询", "重新购买"])
        await button(page, name).click();
    }
    // The next one isn't held up.
    await recharge(page);
    await close(page, "储值成功");
    // The wallet starts at 128.5 and each purchase adds 50. If the first was paid too, 128.5 + 2 ×
    // 50 = 228.5; otherwise just the second counts, which gives 178.5.
    await page.getByText(says === "储值成功" ? "228.5" : "178.5").waitFor();
  },
);

test("what an iPhone's shop has sold arrives after the app has ended in the middle of it", async () => {
  // Lives outside the page, like a shop's own record of purchases, and so outlasts the page being
  // closed.
  const sold: { id: string; orderNo: unknown; state: string }[] = [];
  const native: Native = {
    PhoneShop: {
      products: ({ ids }) => ({ ids }),
      unfinished: () => ({ purchases: sold }),
      // The sale is recorded but the page never hears of it, which is the state an app leaves
      // behind when it ends at this point.
      async buy({ id, orderNo }) {
        sold.push({ id: `T-${id}`, orderNo, state: "paid" });
        await silence();
      },
      finish: ({ id }) =>
        void sold.splice(
          sold.findIndex((each) => each.id === id),
          1,
        ),
    },
  };
  const options = { signedIn: true, ios: true, native };
  const { page } = await open(wallet, options);
  await page.getByText("128.5").waitFor();
  await button(page, "立即储值").click();
  await button(page, "确定").click();
  await expect.poll(() => sold.length).toBe(1);
  expect(sold[0]?.id).toBe("T-wallet.recharge.50");
  await page.close();

  // The same options carry the same list, so the new page finds the unfinished purchase. It must
  // be credited, 128.5 + 50 = 178.5, and then finished, or it would turn up at each start.
  const again = await open(wallet, options);
  await again.page.getByText("178.5").waitFor();
  await expect.poll(() => sold).toEqual([]);
});

test("a live room is entered by the vendor's own function, and a closed door is told", async () => {
  // Each attempt takes one off. The first reason is replaced by a general text, the second is
  // shown as it is, and the third attempt finds none and succeeds.
  const reasons = ["room closed", "直播间人数已满"];
  const enter = () => {
    const reason = reasons.shift();
    if (reason) throw refusal(reason);
  };
  const { page, asked } = await open("/pages/userPackage/LiveClass/LiveClass", {
    signedIn: true,
    native: withServices({
      "BJY-LiveUI-Module": { startLiveTripleTemplateWithSign: enter },
    }),
  });
  await button(page, "进入教室").click();
  await close(page, "暂时无法进入直播间");
  await button(page, "进入教室").click();
  await close(page, "直播间人数已满");
  await button(page, "进入教室").click();
  await expect.poll(() => asked("Phone", "callService").length).toBe(3);
  // The call must carry the very values that were sent for signing. The signature itself is just
  // required not to be empty.
  const signed = journey.received("/live/getSign").at(-1);
  const { room_id, user_name, user_number, user_avatar } = signed?.body ?? {};
  expect(asked("Phone", "callService")[2]).toEqual({
    service: "BJY-LiveUI-Module",
    method: "startLiveTripleTemplateWithSign",
    args: [
      room_id,
      expect.stringMatching(/./),
      {
        name: user_name,
        number: user_number,
        type: 0,
        avatar: user_avatar,
        groupId: 0,
      },
    ],
  });
});

test("who turns away from the chat app's login hears of no failure, and can try again", async () => {
  // One answer for each click on the login: turned away, failed, and at last a code, which has to
  // reach the server.
  const answers: Call[] = [
    () => {
      throw refusal("denied", "CANCELLED");
    },
    () => {
      throw refusal("not installed");
    },
    () => "one-time-code",
  ];
  const { page, asked } = await open(
    "/pages/userPackage/LoginPage/H5LoginPage",
    { native: withServices({ weixin: { login: () => answers.shift()?.() } }) },
  );
  const login = button(page, "微信登录");
  await page.getByRole("checkbox").check();
  await login.click();
  await expect.poll(() => asked("Phone", "callService").length).toBe(1);
  // An enabled button shows that the attempt is over. Counted earlier, the absence of a dialog
  // would prove nothing.
  await button(page, "立即登录").and(page.locator(":enabled")).waitFor();
  expect(await page.getByRole("alertdialog").count()).toBe(0);
  await login.click();
  await close(page, "登录失败，请重试或者换用手机号登录");
  await login.click();
  await page.waitForURL((url) => !url.hash.includes("LoginPage"));
  expect(journey.received("/login/wechatLogin").at(-1)?.body).toMatchObject({
    code: "one-time-code",
  });
});

test("who can't share by the chat app hears why", async () => {
  const { page } = await open(
    "/pages/shopPackage/ShopDetailPage/ShopDetailPage?id=101",
    {
      signedIn: true,
      native: withServices({
        weixin: {
          share() {
            throw refusal("请先安装微信");
          },
        },
      }),
    },
  );
  await button(page, "分享本页").click();
  await button(page, "分享给微信好友").click();
  await close(page, "请先安装微信");
});

test("an advert lies in its place on the page, out of the way of everything else, until it is closed", async () => {
  designStyle(journey.app.server.school).cate_style = 0;
  // Replaced as soon as the app asks when the advert closes; calling it then answers that
  // question.
  let closeAdvert = (_answer?: unknown) => {};
  const { page, asked } = await open(
    "/pages/mainPackage/ShopCenterPage/ShopCenterPage",
    {
      signedIn: true,
      native: withServices(
        { adverts: {} },
        {
          loadAdvert: () => ({ id: "a1", height: 120 }),
          placeOverlay: () => undefined,
          whenAdvertCloses: () =>
            new Promise((resolve) => (closeAdvert = resolve)),
          removeOverlay: () => undefined,
        },
      ),
    },
  );
  // Where the app last wanted the advert. It is undefined once the app has asked for no place,
  // which is how the advert gets out of the way.
  const place = () =>
    asked("Phone", "placeOverlay").at(-1)?.place as
      { x: number; y: number; height: number } | undefined;
  await expect.poll(place).toMatchObject({ height: 120 });
  expect(asked("Phone", "loadAdvert")).toEqual([
    { unitId: "product-top-1", width: expect.any(Number) },
  ]);
  await page.locator(".product-card").first().waitFor();
  const { y } = place()!;
  await page.locator(".scroller").evaluate((list) => list.scrollBy(0, 5));
  // The advert isn't part of the page, so the app has to move it along: scrolled by 5, it must lie
  // 5 higher.
  await expect.poll(() => place()?.y).toBe(y - 5);

  await button(page, "选择分类").click();
  await expect.poll(place).toBeUndefined();
  await button(page, "关闭").click();
  await expect.poll(() => place()?.y).toBe(y - 5);
  // Another page hides the advert just as a dialog does, and going back must restore it at the
  // scrolled place, not the first one.
  await page.locator(".product-card").first().click();
  await expect.poll(place).toBeUndefined();
  await page.goBack();
  await expect.poll(() => place()?.y).toBe(y - 5);

  const top = async () =>
    (await page.locator(".product-card").first().boundingBox())?.y ?? 0;
  const before = await top();
  closeAdvert();
  // The gap closes with the advert: the first product moves up by its height of 120.
  await expect.poll(top).toBe(before - 120);
  expect(asked("Phone", "removeOverlay")).toEqual([{ id: "a1" }]);
});

test("a rewarded advert that fails says so, and counts only when it was watched to its end", async () => {
  await journey.call("/user/userSetting", {
    set_type: "set",
    setting: { practicemode: 2, practicetype: 1, practiceNum: 10 },
  });
  // One for each time the advert is shown: undefined fails, false was closed early, true was
  // watched to its end.
  const ends = [undefined, false, true];
  const { page, asked } = await open(
    "/pages/examPackage/examCenterPage/chapterPracticePage?id=5020101&product_id=502",
    {
      signedIn: true,
      native: withServices({
        adverts: {
          watch() {
            const isEnded = ends.shift();
            if (isEnded === undefined) throw refusal("no fill");
            return { isEnded };
          },
        },
      }),
    },
  );
  await page.getByRole("radio", { name: "A" }).click();
  const watch = page.getByText("看视频");
  await watch.click();
  await close(page, "操作失败，请稍后重试");
  await watch.click();
  // Makes sure that the advert closed early has had its turn before the next click.
  await expect.poll(() => ends).toEqual([true]);
  const { interfere } = journey.app.server;
  // Fails a single request, since it removes itself first. The advert has then been watched but
  // the reward is still owed.
  interfere.set("/question/addPowerByAd", () => {
    interfere.clear();
    throw new Refusal("系统繁忙");
  });
  await watch.click();
  await close(page, "系统繁忙");
  // Whoever has seen it needn't see another.
  await watch.click();
  await close(page, "恭喜获得题目解析权益15分钟");
  // Four clicks but three calls: the last click repeats just the request to the server.
  expect(asked("Phone", "callService")).toHaveLength(3);
  expect(asked("Phone", "callService")[0]).toMatchObject({
    args: ["rewarded-video-1"],
  });
});

test("the camera is explained until the phone has asked for it", async () => {
  // Read afresh at each question, so a change takes effect while the page stays open.
  let state = "undetermined";
  const { page, asked } = await open(
    "/pages/userPackage/trainCampCenterPage/traindoHomeworkPage?id=90105",
    { signedIn: true, native: { Phone: { permission: () => ({ state }) } } },
  );
  const explanation = page.getByText("我们将获取您手机的存储和相机权限");
  await button(page, "传图片").click();
  await explanation.waitFor();
  await button(page, "取消").click();
  await explanation.waitFor({ state: "detached" });
  // Whoever has refused it can still choose a picture of the album.
  state = "denied";
  await button(page, "传图片").click();
  // The second question must have been asked before the dialogs are counted, or the count could
  // come too early.
  await expect.poll(() => asked("Phone", "permission")).toHaveLength(2);
  expect(await page.getByRole("alertdialog").count()).toBe(0);
});

test("an installed iPhone app, which would ask at each start, never asks where the phone is", async () => {
  const { page } = await open("/pages/mainPackage/NewHomePage/CourseHomePage", {
    ios: true,
    native: { Phone: { permission: () => ({ state: "undetermined" }) } },
    prepare: async (page) => {
      // Runs before the page's own scripts, so even a question asked at the start would meet the
      // error.
      await page.addInitScript(() => {
        navigator.geolocation.getCurrentPosition = () => {
          throw new Error("asked");
        };
      });
    },
  });
  await page.getByRole("button", { name: "西湖文三校区" }).first().click();
  await page.getByRole("dialog").getByText("拱墅运河校区").waitFor();
  expect(await button(page, "去开启").count()).toBe(0);
});

test("what was refused can be allowed in the phone's settings", async () => {
  const allowed = { camera: false, microphone: false, location: false };
  const native: Native = {
    Phone: {
      // The cast merely satisfies the types: the name may be that of the microphone or the
      // location too.
      permission: ({ name }) => ({
        state: allowed[name as "camera"] ? "authorized" : "denied",
      }),
    },
  };
  const { page, asked, leaveAndReturn } = await open(
    "/pages/mainPackage/NewHomePage/CourseHomePage",
    { signedIn: true, native },
  );
  // The browser itself allows the location, so that nothing but the phone's answer holds the app
  // back.
  await page.context().grantPermissions(["geolocation"]);
  await page.context().setGeolocation({ longitude: 120.2, latitude: 30.3 });
  const visits = () => asked("Phone", "openSettings").length;
  await page.getByRole("button", { name: "西湖文三校区" }).first().click();
  await button(page, "去开启").click();
  await expect.poll(visits).toBe(1);
  // Changed before the return, because coming back is what makes the app look again. The
  // coordinates must then reach the search for shops.
  allowed.location = true;
  await leaveAndReturn();
  await button(page, "去开启").waitFor({ state: "detached" });
  await expect
    .poll(() => journey.bodies("/scheduleIndex/shopList").at(-1))
    .toMatchObject({ longitude: 120.2, latitude: 30.3 });
  expect(await page.getByRole("alertdialog").count()).toBe(0);
  await button(page, "关闭").click();

  await button(page, "扫一扫").click();
  await button(page, "去设置").click();
  await expect.poll(visits).toBe(2);
  await button(page, "扫一扫").click();
  await button(page, "从相册选择").click();
  const scanner = page.getByRole("dialog", { name: "扫一扫" });
  await scanner.getByText("从相册选择").waitFor();
  await button(scanner, "返回").click();

  // Fails the way a browser does when the microphone is refused. Changing just the hash keeps the
  // document, and with it the replaced function.
  await page.evaluate(() => {
    navigator.mediaDevices.getUserMedia = async () => {
      throw new DOMException("no", "NotAllowedError");
    };
    location.hash =
      "#/pages/otherPackage/qaCenterPage/myAskDetailPage?id=1&ask_from=tome";
  });
  await button(page, "回答问题").click();
  await page.getByRole("tab", { name: "语音回答" }).click();
  await button(page, "长按录音").click();
  await page.getByText("没有麦克风权限，请在手机设置中").waitFor();
  await button(page, "去设置").click();
  await expect.poll(visits).toBe(3);
});
