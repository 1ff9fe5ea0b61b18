/** Lessons of courses and training camps: playing, going on another day, and what the school learns of it. */
import type { Page } from "playwright-core";
import { afterEach, expect, test, vi } from "vitest";
import { Refusal } from "../sample-server/school";
import type { LessonMedia } from "../src/common/api/study";
import { useJourney, logIn } from "./app";

const journey = useJourney();
const product = "/pages/shopPackage/ShopDetailPage/ShopDetailPage?id=303";
const lessonPage = "/pages/shopPackage/MediaStudyPage/MediaStudyPage";
const campPage = "/pages/shopPackage/MediaStudyPage/MediaStudyCampPage";

// Some tests move the Date of the test process a day ahead. Without the reset that date would leak
// into the tests after them.
afterEach(() => {
  vi.useRealTimers();
});

const row = (page: Page, name: string) =>
  page.getByRole("listitem").filter({ hasText: name, visible: true });
const lesson = (page: Page, name: string) =>
  row(page, name).getByRole("button", { name: "学习" });
/**
 * Whole seconds, so that the result can be compared directly with the time of a report.
 */
const second = (page: Page, kind: "video" | "audio") =>
  page
    .locator(`${kind}[src]`)
    .evaluate((player: HTMLMediaElement) => Math.floor(player.currentTime));

/** Plays from there until the school has been told. */
async function playAt(page: Page, place: number, address = "/study/log") {
  // Counted before playing starts, so that an earlier report can't pass for the one that is
  // awaited here.
  const told = journey.received(address).length;
  await page
    .locator("video[src], audio[src]")
    .evaluate(async (player: HTMLMediaElement, from) => {
      // Browsers may refuse to start a player with sound when no tap preceded it; a muted one is
      // let through.
      player.muted = true;
      await player.play();
      // The place is set once play() has resolved, when the media has loaded far enough to be
      // moved.
      player.currentTime = from;
    }, place);
  await expect
    .poll(() => journey.received(address).length)
    .toBeGreaterThan(told);
  // Paused only after the report has come in. From then on the place stands still, so callers can
  // read it with second() and expect the same number in the report sent on leaving.
  await page
    .locator("video[src], audio[src]")
    .evaluate((player: HTMLMediaElement) => player.pause());
}

/**
 * Pairs of lesson id and second, in the order in which they reached the server. The time is turned
 * into a number, so that its form in the request doesn't matter to the comparisons.
 */
const reports = (address = "/study/log") =>
  journey
    .received(address)
    .map(({ body }) => [body.source_id, Number(body.time)] as const);

test("a half-watched video goes on at its second the next day, and the catalogue knows", async () => {
  const page = await journey.open(product, { signedIn: true });
  await page.getByRole("button", { name: "去学习" }).click();
  await expect.poll(() => second(page, "video")).toBe(125);
  await playAt(page, 200);
  // Playing went on between the jump to 200 and the pause, so the exact second has to be read from
  // the player rather than assumed.
  const stopped = await second(page, "video");
  await page.goBack();
  await expect.poll(() => reports().at(-1)).toEqual([3030101, stopped]);
  await page.getByRole("button", { name: "基础护理" }).click();
  // Dividing by 3 gives the percentage of a lesson of 300 seconds, rounded down: stopped at 200 it
  // reads 66%, at 201 it reads 67%.
  await row(page, "考点梳理")
    .getByText(`学习进度${Math.floor(stopped / 3)}%`)
    .waitFor();

  const tomorrow = Date.now() + 86_400_000;
  // Only Date is replaced. Real timers keep running, which the polling and waiting below depend
  // on.
  vi.useFakeTimers({ toFake: ["Date"], now: tomorrow });
  const nextDay = await journey.open(`${lessonPage}?goodsId=303`, {
    signedIn: true,
  });
  await expect.poll(() => second(nextDay, "video")).toBe(stopped);
  // The chapter that holds it is open.
  await row(nextDay, "考点梳理").getByAltText("正在学习").waitFor();
});

test("a lesson that was put away open doesn't set the course back when it is left", async () => {
  const page = await journey.open(product, { signedIn: true });
  await page.getByRole("button", { name: "去学习" }).click();
  await playAt(page, 200);
  const stopped = await second(page, "video");
  // Changing the hash opens another page without reloading the app, so the lesson stays in the
  // history with its player, and goBack returns to it.
  await page.evaluate(
    () => (location.hash = "/pages/userPackage/MyUserInfo/MyUserInfo"),
  );
  await expect.poll(() => reports().at(-1)).toEqual([3030101, stopped]);

  // On another phone the student goes on.
  await journey.call("/study/log", { source_id: 3030002, time: 150 });
  // Reports up to here are set aside; what the slice below holds was sent after the return to the
  // lesson.
  const told = reports().length;
  await page.goBack();
  await page.locator("video[src]").waitFor();
  await page.goBack();
  await page.getByRole("button", { name: "去学习" }).waitFor();
  // A report sent on leaving would still be under way at first. Waiting until the network is quiet
  // keeps the empty result from being reached too early.
  await page.waitForLoadState("networkidle");
  expect(reports().slice(told)).toEqual([]);
});

test("a look at other lessons moves no place, and reports name the lesson that played", async () => {
  const page = await journey.open(`${lessonPage}?goodsId=303`, {
    signedIn: true,
  });
  await playAt(page, 200);
  await lesson(page, "备考时间表").click();
  await expect.poll(() => second(page, "audio")).toBe(135);
  await lesson(page, "开课第一讲").click();
  await page.locator("video[src]").waitFor();
  await lesson(page, "考情与题型分析").click();
  await page.getByText("先读大纲").waitFor();
  await expect.poll(() => reports().at(-1)).toEqual([3030003, 5]);
  // The text was reported last, with 5 as its time. All reports before it must name the video that
  // played first, so neither opening the audio lesson at 135 nor loading the next video counted as
  // progress.
  const others = reports().slice(0, -1);
  expect(others.every(([id]) => id === 3030101)).toBe(true);
});

test("who sees a lesson out is praised, once", async () => {
  const page = await journey.open(`${lessonPage}?id=3030101&goodsId=303`, {
    signedIn: true,
  });
  await page.locator("video[src]").waitFor();
  // Close to the end of the 300 seconds, so that the lesson is over after a moment of playing.
  await playAt(page, 297);
  await page.getByRole("dialog").getByAltText("学习奖励").click();
  await page.mouse.click(195, 830);
  await page.getByRole("dialog").waitFor({ state: "hidden" });
  // Reporting the end of the same lesson again is answered with null, so there is nothing to
  // praise a second time.
  const again = { source_id: 3030101, time: 299 };
  expect(await journey.call("/study/log", again)).toBe(null);
});

test("a new course shows its lessons; one that can't be had leads back", async () => {
  // Signs in as another student, who doesn't have the course yet: the page offers to claim it
  // before it offers to study.
  const { mobile } = journey.student("13900000001").user;
  const page = await journey.open(product, { signedIn: mobile });
  await page.getByRole("button", { name: "免费领取" }).click();
  await page.getByRole("button", { name: "去学习" }).click();
  await lesson(page, "开课第一讲").waitFor();
  expect(await page.locator("video").count()).toBe(0);
  await page.getByRole("tab", { name: "简介" }).last().click();
  await page.getByRole("tab", { name: "目录" }).last().click();
  // Set only now that the lessons are listed, so that the refusal meets the one tapped next.
  journey.app.server.interfere.set("/study/source", () => {
    throw new Refusal("课时已下架");
  });
  await lesson(page, "开课第一讲").click();
  await page.getByText("课时已下架").waitFor();
  await page.getByRole("button", { name: "确定" }).click();
  await page.getByRole("button", { name: "去学习" }).waitFor();
});

test("a last lesson that was removed leaves the others to choose from", async () => {
  journey.app.server.interfere.set("/study/source", (body, run) => {
    // Just the lesson the student stopped at is refused. The others get their normal answer
    // through run(), so one of them can be chosen after the alert.
    if (body.source_id === 3030101) throw new Refusal("课时已删除");
    return run();
  });
  const page = await journey.open(product, { signedIn: true });
  await page.getByRole("button", { name: "去学习" }).click();
  await page.getByText("课时已删除").waitFor();
  await page.getByRole("button", { name: "确定" }).click();
  await lesson(page, "备考时间表").click();
  // An audio element need not be visible, so being attached is all that can be waited for.
  await page.locator("audio[src]").waitFor({ state: "attached" });
  // It is still the page that was opened without a lesson.
  expect(page.url()).toMatch(/[?&]id=0\b/);
});

test("a text closes when the school refuses it, not when its report gets lost", async () => {
  const page = await journey.open(product, { signedIn: true });
  await page.getByRole("button", { name: "去学习" }).click();
  const lost = page.waitForEvent("requestfailed", (request) =>
    request.url().endsWith("/study/log"),
  );
  // Aborted inside the browser, the report doesn't reach the server at all. The text must stay
  // open, since no one has refused it.
  await page.route("**/study/log", (route) => route.abort());
  await lesson(page, "考情与题型分析").click();
  await lost;
  await page.getByText("先读大纲").waitFor();
  await lesson(page, "备考时间表").click();
  await page.locator("audio[src]").waitFor({ state: "attached" });

  // Reports must get through again, because the second half needs an answer from the server: a
  // refusal, which closes the lesson.
  await page.unroute("**/study/log");
  journey.app.server.interfere.set("/study/log", () => {
    throw new Refusal("课程已过期");
  });
  await lesson(page, "考情与题型分析").click();
  await page.getByText("课程已过期").waitFor();
  await page.getByRole("button", { name: "确定" }).click();
  await page.getByRole("button", { name: "去学习" }).waitFor();
});

test("a lesson of a training camp goes on, and starts over once it was finished", async () => {
  const open = (id: number) =>
    journey.open(`${campPage}?id=${id}&goodsId=901&attr_id=9011`, {
      signedIn: true,
    });
  const half = await open(90102);
  await expect.poll(() => second(half, "audio")).toBe(132);
  await playAt(half, 150, "/TrainCamp/log");
  expect(reports("/TrainCamp/log")[0]?.[0]).toBe(90102);

  // The counterpart to the half-heard lesson: this one was finished before, so it starts at 0
  // instead of at its last second.
  const finished = await open(90101);
  // Until it has loaded, every player stands at 0.
  await expect
    .poll(() =>
      finished
        .locator("video[src]")
        .evaluate((player: HTMLMediaElement) => player.readyState),
    )
    .toBeGreaterThan(1);
  // A readyState above 1 means that the data at the current place is loaded, so this 0 is where
  // the lesson really starts.
  expect(await second(finished, "video")).toBe(0);
  await finished.getByRole("button", { name: "返回" }).click();
  await finished.locator("video").waitFor({ state: "detached" });
  // Leaving at 0 must send nothing, or the finished lesson would be set back.
  expect(reports("/TrainCamp/log").some(([id]) => id === 90101)).toBe(false);
});

test.each([
  ["video", "重试", `${lessonPage}?id=3030101&goodsId=303`],
  ["audio", "播放", `${lessonPage}?id=3030002&goodsId=303`],
] as const)(
  "%s that breaks off, or that the phone loads anew, goes on there",
  async (kind, again, address) => {
    const page = await journey.open(address, { signedIn: true });
    await page.locator(`${kind}[src]`).waitFor({ state: "attached" });
    await playAt(page, 200);
    // Calling load() resets the element and drops its place to 0, as when the phone loads the
    // media anew. The page has to bring it back to 200 or later by itself.
    await page
      .locator(`${kind}[src]`)
      .evaluate((player: HTMLMediaElement) => player.load());
    await expect.poll(() => second(page, kind)).toBeGreaterThanOrEqual(200);
    // The file itself is intact; the made-up error event is enough to bring the page to its
    // broken-off state, where a tap on the button must resume.
    await page
      .locator(`${kind}[src]`)
      .evaluate((player) => player.dispatchEvent(new Event("error")));
    await page.getByRole("button", { name: again, exact: true }).click();
    await page
      .locator(`${kind}[src]`)
      .evaluate((player: HTMLMediaElement) => player.play());
    // In whole seconds this means at least 201, so the player has moved on and not just returned
    // to its place.
    await expect.poll(() => second(page, kind)).toBeGreaterThan(200);
    await page.getByRole("button", { name: "返回" }).click();
    await page.locator(kind).waitFor({ state: "detached" });
    expect(reports().at(-1)?.[1]).toBeGreaterThanOrEqual(200);
  },
);

test("a lesson without contents says so, and may be asked for again", async () => {
  const page = await journey.open(`${lessonPage}?id=3030101&goodsId=303`, {
    signedIn: true,
  });
  await page.locator("video[src]").waitFor();
  // An empty list stands in for the lesson's media. The page must say so and keep the video that
  // is already open.
  journey.app.server.interfere.set("/study/source", async () => []);
  await lesson(page, "备考时间表").click();
  await page.getByText("这节课暂时没有内容").waitFor();
  expect(await page.locator("video[src]").count()).toBe(1);
  journey.app.server.interfere.clear();
  await lesson(page, "备考时间表").click();
  await page.locator("audio[src]").waitFor({ state: "attached" });
});

test("a lesson that needs a login leads there, and is open after it", async () => {
  const page = await journey.open(
    `${campPage}?id=90102&goodsId=901&attr_id=9011`,
  );
  await page.getByRole("button", { name: "去登录" }).click();
  await logIn(page);
  await expect.poll(() => second(page, "audio")).toBe(132);
});

test("a recording that isn't ready opens no empty player", async () => {
  // The normal answer is kept except for its video, so the missing recording is the one thing that
  // differs.
  journey.app.server.interfere.set("/study/source", (_, run) => ({
    ...(run() as LessonMedia),
    video: null,
  }));
  const page = await journey.open(`${lessonPage}?goodsId=303&id=3030104`, {
    signedIn: true,
  });
  await page.getByRole("button", { name: "播放回放" }).click();
  await page
    .getByRole("alertdialog", { name: "课程视频还没有准备好" })
    .waitFor();
  expect(page.url()).toContain(lessonPage);
});
