import { expect, test } from "vitest";
import {
  findQuestion,
  questionIdsUnder,
} from "../sample-server/question_bank/banks";
import { useJourney } from "./app";

const journey = useJourney();
const studyTab = "/pages/mainPackage/StudyCenterPage/StudyCenterPage";

test("the student switches banks, and never sees one bank's chapters under another", async () => {
  const page = await journey.open(studyTab, { signedIn: true });
  await page.getByText("素质教育观").waitFor();
  // The reply for the next bank is slow; the student is back before it comes.
  let release = () => {};
  const held = new Promise<void>((resolve) => (release = resolve));
  await page.route("**/question/index", async (route) => {
    if (Number(route.request().postDataJSON().id) === 502) await held;
    await route.continue();
  });
  await page.getByRole("tab", { name: "初级会计实务" }).click();
  await page.getByRole("status", { name: "加载中" }).first().waitFor();
  await page.getByRole("tab", { name: "教师资格证" }).click();
  release();
  const current = page.getByRole("region", { name: "教师资格证" });
  await current.getByText("素质教育观").waitFor();
  await expect
    .poll(() =>
      journey
        .received("/question/joinQuestionLastID")
        .map(({ body }) => body.id),
    )
    .toEqual([502, 501]);
  await page.getByText("会计要素").first().waitFor({ state: "attached" });
  expect(await current.getByText("会计要素").count()).toBe(0);
});

test("a chapter that was practised shows its new figures on return", async () => {
  const page = await journey.open(studyTab, { signedIn: true });
  await page.getByRole("button", { name: "展开素质教育观" }).click();
  const section = page
    .getByRole("listitem")
    .filter({ has: page.getByRole("button", { name: "练习典型例题" }) })
    .last();
  await section.getByText("练题量：0/").waitFor();
  await section.getByRole("button", { name: "练习典型例题" }).click();
  await page.waitForURL(/chapterPracticePage/);
  await page.getByRole("radio", { name: /^A/ }).first().click();
  await expect
    .poll(() => journey.received("/question/answer").length)
    .toBeGreaterThan(0);
  await page.goBack();
  await section.getByText("练题量：1/").waitFor();
});

test("a new student chooses a bank, practises a chapter and finds the wrong question again", async () => {
  const { school, interfere } = journey.app.server;
  const mobile = "13900000001";
  school.users.push({
    id: 1002,
    mobile,
    password: "",
    nickname: "新同学",
    levelType: 1,
  });
  const page = await journey.open(studyTab, { signedIn: mobile });
  await page.getByRole("button", { name: "公务员" }).click();
  await page.getByRole("button", { name: "行测常识" }).click();
  // Not among the banks that a student sees from the start.
  await page.getByText("公务员常识题海").click();
  const bank = page.getByRole("region", { name: "公务员常识题海" });
  const chapter = bank.getByRole("button", {
    name: "练习常识专项 1",
    exact: true,
  });
  await chapter.waitFor();

  const id = questionIdsUnder(50401).find(
    (each) => findQuestion(each)?.type === 1,
  );
  const question = findQuestion(id ?? 0);
  const wrong = question?.options.find(({ k }) => !question.answer.includes(k));
  interfere.set("/question/chapterQuestion", () => ({
    name: "常识专项 1",
    question_ids: [id],
  }));
  await chapter.click();
  await page.getByRole("radio", { name: new RegExp(`^${wrong?.k}`) }).click();
  await expect
    .poll(() => journey.received("/question/answer").length)
    .toBeGreaterThan(0);
  await page.goBack();
  await bank.getByText("今日答题").waitFor();
  await bank.getByRole("button", { name: "错题巩固" }).click();
  await page.getByRole("button", { name: "巩固常识专项 1" }).click();
  await page.waitForURL(/dayPracticePage/);
  await page.getByRole("radio").first().waitFor();
  expect(
    journey.received("/question/createPractice").at(-1)?.body,
  ).toMatchObject({ practice_type: "wrong", question_ids: [id] });
});

test("chapters of collected questions are brought up to date on return", async () => {
  const page = await journey.open(
    "/pages/examPackage/qustionCollectListPage/qustionCollectListPage?id=501",
    { signedIn: true },
  );
  await page.getByRole("tab", { name: "收藏分类" }).click();
  await page.getByRole("button", { name: "查看题型全览" }).click();
  await page.waitForURL(/singleQuestionPage/);
  const before = journey.received("/QuestionCollect/chapters").length;
  await page.goBack();
  await expect
    .poll(() => journey.received("/QuestionCollect/chapters").length)
    .toBe(before + 1);
});
