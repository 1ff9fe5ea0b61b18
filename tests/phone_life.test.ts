/*
 * Checks how the app lives on a phone: the back key, links from outside, lost networks, leaving
 * for another app, and being ended by the system and started again. A test opens the app with
 * made-up plugin answers, sends it plugin events with `tell`, and compares what plugins and sample
 * server were asked. Restarts are played by opening a second time with the same `stored` map,
 * which stands for the phone's storage; without a route the app itself has to find the page to
 * show. What was written must come back to its student, but finished work must not.
 */
import type { Page } from "playwright-core";
import { describe, expect, test } from "vitest";
import { Refusal } from "../sample-server/school";
import { logIn } from "./app";
import { refusal, send, usePhone, type Native, type Phone } from "./phone";

const { journey, open } = usePhone();
const settings = "/pages/userPackage/SettingPage/SettingPage";
const product = "/pages/shopPackage/ShopDetailPage/ShopDetailPage?id=302";
const chapter =
  "/pages/examPackage/examCenterPage/chapterPracticePage?id=50101&product_id=501&practice_type=chapter";
const homework =
  "/pages/userPackage/trainCampCenterPage/traindoHomeworkPage?id=90105";
/**
 * A link of the school is this address, a "#" and the route of the page.
 */
const webApp = "https://app.school.example/";

test("the back key closes what is open, leaves pages, and then the app", async () => {
  const { page, tell, asked } = await open(settings, { signedIn: true });
  const back = () => tell("App", "backButton");
  await page.getByRole("button", { name: "退出登录" }).click();
  const question = page.getByRole("alertdialog");
  await question.waitFor();
  // The dialog takes the first press for itself; the settings page must stay beneath it.
  await back();
  await question.waitFor({ state: "detached" });
  await page.getByRole("button", { name: "关于我们" }).click();
  await page.waitForURL(/MyAboutPage/);
  await back();
  await page.waitForURL(`**${settings}`);
  // Checked before the last press, so that the call counted below can only come from the page with
  // nothing behind it.
  expect(asked("App", "minimizeApp")).toHaveLength(0);
  await back();
  await expect.poll(() => asked("App", "minimizeApp")).toHaveLength(1);
  expect(page.url()).toContain(settings);
});

test("whoever confirms it ends the app from the login page", async () => {
  const { page, tell, asked } = await open(
    "/pages/userPackage/LoginPage/H5LoginPage",
  );
  await page.getByLabel("手机号").waitFor();
  // With no page to go back to, the login page asks first; `exitApp` is called only after the
  // confirmation.
  await tell("App", "backButton");
  await page.getByText("是否退出？").waitFor();
  await page.getByRole("button", { name: "确定" }).click();
  await expect.poll(() => asked("App", "exitApp")).toHaveLength(1);
});

test("the school's links open their pages in the app, each once", async () => {
  const url = `${webApp}#${product}`;
  // No route is given: the launch link alone decides which page comes first.
  const { page, tell, asked } = await open(undefined, {
    signedIn: true,
    native: { App: { getLaunchUrl: () => ({ url }) } },
  });
  await page.getByText("立即抢购").waitFor();
  const follow = (url: string) => tell("App", "appUrlOpen", { url });
  // iPhones tell of the first one twice.
  await follow(url);
  // The same route under a foreign host, which must not be followed.
  await follow(`https://other.example/#${settings}`);
  await follow(`${webApp}#${settings}`);
  await page.getByRole("button", { name: "退出登录" }).waitFor();
  await follow(`${webApp}#/pages/none`);
  await page.getByText("页面不存在").waitFor();
  // One step back reaches the product and the next leaves the app, so the link told twice can't
  // have opened the product twice.
  await tell("App", "backButton");
  await page.waitForURL(`**${product}`);
  await tell("App", "backButton");
  await expect.poll(() => asked("App", "minimizeApp")).toHaveLength(1);

  // The login has ended, so the app starts afresh.
  journey.app.server.interfere.set("/order/calcPrice", () => {
    // Thrown in the server's handler, it becomes the school's answer to the price request that the
    // next click sets off. Code 431 sends the student to the login page.
    throw new Refusal("登录已过期", 431);
  });
  await page.getByText("立即抢购").click();
  await page.waitForURL(/LoginPage/);
});

test("a shared page leads to the school's web address", async () => {
  const { page, asked } = await open(product, {
    signedIn: true,
    native: {
      Phone: {
        // Names the services on the phone, here the one through which the timeline is offered.
        services: () => ({ names: ["weixin"] }),
        callService: () => ({}),
      },
      Share: {
        share: () => {
          // A cancelled share counts as the user's choice; the last line of the test makes sure
          // that no failure is reported for it.
          throw refusal("Share canceled");
        },
      },
      Clipboard: { write: () => undefined },
    },
  });
  const shareBy = async (way: string) => {
    await page.getByRole("button", { name: "分享本页" }).click();
    await page.getByRole("button", { name: way }).click();
  };
  // The share id goes in front of the page's own parameters: "?id=302" becomes
  // "?shareId=1001&id=302".
  const url = `${webApp}#${product.replace("?", "?shareId=1001&")}`;
  await shareBy("其他方式");
  await expect.poll(() => asked("Share", "share")).toMatchObject([{ url }]);
  await shareBy("朋友圈");
  await expect
    .poll(() => asked("Phone", "callService"))
    .toMatchObject([
      {
        service: "weixin",
        method: "share",
        args: [{ place: "timeline", url }],
      },
    ]);
  expect(await page.getByText("分享失败").count()).toBe(0);
});

test("an answer on a paper is sent when the student leaves for another app", async () => {
  const paper =
    "/pages/examPackage/examCenterPage/paperExamPage?id=3021&product_id=501";
  const { page, leaveAndReturn } = await open(paper, { signedIn: true });
  const question = page.locator(".scroll");
  // The kind of the first question is left open: one answer is a radio button, several are
  // checkboxes.
  const choices = question
    .getByRole("radio")
    .or(question.getByRole("checkbox"));
  await choices.first().click();
  // Choosing alone sends nothing, so the answer found afterwards was sent by leaving.
  expect(journey.received("/question/answer")).toHaveLength(0);
  await leaveAndReturn();
  await expect
    .poll(() => journey.received("/question/answer"))
    .toMatchObject([{ body: { answer: ["A"] } }]);
});

test("half an answer waits on the phone where each is checked by itself", async () => {
  // Saved at the school before the app opens, so that the chapter begins with this setting, ten
  // questions among the rest.
  await journey.call("/user/userSetting", {
    set_type: "set",
    setting: { practicemode: 2, practicetype: 1, practiceNum: 10 },
  });
  const { page, leaveAndReturn } = await open(chapter, { signedIn: true });
  // The accessible name begins with the letter of the option, hence the anchor.
  const option = (key: string) =>
    page.getByRole("checkbox", { name: new RegExp(`^${key}`) });
  const openSecond = async () => {
    await page.getByRole("button", { name: "1/10 答题卡" }).click();
    await page.getByRole("button", { name: "第2题" }).click();
    await option("A").waitFor();
  };
  await openSecond();
  // One of three choices; it must be remembered on the phone without being sent.
  await option("A").click();
  await leaveAndReturn();
  await page.getByRole("button", { name: "返回" }).first().click();
  // The routes lie behind the "#", so the path of the address never tells the page.
  await page.waitForURL((url) => !url.hash.includes("chapterPracticePage"));

  const { practice_id } = (await journey.call("/question/lastPractice", {
    target_id: 50101,
    practice_type: "chapter",
  })) as { practice_id: number };
  // Changing only the hash moves within the running app, with no reload, and resumes the same
  // practice by its id.
  await page.evaluate((url) => {
    location.hash = url;
  }, `${chapter}&practice_from=1&practice_id=${practice_id}`);
  await page.getByRole("radio", { name: /^A/ }).waitFor();
  // Left once on the first question and once more on the second: neither may send or lose the half
  // answer.
  await leaveAndReturn();
  await openSecond();
  await leaveAndReturn();
  // A is not clicked again. That it is in the final answer proves that it was kept.
  await option("B").click();
  await option("C").click();
  await page.getByRole("button", { name: "提交本题并查看解析" }).click();
  await page.getByText("《教师法》第七条").waitFor();
  // Exactly one answer reached the school, though the app was left three times on the way.
  expect(
    journey.bodies("/question/answer").map(({ answer }) => answer),
  ).toEqual([["A", "B", "C"]]);
});

test("without a network the app waits for it, and closes nothing if it is weak", async () => {
  let connectionType = "none";
  let isWeak = true;
  const { tell, page, leaveAndReturn } = await open(settings, {
    signedIn: true,
    native: {
      Network: { getStatus: () => ({ connectionType }) },
      Phone: {
        send(request) {
          // Refuses the request for the settings once, and lets everything else through. The flag
          // falls before the throw, so the next try succeeds.
          if (!isWeak || !`${request.url}`.endsWith("/index/setting")) {
            return send(request, journey.app.url);
          }
          isWeak = false;
          throw refusal("no way there");
        },
      },
    },
  });
  await page.getByRole("button", { name: "退出登录" }).waitFor();
  // The page is shown although there is no network, and the school has not been asked for its
  // settings.
  expect(journey.received("/index/setting")).toHaveLength(0);
  connectionType = "cellular";
  // The event carries no details, so the new connection type has to come from `getStatus`; it is
  // changed first.
  await tell("Network", "networkStatusChange");
  // Means that the one refused request has been made, and that later ones get through.
  await expect.poll(() => isWeak).toBe(false);
  await expect
    .poll(async () => {
      // Coming back is what makes the app ask again, so it is repeated in each round of the poll
      // until one request has arrived.
      await leaveAndReturn();
      return journey.received("/index/setting").length;
    })
    .toBe(1);
  // A weak network must not bring up a dialog by itself.
  expect(await page.getByRole("alertdialog").count()).toBe(0);
});

test("a server that never answers is given up, and asked again", async () => {
  let isSilent = true;
  // The clock starts out stopped and is set going below, before the form is used.
  const { page } = await open(homework, {
    signedIn: true,
    stopClock: true,
    native: {
      Phone: {
        // A promise that never settles plays the silent server; only handing in is affected.
        send: (options) =>
          isSilent && `${options.url}`.endsWith("/homeWorkSubmit")
            ? new Promise(() => undefined)
            : send(options, journey.app.url),
      },
    },
  });
  await page.clock.resume();
  await page.getByRole("textbox", { name: "我的作答" }).fill("三个要点");
  const handIn = page.getByRole("button", { name: "提交作业" });
  await handIn.click();
  // Skips the wait for the time limit, which must lie within these 61 seconds.
  await page.clock.fastForward(61_000);
  await page.getByText("请求超时，请稍后重试").waitFor();
  await page.getByRole("button", { name: "确定" }).click();
  isSilent = false;
  // Works only if giving up has also released the button for another try.
  await handIn.click();
  await page.getByText("提交作业成功").waitFor();
});

test("what was written is still there when the phone has ended the app behind its camera", async () => {
  // Both openings share this object, and with it the `stored` map: what the first app saves, the
  // second finds.
  const options = {
    signedIn: true,
    stored: new Map<string, string>(),
    native: { Camera: { getPhoto: () => new Promise(() => undefined) } },
  };
  const { page, asked } = await open(homework, options);
  const text = "三个要点";
  await page.getByRole("textbox", { name: "我的作答" }).fill(text);
  await page.getByRole("button", { name: "传图片" }).click();
  await page.getByRole("button", { name: "拍照" }).click();
  // The text has to be saved by the time the camera is asked for, as closing the page afterwards
  // doesn't go through `leaveForGood`.
  await expect.poll(() => asked("Camera", "getPhoto")).toHaveLength(1);
  await page.close();

  const again = await open(undefined, options);
  const answer = again.page.getByRole("textbox", { name: "我的作答" });
  // Polled, because the field may be there before its text is put back.
  await expect.poll(() => answer.inputValue()).toBe(text);
});

describe("when the phone has ended the app behind another one", () => {
  const text = "三个要点";
  const answerOn = (page: Page) =>
    page.getByRole("textbox", { name: "我的作答" });
  const atHome = (page: Page) =>
    page.getByRole("navigation", { name: "主导航" }).waitFor();
  const url = `${webApp}#${product}`;
  // A phone that says the app was started by the link to the product.
  const byLink: Native = { App: { getLaunchUrl: () => ({ url }) } };
  // Never settles, like a payment app from which nobody returns.
  const silence = () => new Promise(() => undefined);
  // Returns once the payment service has been called, so the app can be ended while the payment is
  // still open.
  const openPaymentApp = async ({ page, asked }: Phone) => {
    await page.getByText("支付宝").click();
    await page.getByRole("button", { name: "立即支付" }).click();
    await expect.poll(() => asked("Phone", "callService").length).toBe(1);
  };

  // Leaves the homework written but not handed in. The options are returned too, since the next
  // start needs the same `stored` map.
  async function write() {
    const options = { signedIn: true, stored: new Map<string, string>() };
    const phone = await open(homework, options);
    await answerOn(phone.page).fill(text);
    return { ...phone, options };
  }

  test("what was written is found again, below a link that was tapped meanwhile", async () => {
    const { leaveForGood, options } = await write();
    await leaveForGood();

    // The spread copies the reference to the map, not the map, so this start sees what the first
    // one kept.
    const second = await open(undefined, { ...options, native: byLink });
    await answerOn(second.page).waitFor();
    // Phones tell of every link once the app listens, also of the one that has started it.
    await second.tell("App", "appUrlOpen", { url });
    await second.page.getByText("立即抢购").waitFor();
    // A reload must keep the link's page on top, and not fall back to the homework below it.
    await second.page.reload();
    await second.page.getByText("立即抢购").waitFor();
    // The work has not been looked at since, and waits on.
    await second.leaveForGood();

    // Started without the link this time: the homework is in front again, with its text.
    const { page } = await open(undefined, options);
    await expect.poll(() => answerOn(page).inputValue()).toBe(text);
    await page.getByRole("button", { name: "提交作业" }).click();
    await page.getByText("提交作业成功").waitFor();
  });

  test("what was written is found again when the app has ended in front", async () => {
    const { page, options } = await write();
    // Nothing announces this end to the app, so the test waits until the pages are in storage
    // before it closes.
    await expect.poll(() => options.stored.has("kept_pages")).toBe(true);
    await page.close();
    const again = await open(undefined, options);
    await expect.poll(() => answerOn(again.page).inputValue()).toBe(text);
  });

  test("an iPhone that ends the app for a new permission opens it where it was", async () => {
    const options = {
      signedIn: true,
      ios: true,
      stored: new Map<string, string>(),
      native: {
        Camera: {
          getPhoto: () => {
            throw refusal("User denied access to camera");
          },
        },
      },
    };
    const { page, asked, leaveForGood } = await open(homework, options);
    await page.getByRole("button", { name: "传图片" }).click();
    await page.getByRole("button", { name: "拍照" }).click();
    await page.getByRole("button", { name: "去设置" }).click();
    await expect.poll(() => asked("Phone", "openSettings")).toHaveLength(1);
    // Nothing was written here. The page itself has to be remembered, as the return from the
    // settings is a fresh start.
    await leaveForGood();
    const again = await open(undefined, options);
    await answerOn(again.page).waitFor();
  });

  test("a link to the launch page leaves what was written as it is", async () => {
    const { page, tell } = await write();
    // The launch page would normally lead on to another page; with the app already running, the
    // link must leave the homework in place.
    const launch = `${webApp}#/pages/mainPackage/index/index`;
    await tell("App", "appUrlOpen", { url: launch });
    await page.getByRole("button", { name: "提交作业" }).click();
    await page.getByText("提交作业成功").waitFor();
    expect(journey.bodies("/TrainCamp/homeWorkSubmit")).toMatchObject([
      { content: text },
    ]);
  });

  test("a link of long ago doesn't cover what was written, unless it is tapped again", async () => {
    const stored = new Map<string, string>();
    // Both starts report the same launch link, as a phone may do long after it was tapped.
    const options = { signedIn: true, stored, native: byLink };
    const { page, tell, leaveForGood } = await open(undefined, options);
    await page.getByText("立即抢购").waitFor();
    await tell("App", "appUrlOpen", { url: `${webApp}#${homework}` });
    await answerOn(page).fill(text);
    await leaveForGood();

    const again = await open(undefined, options);
    // The old link was already followed in the first run, so the homework comes up in its place.
    await answerOn(again.page).waitFor();
    // The first event is the phone repeating its launch link and must change nothing; the second
    // is a real tap, which opens the product above the homework.
    await again.tell("App", "appUrlOpen", { url });
    await again.tell("App", "appUrlOpen", { url });
    await again.page.getByText("立即抢购").waitFor();
    await again.tell("App", "backButton");
    await expect.poll(() => answerOn(again.page).inputValue()).toBe(text);
  });

  test.each(["/index/setting", "/user/personalTalentData"])(
    "what was written waits for its student, whose login ends with %s",
    async (path) => {
      const { leaveForGood, options } = await write();
      await leaveForGood();
      const { interfere } = journey.app.server;
      interfere.set(path, () => {
        // Refuses once and then removes itself, so the login that follows is answered normally.
        interfere.clear();
        throw new Refusal("登录已失效", 431);
      });
      // `signedIn` is left out: the login can only come from what the first run stored.
      const { page } = await open(undefined, { stored: options.stored });
      await page.waitForURL(/LoginPage/);
      await logIn(page);
      await expect.poll(() => answerOn(page).inputValue()).toBe(text);
    },
  );

  test("what was written outlasts a start at which the school can't be reached", async () => {
    const { leaveForGood, options } = await write();
    await leaveForGood();
    let isAway = true;
    const native: Native = {
      Phone: {
        send(request) {
          // While this holds, no request gets through. The app has to offer another try without
          // dropping what it keeps.
          if (isAway) throw refusal("no way there");
          return send(request, journey.app.url);
        },
      },
    };
    const { page } = await open(undefined, { ...options, native });
    const retry = page.getByRole("button", { name: "重试" });
    await retry.waitFor();
    isAway = false;
    await retry.click();
    await expect.poll(() => answerOn(page).inputValue()).toBe(text);
  });

  test("another student starts at home", async () => {
    const { leaveForGood, options } = await write();
    await leaveForGood();
    // Ends the logins on the server, while the phone still holds the old one together with the
    // first student's text.
    journey.app.server.school.sessions.clear();
    const { page } = await open(undefined, { stored: options.stored });
    await page.getByRole("button", { name: "去登录" }).first().click();
    // A different phone number means a different student, who must not be shown that homework.
    await logIn(page, "13900001111");
    await atHome(page);
  });

  // Each row gives a name, a route and the steps that lead to a state after which there is nothing
  // to come back to.
  test.each<[string, string, (phone: Phone) => Promise<unknown>]>([
    [
      "has handed it in",
      homework,
      async ({ page, leaveAndReturn }) => {
        await answerOn(page).fill(text);
        // Being away once lets the app keep the page with its text, so handing in has to clear
        // something that is really there.
        await leaveAndReturn();
        await page.getByRole("button", { name: "提交作业" }).click();
        await page.getByText("提交作业成功").waitFor();
      },
    ],
    [
      "has ordered, and is paying",
      "/pages/shopPackage/CreateOrderPage/CreateOrderPage?gid=101&specsId=1011&count=1&product_type=1&type=normal",
      async (phone) => {
        const { page } = phone;
        await page.getByLabel("订单备注").fill("周末送");
        // Kept once before ordering, for the same reason: a restored form could place the order
        // again.
        await phone.leaveAndReturn();
        await page.getByRole("button", { name: "提交订单" }).click();
        await openPaymentApp(phone);
      },
    ],
    [
      "has asked somebody, and is paying",
      "/pages/otherPackage/qaCenterPage/qaAskToUserPage?id=1&ask_id=0",
      async (phone) => {
        const { page } = phone;
        await page.getByPlaceholder("请输入您要提问的内容").fill(text);
        await page.getByRole("button", { name: "向Ta提问" }).click();
        await openPaymentApp(phone);
      },
    ],
    [
      "was studying",
      "/pages/shopPackage/MediaStudyPage/MediaStudyPage?id=3030101&goodsId=303",
      async ({ page }) => {
        await page
          .getByRole("listitem")
          .filter({ hasText: "考情与题型分析", visible: true })
          .getByRole("button", { name: "学习" })
          .click();
        await page.getByText("先读大纲").waitFor();
      },
    ],
    [
      "was reading a text with blanks",
      "/pages/userPackage/trainCampCenterPage/trainStableAnswerPage?id=90102",
      ({ page }) => page.getByText("刚学完时遗忘").waitFor(),
    ],
  ])("who %s starts at home", async (_, route, act) => {
    const options = {
      signedIn: true,
      stored: new Map<string, string>(),
      native: {
        Phone: {
          // Makes the payment choice available that `openPaymentApp` clicks.
          services: () => ({ names: ["alipay"] }),
          callService: silence,
        },
      },
    };
    const phone = await open(route, options);
    await act(phone);
    await phone.leaveForGood();
    // Same storage and no route: had the page been kept, it would open now instead of the home
    // page.
    const { page } = await open(undefined, options);
    await atHome(page);
  });
});

test("a web page fills the app's page, and ends with it", async () => {
  const { page, tell, asked } = await open(
    "/pages/shopPackage/ErrorPage/ErrorPage3",
    {
      native: {
        Phone: {
          openWebPage: () => ({ id: "w1" }),
          placeOverlay: () => undefined,
          removeOverlay: () => undefined,
        },
      },
    },
  );
  await page.getByRole("button", { name: "联系客服" }).click();
  // The overlay may be placed several times while the page settles, so only the last place counts.
  // It leaves the top 45 free and ends at 45 + 799 = 844.
  await expect
    .poll(() => asked("Phone", "placeOverlay").at(-1)?.place)
    .toEqual({ x: 0, y: 45, width: 390, height: 799 });
  const url = new URL("/customer-service", journey.app.url).href;
  // Only scheme, host and port, without a path or a closing slash.
  const player = new URL(journey.app.url).origin;
  expect(asked("Phone", "openWebPage")).toEqual([{ url, player }]);
  await tell("App", "backButton");
  // The id is the one that `openWebPage` gave out; going back must take away that same overlay.
  await expect
    .poll(() => asked("Phone", "removeOverlay"))
    .toEqual([{ id: "w1" }]);
});

test("the clock is light on headers in the merchant's colour", async () => {
  const { page, asked } = await open(
    "/pages/listPackage/notebookCenterPage/notebookSetPage?id=1401",
    {
      signedIn: true,
      edgeToEdge: true,
      native: { SystemBars: { setStyle: () => undefined } },
    },
  );
  // The whole history of calls, not just the current style, so an unneeded change would show up as
  // an extra entry.
  const styles = () =>
    asked("SystemBars", "setStyle").map(({ style }) => style);
  // DARK describes the bar's background, and so gives light signs on it.
  await expect.poll(styles).toEqual(["DARK"]);
  // What dims the page leaves it as it is.
  await page.getByRole("button", { name: "重置学习进度" }).click();
  await page.getByRole("button", { name: "取消重置" }).click();
  await page.getByRole("button", { name: "换书" }).click();
  // Just one new entry: opening and cancelling the question before it added none.
  await expect.poll(styles).toEqual(["DARK", "LIGHT"]);
});
