/*
 * Checks when a typed answer goes to the AI and what the reply does to its question. The API
 * module is mocked, while the stores and dialogs are real, so a run passes through the membership
 * check and the answer check before it reaches `analyze`. Each test starts with new stores and a
 * cleared mock.
 */
import * as api from "@/common/api/question";
import { useUserStore } from "@/common/store/user_store";
import { dialogState } from "@/platform/dialogs";
import { createPinia, setActivePinia } from "pinia";
import { beforeEach, expect, test, vi } from "vitest";
import type { SessionQuestion } from "../store/records";
import { useTestPaperStore } from "../store/testPaperStore";
import { useAiAnalysis } from "./use_ai_analysis";

vi.mock("@/common/api/question");
const analyze = vi.mocked(api.questionAianalyze);

beforeEach(() => {
  setActivePinia(createPinia());
  analyze.mockReset();
  // Under `practicemode` 2 a missing answer stops the run; in another mode the request would go
  // out without one.
  useTestPaperStore().sessionInfo = { practicemode: 2 };
});

function ask(question: SessionQuestion, levelType: number) {
  useUserStore().userInfo = { id: 1, level: { level_type: levelType } };
  const ai = useAiAnalysis(question, { readsAnswer: true });
  const done = ai.run(0);
  return { ai, done };
}

test.each([
  ["members only", { input: ["答"] }, 1, "请先开通会员"],
  ["only with an answer", { input: [""] }, 2, "请输入您的答案"],
])("reads %s", async (_rule, answer, level, message) => {
  const { ai, done } = ask({ id: 1, state: "DOING", ...answer }, level);
  // The run waits for its dialog, so awaiting `done` before closing it would hang.
  await vi.waitFor(() => expect(dialogState.dialogs).toHaveLength(1));
  const dialog = dialogState.dialogs[0]!;
  expect([dialog.title, dialog.text]).toContain(message);
  // `busy` belongs to the inner request alone, which has not begun while a dialog is open.
  expect(ai.busy.value).toBe(false);
  dialog.close("cancel");
  await done;
  expect(analyze).not.toHaveBeenCalled();
});

test("knows who has just become a member", async () => {
  const user = useUserStore();
  user.token = "token";
  vi.spyOn(user, "getUserInfo").mockImplementation(async () => {
    user.userInfo = { id: 1, level: { level_type: 2 } };
  });
  // Level 1 fails the first check; the profile read again then brings level 2, and the run goes
  // on.
  await ask({ id: 1, state: "DOING", input: ["答"] }, 1).done;
  expect(analyze).toHaveBeenCalled();
});

test("commits the answer it has read, unless the request was refused", async () => {
  const question: SessionQuestion = {
    id: 1,
    state: "DOING",
    input: ["一", "二"],
  };
  analyze.mockResolvedValueOnce(false);
  await ask(question, 2).done;
  // Still "DOING", the question can be sent a second time.
  expect(question.state).toBe("DOING");
  const reply = { analyze: "好", keyword: "", point: 1, total_point: 2 };
  analyze.mockResolvedValueOnce(reply);
  const { ai, done } = ask(question, 2);
  await done;
  expect(analyze.mock.lastCall?.[0]).toMatchObject({ answer: "一,二" });
  expect(question.state).toBe("COMPLETE");
  expect(ai.reply.value).toEqual(reply);
});
