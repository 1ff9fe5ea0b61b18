/*
 * Checks which error texts reach a student and on which page. Page entries come from a small
 * two-page stack that starts at /a before each test, so leaving and returning can be played
 * through with navigateTo and navigateBack.
 */
import { dialogState } from "@/platform/dialogs";
import {
  configurePages,
  navigateBack,
  navigateTo,
  reLaunch,
  topPage,
} from "@/platform/pages";
import { testRoute } from "@/platform/test_route";
import { beforeEach, expect, test, vi } from "vitest";
import { alertError, errorMessage, noteOrigin } from "./errors";
import { PageLeft, stayOnPage } from "./stay";

beforeEach(() => {
  configurePages({
    routes: ["a", "b"].map((path) => testRoute(path)),
    load: async () => ({}),
    goHome: () => undefined,
  });
  dialogState.dialogs = [];
  reLaunch("/a");
});

test.each([
  [new Error("余额不足"), "余额不足"],
  [new TypeError("Cannot read properties of null"), "操作失败，请稍后重试"],
  [new SyntaxError(`Unexpected token '系'`), "操作失败，请稍后重试"],
  [new Error("Unable to preload CSS"), "操作失败，请稍后重试"],
  [undefined, "操作失败，请稍后重试"],
])("%s is told as %s", (error, text) => {
  expect(errorMessage(error)).toBe(text);
});

test("what the server says is told as it stands, on the page that asked", async () => {
  const error = new Error("VIP only");
  // Without a noted origin this English text would give way to the general one.
  noteOrigin(error, topPage());
  navigateTo("/b");
  // /b is on top here, so nothing is shown; after going back, the same error is told on /a.
  await alertError(error);
  expect(dialogState.dialogs).toEqual([]);
  navigateBack();
  void alertError(error);
  expect(dialogState.dialogs.map(({ text }) => text)).toEqual(["VIP only"]);
});

test("an action ends once the student has left, even if only for a moment", async () => {
  const stay = stayOnPage();
  expect(await stay(Promise.resolve(1))).toBe(1);
  navigateTo("/b");
  navigateBack();
  const next = vi.fn();
  // The failure itself is replaced by PageLeft, which alertError then passes over in silence.
  await expect(stay(Promise.reject(new Error("断网")))).rejects.toThrow(
    PageLeft,
  );
  await stay().then(next, alertError);
  expect(next).not.toHaveBeenCalled();
  expect(dialogState.dialogs).toEqual([]);
});
