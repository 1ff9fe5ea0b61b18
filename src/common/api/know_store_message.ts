import { endpoint, type Id, type PageQuery } from "./endpoint";

/** A notice of the school, or of one of its campuses. */
export interface ServiceNotice {
  id: number;
  title: string;
  content: string;
  /** Lists show the first, the notice's own page the second. */
  show_time: string;
  create_time: string;
  /** 0 unread. */
  read_status: number;
  /** 1: short enough for a sheet over the list. */
  open_show: number;
}

export const knowStoreMessageDetail = endpoint<{ id: Id }, ServiceNotice>(
  "/KnowStoreMessage/detail",
);
export const knowStoreMessageList = endpoint<PageQuery, ServiceNotice[]>(
  "/KnowStoreMessage/list",
);
