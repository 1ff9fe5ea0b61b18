/*
 * Checks that a read gives the last write while localStorage refuses and once it accepts again.
 */
import { expect, test, vi } from "vitest";
import { readStorage, writeStorage } from "./storage";

test("what a full disk refuses is still the newest", () => {
  writeStorage("answer", "old");
  const refused = vi.spyOn(Storage.prototype, "setItem");
  refused.mockImplementation(() => {
    throw new DOMException("full", "QuotaExceededError");
  });
  writeStorage("answer", "new");
  expect(readStorage("answer")).toBe("new");
  // The next write succeeds and must drop the held-back "new", which reads would otherwise prefer.
  refused.mockRestore();
  writeStorage("answer", "newest");
  expect(readStorage("answer")).toBe("newest");
});
