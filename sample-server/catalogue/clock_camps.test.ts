/*
 * Plays through a clock-in camp with a new member of a fresh school, moving the date instead of
 * waiting. Opening the plan fixes the member's first day; a later date then leaves days missed,
 * which are made up by clocking in or by passing the exam. One test follows the cards that this
 * costs, the other the weekly exam that keeps the next week closed.
 */
import { afterEach, expect, test, vi } from "vitest";
import { daysFromNow } from "../dates";
import { findQuestion } from "../question_bank/banks";
import { studyRecord } from "../question_bank/access";
import {
  answerQuestion,
  startPractice,
  submitPractice,
} from "../question_bank/study_record";
import { examProducts } from "../question_bank/papers";
import { findOrRegister } from "../families/login";
import { createSchool, type UserCall } from "../school";
import {
  clockIn,
  clockPlan,
  clockTask,
  hasClockedInToday,
  missedDays,
} from "./clock_camps";
import { giveProduct } from "./owned";
import { findProduct } from "./products";

// Otherwise the moved date would carry over into the next test.
afterEach(() => void vi.useRealTimers());

const campId = 1101;
const today = (call: UserCall) => clockPlan(call, campId, "");
/**
 * Only Date is replaced, so real timers go on running. The days count from the current date, so a
 * second call within a test would add to the first.
 */
const laterDay = (days: number) =>
  vi.useFakeTimers({ toFake: ["Date"], now: daysFromNow(days) });

function newMember(): UserCall {
  const school = createSchool();
  const call = {
    school,
    user: findOrRegister(school, "13900139000"),
    body: {},
  };
  giveProduct(call, findProduct(campId), 0);
  return call;
}

/**
 * Type and target must be those by which clockIn looks for the latest exam practice.
 */
function sitExam(call: UserCall, examId: number, isRight: boolean): void {
  const exam = examProducts.find(({ id }) => id === examId)!;
  const record = studyRecord(call);
  const practice = startPractice(record, call.user.id, {
    type: "professional",
    bankId: examId,
    targetId: examId,
    title: exam.name,
    questionIds: exam.questionIds,
  });
  for (const id of exam.questionIds) {
    const question = findQuestion(id)!;
    const answer = isRight ? question.answer : ["?"];
    answerQuestion(record, practice, question, [answer].flat());
  }
  submitPractice(practice);
}

test("a missed day is made up with a card", () => {
  const call = newMember();
  // This first look begins the camp, so it has to come before the date moves.
  const first = today(call).task!;
  expect(first).toMatchObject({ index: "第1天", is_unlock: 1, way: 1 });
  expect(missedDays(call, campId)).toBe(0);

  laterDay(5);
  expect(missedDays(call, campId)).toBe(5);
  expect(today(call).task).toMatchObject({ index: "第6天", is_unlock: 1 });
  expect(clockIn(call, first.id)).toBe("");
  expect(clockTask(call, first.id)).toMatchObject({
    taks_done: 1,
    repaire_count: 2,
  });
  // The answer was lost, and the app asks again.
  clockIn(call, first.id);
  // Day 3, homework like days 1 and 4. Day 2 would first need its questions answered.
  clockIn(call, first.id + 2);
  expect(clockTask(call, first.id).repaire_count).toBe(1);
  clockIn(call, first.id + 3);
  // Days 2 and 5 are left of the five.
  expect(missedDays(call, campId)).toBe(2);
  // None of them is today's task.
  expect(hasClockedInToday(call)).toBe(false);
});

test("the week's exam opens the next week once it is passed", () => {
  const call = newMember();
  today(call);
  laterDay(7);
  const { task, is_unlock, tips } = today(call);
  expect([task?.index, is_unlock]).toEqual(["第8天", 0]);
  expect(tips).toContain("第7天");
  // Task ids of a camp run on by day, so one less than day 8 is the exam of day 7.
  const exam = clockTask(call, task!.id - 1);

  sitExam(call, exam.exam_id, false);
  clockIn(call, exam.id);
  // The failed try is recorded, hence an object in my, but the task doesn't count as done.
  expect(clockTask(call, exam.id)).toMatchObject({ taks_done: 0, my: {} });
  expect(today(call).is_unlock).toBe(0);

  sitExam(call, exam.exam_id, true);
  clockIn(call, exam.id);
  expect(today(call)).toMatchObject({ is_unlock: 1, tips: "" });
});
