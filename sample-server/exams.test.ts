/*
 * Runs the exam, product and practice handlers together, as a student would meet them. Every test
 * gets a new school and user, asks through the paths the app uses, and reads the limits of an exam
 * from its product's details.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { ProductDetail } from "../src/common/api/product";
import { giveProduct, owns } from "./catalogue/owned";
import { findProduct } from "./catalogue/products";
import { handlers as examHandlers } from "./families/exam";
import { handlers as productHandlers } from "./families/product";
import { handlers as practiceHandlers } from "./families/question_practice";
import { joinHandlers } from "./handlers";
import { createSchool, type School, type SampleUser } from "./school";

const handlers = joinHandlers([
  examHandlers,
  productHandlers,
  practiceHandlers,
]);
/**
 * Read by `ask` at the time of the call, so the helpers see whatever beforeEach has just made.
 */
let school: School;
let user: SampleUser;
beforeEach(() => {
  school = createSchool();
  user = { id: 1002, mobile: "13900139000", password: "", nickname: "新同学" };
});
afterEach(() => {
  // The first test replaces the clock; without this the later ones would run on its frozen time.
  vi.useRealTimers();
});

const ask = (path: string, body: Record<string, unknown>) =>
  handlers[path]?.({ school, user, body });
const rulesOf = (id: number) =>
  (ask("/product/detail", { id }) as ProductDetail).exam_info;

/**
 * Starts a practice and hands it in unanswered, which is enough to use up an attempt. A refusal
 * while starting throws out of here, and the tests expect that.
 */
function take(id: number): void {
  const practice_id = ask("/question/createPractice", {
    practice_type: "professional",
    target_id: id,
  });
  ask("/question/submit", { practice_id });
}

test("attempts are used up one after another, with a wait between them", () => {
  // Fakes the date alone, so the wait can be skipped by setting the time while timers stay real.
  vi.useFakeTimers({ toFake: ["Date"] });
  take(1001);
  expect(rulesOf(1001)).toMatchObject({ left_num: 2, next_time: 60 });
  expect(() => take(1001)).toThrow("60秒后");
  // Each round moves just past the 60 seconds before trying again, so the three attempts leave 2,
  // 1 and then 0.
  for (const left_num of [1, 0]) {
    vi.setSystemTime(Date.now() + 60_000);
    take(1001);
    expect(rulesOf(1001)).toMatchObject({ left_num });
  }
  // Waits once more, so that the refusal can only come from the attempts and not from the pause.
  vi.setSystemTime(Date.now() + 60_000);
  expect(rulesOf(1001)).toMatchObject({ can_join: 0, next_time: 0 });
  expect(() => take(1001)).toThrow("次数已用完");
});

test("an exam whose days are over is refused, one without limits never", () => {
  expect(rulesOf(100003)).toMatchObject({ can_join: 0, exam_time_type: 1 });
  expect(() => take(100003)).toThrow("已结束");
  // Five in a row without moving the clock: neither a count nor a wait holds this exam back.
  for (let i = 0; i < 5; i++) take(1002);
  expect(ask("/Exam/getExamLog", { product_id: 1002, is_my: 1 })).toHaveLength(
    5,
  );
});

test("an exam that costs money opens to those who have bought it, or what brings it along", () => {
  const open = (more = {}) => ask("/Exam/info", { product_id: 1003, ...more });
  // Naming product 305 isn't enough while the student doesn't have it.
  expect(() => open({ link_product_id: 305 })).toThrow("请先购买");
  giveProduct({ school, user, body: {} }, findProduct(305), 0);
  expect(owns({ school, user, body: {} }, findProduct(1003))).toBe(true);
  expect(open({ link_product_id: 305 })).toMatchObject({
    name: "教学设计阶段考试",
  });
});
