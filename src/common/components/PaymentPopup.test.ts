/*
 * Runs the payment sheet inside a small app and checks which methods it offers, which one it picks
 * and when it confirms. `openPage` sets up phone, server and wallet for a `Situation` and then
 * opens the sheet; the tests tap rows and the pay button, and read the outcome from the fakes
 * `confirm` and `showMessage`. Time is faked throughout, because the sheet ignores taps that come
 * too soon after it opens.
 */
import { indexGetAppPayMethod } from "@/common/api/shop_index";
import { walletMyWallet } from "@/common/api/wallet";
import { useGlobalStore } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { pageKey, type PageEntry } from "@/platform/pages";
import { showMessage } from "@/platform/dialogs";
import { createPinia, setActivePinia } from "pinia";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { createApp, h, ref, type App } from "vue";
import PaymentPopup from "./PaymentPopup.vue";

// Vitest lifts these mocks above the imports, so the sheet is loaded with the fakes already in
// place.
vi.mock("@/common/api/shop_index", () => ({ indexGetAppPayMethod: vi.fn() }));
vi.mock("@/common/api/wallet", () => ({ walletMyWallet: vi.fn() }));
vi.mock("@/platform/dialogs", () => ({ showMessage: vi.fn() }));
vi.mock("@/common/utils/navigation", () => ({ openPage: vi.fn() }));

let app: App;
const confirm = vi.fn();
const visible = ref(false);
const productId = ref(1);

/**
 * Whatever a row leaves out takes the defaults of `openPage`: Android, 25 in the wallet, no
 * amount.
 */
interface Situation {
  os?: string;
  /** Null: it can't be read. */
  money?: number | null;
  isBlance?: boolean;
  amount?: number | string;
  /** The school takes the wallet. */
  balance?: number;
}

/** A page with the sheet, in an app whose server allows every method. */
async function openPage({
  os = "android",
  money = 25,
  isBlance = true,
  amount,
  balance = 1,
}: Situation = {}) {
  useGlobalStore().osName = os;
  useUserStore().token = "t";
  vi.mocked(indexGetAppPayMethod).mockResolvedValue({
    wx: 1,
    ali: 1,
    balance,
  });
  // With null the fake is left as the test has prepared it, such as with a rejection.
  if (money !== null)
    vi.mocked(walletMyWallet).mockResolvedValue({ user_money: money });
  app = createApp(() =>
    h(PaymentPopup, {
      visible: visible.value,
      productId: productId.value,
      isBlance,
      amount,
      onConfirm: confirm,
    }),
  );
  app.provide(pageKey, { key: 1 } as PageEntry);
  app.mount(document.body.appendChild(document.createElement("div")));
  // The sheet is mounted closed and opened afterwards, so that it sees the flag change as on a
  // real page.
  visible.value = true;
  await vi.advanceTimersByTimeAsync(10);
}

const pay = () => document.querySelector<HTMLButtonElement>(".pay")?.click();

beforeEach(() => {
  vi.useFakeTimers();
  confirm.mockClear();
  vi.mocked(showMessage).mockClear();
  // The flag outlives each app. Left true, the next sheet would be mounted open.
  visible.value = false;
  setActivePinia(createPinia());
});
afterEach(() => {
  app.unmount();
  document.body.innerHTML = "";
  vi.useRealTimers();
});

// The wallet comes first when offered, and it is offered on neither an empty balance nor without
// `isBlance` or the server's `balance`. iOS preselects it and writes the sum without the currency
// sign; otherwise the last row is chosen.
test.each<[Situation, string[], string]>([
  [{}, ["余额支付 （¥25）", "微信", "支付宝"], "支付宝"],
  [{ money: 0 }, ["微信", "支付宝"], "支付宝"],
  [{ isBlance: false }, ["微信", "支付宝"], "支付宝"],
  [{ os: "ios" }, ["余额支付 （25）", "微信", "支付宝"], "余额支付 （25）"],
  [{ os: "ios", balance: 0 }, ["微信", "支付宝"], "支付宝"],
])("with %o one can pay by %j", async (page, names, chosen) => {
  await openPage(page);
  const rows = [...document.querySelectorAll("[role=radio]")];
  expect(rows.map((row) => row.textContent?.trim())).toEqual(names);
  const selected = document.querySelector("[aria-checked=true]");
  expect(selected?.textContent?.trim()).toBe(chosen);
});

// A balance equal to the amount is enough, and a price of zero, as number or text, is paid even
// from an empty wallet. An amount that wasn't given is not taken for zero: with nothing in the
// wallet it ends in the message.
test.each<[Situation, "wallet" | "paid"]>([
  [{ money: 0, amount: 9.9 }, "wallet"],
  [{ money: 25, amount: "59.00" }, "wallet"],
  [{ money: 25, amount: 25 }, "paid"],
  [{ money: 0, amount: 0 }, "paid"],
  [{ money: 0, amount: "0.00" }, "paid"],
  [{ money: 0 }, "wallet"],
])("on iOS with %o the way leads to: %s", async (page, end) => {
  await openPage({ os: "ios", ...page });
  await vi.advanceTimersByTimeAsync(600);
  pay();
  await vi.advanceTimersByTimeAsync(10);
  expect(showMessage).toHaveBeenCalledTimes(end === "wallet" ? 1 : 0);
  expect(confirm).toHaveBeenCalledTimes(end === "paid" ? 1 : 0);
});

test("a wallet that could not be read is not called empty, but asked for again", async () => {
  const lost = new Error("网络连接失败");
  vi.mocked(walletMyWallet).mockRejectedValue(lost);
  await openPage({ os: "ios", money: null, amount: 20 });
  await vi.advanceTimersByTimeAsync(600);
  pay();
  await vi.advanceTimersByTimeAsync(10);
  // Counted from the opening on, so the failed reading is told once in all, in the error's own
  // words.
  expect(showMessage).toHaveBeenCalledExactlyOnceWith(lost.message);
  vi.mocked(walletMyWallet).mockResolvedValue({ user_money: 25 });
  // This tap reads the wallet anew: 25 covers the 20, and the payment goes through without opening
  // the sheet again.
  pay();
  await vi.advanceTimersByTimeAsync(10);
  expect(confirm).toHaveBeenCalledExactlyOnceWith("yue");
});

test("a confirmation that waits for the wallet ends with its sheet, and pays in no other way", async () => {
  await openPage({ amount: 68 });
  const choose = (row: number) =>
    document.querySelectorAll<HTMLButtonElement>("[role=radio]")[row]?.click();
  // Row 0 is the wallet and row 1 the next method, as 25 in the wallet puts it on the list.
  choose(0);
  await vi.advanceTimersByTimeAsync(600);
  vi.mocked(walletMyWallet).mockImplementation(async () => {
    await new Promise((resolve) => setTimeout(resolve, 3000));
    return { user_money: 5 };
  });
  pay();
  // Takes 610 ms, so the wallet's answer, due after 3000, is still on its way when the sheet is
  // open again and another method is chosen. The 4000 ms below carry the test past it.
  await reopen();
  choose(1);
  await vi.advanceTimersByTimeAsync(4000);
  expect(confirm).not.toHaveBeenCalled();
});

test("a quick row of taps that opened the sheet does not pay", async () => {
  await openPage({ os: "ios" });
  // The taps fall about 310, 610 and 910 ms after the opening. The last would pay if the wait ran
  // from the opening alone, so a tap that comes too soon has to start it again; a pause of 600 ms
  // then suffices.
  for (let taps = 0; taps < 3; taps++) {
    await vi.advanceTimersByTimeAsync(300);
    pay();
  }
  expect(confirm).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(600);
  pay();
  expect(confirm).toHaveBeenCalledExactlyOnceWith("yue");
});

async function reopen() {
  visible.value = false;
  // Without this pause Vue would handle both changes at once, and the sheet would not notice that
  // it had been closed.
  await vi.advanceTimersByTimeAsync(10);
  visible.value = true;
  await vi.advanceTimersByTimeAsync(600);
}

test("an emptied wallet is no longer paid from", async () => {
  await openPage();
  document.querySelector<HTMLButtonElement>("[role=radio]")?.click();
  // The wallet was chosen while it held 25. On reopening it reads 0, so the choice has to fall
  // back to another method.
  vi.mocked(walletMyWallet).mockResolvedValue({ user_money: 0 });
  await reopen();
  pay();
  expect(confirm).toHaveBeenCalledExactlyOnceWith("ali");
});

test("the methods are asked for again after a failure, and for another product", async () => {
  const question = vi.mocked(indexGetAppPayMethod);
  // The shared setup doesn't clear this fake, and the calls are counted here.
  question.mockClear();
  await openPage();
  await reopen();
  expect(question).toHaveBeenCalledTimes(1);
  productId.value = 2;
  question.mockRejectedValue(new Error("网络请求异常"));
  await reopen();
  await reopen();
  // One call for the first product, whose answer served the reopened sheet too, and one for each
  // of the two failed openings.
  expect(question).toHaveBeenCalledTimes(3);
  expect(document.body.textContent).toContain("网络请求异常");
  question.mockResolvedValue({ wx: 1, ali: 1, balance: 1 });
  const buttons = [...document.querySelectorAll("button")];
  buttons.find(({ textContent }) => textContent?.trim() === "重试")?.click();
  await vi.advanceTimersByTimeAsync(600);
  pay();
  expect(confirm).toHaveBeenCalledExactlyOnceWith("ali");
});
