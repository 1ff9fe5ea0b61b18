/*
 * Runs the practice settings against a server held in memory: the mocked `userUserSetting` answers
 * a read with what `read` returns, while a write is logged in `writes` and then replaces `record`.
 * Tests change `record` directly to play another phone or another user, and swap `read` or
 * `written` to make the server fail or lag. The code under test keeps state in its module and on
 * the device, so each test starts with a new token and empty storage.
 */
import { userUserSetting } from "@/common/api/user";
import { useUserStore } from "@/common/store/user_store";
import { clearStorage, readStorage } from "@/platform/storage";
import { createPinia, setActivePinia } from "pinia";
import { beforeEach, expect, test, vi } from "vitest";
import {
  basicPracticeSettings,
  readPracticeSettings,
  savePracticeSettings,
  usePracticeSettings,
} from "./use_practice_settings";

vi.mock("@/common/api/user");

/** The server's side: what it holds, and how it answers a read. */
let record: object | null;
let read: () => Promise<unknown>;
/** A slow server answers a write when this is settled. */
let written: Promise<unknown> | undefined;
let writes: object[];
let logins = 0;

beforeEach(() => {
  setActivePinia(createPinia());
  // What the module knows belongs to one token; with the same token again, the record of the test
  // before would still count.
  useUserStore().token = `login ${++logins}`;
  clearStorage();
  // Both numbers differ from the defaults, so a save that puts defaults over the record shows up.
  record = { ...basicPracticeSettings, gwrongPracticeNum: 40, wrongNum: 30 };
  read = () => Promise.resolve(record);
  writes = [];
  written = undefined;
  vi.mocked(userUserSetting).mockImplementation((async (body: {
    set_type: string;
    setting?: object;
  }) => {
    if (body.set_type === "get") return read();
    // Logged before the wait, so a write under way already counts while `record` is still
    // unchanged.
    writes.push(body.setting ?? {});
    await written;
    record = body.setting ?? null;
    return null;
  }) as never);
});

/** Lets a save that nobody waits for go out. */
const settle = () => new Promise((resolve) => setTimeout(resolve));

test("a change keeps what other pages have chosen, even before the first read", async () => {
  const { settings, save } = usePracticeSettings(basicPracticeSettings);
  save({ practiceNum: 50 });
  save({ wrongNum: 20 });
  expect(settings.value).toMatchObject({ practiceNum: 50, wrongNum: 20 });
  await settle();
  const expected = {
    ...basicPracticeSettings,
    practiceNum: 50,
    wrongNum: 20,
    gwrongPracticeNum: 40,
  };
  expect(record).toEqual(expected);
  expect(readStorage("Question")).toEqual(expected);
});

test.each([
  ["fails", () => Promise.reject(new Error("offline"))],
  ["is refused", () => Promise.resolve(false)],
])(
  "nothing is saved over a record whose read %s; the choice follows later",
  async (_how, failing) => {
    read = failing;
    const { load, save } = usePracticeSettings(basicPracticeSettings);
    expect(await load()).toBe(false);
    save({ practiceNum: 1000 });
    await settle();
    expect(writes).toEqual([]);
    read = () => Promise.resolve(record);
    // With no record known yet, this asks the server in spite of the pending change, and then
    // sends that change.
    expect(await readPracticeSettings()).toMatchObject({ practiceNum: 1000 });
    await settle();
    expect(record).toMatchObject({ practiceNum: 1000, wrongNum: 30 });
  },
);

test("a user without settings gets the page's defaults, and a complete record is left alone", async () => {
  await usePracticeSettings(basicPracticeSettings).load();
  await settle();
  expect(writes).toEqual([]);
  useUserStore().token = "new student";
  // A null reply counts as an empty record; it lacks the page's defaults, so `load` has them sent.
  record = null;
  await usePracticeSettings(basicPracticeSettings).load();
  await settle();
  expect(writes).toEqual([basicPracticeSettings]);
});

test("a practice goes on with the newest choice while saves are slow or fail", async () => {
  const { load, save } = usePracticeSettings(basicPracticeSettings);
  await load();
  let finish = () => {};
  written = new Promise<void>((resolve) => (finish = resolve));
  save({ practicemode: 0 });
  // The first write now hangs on `written`, with practicemode 0 in it.
  await settle();
  save({ practiceNum: 20 });
  savePracticeSettings({ practicemode: 1 });
  const newest = { practicemode: 1, practiceNum: 20 };
  expect(await readPracticeSettings()).toMatchObject(newest);
  finish();
  await settle();
  // The two choices made during the first write share the second. practicemode 1 differs from the
  // 0 just sent, so it stays pending when the first write ends.
  expect(writes).toHaveLength(2);
  expect(record).toMatchObject({ ...newest, gwrongPracticeNum: 40 });
});

test("a choice made on another phone counts in the next practice, unless an own one has come since", async () => {
  const { load, save } = usePracticeSettings(basicPracticeSettings);
  await load();
  record = { ...record, practiceNum: 100 };
  expect(await readPracticeSettings()).toMatchObject({ practiceNum: 100 });
  const old = { ...record };
  let answer = () => {};
  read = () => new Promise((resolve) => (answer = () => resolve(old)));
  const reading = readPracticeSettings();
  // The save joins the read under way, whose reply still says 100; the pending 20 is laid over it.
  save({ practiceNum: 20 });
  await settle();
  answer();
  expect(await reading).toMatchObject({ practiceNum: 20 });
});

test("a save keeps what was chosen on another phone meanwhile", async () => {
  const { load, save } = usePracticeSettings(basicPracticeSettings);
  await load();
  record = { ...record, practiceNum: 300 };
  // The device still knows practiceNum 10; the read before the write brings in the 300.
  save({ wrongNum: 50 });
  await settle();
  expect(record).toMatchObject({ practiceNum: 300, wrongNum: 50 });
});

test("one user's record never reaches the next", async () => {
  const { settings, load, save } = usePracticeSettings(basicPracticeSettings);
  await load();
  useUserStore().token = "somebody else";
  record = { ...basicPracticeSettings, practiceNum: 300 };
  save({ practicetype: 1 });
  await settle();
  expect(record).toEqual({
    ...basicPracticeSettings,
    practiceNum: 300,
    practicetype: 1,
  });
  // The first user's record had 30 here.
  expect(settings.value.wrongNum).toBe(10);
});
