/*
 * Drives `usePayment` inside a small mounted component, with the order call, the server's proof
 * and the phone's payment replaced by mocks. The tests set what these answer, call `pay`, and look
 * at the endings that ran, the dialog on top and whether subject 8 is still awaited. The page
 * stack isn't mocked, so leaving and coming back go through `navigateTo` and `navigateBack`. Fake
 * timers bring on the later questions to the server.
 */
import type { PaymentTicket, PayStatus } from "@/common/api/order";
import { dialogState, showMessage } from "@/platform/dialogs";
import {
  configurePages,
  navigateBack,
  navigateTo,
  pageKey,
  pageMounted,
  reLaunch,
  topPage,
} from "@/platform/pages";
import { requestPayment, type PaymentResult } from "@/platform/payment";
import { clearStorage, writeStorage } from "@/platform/storage";
import { testRoute } from "@/platform/test_route";
import { createPinia } from "pinia";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { createApp, type App } from "vue";
import { useUserStore } from "@/common/store/user_store";
import { Refused } from "@/common/utils/errors";
import { usePayment } from "./use_payment";

vi.mock("@/common/api/user", () => ({ userPersonalTalentData: vi.fn() }));
vi.mock("@/platform/payment", () => ({ requestPayment: vi.fn() }));

const create = vi.fn<() => Promise<PaymentTicket | false>>();
const isPaid = vi.fn<(subject: string) => Promise<boolean>>();
const reload = vi.fn(async () => undefined);
const endings = { done: vi.fn(), paid: vi.fn(), failed: vi.fn() };
let app: App;
let payment: ReturnType<typeof usePayment>;

const ticket = (pay_status: PayStatus): PaymentTicket => ({
  order_id: 8,
  pay_status,
  payment: "string",
});
/**
 * Names come in the order of `endings`, not in that of the calls.
 */
const ended = () =>
  Object.entries(endings)
    .filter(([, ending]) => ending.mock.calls.length)
    .map(([name]) => name);
const shownDialog = () => dialogState.dialogs[0];

beforeEach(() => {
  vi.useFakeTimers();
  // The mocks are shared by the whole file: calls and answers left from one test would decide the
  // next.
  vi.resetAllMocks();
  clearStorage();
  writeStorage("token", "somebody");
  dialogState.dialogs = [];
  configurePages({
    routes: ["shop", "other"].map((path) => testRoute(path)),
    load: () => Promise.reject(new Error("not drawn")),
    goHome: vi.fn(),
  });
  reLaunch("shop");
  const page = topPage();
  if (!page) throw new Error("no page");
  app = createApp({
    setup() {
      const proof = { kind: "thing", isPaid };
      payment = usePayment({
        create,
        proof,
        reload,
        // The same as the `order_id` of `ticket`, so 8 is what every test asks about.
        subject: () => 8,
        found: () => showMessage("开通成功"),
        ...endings,
      });
      return () => null;
    },
  });
  app.use(createPinia()).provide(pageKey, page);
  app.mount(document.createElement("div"));
  pageMounted(page);
});
afterEach(() => {
  app.unmount();
  vi.useRealTimers();
});

interface Road {
  why: string;
  order?: PaymentTicket | false;
  phone?: PaymentResult;
  known?: boolean;
  ending: string[];
}
test.each<Road>([
  { why: "refused by the layer", order: false, ending: [] },
  { why: "from the wallet", order: ticket("done"), ending: ["done"] },
  { why: "paid", phone: "paid", ending: ["paid"] },
  { why: "turned away", phone: "cancelled", ending: ["failed"] },
  {
    why: "the phone's answer was lost after the payment",
    phone: "failed",
    known: true,
    ending: ["paid"],
  },
])("$why: $ending", async (road) => {
  // A row that says nothing else has an order yet to be paid, a phone that reports failure and a
  // server that knows of no payment.
  const { order = ticket("paying"), phone = "failed", known = false } = road;
  create.mockResolvedValue(order);
  isPaid.mockResolvedValue(known);
  vi.mocked(requestPayment).mockResolvedValue(phone);
  // The second tap comes while the first is still under way, and must not make an order of its
  // own.
  await Promise.all([payment.pay("ali"), payment.pay("ali")]);
  expect(create).toHaveBeenCalledOnce();
  expect(ended()).toEqual(road.ending);
});

test("after an error or a doubt nothing is said to have failed that may have been paid", async () => {
  create.mockRejectedValueOnce(new Error(""));
  await payment.pay("yue");
  expect(shownDialog()?.text).toBe("支付失败");
  expect(reload).toHaveBeenCalledOnce();
  shownDialog()?.close("confirm");

  create.mockResolvedValue(ticket("paying"));
  vi.mocked(requestPayment).mockResolvedValue("failed");
  // The phone reports failure and the server can't be asked, so nobody knows whether the money has
  // left. The sale breaks off before any ending, and 8 stays noted.
  isPaid.mockRejectedValue(new Error("网络请求异常"));
  await payment.pay("wx");
  expect(ended()).toEqual([]);
  expect(payment.isAwaited(8)).toBe(true);
});

test("what the phone knows nothing of is not sold again", async () => {
  create.mockResolvedValue(ticket("paying"));
  // After "failed" the same no from the server would free the subject and run `failed`. After
  // "unknown" it doesn't suffice, as the payment may still arrive.
  vi.mocked(requestPayment).mockResolvedValue("unknown");
  isPaid.mockResolvedValue(false);
  await payment.pay("wx");
  expect(ended()).toEqual([]);
  expect(payment.isAwaited(8)).toBe(true);
});

test.each([
  {
    why: "its answer is lost",
    error: new Error("网络连接失败"),
    ending: ["done"],
  },
  { why: "its answer is empty", ending: ["done"] },
  {
    why: "it is refused",
    error: new Refused("余额不足"),
    ending: [],
    told: "余额不足",
  },
])(
  "the wallet's order counts as paid at the server, and $why: $ending",
  async (road) => {
    // In the row without an error `create` answers undefined. That is no ticket, so `createOrder`
    // throws and asks the server, just as when the answer is lost.
    if (road.error) create.mockRejectedValue(road.error);
    // Also true in the refused row, where it must make no difference: a refusal is believed
    // without asking the server.
    isPaid.mockResolvedValue(true);
    await payment.pay("yue");
    expect(ended()).toEqual(road.ending);
    // Rows without `told` expect undefined, which means that no dialog is open.
    expect(shownDialog()?.text).toBe(road.told);
  },
);

test("what a wallet may have paid is not sold again, not even after another login", async () => {
  const user = useUserStore();
  create.mockRejectedValue(new Error("网络连接失败"));
  isPaid.mockResolvedValue(false);
  await payment.pay("yue");
  // The server could be asked and said no, so nothing is left in doubt. Only when that question
  // fails too, as in the next try, is 8 held back.
  expect(payment.isAwaited(8)).toBe(false);
  isPaid.mockRejectedValue(new Error("网络连接失败"));
  await payment.pay("yue");
  expect(payment.isAwaited(8)).toBe(true);
  await user.logout();
  await user.setToken("new login");
  expect(payment.isAwaited(8)).toBe(true);
});

test("a payment that seemed to fail is told of before the same is sold again, also after the page was left", async () => {
  create.mockRejectedValue(new Error("网络连接失败"));
  isPaid.mockRejectedValue(new Error("网络连接失败"));
  await payment.pay("yue");
  shownDialog()?.close("confirm");

  // The student leaves while the server is being asked, so its yes arrives when the page is no
  // longer in front.
  isPaid.mockImplementation(async () => {
    navigateTo("other");
    return true;
  });
  await vi.advanceTimersByTimeAsync(1000);
  // The news is neither shown over the other page nor dropped: 8 stays awaited until the student
  // is back to hear it.
  expect(shownDialog()).toBeUndefined();
  expect(payment.isAwaited(8)).toBe(true);

  isPaid.mockResolvedValue(true);
  navigateBack();
  await vi.advanceTimersByTimeAsync(0);
  expect(shownDialog()?.text).toBe("开通成功");
  // Showing the message isn't enough. The subject is freed once `found` has resolved, which here
  // takes closing the dialog.
  expect(payment.isAwaited(8)).toBe(true);
  shownDialog()?.close("confirm");
  await vi.advanceTimersByTimeAsync(0);
  expect(payment.isAwaited(8)).toBe(false);
});

test("what was paid a day ago is awaited no more: it may have been delivered and used up", async () => {
  create.mockResolvedValue(ticket("paying"));
  vi.mocked(requestPayment).mockResolvedValue("paid");
  isPaid.mockResolvedValue(false);
  await payment.pay("wx");
  navigateTo("other");
  await vi.advanceTimersByTimeAsync(23 * 3_600_000);
  navigateBack();
  expect(payment.isAwaited(8)).toBe(true);
  navigateTo("other");
  // 23 hours and 1 more make the full day after which the note no longer counts, though the server
  // never confirmed the payment.
  await vi.advanceTimersByTimeAsync(3_600_000);
  navigateBack();
  expect(payment.isAwaited(8)).toBe(false);
});

test("whoever has left the page is neither asked to pay nor led anywhere", async () => {
  // The page changes while the order is being made, so `stay` stops the sale between the order and
  // the phone.
  create.mockImplementation(async () => {
    navigateTo("other");
    return ticket("paying");
  });
  await payment.pay("wx");
  expect(requestPayment).not.toHaveBeenCalled();
  expect(ended()).toEqual([]);
});

test("a payment unknown for long is asked for ever more rarely, then left to the student", async () => {
  create.mockResolvedValue(ticket("paying"));
  vi.mocked(requestPayment).mockResolvedValue("paid");
  isPaid.mockResolvedValue(false);
  await payment.pay("wx");
  await vi.advanceTimersByTimeAsync(59_000);
  // Asking once a second would have made some 59 calls by now; fewer than 8 means that the gaps
  // grow.
  expect(isPaid.mock.calls.length).toBeLessThan(8);
  expect(shownDialog()).toBeUndefined();
  // 61 seconds have passed after this, so the message has to come about a minute after the
  // payment.
  await vi.advanceTimersByTimeAsync(2000);
  expect(shownDialog()?.title).toBe("支付结果待确认");
  shownDialog()?.close("confirm");
  await vi.advanceTimersByTimeAsync(0);
  // Closing the first message frees nothing. It leads to a second dialog, and only confirming that
  // one puts 8 on sale again.
  expect(payment.isAwaited(8)).toBe(true);
  expect(shownDialog()?.confirmText).toBe("重新购买");
  shownDialog()?.close("confirm");
  await vi.advanceTimersByTimeAsync(0);
  expect(payment.isAwaited(8)).toBe(false);
});
