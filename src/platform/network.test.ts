import { expect, test, vi } from "vitest";
import { sendJson } from "./network";

test("calls are answered in browsers that can't end one after its time", async () => {
  vi.stubGlobal("AbortSignal", {});
  vi.stubGlobal("fetch", async () => new Response("{}"));
  const call = { method: "POST", headers: {}, data: {} };
  expect((await sendJson("/api", call)).status).toBe(200);
});
