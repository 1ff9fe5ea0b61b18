/*
 * Checks that the power of its group sends an entry to its own page, the member centre or the
 * product page.
 */
import { expect, test } from "vitest";
import { entryGroups, entryPage } from "./word_entries";

const members = "/pages/userPackage/MyUsercenterPage/MyUsercenterPage";

test.each([
  [{ zxxl: 1, jdcs: 0 }, "看英选义", /practiceWordModePage/],
  [{ zxxl: 1, jdcs: 0 }, "模拟测试", /noteBookDetailPage/],
  [{ zxxl: 2, jdcs: 1 }, "数据记录", members],
  [{ zxxl: 2, jdcs: 1 }, "阅读词汇量", /wordsDetectionPage/],
  [{}, "听力词汇量", /noteBookDetailPage/],
])("with %j %s opens %s", (power, name, expected) => {
  const entry = entryGroups
    .flatMap(({ entries }) => entries)
    .find((each) => each.name === name);
  // A name found in no group gives undefined, which toMatch rejects.
  expect(entry && entryPage(entry, 1401, power)[0]).toMatch(expected);
});
