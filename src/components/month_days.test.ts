import { expect, test } from "vitest";
import {
  dayKey,
  getDaysBetweenDates,
  monthDay,
  neighbourMonth,
  weekdays,
  weekOf,
} from "./month_days";

test.each([
  // year, month, weekstart; first cell, last cell, own days, cells
  [2024, 2, 0, "2024-01-28", "2024-03-02", 29, 35],
  [2023, 2, 0, "2023-01-29", "2023-03-04", 28, 35],
  // A February that fills its four weeks gets a fifth.
  [2015, 2, 0, "2015-02-01", "2015-03-07", 28, 35],
  [2021, 2, 1, "2021-02-01", "2021-03-07", 28, 35],
  // The 1st on the last weekday of a row.
  [2024, 6, 0, "2024-05-26", "2024-07-06", 30, 42],
  [2023, 10, 1, "2023-09-25", "2023-11-05", 31, 42],
  [2024, 9, 1, "2024-08-26", "2024-10-06", 30, 42],
  // Neighbours in other years; 7 is Sunday, too.
  [2025, 1, 0, "2024-12-29", "2025-02-01", 31, 35],
  [2024, 12, 7, "2024-12-01", "2025-01-04", 31, 35],
])(
  "%i-%i from weekday %i",
  (year, month, weekstart, first, last, days, length) => {
    const cells = monthDay(year, month, weekstart);
    const own = cells.filter(({ isCurM }) => isCurM);
    expect([dayKey(cells[0]!), dayKey(cells.at(-1)!)]).toEqual([first, last]);
    expect([own.length, cells.length]).toEqual([days, length]);
    expect([own[0]?.date, own.at(-1)?.date]).toEqual(["01", String(days)]);
  },
);

test("folds to the week of a day", () => {
  const may = monthDay(2024, 5);
  expect(weekOf(may, "2024-05-22")).toBe(3);
  expect(weekOf(may, "2024-06-01")).toBe(4);
  expect(weekOf(may, "2024-07-22")).toBe(0);
});

test("months, weeks and distances", () => {
  expect(neighbourMonth(2024, 1, "pre")).toBe("2023-12-01");
  expect(neighbourMonth(2024, 12, "next")).toBe("2025-01-01");
  expect(weekdays(1).join("")).toBe("一二三四五六日");
  expect(getDaysBetweenDates("2024-03-01", "2024-02-28")).toBe(2);
});
