/*
 * Feeds partial levels to `memberPrivileges` and compares tile keys, count, first key and the AI
 * flag with each row.
 */
import { expect, test } from "vitest";
import { memberPrivileges } from "./member_privileges";

const grant = { id: 1 } as never;

// In the last row codes 10, 3 and 1 give two tiles, as 3 has none, yet all three count: with
// points and the exclusive product that makes 5.
test.each([
  ["nothing yet", {}, [], 0, undefined, false],
  [
    "texts for numbers",
    { discount: "0" as never, is_free_shipping: "1" as never },
    ["shipping"],
    1,
    "shipping",
    false,
  ],
  ["a privilege without a tile", { question_analysis: [3] }, [], 1, undefined],
  [
    "privileges of banks alone",
    { question_analysis: [9, 10] },
    ["forget", "ai"],
    2,
    "forget",
    true,
  ],
  [
    "points after products, yet opened before them",
    { integral: 5, exclusive_products: [grant], question_analysis: [10, 3, 1] },
    ["ai", "aiexplain", "exclusive", "integral"],
    5,
    "integral",
    true,
  ],
])("%s", (_, level, keys, count, firstKey, hasAi = false) => {
  const found = memberPrivileges(level);
  expect(found.tiles.map(({ key }) => key)).toEqual(keys);
  expect(found).toMatchObject({ count, hasAi });
  expect(found.firstKey).toBe(firstKey);
});
