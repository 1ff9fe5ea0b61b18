/*
 * Follows students through a training camp in a browser page: the tasks of a day, the calendar,
 * live lessons, homework, the lists of a period and its certificates. Tests bring about a
 * situation by changing the sample server's data, calling its paths directly or altering its
 * answers, and then read the page's text or its address, where ids travel as parameters. Moving to
 * another day takes two clocks, Date in the test process, where the sample server runs, and the
 * clock of the page. If only one moved, the two sides would disagree about what today is.
 */
import type { Page } from "playwright-core";
import { afterEach, expect, test, vi } from "vitest";
import {
  campCourse,
  campPeriod,
  coursesOf,
  finish,
} from "../sample-server/catalogue/camp_days";
import { giveProduct } from "../sample-server/catalogue/owned";
import { findProduct } from "../sample-server/catalogue/products";
import { dayLength, dayText } from "../sample-server/dates";
import { lessonSeconds } from "../sample-server/catalogue/lesson_progress";
import type {
  CampDay,
  CampDayCourse,
  CampLesson,
} from "../src/common/api/train_camp";
import { useJourney } from "./app";

const journey = useJourney();
const camps = "/pages/userPackage/trainCampPage";
const lists = "/pages/userPackage/trainCampCenterPage";
/** The sample student is on the fifth day of it. */
const period = `${camps}/trainCampInfoPage?id=901&attr_id=9013`;

// Runs after failed tests too, so a Date moved to tomorrow can't leak into the tests that follow.
afterEach(() => {
  vi.useRealTimers();
});

/**
 * The app's route and its query stand behind the #, where searchParams doesn't look. Removing that
 * sign turns them into an ordinary path and query, so #/pages/a?id=1 yields id as the text 1. The
 * values are strings, also those of numbers.
 */
const queryOf = (page: Page) =>
  Object.fromEntries(new URL(page.url().replace("#", "")).searchParams);

/**
 * Counts by place in the row of days: index 1 is the day before today, and the first test uses
 * index 3 for the day after.
 */
const yesterday = (page: Page) => page.getByRole("tab").nth(1);

/** Changes what the server says of the day's course. */
function changeCourse(changes: Partial<CampDayCourse>) {
  journey.app.server.interfere.set("/TrainCamp/getDayCourse", (_, run) => {
    const day = run() as CampDay;
    // A day without a course stays without one, as the changes are only laid over a course that
    // exists.
    return { ...day, course: day.course && { ...day.course, ...changes } };
  });
}

test("who joins a period begins on the same day, and finds the next course a day later", async () => {
  const newcomer = journey.student("13900000000");
  // The newcomer must own period 9011 before the page is opened, since it lists the camps that the
  // student has.
  giveProduct(newcomer, findProduct(901), 9011);
  const page = await journey.open(
    "/pages/userPackage/MyTrainCampPage/MyTrainCampPage",
    { signedIn: newcomer.user.mobile },
  );
  await page.getByRole("button", { name: /英语四级.*第 12 期/ }).click();
  await page.getByText("短对话：考点精讲").waitFor();
  await page.getByRole("button", { name: "开始上课" }).click();
  await page.waitForURL(/MediaStudyCampPage/);
  expect(queryOf(page)).toMatchObject({
    id: "901101",
    goodsId: "901",
    attr_id: "9011",
    type: "video",
  });
  await page.goBack();
  // The next day can be looked at in advance, but its course must stay locked.
  await page.getByRole("tab").nth(3).click();
  await page.getByText("短对话：跟读与练习").waitFor();
  await page.getByText("待解锁").first().waitFor();
  expect(
    await page.getByRole("button", { name: "未到时间" }).isDisabled(),
  ).toBe(true);

  const tomorrow = Date.now() + dayLength;
  // Only Date is replaced. Timers stay real, so the server and the waits of the test keep running.
  vi.useFakeTimers({ toFake: ["Date"], now: tomorrow });
  // The page has a clock of its own, which is set to the same moment before the reload.
  await page.clock.install({ time: tomorrow });
  await page.reload();
  await page.getByRole("tab", { name: "今天", selected: true }).waitFor();
  await page.getByText("短对话：跟读与练习").waitFor();
  await page.getByRole("button", { name: "开始上课" }).click();
  await page.waitForURL(/MediaStudyCampPage.*type=audio/);
});

test("the last day chosen is the one that is shown, however late another one's answer", async () => {
  let release = () => {};
  const held = new Promise<void>((resolve) => (release = resolve));
  const page = await journey.open(period, { signedIn: true });
  await page.getByText("长对话：跟读与练习").waitFor();
  const past = dayText(Date.now() - dayLength);
  journey.app.server.interfere.set(
    "/TrainCamp/getDayCourse",
    async ({ day }, run) => {
      // Only the answer for yesterday is held back, so today's can overtake it.
      if (day === past) await held;
      return run();
    },
  );
  await yesterday(page).click();
  // The first request came from opening the page and the second is yesterday's. Going back to
  // today before it has arrived would not put the two answers in competition.
  await expect
    .poll(() => journey.received("/TrainCamp/getDayCourse").length)
    .toBe(2);
  await page.getByRole("tab", { name: "今天" }).click();
  await page.getByText("长对话：跟读与练习").waitFor();
  release();
  // Tapped after the late answer was let go. It must lead to 90105, the homework of the fifth day,
  // and not to yesterday's 90104.
  await page.getByRole("button", { name: "去做作业" }).click();
  await page.waitForURL(/traindoHomeworkPage\?id=90105/);
});

test("yesterday's tasks that come while today's are awaited are not taken for today's", async () => {
  const page = await journey.open(period, { signedIn: true });
  await page.getByText("长对话：跟读与练习").waitFor();
  // Holds the answers for one path until the returned function is called. After that the promise
  // stays resolved, and later requests for the path pass straight through.
  const hold = (path: string) => {
    let release = () => {};
    const held = new Promise<void>((resolve) => (release = resolve));
    journey.app.server.interfere.set(path, (_, run) => held.then(run));
    return release;
  };
  const sendTasks = hold("/TrainCamp/getDayCourse");
  await yesterday(page).click();
  await expect
    .poll(() => journey.received("/TrainCamp/getDayCourse").length)
    .toBe(2);
  // With the days held back as well, choosing today can't be completed yet, and yesterday's tasks
  // arrive in just that gap.
  const sendDays = hold("/TrainCamp/getMonthCalendar");
  await page.getByRole("tab", { name: "今天" }).click();
  sendTasks();
  // Today's lesson leaves the page once yesterday's tasks have come in, which shows that the gap
  // has really been hit.
  await page.getByText("长对话：跟读与练习").waitFor({ state: "detached" });
  // What is shown meanwhile must be inert, so that a tap can't open yesterday's task in the belief
  // that it is today's.
  expect(await page.locator("[inert]", { hasText: "本日课程" }).count()).toBe(
    1,
  );
  sendDays();
  await page.getByText("长对话：跟读与练习").waitFor();
  await page.getByRole("button", { name: "去做作业" }).click();
  await page.waitForURL(/traindoHomeworkPage\?id=90105/);
});

test("the calendar leads to later days, and always opens on today", async () => {
  const page = await journey.open(period, { signedIn: true });
  const all = page.getByRole("button", { name: "全部", exact: true });
  await all.click();
  const sheet = page.getByRole("dialog", { name: "请选择日期" });
  await sheet.getByRole("button", { name: /^今/, pressed: true }).waitFor();
  await sheet.getByRole("button", { name: "下个月" }).click();
  // A month's sheet may begin with the last days of the month before, so there can be two buttons
  // for a 28th. The later one belongs to the month shown, and every month has a 28th.
  await sheet.getByRole("button", { name: /^28/ }).last().click();
  await page.getByText("暂无学习任务~").waitFor();
  await page.getByRole("tab", { name: /28/, selected: true }).waitFor();
  await all.click();
  // The 28th is still the chosen day, yet the sheet has to start from today again.
  await sheet.getByRole("button", { name: /^今/, pressed: true }).waitFor();
  await sheet.getByRole("button", { name: "上个月" }).click();
  // The 15th of last month is at least two weeks back, even on the first of a month. That is
  // before the start of a period on its fifth day, so the check holds on any date.
  expect(await sheet.getByRole("button", { name: "15" }).isDisabled()).toBe(
    true,
  );
});

test("a live lesson is entered, awaited or played again", async () => {
  const page = await journey.open(period, { signedIn: true });
  await page.getByRole("button", { name: "开始上课" }).click();
  await page.getByText("三分屏直播间").waitFor();

  // Each row pairs changes to the course with the button expected for them, where an empty text
  // means no button. With is_join 0 the button is there but disabled.
  const states: [changes: Partial<CampDayCourse>, button: string][] = [
    [{ is_join: 0 }, "开始上课"],
    [{ is_join: -1, live_status: 1 }, ""],
    [{ is_join: -1, live_status: 2, live_room_id: 7 }, "查看回放"],
  ];
  for (const [changes, name] of states) {
    changeCourse(changes);
    await page.reload();
    // Reading the buttons' texts below doesn't wait, so the lesson has to be on the page first.
    await page.getByText("直播中").waitFor();
    const buttons = page.getByRole("button", { name: /^(开始上课|查看回放)$/ });
    expect(await buttons.allInnerTexts()).toEqual(name ? [name] : []);
    if (changes.is_join === 0) expect(await buttons.isDisabled()).toBe(true);
  }
  // The last state of the loop is still in force, and its live_room_id 7 becomes the id in the
  // address.
  await page.getByRole("button", { name: "查看回放" }).click();
  await page.waitForURL(/LiveVidePlayerPage\?id=7&type=playerback/);
});

test("homework of questions starts anew or goes on, and leads to its report once handed in", async () => {
  const { questionIds, date } = campCourse(journey.student(), 90104);
  // An unfinished practice for yesterday's homework makes the page ask whether to go on or to
  // start anew.
  const practice_id = await journey.call("/question/createPractice", {
    practice_type: "traincamp",
    target_id: 90104,
    question_ids: questionIds,
  });
  const page = await journey.open(period, { signedIn: true });
  await yesterday(page).click();
  await page.getByText("本节课的课后作业类型为考试！").waitFor();
  const start = page.getByRole("button", { name: "去做作业" });
  // Going on must pass the id of the practice created above, and starting anew must pass 0.
  for (const [answer, last_practice_id] of [
    ["继续答题", String(practice_id)],
    ["重新开始", "0"],
  ] as const) {
    await start.click();
    await page.getByRole("button", { name: answer }).click();
    await page.waitForURL(/campPracticePage/);
    expect(queryOf(page)).toMatchObject({
      target_id: "90104",
      id: "901",
      question_ids: questionIds.join(","),
      practice_title: `训练营${date}作业`,
      last_practice_id,
    });
    await page.goBack();
  }
  await page.getByRole("button", { name: "我的作业" }).click();
  await page.getByRole("button", { name: /^04/ }).click();
  await page.getByRole("button", { name: "继续答题" }).click();
  // Any id that doesn't begin with 0 will do here, as it shows that a practice is being continued.
  await page.waitForURL(/last_practice_id=[1-9]/);
  await page.goBack();
  // The second step back leaves the homework list and returns to the page of the day, which is
  // reloaded below.
  await page.goBack();
  await journey.call("/question/submit", { practice_id });
  // The homework is handed in separately from the practice that answers it, and both are needed
  // before the record is offered.
  await journey.call("/TrainCamp/homeWorkSubmit", { course_id: 90104 });
  await page.reload();
  await yesterday(page).click();
  await page.getByRole("button", { name: "查看记录" }).click();
  await page.waitForURL(`**/*TestReportPage?id=${practice_id}`);
});

test("the lists of a period lead to its lessons, homework and quizzes", async () => {
  const page = await journey.open(`${lists}/trainCoursePage?attr_id=9013`, {
    signedIn: true,
  });
  // On the fifth day the sixth course is still locked, so a tap must end in a notice and not in
  // the lesson.
  await page.getByRole("button", { name: /^06.*解锁/ }).click();
  await page.getByRole("alertdialog").getByText(/解锁/).waitFor();
  await page.getByRole("button", { name: "确定" }).click();
  await page.getByRole("button", { name: /^02/ }).click();
  // The index in the address counts from zero, so the second course has currentIndex 1.
  await page.waitForURL(
    /MediaStudyCampPage\?id=90102&goodsId=901&currentIndex=1&attr_id=9013&type=audio/,
  );
  await page.goBack();
  await page.getByRole("button", { name: /^03/ }).click();
  await page.waitForURL(/LiveVidePlayerPage\?id=90103&.*type=showplayer/);
  await page.goBack();
  // Today's live lesson is not entered from this list. The notice sends the student to the tasks
  // of the day.
  await page.getByRole("button", { name: /^05/ }).click();
  await page
    .getByRole("alertdialog", { name: "直播课请在当天的学习任务中进入" })
    .waitFor();

  // Only the part after the # differs, so the browser changes the route without loading the app
  // again.
  await page.goto(`${journey.app.url}#${lists}/trainHomeworkPage?attr_id=9013`);
  expect(await page.getByRole("button", { name: /^03/ }).isDisabled()).toBe(
    true,
  );
  await page.getByRole("button", { name: /^02/ }).click();
  await page.waitForURL(/campPracticePage\?target_id=90102/);

  await page.goto(`${journey.app.url}#${lists}/trainStablePage?attr_id=9013`);
  await page.getByRole("button", { name: /^04.*待完成/ }).click();
  await page.waitForURL(/trainStableAnswerPage\?id=90104/);
});

test("a lesson is done near its end, and a camp when all is done", async () => {
  // Reports a playing position for lesson 90102 and reads back two things: the position kept and
  // the done flag of the second row, which is that lesson's course.
  const study = async (time: number) => {
    await journey.call("/TrainCamp/log", { source_id: 90102, time });
    const lesson = await journey.call("/TrainCamp/getSource", {
      id: 90102,
      product_id: 901,
      attr_id: 9013,
    });
    const rows = (await journey.call("/TrainCamp/all", {
      attr_id: 9013,
    })) as { course_status_done: number }[];
    const { study: place } = lesson as CampLesson;
    return [place?.last_time, rows[1]?.course_status_done];
  };
  expect(await study(100)).toEqual([100, 0]);
  // Four seconds before the end counts as done. The next call goes back to second 3, which moves
  // the kept position but must not take the done flag away.
  expect(await study(lessonSeconds - 4)).toEqual([lessonSeconds - 4, 1]);
  expect(await study(3)).toEqual([3, 1]);

  const page = await journey.open(`${lists}/trainCertBookPage?id=9013`, {
    signedIn: true,
  });
  await page.getByRole("img", { name: "入学通知书" }).waitFor();
  await page.getByText("未发放证书").waitFor();
  const student = journey.student();
  // Finishing the lesson, homework and quiz of every course in the period is what turns the
  // missing certificate into one that can be viewed.
  for (const { id } of coursesOf(campPeriod(student, 9013))) {
    for (const part of ["lesson", "homework", "quiz"] as const) {
      finish(student, id, part);
    }
  }
  await page.reload();
  await page.getByRole("button", { name: "查看毕业证书" }).waitFor();
  // The list must have exactly three entries with the camp's first. The empty objects accept
  // whatever the other two contain.
  expect(await journey.call("/user/myCertificate")).toMatchObject({
    data: [{ certificate_name: "英语四级30天训练营（第 11 期）" }, {}, {}],
  });
});

test("whoever comes back on the next day finds that day's tasks", async () => {
  const page = await journey.open(period, { signedIn: true });
  await page.getByText("长对话：跟读与练习").waitFor();
  // Leaves the page of the day beneath another one, so that the date changes while it is out of
  // sight.
  await page.getByRole("button", { name: "我的证书" }).click();
  await page.getByRole("img", { name: "入学通知书" }).waitFor();
  const tomorrow = Date.now() + dayLength;
  vi.useFakeTimers({ toFake: ["Date"], now: tomorrow });
  await page.clock.install({ time: tomorrow });
  // There is no reload here. On return the page itself has to notice the new date and fetch that
  // day's tasks.
  await page.goBack();
  await page.getByText("长对话：当日小结").waitFor();
  await page.getByRole("tab", { name: "今天", selected: true }).waitFor();
});

test("a period that isn't the student's says so", async () => {
  // Swaps the period in the link and keeps camp 901, whose own id doesn't contain the replaced
  // text.
  const page = await journey.open(period.replace("9013", "9012"), {
    signedIn: true,
  });
  await page.getByText("请先购买该训练营").waitFor();
});

test("an empty answer leaves no blank page and is no failure where nothing was given yet", async () => {
  const { interfere } = journey.app.server;
  interfere.set("/TrainCamp/myCert", () => []);
  interfere.set("/TrainCamp/getDayCourse", () => []);
  const page = await journey.open(`${lists}/trainCertBookPage?id=9013`, {
    signedIn: true,
  });
  // The second match is awaited, because the text has to appear in two places when neither
  // certificate was given.
  await page.getByText("未发放证书").nth(1).waitFor();
  await page.goto(`${journey.app.url}#${period}`);
  const again = page.getByRole("button", { name: "重试" });
  // For the tasks of a day an empty answer does count as a failure, so a retry is offered, and it
  // works once the handlers are gone.
  await again.waitFor();
  interfere.clear();
  await again.click();
  await page.getByText("长对话：跟读与练习").waitFor();
});

test("signed out, a camp leads to the login", async () => {
  const page = await journey.open(period);
  await page.getByRole("button", { name: "去登录" }).waitFor();
  // The login has to be offered before anything is asked about the camp, not after a refused
  // request.
  expect(journey.received("/TrainCamp/detail")).toHaveLength(0);
});
