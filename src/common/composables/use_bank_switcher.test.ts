/*
 * Drives the bank switcher with the app's own storage, stores and dialogs, while the calls that
 * save to the server are mocked. Banks 1 and 3 start as tabs and bank 2 is hidden, which explains
 * most of the expected positions. Saves run in the background and wait for each other, so tests
 * let them settle before looking at the calls.
 */
import * as api from "@/common/api/question";
import * as userApi from "@/common/api/user";
import { useUserStore } from "@/common/store/user_store";
import { findCurrentBank } from "@/common/utils/bank_record";
import { dialogState } from "@/platform/dialogs";
import { clearStorage, readStorage, writeStorage } from "@/platform/storage";
import { createPinia, setActivePinia } from "pinia";
import { beforeEach, expect, test, vi } from "vitest";
import { saveBankList, useBankSwitcher } from "./use_bank_switcher";

const reload = vi.fn();
const saveBank = vi.fn<typeof userApi.questionJoinQuestionLastID>();
const saveList = vi.fn<typeof api.questionJoinQuestionLog>();

// The list must be in storage before a switcher is made, because a feature page reads it on
// creation.
beforeEach(() => {
  clearStorage();
  // `is_select` comes as a number or a boolean; 1 and true both mean shown.
  writeStorage("qtopdata", [
    { id: 1, name: "教育", is_select: 1 },
    { id: 2, name: "会计", is_select: 0 },
    { id: 3, name: "护士", is_select: true },
  ]);
  setActivePinia(createPinia());
  useUserStore().token = "token";
  dialogState.dialogs = [];
  reload.mockReset();
  saveBank.mockReset().mockResolvedValue(null);
  saveList.mockReset().mockResolvedValue(null);
  vi.spyOn(userApi, "questionJoinQuestionLastID").mockImplementation(saveBank);
  vi.spyOn(api, "questionJoinQuestionLog").mockImplementation(saveList);
});

/**
 * A feature page finds the list by itself. The centre starts with an empty one and has to be given
 * it through `begin`.
 */
function open(mode: "feature" | "centre", entryId: number | string = 1) {
  const bank = useBankSwitcher({ entryId, reload, mode });
  if (mode === "centre") {
    bank.begin(entryId, readStorage("qtopdata") as api.BankListItem[]);
  }
  bank.pickerOpen = true;
  return bank;
}

const names = (list: unknown) =>
  (list as api.BankListItem[]).map(({ name }) => name).join();

/** Lets saves that wait for each other go out. */
const settle = () => new Promise((resolve) => setTimeout(resolve));

test("tabs hold the shown banks; a feature page leaves its choice for the study centre", async () => {
  // The id is a string here and a number in the list, and still has to match.
  const bank = open("feature", "3");
  expect(names(bank.shown)).toBe("教育,护士");
  // Positions count the shown banks only: bank 3 is third in the list but second among the tabs.
  expect(bank.activeTab).toBe(1);

  bank.pickTab(0);
  await settle();
  expect(bank.bankId).toBe(1);
  expect(saveBank.mock.lastCall?.[0]).toMatchObject({ id: 1 });
  expect(readStorage("question_back_type")).toBe(1);
  bank.pickTab(0);
  // A feature page loads anew even for a tap on its current tab, unlike the centre.
  expect(reload).toHaveBeenCalledTimes(2);
});

test("the study centre loads nothing for a tap on the current tab", () => {
  const bank = open("centre");
  bank.pickTab(0);
  expect(reload).not.toHaveBeenCalled();
  bank.pickTab(1);
  expect(reload).toHaveBeenCalledOnce();
  expect(readStorage("question_back_type")).toBe(0);
});

test("a new order reaches the server and the other pages, and keeps the bank", async () => {
  const bank = open("feature");
  bank.reorder(0, 2);
  await settle();
  expect(names(readStorage("qtopdata"))).toBe("会计,护士,教育");
  expect(names(saveList.mock.lastCall?.[0].content)).toBe("会计,护士,教育");
  // The tabs are now 护士 and 教育, so bank 1 has moved from tab 0 to tab 1 while staying current.
  expect([bank.bankId, bank.activeTab]).toEqual([1, 1]);
});

test("the list is saved with the bank on show, and later with the one that is current by then", async () => {
  // The first save fails, which leaves the list marked as unsaved for the next one.
  saveList.mockRejectedValueOnce(new Error("网络连接失败"));
  const bank = open("feature", 3);
  bank.reorder(0, 2);
  bank.reorder(0, 1);
  // After both moves the order is 3, 2, 1 with 2 hidden, so tab 1 is bank 1. Choosing it also
  // discards the noted bank 3, and the second save takes the current one.
  bank.pickTab(1);
  await saveBankList();
  expect(saveList.mock.calls.map(([{ id }]) => id)).toEqual([3, 1]);
});

test("the last bank stays shown", async () => {
  const bank = open("feature");
  await bank.toggle(3);
  // Not awaited yet: the promise stays open until the message is closed below.
  const refused = bank.toggle(1);
  expect(dialogState.dialogs[0]?.text).toBe("至少保留一个题库");
  dialogState.dialogs[0]?.close("confirm");
  await refused;
  expect(names(bank.shown)).toBe("教育");
  // Bank 1 is still shown and current, so the picker simply closes.
  expect(bank.pickerOpen).toBe(false);
  await settle();
  // Only hiding bank 3 was saved; the refused change never left the page.
  expect(saveList).toHaveBeenCalledOnce();
});

// All start on bank 3. A feature page moves to the first shown bank only if its own has been
// hidden, while the centre does so whenever the picker closes.
test.each([
  { mode: "feature", hidden: undefined, bankId: 3, reloads: 0 },
  { mode: "feature", hidden: 3, bankId: 1, reloads: 1 },
  { mode: "centre", hidden: undefined, bankId: 1, reloads: 1 },
] as const)(
  "closing the picker: $mode page, hidden bank $hidden",
  async ({ mode, hidden, bankId, reloads }) => {
    const bank = open(mode, 3);
    if (hidden) await bank.toggle(hidden);
    await bank.closePicker();
    expect(bank.bankId).toBe(bankId);
    expect(reload).toHaveBeenCalledTimes(reloads);
    expect(bank.pickerOpen).toBe(false);
  },
);

test("quick changes reach the server one after the other", async () => {
  // Replaced by the promise's own resolver, so that the test decides when the first save ends.
  let finishFirst = (_reply: null) => {};
  saveList.mockReturnValueOnce(
    new Promise<null>((resolve) => (finishFirst = resolve)),
  );
  const bank = open("feature");
  bank.reorder(0, 1);
  bank.reorder(0, 2);
  await settle();
  // The second save has to wait for the first.
  expect(saveList).toHaveBeenCalledOnce();
  finishFirst(null);
  await settle();
  // The moves give 2, 1, 3 and then 1, 3, 2; the later save carries the final order.
  expect(names(saveList.mock.lastCall?.[0].content)).toBe("教育,护士,会计");
});

test("a signed-out student's changes stay on the device", async () => {
  useUserStore().token = undefined;
  const bank = open("feature");
  bank.pickTab(1);
  bank.reorder(0, 1);
  await bank.closePicker();
  await settle();
  expect(saveBank).not.toHaveBeenCalled();
  expect(saveList).not.toHaveBeenCalled();
  // Bank 2 has moved to second place and back to the front of nobody's list but the device's.
  expect(names(readStorage("qtopdata"))).toBe("会计,教育,护士");
});

test("the newest choice wins, closes the picker at once and outlives a failure", async () => {
  let finish = (_reply: null) => {};
  // Holds back the save of bank 3, so that the choice of bank 1 has to queue behind it.
  saveBank.mockReturnValueOnce(new Promise((resolve) => (finish = resolve)));
  const bank = open("feature");
  bank.pickTab(1);
  bank.pickTab(0);
  void bank.closePicker();
  // Checked without awaiting anything: closing must not depend on the save still under way.
  expect(bank.pickerOpen).toBe(false);
  // Meant for the save of bank 1, which goes out once the first has finished.
  saveBank.mockRejectedValueOnce(new Error("网络连接失败"));
  finish(null);
  await settle();

  // The next study centre asks nobody: the device knows better than the server.
  vi.spyOn(userApi, "userGetLastQuestionId").mockResolvedValue(3);
  expect(await findCurrentBank()).toBe(1);
  // Bank 1 is sent twice: the failed save, then the new try made by `findCurrentBank`.
  expect(saveBank.mock.calls.map(([{ id }]) => id)).toEqual([3, 1, 1]);
  // Nothing is left unsaved by now, so the server's answer counts again.
  expect(await findCurrentBank()).toBe(3);
});
