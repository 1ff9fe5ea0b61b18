import * as api from "@/common/api/question";
import * as errors from "@/common/utils/errors";
import * as dialogs from "@/platform/dialogs";
import { createPinia, setActivePinia } from "pinia";
import { beforeEach, expect, test, vi } from "vitest";
import { keepAnswer, restoreUnsent, sendUnsent } from "./answers";
import {
  useTestPaperStore,
  type SessionQuestion,
  type TestPaperState,
} from "./testPaperStore";

type Answer = (string | number)[];

/** What the server holds, by question. */
let held: Map<number | string, Answer>;
let practice = 100;

beforeEach(() => {
  setActivePinia(createPinia());
  localStorage.clear();
  held = new Map();
  vi.spyOn(errors, "alertError").mockResolvedValue();
  vi.spyOn(api, "questionAnswer").mockImplementation(
    async ({ question_id, answer }) => {
      held.set(question_id, answer);
      return { is_correct: 1 };
    },
  );
});

function session(
  questions: SessionQuestion[],
  state: Partial<TestPaperState> = {},
) {
  const store = useTestPaperStore();
  store.$patch({
    rawList: questions,
    practice_type: "chapter",
    sessionInfo: { practicemode: 0 },
    // The server's answers are remembered by practice.
    testResId: ++practice,
    ...state,
  });
  return store;
}

const choice = (input: Answer, id = 1): SessionQuestion => ({
  id,
  type: 1,
  title: "?",
  state: "COMPLETE",
  input,
});

function detail(id: number, more: object): api.QuestionDetail {
  return { id, type: 1, question: "?", options: [], ...more } as never;
}

test("an answer changed back leaves nothing behind for the next visit", async () => {
  const store = session([choice(["A"])]);
  const [question] = store.rawList as [SessionQuestion];
  await store.submit(0, 0);
  for (const key of ["B", "A"]) {
    question.input = [key];
    keepAnswer(store, question);
  }
  restoreUnsent(store);
  expect(question.input).toEqual(["A"]);
});

test("a slow network does not let an older answer arrive last", async () => {
  const store = session([choice(["A"])]);
  const [question] = store.rawList as [SessionQuestion];
  let arrive = () => {};
  vi.mocked(api.questionAnswer).mockImplementationOnce(
    async ({ question_id, answer }) => {
      await new Promise<void>((resolve) => (arrive = resolve));
      held.set(question_id, answer);
      return { is_correct: 0 };
    },
  );
  const first = store.submit(0, 0);
  await vi.waitFor(() => expect(api.questionAnswer).toHaveBeenCalled());
  question.input = ["B"];
  const second = store.submit(0, 0);
  arrive();
  await Promise.all([first, second]);
  expect(held.get(1)).toEqual(["B"]);
});

test("a question loaded again keeps the answers that the server lacks", async () => {
  const part = { ...choice(["B"], 2), material_id: 1 };
  const store = session(
    [{ id: 1, type: 9, title: "?", input: [1], materials: [part] }],
    { sessionInfo: { practicemode: 2 } },
  );
  vi.spyOn(api, "questionDetail").mockResolvedValue(
    detail(1, {
      type: 9,
      children: [
        detail(2, { user_answer: { answer: ["A"], is_correct: 0 } }),
        detail(3, { user_answer: { answer: ["C"], is_correct: 0 } }),
      ],
    }),
  );
  await store.getTestPaperData();
  expect(store.currentMaterials.map(({ input }) => input)).toEqual([
    ["B"],
    ["C"],
  ]);
  await sendUnsent(store);
  expect([...held]).toEqual([[2, ["B"]]]);
});

test("half an answer that was sent for safety can still be completed", async () => {
  const store = session([{ ...choice(["A"]), type: 2, state: "DOING" }], {
    sessionInfo: { practicemode: 2 },
  });
  await sendUnsent(store);
  vi.spyOn(api, "questionDetail").mockResolvedValue(
    detail(1, { type: 2, user_answer: { answer: ["A"], is_correct: 0 } }),
  );
  await store.getTestPaperData();
  expect(store.currentData).toMatchObject({ state: "DOING", input: ["A"] });
});

test("a hand-in whose reply was lost is repeated without answering again", async () => {
  const store = session([choice(["A"]), choice(["B"], 2)]);
  const goOn = vi.spyOn(store, "practiceGoUrl").mockReturnValue();
  const ask = vi.spyOn(dialogs, "askConfirm").mockResolvedValue(true);
  let isClosed = false;
  vi.spyOn(api, "questionSubmit").mockImplementation(async () => {
    vi.mocked(api.questionAnswer).mockRejectedValue(new Error("已交卷"));
    if (isClosed) return null;
    isClosed = true;
    throw new Error("网络连接失败");
  });
  await Promise.all([store.submit(0, 1), store.submit(0, 1)]);
  expect(ask).toHaveBeenCalledTimes(1);
  expect(api.questionSubmit).toHaveBeenCalledTimes(2);
  expect([...held]).toEqual([
    [1, ["A"]],
    [2, ["B"]],
  ]);
  expect(goOn).toHaveBeenCalledTimes(1);
});

test("a practice is not closed while the server refuses an answer", async () => {
  const store = session([choice(["A"])]);
  vi.mocked(api.questionAnswer).mockResolvedValue(false);
  const close = vi.spyOn(api, "questionSubmit").mockResolvedValue(null);
  await store.submit(0, 1);
  expect(close).not.toHaveBeenCalled();
  expect(store.handInState).toBe("failed");
});
