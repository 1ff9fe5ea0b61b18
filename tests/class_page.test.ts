/*
 * Looks at a class's page and at the lists of reviews, for guests and for signed-in students.
 * Where the sample data doesn't give the needed case, a test replaces one path's answer on the
 * server and leaves the rest as it is. Lists are checked by counting rows while they grow, and the
 * requests received show which pages were asked for or that none were.
 */
import { expect, test } from "vitest";
import type { ClassContentItem } from "../src/common/api/product";
import { Refusal } from "../sample-server/school";
import { useJourney } from "./app";

const journey = useJourney();
const shop = "/pages/shopPackage";
const klass = `${shop}/ShopDetailPage/ClassDetailPage?id=402`;

test("a student looks through a class and takes it to order confirmation", async () => {
  // Keeps the rows of page 1 for the answer to page 2, which is built from them as well.
  let courses: ClassContentItem[] = [];
  journey.app.server.interfere.set("/product/classCourse", (body, run) => {
    const found = run() as ClassContentItem[];
    // The other tabs ask for different types through the same path, and get the server's own
    // answer.
    if (Number(body.product_type) !== 3) return found;
    if (body.page === 1) courses = found;
    // As many as make a page and a bit.
    return Array.from(
      { length: body.page === 1 ? 10 : 2 },
      () => courses,
    ).flat();
  });
  const page = await journey.open(klass, { signedIn: true });
  await page.getByRole("tab", { name: "课程" }).click();
  const rows = page.getByRole("button", { name: "初级会计职称考前冲刺班" });
  const more = page.getByRole("button", { name: "点击加载更多" });
  await more.click();
  // Ten copies from page 1 and two from page 2. The sum of 12 holds because the rows being
  // repeated contain this course once.
  await expect.poll(() => rows.count()).toBe(12);
  // The second page is shorter than the first, so the button for more has to go.
  await more.waitFor({ state: "detached" });
  await page.getByRole("tab", { name: "题库" }).click();
  await page.getByRole("button", { name: /章节精选题库/ }).waitFor();
  // Checked once the question bank is there, so that rows of the former tab can't merely be on
  // their way out.
  expect(await rows.count()).toBe(0);

  await page.getByRole("button", { name: "立即抢购" }).click();
  await page.waitForURL(/CreateOrderPage.*specsId=4021.*gid=402/);
  await page.goBack();
  // The page is as it was left, with each tab once.
  await page.getByRole("tab", { name: "题库", selected: true }).waitFor();
  expect(
    await page.locator(".class-contents [role=tab]").allTextContents(),
  ).toEqual(["详情", "课程", "题库", "直播课"]);
});

test("the header marks the part of a class that is being read", async () => {
  const page = await journey.open(klass);
  const marked = (name: string) =>
    page.locator("nav").getByRole("tab", { name, selected: true });
  // Goes down in two steps, and the mark is looked at after the second. It stands on 须知 even with
  // the recommendations scrolled into view.
  await page
    .getByRole("heading", { name: "购物须知" })
    .scrollIntoViewIfNeeded();
  await page
    .getByRole("heading", { name: "猜你喜欢" })
    .scrollIntoViewIfNeeded();
  await marked("须知").waitFor();
  await page.locator("nav").getByRole("tab", { name: "详情" }).click();
  await marked("详情").waitFor();
});

test("what a class holds is for students who have signed in", async () => {
  const page = await journey.open(klass);
  await page.getByRole("tab", { name: "课程" }).click();
  await page.getByRole("button", { name: "去登录" }).click();
  await page.waitForURL(/LoginPage/);
  // The guest is sent to the login without the contents having been asked for at all.
  expect(journey.received("/product/classCourse")).toEqual([]);
});

test.each([
  ["shopPackage", "/comment/list", "买家评价"],
  ["schedulePackage", "/ScheduleComment/list", "学员评价"],
])("reviews of %s are counted once they have come", async (at, path, title) => {
  const { interfere } = journey.app.server;
  // Refuses until the same path is set again below, which replaces this answer before the retry.
  interfere.set(path, () => {
    throw new Refusal("稍后再来");
  });
  const page = await journey.open(
    `/pages/${at}/CommentListPage/CommentListPage?id=301&type=1`,
  );
  const heading = page.getByRole("main").getByRole("heading");
  await page.getByText("稍后再来").waitFor();
  // While loading has failed the title stands alone. A count of 0 would claim that there are no
  // reviews, and is shown once the server has said so.
  expect(await heading.innerText()).toBe(title);
  interfere.set(path, () => ({ count: 0, total: 0, data: [] }));
  await page.getByRole("button", { name: "重试" }).click();
  await expect.poll(() => heading.innerText()).toBe(`${title}（0）`);
});

test("the stars of a review are read out as one score, and are nothing to choose from", async () => {
  const page = await journey.open(
    `${shop}/CommentListPage/CommentListPage?id=301`,
  );
  const review = page.locator("main li").first();
  await review.waitFor();
  // The snapshot gives roles and names as a screen reader gets them: one image such as "5星"
  // instead of a row of radio buttons.
  const spoken = await review.ariaSnapshot();
  expect(spoken).toMatch(/img "\d星"/);
  expect(spoken).not.toContain("radio");
  // Nothing in the review may be a stop for the Tab key.
  expect(await review.locator("[tabindex='0']").count()).toBe(0);
});

test("all reviews come page by page, and say when they end", async () => {
  const page = await journey.open(
    `${shop}/CommentListPage/CommentListPage?id=301`,
  );
  await page.getByRole("heading", { name: "买家评价（24）" }).waitFor();
  const rows = page.locator("main li");
  const end = page.getByText("没有更多了啦");
  // 24 reviews in pages of 10 give 10, 20 and then 24 rows. Reaching the last row brings the next
  // page, and the final scroll at 24 must not ask for a fourth, as the list of pages below shows.
  for (const count of [10, 20, 24]) {
    await expect.poll(() => rows.count()).toBe(count);
    expect(await end.count()).toBe(count === 24 ? 1 : 0);
    await rows.last().scrollIntoViewIfNeeded();
  }
  expect(
    journey.received("/comment/list").map(({ body }) => Number(body.page)),
  ).toEqual([1, 2, 3]);
});
