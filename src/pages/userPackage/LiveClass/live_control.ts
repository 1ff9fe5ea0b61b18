import type { ClassLiveSession } from "@/common/api/live";

/** What a student can do with a session, and the words for it; nothing can be done with a "label". */
export interface LiveControl {
  action: "enter" | "book" | "replay" | "booked" | "label";
  text: string;
}

/** `isNow`: a class lists its current sessions apart, and keeps what is still being taught there from the recordings. */
export function liveControl(
  session: ClassLiveSession,
  isNow = false,
): LiveControl | undefined {
  const joins = Number(session.is_join);
  if (joins === 1) return { action: "enter", text: "进入教室" };
  if (joins === 0) {
    return Number(session.is_subscribe) === 0
      ? { action: "book", text: "预约直播" }
      : { action: "booked", text: "已预约" };
  }
  if (!(joins < 0)) return undefined;
  const status = Number(session.live_status);
  const isTaught =
    status === 2 ||
    (status === 1 && (!isNow || Number(session.class_status) === 0));
  if (!isTaught) {
    return { action: "label", text: session.live_status_str ?? "" };
  }
  return Number(session.playback_status) === 100
    ? { action: "replay", text: "看回放" }
    : { action: "label", text: session.playback_status_str ?? "" };
}
