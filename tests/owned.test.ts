/*
 * Searches, scrolls and opens the lists of what a student owns or has marked as a favourite, and
 * looks at the same lists for somebody who has nothing. Names, ids and numbers of rows come from
 * the sample server's data, so a change there can break these tests. Where a mistake would not
 * show on the page, the requests that the server received are checked too.
 */
import { expect, test } from "vitest";
import { findProduct } from "../sample-server/catalogue/products";
import { Refusal } from "../sample-server/school";
import { useJourney } from "./app";

const journey = useJourney();
const user = "/pages/userPackage";
const courses = `${user}/MyStudyPage/MyStudyPage`;
const banks = `${user}/MyQuestionListPage/MyQuestionListPage`;
const favourites = `${user}/MyCollectListPage/MyCollectListPage`;

// Each case gives a route, words to search for and the address that the found row opens. The words
// must fit exactly one row of the sample data.
test.each([
  [courses, "教资面试结构化", /ShopDetailPage\?id=307/],
  [
    `${user}/MyClassListPage/MyClassListPage`,
    "教资面试",
    /ClassDetailPage\?id=401/,
  ],
  [`${user}/MyStudyPage/MyExamPage`, "师德师风", /examDetailPage\?id=1002/],
  [`${user}/MyStudyPage/MyClockPage`, "21天", /clockDetailPage\?id=1101/],
  [
    `${user}/MyAssessListPage/MyAssessListPage`,
    "职业能力",
    /assessDetailPage\?id=1201/,
  ],
])("%s finds what is owned and opens it", async (route, words, opened) => {
  const page = await journey.open(route, { signedIn: true });
  const rows = page.locator("li");
  // The search starts from a loaded list; otherwise the first answer could arrive after it and
  // confuse the count.
  await rows.first().waitFor();
  await page.getByRole("searchbox").fill(words);
  await page.getByRole("button", { name: "搜索", exact: true }).click();
  await expect.poll(() => rows.count()).toBe(1);
  // Playwright refuses to click when several elements match, so this needs the list to be down to
  // one row.
  await rows.getByRole("button").click();
  await page.waitForURL(opened);
});

test("words that were typed but not searched for leave the next page of the list alone", async () => {
  const page = await journey.open(courses, { signedIn: true });
  const rows = page.locator("li");
  await expect.poll(() => rows.count()).toBe(10);
  // Nothing is called this. If the text were sent along with the request for the next page, no
  // more rows would come and the count would stay at 10.
  await page.getByRole("searchbox").fill("没有这门课");
  await rows.last().scrollIntoViewIfNeeded();
  await page.mouse.wheel(0, 5000);
  await page.getByText("已经到底了").waitFor();
  expect(await rows.count()).toBeGreaterThan(10);
  // The count above 10 proves that a second page was asked for, so this loop has more than the
  // first request to look at.
  for (const { body } of journey.received("/user/myProduct"))
    expect(body.keyword).toBe("");
});

test("a bank becomes the current one, unless the server refuses it", async () => {
  const page = await journey.open(banks, { signedIn: true });
  const { interfere } = journey.app.server;
  const join = "/question/joinQuestionLastID";
  // Refuses until the entry is deleted below, so that the same press can be tried with both
  // outcomes.
  interfere.set(join, () => {
    throw new Refusal("题库暂时不能切换");
  });
  const bank = page.getByRole("button", { name: "公务员申论归纳概括题库" });
  await bank.click();
  const message = page.getByRole("alertdialog");
  await message.getByText("题库暂时不能切换").waitFor();
  await message.getByRole("button").click();
  // After the refusal the student must still be on the list and not in the study center.
  expect(page.url()).toContain(banks);

  interfere.delete(join);
  await bank.click();
  await page.waitForURL(/StudyCenterPage/);
  await page.getByText("公务员申论归纳概括题库").first().waitFor();
});

test("a favourite that is given up on its own page has left the list", async () => {
  const page = await journey.open(favourites, { signedIn: true });
  await page.getByRole("tab", { name: "课程", exact: true }).click();
  const first = page.getByRole("button", { name: /学透综合素养情绪管理/ });
  await first.click();
  await page.getByRole("button", { name: "收藏" }).click();
  // The server has to know of the change before the list is shown again, or the list could rightly
  // still contain the favourite.
  await expect.poll(() => journey.received("/user/editCollect").length).toBe(1);
  await page.goBack();
  await first.waitFor({ state: "hidden" });
  // Another favourite must be there, since the first would also be hidden on a list that is empty
  // or still loading.
  await page
    .getByRole("button", { name: /零基础学综合素养：办公软件/ })
    .waitFor();
});

test("a favourite word book opens", async () => {
  const product = findProduct(1401).card;
  // One row on page 1 and none on any later page, so the list comes to an end.
  journey.app.server.interfere.set("/user/myCollectProduct", ({ page }) =>
    page === 1 ? [{ id: 1, product }] : [],
  );
  const page = await journey.open(favourites, { signedIn: true });
  await page.getByRole("button", { name: product.name }).click();
  await page.waitForURL(/noteBookDetailPage\?id=1401/);
});

test("whoever has just signed up owns nothing and has no favourites", async () => {
  // `signedIn` takes a mobile number in place of `true` to open the pages as this particular
  // student.
  const { mobile } = journey.student("13900000000").user;
  for (const route of [courses, banks, favourites]) {
    const page = await journey.open(route, { signedIn: mobile });
    await page.getByText("暂无数据~").waitFor();
  }
});
