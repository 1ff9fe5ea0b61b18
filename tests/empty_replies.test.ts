import { expect, test } from "vitest";
import { useJourney } from "./app";

const journey = useJourney();
const exam = "/pages/examPackage";
const shop = "/pages/shopPackage";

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
