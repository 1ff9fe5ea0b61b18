/*
 * Checks how ticked rows become a draw and how saved ticks come back. `draw` is a mock, so each
 * case shows both the outcome and whether the server would have been asked.
 */
import { expect, test, vi } from "vitest";
import { drawQuestions, restoreTicks, type RangeRow } from "./setup_range";

const row = (id: number, power?: 0 | 1 | 2, is_select = true): RangeRow => ({
  id,
  name: `题库${id}`,
  power,
  is_select,
});
/**
 * Only 12 and 15 can be drawn from: 13 and 14 have a power other than 1, 16 is unticked, and 15,
 * having no power, counts as open.
 */
const opened = [row(12, 1), row(13, 2), row(14, 0), row(15), row(16, 1, false)];

test.each<[string, RangeRow[], number, number[] | false, string, boolean]>([
  // what, rows, needed, reply, outcome, asks the server
  ["nothing to draw from", [], 1, [], "shortage", false],
  ["nothing ticked", [row(12, 1, false)], 1, [], "unticked", false],
  ["ticks on closed banks", [row(13, 2), row(14, 0)], 1, [], "unticked", false],
  ["a refusal already told", opened, 1, false, "stopped", true],
  ["no question", opened, 1, [], "shortage", true],
  ["one question is enough", opened, 1, [7], "ready", true],
  ["one question too few", opened, 3, [7, 8], "shortage", true],
  ["as many as needed", opened, 3, [7, 8, 9], "ready", true],
])("%s", async (_, rows, needed, reply, outcome, asks) => {
  const draw = vi.fn(async () => reply);
  expect(await drawQuestions(rows, needed, draw)).toMatchObject({ outcome });
  expect(draw.mock.calls).toEqual(asks ? [["12,15"]] : []);
});

// Ids are compared whole: "1,2,5" must not tick 12 or 15 by their digits.
test.each([
  ["12,15", [12, 15]],
  ["1,2,5", []],
  ["", [12, 13, 15]],
  [undefined, [12, 13, 15]],
])("ticks restored from %j", (saved, ticked) => {
  const rows = restoreTicks([row(12), row(13), row(15)], saved);
  expect(rows.flatMap(({ id, is_select }) => (is_select ? id : []))).toEqual(
    ticked,
  );
});
