/*
 * Checks that `polesOf` keeps the two ends in their given order and assigns `rate` to the winner:
 * with 64 for the second end, the first gets 36.
 */
import { expect, test } from "vitest";
import { polesOf } from "./poles";

const [out, inward] = [
  { name: "外向", mark: "E" },
  { name: "内向", mark: "I" },
];

// A mark that matches neither end makes the second one win.
test.each([
  ["the first", out, 64, [true, 64, false, 36]],
  ["the second", inward, 64, [false, 36, true, 64]],
  ["an even result goes where the school says", out, 50, [true, 50, false, 50]],
  ["an unknown mark", { name: "", mark: "?" }, 70, [false, 30, true, 70]],
])("the stronger pole: %s", (_, direction, rate, expected) => {
  const poles = polesOf({
    direction_info: [out, inward],
    direction,
    rate,
    other_rate: 100 - rate,
  });
  expect(poles.flatMap(({ wins, rate }) => [wins, rate])).toEqual(expected);
});
