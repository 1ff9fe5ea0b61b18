/*
 * Journeys through the article page: what a reader sees before and after paying, the comments, the
 * likes, and how pictures and sounds in the text behave. Most of them open an article by its id
 * and replace single server replies through interfere, often by running the real answer first and
 * changing its result. Checks of the page are paired with the requests that the server received,
 * so that a message on the screen alone is not enough. Sending fails on purpose in several places,
 * to see that neither a text nor a like is lost or counted twice.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { checkLedger } from "../sample-server/payments";
import { Refusal } from "../sample-server/school";
import type { ArticleComment, ArticleDetail } from "../src/common/api/article";
import { useJourney } from "./app";

const journey = useJourney();
const article = "/pages/shopPackage/InformationPage/InformationDetailPage";
/**
 * A string has to match the whole name, a pattern any part of it.
 */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: typeof name === "string" });

test("a shared article shows its beginning, what unlocks it, and leads to others", async () => {
  // Encoded as a whole, so that its own = and & don't split the outer query: it travels as
  // id%3D5%26shareId%3D77. The 77 has to end up in the phone's storage.
  const scene = encodeURIComponent("id=5&shareId=77");
  const page = await journey.open(`${article}?id=1&scene=${scene}`);
  await page.getByRole("heading", { name: /综合素质作文/, level: 2 }).waitFor();
  expect(
    await page.evaluate(() => localStorage.getItem("quorvel.share_id")),
  ).toBe("77");

  await button(page, /面试试讲十分钟/).click();
  await page.getByRole("heading", { name: /面试试讲/, level: 2 }).waitFor();
  await page.getByText("没有学生也要提问").waitFor();
  await page.goBack();
  await button(page, "开通会员查看全部").click();
  await page.getByText("欢迎来到启明网校").waitFor();
});

test("pictures from WeChat's articles are asked for without telling who asks", async () => {
  const picture = (host: string) => `https://${host}/a.png`;
  // The second host is there for comparison: the referer may be missing for the first only.
  const hosts = ["mmbiz.qpic.cn", "school.example"];
  const { interfere } = journey.app.server;
  interfere.set("/article/detail", async (_, answer) => ({
    ...((await answer()) as object),
    content: hosts.map((host) => `<img src="${picture(host)}">`).join(),
  }));
  // Keeps for each picture's address whether its request named the page it came from.
  const asked = new Map<string, boolean>();
  await journey.open(`${article}?id=1`, {
    prepare: async (page) => {
      // Set up before the app loads, so no picture is asked for unseen. The requests are then
      // dropped, and neither host is needed.
      await page.route(/a\.png/, (route) => {
        const request = route.request();
        asked.set(request.url(), "referer" in request.headers());
        return route.abort();
      });
    },
  });
  await expect
    .poll(() => Object.fromEntries(asked))
    .toEqual({
      "https://mmbiz.qpic.cn/a.png": false,
      "https://school.example/a.png": true,
    });
});

test("a sound in an article doesn't play on under the next page", async () => {
  journey.app.server.interfere.set("/article/detail", (_, answer) => ({
    ...(answer() as ArticleDetail),
    content: '<audio controls src="/media/a.mp3"></audio>',
  }));
  const page = await journey.open(`${article}?id=5`);
  // The replaced content goes to the next article as well, which then has a player of its own, so
  // the locator is narrowed to one.
  const sound = page.locator(".rich-text audio").first();
  // play() gives back a promise that evaluate waits for, so the sound is running before the page
  // is left.
  await sound.evaluate((player: HTMLMediaElement) => player.play());
  await button(page, /面试试讲十分钟/).click();
  await page.getByRole("heading", { name: /面试试讲/, level: 2 }).waitFor();
  await expect
    .poll(() => sound.evaluate((player: HTMLMediaElement) => player.paused))
    .toBe(true);
});

test("a comment is kept until it is sent, and goes to whom it was written for", async () => {
  const { interfere } = journey.app.server;
  const page = await journey.open(`${article}?id=1`, { signedIn: true });
  const text = page.getByPlaceholder("在这写下评价~");
  const submit = button(page, "提交");
  await button(page, "回复褚云").click();
  // With nothing written yet there is nothing to send.
  expect(await submit.isDisabled()).toBe(true);
  await text.fill("同问，已经解决了");
  interfere.set("/article/comment", () => {
    throw new Refusal("系统繁忙");
  });
  await submit.click();
  await page.getByText("系统繁忙").waitFor();
  await button(page, "确定").click();
  // The refused comment did reach the server. Afterwards the button must work again with the text
  // still in the field, so that a second tap is enough.
  await expect.poll(() => journey.received("/article/comment").length).toBe(1);
  await expect.poll(() => submit.isEnabled()).toBe(true);
  expect(await text.inputValue()).toBe("同问，已经解决了");

  interfere.clear();
  await submit.click();
  await page.getByRole("alertdialog", { name: "评论成功" }).waitFor();
  await button(page, "确定").click();
  // The selector "+ li" takes the entry directly after this one, so the reply has to stand right
  // below the comment it answers.
  const row = page.getByRole("listitem").filter({ hasText: "褚云" });
  await row.locator("+ li").filter({ hasText: "同问，已经解决了" }).waitFor();

  await button(page, /写评论/).click();
  // Once a comment is sent its draft is gone, and the new one starts empty.
  expect(await text.inputValue()).toBe("");
  await text.fill("写得真好");
  await submit.click();
  await page.getByRole("listitem").filter({ hasText: "写得真好" }).waitFor();
  // The refused try counts too: twice under comment 104, then 0 for a comment that answers nobody.
  expect(
    journey.received("/article/comment").map(({ body }) => body.parent_id),
  ).toEqual([104, 104, 0]);
});

test("among thousands of comments only those near the screen are drawn, and a new one moves none away", async () => {
  const { interfere } = journey.app.server;
  interfere.set("/article/getComments", (_, answer) => {
    const comments = answer() as ArticleComment[];
    // The texts differ in length so that the rows differ in height: number 70 repeats its sentence
    // 11 times, as 70 % 60 is 10. The ids start at 20,000 and run on without a repeat.
    const more = Array.from({ length: 3000 }, (_, index) => ({
      ...comments[0],
      id: 20_000 + index,
      content: `第${index}条。`.repeat(1 + (index % 60)),
      replies: [],
    }));
    return [...comments, ...more];
  });
  const page = await journey.open(`${article}?id=1`, { signedIn: true });
  const rows = page.getByRole("listitem").filter({ hasText: "回复" });
  await rows.filter({ hasText: "第0条" }).waitFor();
  // More than 3000 comments are loaded, so a count below 200 shows that the rest are not in the
  // document.
  expect(await rows.count()).toBeLessThan(200);

  const read = rows.filter({ hasText: "第70条" });
  // Row 70 doesn't exist until the screen comes near it. Scrolling to the last drawn row brings
  // further ones, until it is among them.
  while (!(await read.count())) {
    await rows.last().scrollIntoViewIfNeeded();
  }
  await read.scrollIntoViewIfNeeded();
  // Measured from the top of the screen, so it changes if the row being read is pushed away.
  const place = async () => (await read.boundingBox())?.y ?? 0;
  const before = await place();
  const first = await rows.first().innerText();
  await button(page, /写评论/).click();
  await page.getByPlaceholder("在这写下评价~").fill("写得真好");
  await button(page, "提交").click();
  await button(page, "确定").click();
  // A changed first row tells that the list has taken in the new comment. Measured earlier, the
  // place would be compared with itself.
  await expect.poll(() => rows.first().innerText()).not.toBe(first);
  await expect
    .poll(async () => Math.abs((await place()) - before))
    .toBeLessThan(3);
});

test("a like can be taken back, and asks for a login first", async () => {
  let page = await journey.open(`${article}?id=1`);
  await button(page, "赞 206").click();
  await page.waitForURL(/H5LoginPage/);
  // The guest's tap leads to the login and must not send a like.
  expect(journey.received("/article/commentLike")).toHaveLength(0);

  page = await journey.open(`${article}?id=1`, { signedIn: true });
  await button(page, "赞 206").click();
  await page.getByText("点赞成功").waitFor();
  await button(page, "赞 207").click();
  await page.getByText("已取消点赞").waitFor();

  // Done, but the answer is lost: the next tap must not be taken for another like.
  journey.app.server.interfere.set("/article/commentLike", (_, answer) => {
    answer();
    throw new Refusal("系统繁忙");
  });
  await button(page, "赞 206").click();
  await button(page, "确定").click();
  // Despite the error the page has to show 207, the state that the server really holds.
  await button(page, "赞 207").waitFor();
});

test("a sold article opens once it is paid for", async () => {
  const page = await journey.open(`${article}?id=6`, { signedIn: true });
  const choosePayment = async () => {
    await button(page, "购买查看全部").click();
    await page.getByText("¥3.9").waitFor();
    // The second tap meets the mask of the sheet that opens.
    await button(page, "立即购买").dblclick();
    await button(page, "立即支付").click();
  };
  // A payment that is broken off leaves the article locked, and the same steps must work a second
  // time.
  await choosePayment();
  await button(page, "取消支付").click();
  await page.getByText("支付失败").waitFor();
  await choosePayment();
  await button(page, "支付成功").click();
  // The text behind the payment appears on the same page, without a reload by the test.
  await page.getByText("成本法看分红").waitFor();
  expect(await button(page, "购买查看全部").count()).toBe(0);
  // Comes last, when the school holds both the cancelled and the finished purchase.
  checkLedger(journey.app.server.school);
});
