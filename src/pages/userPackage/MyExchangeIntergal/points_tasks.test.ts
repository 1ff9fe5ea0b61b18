/*
 * Checks what a task's flags allow and which days of signing in are latest and next.
 */
import { expect, test } from "vitest";
import { latestSign, taskState } from "./points_tasks";

test.each([
  [1, 0, "claim"],
  ["1", "0", "claim"],
  [0, 0, "go"],
  [1, 1, "done"],
  [0, 1, "done"],
])("a task with the flags %s and %s: %s", (can, is, state) => {
  const flags = { can_revieve: can as number, is_revieve: is as number };
  expect(taskState(flags)).toBe(state);
});

test("the latest day signed in for, and what the next one brings", () => {
  const day = (is_sign: number, sign_integral: number) => ({
    is_sign,
    sign_integral,
    show_day: "",
  });
  // Days at places 0 and 2 are signed; the gap between them is passed over, giving places 2 and 3.
  const gap = [day(1, 1), day(0, 2), day(1, 3), day(0, 4), day(0, 5)];
  expect(latestSign(gap)).toEqual({ latest: gap[2], next: gap[3] });
  // `toEqual` ignores keys that are undefined.
  expect(latestSign([day(1, 1)])).toEqual({ latest: day(1, 1) });
  expect(latestSign([day(0, 1)])).toEqual({});
});
