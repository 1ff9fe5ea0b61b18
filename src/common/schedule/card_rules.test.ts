/*
 * Follows the fold state of two cards through single flags, whole rule panels and a new list.
 */
import { expect, test } from "vitest";
import { nextTick, shallowRef } from "vue";
import { useCardRules } from "./card_rules";

test("one card's rules are open at a time, and open folded", async () => {
  const items = shallowRef([1, 2]);
  const { isOpen, toggle, toggleRules } = useCardRules(items);
  toggleRules(0);
  toggle("shops", 0);
  toggle("notes", 0);
  // Each flag holds one card's index, so opening the shops of card 1 closes those of card 0.
  toggle("shops", 1);
  expect(isOpen("shops", 0)).toBe(false);
  expect(isOpen("notes", 0)).toBe(true);

  toggleRules(1);
  expect(isOpen("rules", 0)).toBe(false);
  expect(isOpen("notes", 0)).toBe(false);
  expect(isOpen("shops", 1)).toBe(false);
  expect(isOpen("rules", 1)).toBe(true);
  toggleRules(1);
  expect(isOpen("rules", 1)).toBe(false);

  toggleRules(0);
  items.value = [3];
  // The watcher that folds everything runs only after the current code, not on assignment.
  await nextTick();
  expect(isOpen("rules", 0)).toBe(false);
});
