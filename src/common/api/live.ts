import { settings } from "@/settings";
import type { LiveDay } from "./calendar_types";
import {
  endpoint,
  publicEndpoint,
  type Id,
  type PagedList,
  type PageQuery,
} from "./endpoint";
import { listOf, tidied } from "./tidy";

/** The user as registered with the live-class vendor. */
export interface LiveVendorUser {
  nickname: string;
  /** The user's number at the vendor. */
  bjy_user_id: Id;
  avatar: string;
}

export interface LiveSession {
  id: Id;
  title: string;
  /** The vendor's room number. */
  room_id: Id;
  /** 2 opens the vendor's triple template, every other type its professional one. */
  type?: Id;
  type_str?: string;
  class_id?: Id;
  liveClass?: { name: string } | null;
  /** The live course that holds the session. */
  product_id: Id;
  live_time: string;
  /** 1 on air, 0 not begun, below 0 over. */
  is_join: number;
  /** 0 while no reminder is booked. */
  is_subscribe: number;
  live_status?: number;
  live_status_str?: string;
  /** 100 when the recording is ready. */
  playback_status?: number;
  playback_status_str?: string;
  main_teacher_id?: Id;
  mainTeacher?: { nickname?: string; avatar?: string } | null;
  baijiayun_user?: LiveVendorUser | null;
  virtual_sales?: number | string;
}

export interface ClassLiveSession extends LiveSession {
  video?: { video_length: string } | null;
  /** Current sessions only. */
  class_status?: Id;
}

/** The sessions of a live class: "now", and more under headings. */
export type LiveSessionGroups = Record<string, ClassLiveSession[]>;

export interface LiveAccess {
  /** 1 when the live course must be bought first. */
  need_buy: number;
  baijiayun_user?: LiveVendorUser | null;
}

export interface LiveSignRequest {
  room_id: Id;
  user_name: string;
  user_number: Id;
  user_role: 0;
  user_avatar: string;
  group_id?: 0;
}

export const liveGetBjyToken = endpoint<{ room_id: Id }, { token: string }>(
  "/live/getBjyToken",
);
export const liveGetLiveUser = endpoint<unknown, LiveVendorUser | null>(
  "/live/getLiveUser",
  { loadingTime: 2000 },
);
export const liveGetMonthCalendar = publicEndpoint<
  /** YYYY-MM. */
  { date: string },
  LiveDay[]
>("/live/getMonthCalendar");
export const liveGetSign = endpoint<LiveSignRequest, { sign: string }>(
  "/live/getSign",
);
export const liveRecentLiveList = publicEndpoint<
  PageQuery,
  PagedList<LiveSession>
>("/live/recentLiveList");
export const liveClassLiveList = tidied(
  endpoint<{ class_id: Id }, LiveSessionGroups>("/live/classLiveList"),
  (groups) =>
    Object.fromEntries(
      Object.entries(groups).map(([name, list]) => [name, listOf(list)]),
    ),
);
export const liveList = endpoint<PageQuery & { date: string }, LiveSession[]>(
  "/live/list",
);

/** Whether the user may enter a session's room. */
export const checkLiveAccess = endpoint<{ live_id: Id }, LiveAccess>(
  settings.checkLiveAccessPath,
);
/** Books a reminder, sent with the merchant's message template. */
export const subscribeLiveReminder = endpoint<
  { live_id: Id; template_id?: string },
  unknown
>(settings.subscribeLiveReminderPath);
