/*
 * Drives `useWordChoice` with replies and waiting times that the tests control, through promises
 * they resolve themselves and fake timers they move on. A fresh effect scope stands for the page,
 * and stopping it acts as closing that page. The last test needs neither and checks only the text
 * made for the server.
 */
import type { WordChoice } from "@/common/api/word";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { effectScope, type EffectScope } from "vue";
import { choiceInfo, judgedFor, useWordChoice } from "./use_word_choice";

let page: EffectScope;
beforeEach(() => {
  vi.useFakeTimers();
  page = effectScope();
});
afterEach(() => {
  page.stop();
  vi.useRealTimers();
});

const onRight = vi.fn();
const onWrong = vi.fn();
const meanings = (name: string): WordChoice[] => [
  { title: "", is_correct: 0 },
  { title: `not ${name}`, is_correct: 0 },
  { title: name, is_correct: 1 },
];

test("late options of an earlier word are never offered for the next", async () => {
  const replies = new Map<unknown, (options: WordChoice[]) => void>();
  const load = (word: unknown) =>
    new Promise<WordChoice[]>((resolve) => replies.set(word, resolve));
  const choice = page.run(() => useWordChoice({ load, onRight, onWrong }))!;
  const first = choice.begin("cat");
  const second = choice.begin("dog");
  replies.get("cat")?.(meanings("cat"));
  await first;
  // The reply for "cat" was dropped, so the options are still empty and index 2 points at nothing.
  await choice.choose(2);
  expect(choice.chosen.value).toBe(-1);
  replies.get("dog")?.(meanings("dog"));
  await second;
  expect(choice.options.value).toEqual(meanings("dog"));
});

test("an answer that isn't kept frees the word; what follows one ends with the page", async () => {
  // Only `false` refuses an answer; the `null` that follows counts as kept.
  const log = vi.fn().mockResolvedValueOnce(false).mockResolvedValue(null);
  const choice = page.run(() =>
    useWordChoice({
      load: async () => meanings("cat"),
      log,
      onRight,
      onWrong,
    }),
  )!;
  await choice.begin("cat");
  await choice.choose(1);
  expect(choice.chosen.value).toBe(-1);
  await choice.choose(1);
  // Ignored because index 1 is already chosen, which leaves two calls of `log` instead of three.
  await choice.choose(2);
  expect(log).toHaveBeenCalledTimes(2);
  vi.advanceTimersByTime(judgedFor);
  expect(onWrong).toHaveBeenCalledOnce();
  choice.reset();
  await choice.choose(2);
  // The right answer is kept by now, but its second of waiting hasn't passed when the page ends.
  page.stop();
  vi.advanceTimersByTime(judgedFor);
  expect(onRight).not.toHaveBeenCalled();
});

test("the server gets the options as a text of their own, empty ones included", () => {
  const info = JSON.parse(choiceInfo(2, meanings("cat"))) as {
    options: string;
  };
  expect(info).toMatchObject({ chose_index: 2 });
  expect(JSON.parse(info.options)).toHaveLength(3);
});
