/*
 * Checks when a question takes an answer, what giving one does to the question and the store, and
 * when the AI is offered. `session` prepares a real store in the wanted practice and mode, and the
 * functions under test then work on that store and a bare question object. Submitting is replaced
 * by a spy, so the tests can count what would have been sent. The tables pair practices with
 * settings, since most rules depend on that combination.
 */
import type { PracticeType, QuestionType } from "@/common/api/question";
import { createPinia, setActivePinia } from "pinia";
import { beforeEach, expect, test, vi } from "vitest";
import type { PracticeMode, SessionQuestion } from "../store/records";
import { checkYesOrNo, useTestPaperStore } from "../store/testPaperStore";
import {
  blanksOf,
  chooseOption,
  easyRules,
  fillBlank,
  fillInRules,
  offersAi,
  takesText,
  toggleOption,
} from "./answering";

// A fresh store for each test, so that no mode or answer sheet is carried over.
beforeEach(() => setActivePinia(createPinia()));

/**
 * `more` is spread last and can therefore replace the practising mode. The spy sits on the store
 * itself, where `chooseOption` calls `submit`.
 */
function session(
  practice_type: PracticeType,
  practicemode: number,
  more: object = {},
) {
  const store = useTestPaperStore();
  store.$patch({
    practice_type,
    sessionInfo: { practicemode },
    mode: "LIANTIM_MODE",
    ...more,
  });
  const submit = vi.spyOn(store, "submit").mockResolvedValue();
  return { store, submit };
}

const single = 1;
const trueFalse = 3;

// With mode 2, a chapter's single choice is locked by A, so B is ignored and one answer is sent;
// its true-or-false question stays open, so B replaces A and both are sent. A course has it the
// other way round. A question pack locks like a chapter but sends nothing from here.
test.each<[PracticeType, number, QuestionType, answer: string, sent: number]>([
  // Practice, its mode, the question's type; the answer after tapping A and then B, and how often it was sent.
  ["chapter", 2, single, "A", 1],
  ["chapter", 2, trueFalse, "B", 2],
  ["course", 2, single, "B", 2],
  ["course", 2, trueFalse, "A", 1],
  ["packquestion", 2, single, "A", 0],
  ["day", 2, single, "B", 0],
  ["day", 2, trueFalse, "B", 0],
  ["fallibility", 2, trueFalse, "B", 0],
  ["exam", 2, single, "B", 0],
  ["chapter", 0, single, "B", 0],
])(
  "%s practice in mode %i takes type %i",
  (practice, mode, type, answer, sent) => {
    const { store, submit } = session(practice, mode);
    const question: SessionQuestion = { id: 1, type };
    chooseOption(store, question, "A", false);
    chooseOption(store, question, "B", false);
    expect(question).toMatchObject({ input: [answer], state: "COMPLETE" });
    expect(submit).toHaveBeenCalledTimes(sent);
  },
);

// Each row closes the session in a different way: by its mode, or by its state.
test.each<[string, object]>([
  ["reciting", { mode: "BEITI_MODE" }],
  ["after a paper's time", { mode: "END_MODE" }],
  ["in a finished practice", { state: "COMPLETE" }],
])("nothing can be answered %s", (_when, more) => {
  const { store } = session("exam", 0, more);
  const question: SessionQuestion = { id: 1, type: single, input: ["A"] };
  chooseOption(store, question, "B", false);
  toggleOption(store, question, "B");
  expect(question.input).toEqual(["A"]);
  // Both sets of rules let an exam's answers be changed, so it is the closed session alone that
  // refuses the text.
  expect(takesText(store, question, fillInRules)).toBe(false);
  expect(takesText(store, question, easyRules)).toBe(false);
});

test("a multiple choice keeps the order of the taps and can be emptied", () => {
  const { store } = session("chapter", 2);
  const question: SessionQuestion = { id: 1, type: 2 };
  // The second C takes the first one out again, which leaves only A. The state stays "DOING" even
  // for an empty choice, so toggling never locks the question.
  for (const key of ["C", "A", "C"]) toggleOption(store, question, key);
  expect(question).toMatchObject({ input: ["A"], state: "DOING" });
  toggleOption(store, question, "A");
  expect(question).toMatchObject({ input: [], state: "DOING" });
});

test("a sub-question's choice waits for its own call", () => {
  const { store, submit } = session("chapter", 2);
  // In this practice and mode a single choice would be sent at once; only the last argument, which
  // marks a sub-question, holds it back.
  chooseOption(store, { id: 1, type: single }, "A", true);
  expect(submit).not.toHaveBeenCalled();
});

// The columns are the right answer, the input, the type and the verdict. The order of several
// choices does not matter, but one missing or one too many makes them wrong; true and false match
// whether written as a word or as a letter.
test.each<[string[], string[], QuestionType, boolean]>([
  [["A", "C"], ["C", "A"], 2, true],
  [["A", "C"], ["A"], 2, false],
  [["A", "C"], ["A", "B", "C"], 2, false],
  [["正确"], ["t"], trueFalse, true],
  [["f"], ["错误"], trueFalse, true],
  [["错误"], ["t"], trueFalse, false],
])("the answer to %j is %j", (answer, input, type, right) => {
  expect(checkYesOrNo({ id: 1, type, answer, input })).toBe(right);
});

test("every text stays in its blank", () => {
  // The answer sheet needs an entry for question 1, or there would be no slot whose `has_input`
  // could be checked.
  const { store } = session("exam", 0, {
    practicedata: [
      { name: "", score: 1, children: [{ question_id: 1, index: 0 }] },
    ],
  });
  const options = ["1", "2", "3"].map((k) => ({ k, c: "" }));
  const question: SessionQuestion = { id: 1, type: 5, options };
  // The second blank is filled first: `input` closes the gap and holds one text, while `blanksOf`
  // still knows its position.
  fillBlank(store, question, 1, "上海");
  expect(question).toMatchObject({ input: ["上海"], state: "DOING" });
  expect(blanksOf(question)).toEqual([undefined, "上海"]);

  fillBlank(store, question, 2, "广州");
  fillBlank(store, question, 0, "北京");
  expect(question).toMatchObject({
    input: ["北京", "上海", "广州"],
    state: "COMPLETE",
  });
  expect(store.slotsOf(question)[0]?.has_input).toBe(1);

  // An emptied blank stays in `input` as an empty text. There are still three entries for three
  // options, but the empty one means the question is no longer full.
  fillBlank(store, question, 1, "");
  expect(question.state).toBe("DOING");

  // An answer from the server replaces what was typed here.
  question.input = ["南京"];
  // The one text from the server differs from the typed blanks, so `input` is taken instead of
  // them.
  expect(blanksOf(question)).toEqual(["南京"]);
});

test("the only blank of a chapter's question counts as answered at once", () => {
  const { store } = session("chapter", 0);
  const question: SessionQuestion = {
    id: 1,
    type: 5,
    options: [{ k: "1", c: "" }],
    state: "NOTHING",
  };
  // The only blank is now full, but a chapter is not a paper and the question was not complete
  // before, so it moves from "NOTHING" to "DOING".
  fillBlank(store, question, 0, "北京");
  expect(question.state).toBe("DOING");
});

// The last two columns differ where only one set of rules names the practice, as with a course or
// reciting in "professional". An exam gets no AI even while reciting with setting 2, because
// papers are excluded first.
test.each<
  [PracticeType, mode: PracticeMode, number, fillIn: boolean, easy: boolean]
>([
  ["chapter", "LIANTIM_MODE", 0, false, false],
  ["chapter", "LIANTIM_MODE", 2, true, true],
  ["course", "LIANTIM_MODE", 2, true, false],
  ["fallibility", "LIANTIM_MODE", 2, true, true],
  ["weak", "LIANTIM_MODE", 2, false, false],
  ["weak", "BEITI_MODE", 0, true, true],
  ["professional", "BEITI_MODE", 0, true, false],
  ["exam", "BEITI_MODE", 2, false, false],
])(
  "AI reading in %s practice, %s, setting %i",
  (practice, mode, setting, fillIn, easy) => {
    const { store } = session(practice, setting, { mode, aiopen: 1 });
    // Only "fallibility" reads this second setting; giving it to the other practices as well shows
    // that they ignore it.
    store.sessionInfo.wrongPracticemode = setting;
    expect(offersAi(store, fillInRules)).toBe(fillIn);
    expect(offersAi(store, easyRules)).toBe(easy);
    store.aiopen = 0;
    expect(offersAi(store, fillInRules)).toBe(false);
  },
);
