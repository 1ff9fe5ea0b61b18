/*
 * Drives the pages of question topics in a browser against the sample server: folding answers,
 * paging, sharing, logins and the layout of covers. The tests share one journey, which opens pages
 * and gives access to the server behind them. Where a test needs unusual rows, it puts an
 * interference on /PaidQa/qalist that starts from the server's own answer and alters it. Counts
 * are polled, since rows and buttons change some time after a tap or a scroll.
 */
import { expect, test } from "vitest";
import { sharedLink, useJourney } from "./app";

const journey = useJourney();
const folder = "/pages/otherPackage/qaCenterPage";

test("a topic's answers unfold together, but for those that must be paid for", async () => {
  const page = await journey.open(`${folder}/qaTopicDetailPage?id=1301`, {
    signedIn: true,
  });
  const { interfere } = journey.app.server;
  // The server may send what isn't paid for.
  interfere.set("/PaidQa/qalist", async (_, run) => {
    const rows = (await run()) as { view_power: number; reply_text: string }[];
    return rows.map((row) =>
      row.view_power ? row : { ...row, reply_text: "还没有付钱" },
    );
  });
  // The page was opened before the interference was set, so it has to load its list again.
  await page.reload();
  const unfold = page.getByRole("button", { name: "点击展开回答" });
  const fold = page.getByRole("button", { name: "点击收起回答" });
  await unfold.first().waitFor();
  const open = await unfold.count();
  await unfold.last().click();
  await expect.poll(() => fold.count()).toBe(open);

  // More rows come folded, and one tap turns all of them.
  const lock = page.getByRole("button", { name: "偷偷看" });
  while (!(await lock.count()))
    await page.getByRole("article").last().scrollIntoViewIfNeeded();
  // These are the rows that came after the first tap. A tap flips each row: with 4 open and 3
  // folded ones, the 3 end up open, so as many fold buttons remain as there were unfold buttons.
  const more = await unfold.count();
  await fold.first().click();
  await expect.poll(() => fold.count()).toBe(more);
  expect(await page.getByText("还没有付钱").count()).toBe(0);
  await lock.first().click();
  await page.waitForURL(/qaDetailPage\?id=/);
});

test("what others ask meanwhile shows no question twice", async () => {
  const { interfere } = journey.app.server;
  let last: object | undefined;
  interfere.set("/PaidQa/qalist", async ({ page }, run) => {
    const rows = (await run()) as object[];
    // Page 2 repeats the last row of page 1 and adds one new row. Ten rows thus become 11; a list
    // that kept the repeated one would have 12.
    if (Number(page) > 1) return [last, ...rows.slice(0, 1)];
    last = rows.at(-1);
    return rows;
  });
  const page = await journey.open(`${folder}/qaTopicDetailPage?id=1301`, {
    signedIn: true,
  });
  const questions = page.getByRole("article");
  await expect.poll(() => questions.count()).toBe(10);
  await questions.last().scrollIntoViewIfNeeded();
  await page.mouse.wheel(0, 9000);
  await expect.poll(() => questions.count()).toBe(11);
});

test("the count of a topic leaves the writing on its cover in sight", async () => {
  const page = await journey.open(`${folder}/qaTopicListPage?cat_id=0`, {
    width: 360,
  });
  const topic = page.getByRole("button", { name: /次参与问答/ }).first();
  const cover = topic.locator(".cover img");
  const picture = (await cover.boundingBox())!;
  const count = (await topic.getByText(/次参与问答/).boundingBox())!;
  // Opened by itself, the cover is an SVG document whose shapes can be measured, which they can't
  // be inside an img. Both boxes on the topic page must be taken before leaving it.
  await page.goto(await cover.evaluate((img: HTMLImageElement) => img.src));
  const whole = (await page.locator("svg > rect").first().boundingBox())!;
  const label = (await page.locator("text").last().boundingBox())!;
  // The cover is drawn at another size in the list, so shares of the height are compared. Writing
  // that ends at 150 of 200 (0.75) stays clear of a count that starts at 80 of 100 (0.8).
  expect((label.y + label.height - whole.y) / whole.height).toBeLessThan(
    (count.y - picture.y) / picture.height,
  );
});

test("a topic can be shared, and read without a login", async () => {
  const page = await journey.open(
    `${folder}/qaTopicDetailPage?scene=${encodeURIComponent("id=1303&shareId=7")}`,
  );
  await page.getByRole("heading", { name: "#英语四级" }).waitFor();
  // The guest came through a link with shareId=7, but passes on 0 and not the other's number.
  expect(await sharedLink(page)).toMatch(
    /qaTopicDetailPage\?shareId=0&id=1303$/,
  );
  await page.keyboard.press("Escape");
  await page.getByRole("button", { name: "向林小满提问" }).click();
  await page.waitForURL(/LoginPage/);
});

test("nobody can ask themselves", async () => {
  const page = await journey.open(`${folder}/qaTopicDetailPage?id=1303`, {
    signedIn: true,
  });
  const self = page.getByRole("button", { name: "向林小满提问" });
  expect(await self.isDisabled()).toBe(true);
});

test("a category's topics load as far as they go", async () => {
  const page = await journey.open(
    `${folder}/qaTopicListPage?cat_id=0&cat_name=${encodeURIComponent("全部话题")}`,
  );
  const rows = page.getByRole("listitem");
  await expect.poll(() => rows.count()).toBe(10);
  await rows.last().scrollIntoViewIfNeeded();
  await expect.poll(() => rows.count()).toBeGreaterThan(10);
  await rows.first().getByRole("button").click();
  await page.waitForURL(/LoginPage/);
});
