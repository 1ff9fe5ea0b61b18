/** A session at a campus, the course it belongs to and whoever teaches it. */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type { ScheduleSession } from "../src/common/api/schedule_types";
import { dayAfter, dayText } from "../sample-server/dates";
import { drawFinger, useJourney } from "./app";

const journey = useJourney({ withBookings: true });
/**
 * Worked out at each call, by the clock of the test and not that of the page.
 */
const today = () => dayText(Date.now());
const folder = "/pages/schedulePackage";
const sessionPage = `${folder}/appointmentDetailPage/appointmentDetailPage`;
const coursePage = `${folder}/appointmentDetailPage/courseDetailPage`;
const teacherPage = `${folder}/teacherHomePage/teacherHomePage`;

/**
 * A string also matches within a longer name: 关注 would find 已关注 too. Where that matters, the tests
 * ask for the exact name.
 */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name });
/** The innermost section with such a heading. */
const rows = (page: Page) =>
  page
    .locator("section", { has: page.getByRole("heading", { name: /课表/ }) })
    .last()
    .getByRole("listitem");

/**
 * Asks the server directly, without a page, for the first ten sessions at campus 1. Type 0 stands
 * for classes and 2 for packages, which are asked for without a date.
 */
async function sessionsOf(
  class_type: number,
  date = "",
): Promise<ScheduleSession[]> {
  const body = { class_type, shop_id: 1, date, page: 1, limit: 10 };
  return (await journey.call(
    "/ScheduleCourse/list",
    body,
  )) as ScheduleSession[];
}

test("a class says where it is and who comes, and is booked on its day", async () => {
  const date = dayAfter(today(), 1);
  // The sample data must hold a class for tomorrow that can be booked and has an assistant.
  const session = (await sessionsOf(0, date)).find(
    ({ can_buy, assistant }) => can_buy === 1 && assistant.length > 0,
  )!;
  // What a code says counts for more than the rest of its link.
  const scene = encodeURIComponent(`id=${session.id}&date=${date}`);
  const page = await journey.open(
    `${sessionPage}?id=1&shop_id=1&scene=${scene}`,
    { signedIn: true },
  );
  await page.getByRole("main").getByText(session.list_name).first().waitFor();

  const sheet = page.getByRole("dialog");
  // The map fails at first. After `unroute` the same button must bring it up, so a failure isn't
  // remembered.
  await page.route("**/map/**", (route) => route.abort());
  await button(page, /查看地图/).click();
  await sheet.getByText("地图加载失败").waitFor();
  await button(page, "关闭").click();
  await sheet.waitFor({ state: "hidden" });
  await page.unroute("**/map/**");
  await button(page, /查看地图/).click();
  await sheet.locator("img[src*=map_marker]").waitFor();
  const tile = sheet.locator("img[src*='/map/']").first();
  await tile.waitFor();
  // Also where the app keeps its address from others.
  expect(await tile.getAttribute("referrerpolicy")).toMatch(/origin/);
  // A tap beside the sheet is none on its cross.
  await page.mouse.click(200, 60);
  // This button can be pressed only if the sheet is still open after the tap beside it.
  await button(page, "关闭").click();
  await sheet.waitFor({ state: "hidden" });

  await button(page, "约课用户").click();
  await sheet.getByText(`余${session.rest_number}`).waitFor();
  await button(page, "关闭").click();

  await button(page, /首次体验价/).click();
  await page.waitForURL(/createOrderPage/);
  // The route stands behind the #, where `URL` sees no parameters. Without that sign,
  // /#/pages/x?id=5 becomes //pages/x?id=5 and id can be read.
  const { searchParams } = new URL(page.url().replace("#", ""));
  expect(Object.fromEntries(searchParams)).toMatchObject({
    id: String(session.id),
    date,
    is_hole: "0",
  });
});

test("the teacher's classes of the day are all listed, also the one that is open", async () => {
  const date = dayAfter(today(), 1);
  const [session] = await sessionsOf(0, date);
  // The list now holds nothing but the open session, so the section below would be empty if the
  // page left that one out. The session itself had to be fetched before this.
  journey.app.server.interfere.set("/ScheduleCourse/list", () => [session]);
  const page = await journey.open(
    `${sessionPage}?id=${session!.id}&shop_id=1&date=${date}`,
  );
  // The name also stands elsewhere on the page, so it is looked for in this section only.
  await page
    .locator("section", { hasText: /^老师其他课程/ })
    .getByText(session!.list_name)
    .waitFor();
});

test("a session keeps its time and place when a student or an assistant has left", async () => {
  const date = dayAfter(today(), 1);
  const [session] = await sessionsOf(0, date);
  // People who have left are null in the reply. The entry after the null must still be shown, even
  // with no picture.
  journey.app.server.interfere.set("/ScheduleCourse/detail", (_, run) => ({
    ...(run() as ScheduleSession),
    order_users: [null, { avatar: "", nickname_two: "林同学" }],
    assistant: [null],
  }));
  const page = await journey.open(
    `${sessionPage}?id=${session!.id}&shop_id=1&date=${date}`,
  );
  await page.getByText("地点:").waitFor();
  await button(page, "约课用户").click();
  await page.getByText("林同学").waitFor();
});

test("a package is booked whole, and whoever is signed out signs in first", async () => {
  const [offer] = await sessionsOf(2);
  const page = await journey.open(`${sessionPage}?id=${offer!.id}&shop_id=1`);
  await page.getByText(`/${offer!.ctable!.class_time_count}节`).waitFor();
  await page.getByRole("heading", { name: "上课校区" }).waitFor();
  // A package has no single length. `count()` doesn't wait, so the headings above have to be there
  // first.
  expect(await page.getByText("时长:").count()).toBe(0);
  await button(page, /首次体验价/).click();
  await page.waitForURL(/LoginPage/);
});

test("a timetable shows the classes of the chosen day, and more of them on demand", async () => {
  // A real session serves as the pattern for the invented ones, so it is fetched before the routes
  // are set.
  const [sample] = await sessionsOf(0, dayAfter(today(), 1));
  const page = await journey.open();
  // The test steers the handler below through these two: `isDown` makes requests fail, and
  // `release` lets the answer go that is held back.
  let isDown = false;
  let release: (() => void) | undefined;
  const asked: string[] = [];
  // A day with eleven classes; on the next one a single class, which can't be booked.
  await page.route("**/ScheduleCourse/list", async (route) => {
    const { date, page: number } = route.request().postDataJSON() as {
      date: string;
      page: number;
    };
    // Noted before anything is decided, so failed requests are in the list as well.
    asked.push(`${date} ${number}`);
    if (isDown) return route.abort();
    const isFirst = date === today();
    // Only the first request for the other day is held. `release` stays set after that, so later
    // ones are answered at once.
    if (!isFirst && !release) await new Promise<void>((go) => (release = go));
    const names = !isFirst
      ? ["明天的课"]
      : number === 1
        ? Array.from({ length: 10 }, (_, i) => `今天${i + 1}`)
        : ["今天11"];
    // The ids are 100 to 109 on page 1 and 200 on page 2, so no two classes of today share one.
    const data = names.map((list_name, i) => ({
      ...sample,
      id: number * 100 + i,
      list_name,
      can_buy: isFirst ? 1 : 0,
    }));
    return route.fulfill({ json: { status: 200, msg: "", data } });
  });
  // The real answer is kept except for its days, which are cut down to two tabs, today and
  // tomorrow.
  await page.route("**/ScheduleCourse/courseDetail", async (route) => {
    const response = await route.fetch();
    const reply = (await response.json()) as { data: object };
    const day = (value: string, is_today: number) => ({
      value,
      title: value.slice(5),
      weekday: is_today ? "周一" : "周二",
      is_today,
    });
    const dates_array = [day(today(), 1), day(dayAfter(today(), 1), 0)];
    await route.fulfill({
      json: { ...reply, data: { ...reply.data, dates_array } },
    });
  });
  await page.goto(`${journey.app.url}#${coursePage}?id=1&shop_id=1`);
  // A new hash alone doesn't load the document again. The reload does, with both routes in place.
  await page.reload();
  await expect.poll(() => rows(page).count()).toBe(10);

  const more = button(page, "查看更多");
  isDown = true;
  await more.click();
  await button(page, "确定").click();
  expect(await rows(page).count()).toBe(10);
  isDown = false;
  await more.click();
  await expect.poll(() => rows(page).count()).toBe(11);
  // After the failure the same page 2 is asked for again. Had the page counted on regardless, the
  // eleventh class would be skipped.
  expect(asked.slice(-2)).toEqual([`${today()} 2`, `${today()} 2`]);
  // One class doesn't fill a page of ten, so there is nothing more to ask for.
  await more.waitFor({ state: "detached" });

  // The other day answers late: by then the student is back at the first.
  const tomorrow = page.getByRole("tab", { name: /周二/ });
  await tomorrow.click();
  await expect.poll(() => rows(page).count()).toBe(0);
  await page.getByRole("tab", { name: /今天/ }).click();
  await expect.poll(() => rows(page).count()).toBe(10);
  // Until the request is really being held, `release` is unset and calling it would do nothing.
  await expect.poll(() => release).toBeTruthy();
  const late = page.waitForResponse(/ScheduleCourse\/list/);
  release?.();
  await late;
  // The late answer has a single class. Ten rows show that it was dropped, as its day is no longer
  // the chosen one.
  expect(await rows(page).count()).toBe(10);

  await tomorrow.click();
  await rows(page).getByText("明天的课").waitFor();
  expect(await button(page, "预约明天的课").isDisabled()).toBe(true);
});

test("photos are enlarged by two fingers, leafed through and saved", async () => {
  const photos = ["lake", "river", "none"].map(
    (name) => `/pictures/campus/${name}.png`,
  );
  journey.app.server.interfere.set("/ScheduleTeacher/detail", (_, answer) => ({
    ...(answer() as object),
    head_imgs: photos,
  }));
  const page = await journey.open(`${teacherPage}?id=7&shop_id=1`);
  await page.route("**/none.png", (route) => route.abort());
  // A double tap, and the preview is still being fetched.
  await button(page, "查看全部3张图片").evaluate((opener: HTMLElement) => {
    opener.click();
    opener.click();
  });
  const preview = page.getByRole("dialog", { name: "图片预览" });
  const photo = preview.locator("img").first();
  // Undefined while the photo isn't visible, so polling goes on until it fills the screen's width
  // of 390.
  const width = async () => (await photo.boundingBox())?.width;
  await expect.poll(width).toBe(390);

  // Playwright's own touchscreen only taps, so the two fingers are sent through the browser's
  // DevTools protocol.
  const phone = await page.context().newCDPSession(page);
  // `apart` is the distance of each finger from the middle at 195. The fingers go from 40 to 80
  // pixels apart, which doubles the photo from 390 to 780.
  for (const apart of [20, 30, 40]) {
    await phone.send("Input.dispatchTouchEvent", {
      type: apart === 20 ? "touchStart" : "touchMove",
      touchPoints: [195 - apart, 195 + apart].map((x) => ({ x, y: 400 })),
    });
  }
  await phone.send("Input.dispatchTouchEvent", {
    type: "touchEnd",
    touchPoints: [],
  });
  await expect.poll(width).toBe(2 * 390);

  // A swipe of 370 pixels to the left. The photo is twice as wide as the screen and hidden by 195
  // on either side, so one swipe is enough to reach its edge.
  const leaf = async () => {
    const right = { x: 380, y: 400 };
    await (
      await drawFinger(page, right, { x: 10, y: 400 })
    )();
  };
  // To the edge of the photo, and on to the next.
  await leaf();
  await leaf();
  await preview.getByText("2 / 3").waitFor();
  // The type tells saving from showing: an img element loads its picture as "image", not as
  // "fetch". The photo must be the second, the one in view.
  const saved = page.waitForRequest(
    (request) =>
      request.resourceType() === "fetch" && request.url().endsWith(photos[1]!),
  );
  await button(page, "保存图片").click();
  await saved;
  await page.keyboard.press("ArrowRight");
  await preview.getByText("图片加载失败").waitFor();
  // A tap closes the preview even when its photo couldn't be loaded.
  await page.touchscreen.tap(195, 400);
  await preview.waitFor({ state: "detached" });
});

test("a teacher is followed, and no longer", async () => {
  const page = await journey.open(`${teacherPage}?id=7&shop_id=1`, {
    signedIn: true,
  });
  const follow = page.getByRole("button", { name: "关注", exact: true });
  // The server does it, but its answer is lost: the next tap must not undo it.
  const collect = "**/ScheduleCourse/collect";
  // `route.fetch()` lets the server do its work, then `abort()` shows the page a broken
  // connection. The page still offers 关注, although the teacher is followed already.
  await page.route(collect, async (route) => {
    await route.fetch();
    await route.abort();
  });
  await follow.click();
  await button(page, "确定").click();
  await page.unroute(collect);
  await follow.click();
  await page.getByText("关注成功").waitFor();
  // After the reload the state comes from the server and not from what the page remembered.
  await page.reload();
  await button(page, "已关注").click();
  await page.getByText("取消关注成功").waitFor();
  await button(page, /^关注/).waitFor();

  // The sheet with all days also opens what can't be booked.
  await page.getByRole("button", { name: "查看全部", exact: true }).click();
  await page
    .getByRole("dialog")
    .getByRole("button", { name: /班课/ })
    .first()
    .click();
  await page.waitForURL(/appointmentDetailPage\?id=\d+&shop_id=1&date=/);
});
