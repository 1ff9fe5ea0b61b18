/*
 * Drives a word lesson inside a small mounted app, with the word requests replaced by spies and
 * the clock by fake timers. Opening a lesson loads the list and looks at its first word, but the
 * reply to that look is held until a test lets it arrive. Checking a written word does nothing
 * before then, so the order of these calls matters. What becomes of an answer is decided by a
 * function that each test may swap midway.
 */
import * as api from "@/common/api/word";
import { dialogState } from "@/platform/dialogs";
import { pageKey, type PageEntry } from "@/platform/pages";
import { createPinia, setActivePinia } from "pinia";
import { beforeEach, expect, test, vi } from "vitest";
import { createApp, h } from "vue";
import { choose, learn, useWordLesson, write } from "./use_word_lesson";

const words = ["apple", "pear", "plum"].map((name, index) => ({
  id: index + 1,
  name,
}));
const options = [
  { title: "对", is_correct: 1 },
  { title: "错", is_correct: 0 },
];

type Answer = Parameters<typeof api.wordPracitce>[0];
/** What the server does with an answer. */
let keep: (answer: Answer) => Promise<unknown>;
/**
 * Resolvers of the looks still pending, by word id, so that a test can let one arrive late or not
 * at all.
 */
let looks: Map<number, (record: api.WordRecord) => void>;
/**
 * Advancing by zero lets waiting promises go on without using up the 1500 ms pause after a judged
 * word.
 */
const settle = () => vi.advanceTimersByTimeAsync(0);

beforeEach(() => {
  vi.useFakeTimers();
  setActivePinia(createPinia());
  dialogState.dialogs.length = 0;
  dialogState.toast = undefined;
  looks = new Map();
  keep = vi.fn(async () => []);
  // The arrow reads the variable at each call, so a test that assigns another function needs no
  // new mock.
  vi.spyOn(api, "wordPracitce").mockImplementation((answer) => keep(answer));
  vi.spyOn(api, "wordWordInterpretationSel").mockResolvedValue(options);
  vi.spyOn(api, "wordDetail").mockImplementation(
    ({ word_id }) =>
      new Promise((resolve) => looks.set(Number(word_id), resolve)),
  );
  // Vitest runs a function returned from here as the cleanup after each test.
  return () => vi.useRealTimers();
});

/** The server's answer to a look at a word. */
async function arrive(id: number) {
  // The log id is ten times the word id: word 2 gets 20, which shows in the answers whether they
  // carry the right look.
  looks.get(id)?.({ name: words[id - 1]?.name, log_id: id * 10 } as never);
  await settle();
}

async function open(firstId: number) {
  let lesson!: ReturnType<typeof useWordLesson>;
  const app = createApp({
    setup() {
      lesson = useWordLesson(1401, async () => words, firstId);
      return () => h("div");
    },
  });
  app.provide(pageKey, { key: 1 } as PageEntry);
  app.mount(document.createElement("div"));
  void lesson.loadList();
  await settle();
  return { lesson, leave: () => app.unmount() };
}

test("a word is chosen, written, and followed by the next", async () => {
  const { lesson } = await open(2);
  expect(lesson.word.value?.name).toBe("pear");
  await arrive(2);

  lesson.goStep(choose);
  await settle();
  await lesson.choice.choose(1);
  // This second choice must send nothing: the calls expected at the end hold a single translate
  // answer.
  await lesson.choice.choose(0);
  await vi.advanceTimersByTimeAsync(1000);
  expect(lesson.step.value).toBe(write);

  // Differs from the word by its capital alone, which is enough to be judged wrong.
  lesson.typed.value = "Pear";
  await lesson.check();
  expect(dialogState.toast?.text).toBe("默写错误");
  // A second tap belongs to the word that is judged already.
  await lesson.check();
  await vi.advanceTimersByTimeAsync(1500);
  expect([lesson.word.value?.name, lesson.step.value]).toEqual(["plum", learn]);
  expect(lesson.typed.value).toBe("");
  expect(vi.mocked(keep).mock.calls).toMatchObject([
    [{ word_id: 2, log_id: 20, type: "translate" }],
    [{ word_id: 2, log_id: 20, type: "dictation", info: '{"text":"Pear"}' }],
  ]);
});

test("the last word ends the lesson; a word that isn't there begins it", async () => {
  // No word has id 99, so the search gives -1, which the lesson raises to 0.
  const { lesson } = await open(99);
  expect(lesson.word.value?.name).toBe("apple");
  lesson.show(2);
  await arrive(3);
  lesson.goStep(write);
  lesson.typed.value = "plum";
  await lesson.check();
  expect(lesson.writing.value).toBe("right");
  await vi.advanceTimersByTimeAsync(1500);
  expect(lesson.isDone.value).toBe(true);
  lesson.show(0);
  expect(lesson.isDone.value).toBe(false);
});

test("what comes late says nothing about the word on show", async () => {
  const { lesson } = await open(1);
  lesson.show(1);
  // The reply to the first word comes when the second is already on show, and must not become its
  // detail.
  await arrive(1);
  expect(lesson.detail.value).toBeUndefined();
  // Without the look that it belongs to, nothing is answered.
  lesson.goStep(write);
  await lesson.check();
  expect(keep).not.toHaveBeenCalled();

  await arrive(2);
  let answer = (_reply: unknown) => {};
  keep = () => new Promise((resolve) => (answer = resolve));
  void lesson.check();
  // Moving on raises the attempt number, so the reply that follows is dropped before anything is
  // judged or a pause begins.
  lesson.show(2);
  answer([]);
  await vi.advanceTimersByTimeAsync(5000);
  expect(lesson.at.value).toBe(2);
  expect(dialogState.toast).toBeUndefined();
});

test("an answer that got lost can be given again", async () => {
  const { lesson } = await open(1);
  await arrive(1);
  lesson.goStep(write);
  lesson.typed.value = "apple";
  keep = async () => {
    throw new Error("网络请求异常");
  };
  await lesson.check();
  expect(dialogState.dialogs[0]?.text).toBe("网络请求异常");
  // A reply of false ends the sending without a verdict and keeps the text. The 5000 ms that
  // follow would outlast a pause, had one begun.
  keep = async () => false;
  await lesson.check();
  await vi.advanceTimersByTimeAsync(5000);
  expect([lesson.at.value, lesson.typed.value]).toEqual([0, "apple"]);
  keep = async () => [];
  await lesson.check();
  expect(lesson.writing.value).toBe("right");
});

test("whoever turns to another step or leaves isn't moved on", async () => {
  const { lesson, leave } = await open(1);
  await arrive(1);
  lesson.goStep(choose);
  await settle();
  await lesson.choice.choose(0);
  lesson.goStep(learn);
  // A choice leads on to writing only while its step is still the current one.
  await vi.advanceTimersByTimeAsync(5000);
  expect(lesson.step.value).toBe(learn);
  // The choice stays made.
  lesson.goStep(choose);
  await settle();
  expect(lesson.choice.chosen.value).toBe(0);

  lesson.goStep(write);
  // Nothing was typed, so this is judged wrong, and that starts the pause just as a right word
  // does. Leaving before it ends must keep the lesson at word 0.
  await lesson.check();
  leave();
  await vi.advanceTimersByTimeAsync(5000);
  expect(lesson.at.value).toBe(0);
});
