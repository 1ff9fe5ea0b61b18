import { userUserSetting } from "@/common/api/user";
import { useUserStore } from "@/common/store/user_store";
import { readStorage, removeStorage } from "@/platform/storage";
import { createPinia, setActivePinia } from "pinia";
import { beforeEach, expect, test, vi } from "vitest";
import {
  basicPracticeSettings,
  readPracticeSettings,
  usePracticeSettings,
} from "./use_practice_settings";

vi.mock("@/common/api/user");

/** The server's side: what it holds, and how it answers a read. */
let record: object | null;
let read: () => Promise<unknown>;
let writes: object[];
let logins = 0;

beforeEach(() => {
  setActivePinia(createPinia());
  useUserStore().token = `login ${++logins}`;
  removeStorage("Question");
  record = { ...basicPracticeSettings, gwrongPracticeNum: 40, wrongNum: 30 };
  read = () => Promise.resolve(record);
  writes = [];
  vi.mocked(userUserSetting).mockImplementation((async (body: {
    set_type: string;
    setting?: object;
  }) => {
    if (body.set_type === "get") return read();
    writes.push(body.setting ?? {});
    record = body.setting ?? null;
    return null;
  }) as never);
});

test("a change keeps what other pages have chosen, even before the first read", async () => {
  const { settings, save } = usePracticeSettings(basicPracticeSettings);
  const saved = Promise.all([
    save({ practiceNum: 50 }),
    save({ wrongNum: 20 }),
  ]);
  expect(settings.value).toMatchObject({ practiceNum: 50, wrongNum: 20 });
  await saved;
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
])("nothing is saved over a record whose read %s", async (_how, failing) => {
  read = failing;
  const { settings, load, save } = usePracticeSettings(basicPracticeSettings);
  expect(await load()).toBe(false);
  await save({ practiceNum: 1000 });
  expect(writes).toEqual([]);
  expect(readStorage("Question")).toBeUndefined();
  expect(settings.value.practiceNum).toBe(10);
});

test("a user without settings gets the page's defaults, and a complete record is left alone", async () => {
  const { load } = usePracticeSettings(basicPracticeSettings);
  await load();
  expect(writes).toEqual([]);
  record = null;
  await load();
  await readPracticeSettings();
  expect(writes).toEqual([basicPracticeSettings]);
});

test("a session that opens right after a change sees it", async () => {
  const { load, save } = usePracticeSettings(basicPracticeSettings);
  await load();
  void save({ practicemode: 1 });
  expect(await readPracticeSettings()).toMatchObject({ practicemode: 1 });
});

test("one user's record never reaches the next", async () => {
  const { settings, load, save } = usePracticeSettings(basicPracticeSettings);
  await load();
  useUserStore().token = "somebody else";
  record = { ...basicPracticeSettings, practiceNum: 300 };
  await save({ practicetype: 1 });
  expect(record).toEqual({
    ...basicPracticeSettings,
    practiceNum: 300,
    practicetype: 1,
  });
  expect(settings.value.wrongNum).toBe(10);
});
