import { expect, test } from "vitest";
import { tapDay, turnMonth, type ClockDay } from "./day_clock";

const today = "2025-03-04";
const days: ClockDay[] = [
  { full_date: "2025-03-01", done: 1, practice_id: 81, replacement: 1 },
  { full_date: "2025-03-04", done: 0, practice_id: 0 },
];
const marked = (list: readonly ClockDay[] = []) =>
  list.flatMap(({ full_date, replacement }) => (replacement ? full_date : []));

test.each([
  // tapped, marked for making up, done, record
  ["2025-03-05", undefined, undefined, undefined],
  // Today takes the mark from no other day.
  ["2025-03-04", ["2025-03-01"], 0, 0],
  ["2025-03-01", ["2025-03-01"], 1, 81],
  ["2025-02-25", ["2025-02-25"], undefined, undefined],
  ["2025-02-10", ["2025-02-10"], undefined, undefined],
])("a tap on %s", (day, makeUp, done, practice_id) => {
  const click = tapDay(days, day, today);
  expect(click && marked(click.monthDayData)).toEqual(makeUp);
  expect([click?.done, click?.practice_id]).toEqual([done, practice_id]);
  // The page's own list changes only when it takes the new one.
  expect(marked(days)).toEqual(["2025-03-01"]);
});

test("a month whose first day is out of reach says so, and no more", () => {
  expect(turnMonth(days, "2025-02-01", today)).toEqual({
    date: "2025-02-01",
    month: "2025-02",
    type: 0,
    status: 0,
  });
  expect(turnMonth(days, "2025-03-01", today)).toMatchObject({
    status: 1,
    done: 1,
    practice_id: 81,
  });
});
