/*
 * Tests the sample server's assessments by calling its handlers directly, without HTTP. `ask`
 * sends a request as the school's first user, and `take` goes through a whole attempt in the order
 * the server needs: create the practice, read the paper, answer, submit. The id it returns is the
 * one by which the tests open the report.
 */
import { beforeEach, expect, test } from "vitest";
import type {
  AssessPaper,
  AssessReport,
} from "../src/common/api/assess_analysis";
import type { QuestionDetail } from "../src/common/api/question";
import { handlers as assessHandlers } from "./families/assess";
import { handlers as profileHandlers } from "./families/profile";
import { handlers as practiceHandlers } from "./families/question_practice";
import { createSchool, type School } from "./school";

const handlers = {
  ...assessHandlers,
  ...practiceHandlers,
  ...profileHandlers,
};
let school: School;

// Each test gets its own school, so a changed name or a submitted paper doesn't carry over to the
// next.
beforeEach(() => {
  school = createSchool();
});

/**
 * `T` is only claimed: nothing checks the reply against it.
 */
function ask<T>(path: string, body: Record<string, unknown>): T {
  return handlers[path]!({ school, user: school.users[0], body }) as T;
}

/** Answers every question with the option at that place, and hands the assessment in. */
function take(product_id: number, place: number): number {
  const practice_id = ask<number>("/question/createPractice", {
    product_id,
    practice_type: "assess",
    target_id: product_id,
  });
  const paper = ask<AssessPaper>("/AssessAnalysis/info", { product_id });
  for (const question_id of paper.detail.flatMap((each) => each.question_ids)) {
    const { options } = ask<QuestionDetail>("/question/detail", {
      question_id,
    });
    // `at` counts from the end for negative places, so 0 takes the first option and -1 the last,
    // however many there are.
    const answer = [options.at(place)!.k];
    ask("/question/answer", { practice_id, question_id, answer });
  }
  return ask<{ id: number }>("/question/submit", { practice_id }).id;
}

test("a report follows from the answers, and anybody may read it", () => {
  const reports = [0, -1].map((place) => {
    const practice_id = take(1201, place);
    // Goes past `ask`, which would fill in a user.
    return handlers["/AssessAnalysis/viewResult"]!({
      school,
      user: undefined,
      body: { practice_id },
    }) as AssessReport;
  });
  expect(reports.map(({ result }) => result.user_code)).toEqual([
    "LJTW",
    "DHQM",
  ]);
  expect(reports[0]!.result.dimension[0]).toMatchObject({
    rate: 100,
    other_rate: 0,
  });
});

test("a report shows the student's new name and picture", () => {
  const practice_id = take(1201, 0);
  // The change comes after the assessment was handed in, so this fails if the report keeps the
  // name from that time.
  ask("/user/userInfoEdit", { name: "小满", img: "/new.png" });
  const { user } = ask<AssessReport>("/AssessAnalysis/viewResult", {
    practice_id,
  });
  expect(user).toEqual({ nickname_two: "小满", avatar: "/new.png" });
});

test("what must be bought first can't be taken without", () => {
  expect(() => take(120002, 0)).toThrow("请先获取该测评");
});

test("a report that is yet to be paid for tells nothing but its code", () => {
  const report = ask<AssessReport>("/AssessAnalysis/viewResult", {
    practice_id: take(120003, 0),
  });
  expect(report).toMatchObject({ is_receive: 0, pay_mode: 2 });
  // `toEqual` looks at the whole result, so any detail filled in before payment would fail here.
  expect(report.result).toEqual({
    user_code: "LJTW",
    dimension: [],
    direction_count: 8,
    summary: { code: "LJTW", name: "", content: "" },
  });
  expect(() => ask("/AssessAnalysis/sharePoster", { id: report.id })).toThrow(
    "请先解锁",
  );
});
