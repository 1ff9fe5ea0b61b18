/*
 * Follows an assessment's shop pages in the browser: finding it in the list, ordering or claiming
 * it, and opening earlier reports. What a visitor may do depends on who is signed in, so the tests
 * use a guest, a student who owns nothing, and the sample student. Results are read from the
 * address reached, the requests received and the text shown.
 */
import { expect, test } from "vitest";
import { sharedLink, useJourney } from "./app";

const journey = useJourney();
const centre = "/pages/otherPackage/assessCenterPage";
const detail = (id: number) => `${centre}/assessDetailPage?id=${id}`;

/** A student who owns nothing yet. */
const newStudent = () => journey.student("13900000001").user.mobile;

test("a guest finds an assessment by category and looks at it", async () => {
  await journey.call("/sample/settings", { cate_style: 0, show_goods_type: 1 });
  const page = await journey.open(`${centre}/assessListPage`);
  await page.getByRole("tab", { name: "医护考试" }).click();
  // Opening the list may send a request of its own, so the newest one is polled until it carries
  // the chosen category.
  await expect
    .poll(() => journey.received("/product/list").at(-1)?.body)
    .toMatchObject({ product_type: 12, sub_cate_id: 3 });
  // A guest's link carries shareId=0; the signed-in sample student's link further down carries
  // 1001.
  expect(await sharedLink(page)).toMatch(/assessListPage\?shareId=0$/);
  await page.keyboard.press("Escape");
  await page.getByRole("button", { name: "护士资格" }).first().click();
  await page.waitForURL(/assessDetailPage/);
  await page.getByText("本测评将分为4个维度进行评测").waitFor();
  await page.getByRole("button", { name: "立即抢购" }).click();
  await page.waitForURL(/LoginPage/);
});

test("an assessment that costs something is ordered in its first version", async () => {
  const page = await journey.open(detail(120002), { signedIn: newStudent() });
  await page.getByRole("button", { name: "立即抢购" }).click();
  await page.waitForURL(/CreateOrderPage/);
  // The route and its query stand behind the "#", where `searchParams` would not see them.
  // Dropping the "#" turns them into an ordinary path and query.
  const { searchParams } = new URL(page.url().replace("#", ""));
  expect(Object.fromEntries(searchParams)).toEqual({
    specsId: "1200021",
    count: "1",
    gid: "120002",
    couponId: "9001",
    product_type: "12",
    type: "normal",
  });
});

test("a free assessment is claimed, and begins after a look at its parts", async () => {
  const page = await journey.open(detail(120001), { signedIn: newStudent() });
  await page.getByRole("button", { name: "免费领取" }).click();
  await page.getByText("领取成功").waitFor();
  await page.getByRole("button", { name: "开始测评" }).click();
  const sheet = page.getByRole("dialog");
  await expect.poll(() => sheet.getByRole("listitem").count()).toBe(4);
  await sheet.getByRole("button", { name: "开始测评" }).click();
  await page.waitForURL(/evaluationPracticePage\?product_id=120001$/);
});

test("a student reads the reports of earlier times, and shares the assessment", async () => {
  const page = await journey.open(detail(1201), { signedIn: true });
  await page.getByRole("button", { name: "查看报告" }).click();
  const rows = page.getByRole("button", { name: "点击查看" });
  await expect.poll(() => rows.count()).toBe(10);
  await rows.last().scrollIntoViewIfNeeded();
  // The wheel acts on whatever lies under the pointer, so the pointer is first put over the list.
  // Scrolling to the end then adds the 3 reports of the next page to the first 10.
  await page.mouse.move(200, 500);
  await page.mouse.wheel(0, 5000);
  await expect.poll(() => rows.count()).toBe(13);
  expect(await sharedLink(page)).toMatch(
    /assessDetailPage\?shareId=1001&id=1201$/,
  );
  await page.keyboard.press("Escape");
  await rows.last().click();
  await page.waitForURL(/answerReportPage\?id=60001$/);
});
