/*
 * Checks what students see of their booked lessons and held cards: the timetable with its
 * calendar, the sign-in page behind a code, the card pack and the campus school's own tab. A test
 * opens a page, acts on it and then looks at its words and at the requests the server got. The
 * number and dates of those requests matter as much as the words, because they show when a page
 * asks again and when it relies on what it knows. Time is moved only in the browser, so the dates
 * expected here come from the real day.
 */
import { readFile } from "node:fs/promises";
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type { LessonOrder, UserCard } from "../src/common/api/schedule_types";
import { dayAfter, dayLength, dayText } from "../sample-server/dates";
import { Refusal } from "../sample-server/school";
import { logIn, turnAway, useJourney } from "./app";

const journey = useJourney({ withBookings: true });
const folder = "/pages/schedulePackage";
const timetable = `${folder}/MyCourseTablePage/MyCourseTablePage`;
const signInPage = `${folder}/SignInPage/SignInPage`;
const cardPack = `${folder}/userCardPackPage/userCardPackPage`;
const myTab = "/pages/mainPackage/MemberCenterPage/CourseMemberCenterPage";

const today = () => dayText(Date.now());
/**
 * Strings must match the whole name, whereas a pattern may match a part of it.
 */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: typeof name === "string" });
const dialog = (page: Page) => page.getByRole("alertdialog");
/**
 * Counted from 0, the first day shown. That is today when the timetable opens, and the picked day
 * after a choice in the calendar.
 */
const dayAt = (page: Page, days: number) =>
  page.getByRole("tablist", { name: "日期" }).getByRole("tab").nth(days);
const asked = (path = "/ScheduleOrder/timetable") => journey.bodies(path);

/**
 * Lessons that can't be signed in to now have the same button, but disabled. Exactly one may be
 * enabled, or the click fails as ambiguous. The last button of the dialog is the one that agrees.
 */
async function signIn(page: Page) {
  await button(page, "上课签到").and(page.locator(":enabled")).click();
  await dialog(page).getByText("确认现在上课签到吗？").waitFor();
  await dialog(page).getByRole("button").last().click();
}

test("a lesson is signed in to from the timetable, which then says so and offers a review", async () => {
  const page = await journey.open(timetable, { signedIn: true });
  await signIn(page);
  await dialog(page).getByText("继续上课吧！").waitFor();
  await button(page, "返回订单").click();
  await page.getByText("已签到", { exact: true }).waitFor();
  expect(
    await button(page, "上课签到").and(page.locator(":enabled")).count(),
  ).toBe(0);
  // The row changed to 已签到 without the timetable being fetched a second time.
  expect(asked()).toHaveLength(1);
});

test("a sign-in whose answer is lost is done all the same, and the page below knows of it", async () => {
  const page = await journey.open(myTab, { signedIn: true });
  await button(page, "上课签到").waitFor();
  await button(page, "我的课表").click();
  // The server signs the student in, but the page sees a broken connection. It must still reach
  // the dialog that offers the way back.
  await page.route("**/ScheduleOrder/courseSign", async (route) => {
    await route.fetch();
    await route.abort();
  });
  await signIn(page);
  await button(page, "返回订单").click();
  await page.goBack();
  await expect.poll(() => button(page, "已签到").count()).toBe(2);
  // The tab and the timetable have each asked once.
  expect(asked()).toHaveLength(2);
});

test.each([timetable, myTab])(
  "a lesson that was moved has its new hour after a minute away: %s",
  async (route) => {
    const page = await journey.open(route, { signedIn: true });
    await button(page, "上课签到").first().waitFor();
    // Set after the first load, so the new hour can only come from a second request.
    journey.app.server.interfere.set(
      "/ScheduleOrder/timetable",
      (_, answer) => {
        const { list } = answer() as { list: LessonOrder[] };
        return { list: list.map((each) => ({ ...each, start_time: "05:55" })) };
      },
    );
    // From here on the page's clock is run by the test, and the minute passes at once.
    await page.clock.install();
    await page.evaluate(turnAway, [true]);
    await page.clock.fastForward(60_000);
    await page.evaluate(turnAway, [false]);
    await page.getByText("05:55").first().waitFor();
    expect(asked()).toHaveLength(2);
  },
);

test("a timetable that was left open overnight begins with the new day", async () => {
  const page = await journey.open(timetable, { signedIn: true });
  await dayAt(page, 0).click();
  // Only the page's clock moves on by three days; `today()` in this test remains the day it was
  // opened.
  await page.clock.setFixedTime(Date.now() + 3 * dayLength);
  // The strip still begins with the old day, so its fifth tab is four days after that. This very
  // day must be asked for and stay chosen, while the page learns that today is now another.
  await dayAt(page, 4).click();
  await expect.poll(() => asked().at(-1)?.date).toBe(dayAfter(today(), 4));
  await expect
    .poll(() =>
      page
        .getByRole("tablist")
        .getByRole("tab", { selected: true })
        .innerText(),
    )
    .toContain(String(Number(dayAfter(today(), 4).slice(8))));
  // The calendar is asked for by the page's new today, three days on.
  await expect
    .poll(() => asked("/ScheduleOrder/getMonthCalendar").at(-1)?.date)
    .toBe(dayAfter(today(), 3));
});

test("the calendar moves the timetable on to a later day, and back to today when it opens again", async () => {
  const page = await journey.open(timetable, { signedIn: true });
  await dayAt(page, 2).click();
  await expect.poll(() => asked().at(-1)?.date).toBe(dayAfter(today(), 2));

  await button(page, "全部").click();
  const sheet = page.getByRole("dialog", { name: "请选择日期" });
  await sheet.getByRole("button", { name: "下个月" }).click();
  // Every month has a 15th, and in the next month it always lies ahead. The name may go on after
  // the number.
  await sheet.getByRole("button", { name: /^15/, disabled: false }).click();
  await sheet.waitFor({ state: "hidden" });
  const [year, month] = today().split("-").map(Number);
  // `month` counts from 1 but `Date` counts from 0, so the same number means the next month. In
  // December, 12 runs over into January of the next year.
  const picked = dayText(+new Date(year!, month!, 15));
  await expect.poll(() => asked().at(-1)?.date).toBe(picked);
  await button(page, /下载课表/)
    .getByText(picked.replace(/-(\d+)-.*/, "年$1月"))
    .waitFor();
  // The strip now begins with the picked day.
  expect(await dayAt(page, 0).getAttribute("aria-selected")).toBe("true");

  await button(page, "全部").click();
  // Closed without a choice. Opening the calendar is enough to bring the timetable back to today.
  await sheet.getByRole("button", { name: "关闭" }).click();
  await page.getByRole("tab", { name: /今天/ }).waitFor();
  await expect.poll(() => asked().at(-1)?.date).toBe(today());
});

test("what is booked can be taken over into the phone's calendar", async () => {
  const page = await journey.open(timetable, { signedIn: true });
  // The wait for the download is set up before the tap that starts it.
  const saved = page.waitForEvent("download");
  await button(page, /下载课表/).click();
  const file = await saved;
  expect(file.suggestedFilename()).toBe("我的课表.ics");
  const text = await readFile(await file.path(), "utf8");
  const { list } = (await journey.call("/ScheduleOrder/timetable", {
    status: 1,
  })) as { list: LessonOrder[] };
  // The digits end before a time of day, so DTSTART:20310415T090000 is cut to its date and can be
  // compared with today.
  const starts = text.match(/DTSTART:\d+/g) ?? [];
  expect(starts).toContain(`DTSTART:${today().replaceAll("-", "")}`);
  // The file must hold more than a single answer of the server does.
  expect(starts.length).toBeGreaterThan(list.length);
});

test("a full day is loaded page by page, and without a login there is only the way to it", async () => {
  // A real lesson is the pattern for the invented ones, so it is fetched before the answers are
  // replaced.
  const { list } = (await journey.call("/ScheduleOrder/timetable")) as {
    list: LessonOrder[];
  };
  // Whatever was asked up to here is left out of the comparisons below.
  const before = asked().length;
  journey.app.server.interfere.set("/ScheduleOrder/timetable", ({ page }) => {
    const rows = (count: number, from: number) =>
      Array.from({ length: count }, (_, i) => ({
        ...list[0],
        id: from + i,
        start_time: `第${from + i}节`,
      }));
    // Page 1 is full with lessons 1 to 10; page 2 has just 11 and 12. A short page is the last, so
    // no third one may be asked for.
    return { list: Number(page) === 1 ? rows(10, 1) : rows(2, 11) };
  });
  const page = await journey.open(timetable);
  await button(page, "去登录").click();
  // Without a login the page doesn't even try to load, and so has no error to show either.
  expect(asked()).toHaveLength(before);
  expect(await dialog(page).count()).toBe(0);
  await logIn(page);
  // Reaching the end of the list is what loads the next page.
  await page.getByText("第10节").scrollIntoViewIfNeeded();
  await page.getByText("第12节").waitFor();
  expect(
    asked()
      .slice(before)
      .map((body) => body.page),
  ).toEqual([1, 2]);
});

test("the page behind the code lists what waits for the student, who may be refused or go on to the review", async () => {
  const page = await journey.open(signInPage, { signedIn: true });
  await page.getByText("识别出1个待签到课程").waitFor();
  journey.app.server.interfere.set("/ScheduleOrder/courseSign", () => {
    throw new Refusal("签到还没有开始");
  });
  await signIn(page);
  await dialog(page).getByText("签到还没有开始").waitFor();
  await dialog(page).getByRole("button").click();

  // The refusal left the lesson waiting, so the same page can try again once the real handler is
  // back.
  journey.app.server.interfere.clear();
  await signIn(page);
  // Looked for within the dialog, so that a button of the same name on the page doesn't count.
  await button(page, "返回").and(dialog(page).getByRole("button")).waitFor();
  await button(page, "给个评价").click();
  await page.waitForURL(/toCommentPage\?id=\d+/);
  await page.goBack();
  // What has been signed in to still counts as found.
  await page.getByText("识别出1个待签到课程").waitFor();
  await page.getByText("已签到", { exact: true }).waitFor();
});

test("the page behind the code says that nothing waits only when it knows", async () => {
  const { interfere } = journey.app.server;
  interfere.set("/ScheduleOrder/timetable", () => {
    throw new Refusal("稍后再来");
  });
  const page = await journey.open(signInPage, { signedIn: true });
  const none = page.getByText("未识别到待签到课程");
  await page.getByText("请求异常~").waitFor();
  // The failure is on the screen by now, so this finds out whether the page also claims that
  // nothing waits.
  expect(await none.count()).toBe(0);
  // Nor does its bell stand there without words.
  expect(await page.locator("main > header").count()).toBe(0);
  // The same request now succeeds with an empty list, and only this allows the words that nothing
  // waits.
  interfere.set("/ScheduleOrder/timetable", () => ({ list: [] }));
  await button(page, "重试").click();
  await none.waitFor();
});

test("held cards are shown by kind, with one card's rules unfolded at a time", async () => {
  journey.app.server.interfere.set(
    "/ScheduleUserCard/list",
    ({ page, card_type }, answer) => {
      if (card_type !== "3") return answer();
      const [card] = answer() as UserCard[];
      // Ten cards with ids of their own fill page 1, which makes the list ask for page 2. That one
      // is empty and ends it. Other kinds keep their real answer.
      return Array.from({ length: Number(page) === 1 ? 10 : 0 }, (_, i) => ({
        ...card,
        id: i + 1,
      }));
    },
  );
  const page = await journey.open(cardPack, { signedIn: true });
  const rules = button(page, /^使用规则说明/);
  await rules.first().click();
  await page.getByText("激活方式").waitFor();
  await rules.nth(1).click();
  // Unfolding the second card's rules folds up those of the first.
  expect(await page.getByText("激活方式").count()).toBe(1);
  expect(await rules.first().getAttribute("aria-expanded")).toBe("false");

  await page.getByRole("tab", { name: "期限卡" }).click();
  // The cards of the former kind must be gone first, or the next check might find one of them.
  await page.getByText("剩余可用").first().waitFor({ state: "detached" });
  await page
    .getByText(/^有效期至：/)
    .first()
    .waitFor();
  await page.getByRole("tab", { name: "储值卡" }).click();
  await rules.nth(9).scrollIntoViewIfNeeded();
  await expect
    .poll(() => asked("/ScheduleUserCard/list").at(-1))
    .toMatchObject({ card_type: "3", page: 2 });
  // The empty second page neither adds a card nor takes one away.
  expect(await rules.count()).toBe(10);
});

test("the campus school's own tab greets strangers and leads them to the login, then shows today's lessons", async () => {
  const page = await journey.open(myTab);
  await page.getByText("今日暂无未学课程哦~").waitFor();
  // A stranger is told that there are no lessons without the server being asked.
  expect(asked()).toEqual([]);
  await button(page, "会员卡包").click();
  await logIn(page);
  // Appears only after the login, on the tab from which the student was sent there.
  await page.getByText("关注：0").waitFor();
  await signIn(page);
  await button(page, "返回订单").click();
  expect(await button(page, "已签到").count()).toBe(2);
  await button(page, /^课程订单/).click();
  await page.waitForURL(/MyOrderListPage\?status=0/);
});

test("lessons that fail to come are no free day", async () => {
  journey.app.server.interfere.set("/ScheduleOrder/timetable", () => {
    throw new Refusal("系统繁忙");
  });
  const page = await journey.open(myTab, { signedIn: true });
  // A failure must be shown as one, with a way to try again, and not as a day without lessons.
  await button(page, "加载失败，点击重试").waitFor();
  journey.app.server.interfere.clear();
  await button(page, "加载失败，点击重试").click();
  await button(page, "上课签到").waitFor();
});
