/*
 * Follows live classes through the calendar, the class page, the list of recent sessions and the
 * course page: entering, reminders, recordings, and what changes as time passes. Most tests
 * rewrite or hold back the server's answers, then check which buttons a student sees. Two clocks
 * matter: fake timers set the Date of the test process, while the browser's clock is installed per
 * page and moved by hand. Where a test moves the browser's clock by minutes, it must be installed
 * through prepare as the page is opened.
 */
import type { Page } from "playwright-core";
import { afterEach, expect, test, vi } from "vitest";
import { dayLength, daysFromNow, dayText } from "../sample-server/dates";
import { storeSettings } from "../sample-server/families/shop_index";
import { Refusal } from "../sample-server/school";
import { sharedLink, useJourney } from "./app";

const journey = useJourney();
const pages = "/pages/userPackage/LiveClass/";
const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name });
/** Only those that can be chosen. */
const day = (page: Page, name: RegExp) =>
  page.getByRole("button", { name, disabled: false });
const session = (page: Page, title: string) =>
  page.getByRole("listitem").filter({ hasText: title });
const room = (page: Page, name: RegExp) => page.getByRole("dialog", { name });
/**
 * The same way in has four labels, depending on the page. Disabled buttons don't count, so a count
 * of 0 means that nobody can enter.
 */
const wayIn = (page: Page) =>
  page
    .getByRole("button", {
      name: /^(进入直播|进入教室|直播中|开始上课)$/,
      disabled: false,
    })
    .first();

afterEach(() => {
  vi.useRealTimers();
});

/** What is on air in the sample school is in this state: 0 not begun, below 0 over. */
function callSessions(path: string, state: number) {
  // Rewrites the finished answer as text, so every session marked 1 changes, however deep it lies
  // in the data: with state 0, "is_join":1 becomes "is_join":0. The sample data itself stays as it
  // is, and a later call for the same path replaces the former.
  journey.app.server.interfere.set(path, (_, run) =>
    JSON.parse(
      JSON.stringify(run()).replaceAll('"is_join":1', `"is_join":${state}`),
    ),
  );
}

test("students find their live classes by the day, enter, and are reminded", async () => {
  const page = await journey.open(`${pages}LiveClass`, { signedIn: true });
  await session(page, "长期股权投资").getByText("陈思远").waitFor();
  await button(page, "进入教室").click();
  await room(page, /三分屏直播间/).waitFor();
  // The room is a dialog with its own step in the history, so going back closes it and keeps the
  // calendar.
  await page.goBack();

  // Folded, the month is a single week, which may reach into the next or the last.
  const days = button(page, /^(今|\d+)( 有直播)?$/);
  expect(await days.count()).toBe(7);
  await button(page, "整月").click();
  // The shortest month has 28 days, so more than 27 can only be a whole month.
  await expect.poll(() => days.count()).toBeGreaterThan(27);

  // The list stays with its day while another month is looked through.
  await button(page, "下个月").click();
  await expect
    .poll(() => journey.received("/live/getMonthCalendar").length)
    .toBe(2);
  await session(page, "长期股权投资").waitFor();
  // The last day with a class in the month after this one, whose sessions are still open for a
  // reminder.
  await day(page, /^\d+ 有直播$/)
    .last()
    .click();
  const later = page.getByRole("listitem").filter({
    has: button(page, "预约直播"),
  });
  await later.first().getByRole("button", { name: "预约直播" }).click();
  await page.getByText("预约成功").waitFor();
  await button(page, "已预约").waitFor();
  expect(journey.received("/live/subscribe")).toHaveLength(1);

  // So long ago there were none.
  for (let i = 0; i < 3; i++) await button(page, "上个月").click();
  // One month ahead and three back leads to two months before today. The 15th lies far enough from
  // both ends of a month not to be mistaken for a day of its neighbours.
  await day(page, /^15$/).click();
  await page.getByText("暂无直播课").waitFor();
});

test("a session says when it has neither a teacher nor a recording", async () => {
  // Yesterday may lie in another week or month of the calendar.
  journey.app.server.interfere.set("/live/list", (body, answer) => {
    // The date is changed before answer() runs, so the server looks up yesterday whichever day the
    // page asked for, and the calendar needn't be turned.
    body.date = dayText(daysFromNow(-1));
    return answer();
  });
  const page = await journey.open(`${pages}LiveClass`, { signedIn: true });
  await session(page, "随堂答疑").getByText("暂无老师").waitFor();
  await session(page, "随堂答疑").getByText("未生成").waitFor();
});

test("the day tapped last is the one shown", async () => {
  const { interfere } = journey.app.server;
  const page = await journey.open(`${pages}LiveClass`, { signedIn: true });
  await button(page, "进入教室").waitFor();
  await button(page, "整月").click();
  let fail = () => {};
  interfere.set("/live/list", () => {
    // The first request takes this handler away with it. It then hangs until fail is called, while
    // the second tap gets the normal answer at once.
    interfere.delete("/live/list");
    return new Promise((_, reject) => {
      fail = () => reject(new Refusal("太慢了"));
    });
  });
  await day(page, /^\d+( 有直播)?$/)
    .first()
    .click();
  await day(page, /^今/).click();
  await button(page, "进入教室").waitFor();
  const late = page.waitForResponse(/live\/list/);
  fail();
  // The refusal of the first tap has arrived completely by now. It must not replace the sessions
  // of today, which was tapped last.
  await (await late).finished();
  await button(page, "整月").click();
  expect(await button(page, "进入教室").count()).toBe(1);
});

test("a class shows its current sessions first, and is shared by its own link", async () => {
  const { school } = journey.app.server;
  const route = `${pages}LiveClassInfoPage?id=601&title=直播大课`;
  const page = await journey.open(route, { signedIn: true });
  await page.getByRole("heading", { name: "直播大课" }).waitFor();
  await page.getByText("课程时长：1:28:40").first().waitFor();
  expect(await page.getByRole("heading", { level: 2 }).allInnerTexts()).toEqual(
    ["即将开始", "往期课程"],
  );
  expect(
    await page.getByRole("heading", { level: 3 }).allInnerTexts(),
  ).toContain("初级会计实务：长期股权投资一课讲透");
  await button(page, "看回放").first().click();
  await room(page, /课程回放/).waitFor();
  await page.goBack();
  await button(page, "预约直播").first().click();
  await button(page, "已预约").waitFor();
  expect(await sharedLink(page)).toMatch(
    /LiveClass\/LiveClassInfoPage\?shareId=1001&id=601$/,
  );

  // Changes the setting in the running sample school, so a page opened from here on sees it. With
  // 3, sessions can still be entered, but there is no button for sharing.
  storeSettings(school).know_store_auth_open = 3;
  // Opened without a title in its address, the page takes its heading from the school instead.
  const college = await journey.open(`${pages}LiveClassInfoPage?id=601`, {
    signedIn: true,
  });
  await college
    .getByRole("heading", { name: "初级会计名师直播大课" })
    .waitFor();
  await button(college, "进入教室").waitFor();
  expect(await button(college, "分享本页").count()).toBe(0);
});

test("recent sessions lead to their course before anybody may enter unpaid", async () => {
  const page = await journey.open(
    "/pages/listPackage/liveingDataPage/liveingDataPage",
    { signedIn: true },
  );
  await session(page, "护士资格").getByText("999人在学").waitFor();
  // The number of students is capped: 999 is still written out, beyond that 999+ appears.
  await session(page, "经济法基础").getByText("999+人在学").waitFor();
  await button(page, "预约直播").click();
  await button(page, "已预约").waitFor();
  await session(page, "口语陪练").getByRole("button").click();
  await page.waitForURL(/ShopDetailPage\?id=602/);
  // The unpaid session led to its course without asking for permission to enter a room.
  expect(journey.received("/live/getSign")).toHaveLength(0);
  await page.goBack();
  await session(page, "长期股权投资").getByRole("button").click();
  await room(page, /三分屏直播间/).waitFor();
});

test("web pages play lessons and recordings, and hold live rooms", async () => {
  const player = `${pages}LiveVidePlayerPage?id=77`;
  const page = await journey.open(
    `${player}&type=showplayer&video_id=5&token=t`,
    { signedIn: true },
  );
  // A frame locator is looked up anew at each use, so it still works after the page has been
  // loaded again.
  const frame = page.frameLocator("iframe");
  await frame.locator("video").waitFor();
  expect(journey.received("/live/getLiveUser")).toHaveLength(0);
  // The route is put into the query as well, so that the address differs in more than its hash. A
  // change of the hash alone would not load the app anew.
  const reopen = (route: string) =>
    page.goto(`${journey.app.url}?${encodeURIComponent(route)}#${route}`);
  await reopen(`${player}&type=playerback`);
  await frame.getByText("直播间 77 的示例回放").waitFor();
  await reopen(player);
  await frame.getByText("林小满，欢迎来到直播间 77").waitFor();

  const stranger = await journey.open(player);
  await button(stranger, "去登录").click();
  await stranger.waitForURL(/LoginPage/);

  journey.app.server.interfere.set("/live/getBjyToken", () => {
    throw new Refusal("回放已下架");
  });
  // Puts the list of classes into the history first, as the page that closing the alert should
  // return to.
  await reopen(`${pages}LiveClass`);
  await button(page, "进入教室").waitFor();
  await page.evaluate(
    (url) => (location.hash = url),
    `${pages}LiveVidePlayerPage?id=77&type=playerback`,
  );
  const dialog = page.getByRole("alertdialog", { name: "回放已下架" });
  await dialog.getByRole("button").click();
  await page.waitForURL(/LiveClass\/LiveClass$/);
});

const recent = "/live/recentLiveList";
const product = "/pages/shopPackage/ShopDetailPage/ShopDetailPage?id=601";

// Each page is paired with the request it repeats while a student waits, which is the one whose
// answers are changed.
test.each([
  ["/pages/mainPackage/NewHomePage/NewHomePage", recent],
  ["/pages/listPackage/liveingDataPage/liveingDataPage", recent],
  [`${pages}LiveClass`, "/live/list"],
  [`${pages}LiveClassInfoPage?id=601`, "/live/classLiveList"],
  [product, "/product/sourceList"],
  [
    "/pages/userPackage/trainCampPage/trainCampInfoPage?id=901&attr_id=9013",
    "/TrainCamp/getDayCourse",
  ],
])(
  "whoever waits on %s is let in when the class begins",
  async (route, path) => {
    const { interfere } = journey.app.server;
    callSessions(path, 0);
    const page = await journey.open(route, {
      signedIn: true,
      // The browser's clock has to be under control before the page sets its timers, or moving it
      // would not reach them.
      prepare: (phone) => phone.clock.install(),
    });
    await button(page, /^(预约直播|开始上课)$/)
      .first()
      .waitFor();
    expect(await wayIn(page).count()).toBe(0);

    // One question gets lost, which nobody needs to know.
    const lost = vi.fn(() => {
      // A refusal in answer to the repeated question. The spy counts the calls, so the test knows
      // that the question was asked and lost before it lets the class begin.
      throw new Refusal("太慢了");
    });
    interfere.set(path, lost);
    await page.clock.fastForward("01:00");
    await expect.poll(() => lost.mock.calls.length).toBeGreaterThan(0);
    callSessions(path, 1);
    // Asking must go on after a failure: the second minute brings the answer that opens the way
    // in.
    await page.clock.fastForward("01:00");
    await wayIn(page).waitFor();
    expect(await page.getByText("太慢了").count()).toBe(0);
  },
);

test.each([
  "/pages/mainPackage/NewHomePage/NewHomePage",
  "/pages/listPackage/StudyCenterPage/StudyCenterPage",
  "/pages/shopPackage/QuestionCenterPage/QuestionListPage",
])("back on %s a student gets into what has begun meanwhile", async (route) => {
  callSessions(recent, 0);
  const page = await journey.open(route, { signedIn: true });
  await button(page, "预约直播").first().click();
  await button(page, "已预约").first().waitFor();
  expect(await wayIn(page).count()).toBe(0);
  await page.evaluate((to) => (location.hash = to), `${pages}LiveClass`);
  await day(page, /^今/).waitFor();
  // The class begins while another page lies on top. No clock is moved here, so it is the return
  // that has to bring the news.
  callSessions(recent, 1);
  await page.goBack();
  await wayIn(page).waitFor();
});

test("what is asked each minute undoes no reminder, and is not asked under another page", async () => {
  const { interfere } = journey.app.server;
  const page = await journey.open(
    "/pages/mainPackage/NewHomePage/NewHomePage",
    { signedIn: true, prepare: (phone) => phone.clock.install() },
  );
  await button(page, "预约直播").waitFor();
  let send: (() => void) | undefined;
  interfere.set(recent, (_, run) => {
    // Taken when the question arrives, before the reminder is set. Sent afterwards, it still
    // describes the session as having none, and must not undo what the student did meanwhile.
    const answer = run();
    return new Promise((resolve) => (send = () => resolve(answer)));
  });
  await page.clock.fastForward("01:00");
  await expect.poll(() => send).toBeDefined();
  await button(page, "预约直播").click();
  await button(page, "已预约").waitFor();
  const late = page.waitForResponse(/recentLiveList/);
  send?.();
  await (await late).finished();
  interfere.clear();

  await page.evaluate((to) => (location.hash = to), `${pages}LiveClass`);
  await wayIn(page).click();
  await room(page, /直播间/).waitFor();
  const asked = () => journey.received(recent).length;
  // Two minutes pass from here, the first under the open room and the second after it has closed.
  // Just the second may ask for the day's list, hence ofDay + 1, and neither may ask for the
  // recent sessions of the page below.
  const [before, ofDay] = [asked(), journey.received("/live/list").length];
  await page.clock.fastForward("01:00");
  await page.goBack();
  await room(page, /直播间/).waitFor({ state: "hidden" });
  await page.clock.fastForward("01:00");
  await expect
    .poll(() => journey.received("/live/list").length)
    .toBe(ofDay + 1);
  expect(asked()).toBe(before);
  await page.goBack();
  await button(page, "已预约").waitFor();
});

test("the picture of a course leads into no room that has closed", async () => {
  const page = await journey.open(product, { signedIn: true });
  await expect.poll(() => button(page, "直播中").count()).toBe(2);
  await page.evaluate((to) => (location.hash = to), `${pages}LiveClass`);
  await day(page, /^今/).waitFor();
  // The class ends while the course lies under another page. Both buttons that led into the room
  // have to be gone after the return.
  callSessions("/product/sourceList", -1);
  await page.goBack();
  await button(page, "直播中").first().waitFor({ state: "hidden" });
});

test("on the next day the classes of that day are shown", async () => {
  const page = await journey.open(`${pages}LiveClass`, { signedIn: true });
  await button(page, "更多").click();
  await page.getByRole("heading", { name: "往期课程" }).waitFor();
  const tomorrow = Date.now() + dayLength;
  vi.useFakeTimers({ toFake: ["Date"], now: tomorrow });
  // The page needs the same new date as the test process. Otherwise its calendar would go on with
  // the old day.
  await page.clock.install({ time: tomorrow });
  await page.goBack();
  const date = dayText(tomorrow);
  await expect
    .poll(() => journey.bodies("/live/list").at(-1))
    .toMatchObject({ date });
  await page.getByRole("button", { name: /^今/, pressed: true }).waitFor();
});
