/** Orders of the campuses as the app reads them. */
import type {
  BookingOrderStatus,
  BookingRefund,
  CardOrder,
  LessonOrder,
  ScheduleClassType,
  UserCard,
} from "../../src/common/api/schedule_types";
import { timeText } from "../dates";
import type { Call } from "../school";
import { statusOfPurchase, priceOfHaggle } from "./haggles";
import type { Booking } from "./bookings";
import { mayCancel, statusOf } from "./orders";
import { roomRecord, sessionRecord } from "./records";
import { classRule } from "./school";
import {
  lastDayOf,
  leftText,
  type HeldCard,
  type Purchase,
} from "./user_cards";

/**
 * A lesson inside a package has kind 0, so bookingRecord looks up 2 for it and the app shows 课包
 * instead of 班课.
 */
const typeNames: Record<ScheduleClassType, string> = {
  0: "班课",
  1: "私教",
  2: "课包",
};

/**
 * The record has to cover the whole status type, so a new status won't compile without a name
 * here. Status 1 is reworded by its readers: 待上课 for a package, 已完成 for a bought card or activity.
 */
const statusNames: Record<BookingOrderStatus, string> = {
  0: "待付款",
  1: "待签到",
  2: "待评价",
  3: "已完成",
  4: "已取消",
  6: "售后处理中",
  7: "已付款",
  8: "已退款",
};

/**
 * Undefined and 0 both become an empty string, so an order not yet paid has an empty payment time.
 */
const timeOrNone = (at: number | undefined) => (at ? timeText(at) : "");

/**
 * Requests are stored in the order they were made, so ids are numbered before the list is reversed
 * and stay the same when another request follows. Booking 12 with two requests gives ids 120 and
 * 121, numbered SH121 and SH122, and 121 comes first. A lesson of a package has its own empty
 * list, so its refunds show only on the package's order.
 */
const refundsOf = ({ id, sale, requests, card }: Booking): BookingRefund[] =>
  requests
    .map((each, i): BookingRefund => ({
      id: id * 10 + i,
      reason: each.reason,
      money: sale.price,
      create_time: timeText(each.at),
      refund_order_no: `SH${id}${i + 1}`,
      status: { open: 0, refused: 2, granted: 1, withdrawn: 3 }[each.state],
      remark: {
        open: "",
        refused: "已为您备好教材，暂不能取消",
        granted: card
          ? `已同意，已退回会员卡「${card.item.name}」`
          : "已同意，费用原路退回",
        withdrawn: "您已撤销申请",
      }[each.state],
      refund_time: each.state === "granted" ? timeOrNone(each.answeredAt) : "",
      refuse_time: each.state === "refused" ? timeOrNone(each.answeredAt) : "",
    }))
    .reverse();

export const orderNumber = (id: number) => `YK${id}`;

/**
 * The status comes from statusOf at the time of reading, so the record follows payment, sign-in
 * and refund requests without being updated.
 */
export function bookingRecord(call: Call, booking: Booking): LessonOrder {
  const { id, session, sale, card, times, whole } = booking;
  const status = statusOf(booking);
  return {
    id,
    order_no: orderNumber(id),
    order_type: session.kind,
    status,
    status_str: session.series && status === 1 ? "待上课" : statusNames[status],
    // A package was paid as a whole.
    pay_price: whole || sale.state === "closed" ? 0 : sale.price,
    create_time: timeText(times.made),
    pay_time: timeOrNone(times.paid),
    refund: refundsOf(booking),
    classtime: {
      ...sessionRecord(call, session),
      type_name: typeNames[whole ? 2 : session.kind],
    },
    date: session.date,
    start_time: booking.startTime,
    end_time: booking.endTime,
    room: roomRecord(call, session),
    schedule_number: booking.seats,
    refund_money: whole ? 0 : sale.refunded,
    pay_card_name: card?.item.name ?? "",
    buyer_notes: booking.notes,
    btn_cancel: mayCancel(booking) ? 1 : 0,
    order_class_rule: classRule,
  };
}

/**
 * Type 4 takes its price from the haggle, the other types from the sale. The refund list stays
 * empty because a purchase carries no requests, while refund_money still shows what was returned.
 */
export function purchaseRecord(purchase: Purchase): CardOrder {
  const { id, type, sale, times, listPrice, cards, activity } = purchase;
  const status = statusOfPurchase(purchase);
  return {
    id,
    order_no: orderNumber(id),
    order_type: type,
    status,
    status_str: status === 1 ? "已完成" : statusNames[status],
    pay_price: type === 4 ? priceOfHaggle(purchase) : sale.price,
    order_price: listPrice,
    create_time: timeText(times.made),
    pay_time: timeOrNone(times.paid),
    refund: [],
    refund_money: sale.refunded,
    order_class_rule: classRule,
    cards: cards.map(({ item }) => item),
    activity,
  };
}

export function heldCardRecord(card: HeldCard): UserCard {
  // The catalogue item is spread first so that the fields after it win, above all the id, which
  // must be the held card's and not the item's. A purchase of several cards has one sale price for
  // them together, so a single card then shows its item's own price.
  const { id, item, purchase } = card;
  return {
    ...item,
    card: { cover: item.card?.cover ?? "" },
    id,
    unit_str: leftText(card),
    end_time: lastDayOf(card),
    item_name: item.name,
    price: purchase.cards.length > 1 ? item.sale_price : purchase.sale.price,
  };
}
