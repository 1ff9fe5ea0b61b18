/*
 * Tests the small widgets of a product's page in a real DOM: the favourite, the coupons, the
 * countdown and the two share buttons. Each test replaces the API calls with spies, mounts one
 * widget through `mount`, taps buttons by their text and then checks the DOM, the dialogs and the
 * calls. Timers and the date are fake, so nothing moves on until a test advances them, mostly
 * through `settle`. Pinia, the page stack and the timers are set up anew before each test.
 */
import * as productApi from "@/common/api/product";
import * as pointsApi from "@/common/api/integral_center";
import * as scheduleApi from "@/common/api/schedule_course";
import * as shopApi from "@/common/api/shop_index";
import * as userApi from "@/common/api/user";
import SharesClass from "@/common/schedule/ShareOptionButton.vue";
import { useGlobalStore } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import * as clipboard from "@/platform/clipboard";
import { dialogState } from "@/platform/dialogs";
import {
  configurePages,
  createEntry,
  pageKey,
  pageState,
  reLaunch,
  topPage,
} from "@/platform/pages";
import * as preview from "@/platform/picture_preview";
import { testRoute } from "@/platform/test_route";
import { createPinia, setActivePinia } from "pinia";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { createApp, h, reactive, type App, type Component } from "vue";
import Collect from "./Collect.vue";
import CountDown from "./CountDown.vue";
import CouponOffers from "./CouponOffers.vue";
import ShareOptionButton from "./ShareOptionButton.vue";

const login = "pages/userPackage/LoginPage/H5LoginPage";
let app: App | undefined;

beforeEach(() => {
  vi.useFakeTimers();
  setActivePinia(createPinia());
  configurePages({
    routes: [testRoute("product"), testRoute(login)],
    load: async () => ({}),
    goHome: () => undefined,
  });
  // Gives each test a top page, which `mount` hands to the widget and the login check compares
  // against.
  reLaunch("product");
});
afterEach(() => {
  // Unmounted while the fake timers are still in place, so that a widget clears its timers on the
  // same clock that it set them on.
  app?.unmount();
  vi.useRealTimers();
});

/**
 * Advancing by 0 ms fires the timers already due and lets pending promises run on, without moving
 * the clock.
 */
const settle = () => vi.advanceTimersByTimeAsync(0);

/** Mounts a widget on a product's page; the returned props may be changed, and are followed. */
async function mount(widget: Component, given: Record<string, unknown>) {
  const props = reactive({ ...given });
  const host = document.createElement("div");
  document.body.replaceChildren(host);
  // The spread reads every prop inside the render function, so a later change to `props` renders
  // the widget again with the new values.
  app = createApp(() => h(widget, { ...props }));
  app.provide(pageKey, topPage() ?? createEntry("product")!);
  app.mount(host);
  await settle();
  return { host, props };
}

/**
 * Takes the first button whose trimmed text matches exactly. Without a match nothing is clicked
 * and nothing fails here, so the checks after a tap have to notice it.
 */
async function tap(text: string) {
  [...document.querySelectorAll("button")]
    .find((button) => button.textContent?.trim() === text)
    ?.click();
  await settle();
}

test("the favourite follows the product, and changes only when the server has changed it", async () => {
  const edit = vi.spyOn(userApi, "userEditCollect");
  const { host, props } = await mount(Collect, { goodsId: 301, isCollect: 0 });
  const isOn = () =>
    host.querySelector("button")?.getAttribute("aria-pressed") === "true";

  // Nobody is signed in yet: the tap leads to the login and the server isn't asked.
  await tap("收藏");
  expect(edit).not.toHaveBeenCalled();
  expect(topPage()?.route.path).toBe(login);

  useUserStore().token = "token";
  props.isCollect = 1;
  await settle();
  expect(isOn()).toBe(true);
  // The rows build on each other, starting from on: a reply of false leaves it on, null turns it
  // off, and the next null turns it on again.
  for (const [reply, expected] of [
    [() => Promise.resolve(false as const), true],
    [() => Promise.resolve(null), false],
    [() => Promise.resolve(null), true],
  ] as const) {
    edit.mockImplementationOnce(reply);
    await tap("收藏");
    expect(isOn()).toBe(expected);
  }
  expect(dialogState.dialogs).toEqual([]);
});

test("a favourite whose reply was lost is not taken off by the next tap", async () => {
  useUserStore().token = "token";
  let isCollect = 0;
  const edit = vi.spyOn(userApi, "userEditCollect");
  // The server stores the favourite, but the reply fails, so the widget can't tell from it which
  // state holds.
  edit.mockImplementationOnce(async () => {
    isCollect = 1;
    throw new Error("网络请求异常");
  });
  vi.spyOn(productApi, "productDetail").mockImplementation(
    async () => ({ is_collect: isCollect }) as productApi.ProductDetail,
  );
  const { host } = await mount(Collect, { goodsId: 301, isCollect: 0 });
  await tap("收藏");
  // Holds for one call only: the second tap can't learn the true state. The third gets
  // `is_collect` 1 from the mock above and shows the favourite as on, without a second edit.
  vi.mocked(productApi.productDetail).mockResolvedValueOnce(false);
  await tap("收藏");
  await tap("收藏");
  expect(edit).toHaveBeenCalledOnce();
  expect(host.querySelector("[aria-pressed=true]")).not.toBeNull();
});

test.each([
  [undefined, "android", "满100元可用"],
  ["元", "android", "满100 元 可用"],
  ["¥", "ios", "满100 可用"],
])(
  "coupons tell when they count, with %s on %s",
  async (currency, osName, words) => {
    useGlobalStore().osName = osName;
    const coupon = { id: 1, discount_type: 2, min_pay_amount: 100 };
    // The received coupon keeps the minimum of 100, yet type 1 is expected to read as having no
    // threshold. The type decides, not the amount.
    const product = {
      coupons: [],
      coupon,
      noreceive_coupons: [coupon],
      receive_coupons: [{ ...coupon, id: 2, discount_type: 1 }],
    };
    const { host } = await mount(CouponOffers, { product, currency });
    host.querySelector("button")?.click();
    await settle();
    const told = [...document.querySelectorAll(".worth > span")];
    expect(told.map(({ textContent }) => textContent)).toEqual([
      words,
      "无门槛立减券",
    ]);
  },
);

test("a promotion counts down on the clock and ends once", async () => {
  const end = vi.fn();
  const now = Date.now() / 1000;
  // 93784.9 s are 86400 + 2 × 3600 + 3 × 60 + 4.9, that is 1 day 02:03:04 and a fraction. After
  // 500 ms 93784.4 s are left, which rounds down to the same second.
  const { host, props } = await mount(CountDown, {
    detail: { end_time: now + 93784.9 },
    onEnd: end,
  });
  const text = () => host.textContent?.replace(/\s/g, "");
  // Before the first tick only the separator stands there.
  expect(text()).toBe(":");
  await vi.advanceTimersByTimeAsync(500);
  expect(text()).toBe("1天02:03:04");
  // Moves the date without firing timers. After the next 500 ms 4.4 s are left, shown as 00:04,
  // with days and hours left out at zero. A countdown that merely counted its own ticks would fail
  // here.
  vi.setSystemTime((now + 93780) * 1000);
  await vi.advanceTimersByTimeAsync(500);
  expect(text()).toBe("00:04");
  await vi.advanceTimersByTimeAsync(10_000);
  expect(text()).toBe("00:00");
  expect(end).toHaveBeenCalledOnce();

  // The page has loaded again, and the server's clock is behind.
  props.detail = { end_time: now + 93784.9 };
  await vi.advanceTimersByTimeAsync(1000);
  expect(end).toHaveBeenCalledOnce();
  // An end in the future starts the countdown again: 60.4 s are left after the tick, shown as
  // 01:00.
  props.detail = { end_time: Date.now() / 1000 + 60.9 };
  await vi.advanceTimersByTimeAsync(500);
  expect(text()).toBe("01:00");
});

test("a link that is missing is asked for again; without one nothing is copied or reported", async () => {
  const ask = vi.spyOn(shopApi, "indexGetSharePlatform");
  const report = vi
    .spyOn(pointsApi, "integralCenterSetShareLog")
    .mockResolvedValue(null);
  const copy = vi.spyOn(clipboard, "copyText").mockResolvedValue();
  // Stays in force for every call until it is replaced, so asking on mount and asking again on the
  // tap both fail.
  ask.mockRejectedValue(new Error("网络请求异常"));
  await mount(ShareOptionButton, { goodsid: 301 });
  await tap("分享");
  await tap("复制链接");
  expect(dialogState.dialogs[0]?.text).toContain("没有可分享的链接");
  dialogState.dialogs[0]?.close("confirm");
  expect(copy).not.toHaveBeenCalled();
  expect(report).not.toHaveBeenCalled();

  // The same mounted widget now gets its link on the tap, so the earlier failure wasn't kept.
  ask.mockResolvedValue({ h5: "https://school.example/#/301" });
  await tap("复制链接");
  expect(copy).toHaveBeenCalledExactlyOnceWith("https://school.example/#/301");
  expect(report).toHaveBeenCalledOnce();
  expect(dialogState.toast?.text).toBe("复制成功");

  // The link would credit whoever was signed in before.
  ask.mockRejectedValue(new Error("网络请求异常"));
  useUserStore().token = "another";
  await settle();
  await tap("复制链接");
  // Still the one copy from before: after the change of token the old link isn't used, although
  // the new request fails.
  expect(copy).toHaveBeenCalledOnce();
});

test("a poster that comes after the student has left opens nothing", async () => {
  vi.spyOn(shopApi, "indexGetSharePlatform").mockResolvedValue({ h5: "" });
  vi.spyOn(pointsApi, "integralCenterSetShareLog").mockResolvedValue(null);
  const show = vi.spyOn(preview, "previewPictures").mockResolvedValue();
  const draw = vi.spyOn(productApi, "productCreatePoster");
  useUserStore().token = "token";
  await mount(ShareOptionButton, { goodsid: 4, isIntergal: 2 });
  await tap("分享");
  draw.mockResolvedValueOnce("/poster.png");
  await tap("生成海报");
  // `isIntergal` is what arrives as the poster's `type`.
  expect(draw.mock.calls[0]?.[0]).toMatchObject({ product_id: 4, type: 2 });
  expect(show).toHaveBeenCalledExactlyOnceWith(["/poster.png"]);

  await tap("分享");
  // The student leaves while the poster is being drawn: the page stack is replaced before the
  // reply arrives.
  draw.mockImplementationOnce(async () => {
    pageState.stack = [];
    reLaunch(login);
    return "/late.png";
  });
  await tap("生成海报");
  // The count stays at the first poster, so "/late.png" was never shown.
  expect(show).toHaveBeenCalledOnce();
});

test("what a campus offers has links and posters of its own, and tells its page while it is shared", async () => {
  useUserStore().token = "token";
  const ask = vi
    .spyOn(shopApi, "indexGetSharePlatform")
    .mockResolvedValue({ h5: "" });
  const report = vi.spyOn(pointsApi, "integralCenterSetShareLog");
  const show = vi.spyOn(preview, "previewPictures").mockResolvedValue();
  const draw = vi
    .spyOn(scheduleApi, "scheduleCourseCreatePoster")
    .mockRejectedValueOnce(new Error("海报暂时无法生成"))
    .mockResolvedValueOnce("/poster.png");
  const onClickEvent = vi.fn();
  await mount(SharesClass, { goodsid: 7, onClickEvent });
  // Checked before any tap: the link is asked for on mount, with a type of its own.
  expect(ask.mock.calls[0]?.[0]).toMatchObject({
    product_id: 7,
    type: "schedule",
  });

  await tap("分享");
  document.querySelector<HTMLElement>(".mask")?.click();
  await tap("生成海报");
  expect(dialogState.dialogs[0]?.text).toBe("海报暂时无法生成");
  dialogState.dialogs[0]?.close("confirm");
  // The page has heard 1 only. Neither the tap on the mask nor the failed poster has sent 2, and
  // the poster button still works after both.
  expect(onClickEvent.mock.calls).toEqual([[1]]);

  await tap("生成海报");
  expect(draw.mock.lastCall?.[0]).toMatchObject({ id: 7, type: 1 });
  expect(show).toHaveBeenCalledExactlyOnceWith(["/poster.png"]);
  // 2 follows once a poster has been made.
  expect(onClickEvent.mock.calls).toEqual([[1], [2]]);
  expect(report).not.toHaveBeenCalled();
});
