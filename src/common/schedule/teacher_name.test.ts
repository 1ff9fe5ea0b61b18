/*
 * Checks name shortening: an emoji counts as one letter though it fills two code units, and
 * assistants lower the limit to six.
 */
import { expect, test } from "vitest";
import { shortenTeacherName } from "./teacher_name";

test.each([
  [["王老师"], "王老师"],
  [["亚历山大·谢尔盖耶维奇", 0, 10], "亚历山大·谢尔盖耶维…"],
  [["亚历山大·谢尔盖耶维奇", 2], "亚历山大·谢…"],
  [["😀😀😀😀", 0, 3], "😀😀😀…"],
  [[undefined], ""],
] as const)("%j is shown as %s", ([name, assistants, longest], shown) => {
  expect(shortenTeacherName(name, assistants, longest)).toBe(shown);
});
