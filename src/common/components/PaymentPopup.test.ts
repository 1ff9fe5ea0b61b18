import { indexGetAppPayMethod } from "@/common/api/shop_index";
import { walletMyWallet } from "@/common/api/wallet";
import { useGlobalStore } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { pageKey, type PageEntry } from "@/platform/pages";
import { createPinia, setActivePinia } from "pinia";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { createApp, h, ref, type App } from "vue";
import PaymentPopup from "./PaymentPopup.vue";

vi.mock("@/common/api/shop_index", () => ({ indexGetAppPayMethod: vi.fn() }));
vi.mock("@/common/api/wallet", () => ({ walletMyWallet: vi.fn() }));

let app: App;
const confirm = vi.fn();
const visible = ref(false);
const productId = ref(1);

/** A page with the sheet, in an app whose server allows every method. */
async function openPage({ os = "android", money = 25, isBlance = true } = {}) {
  useGlobalStore().osName = os;
  useUserStore().token = "t";
  vi.mocked(indexGetAppPayMethod).mockResolvedValue({
    wx: 1,
    ali: 1,
    balance: 1,
  });
  vi.mocked(walletMyWallet).mockResolvedValue({ user_money: money });
  app = createApp(() =>
    h(PaymentPopup, {
      visible: visible.value,
      productId: productId.value,
      isBlance,
      onConfirm: confirm,
    }),
  );
  app.provide(pageKey, { key: 1 } as PageEntry);
  app.mount(document.body.appendChild(document.createElement("div")));
  visible.value = true;
  await vi.advanceTimersByTimeAsync(10);
}

const pay = () => document.querySelector<HTMLButtonElement>(".pay")?.click();

beforeEach(() => {
  vi.useFakeTimers();
  confirm.mockClear();
  visible.value = false;
  setActivePinia(createPinia());
});
afterEach(() => {
  app.unmount();
  document.body.innerHTML = "";
  vi.useRealTimers();
});

test.each([
  [{}, ["余额支付 （¥25）", "微信", "支付宝"], "支付宝"],
  [{ money: 0 }, ["微信", "支付宝"], "支付宝"],
  [{ isBlance: false }, ["微信", "支付宝"], "支付宝"],
  [{ os: "ios" }, ["余额支付 （25）", "微信", "支付宝"], "余额支付 （25）"],
])("with %o one can pay by %j", async (page, names, chosen) => {
  await openPage(page);
  const rows = [...document.querySelectorAll("[role=radio]")];
  expect(rows.map((row) => row.textContent?.trim())).toEqual(names);
  const selected = document.querySelector("[aria-checked=true]");
  expect(selected?.textContent?.trim()).toBe(chosen);
});

test("a quick row of taps that opened the sheet does not pay", async () => {
  await openPage({ os: "ios" });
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
  await vi.advanceTimersByTimeAsync(10);
  visible.value = true;
  await vi.advanceTimersByTimeAsync(600);
}

test("an emptied wallet is no longer paid from", async () => {
  await openPage();
  document.querySelector<HTMLButtonElement>("[role=radio]")?.click();
  vi.mocked(walletMyWallet).mockResolvedValue({ user_money: 0 });
  await reopen();
  pay();
  expect(confirm).toHaveBeenCalledExactlyOnceWith("ali");
});

test("the methods are asked for again after a failure, and for another product", async () => {
  const question = vi.mocked(indexGetAppPayMethod);
  question.mockClear();
  await openPage();
  await reopen();
  expect(question).toHaveBeenCalledTimes(1);
  productId.value = 2;
  question.mockRejectedValueOnce(new Error("网络请求异常"));
  await reopen();
  await reopen();
  expect(question).toHaveBeenCalledTimes(3);
  pay();
  expect(confirm).toHaveBeenCalledExactlyOnceWith("ali");
});
