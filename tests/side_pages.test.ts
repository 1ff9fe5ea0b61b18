/** Pages off the main roads, many of which only a merchant's link leads to. */
import type { Locator, Page } from "playwright-core";
import { expect, test } from "vitest";
import { useJourney } from "./app";

const journey = useJourney();

/**
 * A function instead of a finished locator, since the tables below are built before there is a
 * page.
 */
type Sight = (page: Page) => Locator;
/**
 * Playwright matches a plain string anywhere in the text, so a row may quote just a piece of it.
 */
const text =
  (words: string): Sight =>
  (page) =>
    page.getByText(words);
/**
 * Without pressed the state of the button doesn't matter; with true it must be announced as
 * pressed.
 */
const button =
  (name: string, pressed?: true): Sight =>
  (page) =>
    page.getByRole("button", { name, pressed });
/** A list that isn't narrowed as it should be begins with something else. */
const firstRow =
  (hasText: string | RegExp): Sight =>
  (page) =>
    page.getByRole("listitem").first().filter({ hasText });

// Each row pairs a route below /pages/ with something that can only be seen once the page has
// understood its query and filled itself. For example, order_num=25 has to come back as （25） in
// the list of buyers, and the lists narrowed by a query are judged by their first row.
test.each<[string, Sight]>([
  [
    "examPackage/examHistoryListPage/examHistoryListPage?id=501",
    button("查看2022 年上半年教师资格考试《综合素质》真题"),
  ],
  [
    "examPackage/moniexamListPage/moniexamhistoryPage?id=501&paper_id=3005&practice_type=exam",
    firstRow(/2023 年下半年.*得分：80/),
  ],
  [
    "examPackage/questionRankPage/questionPaperRankPage?id=501&paper_id=3001",
    firstRow(/陈思远\s*96/),
  ],
  // The student's own choice: without it, questions are drawn at random.
  ["examPackage/questionSetPage/questionSetPage", button("顺序抽题", true)],

  // These three show fixed samples.
  ["listPackage/listenExamPage/listenExamPage", button("v. 放弃；抛弃；离弃")],
  ["listPackage/searchWordPage/searchWordPage", button("n. 例子，范例")],
  [
    "listPackage/wordExamReportPage/wordExamReportPage",
    firstRow(/看英选义.*掌握度 100/),
  ],

  [
    "mainPackage/CourseCenterPage/GroupCenterPage",
    firstRow("一次配齐，立省 368 元"),
  ],
  [
    "mainPackage/CourseCenterPage/LiveCenterPage",
    firstRow("初级会计名师直播大课"),
  ],
  [
    "mainPackage/DiscountCenterPage/DiscountCenterPage",
    firstRow(/初级会计职称考前冲刺班.*折后\s*¥199/),
  ],
  [
    "mainPackage/UserCenterPage/UserCenterPage",
    (page) =>
      page
        .getByRole("article")
        .filter({ hasText: /黄金会员.*林小满\s*已开通/ }),
  ],
  [
    "mainPackage/shareApplyPage/shareApplyPage",
    (page) =>
      page
        .getByRole("main")
        .filter({ hasText: "申请成为分销员" })
        .getByRole("button", { name: "商城" }),
  ],

  [
    "otherPackage/downAppPage/downAppPage",
    (page) =>
      page
        .frameLocator("iframe[src*='m_id=61']")
        .getByText("安卓和苹果手机都能用"),
  ],
  ["shopPackage/ErrorPage/ErrorPage", text("该用户账户异常,稍后请关闭重试")],
  ["shopPackage/ErrorPage/ErrorPage2", text("请尽快完成装修后 重启小程序。")],
  [
    "shopPackage/productBuyListPage/productBuyListPage?goodsId=302&order_num=25",
    (page) =>
      page.getByRole("main").filter({ hasText: /（25）.*李\*\*购买了/ }),
  ],

  ["userPackage/MyFeedbackPage/MyFeedbackPage", button("我的纠错")],
  [
    "userPackage/MyFeedbackPage/MyFeedWrongPage",
    text("商家回复：感谢反馈，已经更正"),
  ],
  [
    "userPackage/MycollegeCoursePage/MycollegeCoursePage?product_type=5",
    firstRow("包含2680道题"),
  ],
  // It has nothing but its name to show, below the bar.
  [
    "userPackage/trainCampPage/trainCampPage",
    (page) => page.getByRole("main").getByText("我的训练营"),
  ],
])("%s shows what it is there for", async (route, sight) => {
  const page = await journey.open(`/pages/${route}`, { signedIn: true });
  // Locators are strict, so this fails when the sight is missing and also when two elements match
  // it. It doubles as the sign that the page is filled, which the checks below need because they
  // don't wait.
  await sight(page).waitFor();
  // A page that sent the student elsewhere would be caught here, even if the sight turned up
  // there.
  expect(page.url()).toContain(route);
  // No message may lie over the page, though the sight beneath it would still count as visible.
  expect(await page.getByRole("alertdialog").count()).toBe(0);
});

test("in a browser the app can be downloaded from its web page, or from the phone's shop", async () => {
  const page = await journey.open(
    "/pages/otherPackage/downAppPage/downAppPage",
    {
      // The frame asks for its content while the page opens, so the answers have to be ready by
      // then.
      prepare: async (page) => {
        // The first link makes the browser save a file under the given name. The second one aims
        // at the top window, so it has to lead the whole page away and not just the frame.
        await page.route("**/index/app_dowmlod?*", (route) =>
          route.fulfill({
            contentType: "text/html",
            body: `<a href="data:," download="app.apk">Android</a>
              <a href="/shop" target="_top">iPhone</a>`,
          }),
        );
        // The address is all that matters, but the navigation needs some answer to complete.
        await page.route("**/shop", (route) => route.fulfill({ body: "" }));
      },
    },
  );
  const web = page.frameLocator("iframe");
  // Waited for before the click, or the event could pass unnoticed.
  const download = page.waitForEvent("download");
  await web.getByText("Android").click();
  expect((await download).suggestedFilename()).toBe("app.apk");
  await web.getByText("iPhone").click();
  // This looks at the page's own address, so a link that opened inside the frame would not satisfy
  // it.
  await page.waitForURL("**/shop");
});

test("pages of what is still to come never pass for the student's own work", async () => {
  for (const name of [
    "listenExamPage/listenExamPage",
    "listenExamPage/listenExamReportPage",
    "searchWordPage/searchWordPage",
    "studyNewWordPage/studyNewWordPage",
    "wordCenterPage/wordCenterPage",
    "wordExamReportPage/wordExamReportPage",
    "wordMoniExamPage/wordMoniExamPage",
  ]) {
    const page = await journey.open(`/pages/listPackage/${name}`, {
      signedIn: true,
    });
    await page.getByText("功能预览，以下为示例内容").waitFor();
    // Every round opens a page of its own; closing the context ends it, with its storage, before
    // the next one.
    await page.context().close();
  }
});

test.each([
  "examPackage/examHistoryListPage/examHistoryListPage?id=501",
  "shopPackage/classificationSecond/classificationSecond?id=12",
])("only prices show that %s sorts them both ways", async (route) => {
  const page = await journey.open(`/pages/${route}`, { signedIn: true });
  // Sorting by price brings up the arrow for its direction; sorting by sales has to take it away
  // again.
  await button("价格")(page).click();
  await page.getByTitle("升序").waitFor();
  await button("销量")(page).click();
  // Waiting until the one arrow is gone makes sure the new sorting is drawn before the other arrow
  // is counted, since count takes the page as it is.
  await page.getByTitle("升序").waitFor({ state: "detached" });
  expect(await page.getByTitle("降序").count()).toBe(0);
});
