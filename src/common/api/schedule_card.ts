/*
 * Fetches cards and prices them: a card's `id` leads to its detail, and the `id` of one of its
 * `card_items` is what gets quoted.
 */
import { endpoint, publicEndpoint, type Id, type PageQuery } from "./endpoint";
import type {
  CardPriceQuote,
  ScheduleCardDetail,
  ScheduleCardOffer,
} from "./schedule_types";

export const scheduleCardList = publicEndpoint<
  PageQuery & { shop_id?: Id; key_word?: string },
  ScheduleCardOffer[]
>("/ScheduleCard/list");
export const scheduleCardDetail = publicEndpoint<
  { id: Id },
  ScheduleCardDetail
>("/ScheduleCard/detail");
export const scheduleCardSure = endpoint<
  { card_item_id: number },
  CardPriceQuote
>("/ScheduleCard/sure");
