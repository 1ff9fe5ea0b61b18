/*
 * Holds pages to what they show when the server answers with empty lists, nulls, zeros or products
 * that are gone. Most tests are tables whose rows name a route, the API path to tamper with, the
 * values to put in and a text that must still appear. The tampering is set up before the page
 * opens, so that its first request meets it. Checks that something is absent come after the wait
 * for that text, since a page that has not loaded yet would pass them all.
 */
import { expect, test } from "vitest";
import { addSampleBookings } from "../sample-server/booking/sample_bookings";
import { coupons, giveCoupon, grant } from "../sample-server/catalogue/coupons";
import { useJourney } from "./app";

const journey = useJourney();
const exam = "/pages/examPackage";
const shop = "/pages/shopPackage";
const mine = "/pages/userPackage";
const words = "/pages/listPackage";

test.each([
  ["schedulePackage/MyOrderListPage/MyActivityOrdersPage", "grey"],
  ["otherPackage/clockServicePage/dayClockLogPage", "coloured"],
  ["schedulePackage/barginCenterPage/barginCenterPage", "white"],
])("the empty picture of %s has no halo on its %s page", async (route) => {
  const page = await journey.open(`/pages/${route}?id=501`, {
    signedIn: true,
    // Answers in the browser itself, so these requests don't reach the sample server. The
    // lookahead spares paths that begin with index or user/personal, which still get their real
    // replies.
    prepare: async (phone) => {
      await phone.route(/api\/(?!index|user\/personal)/, (request) =>
        request.fulfill({ json: { status: 200, msg: "", data: [] } }),
      );
    },
  });
  const picture = page.locator(".square.filled");
  // The strip is 10 pixels wide around the middle of the picture and 6 high, starting 8 below its
  // top edge. For a picture at x 100 with a width of 200 it runs from 195 to 205.
  const { x, y, width } = (await picture.boundingBox())!;
  // Above the drawing there is nothing but its ground.
  const clip = { x: x + width / 2 - 5, y: y + 8, width: 10, height: 6 };
  // Animations are stopped so that two shots taken one after the other can't differ by a frame.
  const look = (style?: string) =>
    page.screenshot({ clip, style, animations: "disabled" });
  // An opacity of 0 hides the picture but keeps its place, so the second shot shows the bare
  // ground of the same strip. A halo around the drawing would tint the first and make the two
  // differ.
  expect(await look()).toEqual(await look(".square { opacity: 0 }"));
});

// The third value is the whole reply, not a change to it. It is an empty list in some rows and an
// empty object in others, so both shapes of nothing have to be understood.
test.each([
  [
    `${exam}/questionRankPage/questionRankPage`,
    "/question/rank",
    [],
    "排行榜没有加载出来",
  ],
  [
    `${exam}/examCenterPage/TestReportPage`,
    "/question/getAnswerResult",
    {},
    "报告没有加载出来",
  ],
  [
    `${exam}/qustionCollectListPage/qustionCollectListPage`,
    "/QuestionCollect/my",
    [],
    "暂无数据~",
  ],
  [
    "/pages/listPackage/practiceWordModePage/practiceWordModePage",
    "/word/getPracticeWordsIds",
    {},
    "请求异常~",
  ],
  [`${shop}/ShopDetailPage/ShopDetailPage`, "/product/detail", {}, "暂无数据~"],
  [
    `${shop}/questionSetListPage/questionSetListPage`,
    "/product/detail",
    {},
    "暂无数据~",
  ],
])(
  "%s says what is missing when the server has nothing",
  async (route, path, data, text) => {
    // The real answer is never worked out here, since the handler ignores the function that would
    // give it.
    journey.app.server.interfere.set(path, () => data);
    const page = await journey.open(`${route}?id=501`, {
      signedIn: true,
    });
    await page.getByText(text).waitFor();
    // `count` doesn't wait, so it has to follow the text: by then the reply has been dealt with,
    // and a dialog complaining of it would count as a failure.
    expect(await page.getByRole("alertdialog").count()).toBe(0);
  },
);

test.each([
  "MediaStudyPage?id=3030101&goodsId=303",
  "MediaStudyCampPage?id=0&goodsId=901&attr_id=9011",
])("%s ends its loading when the course is gone", async (route) => {
  // An empty list stands where the page expects an object with the course, so each field it reads
  // from the reply is undefined.
  journey.app.server.interfere.set("/product/detail", () => []);
  const page = await journey.open(`${shop}/MediaStudyPage/${route}`, {
    signedIn: true,
  });
  await page.getByText("暂无数据~").waitFor();
});

/** Puts other values into these fields, wherever in the reply they stand. */
function replaceFields(path: string, fields: Record<string, unknown>) {
  // The real reply is turned to text and read back, and the reviver is called for each field at
  // any depth. With `{ user: null }`, a reply of `{ list: [{ id: 1, user: { id: 7 } }] }` becomes
  // `{ list: [{ id: 1, user: null }] }`. A name the reply lacks is not added, so a misspelt one
  // changes nothing and raises no error. Values put in are not searched themselves, and the
  // server's own objects stay as they were.
  journey.app.server.interfere.set(path, (_body, run) =>
    JSON.parse(JSON.stringify(run()), (name, value) =>
      name in fields ? fields[name] : value,
    ),
  );
}

test.each([
  ["film", 3030101, "视频加载失败"],
  ["sound", 3030002, "音频加载失败"],
])(
  "a %s without an address says so, and is no empty player",
  async (_, id, text) => {
    // The rest of the reply stays real, so the page knows the lesson and lacks just the address to
    // play.
    replaceFields("/study/source", { url: "" });
    const page = await journey.open(
      `${shop}/MediaStudyPage/MediaStudyPage?id=${id}&goodsId=303`,
      { signedIn: true },
    );
    // The exact match keeps a longer sentence that merely contains these words from counting.
    await page.getByText(text, { exact: true }).waitFor();
    expect(await page.getByRole("button", { name: "播放" }).count()).toBe(0);
  },
);

/**
 * Shared by two kinds of product page. A name that one reply doesn't have does no harm, as
 * `replaceFields` passes over it. Lists are emptied as `[]` and as null, so code that reads a
 * length or walks a list has to cope with both.
 */
const noOffers = {
  coupon: [],
  vip_recommend: [],
  coupons: null,
  noreceive_coupons: null,
  receive_coupons: null,
  user_coupon: null,
  gifts: null,
  task_clock: null,
  task_exams: null,
};
const details = `${shop}/ShopDetailPage`;
const packages = `${mine}/PackageQrcodeDetail`;

// The last value of a row is either something the page must still draw from the rest of the reply,
// or its own message that there is nothing. Several rows open the same page with different values,
// as a field may be null, an empty list, an empty object or an object with an id of 0.
test.each([
  [`${details}/GoodsDetailPage?id=106`, "/product/detail", noOffers, "已选"],
  [`${details}/ShopDetailPage?id=301`, "/product/detail", noOffers, "目录"],
  [
    `${details}/GoodsDetailPage?id=106`,
    "/product/detail",
    { coupon: {}, vip_recommend: { id: 0 }, is_member_discount: 1 },
    "已选",
  ],
  [
    `${details}/CouponDetailPage?id=2002`,
    "/productCoupon/detail",
    { vip_recommend: [], is_member_discount: 1 },
    "立即抢购",
  ],
  [
    `${shop}/CreateOrderPage/CreateOrderPage?type=normal&count=1&gid=106&specsId=1061&product_type=1`,
    "/order/sure",
    { vip_recommend: [] },
    "英语四级历年真题详解",
  ],
  [
    `${shop}/InformationPage/InformationDetailPage?id=1`,
    "/article/detail",
    { products: null, content: "<p>正文在此</p>" },
    "正文在此",
  ],
  [
    "/pages/listPackage/wordExplainPage/wordExplainPage?id=10002&product_id=1401",
    "/word/detail",
    { examples: null },
    "例句",
  ],
  [
    `${exam}/examCenterPage/campPracticePage?question_ids=10001&target_id=1&last_practice_id=10010001`,
    "/question/lastPractice",
    { detail: null },
    "张老师发现班上一名学生",
  ],
  // The school has removed the question since, or the account is deleted.
  [
    `${exam}/examCenterPage/MyNotePage?id=501`,
    "/user/myNote",
    { question: null },
    "口诀：独特、发展、独立",
  ],
  [
    `${exam}/qustionCollectListPage/qustionCollectListPage?id=501`,
    "/QuestionCollect/my",
    { question: null },
    "收藏时间",
  ],
  [
    `${exam}/examCenterPage/TestReportPage?id=10010001`,
    "/question/getAnswerResult",
    { qmain: null },
    "交卷时间",
  ],
  [
    `${exam}/questionRankPage/questionPaperRankPage?id=501&paper_id=3001`,
    "/question/paperRank",
    { user: null },
    "96",
  ],
  [
    `${exam}/examCenterPage/noteInfoQuestionPage?id=10001&product_id=501`,
    "/question/note",
    { user: null },
    "口诀：独特、发展、独立",
  ],
  // Nothing there yet.
  [
    `${exam}/chapterListPage/chapterListPage?id=501`,
    "/question/chapters",
    { list: null },
    "暂无数据~",
  ],
  [
    `${exam}/questionRankPage/questionRankPage?id=501`,
    "/question/rank",
    { list: null },
    "暂无数据~",
  ],
  [
    `${exam}/examCenterPage/paperExamPage?id=3021&product_id=501`,
    "/question/getPaperQuestion",
    { index: null },
    "暂无题目",
  ],
  [
    `${exam}/priacticeDayListPage/priacticeDayListPage?id=501`,
    "/question/dayPracticeInfoV2",
    { monthDayData: null },
    "累计打卡：28天",
  ],
  [
    "/pages/reportPackage/questionReportPage/questionReportPage?id=501",
    "/QuestionStatistic/detailStatistic",
    { date: null, data: null },
    "暂无数据~",
  ],
  [
    `${exam}/practiceWrongListPage/practiceWrongListPage?id=501`,
    "/question/wrongChapters",
    { data: null },
    "暂无错题记录哦~",
  ],
  [
    `${exam}/examCenterPage/dayPracticePage?id=501&comeform=fallibility`,
    "/question/fallibility",
    { question_ids: null },
    "暂无题目",
  ],
  [
    `${exam}/examCenterPage/examReportPage?id=10010041`,
    "/question/getAnswerResult",
    { answer_arr: null },
    "未答",
  ],
  [
    `${exam}/examCenterPage/directExamPage?product_id=1002`,
    "/Exam/info",
    { question_ids: null },
    "暂无题目",
  ],
  [
    "/pages/otherPackage/assessCenterPage/evaluationPracticePage?product_id=120004",
    "/AssessAnalysis/info",
    { question_ids: null },
    "暂无题目",
  ],
  [
    `${mine}/LiveClass/LiveClassInfoPage?id=601`,
    "/live/classLiveList",
    { now: null },
    "往期课程",
  ],
  [
    `${words}/notebookCenterPage/studyingPage?id=1401`,
    "/word/getUnitWordList",
    { data: null },
    "这个单元还没有单词",
  ],
  [
    `${words}/studyDataPage/studyDataPage?id=1401`,
    "/word/getWordListByType",
    { data: null },
    "暂无单词记录",
  ],
  [
    `${words}/notebookCenterPage/notebookSetPage?id=1401`,
    "/word/getSettingData",
    { plans: null },
    "预计完成日期",
  ],
  [
    "/pages/schedulePackage/MyOrderListPage/MyActivityOrdersPage",
    "/ScheduleOrder/list",
    { cards: null },
    "已选: （0张）",
  ],
])(
  "%s is drawn without what %s leaves empty",
  async (route, path, fields, text) => {
    // `replaceFields` can empty only what a reply contains, so the bookings have to be there
    // before the page asks for them.
    addSampleBookings(journey.app.server.school);
    replaceFields(path, fields);
    const page = await journey.open(route, { signedIn: true });
    // A TypeError in one part of a page may end up in the console while the rest is drawn as
    // usual, so the awaited text alone would not tell of it. Other console messages are let
    // through.
    const faults: string[] = [];
    page.on(
      "console",
      (line) => /TypeError/.test(line.text()) && faults.push(line.text()),
    );
    await page.getByText(text).first().waitFor();
    // This word is what JavaScript makes of a missing value that is joined into a text.
    expect(await page.locator("body").innerText()).not.toContain("undefined");
    expect(await page.getByRole("alertdialog").count()).toBe(0);
    expect(faults).toEqual([]);
  },
);

// Each page here lists or shows something the student owns. The row has to outlive its product,
// but must not lead to a detail page that could show nothing.
test.each([
  [`${mine}/MyOrderListPage/MyOrderListPage?status=unship`, "/user/orderList"],
  [`${mine}/MyOrderDetailPage/MyOrderDetailPage`, "/user/orderDetail"],
  [`${mine}/RefundPage/RefundPage`, "/user/orderDetail"],
  [`${mine}/MyCommentListPage/addCommentPage`, "/user/orderDetail"],
  [`${mine}/MyGiftPage/MyGiftPage`, "/user/myGift"],
  [`${mine}/MyStudyPage/MyStudyPage`, "/user/myProduct"],
  [`${mine}/MyStudyPage/MyExamPage`, "/user/myProduct"],
  [`${mine}/MyTrainCampPage/MyTrainCampPage`, "/user/myProduct"],
  [`${mine}/MyCollectListPage/MyCollectListPage`, "/user/myCollectProduct"],
])(
  "%s keeps the rows of deleted products, which open none",
  async (at, path) => {
    // Orders one through the API so that the pages about orders have a row to show. Its id goes
    // into each route, the lists included, which lets one body serve the whole table.
    const { order_id } = (await journey.call("/order/create", {
      type: "normal",
      product_id: 101,
      attr_id: 1011,
      number: 1,
      address_id: 1,
      pay_type: "yue",
    })) as { order_id: number };
    // Besides removing the product this sets `cancomment` to 1 wherever a reply has it, so the
    // rows agree on that field whatever the state of the order.
    replaceFields(path, { product: null, cancomment: 1 });
    const page = await journey.open(`${at}?id=${order_id}`, { signedIn: true });
    const row = page.getByText("商品已删除").first();
    await row.waitFor();
    await row.click();
    // Gives a request that the tap might have set off time to be sent. Without this wait the check
    // below could pass simply by being early.
    await page.waitForLoadState("networkidle");
    expect(journey.received("/product/detail")).toEqual([]);
  },
);

// The third value is a button or tab to press first, and an empty text means that none is needed.
// The pattern after it must appear although one product is null.
test.each([
  [
    "/pages/mainPackage/DiscountCenterPage/DiscountCenterPage",
    "/product/sales",
    "",
    /折后/,
  ],
  [
    `${details}/ClassDetailPage?id=402`,
    "/product/classCourse",
    "课程",
    /已删除/,
  ],
  [`${details}/ShopDetailPage?id=701`, "/order/calcPrice", "立即抢购", /实付/],
])(
  "%s goes on when a product in %s was deleted",
  async (route, path, tap, text) => {
    // Starts as true, so the last check also fails if the page never asks for this path.
    let isFirst = true;
    journey.app.server.interfere.set(path, (_body, run) => {
      // Set back for each reply, since a page may ask more than once and each answer should lack a
      // product.
      isFirst = true;
      return JSON.parse(JSON.stringify(run()), (name, value) => {
        // Only the first product met becomes null and the others stay, so the page has to get past
        // a gap among good entries. The reviver goes from the inside out: a product nested in
        // another is met before the one around it.
        if (name !== "product" || !isFirst) return value;
        isFirst = false;
        return null;
      });
    });
    const page = await journey.open(route, { signedIn: true });
    if (tap) {
      const button = page.locator("button, [role=tab]");
      await button.filter({ hasText: tap }).first().click();
    }
    await page.getByText(text).first().waitFor();
    // Proves that the last reply did hold a product to remove. Without it the test would pass on
    // an untouched reply.
    expect(isFirst).toBe(false);
  },
);

test.each([
  [`${packages}/shareCouponPage`, "/PackageQrcode/inflateCoupon"],
  [`${packages}/PackageQrcodeDetail?id=1`, "/PackageQrcode/index"],
  [
    "/pages/mainPackage/NewHomePage/NewHomePage",
    "/PackageQrcode/getOnlyCoupon",
  ],
  [`${mine}/userRightsPage/userRightsPage?id=2`, "/vipLevel/detail"],
  [`${mine}/userWalletRightPage/userWalletRightPage?id=4`, "/wallet/index"],
])("%s leaves out the coupons that were deleted since", async (route, path) => {
  // The spread makes a new detail with an amount of its own, so whatever else holds the old one is
  // not changed. 77 is then the figure to look for on the page.
  const kept = grant("满99减10", 1);
  kept.detail = { ...kept.detail, discount_amount: 77 };
  // A deleted coupon is tried in three forms: an empty list, an empty object and null. All three
  // stand before the good one, so code that stumbles over any of them never gets to show the 77.
  const deleted = [[], {}, null].map((detail) => ({ ...kept, detail }));
  const coupons = [...deleted, kept];
  // For this path the whole reply is made up, an offer with one claim left, so the test doesn't
  // depend on the student having one. The other paths keep their reply and have just its `coupons`
  // swapped.
  if (path.endsWith("getOnlyCoupon")) {
    journey.app.server.interfere.set(path, () => [
      { rule_id: 1, rule_name: "礼包", left_count: 1, coupons },
    ]);
  } else replaceFields(path, { coupons });
  const page = await journey.open(route, { signedIn: true });
  // The anchors ask for an element that holds the amount and nothing else, with or without the
  // sign before it, so a 77 inside a longer number doesn't count.
  await page
    .getByText(/^¥?77$/)
    .first()
    .waitFor();
  expect(await page.locator("body").innerText()).not.toContain("undefined");
});

// The optional fifth value is a button to press before the text can appear. Zeros come as numbers
// and as texts such as "0.00", which matters because the text "0.00" counts as true in a plain
// condition.
test.each<[string, string, Record<string, unknown>, string, string?]>([
  [
    `${details}/GoodsDetailPage?id=106`,
    "/product/detail",
    {
      is_member_discount: 1,
      vip_recommend: {
        id: 2,
        name: "青铜会员",
        discount: "0.00",
        user_info: { open: 1 },
        checked: { valid_date: "month" },
      },
    },
    "开通会员尊享多种福利特权",
  ],
  [
    `${shop}/couponCenterPage/couponCenterPage`,
    "/index/coupons",
    { valid_end_time: 0 },
    "永久有效",
  ],
  [
    `${mine}/MyCouponPage/MyCouponPage`,
    "/user/myCoupon",
    { valid_end_time: "0" },
    "永久有效",
  ],
  [
    "/pages/listPackage/StudyCenterPage/StudyCenterPage",
    "/question/index",
    { showimgtype: 1, is_seckill: 1, original_price: 0 },
    "题库精选",
  ],
  [
    "/pages/schedulePackage/activityDetailPage/activityDetailPage?id=301",
    "/ScheduleSellCard/detail",
    { original_price: 0 },
    "确认购买",
    "立即开通",
  ],
  [
    `${mine}/MyUsercenterPage/MyUsercenterPage?level_id=2&type=1`,
    "/vipLevel/list",
    { original_price: "0.00" },
    "三个月",
    "确认协议并开通会员",
  ],
])(
  "%s praises no offer that %s leaves at 0",
  async (route, path, fields, text, tap) => {
    // Gives the student a coupon, so that a list of their own coupons has an entry whose end can
    // be set to 0.
    giveCoupon(journey.student(), coupons[0]!);
    replaceFields(path, fields);
    const page = await journey.open(route, { signedIn: true });
    if (tap) await page.getByRole("button", { name: tap }).click();
    await page.getByText(text).first().waitFor();
    // A reduction reckoned from an original price of 0 and a price of 30 would read 直降-30, which
    // the pattern catches. It stops at the first digit, so it finds 原价 ¥0.00 as well as 原价0, but
    // also a real price below 1. Rows therefore need sample prices of at least 1.
    expect(await page.locator("body").innerText()).not.toMatch(
      /享0|至0|直降-|原价\s*¥?\s*0/,
    );
  },
);

const booked = "/pages/schedulePackage";
// Here each row brings its own pattern of words that must not appear, because with a value of 0 or
// an empty text the whole phrase should go, label included. The text waited for stands elsewhere
// on the same page and shows that it was drawn.
test.each<[string, string, Record<string, unknown>, string, RegExp, string?]>([
  [
    `${exam}/examHistoryListPage/examHistoryListPage?id=501`,
    "/question/paper",
    { test_time: 0, pass_point: 0 },
    "学员得分排行榜",
    /考试时间|及格|考试时长/,
    "查看2022 年上半年教师资格考试《综合素质》真题",
  ],
  [
    `${booked}/activityDetailPage/activityDetailPage?id=301`,
    "/ScheduleSellCard/detail",
    { limit_number: 0 },
    "选择规格",
    /限购/,
  ],
  [
    `${booked}/teacherHomePage/teacherHomePage?id=2&shop_id=1`,
    "/ScheduleTeacher/detail",
    { gc_rate: 0 },
    "累计上课",
    /好评率/,
  ],
  [
    `${booked}/teacherCenterPage/teacherCenterPage?shop_id=1`,
    "/ScheduleTeacher/list",
    { gc_rate: "0" },
    "累计上课",
    /好评率/,
  ],
  [
    `${booked}/userCardPackPage/userCardPackPage`,
    "/ScheduleUserCard/list",
    { end_time: "" },
    "已激活",
    /有效期至/,
  ],
  [
    `${mine}/MyStudyPage/MyStudyPage`,
    "/user/myProduct",
    { end_time: "", extra: "共8讲" },
    "共8讲",
    /有效期至/,
  ],
])(
  "%s doesn't tell of a limit, a date or praise that %s leaves at nothing",
  async (route, path, fields, text, untold, tap) => {
    addSampleBookings(journey.app.server.school);
    // The last row fills in `extra` too, which gives the page a known text to wait for while its
    // end date is empty.
    replaceFields(path, fields);
    const page = await journey.open(route, { signedIn: true });
    // Must come before the checks, as the row's text and the words it rules out belong to what
    // this press opens.
    if (tap) await page.getByRole("button", { name: tap }).click();
    await page.getByText(text).first().waitFor();
    expect(await page.locator("body").innerText()).not.toMatch(untold);
  },
);
