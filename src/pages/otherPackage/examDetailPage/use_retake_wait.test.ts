/*
 * Drives `useRetakeWait` with fake timers, so that both the ticks and the clock are in the test's
 * hands.
 */
import { createPinia, setActivePinia } from "pinia";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { effectScope } from "vue";
import { useRetakeWait } from "./use_retake_wait";

beforeEach(() => {
  setActivePinia(createPinia());
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

test("counts every second, replaces an older wait and catches up after the phone has slept", () => {
  const { left, wait } = effectScope().run(useRetakeWait)!;
  wait(59);
  expect(left.value).toBe(59);
  vi.advanceTimersByTime(1000);
  expect(left.value).toBe(58);

  // The 30 replaces the 58 still left, and the 0 after it doesn't end that wait.
  wait(30);
  wait(0);
  const seen = Array.from({ length: 3 }, () => {
    vi.advanceTimersByTime(1000);
    return left.value;
  });
  expect(seen).toEqual([29, 28, 27]);

  // Moves the clock without firing timers; the next tick then finds 27 - 20 - 1 = 6 seconds left.
  vi.setSystemTime(Date.now() + 20_000);
  vi.advanceTimersByTime(1000);
  expect(left.value).toBe(6);
  vi.advanceTimersByTime(6000);
  expect(left.value).toBe(0);
  expect(vi.getTimerCount()).toBe(0);
});
