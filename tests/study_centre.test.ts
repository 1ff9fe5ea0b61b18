/*
 * Takes students through the study centre in a browser page: switching question banks, practising
 * and resetting chapters, and coming back from a login, a link or another page. Most checks have
 * two sides, what the page shows and what the server was asked for or has kept in the student's
 * record. The tests tell banks apart by id, with 501 for 教师资格证, 502 for 初级会计实务, 503 for 护士执业资格 and
 * 504 for 公务员常识题海. Records are changed before a page is opened, so that its first requests already
 * see the change.
 */
import { expect, test } from "vitest";
import {
  findQuestion,
  questionIdsUnder,
} from "../sample-server/question_bank/banks";
import { studyRecord } from "../sample-server/question_bank/access";
import { navigation } from "../sample-server/families/shop_index";
import { logIn, openTab, useJourney } from "./app";

const journey = useJourney();
const studyTab = "/pages/mainPackage/StudyCenterPage/StudyCenterPage";

test("the student switches banks, and never sees one bank's chapters under another", async () => {
  const page = await journey.open(studyTab, { signedIn: true });
  await page.getByText("素质教育观").waitFor();
  // The reply for the next bank is slow; the student is back before it comes.
  let release = () => {};
  // The callback runs at once, so release is the real resolver before the route below can need it.
  const held = new Promise<void>((resolve) => (release = resolve));
  await page.route("**/question/index", async (route) => {
    // Only the request for bank 502 is held in the browser, others go on directly. Number makes
    // the comparison work whether the id was sent as a number or as text.
    if (Number(route.request().postDataJSON().id) === 502) await held;
    await route.continue();
  });
  await page.getByRole("tab", { name: "初级会计实务" }).click();
  await page.getByRole("status", { name: "加载中" }).first().waitFor();
  await page.getByRole("tab", { name: "教师资格证" }).click();
  // Let go only now, so that the reply for 502 comes while 501 is the chosen bank again.
  release();
  const current = page.getByRole("region", { name: "教师资格证" });
  await current.getByText("素质教育观").waitFor();
  // Both choices have to be saved, and in this order, or the server would end up with the bank
  // that the student has left.
  await expect
    .poll(() =>
      journey
        .received("/question/joinQuestionLastID")
        .map(({ body }) => body.id),
    )
    .toEqual([502, 501]);
  // The late chapters must be in the document before their absence from the current region proves
  // anything. They may be hidden, hence attached and not visible. Without this wait the count
  // would be 0 simply because the reply had not come yet.
  await page.getByText("会计要素").first().waitFor({ state: "attached" });
  expect(await current.getByText("会计要素").count()).toBe(0);
});

test("a bank chosen anywhere is the one that the study centre shows next", async () => {
  const { school } = journey.app.server;
  const page = await journey.open(studyTab, { signedIn: true });
  // Pages further down the history stay in the document, so the selector is limited to what is
  // visible.
  const current = page.locator("[role=tab][aria-selected=true]:visible");
  const atServer = () => journey.call("/user/getLastQuestionId");
  await page.getByRole("button", { name: "章节练习", exact: true }).click();
  await page.waitForURL(/chapterListPage/);
  const frame = page.locator("main:visible");
  await frame.getByRole("tab", { name: "护士执业资格" }).click();
  await frame.getByRole("button", { name: "管理题库" }).click();
  // The bank that the study centre underneath was showing.
  await page.getByRole("checkbox", { name: /教师资格证/ }).uncheck();
  await page.getByRole("button", { name: "关闭" }).click();
  await page.goBack();
  await expect.poll(() => current.allTextContents()).toEqual(["护士执业资格"]);
  await expect.poll(atServer).toBe(503);

  // The merchant's entry names a bank, for students who have none.
  const entry = navigation(school).find(({ name }) => name === "题库");
  // With an entry that names 504, the two rounds below differ: a student whose last bank is 503
  // keeps 503, and one with 0, meaning none, gets 504.
  if (entry) entry.page_param = 504;
  for (const [last, name, id] of [
    [503, "护士执业资格", 503],
    [0, "公务员常识题海", 504],
  ] as const) {
    studyRecord(journey.student()).lastBankId = last;
    // Remembers how many dashboards were asked for so far, so that the slice below covers this
    // round alone.
    const earlier = journey.bodies("/question/index").length;
    const phone = await journey.open(undefined, { signedIn: true });
    await phone.getByRole("button", { name: /跳过/ }).click();
    await openTab(phone, "题库");
    await phone.getByRole("tab", { name, selected: true }).waitFor();
    await expect.poll(atServer).toBe(id);
    // One that must be bought would offer itself to a student who has another.
    const dashboards = journey.bodies("/question/index").slice(earlier);
    // As a set, several requests for the expected bank are fine, but a single one for another bank
    // fails.
    expect(new Set(dashboards.map((body) => body.id))).toEqual(new Set([id]));
  }
});

test.each([
  ["the bank of a link", undefined, "护士执业资格"],
  ["the bank chosen after a link's", "初级会计实务", "初级会计实务"],
])("a login leads back to %s", async (_what, chosen, name) => {
  const page = await journey.open(
    "/pages/listPackage/StudyCenterPage/StudyCenterPage?id=503",
  );
  await page
    .getByRole("tab", { name: "护士执业资格", selected: true })
    .waitFor();
  if (chosen) await page.getByRole("tab", { name: chosen }).click();
  // The region narrows the search to one bank, as the panels of other banks can hold a button of
  // the same name. Pressing it signed out is what brings up the login.
  await page
    .getByRole("region", { name })
    .getByRole("button", { name: "我的收藏" })
    .click();
  await logIn(page);
  await page.getByRole("tab", { name, selected: true }).waitFor();
  // A single step back has to reach the home page, so the login must not have left an entry of its
  // own in between.
  await page.goBack();
  await page.waitForURL(/NewHomePage/);
});

test("a chapter that was practised shows its new figures on return", async () => {
  const page = await journey.open(studyTab, { signedIn: true });
  await page.getByRole("button", { name: "展开素质教育观" }).click();
  // List items can be nested, and an outer one contains the button as well. Ancestors come first
  // in document order, so the last match is the innermost item.
  const section = page
    .getByRole("listitem")
    .filter({ has: page.getByRole("button", { name: "练习典型例题" }) })
    .last();
  await section.getByText("练题量：0/").waitFor();
  await section.getByRole("button", { name: "练习典型例题" }).click();
  await page.waitForURL(/chapterPracticePage/);
  await page.getByRole("radio", { name: /^A/ }).first().click();
  // The answer must have reached the server before the student goes back, or the figures could be
  // fetched without it.
  await expect
    .poll(() => journey.received("/question/answer").length)
    .toBeGreaterThan(0);
  await page.goBack();
  await section.getByText("练题量：1/").waitFor();
});

test("a finished chapter is reset by its button, a begun section by a long press", async () => {
  const { practised } = studyRecord(journey.student());
  practised.clear();
  // Four of the ten questions of section 5010302 are marked as practised, which gives 4/10, while
  // chapter 50101 is marked in full and gives 10/10.
  const begun = questionIdsUnder(5010302).slice(0, 4);
  for (const id of [...questionIdsUnder(50101), ...begun])
    practised.set(id, true);
  const page = await journey.open(studyTab, { signedIn: true });
  const button = (name: string) =>
    page.getByRole("button", { name, exact: true });
  // Finds the innermost list item around the practice button of that exact name, so that the
  // figures read from it are not those of a neighbour.
  const row = (name: string) =>
    page
      .getByRole("listitem")
      .filter({ has: button(`练习${name}`) })
      .last();
  const resets = () => journey.bodies("/question/resetChapterProcess");

  await row("题型全览").getByText("练题量：10/10").waitFor();
  await button("重置练题").click();
  await button("取消").click();
  await button("重置练题").click();
  await page.getByText("确认重置清零当前章节练题数？").waitFor();
  // Covers both the cancelled dialog and the one now open: nothing may be sent before the
  // confirmation.
  expect(resets()).toEqual([]);
  await button("确认").click();
  await row("题型全览").getByText("练题量：0/10").waitFor();
  await row("题型全览").getByText("正确率：0%").waitFor();
  // Counting doesn't wait, so this has to follow the waits for the new figures.
  expect(await button("重置练题").count()).toBe(0);

  await button("展开学生观").click();
  // Hovering only brings the pointer into place. The button is pressed below and stays down until
  // the dialog is there, since an earlier release would make it an ordinary click.
  await row("基本特征").getByText("练题量：4/10").hover();
  await page.mouse.down();
  await page.getByRole("alertdialog", { name: "练题量重置提醒" }).waitFor();
  await page.mouse.up();
  await button("确认").click();
  await row("基本特征").getByText("练题量：0/10").waitFor();
  expect(resets()).toEqual([
    { m_id: 61, chapter_id: 50101 },
    { m_id: 61, chapter_id: 5010302 },
  ]);
});

test("the study centre can still be used when the login has ended in a practice", async () => {
  const page = await journey.open(studyTab, { signedIn: true });
  await page.getByRole("button", { name: "展开素质教育观" }).click();
  const practise = page.getByRole("button", { name: "练习典型例题" }).first();
  await practise.click();
  const option = page.getByRole("radio", { name: /^A/ }).first();
  await option.waitFor();
  // Ends the logins on the server alone. The page still takes the student for signed in and learns
  // otherwise from the answer to its next request.
  journey.app.server.school.sessions.clear();
  await option.click();
  await page.getByRole("button", { name: "取消" }).click();
  await page.getByRole("button", { name: "返回" }).first().click();
  await page.getByRole("button", { name: "错题巩固" }).click();
  await page.waitForURL(/LoginPage/);
});

test("a link that names no bank at all leads nowhere", async () => {
  const page = await journey.open(
    "/pages/shopPackage/QuestionCenterPage/StudyQuestionPage",
    { signedIn: true },
  );
  // Gives a redirect the time to happen, because the address would match at first in any case.
  await page.waitForLoadState("networkidle");
  expect(page.url()).toContain("StudyQuestionPage");
});

// Text that is no number, a zero and a number without a bank must be treated alike.
test.each(["abc", "0", "999999"])(
  "a link to the bank %s, which isn't there, leads to the student's own",
  async (id) => {
    const page = await journey.open(
      `/pages/shopPackage/QuestionCenterPage/StudyQuestionPage?id=${id}`,
      { signedIn: true },
    );
    await page.getByRole("button", { name: "展开素质教育观" }).waitFor();
  },
);

test("a new student chooses a bank, practises a chapter and finds the wrong question again", async () => {
  const { interfere } = journey.app.server;
  const { mobile } = journey.student("13900000001").user;
  // Here signedIn takes a phone number and so picks another student than the sample one.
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

  // Looks for a question of type 1 and then for an option whose letter is not in its answer, so
  // that the click below is sure to be wrong.
  const id = questionIdsUnder(50401).find(
    (each) => findQuestion(each)?.type === 1,
  );
  const question = findQuestion(id ?? 0);
  const wrong = question?.options.find(({ k }) => !question.answer.includes(k));
  // Cuts the chapter down to that one question, otherwise the chosen letter could be right for the
  // question that is shown.
  interfere.set("/question/chapterQuestion", () => ({
    name: "常识专项 1",
    question_ids: [id],
  }));
  await chapter.click();
  // The letter is anchored to the start of the option's name. Should no wrong option have been
  // found, the pattern matches nothing and the test fails here.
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
  // Practising the chapter may have created a practice too, so the last one is taken. It must hold
  // exactly the question that was answered wrongly.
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
  // Counted while the question page is open, so that requests from before don't pass for the one
  // expected on return.
  const before = journey.received("/QuestionCollect/chapters").length;
  await page.goBack();
  await expect
    .poll(() => journey.received("/QuestionCollect/chapters").length)
    .toBe(before + 1);
});

test("nobody waits for a bank to be saved", async () => {
  const page = await journey.open(studyTab, { signedIn: true });
  await page.getByRole("tab", { name: "初级会计实务" }).waitFor();
  // This server never answers.
  journey.app.server.interfere.set(
    "/question/joinQuestionLastID",
    () => new Promise(() => {}),
  );
  await page.getByRole("tab", { name: "初级会计实务" }).click();
  await page.reload();
  await page
    .getByRole("tab", { name: "初级会计实务", selected: true })
    .waitFor();
});
