/*
 * Drives the real sheet for binding a phone number through its DOM, with the server call and the
 * user store's `init` replaced. A test queues replies on `bind`, fills in and submits the form
 * with `submit`, and then looks at the message, the dialogs and the toast. The clock is faked, so
 * timers stand still until a test advances it.
 */
import * as api from "@/common/api/user";
import { useUserStore } from "@/common/store/user_store";
import { dialogState } from "@/platform/dialogs";
import { createPinia, setActivePinia } from "pinia";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { createApp, h, type App } from "vue";
import MobilePopup from "./MobilePopup.vue";

let app: App;
const close = vi.fn();
const bind = vi.fn<typeof api.userBindMobile>();

beforeEach(() => {
  vi.useFakeTimers();
  close.mockClear();
  // A reset rather than a clear: it also drops replies and rejections left over from the test
  // before.
  bind.mockReset();
  vi.spyOn(api, "userBindMobile").mockImplementation(bind);
  const pinia = createPinia();
  setActivePinia(pinia);
  vi.spyOn(useUserStore(), "init").mockResolvedValue();
  // Dialogs and toast live outside Pinia, so a new store doesn't empty them.
  dialogState.dialogs = [];
  dialogState.toast = undefined;
  const root = document.createElement("div");
  document.body.replaceChildren(root);
  app = createApp(() =>
    h(MobilePopup, { visible: true, "onUpdate:visible": close }),
  ).use(pinia);
  app.mount(root);
});
afterEach(() => app.unmount());

async function submit(mobile: string, code: string) {
  await vi.advanceTimersByTimeAsync(0);
  const inputs = [...document.querySelectorAll("input")];
  for (const [index, value] of [mobile, code].entries()) {
    const input = inputs[index]!;
    input.value = value;
    // Setting `value` from a script raises no event, so the form would not learn of the text
    // without this one.
    input.dispatchEvent(new Event("input"));
  }
  document.querySelector("form")!.dispatchEvent(new Event("submit"));
  await vi.advanceTimersByTimeAsync(0);
}

const message = () => document.querySelector("[role=alert]")?.textContent;
const phone = "13900139000";

test.each([
  ["", "", "请输入手机号"],
  ["1390013900", "", "请输入11位手机号"],
  [phone, "", "请输入短信验证码"],
])("%s with code %s is not sent", async (mobile, code, expected) => {
  await submit(mobile, code);
  expect(message()).toBe(expected);
  expect(bind).not.toHaveBeenCalled();
});

test("a wrong code keeps the sheet open and is told for three seconds", async () => {
  bind.mockRejectedValue(new Error("验证码错误"));
  await submit(phone, "1");
  expect(message()).toBe("验证码错误");
  expect(close).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(3000);
  expect(message()).toBe("");
});

// The replies answer the calls in turn. A 2 binds with the check alone; a 1 asks about a merge,
// and a second call follows if that is confirmed; `false` ends the matter without a toast or a
// reload of the user.
test.each<
  [string, (api.BindMobileResult | false)[], "confirm" | "cancel", boolean]
>([
  ["a free number", [2], "cancel", true],
  ["a merge", [1, 2], "confirm", true],
  ["a merge that is declined", [1], "cancel", false],
  ["a call that was dealt with", [false], "confirm", false],
  ["a merge that was dealt with", [1, false], "confirm", false],
])("%s", async (_name, replies, answer, bound) => {
  for (const reply of replies) bind.mockResolvedValueOnce(reply);
  await submit(phone, "123456");
  // Checked before the dialog is answered: the sheet has closed by the time the merge is decided.
  expect(close).toHaveBeenCalledWith(false);
  dialogState.dialogs[0]?.close(answer);
  await vi.advanceTimersByTimeAsync(0);
  // One reply stands for one call: a single reply expects just "check", two expect "check" and
  // then "bind".
  expect(bind.mock.calls.map(([body]) => body.type)).toEqual(
    ["check", "bind"].slice(0, replies.length),
  );
  expect(useUserStore().init).toHaveBeenCalledTimes(bound ? 1 : 0);
  expect(dialogState.toast?.text).toBe(bound ? "绑定成功" : undefined);
});
