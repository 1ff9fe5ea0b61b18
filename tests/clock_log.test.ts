/*
 * Checks what camps keep on record: the members' log with its likes, the student's own log, the
 * day posters and the notices. Most cases are made by changing the server's own answer in one
 * place, so that the remaining data stays realistic. Refusals are put in for a moment and then
 * cleared, to see that the page keeps its state and can go on. The last tests open the student's
 * own pages without a login and expect to be led to it.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { Refusal } from "../sample-server/school";
import type { ClockLogEntry, ClockTask } from "../src/common/api/clock";
import { useJourney } from "./app";

const journey = useJourney();
const other = "/pages/otherPackage";
const services = `${other}/clockServicePage`;

/**
 * Other list items can be on the page too. The words 完成了 pick out the log's entries.
 */
const entries = (page: Page) =>
  page.locator("li").filter({ hasText: "完成了" });

test("members see who has clocked in, page by page, and what they like stays liked", async () => {
  const route = `${other}/clockDetailPage/clockDetailPage?id=1101`;
  const { interfere } = journey.app.server;
  // Holds the last row of the page answered before, for use in the next answer.
  let last: unknown[] = [];
  interfere.set("/Clock/getExamLog", (body, answer) => {
    // Page 2 then begins with a row that page 1 has already shown. The list has to recognise it:
    // 20 entries are expected below, where a plain append would give 21.
    const rows = answer() as unknown[];
    // Whoever clocks in meanwhile moves the last entry on to the next page.
    if (body.page === 2) rows.unshift(...last);
    last = rows.slice(-1);
    return rows;
  });
  const page = await journey.open(route, { signedIn: true });
  await page.getByRole("button", { name: "知道了" }).click();
  await expect.poll(() => entries(page).count()).toBe(10);
  await entries(page).last().scrollIntoViewIfNeeded();
  // Scrolls on past the last entry to the end of the page, where more is loaded.
  await page.mouse.wheel(0, 5000);
  await expect.poll(() => entries(page).count()).toBe(20);

  // A locator looks for its element anew at each use, so this one still works after the reload.
  const heart = entries(page).nth(1).getByRole("button", { name: /^赞/ });
  const likes = Number(await heart.innerText());
  interfere.set("/article/commentLike", () => {
    throw new Refusal("操作太频繁");
  });
  await heart.click();
  const message = page.getByRole("alertdialog");
  await message.getByText("操作太频繁").waitFor();
  await message.getByRole("button").click();
  // Read after the message has been closed, so the refusal has arrived. Number and mark must both
  // be as they were before the press.
  expect(await heart.innerText()).toBe(String(likes));
  expect(await heart.getAttribute("aria-pressed")).toBe("false");

  // Drops the changed log along with the refusal, so from here on the server answers by itself.
  interfere.clear();
  await heart.click();
  await expect.poll(() => heart.innerText()).toBe(String(likes + 1));
  await page.reload();
  await page.getByRole("button", { name: "知道了" }).click();
  await expect.poll(() => heart.getAttribute("aria-pressed")).toBe("true");
  // A second press takes the like back, and the number returns to where it began.
  await heart.click();
  await expect.poll(() => heart.innerText()).toBe(String(likes));
});

test("what members did stays when its task is deleted", async () => {
  const { interfere } = journey.app.server;
  // Place 0 is falsy, so just the first entry loses its task. All 10 entries must still be listed.
  interfere.set("/Clock/getExamLog", (_, answer) =>
    (answer() as ClockLogEntry[]).map((entry, place) =>
      place ? entry : { ...entry, clockcontent: null },
    ),
  );
  const route = `${other}/clockDetailPage/clockDetailPage?id=1101`;
  const page = await journey.open(route, { signedIn: true });
  await page.getByText("完成了：任务已删除").waitFor();
  expect(await entries(page).count()).toBe(10);
});

test("a day that was made up stands in the student's log, and earns no poster", async () => {
  // Handed in for an earlier day before the page is opened. The two files are joined by a comma:
  // the picture is offered as a button, the PDF is shown by its path.
  await journey.call("/Clock/homeWorkSubmit", {
    content_id: 110104,
    content: "第四天的错题",
    file_url: "/pictures/homework/notes-1.png,/media/homework/notes.pdf",
  });
  const page = await journey.open(`${services}/MyStudyLogPage?id=1101`, {
    signedIn: true,
  });
  const first = page.locator("li").first();
  await first.getByText("第四天的错题").waitFor();
  await first.getByText("类型： 答题打卡").waitFor();
  await first.getByRole("button", { name: "查看图片" }).waitFor();
  await first.getByText("/media/homework/notes.pdf").waitFor();

  await page.goto(`${journey.app.url}#${services}/dayClockLogPage?id=1101`);
  await page.getByText("已坚持打卡 3 天").waitFor();
  const posters = page.getByRole("button", { name: /^查看第\d张日签$/ });
  // Two posters for three days: the day that was made up counts among the days but has no poster.
  await expect.poll(() => posters.count()).toBe(2);
  await posters.last().click();
  await page.getByRole("dialog").locator("img").waitFor();
});

test("an exam that is being marked has no score yet", async () => {
  const { interfere } = journey.app.server;
  // The exam waiting for its mark has the score -1. It is put into both answers, as the log and
  // the chapters each read their own.
  interfere.set("/Clock/getExamLog", (_, answer) =>
    (answer() as ClockLogEntry[]).map((entry) => ({
      ...entry,
      clockcontent: { ...entry.clockcontent, way: 3 },
      practice: { show_time: "01:00", q_number: 5, score: -1 },
    })),
  );
  interfere.set("/Clock/all", (_, answer) =>
    (answer() as ClockTask[]).map((task) => ({
      ...task,
      way: 3,
      taks_done: 1,
      my: { practice_id: 1, status: 1, score: -1 },
    })),
  );
  for (const route of [
    `${services}/MyStudyLogPage?id=1101`,
    `${other}/clockChaptersPage/clockChaptersPage?id=1101`,
  ]) {
    const page = await journey.open(route, { signedIn: true });
    await page.getByText("批阅中").first().waitFor();
    // Matches -1 at the start of a text or after a full-width colon, where a score would stand. A
    // file name such as notes-1.png doesn't count.
    expect(await page.getByText(/^-1|：-1/).count()).toBe(0);
  }
});

test("notices are unread until they have been opened, in a sheet or on their page", async () => {
  const page = await journey.open(`${services}/clockNoticePage`, {
    signedIn: true,
  });
  // The title is used as a pattern, so ^ can demand that a name begins with it. That is how a read
  // notice is told from one with 未读 in front.
  const notice = (title: string) =>
    page.getByRole("button", { name: new RegExp(title) }).first();
  await notice("未读 打卡提醒 今天").click();
  const sheet = page.getByRole("dialog");
  await sheet.getByText("今天的打卡任务已经开放").waitFor();
  await sheet.getByRole("button", { name: "关闭" }).click();

  await notice("未读 班群迁移通知").click();
  await page.getByText("原群保留到月底").last().waitFor();
  const { interfere } = journey.app.server;
  // Set while the notice is open, so that the list fails when the student comes back to it.
  interfere.set("/KnowStoreMessage/list", () => {
    throw new Refusal("系统繁忙");
  });
  await page.goBack();
  const again = page.getByRole("button", { name: "点击加载更多" });
  await again.waitFor();
  interfere.clear();
  // A real one scrolls there first, which asks again as well.
  await again.dispatchEvent("click");
  await notice("^班群迁移通知").waitFor();
  await notice("^打卡提醒 今天").waitFor();
  // Of the three, this one was never opened. It has to remain unread after the list has been
  // loaded again.
  await notice("未读 作业点评").waitFor();
});

test.each([
  "MyStudyLogPage?id=1101",
  "clockNoticePage",
  "clockNoticeDetailPage?id=112",
  "dayClockLogPage?id=1101",
])("%s leads a signed-out student to the login", async (route) => {
  // Opened without signing in, so the page itself has to offer the way to the login.
  const page = await journey.open(`${services}/${route}`);
  await page.getByRole("button", { name: "去登录" }).click();
  await page.waitForURL(/LoginPage/);
});
