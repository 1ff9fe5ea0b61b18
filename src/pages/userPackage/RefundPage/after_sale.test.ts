/*
 * Checks the texts and progress flags that after-sale pages show, by running plain values through
 * the helpers, without a page or a server.
 */
import { splitTime } from "@/common/utils/format";
import { expect, test } from "vitest";
import { kindName, progressSteps, timeLeftText } from "./after_sale";

// 90061 is 86400 + 3600 + 60 + 1, so each unit shows a one; 86400 and 86399 sit on both sides of
// the first whole day.
test.each([
  [90061, "1天01:01:01"],
  [86400, "1天00:00:00"],
  [86399, "23:59:59"],
  [0, "00:00:00"],
])("%i seconds are %s", (seconds, text) => {
  expect(timeLeftText(splitTime(seconds))).toBe(text);
});

// Columns are order status, refund status, then one digit per step for isDone and isReached. The
// first step has no line leading to it, so its isReached digit stays 0.
test.each([
  ["just asked for", 6, 1, "100", "010"],
  ["agreed to while the order lags behind", 6, 108, "110", "010"],
  ["under way", 7, 110, "110", "011"],
  ["paid back before the order knows", 6, 2, "111", "011"],
  ["exchanged", 9, 3, "111", "011"],
])("a request %s", (_, status, refundStatus, done, reached) => {
  const steps = progressSteps(status, refundStatus);
  const flags = (name: "isDone" | "isReached") =>
    steps.map((step) => Number(step[name])).join("");
  expect([flags("isDone"), flags("isReached")]).toEqual([done, reached]);
});

// RETURN_GOODS is not among the listed codes, so it takes the fallback name.
test("any unknown kind brings goods back", () => {
  expect(["REFUND", "BARTER", "RETURN_GOODS"].map(kindName)).toEqual([
    "仅退款",
    "换货",
    "退货退款",
  ]);
});
