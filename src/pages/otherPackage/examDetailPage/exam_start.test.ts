/*
 * Runs `startButton` and `startNotice` on the same rules and remaining seconds, since a page shows
 * both together.
 */
import { expect, test } from "vitest";
import { startButton, startNotice } from "./exam_start";

const limited = {
  exam_num: 3,
  left_num: 2,
  can_join: 1,
  join_msg: "请带准考证",
};
/**
 * 3725 seconds are 1 hour, 2 minutes and 5 seconds, hence 01:02:05 below. Hours don't roll over
 * into days: 360,000 seconds read 100:00:00.
 */
const waiting = { retake_interval: 60, next_time: 3725 };
const twoLeft = "开始考试（剩余2次考试机会）";
const noneLeft = "开始考试（剩余0次考试机会）";

test.each([
  ["a free choice", { exam_num: 0, can_join: 0 }, 0, "开始考试", true, ""],
  [
    "no limit, but a wait",
    { ...waiting },
    5,
    "开始考试",
    false,
    "还有 00:00:05 才可进行下一次考试~",
  ],
  ["attempts left", limited, 0, twoLeft, true, "请带准考证"],
  [
    "a wait before the next",
    { ...limited, ...waiting },
    3725,
    twoLeft,
    false,
    "还有 01:02:05 才可进行下一次考试~",
  ],
  [
    "a wait of days",
    { ...limited, ...waiting },
    360_000,
    twoLeft,
    false,
    "还有 100:00:00 才可进行下一次考试~",
  ],
  ["a wait that the server has lifted", limited, 5, twoLeft, false, ""],
  [
    "not open now",
    { ...limited, can_join: 0 },
    0,
    twoLeft,
    false,
    "请带准考证",
  ],
  ["no attempts left", { ...limited, left_num: 0 }, 0, noneLeft, false, ""],
  ["attempts overdrawn", { ...limited, left_num: -1 }, 0, noneLeft, false, ""],
])("%s", (_, rules, left, text, starts, notice) => {
  // The count in the text never falls below zero, so -1 attempts read as 0. An undefined action
  // stands for a button that can't start the exam.
  expect(startButton(rules, left)).toEqual({
    text,
    action: starts ? "start" : undefined,
  });
  expect(startNotice(rules, left)).toBe(notice);
});
