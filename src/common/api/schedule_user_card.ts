import { endpoint, type PageQuery } from "./endpoint";
import type { UserCard } from "./schedule_types";

/** `card_type` -1 is every one. */
export const scheduleUserCardList = endpoint<
  PageQuery & { card_type: string },
  UserCard[]
>("/ScheduleUserCard/list");
