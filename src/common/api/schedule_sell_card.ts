/*
 * Reads card sales; list and detail share `CardActivity`, so a row is typed with its `card_items`
 * too.
 */
import { publicEndpoint, type Id, type PageQuery } from "./endpoint";
import type { CardActivity } from "./schedule_types";

export const scheduleSellCardList = publicEndpoint<
  PageQuery & { key_word?: string },
  CardActivity[]
>("/ScheduleSellCard/list");
export const scheduleSellCardDetail = publicEndpoint<{ id: Id }, CardActivity>(
  "/ScheduleSellCard/detail",
);
