/*
 * Checks which section counts as being read in a view 800 pixels high, with a missing section at
 * the end of every list.
 */
import { expect, test } from "vitest";
import { sectionInView } from "./section_in_view";

// At 48 the second section scores 792/800, exactly 99, and the tie goes to the first; at 47 it
// scores 99.125.
test.each([
  ["a short first section still ends in view", [-300, 200], [200, 3000], 0],
  ["the next one has all but reached the tabs", [-452, 48], [48, 3000], 0],
  ["the next one is at the tabs", [-453, 47], [47, 3000], 1],
  ["a long first section has mostly gone", [-1000, 200], [200, 3000], 1],
  ["one section fills the view", [-900, -1], [-1, 3000], 1],
  ["the second is still to come", [0, 800], [800, 3000], 0],
] as const)("%s", (_, first, second, expected) => {
  const places = [first, second].map(([top, bottom]) => ({ top, bottom }));
  expect(sectionInView([...places, undefined], 800)).toBe(expected);
});
