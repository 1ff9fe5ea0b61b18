import { expect, test } from "vitest";
import { useJourney } from "./app";

const journey = useJourney();
const exam = "/pages/examPackage";
const shop = "/pages/shopPackage";

test.each([
  ["schedulePackage/MyOrderListPage/MyActivityOrdersPage", "grey"],
  ["otherPackage/clockServicePage/dayClockLogPage", "coloured"],
  ["schedulePackage/barginCenterPage/barginCenterPage", "white"],
])("the empty picture of %s has no halo on its %s page", async (route) => {
  const page = await journey.open(`/pages/${route}?id=501`, {
    signedIn: true,
    prepare: async (phone) => {
      await phone.route(/api\/(?!index|user\/personal)/, (request) =>
        request.fulfill({ json: { status: 200, msg: "", data: [] } }),
      );
    },
  });
  const picture = page.locator(".square.filled");
  const { x, y, width } = (await picture.boundingBox())!;
  // Above the drawing there is nothing but its ground.
  const clip = { x: x + width / 2 - 5, y: y + 8, width: 10, height: 6 };
  const look = (style?: string) =>
    page.screenshot({ clip, style, animations: "disabled" });
  expect(await look()).toEqual(await look(".square { opacity: 0 }"));
});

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
    journey.app.server.interfere.set(path, () => data);
    const page = await journey.open(`${route}?id=501`, {
      signedIn: true,
    });
    await page.getByText(text).waitFor();
    expect(await page.getByRole("alertdialog").count()).toBe(0);
  },
);
