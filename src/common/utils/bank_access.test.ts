/*
 * Runs ensureBankAccess through a table of bank powers, trial flags and membership levels, with
 * the level request and both ways of opening a page replaced by spies. A row names the expected
 * answer, the dialog title and the page opened once that dialog is confirmed.
 */
import * as api from "@/common/api/question";
import { useUserStore } from "@/common/store/user_store";
import { dialogState } from "@/platform/dialogs";
import { createPinia, setActivePinia } from "pinia";
import { beforeEach, expect, test, vi } from "vitest";
import { ensureBankAccess } from "./bank_access";
import * as navigation from "./navigation";

beforeEach(() => {
  setActivePinia(createPinia());
  // With power 2 the login check comes before the level request, so without a token those rows
  // would end at the login.
  useUserStore().token = "token";
  dialogState.dialogs = [];
});

const bank = "/pages/shopPackage/ShopDetailPage/QuestionDetailPage";
const members = "/pages/userPackage/MyUsercenterPage/MyUsercenterPage";

test.each([
  { power: 1, level: 0, allowed: true },
  { power: 0, trial: true, level: 0, allowed: true },
  { power: 0, level: 1, allowed: false, asks: "请先开通题库", opens: bank },
  { power: 2, level: 1, allowed: true },
  { power: 2, level: 0, allowed: false, asks: "请先开通会员", opens: members },
  // The request layer has shown its own offer.
  { power: 2, level: false, allowed: false },
] as const)(
  "access $power, level $level: $allowed",
  async ({ power, level, allowed, ...rest }) => {
    // The rows differ in their keys; the defaults let all three be read from any of them.
    const { trial, asks, opens } = {
      trial: undefined,
      asks: undefined,
      opens: undefined,
      ...rest,
    };
    const openPage = vi.spyOn(navigation, "openPage").mockReturnValue();
    const authOpenPage = vi.spyOn(navigation, "authOpenPage").mockReturnValue();
    vi.spyOn(api, "questionIsGoOpenLevel").mockResolvedValue(level);
    const answer = ensureBankAccess({
      power,
      bankId: 7,
      key: 4,
      trial,
      bankText: "需要题库",
    });
    // The answer can't be awaited first, because it waits for the dialog to be closed. Rows
    // without a title go straight on.
    await vi.waitUntil(() => dialogState.dialogs.length > 0 || !asks);
    const [dialog] = dialogState.dialogs;
    expect(dialog?.title).toBe(asks);
    dialog?.close("confirm");
    expect(await answer).toBe(allowed);
    const opened = [...openPage.mock.calls, ...authOpenPage.mock.calls];
    expect(opened.map(([url]) => url)).toEqual(opens ? [opens] : []);
  },
);
