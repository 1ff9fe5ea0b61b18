/*
 * Opens packs of files and question sheets as guests, students and members would, and follows each
 * file to the page, player, download or dialog it leads to. The row helper finds entries in the
 * main part of a page, while button finds controls by their exact name. Answers of the server are
 * altered or refused through interfere, and slow files are held back by a browser route. Moves
 * between pages are made through the hash where the app must go on running in the same document.
 */
import type { Page, Route } from "playwright-core";
import { expect, test } from "vitest";
import {
  navigation,
  storeSettings,
} from "../sample-server/families/shop_index";
import { Refusal } from "../sample-server/school";
import type { PackFile } from "../src/common/api/resource_pack";
import { sharedLink, useJourney } from "./app";

const journey = useJourney();
const folder = "/pages/otherPackage/wordCenterPage";
const packPage = `${folder}/wordDetailPage`;
const filePage = `${folder}/wordStudyPage`;

/**
 * A string matches a part of the name here, so a row is found although its button has further
 * words. Keeping to the main part leaves out buttons of the tab bar with the same name.
 */
const row = (page: Page, name: string | RegExp) =>
  page.getByRole("main").getByRole("button", { name });
/**
 * The whole name must match: a search for 播放 would otherwise also find longer names that contain
 * it.
 */
const button = (page: Page, name: string) =>
  page.getByRole("button", { name, exact: true });

test("every kind of file opens in its own way, members' files for members", async () => {
  const page = await journey.open(`${packPage}?id=1`, { signedIn: true });
  const rows = page.getByRole("main").getByRole("listitem");
  await expect.poll(() => rows.count()).toBe(10);
  // Each scroll may load a further page, which moves the end of the list down. Scrolling is
  // therefore part of what is repeated until the 10 rows have become 25.
  await expect
    .poll(async () => {
      await rows.last().scrollIntoViewIfNeeded();
      return rows.count();
    })
    .toBe(25);

  // The wait must begin before the tap, or a quick download could be over before anyone listens.
  const download = page.waitForEvent("download");
  await row(page, "职业理念：考点速记表").click();
  expect((await download).suggestedFilename()).toBe("考点速记表.pdf");

  await row(page, "职业理念：高分笔记").click();
  await page.getByText("先背框架").waitFor();
  await page.goBack();
  // The student comes back to the full list and needn't scroll through its pages again.
  expect(await rows.count()).toBe(25);

  // Gold is what the student has, silver isn't.
  await row(page, "职业理念：睡前磨耳朵").click();
  await page.waitForURL(`**${filePage}?id=1003&pack_id=1&name=*`);
  await button(page, "播放").waitFor();
  await page.goBack();
  await row(page, "教育法规：考前答疑回放").click();
  await page.waitForURL(/LiveVidePlayerPage\?.*token=\w+&type=showplayer/);
  await page.goBack();
  await row(page, "职业理念：考前答疑回放").click();
  await page.getByText("开通会员畅享更多会员权益！").waitFor();
  await button(page, "取消").click();
  expect(page.url()).toContain(packPage);
  // Cancelling has left the student on the pack, so the same row can be tapped again, this time to
  // go on to the membership.
  await row(page, "职业理念：考前答疑回放").click();
  await button(page, "开通会员").click();
  await page.waitForURL(/MyUsercenterPage\?level_id=4&type=1/);
});

// The late document either arrives or fails. In neither case may the page that was left still open
// a file or show an error.
test.each(["continue", "abort"] as const)(
  "a slow document leaves alone whoever has gone on to another page: %s",
  async (end) => {
    const page = await journey.open(`${packPage}?id=1`, { signedIn: true });
    let opened = 0;
    page.on("download", () => (opened += 1));
    // A route that is neither continued nor aborted keeps its request waiting, so the document is
    // as slow as the test wants.
    const held: Route[] = [];
    await page.route(/\.pdf/, (route) => held.push(route));
    await row(page, "职业理念：考点速记表").click();
    await expect.poll(() => held.length).toBe(1);
    await page.evaluate((to) => (location.hash = to), `${packPage}?id=4`);
    await row(page, "职业理念：考点速记表").waitFor({ state: "hidden" });
    // Calls continue or abort on the held request, as the case names it.
    await held[0]![end]();
    // There is no event to wait for when nothing is to happen, so some real time has to pass
    // before the checks.
    await page.waitForTimeout(1000);
    expect(opened).toBe(0);
    expect(await page.getByRole("alertdialog").count()).toBe(0);
  },
);

test("a recording goes on where this student has stopped", async () => {
  const file = { pack_id: 1, source_id: 1003 };
  const route = `${filePage}?id=1003&pack_id=1&name=录音`;
  const page = await journey.open(route, { signedIn: true });
  await button(page, "播放").click();
  await page.locator("audio[src]").evaluate((player: HTMLMediaElement) => {
    player.currentTime = 200;
  });
  await expect
    .poll(() => journey.received("/ResourcePack/log").at(-1)?.body)
    .toMatchObject({ pack_id: "1", source_id: 1003 });
  const stored = await journey.call("/ResourcePack/sourceDetail", file);
  // The recording has played on since the jump to 200, so the stored place may be later but not
  // earlier.
  expect((stored as PackFile).last_time).toBeGreaterThanOrEqual(200);
  await page.reload();
  // The player gets its place some time after the reload, hence the polling.
  await expect
    .poll(() =>
      page
        .locator("audio[src]")
        .evaluate((player: HTMLMediaElement) => player.currentTime),
    )
    .toBeGreaterThanOrEqual(200);

  const guest = await journey.open(route);
  await guest.getByText("请先登录~").waitFor();
});

test("a question sheet is practised, gone on with, or its report read", async () => {
  const page = await journey.open(`${packPage}?id=3`, { signedIn: true });
  const sheet = row(page, "综合素质必刷题");
  await sheet.click();
  await page.getByText("您有已完成的练题，是否查看报告?").waitFor();
  await button(page, "查看报告").click();
  await page.waitForURL(/TestReportPage\?id=\d+/);
  await page.getByText("总题数").waitFor();
  await page.goBack();

  await sheet.click();
  // Starting again makes a new practice (practice_from=0), while going on takes up the old one
  // (practice_from=1). The count of createPractice is thus 1 after this and must still be 1 after
  // the sheet has been continued.
  await button(page, "重新开始").click();
  await page.waitForURL(/packPracticePage\?.*practice_from=0/);
  // The request may reach the server later than the address changes.
  await expect
    .poll(() => journey.received("/question/createPractice").length)
    .toBe(1);
  await page.getByText("1/10").first().waitFor();
  await page.goBack();

  await sheet.click();
  await page.getByText("您上次有未完成的练题，是否继续?").waitFor();
  await button(page, "继续答题").click();
  await page.waitForURL(/packPracticePage\?.*practice_from=1/);
  await page.getByText("1/10").first().waitFor();
  expect(journey.received("/question/createPractice")).toHaveLength(1);
  await page.goBack();

  await row(page, "整理中的习题单").click();
  await page.getByText("习题单题目为0").waitFor();

  const guest = await journey.open(`${packPage}?id=3`);
  await row(guest, "综合素质必刷题").click();
  await guest.waitForURL(/H5LoginPage/);
});

test("a locked analysis in a question sheet leads to the banks on sale", async () => {
  // The question is the server's own; analyze_power comes after the spread and so replaces the
  // value in it.
  journey.app.server.interfere.set("/question/detail", (_, run) => ({
    ...(run() as object),
    analyze_power: 0,
  }));
  const practice = await journey.call("/question/createPractice", {
    practice_type: "packquestion",
    target_id: 8101,
    question_ids: [10001],
  });
  const page = await journey.open(
    `/pages/examPackage/examCenterPage/packPracticePage?practice_id=${practice}&question_ids=10001&mode=lianti&state=complate`,
    { signedIn: true },
  );
  await page.getByText("去开通").click();
  await page.waitForURL(/QuestionListPage/);
});

test("packs on the merchant's tab bar have their names, and are shared as pages of their own", async () => {
  const { school } = journey.app.server;
  const path_url = "/pages/mainPackage/wordCenterPage/wordCenterPage";
  const pageRef = { id: 159, path_url, default_param: "" };
  // Put at the front, these become the first tabs. Both share one page and differ only in
  // page_param, which is the number of the pack: the link shared from 书单 has id=2.
  navigation(school).unshift(
    { name: "书单", page: pageRef, page_param: 2 },
    { name: "刷题", page: pageRef, page_param: 3 },
  );
  const page = await journey.open(undefined, { signedIn: true, ios: true });
  await page.getByRole("button", { name: /跳过/ }).click();
  const title = (name: string) =>
    page.getByRole("heading", { name, exact: true });
  await title("书单").waitFor();
  // Changing between tabs of the same page must replace the title and the mark in the bar, though
  // the page itself stays the same.
  for (const name of ["刷题", "书单"]) {
    await button(page, name).click();
    await title(name).waitFor();
    expect(await page.locator("nav [aria-current]").allInnerTexts()).toEqual([
      name,
    ]);
  }
  // A tab is a place to start from, so it has no way back.
  expect(await button(page, "返回").count()).toBe(0);
  await page.getByText("正在秒杀 直降29.00元").waitFor();
  const link = await sharedLink(page);
  // The shared address is that of the pack's own page and not of the tab, which another reader of
  // the link may not have.
  expect(link).toContain(`${packPage}?shareId=1001&id=2`);
  await page.reload();

  await row(page, "四六级核心词汇便携手册").click();
  await page.waitForURL(/GoodsDetailPage\?id=103/);

  // The link is a full address, of which open takes the route behind the hash.
  const friend = await journey.open(link.split("#")[1], { ios: true });
  await friend.getByText("正在秒杀 直降29.00", { exact: true }).waitFor();
});

test("where question banks have no pictures, the tab shows none, and other packs as few as need be", async () => {
  storeSettings(journey.app.server.school).question_has_img = 0;
  const center = "/pages/mainPackage/wordCenterPage/wordCenterPage";
  // Counting doesn't wait, so a row must be there first; otherwise a page still empty would pass
  // as one without pictures.
  const pictures = async (route: string) => {
    const page = await journey.open(route);
    await page.getByRole("main").getByRole("listitem").first().waitFor();
    return page.locator("li .product-cover").count();
  };
  expect(await pictures(`${center}?id=4`)).toBe(0);
  // Pack 4 has pictures on its own page, though the tab shows none for it. Pack 6 has none there
  // either.
  expect(await pictures(`${packPage}?id=4`)).toBeGreaterThan(0);
  expect(await pictures(`${packPage}?id=6`)).toBe(0);
});

test("a pack that is gone says so and leads back; a file that can't be fetched says so too", async () => {
  const page = await journey.open(`${packPage}?id=1`);
  journey.app.server.interfere.set("/ResourcePack/sourceDetail", () => {
    throw new Refusal("文件已下架");
  });
  await row(page, "职业理念：考点速记表").click();
  await page.getByText("文件已下架").waitFor();
  await button(page, "确定").click();
  // Pack 1 stays behind in the history. Confirming that pack 99 doesn't exist leads back to it,
  // which its row at the end proves.
  await page.evaluate((to) => (location.hash = to), `${packPage}?id=99`);
  await page.getByRole("alertdialog").getByText("资料包不存在").waitFor();
  await button(page, "确定").click();
  await row(page, "职业理念：考点速记表").waitFor();
});

const campGroup =
  "/pages/userPackage/trainCampCenterPage/trainCourseServicePage";
const clockGroup = "/pages/otherPackage/clockServicePage/courseServicePage";

// The second value tells whether the group has a code to show; without one, a notice must take its
// place.
test.each([
  [`${campGroup}?id=9011`, true],
  [`${campGroup}?id=9021`, false],
  [`${clockGroup}?id=1101`, true],
  [`${clockGroup}?id=1102`, false],
])("%s shows the code of the group, if there is one", async (route, exists) => {
  const page = await journey.open(route, { signedIn: true });
  await (
    exists
      ? page.getByRole("img", { name: "班群二维码" })
      : page.getByText("暂未配置服务群")
  ).waitFor();
});

test("the group of a camp is for those who are signed in", async () => {
  const page = await journey.open(`${campGroup}?id=9011`);
  await button(page, "去登录").click();
  await page.waitForURL(/H5LoginPage/);
});
