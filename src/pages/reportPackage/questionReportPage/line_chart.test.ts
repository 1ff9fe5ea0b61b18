/*
 * Checks the chart geometry on plain numbers: the marks picked for an axis, the runs left by gaps,
 * and the bounds of the drawn curve.
 */
import { expect, test } from "vitest";
import { axisMarks, smoothPath, unbroken } from "./line_chart";

// For 1170 a quarter is 292.5, so steps go by hundreds: 250 would reach only 1000, hence 500 and a
// top mark of 1500.
test.each([
  [[], [0, 1]],
  [
    [0, 0.6],
    [0, 0.25, 0.5, 0.75],
  ],
  [
    [0, 3],
    [0, 1, 2, 3],
  ],
  [
    [62, 85, 100],
    [0, 25, 50, 75, 100],
  ],
  [[1170], [0, 500, 1000, 1500]],
])("the axis of %j", (values, marks) => {
  expect(axisMarks(values)).toEqual(marks);
});

test("a day without practice breaks the line", () => {
  const points = [undefined, 74, undefined, 0, 75, 84, undefined].map(
    (value) => ({ value }),
  );
  expect(unbroken(points).map((run) => run.map(({ value }) => value))).toEqual([
    [74],
    [0, 75, 84],
  ]);
  expect(unbroken([{ value: undefined }])).toEqual([]);
});

test("the line stays within its points", () => {
  const ys = [0, 80, 82, 10, 10, 60];
  const path = smoothPath(ys.map((y, i) => ({ x: i * 30, y })));
  const controls = path.split("C").slice(1);
  controls.forEach((curve, i) => {
    // A Bézier curve stays inside the hull of its control points, so bounding their heights bounds
    // the line.
    const [, out, , into] = curve.split(" ").map(Number);
    const [low = 0, high = 0] = [ys[i]!, ys[i + 1]!].sort((a, b) => a - b);
    for (const y of [out!, into!]) {
      expect(y).toBeGreaterThanOrEqual(low);
      expect(y).toBeLessThanOrEqual(high);
    }
  });
  expect(smoothPath([])).toBe("");
});
