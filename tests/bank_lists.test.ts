/*
 * Drives a real browser through the question bank's papers, notes, collections and wrong
 * questions, against a sample server that runs in reach of the test. A test prepares server state
 * directly or replaces an answer through interfere, then acts on the page as a student would. It
 * judges the outcome by what the page shows and by the request bodies the journey has recorded.
 * The order matters: state a page loads at its start has to be set before journey.open, while
 * changes made later check whether an open page notices them.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { lapseMemberships } from "../sample-server/memberships";
import { studyRecord } from "../sample-server/question_bank/access";
import {
  findQuestion,
  questionIdsUnder,
} from "../sample-server/question_bank/banks";
import { notes } from "../sample-server/question_bank/notes";
import {
  checkLedger,
  ledger,
  learnOfPayments,
  refund,
  salesOf,
  wallet,
} from "../sample-server/payments";
import { giveProduct } from "../sample-server/catalogue/owned";
import { findProduct } from "../sample-server/catalogue/products";
import { Refusal } from "../sample-server/school";
import { useJourney } from "./app";

const journey = useJourney();
const exam = "/pages/examPackage";
const studyTab = "/pages/mainPackage/StudyCenterPage/StudyCenterPage";

/**
 * A text has to be the whole name, because Playwright otherwise accepts it as a part of a longer
 * one. A pattern is used where the name carries more, such as a price in front of the words.
 */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: typeof name === "string" });

/**
 * Undefined as long as nothing was sent to that path, so callers can poll it until the request
 * arrives.
 */
const lastBody = (path: string) => journey.received(path).at(-1)?.body;

/** The first question of the chapter "题型全览"; C is right. */
const first = { id: 10001, stem: /张老师发现班上一名学生上课总爱提问/ };

/** From the study centre into that chapter, where the student chooses A. Gives the practice's id. */
async function answerFirstWrongly(page: Page): Promise<number> {
  // The click on A returns before its request has been recorded. Polling until the body shows this
  // question and this answer makes sure that the practice id read afterwards belongs to it.
  await button(page, "练习题型全览").click();
  await page.getByRole("radio", { name: /^A/ }).click();
  await expect
    .poll(() => lastBody("/question/answer"))
    .toMatchObject({ question_id: first.id, answer: ["A"] });
  return Number(lastBody("/question/answer")?.practice_id);
}

test("a past paper for members opens to them, and is sold to others", async () => {
  // The second argument runs the ordinary handler. Its papers are kept as they are except for
  // power, which becomes 2 on all of them, so whichever paper the test clicks first is under the
  // same condition.
  journey.app.server.interfere.set("/question/paper", (_, answer) =>
    (answer() as object[]).map((paper) => ({ ...paper, power: 2 })),
  );
  const page = await journey.open(
    `${exam}/examHistoryListPage/examHistoryListPage?id=501`,
    { signedIn: true },
  );
  const paper = button(page, /^解锁/).first();
  await paper.click();
  await button(page, "开始答题").waitFor();
  await button(page, "关闭").click();
  // The membership ends while the list stays open, with no reload in between. The same button,
  // which led to the start of the paper a moment ago, now has to lead to the notice about buying
  // it.
  lapseMemberships(journey.app.server.school);
  await paper.click();
  await page.getByText("该试卷需要单独购买才可以学习哦").waitFor();
});

test("a sold mock paper opens once it is paid for, and can be continued later", async () => {
  const page = await journey.open(
    `${exam}/moniexamListPage/moniexamListPage?id=501`,
    { signedIn: true },
  );
  await button(page, /名师押题卷/).click();
  // Goes as far as the choice of a payment method and leaves that choice to the caller, since the
  // two attempts differ from there on.
  const choosePayment = async () => {
    await button(page, /^¥19.9 /).click();
    await button(page, "购买试卷").click();
    await button(page, "立即购买").click();
  };
  await choosePayment();
  // No method is picked in this attempt, so it goes out with the one that is preselected, which
  // the check of the orders below expects to be "ali".
  await button(page, "立即支付").click();
  await button(page, "取消支付").click();
  await page.getByRole("alertdialog", { name: "支付失败" }).waitFor();
  await button(page, "确定").click();

  await choosePayment();
  await page.getByRole("radio", { name: "微信" }).click();
  await button(page, "立即支付").click();
  await button(page, "支付成功").click();
  await button(page, "开始模考").click();
  await page.waitForURL(/paperExamPage/);
  // The cancelled attempt has placed an order too, so two are expected, in the order they were
  // sent: the preselected method first, then the one picked by hand.
  const orders = journey.received("/question/createOrder");
  expect(orders.map(({ body }) => body.pay_type)).toEqual(["ali", "wx"]);

  await page.getByRole("radio").first().click();
  // Several buttons may carry this name, and Playwright refuses to click when a locator matches
  // more than one. The last in the document is taken.
  await button(page, "返回").last().click();
  await button(page, "暂不交卷").click();
  await page.waitForURL(/moniexamDetailPage/);
  await button(page, "返回").last().click();
  await button(page, "继续考试").click();
  // The digit after the equals sign matters: a route with an empty practice_id would begin a new
  // practice instead of showing that the old one is continued.
  await page.waitForURL(/paperExamPage.*practice_id=\d/);
});

test("a past paper that was interrupted is continued, or begun anew", async () => {
  const page = await journey.open(
    `${exam}/examHistoryListPage/examHistoryListPage?id=501`,
    { signedIn: true },
  );
  const start = async () => {
    await button(page, /^查看2022 年上半年/).click();
    await button(page, "开始答题").click();
  };
  await start();
  await page.getByRole("radio", { name: /^B/ }).click();
  // Waits for the list's address before it returns, so that a following start() looks for its
  // buttons after the paper has been left.
  const leave = async () => {
    await button(page, "返回").last().click();
    await button(page, "暂不交卷").click();
    await page.waitForURL(/examHistoryListPage/);
  };
  await leave();

  await start();
  await button(page, "继续答题").click();
  // B is still marked from the first visit, and the count below stays at one createPractice
  // request. Together they show that the old practice was taken up and not a new one with the same
  // paper.
  await page.getByRole("radio", { name: /^B/, checked: true }).waitFor();
  await page.getByRole("timer").waitFor();
  expect(journey.received("/question/createPractice")).toHaveLength(1);
  await leave();

  await start();
  await button(page, "重新开始").click();
  // Beginning anew has to show B unmarked and send a second createPractice. Either check alone
  // could pass with old answers carried over or with the old practice reused.
  await page.getByRole("radio", { name: /^B/, checked: false }).waitFor();
  expect(journey.received("/question/createPractice")).toHaveLength(2);
});

test("on an iPhone an empty wallet is filled first, and the new balance counts", async () => {
  const owner = journey.student();
  // Taking away exactly the present balance leaves nothing, whatever the student started with, so
  // the sums further down don't depend on the sample data.
  wallet.change(owner, -wallet.balance(owner), "测试");
  const page = await journey.open(
    `${exam}/moniexamListPage/moniexamDetailPage?id=3023`,
    { signedIn: true, ios: true },
  );
  await button(page, /^19.9 /).click();
  await button(page, "购买试卷").click();
  await button(page, "立即购买").click();
  await button(page, "立即支付").click();
  await page.getByRole("alertdialog", { name: "请充值" }).waitFor();
  await button(page, "确定").click();
  await page.waitForURL(/MyWallet/);
  // The money arrives while the wallet page is open. After going back, the payment page has to
  // show 20 instead of the balance it had read before, or the second try would be turned down like
  // the first.
  wallet.change(owner, 20, "测试");
  await page.goBack();
  await page.getByText("（20）").waitFor();
  await button(page, "立即支付").click();
  await button(page, "开始模考").waitFor();
  // 20 less 19.9 must be exactly 0.1. Plain subtraction in JavaScript gives 0.10000000000000142,
  // which toBe would reject, so the balance has to be kept without such remainders.
  expect(wallet.balance(owner)).toBe(0.1);
  checkLedger(owner.school);
});

test("a paper is not sold again while its payment is being confirmed, and opens by itself", async () => {
  const { school } = journey.app.server;
  // It arrives when the test says so.
  ledger(school).delay = 3_600_000;
  const page = await journey.open(
    `${exam}/moniexamListPage/moniexamListPage?id=501`,
    { signedIn: true },
  );
  await button(page, /名师押题卷/).click();
  // The first pattern fits a name that merely ends in these words, the next step needs the exact
  // name. They are two different buttons on the way to the order.
  await button(page, /购买试卷$/).click();
  await button(page, "购买试卷").last().click();
  await button(page, "立即购买").click();
  await button(page, "立即支付").click();
  await button(page, "支付成功，商家稍后到账").click();
  // Pressing the button in this state must bring up the notice and nothing else. The count of
  // createOrder requests near the end would show a second order.
  await button(page, "支付确认中").click();
  await page.getByText("正在确认支付结果，请稍候").waitFor();

  // The waiting state is looked up twice more, after leaving and reopening the paper and after a
  // full reload, so it can't live just in the memory of the open page.
  await button(page, "返回").last().click();
  await button(page, /名师押题卷/).click();
  await button(page, "支付确认中").waitFor();
  await page.reload();
  await button(page, "支付确认中").waitFor();

  // From here to the next wait the test neither clicks nor reloads. The start button has to appear
  // because the page itself finds out about the payment.
  learnOfPayments(school);
  await button(page, "开始模考").waitFor();
  expect(journey.received("/question/createOrder")).toHaveLength(1);
  checkLedger(school);

  const [sale] = salesOf(school);
  if (!sale) throw new Error("nothing was sold");
  // A refund takes the paper back, so after a reload it is on sale again. The ledger is checked
  // both before and after, since money moves in each direction.
  refund(sale);
  await page.reload();
  await button(page, /购买试卷$/).waitFor();
  checkLedger(school);
});

test("a note is written on a question, found in the list, opened with its question and deleted", async () => {
  const content = "先肯定提问，再约定时机";
  // Some servers count likes in texts.
  journey.app.server.interfere.set("/question/note", async (_, answer) =>
    ((await answer()) as { like: number }[]).map((note) => ({
      ...note,
      like: `${note.like}`,
    })),
  );
  const page = await journey.open(studyTab, { signedIn: true });
  const practiceId = await answerFirstWrongly(page);
  await button(page, "笔记").click();
  await page.getByPlaceholder("写下您的笔记").fill(content);
  await page.getByRole("checkbox", { name: "公开笔记" }).check();
  await button(page, "确认").click();
  const underQuestion = page.getByRole("listitem").filter({ hasText: content });
  await underQuestion.getByRole("button", { name: "编辑" }).waitFor();
  // The count arrives as the text "0" here. Adding one to a text would give "01", and the exact
  // name "赞 1" below would not fit; it would not fit "赞 10" either.
  await underQuestion.getByRole("button", { name: "赞 0" }).click();
  await underQuestion
    .getByRole("button", { name: "赞 1", exact: true })
    .waitFor();
  // toEqual compares types as well: product_id is the text "501" in this request, but the number
  // 501 in the request for the list of notes.
  expect(journey.bodies("/question/addNote")).toEqual([
    {
      m_id: 61,
      question_id: first.id,
      product_id: "501",
      content,
      is_public: 1,
    },
  ]);
  // Takes the note just written as the last one the server holds. The id is kept to check later
  // that editing and deleting concern this very note.
  const noteId = notes(journey.app.server.school).at(-1)?.id;

  await page.goBack();
  await button(page, "我的笔记").click();
  const note = page.getByRole("link").filter({ hasText: content });
  await note.getByText(first.stem).waitFor();
  expect(lastBody("/user/myNote")).toEqual({
    m_id: 61,
    product_id: 501,
    time_type: 0,
    sort: "desc",
    page: 1,
    limit: 10,
  });
  // The student's ten oldest notes come before it.
  await button(page, "降序").click();
  await page
    .getByRole("link")
    .first()
    .filter({ hasNotText: content })
    .waitFor();
  await button(page, "近一周").click();
  await page.getByRole("link").last().filter({ hasText: content }).waitFor();
  // Choosing a period keeps the ascending order picked before and starts again at page 1. Within
  // the week the new note comes last, which is why the last link is looked at above.
  expect(lastBody("/user/myNote")).toMatchObject({
    time_type: "week",
    sort: "asc",
    page: 1,
  });

  await note.click();
  await page.getByRole("radio", { name: /^A/, checked: true }).waitFor();
  await page.getByText("正确答案：C").waitFor();
  // The question is asked for together with the practice in which the note was written, so the
  // student's own wrong answer A can be shown next to the right one. Both ids are texts here.
  expect(lastBody("/question/detail")).toEqual({
    m_id: 61,
    question_id: String(first.id),
    practice_id: String(practiceId),
    mode: "view",
  });
  // Locators are looked up afresh at every use, so underQuestion, made on the practice page, also
  // finds the note on this one.
  await underQuestion.getByRole("button", { name: "编辑" }).click();
  await page.getByRole("checkbox", { name: "公开笔记" }).uncheck();
  await button(page, "确认").click();
  await underQuestion.getByText("当前仅自己可见").waitFor();
  // Writing and editing share one path. The note_id tells them apart: with it the existing note
  // changes, and it must be the id remembered above.
  expect(lastBody("/question/addNote")).toMatchObject({
    note_id: noteId,
    content,
    is_public: 0,
  });

  await page.goBack();
  const remove = page
    .getByRole("listitem")
    .filter({ has: note })
    .getByRole("button", { name: "删除" });
  // The first attempt is cancelled. The second is checked while its question is still open, so an
  // empty list of deleteNote requests covers both the refusal and the time before consent.
  await remove.click();
  await button(page, "取消").click();
  await remove.click();
  await page.getByText("确认删除该笔记吗？").waitFor();
  expect(journey.received("/user/deleteNote")).toEqual([]);
  await button(page, "确定").click();
  await note.waitFor({ state: "detached" });
  // Waits for another note to be shown, so the list must not have become empty along with the
  // deleted one.
  await page.getByRole("link").first().waitFor();
  expect(journey.bodies("/user/deleteNote")).toEqual([
    { m_id: 61, note_id: noteId },
  ]);
});

test("markup in a note is read as it was typed, in the list and under its question", async () => {
  // If this were put into the page as markup, the picture would fail to load and its onerror would
  // set window.noteRan. The last check of the test looks for that trace.
  const typed = '<b>别被骗了</b><img src=x onerror="window.noteRan = true">';
  // All notes get the same text, so it doesn't matter which one the list shows first.
  for (const note of notes(journey.app.server.school)) note.content = typed;
  const page = await journey.open(`${exam}/examCenterPage/MyNotePage?id=501`, {
    signedIn: true,
  });
  await page.getByText(typed).first().click();
  await page.waitForURL(/noteInfoQuestionPage/);
  await page.getByText(typed, { exact: true }).first().waitFor();
  expect(await page.evaluate(() => "noteRan" in window)).toBe(false);
});

test("a note whose question can't be had says so, and leads back to the list", async () => {
  // The refusal's own words have to reach the student, and the confirmation has to lead back
  // instead of leaving an empty page.
  journey.app.server.interfere.set("/question/detail", () => {
    throw new Refusal("题目不存在");
  });
  const page = await journey.open(`${exam}/examCenterPage/MyNotePage?id=501`, {
    signedIn: true,
  });
  await page.getByRole("link").first().click();
  await page.getByText("题目不存在").waitFor();
  await button(page, "确定").click();
  await page.waitForURL(/MyNotePage/);
});

test("a collected question is found again with its answer, also by its chapter, and let go", async () => {
  // Starting with no collected question makes the later counts exact: one after collecting, and
  // the notice for an empty list after letting go.
  studyRecord(journey.student()).collected.clear();
  const page = await journey.open(studyTab, { signedIn: true });
  const practiceId = await answerFirstWrongly(page);
  await button(page, "收藏").click();
  await button(page, "取消收藏").waitFor();

  await page.goBack();
  await button(page, "我的收藏").click();
  const row = page.getByRole("listitem").filter({ hasText: first.stem });
  await row.getByRole("button", { name: "查看" }).click();
  await page.getByRole("radio", { name: /^A/, checked: true }).waitFor();
  await button(page, "取消收藏").waitFor();

  await page.goBack();
  await page.getByRole("tab", { name: "收藏分类" }).click();
  await page.getByText("共:1题").waitFor();
  await button(page, "查看题型全览").click();
  await page.getByText(first.stem).waitFor();
  expect(lastBody("/QuestionCollect/my")).toMatchObject({
    chapter_id: 50101,
    limit: 1,
  });

  await page.goBack();
  await page.getByRole("tab", { name: "最新收藏" }).click();
  await row.getByRole("button", { name: "删除" }).click();
  await button(page, "确定").click();
  await page.getByText("暂无数据~").waitFor();
  // The same call collects and lets go. Ids that came by a route travel as text.
  const switched = [first.id, "chapter", 50101, 501, practiceId].join();
  // Joining turns numbers and texts alike into one text, so 10001 and "10001" count as equal. The
  // first entry comes from the question's page, the second from deleting in the list, and both
  // must name the same chapter and practice.
  expect(
    journey
      .received("/question/addCollect")
      .map(({ body }) =>
        [
          body.question_id,
          body.practice_type,
          body.target_id,
          body.product_id,
          body.practice_id,
        ].join(),
      ),
  ).toEqual([switched, switched]);
});

test("a mock paper says what it takes to open it", async () => {
  lapseMemberships(journey.app.server.school);
  const page = await journey.open("/pages/userPackage/LoginPage/LoginPage", {
    signedIn: true,
  });
  // Three papers with different obstacles. Each must name its own on the button and ask its own
  // question when pressed.
  const papers = [
    { id: 3032, label: "去开通题库", question: "请先开通题库" },
    { id: 3022, label: "去开通会员", question: "请先开通会员" },
    { id: 3023, label: /购买试卷/, question: "请先购买试卷" },
  ];
  for (const { id, label, question } of papers) {
    await page.goto(
      `${journey.app.url}#${exam}/moniexamListPage/moniexamDetailPage?id=${id}`,
    );
    // The addresses differ only after the hash, and the browser doesn't load a document anew for
    // that. The reload makes the app start afresh for each paper.
    await page.reload();
    await button(page, label).click();
    await page.getByRole("alertdialog", { name: question }).waitFor();
    await button(page, "取消").click();
  }
  expect(journey.received("/question/createPractice")).toEqual([]);
});

test("a closed bank lets students try a chapter, and unlocks once it is theirs", async () => {
  const page = await journey.open(
    `${exam}/chapterListPage/chapterListPage?id=502&power=0`,
    { signedIn: true },
  );
  const chapters = button(page, /^练习/);
  // The second chapter stands for a locked one. Those marked "试用" can be practised without owning
  // the bank, as the next click shows.
  await chapters.nth(1).click();
  await page.getByText("该章节需开通题库才能练习！").waitFor();
  await button(page, "取消").click();
  await chapters.filter({ hasText: "试用" }).first().click();
  await page.waitForURL(/chapterPracticePage/);
  await page.getByRole("radio").first().waitFor();

  // The bank is given while a chapter is open. On the way back the list has to ask again, so the
  // marks vanish and the chapter refused above now opens.
  giveProduct(journey.student(), findProduct(502), 0);
  await page.goBack();
  await expect.poll(() => chapters.filter({ hasText: "试用" }).count()).toBe(0);
  await chapters.nth(1).click();
  await page.waitForURL(/chapterPracticePage/);
});

test("a wrong question that is answered right leaves the list", async () => {
  // findQuestion may yield nothing for an id, hence the optional access. The question must be
  // answerable with a single radio, because just the first entry of its answer is used below.
  const question = questionIdsUnder(50103)
    .map(findQuestion)
    .find((each) => each?.type === 1);
  if (!question) throw new Error("no question");
  const { wrong } = studyRecord(journey.student());
  wrong.clear();
  // Exactly one wrong question is planted, so the page must count one to consolidate now and one
  // consolidated at the end.
  wrong.set(question.id, { practiceId: 0, isConsolidated: false });

  const page = await journey.open(
    `${exam}/practiceWrongListPage/practiceWrongListPage?id=501`,
    { signedIn: true },
  );
  await page.getByText("待巩固:1题").waitFor();
  await button(page, /^巩固/).click();
  // Turns the letter of the answer into a position: with options A, B, C, D and the answer C this
  // is 2, the third radio. It relies on the page drawing the options in the server's order.
  const right = question.options.findIndex(({ k }) => k === question.answer[0]);
  await page.getByRole("radio").nth(right).click();
  await button(page, /答题卡/).click();
  await button(page, /交卷|提交/)
    .last()
    .click();
  await page.waitForURL(/TestReportPage/);
  await page.goBack();
  await page.getByText("已巩固:1题").waitFor();
});
