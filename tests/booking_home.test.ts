/*
 * Tests booking from the day strip, calendar, campus sheet and search, up to the page a row opens.
 * Requests that reach the sample server are read from the journey, and the opened page with its
 * parameters is read from the address. Failures and delays are made in the browser by routing
 * requests, so an aborted one never gets to the server. Several tests also move the browser's
 * clock or its stored campus, to see which day and campus a row keeps.
 */
import type { Page, Route } from "playwright-core";
import { expect, test } from "vitest";
import type { CardActivity } from "../src/common/api/schedule_types";
import { dayAfter, dayText } from "../sample-server/dates";
import { useJourney } from "./app";

const journey = useJourney({ withBookings: true });
const folder = "/pages/schedulePackage";
const bookingHome = `${folder}/appointmentCenterPage/appointmentCenterPage`;
const searchPage = `${folder}/commonSearchPage/commonSearchPage`;

const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: typeof name === "string" });
const tab = (page: Page, name: string | RegExp) =>
  page.getByRole("tab", { name });
/**
 * Uses the clock of the test process. Setting the page's clock doesn't move it, so after a jump of
 * one day the page's today is dayAfter(today(), 1).
 */
const today = () => dayText(Date.now());
/** In the strip, that many days from its first. */
const dayAt = (page: Page, days: number) =>
  page.getByRole("tablist", { name: "日期" }).getByRole("tab").nth(days);

const asked = () => journey.bodies("/ScheduleCourse/list");

/**
 * Reads the route behind the hash: "#/a/appointmentDetailPage?date=&shop_id=1" gives page
 * "appointmentDetailPage", date "" and shop_id "1". Parameters are texts, and without a query just
 * the page is left.
 */
function opened(page: Page) {
  const [path = "", query] = new URL(page.url()).hash.slice(1).split("?");
  return {
    page: path.split("/").at(-1),
    ...Object.fromEntries(new URLSearchParams(query)),
  };
}

/**
 * Wraps the data in the envelope the app expects of the server, for answers given in the browser.
 */
const answer = (data: unknown) => (route: Route) =>
  route.fulfill({ json: { status: 200, msg: "", data } });

test("a class is found by its day, all pages of it, and opened for that day", async () => {
  const page = await journey.open(bookingHome, { signedIn: true });
  await page.getByText("08:00", { exact: true }).waitFor();
  await dayAt(page, 1).click();
  await expect.poll(() => asked().at(-1)?.date).toBe(dayAfter(today(), 1));
  await page.getByText("08:00", { exact: true }).waitFor();

  // Scrolling the late class into view is what asks for more. No button is pressed, and page 2
  // must keep the chosen day.
  await page.getByText("18:30", { exact: true }).scrollIntoViewIfNeeded();
  await page.getByText("20:30", { exact: true }).waitFor();
  expect(asked().at(-1)).toMatchObject({
    page: 2,
    date: dayAfter(today(), 1),
  });

  await button(page, "立即预约").first().click();
  await expect
    .poll(() => opened(page))
    .toMatchObject({
      page: "appointmentDetailPage",
      date: dayAfter(today(), 1),
      shop_id: "1",
    });
});

test("packages have no day, and whoever comes for private lessons of a teacher sees those", async () => {
  const page = await journey.open(`${bookingHome}?class_type=1&teacher_id=2`, {
    signedIn: true,
  });
  // The class type from the route is sent as a number, while the teacher's id stays a text. With
  // no day chosen, today is asked for.
  await expect
    .poll(() => asked().at(-1))
    .toMatchObject({ class_type: 1, teacher_id: "2", date: today() });
  expect(await tab(page, "私教").getAttribute("aria-selected")).toBe("true");

  // A change behind the hash alone doesn't load the document anew, so a reload follows to start
  // with the new parameters.
  await page.goto(`${journey.app.url}#${bookingHome}?class_type=2`);
  await page.reload();
  await button(page, /课包/).first().waitFor();
  // Packages are asked for with an empty date rather than today's, and the strip of days is gone.
  expect(asked().at(-1)).toMatchObject({ class_type: 2, date: "" });
  expect(await tab(page, /今天/).count()).toBe(0);
  await button(page, /课包/).first().click();
  await expect
    .poll(() => opened(page))
    .toMatchObject({
      page: "appointmentDetailPage",
      date: "",
    });
});

test("the calendar leads to a later day, which is shown at once", async () => {
  const page = await journey.open(bookingHome);
  await tab(page, /今天/).waitFor();
  await dayAt(page, 2).click();
  await button(page, "全部").click();
  const sheet = page.getByRole("dialog", { name: "请选择日期" });
  expect(await sheet.getByRole("button", { name: /^今/ }).isDisabled()).toBe(
    true,
  );
  await sheet.getByRole("button", { name: "下个月" }).click();
  // The month in the text counts from 1, but Date counts from 0, so the unchanged number means the
  // following month: 5 for May gives June 1. For December, 12 rolls over to January of the next
  // year.
  const [year, month] = today().split("-").map(Number);
  const first = dayText(+new Date(year!, month!, 1));
  await expect
    .poll(
      () => journey.received("/ScheduleCourse/getMonthCalendar").at(-1)?.body,
    )
    .toMatchObject({ date: first, shop_id: 1 });

  await sheet.getByRole("button", { name: /^15/, disabled: false }).click();
  await sheet.waitFor({ state: "hidden" });
  // The pattern is tied to the end, so in "2030-01-01" the day is replaced and not the month.
  const picked = first.replace(/01$/, "15");
  await expect.poll(() => asked().at(-1)?.date).toBe(picked);
  // The strip now begins with the picked day, so it is the first tab that is selected.
  expect(await dayAt(page, 0).getAttribute("aria-selected")).toBe("true");

  // A look at the calendar changes nothing.
  await button(page, "全部").click();
  await sheet.getByRole("button", { name: "关闭" }).click();
  await tab(page, "私教").click();
  await expect
    .poll(() => asked().at(-1))
    .toMatchObject({ class_type: 1, date: picked });
});

test("a page that was left open overnight begins with the new day", async () => {
  const page = await journey.open(bookingHome);
  await page.getByText("08:00", { exact: true }).waitFor();
  // Just the page's clock moves. The next request has to work out today again instead of using the
  // day on which the page was opened.
  await page.clock.setFixedTime(Date.now() + 24 * 3600 * 1000);
  await tab(page, "私教").click();
  await expect
    .poll(() => asked().at(-1))
    .toMatchObject({ class_type: 1, date: dayAfter(today(), 1) });
});

test("classes that stay because newer ones fail to come are opened for their own day", async () => {
  const page = await journey.open(bookingHome, { signedIn: true });
  const session = {
    page: "appointmentDetailPage",
    date: dayAfter(today(), 1),
  };
  await dayAt(page, 1).click();
  await expect.poll(() => asked().at(-1)?.date).toBe(session.date);
  const book = button(page, "立即预约").first();
  await book.click();
  await expect.poll(() => opened(page)).toMatchObject(session);

  // Two days on, the listed classes lie in the past for the page, and the aborted request keeps
  // newer ones from replacing them. A day taken from the clock or the strip could differ from the
  // one these rows were loaded for.
  await page.clock.setFixedTime(Date.now() + 48 * 3600 * 1000);
  await page.route("**/ScheduleCourse/list", (route) => route.abort());
  await page.goBack();
  await page
    .getByRole("alertdialog")
    .getByRole("button", { name: "确定" })
    .click();
  await book.click();
  await expect.poll(() => opened(page)).toMatchObject(session);
});

test("when more classes fail to come, the student stays where they will appear", async () => {
  const page = await journey.open(bookingHome);
  await dayAt(page, 1).click();
  await page.getByText("18:30", { exact: true }).waitFor();
  // Only the next list request fails, so the button for loading more can succeed later with the
  // same route in place.
  await page.route("**/ScheduleCourse/list", (route) => route.abort(), {
    times: 1,
  });
  await page.getByText("18:30", { exact: true }).scrollIntoViewIfNeeded();
  const scrolled = () =>
    page
      .getByText("18:30", { exact: true })
      .evaluate((row) => row.getBoundingClientRect().top);
  const dialog = page.getByRole("alertdialog");
  await dialog.waitFor();
  // Measured while the message is open and again once it is gone. The distance from the top must
  // be the same to the pixel, or the list has jumped.
  const before = await scrolled();
  await dialog.getByRole("button", { name: "确定" }).click();
  await dialog.waitFor({ state: "detached" });
  expect(await scrolled()).toBe(before);
  await button(page, "点击加载更多").click();
  await page.getByText("20:30", { exact: true }).waitFor();
});

test("another campus is chosen among those of an area, and kept on the phone", async () => {
  const page = await journey.open(bookingHome);
  await button(page, "西湖文三校区").click();
  const sheet = page.getByRole("dialog", { name: "选择校区" });
  await sheet.getByText("未开启定位，开启后可为你推荐附近门店").waitFor();
  await sheet.getByRole("button", { name: "全部地区" }).click();
  await page.getByRole("radio", { name: "宁波市" }).click();
  // Looked for within the sheet, because the page behind still shows the chosen campus on its
  // button.
  await sheet.getByText("西湖文三校区").waitFor({ state: "detached" });
  // The area alone changes nothing.
  expect(asked().at(-1)).toMatchObject({ shop_id: 1 });
  await sheet.getByRole("button", { name: /宁波鄞州校区/ }).click();
  await sheet.waitFor({ state: "hidden" });
  await expect.poll(() => asked().at(-1)?.shop_id).toBe(4);

  // After a reload nothing is left in the page's memory, so the campus must come from what was
  // stored on the phone.
  await page.reload();
  await button(page, "宁波鄞州校区").waitFor();
});

test("of several kinds tapped in a row, the last one is shown, however late the others come", async () => {
  const page = await journey.open(bookingHome);
  await page.getByText("08:00", { exact: true }).waitFor();
  const late: Route[] = [];
  // Holds back the first list request without answering it. The void drops the number that push
  // returns, and later requests pass as usual.
  await page.route("**/ScheduleCourse/list", (route) => void late.push(route), {
    times: 1,
  });
  await tab(page, "私教").click();
  // The second tab is tapped once the first request is surely held, otherwise the route could
  // catch the wrong one.
  await expect.poll(() => late.length).toBe(1);
  await tab(page, "课包").click();
  await button(page, /课包/).first().waitFor();
  // Waiting begins before the request is let go, or a quick reply could be missed. Once it has
  // arrived, the outdated lessons must not replace the packages already shown.
  const reply = page.waitForResponse("**/ScheduleCourse/list");
  await late[0]!.continue();
  await reply;
  expect(await page.getByText("累计上课").count()).toBe(0);
  expect(await button(page, /课包/).count()).toBeGreaterThan(0);
});

test("without a campus nothing is on offer, and a failed list can be asked for again", async () => {
  // Opens on a page other than the booking home, so that the empty campus list is in place before
  // the booking home asks for one.
  const page = await journey.open("/pages/userPackage/LoginPage/H5LoginPage");
  await page.route("**/scheduleIndex/shopList", answer([]));
  await page.goto(`${journey.app.url}#${bookingHome}`);
  await button(page, "门店获取中").waitFor();
  await page.getByText("暂无课程安排").waitFor();
  // With no campus there is nothing to ask classes for, so no list request may be sent.
  expect(asked()).toEqual([]);

  // Campuses can be had again, but the next class list fails. Tapping the tab therefore gets as
  // far as the classes and ends in the message, after which the retry succeeds.
  await page.unroute("**/scheduleIndex/shopList");
  await page.route("**/ScheduleCourse/list", (route) => route.abort(), {
    times: 1,
  });
  await tab(page, "班课").click();
  await page
    .getByRole("alertdialog")
    .getByRole("button", { name: "确定" })
    .click();
  await button(page, "重试").click();
  await page.getByText("08:00", { exact: true }).waitFor();
});

test("where the campuses got lost, another try asks for them, too", async () => {
  const page = await journey.open(bookingHome, {
    // The page asks for campuses as it opens, so a route added after journey.open would come too
    // late to make that request fail.
    prepare: async (phone) => {
      await phone.route("**/scheduleIndex/shopList", (route) => route.abort(), {
        times: 1,
      });
    },
  });
  await button(page, "重试").click();
  await button(page, "西湖文三校区").waitFor();
  await page.getByText("08:00", { exact: true }).waitFor();
});

test("a search goes through all that a campus offers, and leads there", async () => {
  // Rows of one kind may have fields of another.
  journey.app.server.interfere.set("/ScheduleSellCard/list", (_, run) =>
    (run() as CardActivity[]).map((sale) => ({ ...sale, floor_price: 0 })),
  );
  const page = await journey.open(searchPage, { signedIn: true });
  await page.getByText("暂无搜索历史记录,试试搜索吧").waitFor();
  // On a phone that has been to the booking page.
  await page.evaluate(() =>
    localStorage.setItem("quorvel.doorInfo", '{"id":1,"name":"西湖文三校区"}'),
  );
  await page.getByRole("searchbox").fill("会计");
  await page.getByRole("searchbox").press("Enter");
  await page.getByText("会计实操").first().waitFor();
  expect(asked().at(-1)).toMatchObject({
    key_word: "会计",
    shop_id: 1,
    class_type: 0,
  });

  // Unlike in the shop, the marked tab searches too.
  await page.getByRole("searchbox").fill("教师");
  await page.getByRole("tab", { selected: true }).first().click();
  await expect.poll(() => asked().at(-1)).toMatchObject({ key_word: "教师" });

  await page.getByRole("searchbox").fill("");
  // Each entry holds the tab, the path it asks, the expected body and the page its rows open.
  // Teachers and campuses are searched with keyword, the others with key_word. The word is empty
  // so that there is a row to open.
  const kinds = [
    [
      "卡项",
      "/ScheduleCard/list",
      { key_word: "", shop_id: 1 },
      "userCardDetailPage",
    ],
    ["活动", "/ScheduleSellCard/list", { key_word: "" }, "activityDetailPage"],
    ["砍价", "/ScheduleHaggle/list", { key_word: "" }, "bargainDetailPage"],
    [
      "教师",
      "/ScheduleTeacher/list",
      { keyword: "", shop_id: 1 },
      "teacherHomePage",
    ],
    [
      "校区",
      "/scheduleIndex/shopList",
      { keyword: "", page: 1 },
      "schoolHomePage",
    ],
  ] as const;
  for (const [name, path, body, target] of kinds) {
    await tab(page, name).click();
    await page.getByRole("listitem").getByRole("button").first().click();
    // Compares the first request ever sent to the path, so nothing earlier in this test may have
    // asked there.
    expect(journey.received(path)[0]?.body).toMatchObject(body);
    await expect.poll(() => opened(page).page).toBe(target);
    // Going back to the search is part of the check: the next round needs its tabs, and the wait
    // makes sure that they are there again.
    await page.goBack();
    await page.getByRole("searchbox").waitFor();
  }

  await tab(page, "活动").click();
  await page.getByRole("button", { name: /开学季组合卡.*¥599/ }).waitFor();

  // At night no class of today is left, but private lessons are listed.
  await tab(page, "私教").click();
  const lesson = page.getByRole("listitem").filter({ hasText: "累计上课" });
  await lesson.first().waitFor();
  // Another page has changed the campus since.
  await page.evaluate(() =>
    localStorage.setItem("quorvel.doorInfo", '{"id":4,"name":"宁波鄞州校区"}'),
  );
  await lesson.first().getByRole("button").click();
  // The lesson was listed for campus 1 and must be opened for it, although the stored campus is 4
  // by now.
  await expect
    .poll(() => opened(page))
    .toMatchObject({ page: "appointmentDetailPage", shop_id: "1" });
});
