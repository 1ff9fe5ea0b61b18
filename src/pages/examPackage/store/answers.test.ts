/*
 * Runs the answer carrier, the session loader and the store against each other, with the API calls
 * replaced by spies and `held` recording what the server took. A test typically puts questions
 * into the store with `session`, gives or changes answers, then sends them through `sendUnsent`,
 * `submit` or `swipersubmit`, and compares `held` or the store with what should remain. Replacing
 * `store.rawList` and calling `restoreAnswers` plays a later visit, because the copies kept on the
 * device outlive the list. Lost or slow replies are played by overriding a spy once.
 */
import * as api from "@/common/api/question";
import { useUserStore } from "@/common/store/user_store";
import * as errors from "@/common/utils/errors";
import * as dialogs from "@/platform/dialogs";
import { createPinia, setActivePinia } from "pinia";
import { beforeEach, expect, test, vi } from "vitest";
import { blanksOf, fillBlank, giveAnswer } from "../session/answering";
import { restoreAnswers } from "../session/session_loading";
import {
  holdHalfAnswers,
  keepAnswer,
  restoreKept,
  sendUnsent,
} from "./answers";
import { loadBegunMaterials, renewHeld } from "./question_loading";
import type { SessionQuestion } from "./records";
import { useTestPaperStore, type TestPaperState } from "./testPaperStore";

type Answer = (string | number)[];

/** What the server holds, by question. */
let held: Map<number | string, Answer>;

// Store, device and server start empty, but the `running`, `refused` and `warned` states inside
// answers.ts live as long as the module. Posts are keyed by practice and question, such as
// "100:1", and nearly every test uses practice 100, so a post left hanging in one test would hold
// up posts of the same question in the next.
beforeEach(() => {
  setActivePinia(createPinia());
  localStorage.clear();
  held = new Map();
  useUserStore().token = "t";
  // With null, `isOpenAtSchool` answers false, so a question left empty posts nothing unless a
  // test supplies a reply of its own.
  vi.spyOn(api, "questionDetailAhead").mockResolvedValue(null);
  vi.spyOn(errors, "alertError").mockResolvedValue();
  vi.spyOn(api, "questionAnswer").mockImplementation(
    async ({ question_id, answer }) => {
      // The id is stored as it was sent: a number for a question in the store, a text for one that
      // only the device knows, since `postKept` gets its ids from object keys. The map tells 2 and
      // "2" apart.
      held.set(question_id, answer);
      return { is_correct: 1 };
    },
  );
});

/**
 * `state` is spread last, so a test can override any default. The practice id must not be empty:
 * without it `keepAnswer` keeps nothing and `sendUnsent` returns at once.
 */
function session(
  questions: SessionQuestion[],
  state: Partial<TestPaperState> = {},
) {
  const store = useTestPaperStore();
  store.$patch({
    rawList: questions,
    practice_type: "chapter",
    sessionInfo: { practicemode: 0 },
    testResId: 100,
    ...state,
  });
  return store;
}

/**
 * Given but without `recorded`, so any non-empty input counts as unsent from the start; with an
 * empty input nothing is waiting.
 */
const choice = (input: Answer, id = 1): SessionQuestion => ({
  id,
  type: 1,
  title: "?",
  state: "COMPLETE",
  given: true,
  input,
});

function detail(id: number, more: object): api.QuestionDetail {
  return {
    id,
    type: 1,
    question: "?",
    options: [{ k: "A" }],
    ...more,
  } as never;
}

// After the post `recorded` is A. Choosing B leaves an unsent copy on the device; going back to A
// must overwrite it with one marked as sent, or `restoreKept` would bring B back.
test("an answer changed back leaves nothing behind for the next visit", async () => {
  const store = session([choice(["A"])]);
  const [question] = store.rawList as [SessionQuestion];
  await store.submit(0, 0);
  for (const key of ["B", "A"]) {
    giveAnswer(store, question, [key], "COMPLETE");
  }
  restoreKept(store);
  expect(question.input).toEqual(["A"]);
});

// In both rows the input ends up equal to `recorded`: A against A, or empty against nothing
// recorded. Only `posted`, left true by the lost reply, still makes the answer unsent, and without
// it the server would stay at B.
test.each<[string, Answer]>([
  ["changed back", ["A"]],
  ["withdrawn", []],
])(
  "an answer %s after a lost reply replaces what the server may have",
  async (_how, answer) => {
    const store = session([choice(["A"])]);
    const [question] = store.rawList as [SessionQuestion];
    if (answer.length > 0) await sendUnsent(store);
    giveAnswer(store, question, ["B"], "COMPLETE");
    const take = vi.mocked(api.questionAnswer).getMockImplementation()!;
    // The server takes the answer before the error is thrown. As the error is not a `Refused`,
    // `post` leaves `posted` true and `recorded` as it was.
    vi.mocked(api.questionAnswer).mockImplementationOnce(async (body) => {
      await take(body);
      throw new Error("网络请求异常");
    });
    await store.swipersubmit(1, 0);
    expect(held.get(1)).toEqual(["B"]);
    giveAnswer(store, question, answer, "COMPLETE");
    await sendUnsent(store);
    expect(held.get(1)).toEqual(answer);
  },
);

// The columns are the server's reply, the input begun while it is awaited, and what must arrive.
// Only the first row posts, and it posts an empty answer. The reply `[]` is truthy but has no id
// matching 1, so it doesn't count as open. In the last row the input is A by the time the reply is
// in, so the post is dropped.
test.each<[string, unknown, Answer, Answer | undefined]>([
  ["is open", { id: 1 }, [], []],
  [
    "was answered on another device",
    { id: 1, user_answer: { answer: ["A"] } },
    [],
    undefined,
  ],
  ["can't be asked for", [], [], undefined],
  ["is being answered by now", { id: 1 }, ["A"], undefined],
])(
  "a skipped question that %s is told to the school only if nothing is lost",
  async (_how, reply, begun, sent) => {
    const store = session([{ id: 1, type: 2, title: "?", input: [] }]);
    const [question] = store.rawList as [SessionQuestion];
    vi.mocked(api.questionDetailAhead).mockImplementation(async () => {
      question.input = begun;
      return reply as never;
    });
    await store.swipersubmit(1, 0);
    expect(held.get(1)).toEqual(sent);
  },
);

// Only question 2 has a copy on the device. Question 1 is given without one, which `restoreKept`
// reads as already sent: it sets `recorded` to A, and just B goes out.
test("an answer sent as the page ended isn't sent again by the page that the phone builds anew", async () => {
  const store = session([choice(["A"], 1), choice(["B"], 2)]);
  const [, waiting] = store.rawList as [SessionQuestion, SessionQuestion];
  keepAnswer(store, waiting);
  restoreKept(store);
  await sendUnsent(store);
  expect([...held]).toEqual([[2, ["B"]]]);
});

// Only `false` stands for a refusal. A null reply still sets `recorded`, merely leaving
// `is_correct` undefined, so the hand-in that follows can go on.
test("an answer that is taken without a verdict counts as sent", async () => {
  const store = session([choice(["A"])], { sessionInfo: { practicemode: 2 } });
  vi.mocked(api.questionAnswer).mockResolvedValue(null);
  vi.spyOn(api, "questionSubmit").mockResolvedValue(null);
  const goOn = vi.spyOn(store, "practiceGoUrl").mockReturnValue();
  await store.submit(0, 0);
  expect(errors.alertError).not.toHaveBeenCalled();
  expect(store.currentData?.is_correct).toBeUndefined();
  await store.submit(0, 1);
  expect(goOn).toHaveBeenCalledOnce();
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
  // `arrive` is replaced only when the spy runs. Called earlier it would do nothing, and the first
  // post would never end.
  await vi.waitFor(() => expect(api.questionAnswer).toHaveBeenCalled());
  question.input = ["B"];
  const second = store.submit(0, 0);
  // The second post waits for the first in `running` and reads the input when its turn comes. Sent
  // side by side, B would arrive first and then be replaced by A.
  arrive();
  await Promise.all([first, second]);
  expect(held.get(1)).toEqual(["B"]);
});

// Part 2 was answered here with B while the server has A, so B stays and is sent. Part 3 is new
// from the reply: it shows C, but as the student hasn't given it here, it isn't posted.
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
        detail(2, { user_answer: { answer: ["A"] } }),
        detail(3, { user_answer: { answer: ["C"] } }),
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

// The reply was made before B arrived and still says A. Taken over as `recorded`, it would make
// the later change to A look known, and the server would be left with B.
test("an answer sent while its question is asked for again isn't forgotten over the reply", async () => {
  const store = session([choice(["A"])], { sessionInfo: { practicemode: 2 } });
  await sendUnsent(store);
  vi.spyOn(api, "questionDetail").mockImplementation(async () => {
    store.currentData!.input = ["B"];
    await sendUnsent(store);
    return detail(1, { user_answer: { answer: ["A"] } });
  });
  await store.getTestPaperData();
  store.currentData!.input = ["A"];
  await sendUnsent(store);
  expect(held.get(1)).toEqual(["A"]);
});

test.each(["is_collect", "is_prvent_forget"] as const)(
  "%s, switched while the question is asked for again, isn't put back by the reply",
  async (mark) => {
    const store = session([{ ...choice([]), [mark]: 1 }]);
    vi.spyOn(api, "questionDetail").mockResolvedValue(
      detail(1, { is_collect: 1, is_prvent_forget: 1 }),
    );
    // Not awaited yet, so that the mark is switched while the request is under way. The mark that
    // wasn't touched must still take its 1 from the reply.
    const loading = store.getTestPaperData();
    store.currentData![mark] = 0;
    await loading;
    expect(store.currentData).toMatchObject({
      is_collect: 1,
      is_prvent_forget: 1,
      [mark]: 0,
    });
  },
);

// The server's reply can't tell half an answer from a whole one. The state on the page has to win,
// or the student could no longer add a second option.
test("half an answer that was sent for safety can still be completed", async () => {
  const store = session([{ ...choice(["A"]), type: 2, state: "DOING" }], {
    sessionInfo: { practicemode: 2 },
  });
  await sendUnsent(store);
  vi.spyOn(api, "questionDetail").mockResolvedValue(
    detail(1, { type: 2, user_answer: { answer: ["A"] } }),
  );
  await store.getTestPaperData();
  expect(store.currentData).toMatchObject({ state: "DOING", input: ["A"] });
});

// With a `sub_time` the first hand-in did arrive: `sendUnsent` returns "closed", B is not sent,
// and one close call is enough. With an empty one the practice is still open, so B goes out and a
// second close call follows.
test.each([
  ["arrived", "2026-05-01 10:00", 1, ["A"]],
  ["never arrived", "", 2, ["B"]],
])(
  "a hand-in without a reply that had %s ends in the report, whatever was changed since",
  async (_case, sub_time, submits, answer) => {
    const store = session([choice(["A"])]);
    const [question] = store.rawList as [SessionQuestion];
    const goOn = vi.spyOn(store, "practiceGoUrl").mockReturnValue();
    const ask = vi.spyOn(dialogs, "askConfirm").mockResolvedValue(false);
    vi.spyOn(api, "questionGetAnswerResult").mockResolvedValue({
      sub_time,
    } as never);
    // The reset makes the count start at zero for each row. The rejection is used up by the first
    // call; later ones resolve.
    const close = vi
      .spyOn(api, "questionSubmit")
      .mockReset()
      .mockResolvedValue(null)
      .mockRejectedValueOnce(new Error("网络连接失败"));
    // Two hand-ins at once must end in a single question to the student.
    await Promise.all([store.submit(0, 1), store.submit(0, 1)]);
    expect(ask).toHaveBeenCalledTimes(1);
    giveAnswer(store, question, ["B"], "COMPLETE");
    // `recordAnswer` keeps B on the device but doesn't post it while the practice may be closed
    // already.
    await store.swipersubmit(1, 0);
    expect(held.get(1)).toEqual(["A"]);

    await store.submit(0, 1);
    expect(close).toHaveBeenCalledTimes(submits);
    expect(held.get(1)).toEqual(answer);
    expect(goOn).toHaveBeenCalledTimes(1);
  },
);

test("a continued question without a real answer is open, one with an answer shows it and keeps its verdict", async () => {
  const store = session([{ id: 1 }, { id: 2 }], {
    sessionInfo: { practicemode: 2 },
  });
  restoreAnswers(
    store,
    [
      { question_id: 1, answer_arr: [], is_correct: 0 },
      { question_id: 2, answer_arr: ["A"], is_correct: 1 },
    ],
    { verdicts: true },
  );
  vi.spyOn(api, "questionDetail").mockImplementation(async ({ question_id }) =>
    detail(Number(question_id), {
      user_answer: { answer: question_id === 1 ? [] : ["A"] },
      material_id: "0",
    }),
  );
  await store.getTestPaperData();
  // As "0" it would pass for a material question without parts, which lacks nothing.
  expect(store.currentData).toMatchObject({
    state: "NOTHING",
    input: [],
    material_id: 0,
  });
  expect(store.currentData?.has_input).toBeUndefined();
  // The reply for question 2 carries no verdict, so the 1 must survive from `restoreAnswers`.
  store.current = 1;
  await store.getTestPaperData();
  expect(store.currentData).toMatchObject({
    state: "COMPLETE",
    input: ["A"],
    is_correct: 1,
  });
});

test("a question that is gone doesn't keep a continued practice from being looked through", async () => {
  const store = session([{ id: 1 }], { isContinued: true });
  vi.spyOn(api, "questionDetail").mockResolvedValue(null as never);
  expect(await loadBegunMaterials(store)).toBe(true);

  const ask = vi.mocked(api.questionDetail);
  // A refusal is thrown the first time and passed over the second, so one removed question can't
  // block the practice for good. The fresh id 2 keeps this apart from the null reply above.
  ask.mockRejectedValue(new errors.Refused("题目已下架"));
  store.rawList = [{ id: 2 }];
  await expect(loadBegunMaterials(store)).rejects.toThrow("题目已下架");
  expect(await loadBegunMaterials(store)).toBe(true);
});

test("a text stays in its blank when the practice is continued, sent or not", async () => {
  const blanks: SessionQuestion = {
    id: 1,
    type: 5,
    options: ["1", "2"].map((k) => ({ k, c: "" })),
  };
  const store = session([{ ...blanks }]);
  fillBlank(store, store.rawList[0] as SessionQuestion, 1, "上海");
  // The sent answer holds only the text, not which blank it stood in; that is kept in `blanks` on
  // the device. The second round has the answer sent already, which is why `restoreKept` must put
  // back `blanks` before it skips sent copies.
  for (const recorded of [[], ["上海"]]) {
    store.rawList = [{ ...blanks }];
    restoreAnswers(store, [
      { question_id: 1, answer_arr: recorded, is_correct: 0 },
    ]);
    const [question] = store.rawList as [SessionQuestion];
    expect(blanksOf(question)[1]).toBe("上海");
    expect(blanksOf(question)[0]).toBeFalsy();
    await sendUnsent(store);
    expect(held.get(1)).toEqual(["上海"]);
  }
});

test("an answer that has arrived without a reply doesn't come back over a newer one from another device", async () => {
  const store = session([], { isContinued: true });
  for (const id of [1, 3]) keepAnswer(store, choice(["A"], id));
  const ask = vi.spyOn(api, "questionDetail");
  // In the first round the school tells A, the same as the copies kept here, so these are marked
  // as sent. In the second it tells B, and the settled copies must not replace it. Part 3 gets its
  // turn only once question 2 is loaded, hence the load before `sendUnsent`.
  for (const answer of [["A"], ["B"]]) {
    store.rawList = [{ id: 1 }, { id: 2 }];
    restoreAnswers(store, [
      { question_id: 1, answer_arr: answer, is_correct: 0 },
    ]);
    const part = detail(3, { user_answer: { answer } });
    ask.mockResolvedValue(detail(2, { type: 9, children: [part] }));
    store.current = 1;
    await store.getTestPaperData();
    await sendUnsent(store);
  }
  expect(store.rawList[0]?.input).toEqual(["B"]);
  expect(store.currentMaterials[0]?.input).toEqual(["B"]);
  expect(held.size).toBe(0);
});

test("an answer changed back while the one between is on its way isn't taken for sent", async () => {
  const store = session([choice(["A"])]);
  const [question] = store.rawList as [SessionQuestion];
  await sendUnsent(store);
  let arrive = () => {};
  vi.mocked(api.questionAnswer).mockImplementationOnce(async () => {
    await new Promise<void>((resolve) => (arrive = resolve));
    return { is_correct: 0 };
  });
  giveAnswer(store, question, ["B"], "COMPLETE");
  const sending = sendUnsent(store);
  // From here B is on its way, so the A given next is kept as unsent although it equals
  // `recorded`.
  await vi.waitFor(() => expect(question.posted).toBe(true));
  giveAnswer(store, question, ["A"], "COMPLETE");
  // In the first round the school still tells A, but `settleKept` must not settle the copy while B
  // is under way. Once B has arrived, the second round brings A back as the unsent answer.
  for (const answer of ["A", "B"]) {
    store.rawList = [{ id: 1 }];
    restoreAnswers(store, [
      { question_id: 1, answer_arr: [answer], is_correct: 0 },
    ]);
    arrive();
    await sending;
  }
  expect(store.rawList[0]?.input).toEqual(["A"]);
});

test("half an answer waits on the phone, and gives way to one that was completed on another", async () => {
  const store = session([
    { id: 1, type: 2 },
    { id: 2, type: 1 },
  ]);
  const [half, whole] = store.rawList as [SessionQuestion, SessionQuestion];
  giveAnswer(store, half, ["A"], "DOING");
  giveAnswer(store, whole, ["B"], "COMPLETE");
  await sendUnsent(store, holdHalfAnswers(store));
  expect([...held]).toEqual([[2, ["B"]]]);

  // The first round finds a completed answer, so the held half yields and nothing is posted. The
  // second finds none recorded, so the same half returns from the device and goes out.
  for (const [recorded, sent] of [
    [["A", "C"], undefined],
    [[], ["A"]],
  ] as const) {
    store.rawList = [{ id: 1, type: 2 }];
    restoreAnswers(store, [
      { question_id: 1, answer_arr: [...recorded], is_correct: 0 },
    ]);
    await sendUnsent(store);
    expect(held.get(1)).toEqual(sent);
  }
});

test("options that an earlier version kept beside an empty text go out without it", async () => {
  const input = ["", "A", "C"];
  // One in a page that was reloaded, the other part of a question that isn't opened again.
  const store = session([{ ...choice(input, 1), type: undefined }]);
  keepAnswer(store, choice(input, 2));
  vi.spyOn(api, "questionDetail").mockResolvedValue(detail(1, { type: 2 }));
  await store.getTestPaperData();
  await sendUnsent(store);
  expect([...held]).toEqual([
    [1, ["A", "C"]],
    ["2", ["A", "C"]],
  ]);
});

test("what is ticked after a lost reply is not taken for less than the server has", async () => {
  const store = session([{ id: 1, type: 2 }], {
    sessionInfo: { practicemode: 2 },
  });
  const [question] = store.rawList as [SessionQuestion];
  vi.mocked(api.questionAnswer).mockRejectedValueOnce(
    new Error("网络请求异常"),
  );
  giveAnswer(store, question, ["A"], "DOING");
  await store.swipersubmit(1, 0);
  giveAnswer(store, question, ["A", "B"], "DOING");
  // The unanswered post keeps `posted` true, so `holdHalfAnswers` doesn't mark the copy as held,
  // though it still lets it wait. Marked as held, A and B would give way to the recorded A.
  await sendUnsent(store, holdHalfAnswers(store));
  const user_answer = { answer: ["A"] };
  vi.spyOn(api, "questionDetail").mockResolvedValue(detail(1, { user_answer }));
  await store.getTestPaperData();
  expect(question).toMatchObject({ input: ["A", "B"], state: "DOING" });
});

test("half an answer gives way also where the practice has stayed open at another question", async () => {
  const store = session([{ id: 2 }, { id: 1, type: 2 }]);
  const half = store.rawList[1] as SessionQuestion;
  giveAnswer(store, half, ["A"], "DOING");
  await sendUnsent(store, holdHalfAnswers(store));
  const user_answer = { answer: ["A", "C"] };
  vi.spyOn(api, "questionDetail").mockResolvedValue(detail(1, { user_answer }));
  // Question 2 is the current one, so loading the current question wouldn't notice the answer
  // completed elsewhere; the held question has to be asked for by itself.
  await renewHeld(store);
  await sendUnsent(store);
  expect(held.has(1)).toBe(false);
});

// The check needs both ids: if the session's student or the signed-in user is unknown, the answer
// passes. `sendUnsent` throws before it posts anything, while `submit` doesn't reject.
test("answers never go out in another student's login", async () => {
  const store = session([choice(["A"])], { student: 1 });
  useUserStore().userInfo = { id: 2 };
  await expect(sendUnsent(store)).rejects.toThrow("登录异常");
  await store.submit(0, 0);
  expect(held.size).toBe(0);
});

// Of the four copies only 11 arrives, as "1" and 1 count as the same student. 12 belongs to
// another student and 13 to practice 99. 14 is refused: the first round throws, the second passes
// over it and reports "sent". As 11 was marked as sent, `held` then stays empty.
test("what is kept for parts not opened yet goes out once, and only the student's own of this practice", async () => {
  const part = (id: number, student: number | string, practice = 100) =>
    keepAnswer({ testResId: practice, student }, choice(["A"], id));
  // The app may have kept ids as texts before.
  part(11, "1");
  part(12, 2);
  part(13, 1, 99);
  // The school has removed it since.
  part(14, 1);
  const store = session([{ id: 10, material_id: 10 }], { isContinued: true });
  useUserStore().userInfo = { id: 1 };
  const take = vi.mocked(api.questionAnswer).getMockImplementation()!;
  vi.mocked(api.questionAnswer).mockImplementation(async (body) => {
    if (Number(body.question_id) === 14) throw new errors.Refused("题目不存在");
    return take(body);
  });
  await expect(sendUnsent(store)).rejects.toThrow("题目不存在");
  expect([...held]).toEqual([["11", ["A"]]]);
  held.clear();
  expect(await sendUnsent(store)).toBe("sent");
  expect(held.size).toBe(0);
});

// `false` makes `sendUnsent` return "refused" instead of throwing, and the hand-in must stop on
// that result too, since closing would leave the answer behind.
test("a practice is not closed while the server refuses an answer", async () => {
  const store = session([choice(["A"])]);
  vi.mocked(api.questionAnswer).mockResolvedValue(false);
  const close = vi.spyOn(api, "questionSubmit").mockResolvedValue(null);
  await store.submit(0, 1);
  expect(close).not.toHaveBeenCalled();
  expect(store.handInState).toBe("failed");
});
