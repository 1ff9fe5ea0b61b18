/*
 * Takes a student through practices and papers in the browser: answering, moving about, losing the
 * network or the login, continuing and handing in. Most tests save the settings and open a route
 * with `openPractice`, move with the swipe and jump helpers, and compare the keys seen on the page
 * with those in the requests the server received. Where the request alone proves too little, they
 * look into the student's study record. `interfere` refuses, delays or rewrites single answers;
 * its handlers stay until they are cleared or replaced, so when they are set and removed belongs
 * to each test.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type {
  PaperQuestions,
  PracticeResult,
  QuestionDetail,
} from "../src/common/api/question";
import { studyRecord } from "../sample-server/question_bank/access";
import { findQuestion } from "../sample-server/question_bank/banks";
import { questionDetailOf } from "../sample-server/question_bank/wire";
import {
  answerQuestion,
  startPractice,
} from "../sample-server/question_bank/study_record";
import { Refusal } from "../sample-server/school";
import { compose, drawFinger, useJourney, logIn } from "./app";

const journey = useJourney();

const examPackage = "/pages/examPackage/examCenterPage";
/** A chapter of choice and true/false questions. */
const chapter = `${examPackage}/chapterPracticePage?id=50103&product_id=501&practice_type=chapter`;

/**
 * Saves the settings before the page opens, because the practice is built from them. Settings
 * passed in are spread last and win over the defaults. It returns once an option is visible, so a
 * route that shows no options has to be opened with `journey.open` instead.
 */
async function openPractice(
  route: string,
  settings: Record<string, number> = {},
): Promise<Page> {
  await journey.call("/user/userSetting", {
    set_type: "set",
    // Exam mode, questions in order.
    setting: {
      practicemode: 0,
      practicetype: 1,
      practiceNum: 10,
      wrongNum: 10,
      ...settings,
    },
  });
  const page = await journey.open(route, { signedIn: true });
  await options(page).first().waitFor();
  return page;
}

/**
 * Covers both kinds of question: with radio buttons a second choice replaces the first, with
 * checkboxes it is added. That is why tests ask the page for the chosen keys and don't work them
 * out from their clicks.
 */
function options(page: Page) {
  const pane = page.locator(".scroll");
  return pane.getByRole("radio").or(pane.getByRole("checkbox"));
}

async function swipe(page: Page, direction: "forward" | "back" = "forward") {
  // A covered page can stay in the document, and the one in front comes last.
  const box = await page.locator(".swiper").last().boundingBox();
  if (!box) throw new Error("nothing to swipe");
  const y = box.y + 30;
  // Shares of the width: on a swiper that starts at 0 and is 400 wide, forward drags from 320 to
  // 80 and back from 80 to 320.
  const [from, to] = direction === "forward" ? [0.8, 0.2] : [0.2, 0.8];
  await page.mouse.move(box.x + box.width * from, y);
  await page.mouse.down();
  // The steps in between send several move events, so the page sees a drag and not one jump.
  await page.mouse.move(box.x + box.width * to, y, { steps: 4 });
  await page.mouse.up();
}

/** Drags a finger to the left: unlike a mouse, the browser may take it for scrolling. */
async function swipeByFinger(page: Page, on: string) {
  const box = await page.locator(on).first().boundingBox();
  if (!box) throw new Error("nothing to swipe");
  const y = box.y + 30;
  // The finger stays down after drawing until `lift` is called. It travels from 320 to 60, which
  // is always a step forward.
  const lift = await drawFinger(page, { x: 320, y }, { x: 60, y });
  await lift();
}

/**
 * The button's name carries the place, and the fixed 10 fits the default practiceNum. Practices of
 * another length, and questions without options, need a wait of their own.
 */
async function arriveAt(page: Page, number: number) {
  await page.getByRole("button", { name: `${number}/10 答题卡` }).waitFor();
  await options(page).first().waitFor();
}

async function jumpTo(page: Page, number: number) {
  await page.getByRole("button", { name: /答题卡/ }).click();
  await page
    .getByRole("button", { name: `第${number}题`, exact: false })
    .first()
    .click();
  await arriveAt(page, number);
}

/** Taps an option and gives the keys that are chosen now. */
async function choose(page: Page, place: number): Promise<string> {
  await options(page).nth(place).click();
  return chosenKeys(page);
}

async function chosenKeys(page: Page): Promise<string> {
  // Options drawn by the page carry aria-checked, native inputs match :checked. Either counts as
  // chosen.
  const chosen = options(page).and(
    page.locator("[aria-checked=true], :checked"),
  );
  const labels = await chosen.evaluateAll((all) =>
    all.map((one) => one.getAttribute("aria-label") ?? one.textContent ?? ""),
  );
  // The label begins with the option's letter, so "B. text" gives "b". With nothing chosen the
  // result is an empty text.
  return keysOf(labels.map((label) => label.trim().charAt(0)));
}

/**
 * Brings answers into one form for comparing: ["C", "A"] and ["AC"] both become "ac", whatever the
 * order of the clicks or the case of the letters.
 */
function keysOf(values: unknown): string {
  return (values as unknown[])
    .map(String)
    .join("")
    .toLowerCase()
    .split("")
    .sort()
    .join("");
}

/** The answer the server holds for each question, in the order they were first sent. */
function heldAnswers(): Map<unknown, string> {
  const answers = new Map<unknown, string>();
  // Setting a key again keeps its place in the Map and replaces its value, so the latest answer
  // stands where the first one was. Refused requests are counted too; tests that need to know what
  // was really stored read `practice.answers`.
  for (const { body } of journey.received("/question/answer")) {
    answers.set(Number(body.question_id), keysOf(body.answer));
  }
  return answers;
}

/**
 * Reads the first practice created in the test, and is empty as long as none was. A test that
 * opens a second practice still gets the ids of the first.
 */
function questionIds(): number[] {
  const [created] = journey.received("/question/createPractice");
  return ((created?.body.question_ids ?? []) as unknown[]).map(Number);
}

test("whatever way the student moves, every answer arrives", async () => {
  const page = await openPractice(chapter);
  const given: string[] = [];

  given[0] = await choose(page, 0);
  await swipeByFinger(page, ".scroll");
  await arriveAt(page, 2);
  given[1] = await choose(page, 1);

  // By the answer sheet to the last question, and backwards from there.
  await jumpTo(page, 10);
  // Answers places 10 down to 3 and ends at 2, which has its answer from before. All ten are given
  // then.
  for (let number = 10; number > 2; number--) {
    given[number - 1] = await choose(page, 0);
    await swipe(page, "back");
    await arriveAt(page, number - 1);
  }

  // An earlier answer is changed last, on a network that fails once.
  await jumpTo(page, 3);
  await choose(page, 0);
  // Depending on the kind of question, the second click replaces the first choice or joins it. The
  // value noted is what the page shows afterwards.
  given[2] = await choose(page, 1);
  await jumpTo(page, 1);
  given[0] = await choose(page, 1);
  // The check counts down as it compares: 1 > 0 refuses the first request, 0 > 0 lets the next one
  // through. It is set while the change to question 1 hasn't been sent, so the hand-in is what
  // meets the failure.
  let failures = 1;
  journey.app.server.interfere.set("/question/answer", (_body, answer) => {
    if (failures-- > 0) throw new Refusal("网络开小差了");
    return answer();
  });

  await page.getByRole("button", { name: /答题卡/ }).click();
  await page.getByRole("button", { name: "我要交卷" }).click();
  await page.getByText("网络开小差了").waitFor();
  // No hand-in may go out while an answer is still on the phone, or the report would lack it.
  expect(journey.received("/question/submit")).toHaveLength(0);
  await page.getByRole("button", { name: "重新提交" }).click();
  await page.waitForURL(/TestReportPage/);

  const answers = heldAnswers();
  // Compares in the order of the practice and not in that of sending, since the questions were
  // answered out of order.
  expect(questionIds().map((id) => answers.get(id))).toEqual(given);
  expect(journey.received("/question/submit")).toHaveLength(1);
});

test("letters typed on an iPhone's Chinese keyboard are the answer, however the student or the paper moves on", async () => {
  const page = await openPractice(
    `${examPackage}/paperExamPage?id=3021&product_id=501`,
  );
  await page.getByRole("button", { name: /答题卡/ }).click();
  await page.getByRole("button", { name: /^第9题/ }).click();
  await page.getByRole("button", { name: "点击添加你的答案" }).click();
  await page.getByPlaceholder("请输入您的答案").click();
  await compose(page, "cima");
  // The finger moves on straight after the typing, with no key or button that confirms the
  // letters.
  await swipeByFinger(page, ".scroll");

  const first = page.getByLabel("第1空的答案");
  await first.click();
  await compose(page, "cpa");
  // Keeps hold of the very field that was typed into, so that the test can see whether it was
  // taken out of the document for the second blank.
  const before = await first.elementHandle();
  await page.getByRole("tab", { name: "第2空" }).click();
  // In the same field, iPhones would go on with the old letters.
  expect(await before?.evaluate((field) => field.isConnected)).toBe(false);
  // The keyboard is still there.
  await page.getByLabel("第2空的答案").and(page.locator(":focus")).waitFor();
  await compose(page, "acca");
  // The original clock is bound first; calling Date.now inside the new function would call itself
  // without end. A day more ends the paper's time while the second blank is still being typed.
  await page.evaluate(() => {
    const now = Date.now.bind(Date);
    Date.now = () => now() + 24 * 60 * 60_000;
  });
  await page.waitForURL(/TestReportPage/);
  // One request for each question, and the second holds both blanks in order. A text lost in
  // passing would leave an empty or missing entry.
  expect(
    journey.bodies("/question/answer").map(({ answer }) => answer),
  ).toEqual([["cima"], ["cpa", "acca"]]);
});

test("an answer given without a network survives a reload and goes out later", async () => {
  const page = await openPractice(chapter);
  journey.app.server.interfere.set("/question/answer", () => {
    throw new Refusal("断网");
  });
  await choose(page, 0);
  const given = await choose(page, 1);
  await swipe(page);
  // Moving on sends the answer, the refusal brings up a message, and the message has to go before
  // the reload can show the practice itself.
  await page.getByRole("button", { name: "确定" }).click();
  await page.reload();
  await arriveAt(page, 2);
  journey.app.server.interfere.clear();
  await swipe(page, "back");
  await arriveAt(page, 1);
  // The answer is shown only after the page has put the saved state back, hence the poll.
  await expect.poll(() => chosenKeys(page)).toBe(given);

  // Leaving sends what the server lacks, to the practice that was open all the time.
  await page.getByRole("button", { name: "返回" }).first().click();
  await expect.poll(() => heldAnswers().get(questionIds()[0])).toBe(given);
  expect(journey.received("/question/createPractice")).toHaveLength(1);
});

test("scratch paper covers the question until it is closed", async () => {
  const page = await openPractice(chapter);
  const paper = page.getByRole("region", { name: "草稿纸" });
  await page.getByRole("button", { name: "草稿纸" }).click();
  await paper.waitFor();
  await paper.getByRole("button", { name: "关闭" }).click();
  await paper.waitFor({ state: "hidden" });
  // A click waits until nothing else would receive it, so this fails if a remainder of the paper
  // still lies over the options.
  await choose(page, 0);
});

test("a continued practice has the parts of its material question again", async () => {
  const everyType = chapter.replace("50103", "50101");
  const page = await openPractice(everyType);
  const part = (number: number) =>
    page.getByRole("tab", { name: `${number}题`, exact: true });
  await jumpTo(page, 9);
  const given = [await choose(page, 1)];
  await part(2).click();
  given.push(await choose(page, 1));
  // Drawn on the stem, the swipe turns the whole material question: part 2 is open and part 3 has
  // no answer, yet place 10 comes next. The swipes on the continued page go from part to part.
  await swipeByFinger(page, ".stem");
  await arriveAt(page, 10);
  await page.getByRole("button", { name: "返回" }).first().click();
  // Empty answers are dropped, as a question that was merely passed may be reported without a key.
  const answers = () => [...heldAnswers().values()].filter(Boolean);
  await expect.poll(answers).toEqual(given);

  const { practice_id } = (await journey.call("/question/lastPractice", {
    target_id: 50101,
    practice_type: "chapter",
  })) as { practice_id: number };
  // Some schools name the part that was answered last.
  const [part2] = findQuestion(10009)!.children.slice(1);
  // The id belongs to a part and isn't in the practice's list of questions. The page has to find
  // the material at place 9 from it, and opens that at its first part.
  journey.app.server.interfere.set("/question/lastPractice", (_, answer) => ({
    ...(answer() as object),
    last_question_id: part2!.id,
  }));
  const later = await journey.open(
    `${everyType}&practice_from=1&practice_id=${practice_id}`,
    { signedIn: true },
  );
  await arriveAt(later, 9);
  await expect.poll(() => chosenKeys(later)).toBe(given[0]);
  await swipe(later);
  await expect.poll(() => chosenKeys(later)).toBe(given[1]);
  await swipe(later);
  await later.getByRole("tab", { name: "3题", selected: true }).waitFor();
  // Looking through the parts again may change nothing the server was told: still the same two
  // answers, in the same order.
  expect(answers()).toEqual(given);
});

test("a part that was left empty takes the student's answer alone, where the school writes an empty one as an empty text", async () => {
  const everyType = chapter.replace("50103", "50101");
  // Opened and closed just to have the server create a practice, which can then be continued under
  // its id.
  await (await openPractice(everyType)).close();
  const practice = studyRecord(journey.student()).practices.at(-1)!;
  journey.app.server.interfere.set("/question/detail", (_, answer) => {
    const detail = answer() as QuestionDetail;
    // Only a question with parts is changed. Its first part becomes one with several answers and
    // is given the empty text as its answer.
    const [part, ...others] = detail.children ?? [];
    if (!part) return detail;
    const user_answer = { answer: [""] };
    return {
      ...detail,
      children: [{ ...part, type: 2, user_answer }, ...others],
    };
  });
  const page = await journey.open(
    `${everyType}&practice_from=1&practice_id=${practice.id}`,
    { signedIn: true },
  );
  await options(page).first().waitFor();
  await jumpTo(page, 9);
  await choose(page, 0);
  expect(await choose(page, 2)).toBe("ac");
  await swipe(page);
  // If the empty text were taken for a choice, the list would have three entries: the empty one, A
  // and C.
  await expect
    .poll(() => journey.bodies("/question/answer").at(-1)?.answer)
    .toEqual(["A", "C"]);
});

test.each([
  ["nothing", "chapter"],
  ["a question", "chapter"],
  ["a part", "chapter"],
  ["nothing", "exam"],
  ["a part", "exam"],
])(
  "a continued practice is handed in unless an answer is missing: %s, %s",
  async (missing, practice_type) => {
    const isPaper = practice_type === "exam";
    const route = isPaper
      ? `${examPackage}/paperExamPage?id=3021&product_id=501&test_time=120`
      : chapter.replace("50103", "50101");
    await (await openPractice(route)).close();
    const practice = studyRecord(journey.student()).practices.at(-1);
    // An id that isn't found adds nothing to the list, so the questions after it move up.
    const questions = (practice?.questionIds ?? []).flatMap(
      (id) => findQuestion(id) ?? [],
    );
    const material = questions.find(({ children }) => children.length > 1);
    // "nothing" is not a key here, so `left` is undefined then and the loop below passes over no
    // question.
    const left = {
      "a question": questions[2],
      "a part": material?.children[1],
    }[missing];
    const answer = (question_id?: number) =>
      journey.call("/question/answer", {
        practice_id: practice?.id,
        question_id,
        answer: ["A"],
      });
    for (const each of questions) {
      // A question with parts is answered through its parts and never under its own id; one
      // without parts stands for itself.
      for (const { id } of each.children.length ? each.children : [each]) {
        if (id !== left?.id) await answer(id);
      }
    }
    // The practice goes on at its beginning, far from all the others.
    await answer(questions[0]?.id);

    const page = await journey.open(
      `${route}&practice_from=1&practice_id=${practice?.id}`,
      { signedIn: true },
    );
    await options(page).first().waitFor();
    await page.getByRole("button", { name: /答题卡/ }).click();
    // With nothing missing, the material's details fail once. The first attempt then has to end in
    // a message, and only the second may reach the report.
    let failures = missing === "nothing" ? 1 : 0;
    journey.app.server.interfere.set("/question/detail", (body, answer) => {
      // The count goes down for the material alone, since the comparison before it stops the check
      // for other questions.
      if (body.question_id === material?.id && failures-- > 0)
        throw new Refusal("网络开小差了");
      // Some name the material on its parts alone.
      return { ...(answer() as QuestionDetail), material_id: 0 };
    });
    const handIn = page.getByRole("button", { name: "我要交卷" });
    await handIn.click();
    if (missing === "nothing") {
      await page.getByText("网络开小差了").waitFor();
      await page.getByRole("button", { name: "确定" }).click();
      await handIn.click();
      return page.waitForURL(/TestReportPage/);
    }
    await page.getByText("您有未完成的答题，请继续完成").waitFor();
    await page.getByRole("button", { name: "确定" }).click();
    // The sheet shows where.
    const open = page.getByRole("button", { name: /题.*未答/ });
    // The material questions behind an open one are not looked at yet.
    const places = missing === "a question" ? ["3", "9", "10"] : [/^1?\d$/];
    // The number of places is compared as well. With question 3 open, 9 and 10 stay marked; with a
    // part open, the material is the one cell left.
    await expect
      .poll(() => open.allInnerTexts())
      .toEqual(places.map((place) => expect.stringMatching(place)));
    expect(journey.received("/question/submit")).toHaveLength(0);
  },
);

test("what the school has removed, refuses or left without options doesn't keep the student from handing in", async () => {
  const [removed, refused, bare, parts] = [2, 3, 4, 5];
  const { interfere } = journey.app.server;
  // Gives the place counted from 1. An id outside the practice gives -1 + 1 = 0, which is none of
  // the special places.
  const placeOf = (body: Record<string, unknown>) =>
    questionIds().indexOf(Number(body.question_id)) + 1;
  interfere.set("/question/detail", async (body, answer) => {
    const place = placeOf(body);
    // The four kinds of trouble: no question at all, a refusal, a question without options and a
    // material without parts. The first question stays whole, and it is the one answered.
    if (place === removed) return null;
    if (place === refused) throw new Refusal("题目已下架");
    const detail = (await answer()) as QuestionDetail;
    if (place === bare) return { ...detail, options: null };
    return place === parts
      ? { ...detail, type: 9, material: "材料", children: [] }
      : detail;
  });
  // The server accepts nothing for the removed and the refused question, so a page that insisted
  // on sending for them could never hand in.
  interfere.set("/question/answer", (body, answer) => {
    if ([removed, refused].includes(placeOf(body)))
      throw new Refusal("题目不存在");
    return answer();
  });
  const page = await openPractice(chapter, { practiceNum: 5 });
  const given = await choose(page, 0);
  const goTo = async (number: number, direction?: "back") => {
    // A swipe would miss under a message that is still fading.
    await page.locator(".swiper").last().hover();
    await swipe(page, direction);
    await page.getByRole("button", { name: `${number}/5 答题卡` }).waitFor();
  };
  await goTo(removed);
  await goTo(refused);
  await page.getByText("题目已下架").waitFor();
  await page.getByRole("button", { name: "确定" }).click();
  await goTo(bare);
  await page.getByText("选题").first().waitFor();
  await goTo(parts);
  await page.getByText("材料").first().waitFor();
  // Also with such a question in front.
  await goTo(bare, "back");
  await goTo(refused, "back");
  // Coming back asks for the refused question again, which brings its message a second time. It
  // would cover the answer sheet's button.
  await page.getByRole("button", { name: "确定" }).click();
  await page.getByRole("button", { name: /答题卡/ }).click();
  await page.getByRole("button", { name: "我要交卷" }).click();
  await page.waitForURL(/TestReportPage/);
  // Just the one real answer may arrive; what was sent for the others has to be empty.
  expect([...heldAnswers().values()].filter(Boolean)).toEqual([given]);
});

test("a practice that loads slowly leaves the next one alone", async () => {
  // Does nothing until the request for chapter 50103 arrives and puts its own function here.
  // Requests for other chapters are answered at once.
  let release = () => {};
  journey.app.server.interfere.set(
    "/question/chapterQuestion",
    (body, answer) =>
      String(body.chapter_id) === "50103"
        ? new Promise((resolve) => (release = () => resolve(answer())))
        : answer(),
  );
  // `openPractice` would wait for options, and these can't appear while the questions are held
  // back.
  const page = await journey.open(chapter, { signedIn: true });
  // The covering practice may start only after the slow request has arrived; before that,
  // `release` would let nothing through.
  await expect
    .poll(() => journey.received("/question/chapterQuestion"))
    .toHaveLength(1);
  await page.evaluate(
    (route) => {
      location.hash = route;
    },
    chapter.replace("50103", "50101"),
  );
  await options(page).first().waitFor();
  // Listening begins before the release, as the response could otherwise pass unnoticed.
  const late = page.waitForResponse(/chapterQuestion/);
  release();
  await late;
  await choose(page, 0);
  await swipe(page);
  await expect.poll(() => heldAnswers().size).toBe(1);
  expect(journey.received("/question/createPractice")).toHaveLength(1);
  // One practice was created, and the answer has to belong to its questions. If the late chapter
  // had taken over, the id would come from the wrong list.
  expect(questionIds()).toContain([...heldAnswers().keys()][0]);

  // The covered practice begins when the student comes back to it.
  journey.app.server.interfere.clear();
  // The covered page has a back button too, so the last one is that of the page in front.
  await page.getByRole("button", { name: "返回" }).last().click();
  await expect
    .poll(() => journey.received("/question/createPractice").at(-1)?.body)
    .toMatchObject({ target_id: "50103" });
});

test("a paper's time runs on under another practice, also through a reload", async () => {
  const page = await openPractice(
    `${examPackage}/paperExamPage?id=3024&product_id=501`,
  );
  const given = await choose(page, 1);
  await page.evaluate((route) => {
    location.hash = route;
  }, chapter);
  await arriveAt(page, 1);
  await page.reload();
  await arriveAt(page, 1);
  // A clock changed by `evaluate` is lost with the document, so the hour is added after the
  // reload.
  await page.evaluate(() => {
    const now = Date.now.bind(Date);
    Date.now = () => now() + 60 * 60_000;
  });
  await page.getByRole("button", { name: "返回" }).last().click();
  // The paper starts with 180 minutes. An hour and some seconds later a little under 120 are left,
  // which reads 119 and the seconds. A timer that stood still while covered would show 179.
  await expect.poll(() => page.getByRole("timer").innerText()).toMatch(/^119:/);
  expect(await chosenKeys(page)).toBe(given);
  // One for the paper and one for the chapter. The reload and the way back continue what exists.
  expect(journey.received("/question/createPractice")).toHaveLength(2);
});

/** The same student answers at another device, where the practice is open as well. */
async function answerElsewhere(questions: number[]) {
  // Takes the newest practice, so the page must have opened its own before. The answers go
  // straight to the server and the open page hears nothing of them.
  const practice = studyRecord(journey.student()).practices.at(-1)!;
  for (const number of questions) {
    await journey.call("/question/answer", {
      practice_id: practice.id,
      question_id: practice.questionIds[number - 1],
      answer: ["A"],
    });
  }
  return practice;
}

test("a paper that lies open here leaves alone what was answered on another device", async () => {
  const page = await openPractice(
    `${examPackage}/paperExamPage?id=3024&product_id=501`,
  );
  const practice = await answerElsewhere([1, 2, 3]);
  for (const number of [2, 3]) {
    // Only passes the questions, with nothing chosen here. The page believes them unanswered while
    // the server already has their answers.
    await swipe(page);
    await page.getByRole("button", { name: `${number}/` }).waitFor();
    await options(page).first().waitFor();
  }
  await page.getByRole("button", { name: "返回" }).first().click();
  await page.getByRole("button", { name: "我要交卷" }).click();
  await page.waitForURL(/TestReportPage/);
  // Compares the stored record, not the requests: all three answers from elsewhere are still there
  // and nothing was added to them.
  expect([...practice.answers.keys()]).toEqual(
    practice.questionIds.slice(0, 3),
  );
});

test.each([
  ["recited", 1],
  ["passed over", 0],
])(
  "the school knows how far questions are %s, and keeps what was answered on another device",
  async (_how, practicemode) => {
    const page = await openPractice(chapter, { practicemode });
    const practice = await answerElsewhere([2]);
    for (const number of [2, 3, 4]) {
      await swipe(page);
      await arriveAt(page, number);
    }
    const [, second, third] = practice.questionIds;
    // Standing at question 4, the student has left 3 behind, so the third id is how far the
    // practice got.
    await expect.poll(() => practice.lastQuestionId).toBe(third);
    // Questions 1 and 3 were passed without an answer and may leave no entry; the one given
    // elsewhere for 2 must survive.
    expect([...practice.answers.keys()]).toEqual([second]);
  },
);

test.each(["the phone has ended the page in front", "back and forward"])(
  "after %s a paper goes on, with its answers and the time that was left",
  async (what) => {
    const page = await openPractice(chapter);
    await page.evaluate((route) => {
      location.hash = route;
    }, `${examPackage}/paperExamPage?id=3024&product_id=501`);
    const timer = page.getByRole("timer");
    // 180 minutes less the first seconds.
    await expect.poll(() => timer.innerText()).toMatch(/^179:/);
    await options(page).first().waitFor();
    const given = await choose(page, 1);
    await swipe(page);
    await page.getByRole("button", { name: "2/" }).waitFor();
    // Written so that it runs inside the page, with nothing from outside. As an init script it
    // applies to documents loaded later, through `evaluate` to the present one; without the former
    // the clock would fall back by half an hour at the reload.
    const halfAnHourLater = () => {
      const now = Date.now.bind(Date);
      Date.now = () => now() + 30 * 60_000;
    };
    await page.addInitScript(halfAnHourLater);
    await page.evaluate(halfAnHourLater);
    await expect.poll(() => timer.innerText()).toMatch(/^149:/);

    if (what === "back and forward") {
      await page.goBack();
      await arriveAt(page, 1);
      // Half an hour more passes while the student is back at the chapter. The paper still shows
      // 149 afterwards, so this time isn't taken from it.
      await page.evaluate(halfAnHourLater);
      await page.goForward();
    } else {
      // Nobody tells the page of its end.
      await page.evaluate(() =>
        addEventListener(
          "visibilitychange",
          (event) => event.stopImmediatePropagation(),
          { capture: true },
        ),
      );
      await page.reload();
    }
    await page.getByRole("button", { name: "2/" }).waitFor();
    await expect.poll(() => timer.innerText()).toMatch(/^149:/);
    await swipe(page, "back");
    await page.getByRole("button", { name: "1/" }).waitFor();
    await expect.poll(() => chosenKeys(page)).toBe(given);
    // The chapter and the paper were created once each. A third would mean that the paper was
    // begun anew.
    expect(journey.received("/question/createPractice")).toHaveLength(2);
  },
);

test("a paper hands itself in when its time is up", async () => {
  const [paper] = (await journey.call("/question/paper", {
    product_id: 501,
    type: "practice",
    page: 1,
  })) as { id: number }[];
  const page = await openPractice(
    `${examPackage}/paperExamPage?id=${paper?.id}&product_id=501&title=历年真题`,
  );
  await page.getByRole("timer").waitFor();
  // Chosen and not yet sent by a swipe, so the hand-in itself has to bring it along.
  const given = await choose(page, 0);
  // Whoever is about to leave when the time runs out has handed in all the same.
  await page.getByRole("button", { name: "返回" }).first().click();
  // The question about leaving is open when the time runs out. It may not hold up the hand-in.
  await page.getByRole("button", { name: "暂不交卷" }).waitFor();
  await page.evaluate(() => {
    const now = Date.now.bind(Date);
    Date.now = () => now() + 24 * 60 * 60_000;
  });
  // Nobody has to look at the phone, and the message waits.
  await page.waitForURL(/TestReportPage/);
  await page.getByText("答题时间到").waitFor();
  await page.getByRole("button", { name: "确定" }).click();
  expect([...heldAnswers().values()]).toContain(given);

  // Looking at the report's questions again writes nothing.
  const answers = journey.received("/question/answer").length;
  await page.getByRole("button", { name: "查看解析" }).click();
  await page.waitForURL(/paperExamPage/);
  await options(page).first().waitFor();
  await swipe(page);
  await page.getByRole("button", { name: /^2\// }).waitFor();
  expect(journey.received("/question/answer")).toHaveLength(answers);
});

test("a paper without a time limit waits for its student, begun or continued", async () => {
  // The time is 0 both in the route and in the server's paper, so neither of them can give the
  // page a limit.
  journey.app.server.interfere.set(
    "/question/getPaperQuestion",
    async (_body, answer) => {
      const reply = (await answer()) as PaperQuestions;
      return { ...reply, paper: { ...reply.paper, test_time: 0 } };
    },
  );
  const route = `${examPackage}/paperExamPage?id=3021&product_id=501&test_time=0`;
  const page = await openPractice(route);
  await choose(page, 0);
  await page.getByRole("button", { name: "返回" }).first().click();
  await page.getByRole("button", { name: "暂不交卷" }).click();
  // Leaving without handing in still sends the answer that was given.
  await expect.poll(() => heldAnswers().size).toBe(1);

  const practice = studyRecord(journey.student()).practices.at(-1);
  const later = await journey.open(`${route}&practice_id=${practice?.id}`, {
    signedIn: true,
  });
  await choose(later, 1);
  // Checked after continuing as well: a time of 0 taken for one that has run out would have handed
  // in by now.
  expect(journey.received("/question/submit")).toHaveLength(0);

  // It need not be complete.
  const handIn = async () => {
    await later.getByRole("button", { name: "返回" }).first().click();
    await later.getByRole("button", { name: "我要交卷" }).click();
  };
  // The refused hand-in has to leave the paper open and usable, since the same steps are taken
  // again once the handler is gone.
  journey.app.server.interfere.set("/question/submit", () => {
    throw new Refusal("网络开小差了");
  });
  await handIn();
  await later.getByRole("button", { name: "稍后再试" }).click();
  journey.app.server.interfere.delete("/question/submit");
  await handIn();
  await later.waitForURL(/TestReportPage/);
  await later.getByRole("button", { name: "查看解析" }).click();
  await later.waitForURL(/paperExamPage/);
  await options(later).first().waitFor();
  // The way back from the reviewed paper leads to the report and doesn't ask about handing in
  // again.
  await later.getByRole("button", { name: "返回" }).last().click();
  await later.waitForURL(/TestReportPage/);
});

test.each(["still loads", "is empty"])(
  "a paper without a time limit is left at once when it %s",
  async (state) => {
    const { interfere } = journey.app.server;
    interfere.set("/question/getPaperQuestion", async (_body, answer) => {
      const reply = (await answer()) as PaperQuestions;
      const index = state === "is empty" ? [] : reply.index;
      return { ...reply, index, paper: { ...reply.paper, test_time: 0 } };
    });
    if (state === "still loads") {
      // This promise is never settled, so the question stays on its way for the whole test.
      interfere.set("/question/detail", () => new Promise(() => {}));
    }
    // No option will appear in either case, so the test waits for a sign of its own: the request
    // that hangs, or the text for an empty paper.
    const page = await journey.open(
      `${examPackage}/paperExamPage?id=3021&product_id=501`,
      { signedIn: true },
    );
    if (state === "still loads") {
      await expect
        .poll(() => journey.received("/question/detail"))
        .toHaveLength(1);
    } else {
      await page.getByText("暂无题目").waitFor();
    }
    await page.getByRole("button", { name: "返回" }).first().click();
    // The click on the arrow is enough. A question whether to hand in would keep the paper's
    // address in place.
    await page.waitForURL((url) => !url.hash.includes("paperExamPage"));
  },
);

test("a paper whose last section is empty shows all its other questions on the answer sheet and in the report", async () => {
  const { interfere } = journey.app.server;
  const empty = { name: "附加题", score: 0, children: [] };
  // The empty section comes after the real ones, where code that looks for the last question in
  // the last section finds none. The report gets the same section below.
  interfere.set("/question/getPaperQuestion", async (_body, answer) => {
    const reply = (await answer()) as PaperQuestions;
    return { ...reply, index: [...reply.index, empty] };
  });
  interfere.set("/question/getAnswerResult", async (_body, answer) => {
    const reply = (await answer()) as PracticeResult;
    // Some servers number the cells by texts.
    const asText = (field: string, value: unknown) =>
      field === "index" ? String(value) : value;
    // The replacer sees each field on the way into the text, so an index of 7 becomes "7" at any
    // depth; parsing gives the changed copy.
    return JSON.parse(
      JSON.stringify({ ...reply, detail: [...reply.detail, empty] }, asText),
    );
  });
  const page = await openPractice(
    `${examPackage}/paperExamPage?id=3024&product_id=501`,
  );
  await page.getByRole("button", { name: /答题卡/ }).click();
  await page.getByRole("button", { name: "第200题" }).waitFor();
  await page.getByRole("button", { name: "关闭" }).click();
  await page.getByRole("button", { name: "返回" }).first().click();
  await page.getByRole("button", { name: "我要交卷" }).click();
  await page.waitForURL(/TestReportPage/);
  await page.getByRole("img", { name: "第200题" }).waitFor();
});

test.each(["by its time", "by the back arrow"])(
  "parts answered without a network arrive when the continued paper ends %s",
  async (end) => {
    const route = `${examPackage}/paperExamPage?id=3021&product_id=501&test_time=120`;
    const page = await openPractice(route);
    const practice = studyRecord(journey.student()).practices.at(-1)!;
    // Finds the first question with parts. The index counts from 0 and the cells on the sheet from
    // 1, hence the + 1 when it is opened.
    const material = practice.questionIds
      .flatMap((id) => findQuestion(id) ?? [])
      .findIndex(({ children }) => children.length > 0);
    journey.app.server.interfere.set("/question/answer", () => {
      throw new Refusal("断网");
    });
    await page.getByRole("button", { name: /答题卡/ }).click();
    await page.getByRole("button", { name: `第${material + 1}题` }).click();
    await page.getByRole("tab", { name: "1题", exact: true }).waitFor();
    const given = await choose(page, 1);
    const back = page.getByRole("button", { name: "返回" }).first();
    await back.click();
    await page.getByRole("button", { name: "暂不交卷" }).click();
    // The request did arrive, which `heldAnswers` counts, but it was refused, so the record stays
    // empty. The answer now exists on the phone alone.
    await expect.poll(() => heldAnswers().size).toBe(1);
    expect(practice.answers.size).toBe(0);
    journey.app.server.interfere.clear();

    // Continues the practice in the same app, with the network back. Its id is in the route, so no
    // new practice is begun.
    await page.evaluate((url) => {
      location.hash = url;
    }, `${route}&practice_id=${practice.id}`);
    await options(page).first().waitFor();
    if (end === "by its time") {
      await page.evaluate(() => {
        const now = Date.now.bind(Date);
        Date.now = () => now() + 24 * 60 * 60_000;
      });
      await page.getByText("答题时间到").waitFor();
      await page.getByRole("button", { name: "确定" }).click();
    } else {
      await back.click();
      await page.getByRole("button", { name: "我要交卷" }).click();
    }
    await page.waitForURL(/TestReportPage/);
    // Reads the record, because the refused request with the same answer would satisfy a look at
    // the requests.
    const held = [...practice.answers.values()].map(({ answer }) => answer);
    expect(held.map(keysOf)).toContain(given);
  },
);

/** Opens a chapter again the way "继续答题" does. */
async function continuePractice(page: Page, route: string): Promise<void> {
  // Gets the practice's id from the server. The chapter's own id is cut from the route:
  // "…?id=50103&…" gives "50103".
  const { practice_id } = (await journey.call("/question/lastPractice", {
    target_id: new URLSearchParams(route.split("?")[1]).get("id"),
    practice_type: "chapter",
  })) as { practice_id: number };
  await page.evaluate((url) => {
    location.hash = url;
  }, `${route}&practice_from=1&practice_id=${practice_id}`);
  await options(page).first().waitFor();
}

/**
 * Continues a chapter of many material questions, all of them answered, and is about to hand it in. `answer_arr` is
 * what the server tells of each. Their details wait: `release` lets those through that have been asked for so far,
 * `releaseAll` the later ones, too.
 */
async function handInMaterials(answer_arr: string[]) {
  const { interfere } = journey.app.server;
  const student = journey.student();
  const plain = [10181, 10182];
  // Written straight into the record with the two ordinary questions. The materials come in only
  // through the changed answer to lastPractice, which lists 2 + 22 = 24 questions.
  const practice = startPractice(studyRecord(student), student.user.id, {
    type: "chapter",
    bankId: 501,
    targetId: 50103,
    title: "核心概念",
    questionIds: plain,
  });
  const materials = Array.from({ length: 22 }, (_, i) => 900 + i);
  const rows = [
    ...plain.map((question_id) => ({ question_id, answer_arr: ["A"] })),
    ...materials.map((question_id) => ({ question_id, answer_arr })),
  ];
  interfere.set("/question/lastPractice", async (_body, answer) => ({
    ...((await answer()) as object),
    question_ids: rows.map(({ question_id }) => question_id),
    detail: rows,
  }));
  const page = await openPractice(
    `${chapter}&practice_from=1&practice_id=${practice.id}`,
  );
  // Fetched while details are still answered regularly. A copy of it serves as the pattern for the
  // materials and their parts.
  const part = (await journey.call("/question/detail", {
    question_id: plain[0],
  })) as QuestionDetail;
  const detail = ({ question_id }: Record<string, unknown>) => {
    const id = Number(question_id);
    const user_answer = { answer: ["A"] };
    // One answered part for each material, with an id of its own: material 900 has part 9000, 921
    // has 9210.
    const children = [{ ...part, id: 10 * id, user_answer }];
    return { ...part, id, type: 9, material: "材料", children };
  };
  // One entry for each request that hasn't been answered, so its length tells how many details the
  // page wants at the same time.
  const waiting: (() => void)[] = [];
  interfere.set(
    "/question/detail",
    (body) =>
      new Promise((resolve) => waiting.push(() => resolve(detail(body)))),
  );
  await page.getByRole("button", { name: /答题卡/ }).click();
  const handIn = page.getByRole("button", { name: "我要交卷" });
  // Emptying the list while reading it means that each request is answered once, and that those
  // coming after it wait again.
  const release = () => waiting.splice(0).forEach((answer) => answer());
  const releaseAll = () => {
    // The quick handler is set first. Requests that follow from the release would otherwise be
    // held back once more.
    interfere.set("/question/detail", detail);
    release();
  };
  return { page, handIn, waiting, release, releaseAll };
}

test("a continued chapter of many material questions is looked through side by side before the hand-in", async () => {
  const { page, handIn, waiting, release, releaseAll } = await handInMaterials(
    [],
  );
  await handIn.click();
  // The first is asked for again with its answers.
  for (const _ of ["question", "answers"]) {
    await expect.poll(() => waiting.length).toBe(1);
    release();
  }
  // More than three are waiting together although none was answered, which a page that asks one by
  // one would never reach.
  await expect.poll(() => waiting.length).toBeGreaterThan(3);
  releaseAll();
  await page.waitForURL(/TestReportPage/);
});

test.each(["goes on answering", "can ask for it again"])(
  "whoever closes the answer sheet while a hand-in is being prepared %s",
  async (then) => {
    const { page, handIn, waiting, releaseAll } = await handInMaterials([]);
    await handIn.click();
    await expect.poll(() => waiting.length).toBe(1);
    await page.getByRole("button", { name: "关闭" }).click();
    // The sheet is closed while the first detail is still held back, so the preparation is caught
    // in the middle.
    await handIn.waitFor({ state: "detached" });
    await page.getByRole("button", { name: /答题卡/ }).click();
    await handIn.waitFor();
    if (then === "can ask for it again") {
      await handIn.click();
      // The quick handler is set only after the second click, so this attempt can't profit from
      // details that came in before.
      releaseAll();
      await page.waitForURL(/TestReportPage/);
      return;
    }
    releaseAll();
    const idle = page.locator("[aria-busy=false]", { hasText: "我要交卷" });
    // Once the button no longer reports being busy, the given-up preparation has had its chance to
    // submit. Checking earlier would prove nothing.
    await idle.waitFor();
    expect(journey.received("/question/submit")).toHaveLength(0);
  },
);

test("who hands in a continued chapter hears only once that the bank has expired", async () => {
  const { page, handIn } = await handInMaterials(["1"]);
  // Opening the practice and fetching the pattern asked for details too, so the count starts from
  // here.
  const before = journey.received("/question/detail").length;
  journey.app.server.interfere.set("/question/detail", () => {
    throw new Refusal("", 110);
  });
  await handIn.click();
  await page.getByRole("alertdialog", { name: "请先开通题库" }).waitFor();
  await page.getByRole("button", { name: "取消" }).click();
  // A trial click waits until the button could be clicked and doesn't click it, so a second
  // message lying over the sheet would fail the test.
  await handIn.click({ trial: true });
  // 22 materials have to be looked at, but the first refusal ends the search. Asking on would
  // bring one message for each.
  expect(journey.received("/question/detail")).toHaveLength(before + 1);
});

test("whose bank expires in the middle of a practice hears of it once, and again when handing in", async () => {
  const page = await openPractice(chapter, { practiceNum: 4 });
  journey.app.server.interfere.set("/question/answer", () => {
    throw new Refusal("", 110);
  });
  const offer = page.getByRole("alertdialog", { name: "请先开通题库" });
  const sent = () => journey.received("/question/answer").length;
  for (const number of [1, 2, 3, 4]) {
    await page.getByRole("button", { name: `${number}/4 答题卡` }).waitFor();
    await choose(page, 0);
    // The fourth answer isn't followed by a swipe, so it is still unsent when the student goes to
    // hand in.
    if (number === 4) break;
    await swipe(page);
    // Each swipe sends just the new answer and doesn't try the refused ones again: 1, 2 and 3
    // requests after the three swipes.
    await expect.poll(sent).toBe(number);
    // The offer is closed once. If it came back for question 2 or 3, it would lie in the way of
    // the next click or swipe.
    if (number === 1) {
      await page.getByRole("button", { name: "取消" }).click();
      await offer.waitFor({ state: "detached" });
    }
  }
  await page.getByRole("button", { name: /答题卡/ }).click();
  await page.getByRole("button", { name: "我要交卷" }).click();
  await offer.waitFor();
  // Handing in tries all four: 3 + 4 = 7. Going to the shop covers the practice and tries them
  // once more: 7 + 4 = 11.
  await expect.poll(sent).toBe(7);
  await page.getByRole("button", { name: "开通题库" }).click();
  // What is left is tried again as the practice is covered.
  await page.waitForURL(/QuestionDetailPage/);
  await expect.poll(sent).toBe(11);
  // A further refusal could bring the offer up again over the shop, so the test waits until the
  // requests have come to rest.
  await page.waitForLoadState("networkidle");
  await offer.waitFor({ state: "detached" });
});

test("reciting leaves recorded answers alone and practising again shows them", async () => {
  const page = await openPractice(chapter, { practicemode: 2 });
  const given: string[] = [];
  for (const number of [1, 2, 3]) {
    await arriveAt(page, number);
    given.push(await choose(page, 0));
    await swipe(page);
  }
  await arriveAt(page, 4);
  await page.getByRole("radio", { name: "背题模式" }).click();
  await page.getByRole("button", { name: "返回" }).first().click();
  // The practice has to be left before it is continued, or the new route would only change the
  // address of a page still open.
  await page.waitForURL((url) => !url.hash.includes("chapterPracticePage"));

  await continuePractice(page, chapter);
  for (const number of [1, 2, 3]) {
    await jumpTo(page, number);
    // Reciting shows no choice, although the server has one for each of the three. Swiping on from
    // there must not send that emptiness as an answer.
    expect(await chosenKeys(page)).toBe("");
    await swipe(page);
  }
  await page.getByRole("radio", { name: "练题模式" }).click();
  for (const number of [1, 2, 3]) {
    await jumpTo(page, number);
    expect(await chosenKeys(page)).toBe(given[number - 1]);
  }
  await page.getByRole("button", { name: "返回" }).first().click();
  await page.waitForURL((url) => !url.hash.includes("chapterPracticePage"));
  const held = heldAnswers();
  const ids = questionIds().slice(0, 3);
  // `heldAnswers` keeps the latest request for each question, so an empty one sent while reciting
  // would have replaced the answer.
  expect(ids.map((id) => held.get(id))).toEqual(given);
});

test("a practice goes on after the login has ended in the middle of it", async () => {
  const page = await openPractice(chapter, { practicetype: 0, practiceNum: 2 });
  const given = [await choose(page, 0)];
  await swipe(page);
  await page.getByRole("button", { name: "2/2 答题卡" }).waitFor();
  await options(page).first().waitFor();
  // Ends the login on the server alone. The page learns of it when its next request is refused.
  journey.app.server.school.sessions.clear();
  given.push(await choose(page, 1));
  await page.getByRole("button", { name: /答题卡/ }).click();
  await page.getByRole("button", { name: "我要交卷" }).click();
  await page.getByRole("button", { name: "去登录" }).click();

  await logIn(page);
  // The practice is open at question 2 again after the login, and the sheet's button leads
  // straight on to the hand-in.
  await page.getByRole("button", { name: "2/2 答题卡" }).click();
  await page.getByRole("button", { name: "我要交卷" }).click();
  await page.waitForURL(/TestReportPage/);
  const held = heldAnswers();
  // Both answers, the one from before the logout and the one chosen without a valid login, belong
  // to the one practice that was created.
  expect(questionIds().map((id) => held.get(id))).toEqual(given);
  expect(journey.received("/question/createPractice")).toHaveLength(1);
});

test("a login that isn't known to be the student's begins no practice anew, and their own goes on with all of them", async () => {
  const page = await openPractice(
    `${examPackage}/paperExamPage?id=3024&product_id=501`,
    { practicetype: 0, practiceNum: 1 },
  );
  const given = await choose(page, 1);
  // The chapter is laid over the paper, so two practices are open when the login ends and both
  // have to survive.
  await page.evaluate((route) => {
    location.hash = route;
  }, chapter);
  const sheet = page.getByRole("button", { name: "1/1 答题卡" });
  await sheet.waitFor();
  await options(page).first().click();
  const { school, interfere } = journey.app.server;
  school.sessions.clear();
  await sheet.click();
  await page.getByRole("button", { name: "我要交卷" }).click();
  await page.getByRole("button", { name: "去登录" }).click();

  // After the first login the page can't find out who has signed in, so it goes to the home page
  // and doesn't return to the practices.
  interfere.set("/user/personalTalentData", () => {
    throw new Refusal("系统繁忙");
  });
  await logIn(page);
  await page.waitForURL(/NewHomePage/);
  interfere.clear();
  await page.evaluate(() => {
    location.hash = "/pages/userPackage/LoginPage/H5LoginPage";
  });
  // The second login can be recognised as the student's. The chapter comes back in front, and the
  // paper still lies under it with its answer.
  await logIn(page);
  await sheet.waitFor();
  await page.getByRole("button", { name: "返回" }).last().click();
  await page.getByRole("timer").waitFor();
  await expect.poll(() => chosenKeys(page)).toBe(given);
  expect(journey.received("/question/createPractice")).toHaveLength(2);
});

test("a hand-in under way leaves a practice opened over it alone", async () => {
  const page = await openPractice(chapter, { practicetype: 0, practiceNum: 1 });
  await choose(page, 0);
  // Is replaced when the answer arrives. Until then the hand-in stands still, which leaves time to
  // open another practice over it.
  let release = () => {};
  journey.app.server.interfere.set(
    "/question/answer",
    (_body, answer) =>
      new Promise((resolve) => (release = () => resolve(answer()))),
  );
  const handIn = async () => {
    await page.getByRole("button", { name: /答题卡/ }).click();
    await page.getByRole("button", { name: "我要交卷" }).click();
  };
  await handIn();
  await expect.poll(() => heldAnswers().size).toBe(1);
  await page.evaluate(
    (route) => {
      location.hash = route;
    },
    chapter.replace("50103", "50101"),
  );
  // The second practice has to exist before the first hand-in goes on, otherwise there would be
  // nothing it could submit by mistake.
  await expect
    .poll(() => journey.received("/question/createPractice"))
    .toHaveLength(2);
  // Clearing affects new requests only. The one held back still gets its answer through `release`.
  journey.app.server.interfere.clear();
  release();
  await page.getByText("正在提交").waitFor({ state: "detached" });
  expect(journey.received("/question/submit")).toHaveLength(0);

  // The practice below can still be handed in.
  await page.getByRole("button", { name: "返回" }).last().click();
  await page.waitForURL(/id=50103/);
  await handIn();
  await page.waitForURL(/TestReportPage/);
  const { practice_id } = (await journey.call("/question/lastPractice", {
    target_id: 50101,
    practice_type: "chapter",
  })) as { practice_id: number };
  const submitted = journey.received("/question/submit");
  expect(submitted).toHaveLength(1);
  // The id asked for is that of the chapter on top. The single hand-in must not carry it, so it
  // was for the practice below.
  expect(submitted[0]?.body.practice_id).not.toBe(practice_id);
});

/**
 * The Swedish locale writes the date as year-month-day with leading zeros, and by the local
 * calendar, unlike toISOString, which goes by UTC.
 */
const today = new Date().toLocaleDateString("sv");

test.each([
  ["a chapter", "chapterPracticePage?id=50103&product_id=501"],
  ["a question set", "chapterPracticePage?id=80101&product_id=801&qtype=1"],
  ["an exercise sheet", "packPracticePage?id=3&question_ids=10002,10009"],
  ["a clock-in task", `clockPracticePage?id=1101&date=${today}`],
  [
    "guess-you-wrong",
    "dayPracticePage?id=501&practice_type=fallibility&comeform=fallibility",
  ],
])(
  "each question of %s, and each part of one, has one button that explains it",
  async (_, route) => {
    const { interfere } = journey.app.server;
    const detailOf = (id: number) =>
      questionDetailOf(journey.student(), findQuestion(id)!, undefined);
    const [several, material] = [10002, 10009];
    const parts = [several, 10004, 10005];
    let first: unknown;
    interfere.set("/question/detail", ({ question_id: id }) => {
      // The id asked for first stays the one for the question with several answers. Each other id
      // gets the material question, so every kind of practice shows the same two, whatever its own
      // list holds.
      first ??= id;
      if (id === first) return { ...detailOf(several), id };
      return { ...detailOf(material), id, children: parts.map(detailOf) };
    });
    // The questions shown aren't those of the practice, so the answer is accepted here without
    // being looked up or recorded.
    interfere.set("/question/answer", () => ({ is_correct: 1 }));
    const page = await openPractice(`${examPackage}/${route}`, {
      practicemode: 2,
      wrongPracticemode: 2,
    });
    const commit = page.getByRole("button", { name: "提交本题并查看解析" });
    const explanation = page.getByText("题目解析");
    const sent = () => journey.bodies("/question/answer").at(-1);

    await choose(page, 0);
    await commit.click();
    await explanation.waitFor();
    expect(await commit.count()).toBe(0);
    await swipe(page);
    for (const [index, question_id] of parts.entries()) {
      // Only the first part has options to choose from. The other two are committed without an
      // answer, and their explanation has to open all the same.
      const isChoice = question_id === several;
      const chip = page.getByRole("tab", { name: `${index + 1}题` });
      await chip.and(page.locator("[aria-selected=true]")).waitFor();
      if (isChoice) await choose(page, 0);
      await commit.click();
      await explanation.waitFor();
      expect(await commit.count()).toBe(0);
      const place = async () => (await explanation.boundingBox())?.y;
      // The explanation has to be brought into view, with its upper edge above 750; being
      // somewhere in the document isn't enough.
      await expect.poll(place).toBeLessThan(750);
      // The answer goes out under the id of the part, not under that of the material around it.
      if (isChoice) await expect.poll(sent).toMatchObject({ question_id });
      await swipe(page);
    }
  },
);

test("the next question is there before the student, and does not count as seen", async () => {
  const page = await openPractice(chapter, { practicemode: 2 });
  const asked = () => journey.received("/question/detail");
  await expect.poll(() => asked().length).toBe(2);
  // The request made ahead names no practice and no mode. That is how it differs from the one for
  // a question the student has opened.
  expect(asked()[1]?.body).toMatchObject({ practice_id: 0, mode: "" });
  await page.waitForLoadState("networkidle");
  // From here on no details arrive at all, so question 2 can be shown only from what was fetched
  // ahead. The wait before it lets that request finish.
  journey.app.server.interfere.set(
    "/question/detail",
    () => new Promise(() => {}),
  );
  await swipe(page);
  await arriveAt(page, 2);
  await choose(page, 0);
});

test("who buys the bank in the middle of a practice can read what was locked on the questions seen before", async () => {
  let isBought = false;
  // Works on the parts as well, each of which has an explanation of its own. Details without parts
  // keep `children` undefined.
  const lock = (detail: QuestionDetail): QuestionDetail => ({
    ...detail,
    analyze: "",
    analyze_power: 0,
    children: detail.children?.map(lock),
  });
  journey.app.server.interfere.set("/question/detail", async (_, answer) => {
    const detail = (await answer()) as QuestionDetail;
    return isBought ? detail : lock(detail);
  });
  const page = await openPractice(chapter.replace("50103", "50101"), {
    practicemode: 2,
  });
  const offer = page.getByText("购买后即可查看");
  // Leaves for the shop and returns, which is when the bank may have been bought. The wait for
  // place 2 means that it may be called only from there.
  async function lookElsewhere() {
    await page.evaluate(() => {
      location.hash = "/pages/shopPackage/ShopDetailPage/QuestionDetailPage";
    });
    await page.waitForURL(/QuestionDetailPage/);
    await page.goBack();
    await arriveAt(page, 2);
    // A swipe would miss a page that is still sliding.
    await page.locator(".swiper").last().hover();
  }
  // Three questions are seen while locked: 9, 1 and 2. After the purchase 1 and 9 have to be
  // fetched again, though the page knows them already.
  await jumpTo(page, 9);
  const given = await choose(page, 0);
  await offer.waitFor();
  await jumpTo(page, 1);
  await choose(page, 0);
  await offer.waitFor();
  await swipe(page);
  await arriveAt(page, 2);

  // As long as it isn't bought, one more look is enough.
  await lookElsewhere();
  const asked = () =>
    journey.bodies("/question/detail").filter((body) => {
      return body.question_id === 10001;
    }).length;
  const before = asked();
  // Goes from 2 to 1, to 2, to 1 and back to 2. Question 1 is met twice and may be asked for once,
  // so a page that fetches at each step ends at before + 2.
  for (const number of [1, 2, 1, 2]) {
    await swipe(page, number === 1 ? "back" : "forward");
    await arriveAt(page, number);
  }
  expect(asked()).toBe(before + 1);

  await lookElsewhere();
  // Set after the return and before the next look at question 1. The shop visit is what allows the
  // page one more request, and this time it comes back unlocked.
  isBought = true;
  await swipe(page, "back");
  await page.getByText("学生是独特的、发展中的人").waitFor();
  await jumpTo(page, 9);
  await page.getByText("了解学生是因材施教的前提").waitFor();
  // Fetching the question again may not wipe the choice made before the purchase.
  expect(await chosenKeys(page)).toBe(given);
});

test("a member has an answer analysed by the AI, asks again and rates what it wrote", async () => {
  const page = await openPractice(
    `${examPackage}/chapterPracticePage?id=50101&product_id=501&practice_type=chapter`,
    { practicemode: 2 },
  );
  // Leaving out `pressed` accepts any state. Giving it lets the test wait for the moment at which
  // a rating is shown as set or taken back.
  const button = (name: string, pressed?: boolean) =>
    page.getByRole("button", { name, pressed, exact: true });
  await choose(page, 0);
  await button("AI智能解析").click();
  await page.getByText("你的回答还有偏差").waitFor();
  await button("重新生成").click();
  await page.getByText("换个角度来看这道题").waitFor();
  const asked = {
    m_id: 61,
    question_id: 10001,
    practice_id: studyRecord(journey.student()).practices.at(-1)?.id,
    answer: "A",
  };
  // Both requests are the same but for `force`, which tells the repeated one from the first.
  expect(journey.bodies("/question/Aianalyze")).toEqual([
    { ...asked, force: 0 },
    { ...asked, force: 1 },
  ]);

  await button("有用", false).click();
  await button("有用", true).waitFor();
  await button("无用", false).click();
  await button("无用", true).waitFor();
  // Choosing the second rating releases the first, without a request of its own: the two clicks
  // send two requests.
  await button("有用", false).waitFor();
  expect(journey.bodies("/question/aiLikeOrDislike")).toEqual([
    { m_id: 61, question_id: 10001, like_type: 1 },
    { m_id: 61, question_id: 10001, like_type: 2 },
  ]);
});

test("the AI is offered where it reads typed answers, and asks for none while reciting", async () => {
  const page = await openPractice(chapter.replace("50103", "50101"));
  await page.getByRole("button", { name: /答题卡/ }).click();
  await page.getByRole("button", { name: "第5题" }).click();
  await page.getByRole("tab", { name: "第1空" }).waitFor();
  // Read when the blank is on show, so the hint would be there too if this practice offered it.
  expect(await page.getByText("请使用AI智能批改").count()).toBe(0);

  const recite = await openPractice(
    `${examPackage}/forgetPracticePage?new_q_ids=10001,10005`,
    { practicemode: 2, mindPracticemode: 1 },
  );
  await swipe(recite);
  await recite.getByText("请使用AI智能批改").waitFor();
  // Needs the exact name, because "AI智能解析" contains these characters as well. Nothing was typed,
  // yet an analysis has to come.
  await recite.getByRole("button", { name: "智能解析", exact: true }).click();
  await recite.getByRole("button", { name: "重新生成" }).waitFor();
});

test.each([
  ["wrong", "/question/myWrong"],
  ["collect", "/user/myQuestionCollect"],
])(
  "the %s list is looked through one by one, each question with the answer of its own practice",
  async (comeform, path) => {
    const student = journey.student();
    const record = studyRecord(student);
    // Both lists start empty, so what they hold later comes from the three practices below and its
    // order is known.
    record.wrong.clear();
    record.collected.clear();
    /** Gives the answers in a practice of their own, and collects the last of its questions. */
    function practise(...answers: [id: number, key: string][]) {
      const practice = startPractice(record, student.user.id, {
        type: "chapter",
        bankId: 501,
        targetId: 5010401,
        title: "核心概念",
        questionIds: answers.map(([id]) => id),
      });
      for (const [id, key] of answers) {
        answerQuestion(record, practice, findQuestion(id)!, [key]);
      }
      // The values go 0, -1, -2, so what is collected later counts as older. The list begins with
      // the greatest: 10181, then 10182, then 10184, the same order as for the wrong answers.
      const at = -record.collected.size;
      record.collected.set(practice.lastQuestionId, {
        at,
        practiceId: practice.id,
      });
    }
    // 10182 was right at first, and wrong only in the next practice.
    practise([10182, "B"], [10181, "A"]);
    // The same question gets another answer in a second practice. The list has to show this "d"
    // and not the "b" of the first.
    practise([10182, "D"]);
    practise([10184, "C"]);
    const content = "问的是错误的一项";
    await journey.call("/question/addNote", { question_id: 10184, content });

    const page = await journey.open(
      `${examPackage}/noteQuestionPage?id=501&comeform=${comeform}&type=2&title=回顾`,
      { signedIn: true },
    );
    async function shows(id: number, given: string) {
      // The question's own first option is awaited before the choice is read, so the keys can't be
      // those of the question before.
      await options(page).getByText(findQuestion(id)!.options[0]!.c).waitFor();
      await expect.poll(() => chosenKeys(page)).toBe(given);
      await page.getByText("本题考查教师观").waitFor();
    }
    await shows(10181, "a");
    // It would hide the answers.
    expect(await page.getByRole("radio", { name: "练题模式" }).count()).toBe(0);
    // One request for the list, with the route's values passed on as texts.
    expect(journey.bodies(path)).toEqual([
      { m_id: 61, product_id: "501", type: "2" },
    ]);
    await swipe(page);
    await shows(10182, "d");
    await swipe(page);
    await shows(10184, "c");
    await page.getByText(content).waitFor();
    await swipe(page, "back");
    await shows(10182, "d");
    // Looking through the list, back and forth, must not count as answering.
    expect(journey.received("/question/answer")).toEqual([]);
  },
);

test("a collected question keeps what it shows, whichever way the student wants to practise next", async () => {
  const page = await openPractice(
    `${examPackage}/singleQuestionPage?id=501&comeform=collect&question_id=10181&practice_type=chapter`,
    { practicemode: 2 },
  );
  const explanation = page.getByText("本题考查教师观");
  await explanation.waitFor();
  await page.getByRole("radio", { name: "背题模式" }).click();
  await page.getByRole("radio", { name: "练题模式" }).click();
  // Switching to reciting and back has to end at the mode the page was opened with, 2, and not at
  // plain practising.
  await expect
    .poll(() => journey.bodies("/user/userSetting").at(-1)?.setting)
    .toMatchObject({ practicemode: 2 });
  expect(await explanation.isVisible()).toBe(true);
});

test.each([
  ["opens over the answered", 1],
  ["leaves alone the unanswered", 0],
])(
  "in a paper's review the answer sheet %s last question",
  async (_, isOpen) => {
    // Cuts the paper down to two questions, so that a single swipe reaches the last one.
    journey.app.server.interfere.set(
      "/question/getPaperQuestion",
      (_body, answer) => {
        const paper = answer() as PaperQuestions;
        const [section] = paper.index;
        const children = section!.children.slice(0, 2);
        return { ...paper, index: [{ ...section, children }] };
      },
    );
    const { index } = (await journey.call("/question/getPaperQuestion", {
      paper_id: 3021,
    })) as PaperQuestions;
    const ids = index[0]!.children.map(({ question_id }) => question_id);
    // The practice and its one answer are made by direct calls, before the page opens it for
    // review.
    const practice_id = await journey.call("/question/createPractice", {
      practice_type: "exam",
      product_id: 501,
      target_id: 3021,
    });
    const question_id = ids[isOpen];
    await journey.call("/question/answer", {
      practice_id,
      question_id,
      answer: ["A"],
    });
    const page = await openPractice(
      `${examPackage}/paperExamPage?id=3021&product_id=501&practice_id=${practice_id}&question_ids=${ids}&mode=lianti&state=complate`,
      { practicemode: 2 },
    );
    await page.waitForLoadState("networkidle");
    await swipe(page);
    await page.getByRole("button", { name: "2/2 答题卡" }).waitFor();
    const sheet = page.getByRole("heading", { name: "答题卡" });
    if (isOpen) await sheet.waitFor();
    else {
      // This swipe would miss if the sheet had opened over the question. Arriving at 1 and the
      // absence of a request for results together show that it stayed closed.
      await swipe(page, "back");
      await page.getByRole("button", { name: "1/2 答题卡" }).waitFor();
      expect(journey.received("/question/getAnswerResult")).toEqual([]);
    }
  },
);

test("a question that was collected outside any practice doesn't show the answer of its neighbour's", async () => {
  const student = journey.student();
  const record = studyRecord(student);
  const practice = startPractice(record, student.user.id, {
    type: "chapter",
    bankId: 501,
    targetId: 5010401,
    title: "核心概念",
    questionIds: [10181, 10182],
  });
  // Both questions have a recorded answer in the same practice, so a page that used the
  // neighbour's practice for the second would find a "c" there.
  for (const id of [10181, 10182]) {
    answerQuestion(record, practice, findQuestion(id)!, ["C"]);
  }
  const row = { practice_type: "chapter", target_id: 5010401 };
  journey.app.server.interfere.set("/user/myQuestionCollect", () => [
    { ...row, question_id: 10181, practice_id: practice.id },
    { ...row, question_id: 10182, practice_id: 0 },
  ]);
  const page = await journey.open(
    `${examPackage}/noteQuestionPage?id=501&comeform=collect`,
    { signedIn: true },
  );
  await expect.poll(() => chosenKeys(page)).toBe("c");
  await swipe(page);
  await options(page).getByText(findQuestion(10182)!.options[0]!.c).waitFor();
  // Reading once is enough here, as the second question's option has been awaited and nothing is
  // expected to be chosen.
  expect(await chosenKeys(page)).toBe("");
});
