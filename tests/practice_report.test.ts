/*
 * Walks a student through practice reports, question banks and statistics in a real page, with the
 * journey supplying both the page and the server behind it. Each test first prepares the server,
 * by a direct call or by a replaced reply, and only then opens the page that reads it. The first
 * test also checks the requests that reached the server, which the screen alone would not prove.
 */
import { expect, test } from "vitest";
import type { PracticeLogEntry } from "../src/common/api/question";
import { useJourney } from "./app";

const journey = useJourney();

test("a student looks at a wrong answer from the report and reports an error in the question", async () => {
  const log = (await journey.call("/question/practiceLog", {
    product_id: 501,
    practice_type: "chapter",
    status: 1,
    page: 1,
    limit: 10,
  })) as PracticeLogEntry[];
  // Only a practice with fewer correct answers than questions can offer a button marked 答错. Were
  // none found, the address would hold `id=undefined` and the waits below would fail.
  const practice = log.find(
    (entry) => entry.correct_num < entry.total_question,
  );
  const page = await journey.open(
    `/pages/examPackage/examCenterPage/TestReportPage?id=${practice?.id}`,
    { signedIn: true },
  );
  await page.getByText("总题数").waitFor();
  // The button's accessible name is longer than its text, and the text is expected to be the bare
  // number. For question 7 of 10 it gives the `7/10` awaited after the click. It has to be read
  // before the click leads away from the report.
  const wrong = page.getByRole("button", { name: /第\d+题 答错/ }).last();
  const number = await wrong.innerText();
  await wrong.click();

  await page.getByText("题目解析").waitFor();
  await page.getByText(`${number}/${practice?.total_question}`).waitFor();
  await page.getByText("纠错").click();

  await page.getByRole("checkbox", { name: "其他" }).check();
  await page.getByRole("checkbox", { name: "答案有问题" }).check();
  await page.getByPlaceholder("请输入问题描述").fill("选项 B 也对");
  await page.getByRole("button", { name: "提交" }).click();
  await page.getByText("提交成功,感谢您的反馈").waitFor();
  await page.getByRole("button", { name: "确定" }).click();
  await page.getByText("题目解析").waitFor();
  await page.goBack();
  await page.getByText("总题数").waitFor();

  // The boxes were ticked with 其他 first, yet the types are expected with 答案有问题 first, so their
  // order doesn't follow the clicks.
  const [correction] = journey.received("/question/correction");
  expect(correction?.body).toMatchObject({
    type: "答案有问题,其他",
    content: "选项 B 也对",
  });
  // Looking at a finished practice must not count as answering it again.
  expect(journey.received("/question/answer")).toEqual([]);
});

test("a video advert opens the analyses of a bank that was not bought, also of earlier questions", async () => {
  await journey.call("/user/userSetting", {
    set_type: "set",
    setting: { practicemode: 2, practicetype: 1, practiceNum: 10 },
  });
  const page = await journey.open(
    "/pages/examPackage/examCenterPage/chapterPracticePage?id=5020101&product_id=502",
    { signedIn: true },
  );
  // Waits until the label shows the new number, such as `2/10`. Without that, the next click on A
  // could still hit the question being left. The 10 relies on the practiceNum set above.
  const jumpTo = async (number: number) => {
    await page.getByRole("button", { name: /答题卡/ }).click();
    await page
      .getByRole("button", { name: `第${number}题` })
      .first()
      .click();
    await page.getByRole("button", { name: `${number}/10 答题卡` }).waitFor();
  };
  const analysis = page.getByText("本题考查");

  await page.getByRole("radio", { name: "A" }).click();
  await page.getByText("购买后即可查看").waitFor();
  await jumpTo(2);
  await page.getByRole("radio", { name: "A" }).click();
  await page.getByText("看视频").click();
  await page.getByRole("button", { name: "看完了" }).click();
  await page.getByText("恭喜获得题目解析权益15分钟").waitFor();
  await page.getByRole("button", { name: "确定" }).click();
  await analysis.waitFor();
  // Question 1 was answered before the advert was watched, and its analysis was locked then. It
  // must be open now without another advert.
  await jumpTo(1);
  await analysis.waitFor();
});

test("a day or week with only wrong answers shows its 0, one without practice a gap", async () => {
  // Two series are asked for, and a zero in the second is ambiguous on its own. Five questions
  // with a result of 0 must read as 0, no questions with a result of 0 must read as 无, and eight
  // questions with 75 read as 75. Days and weeks get the same numbers under different dates.
  journey.app.server.interfere.set(
    "/QuestionStatistic/detailStatistic",
    ({ type, time_type }) => ({
      date:
        time_type === "week"
          ? ["12-01", "12-02", "12-03"]
          : ["11-19", "11-26", "12-03"],
      data: type === "qnumber" ? [5, 0, 8] : [0, 0, 75],
    }),
  );
  const page = await journey.open(
    "/pages/reportPackage/questionReportPage/questionReportPage?id=501",
    { signedIn: true },
  );
  await page
    .getByRole("img", { name: "12-01：0，12-02：无，12-03：75" })
    .waitFor();
  await page.getByRole("tab", { name: "最近7周" }).first().click();
  await page
    .getByRole("img", { name: "11-19：0，11-26：无，12-03：75" })
    .waitFor();
});
