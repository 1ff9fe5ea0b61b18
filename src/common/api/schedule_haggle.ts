/*
 * Reads haggles: activities are handed on as they come, while helps and orders, which each carry a
 * `user`, go through `withUser` first.
 */
import { publicEndpoint, type Id, type PageQuery } from "./endpoint";
import type { HaggleActivity, HaggleHelp, HaggleOrder } from "./schedule_types";
import { listOf, tidied, withUser } from "./tidy";

/** Friends' help with one haggle, or the latest in all of an activity. */
export const scheduleHaggleHaggleLog = tidied(
  publicEndpoint<
    PageQuery & ({ activity_id: Id } | { order_id: Id }),
    HaggleHelp[]
  >("/ScheduleHaggle/haggleLog"),
  (helps) => listOf(helps).map(withUser),
);
export const scheduleHaggleList = publicEndpoint<
  PageQuery & { key_word?: string },
  HaggleActivity[]
>("/ScheduleHaggle/list");
export const scheduleHaggleDetail = publicEndpoint<{ id: Id }, HaggleActivity>(
  "/ScheduleHaggle/detail",
);
/**
 * `order_id` is one student's haggle, not the activity; the same key narrows
 * `scheduleHaggleHaggleLog` to the help given there.
 */
export const scheduleHaggleOrderDetail = tidied(
  publicEndpoint<{ order_id: Id }, HaggleOrder>("/ScheduleHaggle/orderDetail"),
  withUser,
);
