/*
 * Checks how long calls may run by replacing `fetch` and watching the limit given to
 * `AbortSignal.timeout`, or by moving a fake clock where that function is absent.
 */
import { expect, test, vi } from "vitest";
import { downloadFile, sendForm, sendJson } from "./network";

// At 50 bytes a millisecond, 300,000 bytes need 6,000 ms, raised to the minimum of 60,000;
// 30,000,000 need 600,000.
test.each([
  ["a picture", 300_000, 60_000],
  ["a film of 30 MB", 30_000_000, 600_000],
])("%s may take its time to go up", async (_what, size, time) => {
  const limit = vi.spyOn(AbortSignal, "timeout");
  vi.stubGlobal("fetch", async () => new Response(null, { status: 204 }));
  expect(await sendForm("/store", new FormData(), size)).toBe(204);
  expect(limit).toHaveBeenCalledWith(time);
});

test("a document may take ten minutes to come down", async () => {
  const limit = vi.spyOn(AbortSignal, "timeout");
  vi.stubGlobal("fetch", async () => new Response("%PDF"));
  await downloadFile("/a.pdf");
  expect(limit).toHaveBeenCalledWith(600_000);
});

test("a call without an answer ends also in browsers that can't do so by themselves", async () => {
  vi.useFakeTimers();
  vi.stubGlobal("AbortSignal", {});
  vi.stubGlobal(
    "fetch",
    (_url: string, { signal }: { signal: AbortSignal }) =>
      new Promise((_, reject) => {
        // A plain `abort()` gives an `AbortError`, which is reported as a time-out too.
        signal.addEventListener("abort", () => reject(signal.reason));
      }),
  );
  const call = { method: "POST", headers: {}, data: {} };
  // Attached before the clock moves, so that the rejection already has a handler.
  const answer = expect(sendJson("/api", call)).rejects.toThrow("请求超时");
  await vi.advanceTimersByTimeAsync(60_000);
  await answer;
});
