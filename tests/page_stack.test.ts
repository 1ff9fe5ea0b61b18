/*
 * Walks the app's stack of pages by the browser's own means: back, forward, reload, typed
 * addresses and second windows, and also with scripts that cannot be fetched. Routes stand behind
 * the # of the address, so a new route leaves the document alive, while a reload makes the app
 * find its stack again. The steps of a test build on each other's history entries, so leaving one
 * out or moving it changes where the later ones lead.
 */
import type { Page } from "playwright-core";
import { expect, test, vi } from "vitest";
import { useJourney } from "./app";

const journey = useJourney();
const login = "/pages/userPackage/LoginPage/H5LoginPage";
const agreement = /MyAboutPage\?keytype=user_agreement/;

function openAgreement(page: Page) {
  return page.getByRole("button", { name: "《用户协议》" }).click();
}

function typeAddress(page: Page, route: string) {
  // Adds a history entry and fires `hashchange` without loading the document, as editing the
  // address by hand does.
  return page.evaluate((hash) => (location.hash = hash), route);
}

test("back returns to the page as it was left, and forward and a reload find the stack again", async () => {
  // The low screen makes the form scroll, so there is a position that could get lost.
  const page = await journey.open(login, { signedIn: true, height: 480 });
  await page.getByLabel("手机号：").fill("139");
  const submit = page.getByRole("button", { name: "立即登录" });
  await page.getByLabel("微信登录").scrollIntoViewIfNeeded();
  // Taken after scrolling; the same box after going back means that the page stands where it
  // stood.
  const place = await submit.boundingBox();
  await openAgreement(page);
  await page.waitForURL(agreement);
  await page.goBack();
  // The half-typed number is kept only if the page stayed alive underneath or was restored.
  expect(await page.getByLabel("手机号：").inputValue()).toBe("139");
  expect(await submit.boundingBox()).toEqual(place);
  await page.goForward();
  await page.waitForURL(agreement);
  // A reload wipes the app's memory, so the way back to the login page has to come from what
  // outlasts it.
  await page.reload();
  await page.getByRole("button", { name: "返回" }).first().waitFor();
  await page.goBack();
  await page.getByLabel("手机号：").waitFor();
});

test("a typed address opens on top, an unknown one does not, and two quick presses go back twice", async () => {
  const page = await journey.open(login, { signedIn: true });
  await openAgreement(page);
  await page.waitForURL(agreement);
  await typeAddress(page, "/pages/userPackage/LoginPage/forgetPwd");
  await page.getByLabel("新密码：").waitFor();
  // The address is changed before the app can object, so it has to show the message and then put
  // the former address back.
  await typeAddress(page, "/pages/nowhere");
  await page.getByText("页面不存在").waitFor();
  await page.waitForURL(/forgetPwd/);
  // The second call comes before the first has been handled. From forgetPwd the two must lead past
  // the agreement to the login page.
  await page.evaluate(() => {
    history.back();
    history.back();
  });
  await page.waitForURL(new RegExp(login));
  await page.getByRole("button", { name: "立即登录" }).waitFor();
});

test("signed out, back on the login page asks first, and answers the question itself", async () => {
  const page = await journey.open(login);
  const question = page.getByText("是否退出？");
  await page.getByRole("button", { name: "立即登录" }).waitFor();
  // The first step back only raises the question, the second closes it and stays on the page.
  // Leaving takes a third one and 确定.
  await page.goBack();
  await question.waitFor();
  await page.goBack();
  await question.waitFor({ state: "detached" });
  await page.waitForURL(new RegExp(login));
  await page.goBack();
  await page.getByRole("button", { name: "确定" }).click();
  // After leaving, the app offers to be opened again, and then begins with its start screen.
  await page.getByRole("button", { name: "重新打开" }).click();
  await page.getByText(/跳过/).waitFor();
});

test("back leaves a link that a chat has opened in a window of its own, unless its page is used again", async () => {
  const chat = await journey.open(login, { signedIn: true });
  // Installed for the whole context before the window opens, so that the new window's timers can
  // be run by hand too.
  await chat.context().clock.install();
  // The wait for the window begins before it is opened, otherwise the event could be missed.
  // `void` keeps the window object from being sent back to the test.
  const [page] = await Promise.all([
    chat.waitForEvent("popup"),
    chat.evaluate(() => void open(location.href)),
  ]);
  // A page can learn the length of its history but not its place in it, so the browser is asked
  // through its developer tools protocol.
  const tools = await page.context().newCDPSession(page);
  /** Where there is nothing left to go back to, phones close the window. */
  const isAtBeginning = async () => {
    // Lets two seconds of timers pass first, so a step that the app takes with a delay has
    // happened before the look.
    await page.clock.runFor(2000);
    const { currentIndex } = await tools.send("Page.getNavigationHistory");
    return currentIndex === 0;
  };
  const agreementButton = page.getByRole("button", { name: "《用户协议》" });
  await agreementButton.waitFor();
  // A new window would begin at index 0. The app has added an entry, so the first step back stays
  // inside the window.
  expect(await isAtBeginning()).toBe(false);
  await page.goBack();
  expect(await isAtBeginning()).toBe(true);

  // Using the page again after that step puts an entry back in front, so it can be left by mistake
  // no more easily than before.
  await page.getByLabel("手机号：").click();
  await expect.poll(isAtBeginning).toBe(false);
  await page.goBack();
  await agreementButton.click();
  await page.waitForURL(agreement);
  await page.goBack();
  await page.waitForURL(new RegExp(login));
  expect(await isAtBeginning()).toBe(false);
  await page.goBack();
  // From the beginning, the first step forward leads to the app's added entry and the second to
  // the agreement.
  await page.goForward();
  await page.goForward();
  await page.waitForURL(agreement);
  await page.getByRole("button", { name: "返回" }).first().click();
  await page.waitForURL(new RegExp(login));
  await page.goBack();
  await typeAddress(page, "/pages/userPackage/LoginPage/forgetPwd");
  await page.getByLabel("新密码：").waitFor();
  await page.goBack();
  await page.waitForURL(new RegExp(login));
  await page.goBack();
  expect(await isAtBeginning()).toBe(true);
  // A reload keeps the place in the history, here index 0, so the app has to add its entry anew.
  await page.reload();
  await agreementButton.waitFor();
  expect(await isAtBeginning()).toBe(false);
});

test("whoever resets the password signs in anew, with nothing left to go back or forward to", async () => {
  const page = await journey.open(login);
  await page.getByRole("button", { name: "账号密码登录" }).click();
  await page.getByRole("button", { name: "忘记密码" }).click();
  // The login page underneath stays in the document and has a field of the same name; the last one
  // belongs to the page on top.
  await page.getByLabel("手机号：").last().fill("13800138000");
  await page.getByLabel("验证码：").fill("123456");
  await page.getByLabel("新密码：").fill("secret 8");
  await page.getByLabel("确认密码：").fill("secret 8");
  await page.getByRole("button", { name: "确认提交" }).click();
  await page.waitForURL(new RegExp(login));

  const top = page.getByRole("region", { name: "登录" }).last();
  await top.getByRole("button", { name: "账号密码登录" }).click();
  await top.getByLabel("手机号：").fill("13800138000");
  // 密码： is also the end of 新密码： and 确认密码：, so the label has to match as a whole.
  await top.getByLabel("密码：", { exact: true }).fill("secret 8");
  await top.getByLabel("已阅读并同意").check();
  await top.getByRole("button", { name: "立即登录" }).click();
  await page.waitForURL(/NewHomePage/);
  // Neither direction may find the old pages: forward stays at home, and back leaves the app for
  // the blank page that the tab began with.
  await page.goForward();
  await page.waitForURL(/NewHomePage/);
  await page.goBack();
  await page.waitForURL("about:blank");
});

test("a page that could not be fetched opens whole on the next try", async () => {
  const page = await journey.open("/pages/shopPackage/ErrorPage/ErrorPage3");
  const service = page.getByRole("button", { name: "联系客服" });
  await service.waitFor();
  // Blocks every asset in the context, so neither the next page's script nor a question to the
  // server about assets gets through.
  await page.context().route("**/assets/**", (route) => route.abort());
  await service.click();
  const failure = page.getByText("页面加载失败，请检查网络");
  const retry = page.getByRole("button", { name: "重试" });
  await failure.waitFor();
  // Without a network the app must not start anew.
  const start = vi.fn<() => void>();
  page.on("domcontentloaded", start);
  // Waiting starts before the press, so the request cannot slip by. It is the app's own question
  // whether the network is back.
  const question = page.waitForEvent(
    "requestfailed",
    (request) => request.resourceType() === "fetch",
  );
  await retry.click();
  await question;
  await failure.waitFor();
  // Checked only after the question has failed and the message is shown, as before that a restart
  // could still be to come.
  expect(start).not.toHaveBeenCalled();
  await page.context().unroute("**/assets/**");
  await retry.click();
  const frame = page.locator("iframe");
  await frame.contentFrame().getByText("请问有什么可以帮您").waitFor();
  // The page must fill the screen after its late arrival: 390 is the full width.
  const box = await frame.boundingBox();
  expect(box?.width).toBe(390);
  expect(box?.height).toBeGreaterThan(700);
});

test("a page whose script is gone after an update on the server opens with the new app", async () => {
  const page = await journey.open("/pages/shopPackage/ErrorPage/ErrorPage3");
  const service = page.getByRole("button", { name: "联系客服" });
  await service.waitFor();
  // Stays true until a document is requested. So the script is missing for the old app, and is
  // delivered once the retry has loaded the page anew.
  let isOld = true;
  page.on("request", (request) => {
    if (request.isNavigationRequest()) isOld = false;
  });
  // A 404 is an answer, unlike an aborted request: the server can be reached, and starting anew
  // makes sense.
  await page.route("**/assets/shop*", (route) =>
    isOld ? route.fulfill({ status: 404 }) : route.continue(),
  );
  await service.click();
  await page.getByRole("button", { name: "重试" }).click();
  const frame = page.locator("iframe").contentFrame();
  await frame.getByText("请问有什么可以帮您").waitFor();
});

test("a second window follows the sign-in and sign-out of the first", async () => {
  const page = await journey.open(login, { signedIn: true });
  await page.getByRole("button", { name: "立即登录" }).waitFor();
  // Pages of one context share their storage, as two windows of one browser do.
  const other = await page.context().newPage();
  await other.goto(`${journey.app.url}#/pages/shopPackage/ErrorPage/ErrorPage`);
  await other.getByText("该用户账户异常").waitFor();
  // The login page raises this question for somebody who is signed out, so it shows that the first
  // window has noticed what happened in the second.
  await page.goBack();
  await page.getByText("是否退出？").waitFor();
});
