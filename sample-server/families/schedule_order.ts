/** Booking at the campuses, and what students have booked and bought there. */
import type { LessonOrder } from "../../src/common/api/schedule_types";
import { findCardItem } from "../booking/cards";
import {
  help,
  payHaggle,
  startHaggle,
  statusOfPurchase,
} from "../booking/haggles";
import { bookingsOf, type Booking } from "../booking/bookings";
import {
  askRefund,
  book,
  checkChoice,
  findBooking,
  mostSeats,
  quoteFor,
  signIn,
  statusOf,
  withdrawRequest,
} from "../booking/orders";
import {
  bookingRecord,
  heldCardRecord,
  orderNumber,
  purchaseRecord,
} from "../booking/order_records";
import { roomRecord, sessionRecord } from "../booking/records";
import { classRule } from "../booking/school";
import { seatsLeft } from "../booking/seats";
import { sessionOf, type Session } from "../booking/sessions";
import { startMethodOf, startsOf } from "../booking/start_times";
import {
  buyActivity,
  buyCard,
  cardPays,
  heldCards,
  purchasesOf,
  type Purchase,
} from "../booking/user_cards";
import { calendarDay, calendarDays, dayText } from "../dates";
import { defineHandlers } from "../handlers";
import { cancel, payAgain } from "../payments";
import {
  numberOf,
  pageOf,
  Refusal,
  requiredCount,
  requiredNumber,
  requiredText,
  signedIn,
  textOf,
  type Call,
  type UserCall,
} from "../school";

/**
 * Sent as HTML in the setting of the "sure" answer.
 */
const agreement =
  "<p>预约成功后，请按时到校区上课。</p><p>开课前2小时可以取消预约，费用原路退回；会员卡支付的，次数或余额退回卡内。</p>";

/**
 * Takes the session from id, whereas orderId below reads order_id: the first names something to
 * book, the second something already ordered.
 */
const chosenSession = (body: { id?: unknown }): Session =>
  sessionOf(requiredNumber(body, "id"));

const orderId = (body: { order_id?: unknown }) =>
  requiredNumber(body, "order_id");

/** Bookings and purchases of cards are numbered together. */
const findAny = (call: UserCall, id: number): Booking | Purchase =>
  purchasesOf(call.school).find(
    (each) => each.id === id && each.user.id === call.user.id,
  ) ?? findBooking(call, id);

/**
 * For a guest user?.id is undefined, which equals no student's id, so the list is empty. The
 * filter makes a new array, which callers may reverse without disturbing the stored bookings.
 */
const mine = ({ school, user }: Pick<Call, "school" | "user">): Booking[] =>
  bookingsOf(school).filter((each) => each.user.id === user?.id);

/** Lessons that the student goes to: packages are attended lesson by lesson. */
const lessonsToAttend = (call: Pick<Call, "school" | "user">) =>
  mine(call).filter(
    (each) => !each.session.series && ![0, 4].includes(statusOf(each)),
  );

/**
 * -1 stands for any status, because 0 is a status of its own.
 */
const isWanted = (status: number, wanted: number) =>
  wanted === -1 || status === wanted;

/**
 * A booking goes from "sure", which prices one seat and offers cards, through clcPrice for another
 * number of seats, to createOrder, which checks the choice again from the request alone. orderPay
 * then takes the id of an order that exists. Nothing is carried over between these requests except
 * what the booking modules store.
 */
export const handlers = defineHandlers({
  "/ScheduleCourse/sure": signedIn((call) => {
    const session = chosenSession(call.body);
    const { school } = call;
    // The price of one seat. It also decides which of the held cards are offered, so it must be
    // known before they are filtered.
    const quote = quoteFor(call, session, 1);
    // The session's own record comes first, so the fields below win where names coincide. A
    // student can take no more than the smaller of two limits: with mostSeats at 4 and 2 seats
    // left, single_seat is 2.
    return {
      ...sessionRecord(call, session),
      class_time_date: session.series?.dates[0] ?? session.date,
      room: roomRecord(call, session),
      single_seat: Math.min(mostSeats(session), seatsLeft(call, session)),
      time_method: startMethodOf(session),
      select_start_time: startsOf(school, session),
      cards: heldCards(call)
        .filter((card) => cardPays(card, session, quote))
        .map(heldCardRecord),
      pay_money: quote,
      setting: { order_class_rule: classRule, buy_agreement: agreement },
    };
  }),
  "/ScheduleCourse/clcPrice": signedIn((call) =>
    quoteFor(
      call,
      chosenSession(call.body),
      requiredCount(call.body, "number"),
    ),
  ),
  "/ScheduleCourse/createOrder": signedIn((call) => {
    const { body } = call;
    const session = chosenSession(body);
    const cardId = numberOf(body, "card_id");
    // Searched only among the student's own cards. A number that is not found there is refused,
    // since going on without a card would turn the booking into one paid with money.
    const card = heldCards(call).find(({ id }) => id === cardId);
    if (cardId && !card) throw new Refusal("会员卡不存在");
    // The start time is read only for sessions of kind 1; for others it is left empty, whatever
    // the request says. Notes are cut to 100 characters, not refused.
    const choice = {
      seats: requiredCount(body, "number"),
      startTime: session.kind === 1 ? textOf(body, "start_time") : "",
      notes: textOf(body, "buyer_notes").slice(0, 100),
      card,
    };
    // The result is not used, so this check can stop the booking only by throwing. It has to stand
    // before book.
    checkChoice(call, session, choice);
    return book(call, session, choice);
  }),
  "/ScheduleCard/sure": signedIn(({ body }) => {
    // No discount applies here, so the original and the payable amount are the same sale price.
    const price = findCardItem(requiredNumber(body, "card_item_id")).sale_price;
    return { originAmount: price, discountAmount: 0, payAmount: price };
  }),
  "/ScheduleOrder/createCardOrder": signedIn((call) => {
    const { body } = call;
    const type = requiredNumber(body, "order_type");
    const activityId = numberOf(body, "activity_id");
    // Starting a haggle needs no card item, so this branch must come before card_item_id is
    // demanded. The activity is read leniently above because type 5 does without it.
    if (type === 4) return startHaggle(call, activityId);
    const itemId = requiredNumber(body, "card_item_id");
    if (type === 3) return buyActivity(call, activityId, itemId);
    if (type === 5) return buyCard(call, itemId);
    throw new Refusal("参数错误 order_type");
  }),
  "/ScheduleOrder/orderPay": signedIn((call) => {
    // Purchases carry a type and bookings do not, and that is how the two are told apart here and
    // in detail. A type field added to Booking would break both places.
    const order = findAny(call, orderId(call.body));
    return "type" in order && order.type === 4
      ? payHaggle(call, order)
      : payAgain(call, order.sale);
  }),
  "/ScheduleOrder/list": signedIn((call) => {
    const { school, user, body } = call;
    // The types arrive as one text: "0,1" becomes [0, 1].
    const types = requiredText(body, "order_type").split(",").map(Number);
    // An absent status must become -1 and not 0, since "0" asks for the orders whose status is 0.
    const status = textOf(body, "status") ? numberOf(body, "status") : -1;
    // One type above 2 turns the whole request to purchases, and bookings are then left out.
    if (types.some((type) => type > 2)) {
      const found = purchasesOf(school).filter(
        (each) =>
          each.user.id === user.id &&
          types.includes(each.type) &&
          isWanted(statusOfPurchase(each), status),
      );
      // The filter has made a new array, so reversing it leaves the stored order alone. It is
      // reversed before the page is cut, so the first page holds the latest purchases.
      return pageOf(found.reverse(), body).map(purchaseRecord);
    }
    const packageNumber = textOf(body, "order_no");
    // Without order_no, lessons that belong to a package are hidden and the package stands for
    // them. With it, only the lessons of that package are listed, and the requested types no
    // longer filter.
    const found = mine(call).filter(
      (each) =>
        isWanted(statusOf(each), status) &&
        (packageNumber
          ? each.whole && orderNumber(each.whole.id) === packageNumber
          : !each.whole && types.includes(each.session.kind)),
    );
    // The latest first, but a package's lessons in their order.
    if (!packageNumber) found.reverse();
    return pageOf(found, body).map((each) => {
      const order = bookingRecord(call, each);
      if (!packageNumber) return order;
      // They are asked for by the type of their package, and bear it.
      const classtime = { ...order.classtime, class_type: 2 as const };
      return { ...order, order_type: 2 as const, classtime };
    });
  }),
  "/ScheduleOrder/detail": signedIn((call) => {
    const order = findAny(call, orderId(call.body));
    return "type" in order ? purchaseRecord(order) : bookingRecord(call, order);
  }),
  "/ScheduleOrder/cancleOrder": signedIn((call) =>
    cancel(findAny(call, orderId(call.body)).sale),
  ),
  "/ScheduleOrder/refundReasons": () => [
    "临时有事，不能上课",
    "约错了时间或校区",
    "身体不舒服",
    "想换其他课程",
    "其他原因",
  ],
  "/ScheduleOrder/afterSale": signedIn((call) =>
    askRefund(
      findBooking(call, orderId(call.body)),
      textOf(call.body, "content"),
    ),
  ),
  "/ScheduleOrder/cancelAfter": signedIn((call) =>
    withdrawRequest(findBooking(call, orderId(call.body))),
  ),
  "/ScheduleOrder/courseSign": signedIn((call) =>
    signIn(findBooking(call, orderId(call.body))),
  ),
  "/ScheduleOrder/timetable": signedIn((call) => {
    const { body } = call;
    // Kept apart from day, because the filter below treats a day that was asked for differently
    // from today by default.
    const asked = textOf(body, "date");
    const day = asked || dayText(Date.now());
    // A status of 0 means any here. Nothing is lost by that, as lessonsToAttend has already
    // dropped the bookings with status 0.
    const status = numberOf(body, "status") || -1;
    // Start times are compared as text, which follows the clock only while hours have two digits:
    // "09:30" sorts before "10:00", but "9:30" would not.
    const found = lessonsToAttend(call)
      .filter(
        (each) =>
          each.session.date === day &&
          isWanted(statusOf(each), status) &&
          // A day of the timetable also tells what was given back; there is nothing left to do about that today.
          (asked || statusOf(each) !== 8),
      )
      .sort((a, b) => a.startTime.localeCompare(b.startTime));
    // The records are built for the whole day; the list is cut into pages only if the request
    // names a page.
    const list: LessonOrder[] = found.map((each) => bookingRecord(call, each));
    return { list: textOf(body, "page") ? pageOf(list, body) : list };
  }),
  "/ScheduleOrder/getMonthCalendar": (call) => {
    const { body } = call;
    const from = textOf(body, "date") || dayText(Date.now());
    const days = calendarDays(from, numberOf(body, "day_number"));
    // A set of day texts, so each calendar day needs one lookup. It works because days and session
    // dates are written alike. Guests may ask too: they have no bookings, so no day is marked.
    const booked = new Set(
      lessonsToAttend(call)
        .filter((each) => statusOf(each) !== 8)
        .map(({ session }) => session.date),
    );
    return days.map((day) => ({
      ...calendarDay(day),
      is_course: booked.has(day) ? 1 : 0,
    }));
  },
  "/ScheduleOrder/haggle": signedIn((call) => help(call, orderId(call.body))),
  "/ScheduleUserCard/list": signedIn((call) => {
    // 0 or no card_type means all cards, written as the -1 that isWanted understands.
    const type = numberOf(call.body, "card_type") || -1;
    const cards = heldCards(call).filter(({ item }) =>
      isWanted(item.card_type, type),
    );
    return pageOf(cards, call.body).map(heldCardRecord);
  }),
});
