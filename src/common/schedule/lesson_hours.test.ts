/*
 * Checks lesson ends, also past midnight: 1410 + 45 minutes make 1455, or 00:15.
 */
import { expect, test } from "vitest";
import { endOfLesson } from "./lesson_hours";

test.each([
  ["09:05", 60, "10:05"],
  ["23:30", 45, "00:15"],
])("a lesson from %s for %d minutes ends at %s", (start, minutes, end) => {
  expect(endOfLesson(start, minutes)).toBe(end);
});
