/*
 * Checks the words of a session's control twice for each row, in an ordinary list and among a
 * class's current sessions.
 */
import type { ClassLiveSession } from "@/common/api/live";
import { expect, test } from "vitest";
import { liveControl } from "./live_control";

/**
 * A negative `is_join` leads past entering and booking to the recording, which 100 marks as ready;
 * rows override what they need.
 */
const ended = { is_join: -1, playback_status: 100 };

// The two columns part only where `live_status` and `class_status` are both 1: `isNow` then
// withholds the recording.
test.each<[Partial<ClassLiveSession>, string | undefined, string | undefined]>([
  // session, its control in a list, the same among the current sessions
  [{ is_join: 1 }, "进入教室", "进入教室"],
  [{ is_join: 0, is_subscribe: 0 }, "预约直播", "预约直播"],
  [{ is_join: 0, is_subscribe: 2 }, "已预约", "已预约"],
  [{ ...ended, live_status: 2 }, "看回放", "看回放"],
  [{ ...ended, live_status: 2, playback_status: 10 }, "生成中", "生成中"],
  [{ ...ended, live_status: 0 }, "已结束", "已结束"],
  [{ ...ended, live_status: 1, class_status: 0 }, "看回放", "看回放"],
  [{ ...ended, live_status: 1, class_status: 1 }, "看回放", "已结束"],
  [{ is_join: 5 }, undefined, undefined],
])("%o", (change, inList, isNow) => {
  const session: ClassLiveSession = {
    id: 1,
    title: "",
    room_id: 1,
    product_id: 1,
    live_time: "",
    is_join: 0,
    is_subscribe: 0,
    live_status_str: "已结束",
    playback_status_str: "生成中",
    ...change,
  };
  expect(liveControl(session)?.text).toBe(inList);
  expect(liveControl(session, true)?.text).toBe(isNow);
});
