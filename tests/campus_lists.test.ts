/*
 * Scrolls lists of courses, teachers, packages and campuses to their end and opens an entry, then
 * has the server refuse or hold back answers to see how the lists recover. The handlers are set
 * before a list is opened, and let other requests through or replace the answer. Row counts are
 * polled, because further rows arrive only after a scroll.
 */
import { expect, test } from "vitest";
import { Refusal } from "../sample-server/school";
import { useJourney } from "./app";

const journey = useJourney({ withBookings: true });
const at = "/pages/schedulePackage";
const packages = `${at}/courseCenterPage/courseBagCenterPage?shop_id=1`;

// Each case has the address, the number of rows after each scroll, an entry and where it leads.
// The scene decodes to shop_id=1&shareId=7.
test.each([
  [
    `${at}/courseCenterPage/courseCenterPage?shop_id=1`,
    [10, 20, 23],
    "结构化问答突破",
    /courseDetailPage\?id=2&shop_id=1$/,
  ],
  [
    // From a shared code.
    `${at}/teacherCenterPage/teacherCenterPage?scene=shop_id%3D1%26shareId%3D7`,
    [10, 12],
    "周明远",
    /teacherHomePage\?id=2&shop_id=1$/,
  ],
  [
    packages,
    [10, 12],
    "会计全盘账课包·晚间班",
    /appointmentDetailPage\?id=181000&date=&shop_id=1$/,
  ],
  [
    `${at}/shopCenterPage/shopCenterPage`,
    [4],
    "宁波鄞州校区",
    /schoolHomePage\?id=4$/,
  ],
])("%s shows everything and leads on", async (route, counts, name, opened) => {
  const page = await journey.open(route, { signedIn: true });
  const rows = page.locator("main li");
  for (const count of counts) {
    await expect.poll(() => rows.count()).toBe(count);
    await rows.last().scrollIntoViewIfNeeded();
    await page.mouse.wheel(0, 5000);
  }
  await rows.getByRole("button", { name }).click();
  await page.waitForURL(opened);
});

test("packages ask for a login, and a page that was refused is asked for again", async () => {
  const { interfere } = journey.app.server;
  interfere.set("/ScheduleCourse/list", ({ page }, answer) => {
    if (page !== 2) return answer();
    // Removed before it throws, so page two is refused once and the next try gets its two rows:
    // 10, then 12.
    interfere.clear();
    throw new Refusal("课包正在更新");
  });
  const page = await journey.open(packages);
  const rows = page.locator("main li");
  await expect.poll(() => rows.count()).toBe(10);
  await rows.last().scrollIntoViewIfNeeded();
  await page.mouse.wheel(0, 5000);
  const refusal = page.getByRole("alertdialog");
  await refusal.getByText("课包正在更新").waitFor();
  await refusal.getByRole("button").click();
  expect(await rows.count()).toBe(10);
  await page.getByRole("button", { name: "点击加载更多" }).click();
  await expect.poll(() => rows.count()).toBe(12);
  await rows.getByRole("button").first().click();
  await page.getByLabel("手机号").waitFor();
});

test("what goes wrong on a list isn't told on the page that was opened from it", async () => {
  let refuse = () => {};
  // The promise runs its function at once, so refuse already ends the wait when the handler needs
  // it.
  const held = new Promise<void>((resolve) => (refuse = resolve));
  journey.app.server.interfere.set(
    "/ScheduleCourse/list",
    async ({ page }, answer) => {
      if (page !== 2) return answer();
      await held;
      throw new Refusal("课包正在更新");
    },
  );
  const page = await journey.open(packages);
  const rows = page.locator("main li");
  await expect.poll(() => rows.count()).toBe(10);
  // Waiting has to begin before the answer comes; the page number in the request tells it from the
  // first.
  const refused = page.waitForResponse(
    (response) => response.request().postDataJSON()?.page === 2,
  );
  await rows.last().scrollIntoViewIfNeeded();
  await page.mouse.wheel(0, 5000);
  await page.getByText("加载中...").waitFor();
  await rows.last().getByRole("button").click();
  await page.getByLabel("手机号").waitFor();
  // Only now, with the login in front, does the list behind it get its refusal.
  refuse();
  await (await refused).finished();
  // The list has taken note of it.
  await page
    .getByRole("button", { name: "点击加载更多", includeHidden: true })
    .waitFor({ state: "attached" });
  expect(await page.getByText("课包正在更新").count()).toBe(0);
});

test.each([
  ["teacherCenterPage/teacherCenterPage", "/ScheduleTeacher/list", ""],
  ["courseCenterPage/courseBagCenterPage", "/ScheduleCourse/list", ""],
  [
    "courseCenterPage/courseCenterPage",
    "/ScheduleCourse/courseList",
    "暂无数据~",
  ],
])(
  "%s tells a failure from a campus that has nothing",
  async (route, path, text) => {
    const { interfere } = journey.app.server;
    interfere.set(path, () => {
      throw new Refusal("稍后再来");
    });
    const page = await journey.open(`${at}/${route}?shop_id=3`);
    const main = page.getByRole("main");
    await main.getByText("稍后再来").waitFor();
    // The packages also put the failure in a message, which has to be closed before the retry can
    // be tapped.
    if (route.includes("Bag"))
      await page.getByRole("button", { name: "确定" }).click();
    // Teachers come wrapped in a record, the other two as a plain list.
    interfere.set(path, () => (route.includes("teacher") ? { data: [] } : []));
    await main.getByRole("button", { name: "重试" }).click();
    // The whole text is compared, so a leftover message or retry button would fail.
    await expect.poll(() => main.innerText()).toBe(text);
  },
);
