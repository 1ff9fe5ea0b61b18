/*
 * Runs lists of page ids through groupEntries and compares the four resulting groups, each
 * flattened to a string of ids.
 */
import type { DashboardEntry } from "@/common/api/question";
import { expect, test } from "vitest";
import { groupEntries } from "./dashboard_entries";

test.each([
  ["142 143 144 157 160 148", 1, ["142", "143 144", "160", "148"]],
  ["142 143 144 157 160 148", 2, ["142", "143 144", "157 160", "148"]],
  ["143 144 145 150", 1, ["", "143 144", "145", "150"]],
  ["", 1, ["", "", "", ""]],
])("entries %s in template %i", (ids, template, expected) => {
  // Splitting an empty text gives one empty string, so without the filter the last row would test
  // a nameless entry instead of none.
  const nav = ids
    .split(" ")
    .filter(Boolean)
    .map((page_id) => ({ page_id }) as DashboardEntry);
  const { large, cards, lowerCards, small } = groupEntries(nav, template);
  const join = (entries: DashboardEntry[]) =>
    entries.map(({ page_id }) => page_id).join(" ");
  expect([
    large?.page_id ?? "",
    join(cards),
    join(lowerCards),
    join(small),
  ]).toEqual(expected);
});
