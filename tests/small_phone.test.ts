/*
 * Opens pages at the sizes of small or turned phones and checks that their content fits, can be
 * read and can be reached with a finger. Fit is measured in the browser, from scroll widths,
 * element boxes and hit tests, instead of being compared with pictures. Where the usual data is
 * too tame, a test first sets interfere for a path: its callback gets the server's normal answer
 * and returns it with some fields replaced. That has to happen before the page is opened, or the
 * page would load the usual data.
 */
import type { Locator, Page } from "playwright-core";
import { expect, test } from "vitest";
import { dayAfter, dayText } from "../sample-server/dates";
import type { ProductDetail } from "../src/common/api/product";
import type { QuestionDetail } from "../src/common/api/question";
import type { ScheduleSession } from "../src/common/api/schedule_types";
import { drawFinger, useJourney } from "./app";

const journey = useJourney();

const examPackage = "/pages/examPackage/examCenterPage";

/** By how many pixels the content is wider than its box. */
const overhang = (box: Locator) =>
  box.evaluate((element) => element.scrollWidth - element.clientWidth);

/** Draws a finger across the middle of the page, as a right-hander would to turn back a leaf. */
async function swipeRight(page: Awaited<ReturnType<typeof journey.open>>) {
  // Touches sent through the browser's debugging protocol pass through its own gesture handling,
  // which events made by a script in the page do not. Such a session exists in Chromium only.
  const phone = await page.context().newCDPSession(page);
  // The protocol wants an empty list of points when the finger is lifted, hence the optional x.
  const touch = (type: "touchStart" | "touchMove" | "touchEnd", x?: number) =>
    phone.send("Input.dispatchTouchEvent", {
      type,
      touchPoints: x === undefined ? [] : [{ x, y: 450 }],
    });
  await touch("touchStart", 40);
  // Ten moves of 30 pixels take the finger from 40 to 340, nearly across a page 360 wide. The
  // pauses spread them over at least 120 ms, so that they arrive as a drawn line and not as a
  // single jump.
  for (let x = 70; x <= 340; x += 30) {
    await touch("touchMove", x);
    await page.waitForTimeout(12);
  }
  await touch("touchEnd");
}

test("a question missed without a network is told of once, and comes by itself", async () => {
  const page = await journey.open(
    `${examPackage}/chapterPracticePage?id=50103&product_id=501&practice_type=chapter`,
    { signedIn: true, width: 360, height: 640 },
  );
  const options = page.locator(".scroll [aria-checked]");
  // The click waits for the first question, so the page is loaded before the network goes.
  await options.first().click();

  // Only the next question is there already.
  await page.context().setOffline(true);
  await page.getByRole("button", { name: /答题卡/ }).click();
  // The fifth question lies beyond the one that was fetched ahead, so it can't be shown offline.
  await page.getByRole("button", { name: /^第5题/ }).click();
  const message = page.getByRole("alertdialog");
  await message.getByRole("button", { name: "确定" }).click();
  await message.waitFor({ state: "hidden" });
  // The message has been closed and the question is still missing; no options of another question
  // may stand in its place.
  expect(await options.count()).toBe(0);

  // Nothing is tapped from here on: the question has to load by itself once the network is back.
  await page.context().setOffline(false);
  await options.first().waitFor();
});

test("a sideways swipe that nothing takes does not leave the page", async () => {
  const page = await journey.open(
    "/pages/listPackage/StudyCenterPage/StudyCenterPage",
    { signedIn: true, width: 360, height: 640 },
  );
  // Going on from the study centre leaves a page in the history, so a swipe taken as "back" would
  // have somewhere to go.
  await page.getByRole("button", { name: "错题巩固" }).click();
  await page.getByText("我的错题").waitFor();
  for (let swipe = 0; swipe < 3; swipe++) {
    await swipeRight(page);
    // The address is read without waiting at the end, so each swipe gets time to show its effect.
    await page.waitForTimeout(400);
  }
  expect(page.url()).toContain("practiceWrongListPage");
});

// Chinese text may break between almost any two characters, while the Latin name offers no place
// to break at all. The two therefore overflow for different reasons.
test.each([
  "二〇二七年教师资格证笔试全科系统精讲加冲刺密押班赠教材",
  "TeacherCertificate2027CompleteCourseWithBooksAndPapers",
])("a long name of a version stays on its sheet: %s", async (name) => {
  journey.app.server.interfere.set("/product/detail", (_body, answer) => {
    const product = answer() as ProductDetail;
    // Every version gets the long name, so it doesn't matter which one the sheet has chosen.
    const specs = product.specs.map((spec) => ({ ...spec, name }));
    return { ...product, specs };
  });
  const page = await journey.open(
    "/pages/shopPackage/ShopDetailPage/GoodsDetailPage?id=106",
    { signedIn: true, width: 360, height: 640 },
  );
  await page.getByRole("button", { name: "立即购买" }).click();
  const sheet = page.getByRole("dialog");
  await sheet.getByText("已选：").waitFor();
  // scrollWidth is never smaller than clientWidth, so 0 means that nothing sticks out sideways.
  expect(await overhang(sheet)).toBe(0);
});

test("a long name of a level stays on its teacher's card", async () => {
  const date = dayAfter(dayText(Date.now()), 1);
  const query = { class_type: 0, shop_id: 1, date, page: 1, limit: 1 };
  // The session is asked of the server, so no id has to be written down here. With an empty list,
  // listed would be undefined and the test would stop when its id is read.
  const [listed] = (await journey.call(
    "/ScheduleCourse/list",
    query,
  )) as ScheduleSession[];
  journey.app.server.interfere.set(
    "/ScheduleCourse/detail",
    (_body, answer) => {
      // The name sits two levels down, where a spread would still share the objects with the
      // answer. The deep copy keeps the change within this reply.
      const session = structuredClone(answer()) as ScheduleSession;
      session.teacher!.level!.name = "全国十佳金牌特级资深高级首席讲师";
      // The copy of the teacher under another id adds an assistant, so the card is measured with a
      // second person in the session.
      return { ...session, assistant: [{ ...session.teacher, id: 99 }] };
    },
  );
  const page = await journey.open(
    `/pages/schedulePackage/appointmentDetailPage/appointmentDetailPage?id=${listed!.id}&shop_id=1&date=${date}`,
    { width: 360, height: 640 },
  );
  expect(await overhang(page.getByRole("button", { name: /主讲/ }))).toBe(0);
});

test("the answer card of a long paper opens at the present question", async () => {
  const page = await journey.open(
    `${examPackage}/paperExamPage?product_id=501&id=3024&test_time=180`,
    { signedIn: true, width: 360, height: 640 },
  );
  const openCard = () => page.getByRole("button", { name: /答题卡/ }).click();
  const cell = page.getByRole("button", { name: /^第178题/ });
  await openCard();
  await cell.click();
  // The card must be gone before it is opened again, or the wait for the cell below could be met
  // by the card that is just closing.
  await cell.waitFor({ state: "hidden" });
  await openCard();
  await cell.waitFor();
  expect(
    await cell.evaluate((element) => {
      // An element scrolled out of view still counts as visible for waitFor, so its box is
      // compared with the window: it has to lie wholly between 0 and 640.
      const { top, bottom } = element.getBoundingClientRect();
      return top > 0 && bottom < innerHeight;
    }),
  ).toBe(true);
});

test("options that are stored as numbers can be read", async () => {
  journey.app.server.interfere.set("/question/detail", (_body, answer) => {
    const question = answer() as QuestionDetail;
    // The texts become the numbers 1949, 1950 and so on, as JSON numbers and not as strings. A
    // question without options keeps them undefined.
    const options = question.options?.map((option, index) => ({
      ...option,
      c: 1949 + index,
    }));
    return { ...question, options };
  });
  const page = await journey.open(
    `${examPackage}/chapterPracticePage?id=50103&product_id=501&practice_type=chapter`,
    { signedIn: true, width: 360, height: 640 },
  );
  await page.getByText("1949", { exact: true }).waitFor();
});

test("texts pasted from elsewhere can be read to their end", async () => {
  // break-all would allow a line break within a figure. The page has to overrule this inline style
  // in tables, which makes the table wider than its box.
  const cells = ["期初", "期末", "发生额", "累计"].map(
    (name) =>
      `<td><p style="word-break: break-all">${name} 1,250,000.00</p></td>`,
  );
  // Doubled, so that the headline needs more than one line on a narrow screen.
  const line = "这一行粘贴自别处，比屏幕宽得多，而且不换行。".repeat(2);
  // Both paragraphs forbid wrapping in their own style attribute, each in a different way, and the
  // page has to wrap them all the same.
  const content = `<h1>${line}</h1><table><tr>${cells.join("")}</tr></table>
    <p style="white-space: nowrap">${line}</p><p style="white-space:pre">${line}</p>`;
  journey.app.server.interfere.set("/product/detail", (_body, answer) => ({
    ...(answer() as ProductDetail),
    content,
  }));
  const page = await journey.open(
    "/pages/shopPackage/ShopDetailPage/GoodsDetailPage?id=106",
    { width: 360, height: 640 },
  );
  const text = page.locator(".rich-text");
  // Whole figures make it wide.
  expect(await overhang(text.locator("table"))).toBeGreaterThan(0);
  // Only direct children are taken, as the paragraphs in the cells belong to the table. The
  // measuring above has already waited for the content, which all() does not do.
  for (const paragraph of await text.locator("> p").all()) {
    expect(await overhang(paragraph)).toBe(0);
  }
  const [size, height] = await text.locator("h1").evaluate((headline) => {
    const { fontSize, lineHeight } = getComputedStyle(headline);
    return [parseFloat(fontSize), parseFloat(lineHeight)] as const;
  });
  // Lines set closer than this would run into each other: a headline of 20 pixels needs more than
  // 24. A line height of "normal" parses to NaN and fails as well.
  expect(height).toBeGreaterThan(1.2 * size);
});

test.each<[string, string, (page: Page) => Locator, string?]>([
  [
    "the examples of a word",
    "/pages/listPackage/wordExplainPage/wordExplainPage?id=10002&product_id=1401",
    (page) => page.locator(".sections .van-swipe"),
  ],
  [
    "the other lessons below a film",
    "/pages/shopPackage/MediaStudyPage/MediaStudyPage?id=3030101&goodsId=303",
    (page) => page.getByRole("listitem").filter({ hasText: "考情与题型分析" }),
  ],
  [
    "a part of a material question",
    `${examPackage}/chapterPracticePage?id=50101&product_id=501&practice_type=chapter`,
    (page) => page.getByRole("button", { name: "点击添加你的答案" }),
    "3题",
  ],
])("a phone on its side has room for %s", async (_name, route, find, part) => {
  const page = await journey.open(route, {
    signedIn: true,
    width: 844,
    height: 390,
  });
  // Only the material question has parts: it is reached through the answer card, and then one of
  // its tabs is chosen.
  if (part) {
    await page.getByRole("button", { name: /答题卡/ }).click();
    await page.getByRole("button", { name: /^第9题/ }).click();
    await page.getByRole("tab", { name: part, exact: true }).click();
  }
  /** By how many pixels it can be seen at once. */
  const seen = () =>
    find(page).evaluate((element) => {
      // Centred first, to give the element its best chance. Then each pixel row of the window is
      // probed at the element's middle, and those rows count where it or something inside it lies
      // on top. An element 100 pixels high with 50 of them under a bar therefore counts 50, which
      // is too few.
      element.scrollIntoView({ block: "center" });
      const { left, width } = element.getBoundingClientRect();
      return Array.from({ length: innerHeight }, (_, y) =>
        document.elementFromPoint(left + width / 2, y),
      ).filter((found) => element.contains(found)).length;
    });
  await expect.poll(seen).toBeGreaterThan(60);
});

test("whoever turns the phone has the film that plays before them", async () => {
  const page = await journey.open(
    "/pages/shopPackage/MediaStudyPage/MediaStudyPage?id=3030101&goodsId=303",
    { signedIn: true, height: 667 },
  );
  const film = page.locator("video");
  // Browsers may refuse to start sound without a tap, but a muted film may play. evaluate waits
  // for the returned promise, so the film is running from here on.
  await film.evaluate((video: HTMLVideoElement) => {
    video.muted = true;
    return video.play();
  });
  await page.getByText("基础护理").first().click();
  // Scrolling to the last lesson moves the page well down before the phone is turned.
  await page
    .getByRole("listitem")
    .last()
    .evaluate((lesson) => lesson.scrollIntoView());
  await page.setViewportSize({ width: 667, height: 375 });
  // A negative top would mean that the film begins above the edge of the window.
  await expect
    .poll(() => film.evaluate((video) => video.getBoundingClientRect().top))
    .toBeGreaterThanOrEqual(0);
});

test("on its side, a finger on a word's examples finds the way back up to the word", async () => {
  const page = await journey.open(
    "/pages/listPackage/wordExplainPage/wordExplainPage?id=10002&product_id=1401",
    { signedIn: true, width: 740, height: 360 },
  );
  const examples = page.locator(".sections .van-swipe");
  await examples.evaluate((element) => element.scrollIntoView());
  const name = page.getByRole("heading", { level: 2 });
  const top = () =>
    name.evaluate((element) => element.getBoundingClientRect().top);
  // The word has to be out of sight first, or the check at the end would prove nothing.
  await expect.poll(top).toBeLessThan(0);
  await expect
    .poll(async () => {
      // One stroke of 170 pixels may not be enough, so each round of the poll draws another one
      // down over the examples until the word is back. The finger is lifted before measuring.
      const lift = await drawFinger(
        page,
        { x: 370, y: 170 },
        { x: 370, y: 340 },
      );
      await lift();
      return top();
    })
    .toBeGreaterThan(0);
});
