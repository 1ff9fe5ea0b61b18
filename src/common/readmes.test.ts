/*
 * Compares the names of shared widgets and composables, gathered from the files themselves, with
 * the README that lists them.
 */
import { expect, test } from "vitest";
import widgetList from "./components/README.md?raw";
import composableList from "./composables/README.md?raw";

/**
 * The backticks make it a whole name: a longer one that contains it doesn't count.
 */
const missingIn = (list: string, names: string[]) =>
  names.filter((name) => !list.includes(`\`${name}\``));

test("whoever builds a page finds every shared widget in its list", () => {
  const widgets = Object.keys(
    import.meta.glob([
      "./components/**/*.vue",
      "!./components/VanIcon.vue",
      "/src/components/**/*.vue",
    ]),
  ).map((file) => file.replace(/.*\/|\.vue$/g, ""));
  // Without a known name in it, an empty list from a wrong glob would pass the next check.
  expect(widgets).toContain("ListState");
  expect(missingIn(widgetList, widgets)).toEqual([]);
});

test("and every shared composable in its own", () => {
  const sources = import.meta.glob<string>("./composables/*.ts", {
    query: "?raw",
    import: "default",
    eager: true,
  });
  const composables = Object.values(sources).flatMap(
    (source) => source.match(/(?<=^export \w+ )use[A-Z]\w+/gm) ?? [],
  );
  expect(composables).toContain("useRequest");
  expect(missingIn(composableList, composables)).toEqual([]);
});
