/*
 * Checks how `useWordSettings` merges defaults, the server's record and the student's changes, and
 * what it sends back. The mocked endpoint answers through `read` and `write`, which a test swaps
 * to make a call fail or hang, and `writes` collects each record sent. Real timers run here, so
 * the tests wait with `settle` until pending replies have been handled.
 */
import { wordUserSetting, type WordStudySettings } from "@/common/api/word";
import { useUserStore } from "@/common/store/user_store";
import { showMessage } from "@/platform/dialogs";
import { createPinia, setActivePinia } from "pinia";
import { beforeEach, expect, test, vi } from "vitest";
import { useWordSettings } from "./use_word_settings";

vi.mock("@/common/api/word");
vi.mock("@/platform/dialogs");

const defaults: WordStudySettings = {
  word_type: 1,
  wordread: 0,
  sentenceread: 0,
  eglishExplanNum: 10,
  chinesechosenum: 10,
  wordexplannum: 20,
  followreadnum: 20,
  fillwordnum: 30,
  wordmoxienum: 40,
};
const chosen = { ...defaults, word_type: 2, wordmoxienum: 60 };

/** How the server answers a read. */
let read: () => Promise<unknown>;
let write: () => Promise<unknown>;
let writes: unknown[];
let logins = 0;

beforeEach(() => {
  setActivePinia(createPinia());
  // The known record lives in the module and outlasts a test; a new token makes it count as
  // another login's.
  useUserStore().token = `login ${++logins}`;
  vi.mocked(showMessage).mockClear();
  read = () => Promise.resolve(chosen);
  write = () => Promise.resolve(null);
  writes = [];
  vi.mocked(wordUserSetting).mockImplementation((async (body: {
    set_type: string;
    word_setting?: unknown;
  }) => {
    if (body.set_type === "get") return read();
    // Noted before the reply, so a save that fails is listed too.
    writes.push(body.word_setting);
    return write();
  }) as never);
});

const settle = () => new Promise((resolve) => setTimeout(resolve));

test("a change made before the settings are there joins them", async () => {
  const kept: unknown[] = [];
  const { record, set } = useWordSettings(defaults, (now) => kept.push(now));
  // The first read is still on its way; `set` waits for that same read instead of starting
  // another.
  void set("sentenceread", 1);
  expect(record.value).toEqual({ ...defaults, sentenceread: 1 });
  await settle();
  expect(writes).toEqual([{ ...chosen, sentenceread: 1 }]);
  expect(record.value).toEqual(writes[0]);
  expect(kept.at(-1)).toEqual(writes[0]);
});

// The last column counts messages: `set` shows a rejected read, while `false` ends it silently.
test.each([
  ["fails", () => Promise.reject(new Error("网络异常")), 1],
  ["is refused", () => Promise.resolve(false), 0],
])(
  "while reading %s nothing is saved; the next change takes the first along",
  async (_, failing, messages) => {
    read = failing;
    const { record, set } = useWordSettings(defaults);
    await settle();
    expect(showMessage).not.toHaveBeenCalled();
    await set("wordread", 1);
    expect(writes).toEqual([]);
    expect(showMessage).toHaveBeenCalledTimes(messages);
    expect(record.value.wordread).toBe(1);

    read = () => Promise.resolve(chosen);
    // The first change was held back without a record to join, so this save carries both.
    await set("sentenceread", 1);
    expect(writes).toEqual([{ ...chosen, wordread: 1, sentenceread: 1 }]);
  },
);

test("what could not be saved is saved with the next change", async () => {
  const { record, set, isSaving } = useWordSettings(defaults);
  await settle();
  write = () => Promise.reject(new Error("网络异常"));
  const saved = set("wordread", 1);
  expect(isSaving.value).toBe(true);
  await saved;
  expect(isSaving.value).toBe(false);
  expect(showMessage).toHaveBeenCalledOnce();
  expect(record.value.wordread).toBe(1);
  // The failed save left its change in the known record, on which this one builds.
  await set("word_type", 1);
  expect(writes.at(-1)).toEqual({ ...chosen, wordread: 1, word_type: 1 });
});

test("a slow save never arrives after a newer one", async () => {
  const { set } = useWordSettings(defaults);
  await settle();
  let arrive = (_reply: unknown) => {};
  write = () => new Promise((resolve) => (arrive = resolve));
  void set("word_type", 1);
  void set("word_type", 2);
  await settle();
  expect(writes).toHaveLength(1);
  arrive(null);
  await settle();
  expect(writes.slice(1)).toEqual([{ ...chosen, word_type: 2 }]);
  // Ends the second save as well, since the queue is shared by the module and would hold up the
  // next test.
  arrive(null);
});

test("counts stay within their bounds", async () => {
  const { record, step } = useWordSettings(defaults);
  await settle();
  // These two already stand at their limits, 60 and 10, so neither step saves anything.
  step("wordmoxienum", 10);
  step("eglishExplanNum", -10);
  await settle();
  expect(writes).toEqual([]);
  step("fillwordnum", 10);
  step("fillwordnum", 10);
  expect(record.value.fillwordnum).toBe(50);
  // Goes from 50 to 60; the step after it is ignored.
  step("fillwordnum", 10);
  step("fillwordnum", 10);
  await settle();
  expect(writes.at(-1)).toEqual({ ...chosen, fillwordnum: 60 });
});

test("a covered page doesn't bring back what was changed on another since", async () => {
  const covered = useWordSettings(defaults);
  await settle();
  const { set } = useWordSettings(defaults);
  // The second page's own read is still under way here. Its reply, with `fillwordnum` 30, is
  // dropped because the known record has changed since.
  await set("fillwordnum", 60);
  await covered.set("wordread", 1);
  expect(writes.at(-1)).toEqual({ ...chosen, fillwordnum: 60, wordread: 1 });
});

test("a student without settings starts with those of the page", async () => {
  // An array counts as an empty record that has been read, so saving is allowed and the defaults
  // fill every field.
  read = () => Promise.resolve([]);
  const { set } = useWordSettings(defaults);
  await settle();
  await set("wordread", 1);
  expect(writes).toEqual([{ ...defaults, wordread: 1 }]);
});
