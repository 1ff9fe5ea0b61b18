/*
 * Reads service notices, a page at a time or one by `id`, both through `endpoint`.
 */
import { endpoint, type Id, type PageQuery } from "./endpoint";
import type { ServiceNotice } from "./know_store_message";

export const scheduleMessageDetail = endpoint<{ id: Id }, ServiceNotice>(
  "/ScheduleMessage/detail",
);
export const scheduleMessageList = endpoint<PageQuery, ServiceNotice[]>(
  "/ScheduleMessage/list",
);
