/*
 * Fails with the names of those shared widgets that the guide doesn't mention.
 */
import { expect, test } from "vitest";
import guide from "../../../CONTRIBUTING.md?raw";

test("whoever builds a page finds every shared widget in the guide", () => {
  const widgets = Object.keys(
    import.meta.glob([
      "./**/*.vue",
      "!./VanIcon.vue",
      "/src/components/**/*.vue",
    ]),
  ).map((file) => file.replace(/.*\/|\.vue$/g, ""));
  // With the backticks, a name can't pass as part of a longer one.
  expect(widgets.filter((name) => !guide.includes(`\`${name}\``))).toEqual([]);
});
