/*
 * Checks what booking, entering and replaying a live session lead to, with the API, the navigation
 * and the vendor modules replaced by spies. Most spies append a word to one shared list, so a test
 * can compare both what happened and in which order. The setup before each test signs a student in
 * and grants access; single tests then override the reply they are about.
 */
import * as api from "@/common/api/live";
import { useUserStore } from "@/common/store/user_store";
import * as errors from "@/common/utils/errors";
import * as navigation from "@/common/utils/navigation";
import { loadLiveModule } from "@/platform/live_rooms";
import { createPinia, setActivePinia } from "pinia";
import { beforeEach, expect, test, vi } from "vitest";
import { useLive } from "./use_live";

const session: api.LiveSession = {
  id: 3,
  title: "直播",
  room_id: 77,
  type: 2,
  product_id: 601,
  live_time: "",
  is_join: 1,
  is_subscribe: 0,
};
const baijiayun_user = { nickname: "林", bjy_user_id: 9, avatar: "a.png" };

/** Everything that happens, in order. */
let steps: string[] = [];

beforeEach(() => {
  steps = [];
  setActivePinia(createPinia());
  useUserStore().token = "t";
  vi.spyOn(navigation, "goLogin").mockImplementation(() => {
    steps.push("login");
  });
  // Keeps the last part of the path and the id, so the course page of the session above is noted
  // as "ShopDetailPage 601".
  vi.spyOn(navigation, "authOpenPage").mockImplementation((url, _kind, to) => {
    steps.push(`${url?.split("/").at(-1)} ${to?.id}`);
  });
  vi.spyOn(api, "checkLiveAccess").mockImplementation(async () => {
    steps.push("access");
    return { need_buy: 0, baijiayun_user };
  });
  vi.spyOn(api, "liveGetSign").mockImplementation(async () => {
    steps.push("sign");
    return { sign: "s" };
  });
  const template = (name: string) => (room: unknown, sign: string) =>
    void steps.push(`${name} ${room} ${sign}`);
  // The spies sit on the module object itself, so they are only met if `loadLiveModule` hands the
  // same object to `useLive`.
  const room = loadLiveModule("BJY-LiveUI-Module")!;
  vi.spyOn(room, "startLiveTripleTemplateWithSign").mockImplementation(
    template("triple"),
  );
  vi.spyOn(room, "startProfessionalLiveTemplateWithSign").mockImplementation(
    template("professional"),
  );
  const player = loadLiveModule("BJY-VideoPlayer-PlaybackUI")!;
  vi.spyOn(player, "startPlayback").mockImplementation(template("replay"));
});

// A session of type 2 opens the triple template, and a missing type falls back to the professional
// one. Without a vendor user the entry fails before a signature is asked for, so no step is noted.
test.each<[string, Partial<api.LiveSession>, api.LiveAccess | false, string[]]>(
  [
    ["a room", {}, { need_buy: 0, baijiayun_user }, ["sign", "triple 77 s"]],
    [
      "a room of no known type",
      { type: undefined },
      { need_buy: 0, baijiayun_user },
      ["sign", "professional 77 s"],
    ],
    ["a course to buy", {}, { need_buy: 1 }, ["ShopDetailPage 601"]],
    ["a stranger to the vendor", {}, { need_buy: 0 }, []],
    ["a refusal that was dealt with", {}, false, []],
  ],
)("entering %s", async (_name, change, access, expected) => {
  // This replaces the spy that notes "access", which is why the expected steps leave it out.
  vi.mocked(api.checkLiveAccess).mockResolvedValue(access);
  await useLive(vi.fn()).enter({ ...session, ...change });
  expect(steps).toEqual(expected);
});

test("no room opens without a signature, and the student hears why", async () => {
  vi.spyOn(errors, "alertError").mockImplementation(async (error) => {
    steps.push(errors.errorMessage(error));
  });
  vi.mocked(api.liveGetSign).mockRejectedValue(new Error("签名失败"));
  await useLive(vi.fn()).enter(session);
  // Access still has its noting spy from the setup here. The error message comes where a template
  // would have started.
  expect(steps).toEqual(["access", "签名失败"]);
});

const owned = { need_buy: 0 };
test.each<[string, api.LiveAccess, string[]]>([
  ["once it may be seen", owned, ["replay 77 t"]],
  ["never unpaid", { need_buy: 1 }, ["buy 3"]],
])("a recording plays %s", async (_name, access, expected) => {
  vi.mocked(api.checkLiveAccess).mockResolvedValue(access);
  vi.spyOn(api, "liveGetBjyToken").mockResolvedValue({ token: "t" });
  const needBuy = ({ id }: api.LiveSession) => steps.push(`buy ${id}`);
  // Entering needs an `is_join` of 1, but a replay does not look at it: -1 plays all the same.
  await useLive(vi.fn(), { needBuy }).replay({ ...session, is_join: -1 });
  expect(steps).toEqual(expected);
});

test("what was free to get plays as soon as the student has it", async () => {
  // The first answer sends the replay to `needBuy`, which only keeps `goOn`. Calling that runs the
  // whole replay again, so access is asked for a second time and now granted.
  vi.mocked(api.checkLiveAccess)
    .mockResolvedValueOnce({ need_buy: 1 })
    .mockResolvedValueOnce(owned);
  vi.spyOn(api, "liveGetBjyToken").mockResolvedValue({ token: "t" });
  let goOn = async () => {};
  const { replay } = useLive(vi.fn(), {
    needBuy: (_session, again) => (goOn = again),
  });
  await replay({ ...session, is_join: -1 });
  await goOn();
  expect(steps).toEqual(["replay 77 t"]);
});

// Only an exact `false` counts as a refusal. The `null` of the first row is a booking that went
// through, so `onBooked` runs once.
test.each([
  ["books", { is_subscribe: 0 }, null, 1, 1],
  ["leaves a booked one alone", { is_subscribe: 1 }, null, 0, 0],
  ["believes no refusal", { is_subscribe: 0 }, false, 1, 0],
])("a reminder %s", async (_name, change, reply, calls, booked) => {
  const subscribe = vi
    .spyOn(api, "subscribeLiveReminder")
    .mockResolvedValue(reply);
  const onBooked = vi.fn();
  await useLive(onBooked).book({ ...session, ...change });
  expect(subscribe).toHaveBeenCalledTimes(calls);
  expect(onBooked).toHaveBeenCalledTimes(booked);
});

test("all of it asks a stranger to log in first", async () => {
  // Without a token each action stops at the login, before any access is asked for; otherwise
  // "access" would stand among the steps.
  useUserStore().token = undefined;
  const { book, enter, replay } = useLive(vi.fn());
  await book(session);
  await enter(session);
  await replay(session);
  expect(steps).toEqual(["login", "login", "login"]);
});
