/** Forms whose answer gets lost, whose login ends, or that are left too early. */
import type { Page } from "playwright-core";
import { describe, expect, test } from "vitest";
import { bookingsOf } from "../sample-server/booking/bookings";
import { statusOf } from "../sample-server/booking/orders";
import { findCampus } from "../sample-server/booking/school";
import { bookingOf, seatsLeft } from "../sample-server/booking/seats";
import { sessionsOn } from "../sample-server/booking/sessions";
import { dayAfter, dayText } from "../sample-server/dates";
import { navigation } from "../sample-server/families/shop_index";
import { Refusal } from "../sample-server/school";
import { logIn, useJourney } from "./app";

const journey = useJourney({ withBookings: true });
const user = "/pages/userPackage";
const checkout =
  "/pages/shopPackage/CreateOrderPage/CreateOrderPage?gid=101&specsId=1011&count=1&product_type=1&type=normal";

const open = (route: string) => journey.open(route, { signedIn: true });
/**
 * A plain string must match the whole name: "提交" doesn't find "提交订单". A pattern may match a part,
 * which suits buttons whose name includes changing text.
 */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: typeof name === "string" });
const tap = (page: Page, name: string | RegExp) => button(page, name).click();
/**
 * The body of the latest request to `path`, or undefined if there was none, so polls read its
 * fields with `?.`.
 */
const sent = (path: string) => journey.received(path).at(-1)?.body;

/** Goods that come with a gift. */
async function shippedOrder(): Promise<number> {
  const { order_id } = (await journey.call("/order/create", {
    type: "normal",
    product_id: 101,
    attr_id: 1011,
    number: 1,
    address_id: 1,
    pay_type: "yue",
  })) as { order_id: number };
  // Shipping needs the id from the order just created. Both steps go straight to the server, so no
  // page is open yet when a form's `fill` continues.
  await journey.call("/sample/merchant", { order_id, act: "ship" });
  return order_id;
}

async function addPicture(page: Page) {
  // Not awaited here, because the chooser opens only through the click below. Listening after the
  // click could miss the event.
  const chooser = page.waitForEvent("filechooser");
  await button(page, "添加图片").first().click();
  const buffer = Buffer.from("GIF89a");
  await (
    await chooser
  ).setFiles({ name: "a.gif", mimeType: "image/gif", buffer });
  // The delete button appears once the form holds the picture; submitting earlier could send the
  // form without it.
  await button(page, "删除图片1").waitFor();
}

async function fillAfterSale(page: Page) {
  await page.getByRole("checkbox").check();
  // Waits for a digit other than 0, so the form isn't filled in further or sent while the amount
  // still reads 0.00.
  await page.locator("output").getByText(/[1-9]/).waitFor();
  await page.getByPlaceholder(/补充描述/).fill("买多了");
}

interface Form {
  /** Opens it and fills it in. */
  fill: () => Promise<Page>;
  /**
   * The exact name of the button that sends the form. `path` is where the request goes, and serves
   * both to cut off the answer and to look the request up in the log.
   */
  submit: string;
  path: string;
}

const afterSale: Form = {
  async fill() {
    const id = await shippedOrder();
    const page = await open(`${user}/RefundPage/RefundPage?id=${id}`);
    await fillAfterSale(page);
    await tap(page, /售后类型/);
    await tap(page, "退款退货");
    await tap(page, "确定");
    await addPicture(page);
    return page;
  },
  submit: "提交",
  path: "/user/applyRefund",
};

const goodsReview: Form = {
  async fill() {
    const id = await shippedOrder();
    // The goods have to be received before they can be rated, so the order goes through paid,
    // shipped and received in turn.
    await journey.call("/user/confirmReceiving", { order_id: id });
    const page = await open(
      `${user}/MyCommentListPage/addCommentPage?id=${id}`,
    );
    await page.getByPlaceholder(/您的评价/).fill("解析很细");
    return page;
  },
  submit: "发布",
  path: "/user/creatEvaluate",
};

const classReview: Form = {
  async fill() {
    // Relies on the sample bookings holding one with status 2. Without one, `find` gives undefined
    // and the destructuring throws before any page opens.
    const { id } = bookingsOf(journey.app.server.school).find(
      (each) => statusOf(each) === 2,
    )!;
    const page = await open(
      `/pages/schedulePackage/toCommentPage/toCommentPage?id=${id}`,
    );
    for (const whom of ["老师", "课程", "校区"]) {
      await page.getByPlaceholder(`您对${whom}的评价`).fill(`${whom}很好`);
    }
    return page;
  },
  submit: "发布评价",
  path: "/ScheduleComment/add",
};

const giftClaim: Form = {
  async fill() {
    await shippedOrder();
    const page = await open(`${user}/MyGiftPage/MyGiftPage`);
    await button(page, "立即领取").first().click();
    // The address has to be on the sheet before the claim is confirmed.
    await page.getByText("文三路").waitFor();
    return page;
  },
  submit: "确认兑换",
  path: "/user/receiveGift",
};

const giftPackage: Form = {
  async fill() {
    const page = await open(
      `${user}/PackageQrcodeDetail/PackageQrcodeDetail?id=1`,
    );
    await page.getByPlaceholder("请输入商品订单号").fill("26010299");
    return page;
  },
  submit: "立即领取",
  path: "/PackageQrcode/exchange",
};

const comment: Form = {
  async fill() {
    const page = await open(
      "/pages/shopPackage/InformationPage/InformationDetailPage?id=1",
    );
    await tap(page, "回复褚云");
    await page.getByPlaceholder("在这写下评价~").fill("同问，已经解决了");
    return page;
  },
  submit: "提交",
  path: "/article/comment",
};

async function writeWho(page: Page) {
  await page.getByLabel("收货人").fill("王小明");
  await page.getByRole("textbox", { name: "手机号" }).fill("13900001111");
  // The region picker is confirmed as it opens, so the address gets whatever region it offers
  // first.
  await tap(page, /所在地区/);
  await tap(page, "确认");
}

/**
 * One builder for both cases: "?id=1" changes a saved address and touches only its detail line,
 * while an empty query opens a blank form, for which `fill` supplies the person and region. Both
 * are saved through the same path.
 */
const address = (
  query: string,
  fill?: (page: Page) => Promise<void>,
): Form => ({
  async fill() {
    const page = await open(
      `${user}/AddOrUpdateAddressPage/AddOrUpdateAddressPage${query}`,
    );
    await page.getByLabel("详细地址").fill("中山路 1 号");
    await fill?.(page);
    return page;
  },
  submit: "保存",
  path: "/address/editAddress",
});

const feedback: Form = {
  async fill() {
    const page = await open(`${user}/MyFeedbackPage/MyFeedformPage`);
    // `force` skips Playwright's checks that the element can be clicked, such as being visible and
    // not covered.
    await page.getByRole("radio").nth(1).check({ force: true });
    await page.getByPlaceholder("请输入您要反馈的问题").fill("字太小");
    await page.getByPlaceholder("请填写联系方式").fill("13900001111");
    await addPicture(page);
    return page;
  },
  submit: "提交",
  path: "/advice/add",
};

/** The server does it, and nobody hears of that. With `staysDown` nothing gets through until the result is called. */
async function loseAnswer(page: Page, path: string, staysDown = false) {
  // Goes from "waiting" to "up" or "down" at the first request whose address ends with `path`.
  // That request reaches the server and its answer is dropped. In "up" everything passes, so the
  // app can ask at once what became of it; in "down" every call is aborted until the returned
  // function is called.
  let state: "waiting" | "down" | "up" = "waiting";
  await page.route("**/api/**", async (route) => {
    if (state === "waiting" && route.request().url().endsWith(path)) {
      await route.fetch();
      state = staysDown ? "down" : "up";
    } else if (state !== "down") return route.continue();
    await route.abort();
  });
  return () => (state = "up");
}

test("an order is reviewed by any mark but 0", async () => {
  const page = await goodsReview.fill();
  await loseAnswer(page, goodsReview.path);
  // Playwright tries the handler added last first, so order details are answered here and never
  // reach the one from `loseAnswer`.
  await page.route("**/api/user/orderDetail", async (route) => {
    const json = await (await route.fetch()).json();
    // Doubling changes every mark except 0: 1 becomes 2, and 0 stays 0. The page must therefore
    // test for "not 0" rather than for one particular value.
    json.data.is_comment *= 2;
    await route.fulfill({ json });
  });
  await tap(page, goodsReview.submit);
  await page.getByText("订单评价成功").waitFor();
});

describe.each([
  ["an after-sale request", afterSale, "售后申请提交成功"],
  ["a review of goods", goodsReview, "订单评价成功"],
  ["a review of a class", classReview, "订单评价成功"],
  ["the claim of a gift", giftClaim, /^已领取$/],
  ["a gift package", giftPackage, "成功领取：【全能备考礼包】"],
])("%s whose answer is lost", (_, { fill, submit, path }, done) => {
  // The app has to find out by itself: the button is pressed once, the connection is back right
  // after the lost answer, and the log must hold a single request.
  test("is found to be done", async () => {
    const page = await fill();
    await loseAnswer(page, path);
    await tap(page, submit);
    await page.getByText(done).first().waitFor();
    expect(journey.received(path)).toHaveLength(1);
  });

  test("is no refusal when the network is back", async () => {
    const page = await fill();
    const comeBack = await loseAnswer(page, path, true);
    await tap(page, submit);
    // A sheet of the form may still be sliding out, with a button of the same name.
    const failure = page.locator("[role$=dialog]", { hasText: "网络连接失败" });
    // Waiting for the failure first matters, as the app's own check has to fail while the network
    // is still down. Only then does `comeBack` open the way for the second press.
    await failure.waitFor();
    comeBack();
    await failure.getByRole("button", { name: /^(确定|我知道了)$/ }).click();
    await tap(page, submit);
    await page.getByText(done).first().waitFor();
  });
});

test("a comment whose answer is lost says so, shows, and stands there once", async () => {
  const page = await comment.fill();
  await loseAnswer(page, comment.path);
  await tap(page, "提交");
  await page.getByText("网络连接失败").waitFor();
  // The comment must show while the failure message is still open, before the student presses
  // anything else.
  await page.locator("li", { hasText: "同问，已经解决了" }).waitFor();
  await tap(page, "确定");
  await tap(page, "提交");
  await page.getByText("评论成功").waitFor();
  // The second press reports success although nothing more was sent, so the app must have
  // recognised its comment on the server.
  expect(journey.received(comment.path)).toHaveLength(1);
});

test("a claimed gift leads back to the list that it was found in", async () => {
  const page = await giftClaim.fill();
  await tap(page, giftClaim.submit);
  await page.getByText("已领取").first().waitFor();
  await button(page, "返回").first().click();
  await page.waitForURL(/NewHomePage/);
});

test("an order shows the request whose page was left before the answer", async () => {
  const id = await shippedOrder();
  const page = await open(
    `${user}/MyOrderDetailPage/MyOrderDetailPage?id=${id}`,
  );
  await tap(page, "申请售后");
  await fillAfterSale(page);
  // The handler keeps the request waiting, and `answer()` runs only on release. Until then the
  // server hasn't recorded the after-sale request at all.
  let release: (() => void) | undefined;
  journey.app.server.interfere.set(
    afterSale.path,
    (_, answer) =>
      new Promise((resolve) => (release = () => resolve(answer()))),
  );
  await tap(page, "提交");
  await expect.poll(() => release).toBeDefined();
  // Listening starts before going back, so the response can't be missed. The order is thus loaded
  // once without the request, and the release after it makes the page show a change that came
  // later.
  const loaded = page.waitForResponse(/orderDetail/);
  await page.goBack();
  await loaded;
  release?.();
  await page.getByText("买家发起售后，商家处理中").waitFor();
});

/** The login ends, and `act` finds that out. */
async function signInAgain(page: Page, act: () => Promise<unknown>) {
  // Ends the login on the server only. The page still believes in it until `act` makes a call that
  // is turned down.
  journey.app.server.school.sessions.clear();
  await act();
  // Playwright throws when a click matches several elements, so `last()` picks one where more than
  // one such button is in the document.
  await button(page, "去登录").last().click();
  await button(page, "立即登录").waitFor();
  await logIn(page);
  await page.waitForURL((url) => !url.hash.includes("LoginPage"));
}

/** The login ends with this call, so that the app starts anew. */
async function restartAt(
  page: Page,
  path: string,
  act: () => Promise<unknown>,
) {
  const { interfere } = journey.app.server;
  // Refuses this one path with code 431 and leaves the server's sessions alone, unlike
  // `signInAgain`. The wait for the page load is set up before `act`, because the restart may
  // follow at once.
  interfere.set(path, () => {
    throw new Refusal("登录已失效", 431);
  });
  const restart = page.waitForEvent("load");
  await act();
  await restart;
  await page.waitForURL(/LoginPage/);
  // Cleared only once the login page is reached; otherwise the same call would be refused again
  // after signing in. This removes all handlers, including any that a test has set itself.
  interfere.clear();
}

test.each([
  ["an after-sale request", afterSale],
  ["a review of goods", goodsReview],
  ["a review of a class", classReview],
  ["a comment", comment],
  ["feedback", feedback],
  ["a changed address", address("?id=1")],
  ["a new address", address("", writeWho)],
])("%s is sent as it was written before the login ended", async (_, form) => {
  const page = await form.fill();
  await signInAgain(page, () => tap(page, form.submit));
  // The log keeps the refused request as well, so its body can serve as the measure. After the
  // second press the log holds two, and the latter must equal it field by field.
  const written = sent(form.path);
  await tap(page, form.submit);
  await expect.poll(() => journey.received(form.path)).toHaveLength(2);
  expect(sent(form.path)).toEqual(written);
});

describe("an order to another address than the usual one", () => {
  async function pickAddress() {
    // Saved before the checkout opens, so that it is in the list to choose from. It becomes
    // address 2, next to the sample's address 1.
    await journey.call("/address/editAddress", {
      name: "妈妈",
      phone: "13900001111",
      region: "浙江省-杭州市-西湖区",
      address: "外婆家",
      default: 2,
    });
    const page = await open(checkout);
    await tap(page, /文三路/);
    await tap(page, /外婆家/);
    await button(page, /外婆家/).waitFor();
    return page;
  }
  async function isSentTo(page: Page, address_id: number) {
    await tap(page, "提交订单");
    await tap(page, "立即支付");
    // Polls because the request follows the press with a delay; until then `sent` gives undefined
    // and the comparison simply fails and is tried again.
    await expect.poll(() => sent("/order/create")?.address_id).toBe(address_id);
  }

  test("goes where it was to go before the login ended", async () => {
    const page = await pickAddress();
    await signInAgain(page, () => tap(page, "提交订单"));
    await isSentTo(page, 2);
  });

  test("goes to a new one that was being saved as the login ended", async () => {
    const page = await pickAddress();
    await tap(page, /外婆家/);
    await tap(page, "添加新地址");
    await page.getByLabel("详细地址").fill("中山路 1 号");
    await writeWho(page);
    await signInAgain(page, () => tap(page, "保存"));
    // Nothing is typed again after the login: saving works only if the form came back filled in.
    // The new address then gets id 3, after 1 and 2.
    await tap(page, "保存");
    await tap(page, "确定");
    await button(page, /中山路 1 号/).waitFor();
    await isSentTo(page, 3);
  });
});

test("an order keeps its remark, also under an address that was being written", async () => {
  const page = await open(checkout);
  await page.getByLabel("订单备注").fill("周末送");
  await signInAgain(page, () => tap(page, "提交订单"));
  expect(await page.getByLabel("订单备注").inputValue()).toBe("周末送");

  await tap(page, /文三路/);
  await tap(page, /编辑/);
  await page.getByLabel("详细地址").fill("中山路 1 号");
  // The second login ends two pages above the checkout, so the remark has to survive although it
  // isn't on the page that was interrupted.
  await signInAgain(page, () => tap(page, "保存"));
  await tap(page, "保存");
  await tap(page, "确定");
  await tap(page, /中山路 1 号/);
  await tap(page, "提交订单");
  await tap(page, "立即支付");
  await expect.poll(() => sent("/order/create")?.customer_notes).toBe("周末送");
});

describe("a form that was left instead of signing in", () => {
  async function leaveAddress() {
    const page = await open(checkout);
    await page.getByLabel("订单备注").fill("周末送");
    await tap(page, /文三路/);
    await tap(page, /编辑/);
    await page.getByLabel("详细地址").fill("中山路 1 号");
    journey.app.server.school.sessions.clear();
    await tap(page, "保存");
    // Declining the login leaves the student on the form. The loop then goes back one page at a
    // time, first to the address list and then to the order.
    await tap(page, "取消");
    for (const below of [/MyAddressListPage/, /CreateOrderPage/]) {
      await button(page, "返回").last().click();
      await page.waitForURL(below);
    }
    return page;
  }

  test("is given up, and the one below it is not", async () => {
    const page = await leaveAddress();
    await tap(page, "去登录");
    await logIn(page);
    await button(page, "提交订单").waitFor();
    expect(await page.getByLabel("订单备注").inputValue()).toBe("周末送");
  });

  test("doesn't come back with a later login", async () => {
    const page = await leaveAddress();
    // Leaves the order too, which brings up the login page. Signing in must then end at the main
    // navigation, with neither abandoned page returning.
    await button(page, "返回").last().click();
    await logIn(page);
    await page.getByRole("navigation", { name: "主导航" }).waitFor();
  });
});

const course = "/pages/shopPackage/ShopDetailPage/ShopDetailPage?id=302";

test("a login leads back to the purchase that lay over a form, and the form is kept", async () => {
  const page = await open(`${user}/MyFeedbackPage/MyFeedformPage`);
  const words = page.getByPlaceholder("请输入您要反馈的问题");
  await words.fill("字太小");
  // Only the part after "#" changes, so the browser keeps the document and the app puts the course
  // on top of the form instead of starting anew.
  await page.goto(`${journey.app.url}#${course}`);
  await button(page, "立即抢购").waitFor();
  await signInAgain(page, () => tap(page, "立即抢购"));
  await button(page, "立即抢购").waitFor();
  await button(page, "返回").last().click();
  expect(await words.inputValue()).toBe("字太小");
});

test("where the question banks come first, they open when the student leaves the form", async () => {
  const entries = navigation(journey.app.server.school);
  // Moves the second entry to the front in place, turning a, b, c into b, a, c. It must happen
  // before the page opens, since the app reads the list from the server.
  entries.unshift(...entries.splice(1, 1));
  const page = await feedback.fill();
  await signInAgain(page, () => tap(page, "提交"));
  // The tab below it is built by then.
  await page.waitForLoadState("networkidle");
  const words = page.getByPlaceholder("请输入您要反馈的问题");
  expect(await words.inputValue()).toBe("字太小");
  // The words must also outlast a reload, not only the return from the login. The locator is
  // looked up afresh each time, so it works on the new document.
  await page.reload();
  expect(await words.inputValue()).toBe("字太小");
  await button(page, "返回").last().click();
  await page.waitForURL(/listPackage\/StudyCenterPage/);
});

test("the claim of a gift leads to the login, and back", async () => {
  const page = await giftClaim.fill();
  await signInAgain(page, () => tap(page, giftClaim.submit));
  await tap(page, giftClaim.submit);
  await page
    .getByText(/^已领取$/)
    .filter({ visible: true })
    .first()
    .waitFor();
});

test("a class keeps its seats, their price and the remark", async () => {
  const call = journey.student();
  const tomorrow = dayAfter(dayText(Date.now()), 1);
  // Takes a class tomorrow that the student hasn't booked and that has at least three seats left,
  // so that two can be reserved. If the samples had none, the destructuring would throw.
  const { id, date, price } = sessionsOn(findCampus(1), 0, tomorrow).find(
    (each) => !bookingOf(call, each.id) && seatsLeft(call, each) > 2,
  )!;
  const page = await open(
    `/pages/schedulePackage/createOrderPage/createOrderPage?id=${id}&date=${date}&is_hole=0`,
  );
  const remark = page.getByPlaceholder("可备注您的需求");
  await remark.fill("靠前坐");
  await tap(page, "预约席位 1人");
  await tap(page, "2人");
  // `act` ends only when the alert is up, so the search for the login button doesn't start while
  // the sheet for the seats is still being answered.
  await signInAgain(page, async () => {
    await tap(page, "确定");
    await page.getByRole("alertdialog").waitFor();
  });
  await button(page, "预约席位 2人").waitFor();
  // The total must follow the two seats kept: at a price of 30 it reads ¥60, whereas a form reset
  // to one seat would show ¥30.
  await page.getByText(`合计:¥${price * 2}`).waitFor();
  expect(await remark.inputValue()).toBe("靠前坐");
});

test("a correction is kept, and so is the practice below it", async () => {
  const page = await open(
    "/pages/examPackage/examCenterPage/chapterPracticePage?id=50103&product_id=501&practice_type=chapter",
  );
  // Answers the first question whichever kind it is, as its options are either radios or
  // checkboxes.
  await page
    .locator(".scroll")
    .locator("[role=radio], [role=checkbox]")
    .first()
    .click();
  await page.getByRole("radio", { name: "背题模式" }).click();
  await page.getByText("纠错").first().click();
  await page.getByRole("checkbox", { name: "其他" }).check();
  await page.getByPlaceholder("请输入问题描述").fill("选项 B 也对");
  await signInAgain(page, () => tap(page, "提交"));
  await tap(page, "提交");
  await tap(page, "确定");
  expect(sent("/question/correction")).toMatchObject({
    type: "其他",
    content: "选项 B 也对",
  });
  await button(page, /答题卡/).waitFor();
  // One practice was created in the whole test, so the student returned to the running one and no
  // new one was started after the login.
  expect(journey.received("/question/createPractice")).toHaveLength(1);
});

test("whoever goes back for an order after its login ended finds it, and not a second one", async () => {
  const product = "/pages/shopPackage/ShopDetailPage/GoodsDetailPage?id=101";
  const page = await open(product);
  await tap(page, "立即抢购");
  await button(page, "立即购买").last().click();
  await page.getByLabel("订单备注").fill("周末送");
  await restartAt(page, "/order/sure", async () => {
    await tap(page, "提交订单");
    await tap(page, "立即支付");
  });
  // Changing the part after "#" doesn't load the document again, so the reload is what makes the
  // app start afresh, with only what it has stored.
  await page.goto(`${journey.app.url}#${product}`);
  await page.reload();
  await tap(page, "立即购买");
  await page.waitForURL(/LoginPage/);
  await logIn(page);
  // Besides waiting for the page, this fails if two remark fields exist, because Playwright
  // accepts one match only. A second order form in the document would be noticed here.
  await page.getByLabel("订单备注").waitFor();
  expect(await page.getByLabel("订单备注").inputValue()).toBe("周末送");
});

describe("a lesson that was chosen as the login ended", () => {
  const openCourse = async () => {
    const page = await open(
      "/pages/shopPackage/MediaStudyPage/MediaStudyPage?id=3030101&goodsId=303",
    );
    // A video with a source means that the first lesson has loaded, so the lesson picked
    // afterwards is a real change.
    await page.locator("video[src]").waitFor();
    return page;
  };
  const choose = (page: Page) =>
    page
      .getByRole("listitem")
      .filter({ hasText: "考情与题型分析", visible: true })
      .getByRole("button", { name: "学习" })
      .click();

  test("is what the course goes on with", async () => {
    const page = await openCourse();
    // The lesson isn't chosen a second time after the login. Its text can appear only if the app
    // remembered the choice.
    await signInAgain(page, () => choose(page));
    await page.getByText("先读大纲").waitFor();
  });

  test("waits below the purchase for which somebody signs in later", async () => {
    const page = await openCourse();
    // Here the refused call restarts the app, and the student walks away from the login page. The
    // choice must then survive another reload and a login made for a different page, and show up
    // on going back from the purchase.
    await restartAt(page, "/study/source", () => choose(page));
    await page.goto(`${journey.app.url}#${course}`);
    await page.reload();
    await tap(page, "立即抢购");
    await page.waitForURL(/LoginPage/);
    await logIn(page);
    await button(page, "立即抢购").waitFor();
    await button(page, "返回").last().click();
    await page.getByText("先读大纲").waitFor();
  });
});
