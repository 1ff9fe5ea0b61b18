/*
 * Sends calls through the interceptors that `installHttp` sets up, with `fetch` stubbed, and
 * checks headers, refusals and the form of the data. A test queues its reply with `answer`, then
 * calls an endpoint: `indexSetting` where no session is needed, `addressList` where one is.
 * `signIn` has to come before the call, as the token is read while the request is prepared.
 */
import { useGlobalStore } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { PageLeft } from "@/common/utils/stay";
import * as dialogs from "@/platform/dialogs";
import * as history from "@/platform/page_history";
import * as pages from "@/platform/pages";
import { readStorage, writeStorage } from "@/platform/storage";
import { createPinia, setActivePinia } from "pinia";
import { beforeEach, expect, test, vi } from "vitest";
import { createApp } from "vue";
import { endpoint } from "./endpoint";
import { installHttp } from "./install_http";
import { indexSetting } from "./shop_index";
import { addressList } from "./address";

const fetchMock = vi.fn<typeof fetch>();

/**
 * `status` is the HTTP status, which the interceptor checks before the `status` inside the body. A
 * text goes out as it stands, so a test can send HTML instead of JSON.
 */
function answer(body: unknown, status = 200) {
  fetchMock.mockResolvedValueOnce(
    new Response(typeof body === "string" ? body : JSON.stringify(body), {
      status,
    }),
  );
}

/**
 * Looks at the latest call alone, so read it before the next request goes out.
 */
function sentHeaders(): Record<string, string> {
  return (fetchMock.mock.lastCall?.[1]?.headers ?? {}) as Record<
    string,
    string
  >;
}

const m_id = 61;

// The new Pinia drops the token and settings of the test before, and the reset drops replies left
// in the queue. Dialogs are confirmed at once, so an offer goes straight on to `navigateTo`.
beforeEach(() => {
  localStorage.clear();
  setActivePinia(createPinia());
  fetchMock.mockReset();
  vi.stubGlobal("fetch", fetchMock);
  vi.spyOn(dialogs, "showDialog").mockResolvedValue("confirm");
  vi.spyOn(dialogs, "askConfirm").mockResolvedValue(true);
  vi.spyOn(history, "restartApp").mockResolvedValue();
  vi.spyOn(pages, "reLaunch").mockReturnValue();
  vi.spyOn(pages, "navigateTo").mockReturnValue();
  installHttp(createApp({}));
});

function signIn(token = "t1") {
  useUserStore().token = token;
}

// `AuthInterceptor` throws before anything is sent, hence the untouched `fetch`.
test("a call that needs a session is refused without one", async () => {
  await expect(addressList({ m_id })).rejects.toThrow("登录异常");
  expect(fetchMock).not.toHaveBeenCalled();
});

// Token and store mode are read anew for each request, so the second call differs without another
// `installHttp`.
test("headers tell session, store mode and platform", async () => {
  answer({ status: 200, data: {} });
  await indexSetting({ m_id });
  expect(sentHeaders()).toMatchObject({
    channel: "know_store",
    platform: "app",
  });
  expect(sentHeaders()).not.toHaveProperty("authorization");

  signIn();
  useGlobalStore().systemInfos = { know_store_auth_open: "3" };
  answer({ status: 200, data: {} });
  await indexSetting({ m_id });
  expect(sentHeaders()).toMatchObject({
    authorization: "t1",
    channel: "college",
  });
});

// In the third row HTTP 500 outweighs the envelope, so its reason is not passed on. A null reason
// becomes an empty message.
test.each([
  ["a refusal", { status: 400, msg: "余额不足" }, 200, "余额不足"],
  ["a refusal without a reason", { status: 400, msg: null }, 200, ""],
  ["a failed gateway", { status: 400, msg: "余额不足" }, 500, "网络请求异常"],
  ["a page that is no answer", "<html>登录网络</html>", 200, "网络请求异常"],
])("%s becomes an error", async (_name, body, status, message) => {
  answer(body, status);
  await expect(indexSetting({ m_id })).rejects.toHaveProperty(
    "message",
    message,
  );
});

// Statuses are compared strictly: the text "400" equals no case, so the 7 comes through as data.
test("unknown statuses are success, also 400 as text", async () => {
  answer({ status: "400", data: 7 });
  expect(await indexSetting({ m_id })).toBe(7);
});

// A code has at most three digits and no leading zero, so "1024" and "007" stay texts. `show_time`
// and `type_name` stay too, because the name must end in the code word.
test("flags and codes count as numbers, also when they are sent as texts", async () => {
  const sent = {
    is_buy: "1",
    order_status: "0",
    practiceMode: "2",
    list: [{ type: "13", class: { canPractice: "1" } }],
    apply_type: "",
    status: "007",
    order_type: "3,4",
    end_type: "1024",
    show_time: "20",
    type_name: "1",
    is_hot: null,
  };
  answer({ status: 200, data: sent });
  expect(await indexSetting({ m_id })).toEqual({
    ...sent,
    is_buy: 1,
    order_status: 0,
    practiceMode: 2,
    list: [{ type: 13, class: { canPractice: 1 } }],
  });
});

// Fifteen digits still convert, sixteen don't. `ad_unit_id` keeps its text because only a field
// named exactly `id` counts, while `weakPracticeNum` matches by its ending.
test("ids, places and counts are numbers too, unless they are no whole numbers or name something elsewhere", async () => {
  const sent = {
    current_page: "2",
    last_page: "12",
    list: [{ id: "123456789012345", index: "10", like: "3", replacement: "1" }],
    today_practice_count: "1024",
    setting: { practiceNum: "20", weakPracticeNum: "5" },
    ad_unit_id: "7",
    orders: [{ id: "2026122700000001" }, { id: "007" }, { id: "a1" }],
  };
  answer({ status: 200, data: sent });
  expect(await indexSetting({ m_id })).toEqual({
    ...sent,
    current_page: 2,
    last_page: 12,
    list: [{ id: 123456789012345, index: 10, like: 3, replacement: 1 }],
    today_practice_count: 1024,
    setting: { practiceNum: 20, weakPracticeNum: 5 },
  });
});

// Gaps close in key order: keys 1 and 3 become places 0 and 1. An empty text beside others is
// kept, as in `blanks`, and so is a bare `true`.
test.each([
  [
    "an empty list as one empty text",
    { imgs: [""], user_answer: { answer: [""] }, blanks: ["", "二"] },
    { imgs: [], user_answer: { answer: [] }, blanks: ["", "二"] },
  ],
  [
    "a list with gaps as a record",
    {
      list: { 1: { id: "7", tags: { 0: "新" } }, 3: { id: 9 } },
      今天: { 2: 5 },
    },
    { list: [{ id: 7, tags: ["新"] }, { id: 9 }], 今天: [5] },
  ],
  ["a whole list with gaps", { 2: { is_my: "1" }, 5: {} }, [{ is_my: 1 }, {}]],
  ["a record without fields", { coupon: {} }, { coupon: {} }],
  [
    "flags as true and false",
    { is_buy: true, detail: [{ is_correct: false }] },
    { is_buy: 1, detail: [{ is_correct: 0 }] },
  ],
  ["a plain yes", true, true],
  [
    "counts as texts",
    { qnumber: "20", practice_number: "3", name: "3" },
    { qnumber: 20, practice_number: 3, name: "3" },
  ],
])(
  "pages find one form where a school writes %s",
  async (_name, data, found) => {
    answer({ status: 200, data });
    expect(await indexSetting({ m_id })).toEqual(found);
  },
);

// The session is compared before the status is read, so even a 430 can't log out the new student.
test.each([
  ["refusal", { status: 430 }],
  ["answer", { status: 200, data: ["another student's"] }],
])("a late %s of an older session is for nobody", async (_name, body) => {
  const user = useUserStore();
  signIn("old");
  let reply = (_response: Response) => {};
  fetchMock.mockReturnValueOnce(
    new Promise((resolve) => {
      // The promise runs this at once, so `reply` is the real resolver before the call starts.
      reply = resolve;
    }),
  );
  const late = addressList({ m_id });
  // The request must have left with the old token; signing in earlier could send it with the new
  // one.
  await vi.waitFor(() => expect(fetchMock).toHaveBeenCalled());
  signIn("new");
  reply(new Response(JSON.stringify(body)));
  await expect(late).rejects.toBeInstanceOf(PageLeft);
  expect(user.token).toBe("new");
});

// Logging out clears stored state except the keys it is told to keep, and these three are among
// them.
test("430 ends the session it belongs to, and keeps who has brought the student and on which page", async () => {
  const user = useUserStore();
  const store = useGlobalStore();
  store.setShareId(7);
  store.setYuanGongId("ab-12");
  writeStorage("custom_id", 9);
  signIn();
  answer({ status: 430 });
  await expect(addressList({ m_id })).rejects.toThrow("未登录");
  expect(user.isLogin).toBe(false);
  expect(store).toMatchObject({ share_id: 7, yguserid: "ab-12" });
  expect(readStorage("custom_id")).toBe(9);
});

test("431 restarts the app once the session has ended", async () => {
  signIn();
  answer({ status: 431 });
  expect(await addressList({ m_id })).toBe(false);
  expect(useUserStore().isLogin).toBe(false);
  expect(history.restartApp).toHaveBeenCalledOnce();

  // Without a session there is nothing to end: restarting again would never stop.
  answer({ status: 431 });
  // `addressList` would throw here for want of a token, before the 431 could arrive.
  expect(await indexSetting({ m_id })).toBe(false);
  expect(history.restartApp).toHaveBeenCalledOnce();
});

// A bank named in the body wins over the stored `q_id`: 44 in the first row, 35 in the second.
test.each([
  ["the bank that was refused", { product_id: 44 }, 44],
  ["the current bank where none is named", { chapter_id: 9 }, 35],
])("110 offers %s", async (_name, body, id) => {
  signIn();
  answer({ status: 110 });
  writeStorage("q_id", 35);
  const ask = endpoint<object, unknown>("/question/chapterQuestion");
  expect(await ask({ m_id, ...body })).toBe(false);
  // The interceptor doesn't wait for the offer, so the call may return `false` before the page
  // opens.
  await vi.waitFor(() =>
    expect(pages.navigateTo).toHaveBeenLastCalledWith(
      `/pages/shopPackage/ShopDetailPage/QuestionDetailPage?id=${id}`,
    ),
  );
});
