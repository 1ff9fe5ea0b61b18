/*
 * Checks the small shared widgets one by one, by mounting each in an app of its own and reading
 * the resulting DOM. `mount` returns the host and a reactive copy of the props, so a test can play
 * the holder: it changes a prop, waits a tick and looks again. Apps are collected in `apps` and
 * taken down after each test, together with the page's content and any faked clock. Tests of the
 * countdowns turn on fake timers before mounting, as the widgets must start on them.
 */
import { pageFrameKey } from "@/platform/pages";
import { useGlobalStore } from "@/common/store/global_store";
import { createPinia, setActivePinia } from "pinia";
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import {
  createApp,
  h,
  nextTick,
  reactive,
  ref,
  type App,
  type Component,
} from "vue";
import CountDown from "./B-CountDown.vue";
import CountPaidDown from "./B-CountPaidDown.vue";
import Button from "./M-Button.vue";
import DataState from "./M-DataState.vue";
import Popup from "./M-Popup.vue";
import Popup2 from "./M-Popup2.vue";
import Price from "./M-Price.vue";
import Search from "./M-Search.vue";
import SlideView from "./M-CustomSlideScrollView.vue";
import Tabs2 from "./M-Tabs2.vue";
import Textarea from "./M-Textarea.vue";

let apps: App[] = [];

/** Mounts a widget; the returned props may be changed, and are followed. */
async function mount(
  widget: Component,
  given: Record<string, unknown>,
  slot = "",
) {
  const props = reactive({ ...given });
  const host = document.body.appendChild(document.createElement("div"));
  // Spreading the props inside the render function reads them all, so a change to one renders the
  // widget again.
  const app = createApp(() => h(widget, { ...props }, () => slot));
  app.provide(pageFrameKey, ref(host));
  app.mount(host);
  apps.push(app);
  await nextTick();
  // The second tick lets changes that the widget makes while being mounted reach the DOM.
  await nextTick();
  return { host, props, app };
}

// The apps don't install Pinia themselves; stores are found through the active one, which is new
// for each test.
beforeEach(() => setActivePinia(createPinia()));
afterEach(() => {
  // Unmounting comes before the page is emptied, so the widgets can still clean up after
  // themselves.
  for (const app of apps) app.unmount();
  apps = [];
  document.body.innerHTML = "";
  vi.useRealTimers();
});

describe("M-Price", () => {
  // Numbers and numeric texts get two decimals; a word or nothing at all counts as zero. On iOS
  // the currency sign is left out.
  it.each([
    [12.5, false, "¥12.50"],
    ["99", false, "¥99.00"],
    ["免费", false, "¥0.00"],
    [undefined, false, "¥0.00"],
    [8, true, "8.00"],
  ])("writes %s (iOS: %s) as %s", async (price, isIos, text) => {
    useGlobalStore().osName = isIos ? "ios" : "android";
    const { host } = await mount(Price, { price });
    expect(host.textContent).toBe(text);
  });
});

describe("B-CountDown", () => {
  beforeEach(() => vi.useFakeTimers());

  // 90061 seconds are 86400 + 3600 + 60 + 1, hence one day and 01:01:01. The first tick shows that
  // full value, so the display reaches zero 90060 seconds after it. Hours that are zero are
  // dropped at the end, and the timer count proves that the countdown has stopped itself.
  it("starts with the full time after a second and stops at zero", async () => {
    const { host } = await mount(CountDown, { detail: { end_time: 90061 } });
    expect(host.textContent).toBe("");
    await vi.advanceTimersByTimeAsync(1000);
    expect(host.textContent).toBe("1天01:01:01到期");
    await vi.advanceTimersByTimeAsync(1000);
    expect(host.textContent).toBe("1天01:01:00到期");
    await vi.advanceTimersByTimeAsync(90060_000);
    expect(host.textContent).toBe("00:00到期");
    await vi.advanceTimersByTimeAsync(1000);
    expect(host.textContent).toBe("00:00到期");
    expect(vi.getTimerCount()).toBe(0);
  });

  it("catches up after the phone has slept", async () => {
    const { host } = await mount(CountDown, { detail: { end_time: "59" } });
    // Moves the clock without running any timer, as sleep does. The one tick that follows must
    // show 59 - 30 = 29, which counting ticks would not give.
    vi.setSystemTime(Date.now() + 30_000);
    await vi.advanceTimersByTimeAsync(1000);
    expect(host.textContent).toBe("00:29到期");
  });

  it("does nothing without time left", async () => {
    const { host } = await mount(CountDown, { detail: { end_time: 0 } });
    expect(host.textContent).toBe("");
    expect(vi.getTimerCount()).toBe(0);
  });
});

// 183845 seconds are two days (172800), three hours (10800), four minutes (240) and 5. Unlike in
// `B-CountDown`, seconds that are zero are dropped: 125 reads "02:05" but 120 just "02". With
// nothing left the text stays empty.
it.each([
  [183_845, "2天03:04:05"],
  [86_400, "1天00:00"],
  [125, "02:05"],
  [120, "02"],
  [0, ""],
])("an answerer with %i seconds left reads %s", async (seconds, text) => {
  vi.useFakeTimers();
  const { host } = await mount(CountPaidDown, { end_time: seconds });
  await vi.advanceTimersByTimeAsync(1000);
  expect(host.textContent).toBe(text);
});

describe("popups", () => {
  const panel = () => document.querySelector<HTMLElement>("[role=dialog]");
  // A closed popup may stay in the document with its wrapper hidden, so finding the panel doesn't
  // prove that it can be seen.
  const isShown = () =>
    panel() !== null && panel()?.parentElement?.style.display !== "none";

  it("open by a change of the flag, and ask their holder to close", async () => {
    const ask = vi.fn();
    const { props } = await mount(
      Popup,
      { show: true, "onUpdate:show": ask },
      "内容",
    );
    // A flag that is true from the start doesn't open this popup. It has to go from false to true,
    // with a tick between the two so that Vue sees both values.
    expect(isShown()).toBe(false);
    props.show = false;
    await nextTick();
    props.show = true;
    await vi.waitFor(() => expect(isShown()).toBe(true));
    panel()?.click();
    expect(ask).not.toHaveBeenCalled();
    document.querySelector<HTMLElement>(".mask")?.click();
    expect(ask).toHaveBeenCalled();
    panel()?.dispatchEvent(
      new KeyboardEvent("keydown", { key: "Escape", bubbles: true }),
    );
    expect(ask.mock.calls).toEqual([[false], [false]]);
    // The mask and Escape have each asked once with `false`, but the test left the flag true. The
    // popup doesn't close by itself; that is up to its holder.
    expect(isShown()).toBe(true);
  });

  it("keep their content while closed, and give the focus back", async () => {
    // Stands outside the popup and has the focus before the opening, so it can be told whether the
    // focus returns there.
    const button = document.body.appendChild(document.createElement("button"));
    button.focus();
    const { props } = await mount(Popup2, { modelValue: false }, "内容");
    expect(panel()).toBeNull();
    props.modelValue = true;
    await vi.waitFor(() => expect(document.activeElement).toBe(panel()));
    props.modelValue = false;
    await nextTick();
    // The panel was absent before the first opening; after closing, it and its content remain.
    expect(panel()?.textContent).toBe("内容");
    expect(document.activeElement).toBe(button);
  });
});

describe("M-Search", () => {
  it("reports a tap once, wherever it lands, and the typed text", async () => {
    const click = vi.fn();
    const search = vi.fn();
    const { host } = await mount(Search, {
      showbtn: "1",
      onClick: click,
      onSearch: search,
    });
    const icon = host.querySelector("svg")!;
    // SVG elements have no `click()` method, so the event is made by hand, and it must bubble to
    // reach the handlers around the icon.
    icon.dispatchEvent(new MouseEvent("click", { bubbles: true }));
    expect(click).toHaveBeenCalledOnce();
    const input = host.querySelector("input")!;
    input.value = "会计";
    input.dispatchEvent(new Event("input"));
    host.querySelector<HTMLElement>(".submit")?.click();
    expect(search.mock.calls).toEqual([["会计"]]);
    // Still one: the submit button searches without also counting as a tap on the field.
    expect(click).toHaveBeenCalledOnce();
  });
});

describe("M-Textarea", () => {
  it("tells of typed and of given texts, once each", async () => {
    const update = vi.fn();
    const { host, props } = await mount(Textarea, {
      modelValue: 5,
      maxLength: 20,
      onUpdate: update,
    });
    const input = host.querySelector("textarea")!;
    // The number 5 is no text, so the counter has nothing before the slash.
    expect(host.textContent).toBe("/20字");
    input.value = "好题";
    input.dispatchEvent(new Event("input"));
    await nextTick();
    expect(host.textContent).toBe("2/20字");
    props.modelValue = "";
    await nextTick();
    // The initial 5 isn't reported. The typed text is, and so is the empty one that the holder
    // gives later, although it didn't come from the keyboard.
    expect(update.mock.calls).toEqual([["好题"], [""]]);
  });

  it("tells of no spaces between letters that an iPhone's keyboard still holds, and leaves them in the field", async () => {
    const { host, props } = await mount(Textarea, {
      modelValue: "",
      "onUpdate:modelValue": (text: string) => (props.modelValue = text),
    });
    const input = host.querySelector("textarea")!;
    input.value = "c\u2006p\u2006a";
    input.dispatchEvent(new Event("input"));
    await nextTick();
    expect(props.modelValue).toBe("cpa");
    // The holder has handed "cpa" back as the new value by now. Writing that into the field would
    // disturb what the keyboard is still composing.
    expect(input.value).toBe("c\u2006p\u2006a");
  });
});

describe("M-Tabs2", () => {
  it("selects by tap and by its holder, and reports every tap", async () => {
    const events: unknown[] = [];
    const { host, props } = await mount(Tabs2, {
      list: [{ title: "全部" }, { title: "已购" }],
      name: "title",
      "onUpdate:modelValue": (index: number) => events.push("update", index),
      onChangeEvent: (index: number) => events.push("change", index),
    });
    const selected = () =>
      host.querySelector("[aria-selected=true]")?.textContent;
    expect(selected()).toBeUndefined();
    const tab = host.querySelectorAll<HTMLElement>("[role=tab]")[1];
    // Two taps on the same tab give two pairs of events, with the update before the change. The
    // holder doesn't write the index back, yet the tab is selected.
    tab?.click();
    tab?.click();
    await nextTick();
    expect(selected()).toBe("已购");
    expect(events).toEqual([
      "update",
      1,
      "change",
      1,
      "update",
      1,
      "change",
      1,
    ]);
    // Now the holder chooses: the widget gives up its own selection for the new value.
    props.modelValue = 0;
    await nextTick();
    expect(selected()).toBe("全部");
  });
});

describe("M-Button", () => {
  it("never reports a tap while disabled", async () => {
    const click = vi.fn();
    const { host, props } = await mount(Button, {
      type: "primary",
      disabled: true,
      onClick: click,
    });
    host.querySelector("button")?.click();
    expect(click).not.toHaveBeenCalled();
    // The same mounted button is enabled, which shows that the earlier silence came from the flag.
    props.disabled = false;
    await nextTick();
    host.querySelector("button")?.click();
    expect(click).toHaveBeenCalledOnce();
  });
});

describe("M-DataState", () => {
  // Each row drops the flag that won in the row above: loading goes before an error, an error
  // before emptiness, and the content shows when none is set.
  it.each([
    [{ isLoading: true, isError: true, isEmpty: true }, "加载中..."],
    [{ isError: true, isEmpty: true }, "请求异常~"],
    [{ isEmpty: true, emptyText: "购物车是空的" }, "购物车是空的"],
    [{}, "列表"],
  ])("with %o shows %s", async (props, text) => {
    const { host } = await mount(DataState, props, "列表");
    expect(host.textContent?.trim()).toBe(text);
  });
});

describe("M-CustomSlideScrollView", () => {
  // With "0" the track depends on the number of items: five get none, six do. With "1" it is there
  // even for no items.
  it.each([
    ["0", 5, false],
    ["0", 6, true],
    ["1", 0, true],
  ])(
    "showLine %s with %i items: track %s",
    async (showLine, cnumber, shown) => {
      const { host } = await mount(SlideView, {
        context: {},
        nodeClassName: "item",
        showLine,
        cnumber,
      });
      expect(host.querySelector(".track") !== null).toBe(shown);
    },
  );

  it("is left out, with a word to the developer, when the page forgets something", async () => {
    // Both consoles are silenced, and the error's text is recorded for the check below.
    const log = vi.spyOn(console, "error").mockReturnValue();
    vi.spyOn(console, "warn").mockReturnValue();
    // `context` is left out on purpose; the widget then renders no element instead of throwing.
    const { host } = await mount(SlideView, { nodeClassName: "item" });
    expect(String(log.mock.calls[0]?.[0])).toContain("请传递个context");
    expect(host.children.length).toBe(0);
  });
});
