/*
 * Checks the sale of one paper from the offer to the outcome, with the order endpoint mocked and
 * the dialogs driven through `dialogState`. The shared helper makes an offer and confirms it, so
 * that a test begins where the student has agreed to buy. What is then checked is how often an
 * order was created, whether the page was reloaded, and what the dialogs say.
 */
import { questionCreateOrder, type QuestionPaper } from "@/common/api/question";
import { dialogState } from "@/platform/dialogs";
import { createPinia, setActivePinia } from "pinia";
import { beforeEach, expect, test, vi } from "vitest";
import { useBuyPaper } from "./use_buy_paper";

vi.mock("@/common/api/question", () => ({ questionCreateOrder: vi.fn() }));

const paper = { id: 7, title: "真题", price: 9.9 } as QuestionPaper;
const reload = vi.fn();
const tellFailure = vi.fn();

/**
 * The offer waits for its dialog, so the dialog is confirmed before the promise is awaited; the
 * other way round the wait would not end.
 */
async function offered() {
  const order = useBuyPaper({ reload, tellFailure });
  const agreed = order.offer(paper);
  dialogState.dialogs[0]?.close("confirm");
  await agreed;
  return order;
}

beforeEach(() => {
  setActivePinia(createPinia());
  vi.clearAllMocks();
});

test("two taps make one order", async () => {
  vi.mocked(questionCreateOrder).mockResolvedValue({
    order_id: 1,
    pay_status: "done",
    payment: "",
  });
  const order = await offered();
  // Both calls start before either is awaited, as with a quick double tap.
  await Promise.all([order.pay("yue"), order.pay("yue")]);
  expect(questionCreateOrder).toHaveBeenCalledOnce();
  expect(reload).toHaveBeenCalledOnce();
  expect(tellFailure).not.toHaveBeenCalled();
});

test("an order that was refused is neither paid nor failed", async () => {
  vi.mocked(questionCreateOrder).mockResolvedValue(false);
  await (await offered()).pay("wx");
  expect(reload).not.toHaveBeenCalled();
  expect(tellFailure).not.toHaveBeenCalled();
  expect(dialogState.dialogs).toEqual([]);
});

test("an order that cannot be made says why, and can be tried again", async () => {
  vi.mocked(questionCreateOrder).mockRejectedValue(new Error("余额不足"));
  const order = await offered();
  const first = order.pay("yue");
  // The refusal arrives asynchronously, so the dialog has to be waited for, and closed before
  // `first` is awaited.
  await vi.waitFor(() => expect(dialogState.dialogs[0]?.text).toBe("余额不足"));
  dialogState.dialogs[0]?.close("confirm");
  await first;
  // It may have been paid all the same, with only the answer lost.
  expect(reload).toHaveBeenCalledOnce();
  void order.pay("yue");
  // The count includes the first attempt: one call that was rejected and one new call.
  expect(questionCreateOrder).toHaveBeenCalledTimes(2);
});
