/** Cards that students have bought, alone or in a sale or a haggle, and what they have left. */
import type { PaymentTicket } from "../../src/common/api/order";
import type {
  BookingPriceQuote,
  ScheduleCardItem,
  ScheduleCardType,
} from "../../src/common/api/schedule_types";
import { dayAfter, dayText } from "../dates";
import { sumOf, yuanText } from "../money";
import { findSale, salesOf, sell, type Owner, type Sale } from "../payments";
import { findCardItem, findSaleOfCards } from "./cards";
import { Refusal, schoolState, type School, type UserCall } from "../school";
import { foundIn } from "./school";
import { bookingsOf, isLive, spentFrom } from "./bookings";
import type { Session } from "./sessions";

export interface HeldCard extends Owner {
  id: number;
  item: ScheduleCardItem;
  purchase: Purchase;
}

export interface Purchase extends Owner {
  id: number;
  /** 3 a sale of cards, 4 a haggle, 5 a card. */
  type: 3 | 4 | 5;
  sale: Sale;
  times: { made: number; paid?: number };
  /** Before any reduction. */
  listPrice: number;
  cards: HeldCard[];
  activity?: { id: number; name: string; poster_img: string };
}

const purchases = schoolState((): Purchase[] => []);

export function purchasesOf(school: School): Purchase[] {
  salesOf(school);
  return purchases(school);
}

interface PurchaseTerms extends Pick<
  Purchase,
  "type" | "listPrice" | "activity"
> {
  title: string;
  price: number;
  items: ScheduleCardItem[];
  /** Seconds until an unpaid order closes; a haggle stays open. */
  closesAfter?: number;
  /** Refuses what may not be had again, also when it is paid: several orders may be waiting. */
  check?: () => void;
}

export function buyCards(
  call: UserCall,
  { title, price, items, closesAfter, check, ...terms }: PurchaseTerms,
): PaymentTicket {
  const { school, user } = call;
  check?.();
  const times: Purchase["times"] = { made: Date.now() };
  const ticket = sell(call, {
    title,
    price,
    closesAfter,
    deliver: () => {
      check?.();
      times.paid = Date.now();
    },
  });
  const id = ticket.order_id;
  const purchase: Purchase = {
    ...terms,
    school,
    user,
    id,
    sale: findSale(call, id),
    times,
    cards: [],
  };
  purchase.cards = items.map((item, i) => ({
    school,
    user,
    id: id * 10 + i,
    item,
    purchase,
  }));
  purchases(school).push(purchase);
  return ticket;
}

export const secondsToPay = 15 * 60;

export function buyCard(call: UserCall, itemId: number): PaymentTicket {
  const item = findCardItem(itemId);
  return buyCards(call, {
    type: 5,
    title: item.name,
    price: item.sale_price,
    listPrice: item.sale_price,
    items: [item],
    closesAfter: secondsToPay,
  });
}

/** A group of cards of a sale, so many times at most. */
export function buyActivity(
  call: UserCall,
  activityId: number,
  groupId: number,
): PaymentTicket {
  const { id, name, poster_img, limit_number, card_items } =
    findSaleOfCards(activityId);
  const group = foundIn(card_items, groupId, "卡组");
  return buyCards(call, {
    type: 3,
    title: name,
    price: group.price,
    listPrice: group.original_price,
    items: group.item_info,
    closesAfter: secondsToPay,
    activity: { id, name, poster_img },
    check: () => {
      const bought = purchasesOf(call.school).filter(
        (each) =>
          each.user.id === call.user.id &&
          each.activity?.id === id &&
          each.sale.state === "paid",
      );
      if (limit_number && bought.length >= limit_number) {
        throw new Refusal(`每个账户仅可购买${limit_number}次`);
      }
    },
  });
}

/** The latest first. */
export const heldCards = ({ school, user }: Owner): HeldCard[] =>
  purchasesOf(school)
    .filter((each) => each.user.id === user.id && each.sale.state === "paid")
    .flatMap(({ cards }) => cards)
    .reverse();

/* ---------- what is left of a card ---------- */

/** The days, lessons or money that an item promises in words. */
const amountOf = ({ unit_str }: ScheduleCardItem) => parseFloat(unit_str);

/** The last day. Some cards run from their first use on. */
export function lastDayOf(card: HeldCard): string {
  const { item, purchase, school } = card;
  const firstUse = bookingsOf(school).find(
    (each) => each.card === card && isLive(each),
  );
  const start =
    item.activate_method === 1
      ? (firstUse?.times.made ?? Date.now())
      : (purchase.times.paid ?? Date.now());
  return dayAfter(dayText(start), item.card_type === 1 ? amountOf(item) : 365);
}

const leftOf = (card: HeldCard) =>
  sumOf([amountOf(card.item), -spentFrom(card)]);

const whatIsLeft: Record<ScheduleCardType, (card: HeldCard) => string> = {
  1: lastDayOf,
  2: (card) => `${leftOf(card)}次`,
  3: (card) => yuanText(leftOf(card)),
};

export const leftText = (card: HeldCard): string =>
  whatIsLeft[card.item.card_type](card);

const isListed = (list: string[], name: string) =>
  !list.length || list.includes(name);

/** What a booking takes from a card; one for a term isn't used up. */
export const costOn = (
  { item }: HeldCard,
  { cardCount, cardPrice }: BookingPriceQuote,
): number => ({ 1: 0, 2: cardCount, 3: cardPrice })[item.card_type];

/** Whether a card may and can pay. */
export function cardPays(
  card: HeldCard,
  session: Session,
  quote: BookingPriceQuote,
): boolean {
  const { card_type, card: limits } = card.item;
  if (!limits) return false;
  const { campus, course, teacher, start, series } = session;
  const day = series?.dates[0] ?? session.date;
  const weekday = "日一二三四五六"[new Date(`${day}T12:00:00`).getDay()] ?? "";
  if (
    day > lastDayOf(card) ||
    !isListed(limits.shops, campus.name) ||
    !isListed(limits.limit_course_names, course.name) ||
    !isListed(limits.teacher_name, teacher.nickname) ||
    (limits.limit_weeks && !limits.limit_weeks.includes(weekday))
  ) {
    return false;
  }
  const hours = limits.limit_times.map((each) => each.split("-"));
  if (
    hours.length &&
    !hours.some(([from = "", to = ""]) => start >= from && start <= to)
  ) {
    return false;
  }
  return card_type === 1
    ? quote.cardCount === 1
    : leftOf(card) >= costOn(card, quote);
}
