/*
 * Drives the pages that list exams, check-in camps, training camps and assessments in a browser:
 * searching for a product and opening it, paging within a category, and showing assessments in two
 * columns. The table runs the same search on seven routes, while the other tests look at the
 * requests the server received. The paging test replaces the answers of /product/list, which has
 * to happen before its page is opened.
 */
import { expect, test } from "vitest";
import { sharedLink, useJourney } from "./app";

const journey = useJourney();
const main = "/pages/mainPackage";
const other = "/pages/otherPackage";
const assessments = `${main}/assessCenterPage/assessCenterPage`;

test.each([
  [
    `${main}/examCenterPage/examCenterPage`,
    "师德师风在线考试",
    /examDetailPage\?id=1002/,
  ],
  [
    `${main}/clockCenterPage/clockCenterPage`,
    "教资21天打卡营",
    /clockDetailPage\?id=1101/,
  ],
  [
    `${main}/traincampCenterPage/traincampCenterPage`,
    "教资面试试讲",
    /TrainingCampPage\?id=902/,
  ],
  [assessments, "职业能力测评", /assessDetailPage\?id=1201/],
  [
    `${other}/examListPage/examListPage`,
    "师德师风在线考试",
    /examDetailPage\?id=1002/,
  ],
  [
    `${other}/examListPage/examListPage?product_type=11`,
    "教资21天打卡营",
    /clockDetailPage\?id=1101/,
  ],
  [
    `${other}/clockListPage/clockListPage`,
    "教资21天打卡营",
    /clockDetailPage\?id=1101/,
  ],
])("%s finds %s and opens it", async (route, name, opened) => {
  const page = await journey.open(route);
  const rows = page.locator("main li");
  // A second row shows that the unfiltered list has arrived, so the single row expected later is
  // the search's doing.
  await rows.nth(1).waitFor();
  await page.getByRole("searchbox").fill(name);
  await page.getByRole("button", { name: "搜索", exact: true }).click();
  await expect.poll(() => rows.count()).toBe(1);
  await rows.getByRole("button", { name }).click();
  await page.waitForURL(opened);
});

test("a category holds its own products, also on the following pages", async () => {
  const { interfere } = journey.app.server;
  // No category of the sample school has more than a page of exams.
  interfere.set("/product/list", ({ page }, answer) => {
    // The first exam of the normal answer serves as the pattern. Page 1 gets ten copies with ids
    // 100 to 109, page 2 gets three with ids 200 to 202, which makes the 13 rows expected at the
    // end.
    const [exam] = answer() as { id: number }[];
    return Array.from({ length: page === 1 ? 10 : 3 }, (_, i) => ({
      ...exam,
      id: Number(page) * 100 + i,
    }));
  });
  const page = await journey.open(`${main}/examCenterPage/examCenterPage`);
  const rows = page.locator("main li");
  await expect.poll(() => rows.count()).toBe(10);
  await page.getByRole("tab", { name: "财会考试" }).click();
  await expect
    .poll(() => journey.received("/product/list").at(-1)?.body)
    .toMatchObject({ page: 1, sub_cate_id: 2 });
  await expect.poll(() => rows.count()).toBe(10);
  // Typed, but not searched for.
  await page.getByRole("searchbox").fill("别的");
  await rows.last().scrollIntoViewIfNeeded();
  await page.mouse.wheel(0, 5000);
  await expect.poll(() => rows.count()).toBe(13);
  expect(journey.received("/product/list").at(-1)?.body).toMatchObject({
    page: 2,
    sub_cate_id: 2,
    keyword: "",
  });
});

test("assessments stand in two columns on request, and are shared as a list", async () => {
  const page = await journey.open(assessments, { signedIn: true });
  const rows = page.locator("main li");
  await rows.first().waitFor();
  // Counted before the switch, so that the same count afterwards shows that the layout changed
  // without asking the school again.
  const asked = journey.received("/product/list").length;
  await page.getByRole("button", { name: "切换为双列" }).click();
  const [first, second] = await Promise.all([
    rows.nth(0).boundingBox(),
    rows.nth(1).boundingBox(),
  ]);
  // Cards at the same height stand side by side.
  expect(first?.y).toBe(second?.y);
  expect(journey.received("/product/list")).toHaveLength(asked);
  expect(await sharedLink(page)).toMatch(/assessListPage\?shareId=1001$/);
});
