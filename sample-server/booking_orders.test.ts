/*
 * Runs bookings, cards, haggles and reviews through the request handlers, as the app would,
 * against a fresh school with sample bookings for each test. Orders are placed with send or book,
 * paid with pay when the money comes from outside, and then read back through other requests. The
 * clock is fake and stands still until a test moves it, which is how orders expire and class days
 * arrive. The helpers read the shared school variable when they are called, so it can be replaced
 * halfway through a test. After each test the ledger has to add up.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { PaymentTicket } from "../src/common/api/order";
import type {
  BookingConfirmation,
  BookingOrder,
  HaggleOrder,
  LessonOrder,
  ScheduleComment,
  UserCard,
} from "../src/common/api/schedule_types";
import { sessionRecord } from "./booking/records";
import { addSampleBookings } from "./booking/sample_bookings";
import { findCampus } from "./booking/school";
import { seatsLeft } from "./booking/seats";
import { packagesAt, sessionsOn, type Session } from "./booking/sessions";
import { startMethodOf } from "./booking/start_times";
import { dayAfter, dayText } from "./dates";
import { findOrRegister } from "./families/login";
import { handlers as reviewHandlers } from "./families/schedule_comment";
import { handlers as haggleHandlers } from "./families/schedule_haggle";
import { handlers as orderHandlers } from "./families/schedule_order";
import { handlers as shopHandlers } from "./families/order";
import { joinHandlers } from "./handlers";
import { checkLedger, ledger, settle, wallet } from "./payments";
import { createSchool, type SampleUser, type School } from "./school";

const handlers = joinHandlers([
  orderHandlers,
  haggleHandlers,
  reviewHandlers,
  shopHandlers,
]);
let school: School;
let sample: SampleUser;
let student: SampleUser;
let friend: SampleUser;

beforeEach(() => {
  // Only Date is replaced; timers and promises keep working as usual.
  vi.useFakeTimers({ toFake: ["Date"] });
  // The clock must be set before the school is made, because the timetable and the sample bookings
  // depend on the current day. Months count from 0, so this is 10 June, 09:30 local time.
  vi.setSystemTime(new Date(2026, 5, 10, 9, 30));
  school = createSchool();
  addSampleBookings(school);
  sample = school.users[0]!;
  student = findOrRegister(school, "13900000001");
  friend = findOrRegister(school, "13900000002");
});
// The ledger is checked while the clock is still fake, at the time where the test left it.
afterEach(() => {
  checkLedger(school);
  vi.useRealTimers();
});

/**
 * The reply type is only claimed by the caller, not checked. A path without a handler gives
 * undefined instead of an error, so a mistyped path shows up only in a later expectation.
 */
function send<Reply>(
  user: SampleUser,
  path: string,
  body: Record<string, unknown> = {},
): Reply {
  return handlers[path]?.({ school, user, body }) as Reply;
}
/**
 * Settles by the payment number alone; no user is signed in for this call.
 */
const pay = ({ payment }: PaymentTicket) =>
  settle({ school, user: undefined, body: { payment } });

/**
 * Days count from the fake today, so the same call gives other sessions once the clock has moved.
 */
const on = (days: number, kind: 0 | 1 = 0) =>
  sessionsOn(findCampus(1), kind, dayAfter(dayText(Date.now()), days));
const free = (session: Session) => seatsLeft({ school }, session);

/**
 * Books one seat without a card unless told otherwise; what is in more comes last and so replaces
 * the defaults.
 */
const book = (user: SampleUser, { id }: Session, more: object = {}) =>
  send<PaymentTicket>(user, "/ScheduleCourse/createOrder", {
    id,
    number: 1,
    card_id: 0,
    pay_type: "ali",
    ...more,
  });
const look = (user: SampleUser, order_id: number) =>
  send<LessonOrder>(user, "/ScheduleOrder/detail", { order_id });
/**
 * The merchant's side of an order, sent as the sample user no matter whose order it is.
 */
const merchant = (order_id: number, act: string) =>
  send(sample, "/sample/merchant", { order_id, act });

test("the last seats are sold once, and are free again when nobody pays for them", () => {
  // The 10:00 class on the second day of the offer has 8 seats, 6 of them booked by others, which
  // leaves the two needed here.
  const session = on(1).find((each) => free(each) === 2)!;
  const first = book(student, session, { number: 2 });
  // The class is full for both, but the student, who holds a booking, is told about that instead.
  expect(() => book(friend, session)).toThrow("约满");
  expect(() => book(student, session)).toThrow("已预约");
  // Exactly 15 minutes are enough to close the unpaid order and free its seats.
  vi.setSystemTime(Date.now() + 15 * 60_000);
  const second = book(friend, session);
  // The seats have gone to someone else by now, so paying the closed order must fail and leave it
  // closed.
  expect(() => pay(first)).toThrow();
  expect(look(student, first.order_id).status).toBe(4);
  pay(second);
  send(friend, "/ScheduleOrder/afterSale", {
    order_id: second.order_id,
    content: "有事",
  });
  // Asking for a refund doesn't free the seat yet; that takes the merchant's consent.
  expect(free(session)).toBe(1);
  merchant(second.order_id, "refund");
  expect(free(session)).toBe(2);
  expect(look(friend, second.order_id)).toMatchObject({
    status: 8,
    refund_money: session.trialPrice,
    refund: [{ reason: "有事", status: 1 }],
  });
  expect(ledger(school).phoneMoney).toBeGreaterThan(0);
});

test("a card loses its lessons with the booking and gets them back with its end", () => {
  const cards = () =>
    send<UserCard[]>(sample, "/ScheduleUserCard/list", { card_type: "2" });
  const session = on(6).find((each) => free(each) > 2)!;
  const { cards: usable } = send<BookingConfirmation>(
    sample,
    "/ScheduleCourse/sure",
    { id: session.id },
  );
  const card = usable.find(({ card_type }) => card_type === 2)!;
  // Reads the list anew on each call, so that before and after can be compared. The text starts
  // with the number, which is all that parseInt takes.
  const left = () => cards().find(({ id }) => id === card.id)?.unit_str;
  const before = left();
  const ticket = book(sample, session, { card_id: card.id, number: 2 });
  // A card pays at once, so there is nothing to settle.
  expect(ticket.pay_status).toBe("done");
  expect(parseInt(left()!)).toBe(parseInt(before!) - 2);
  // The card belongs to the sample user; for anybody else it doesn't exist.
  expect(() => book(student, session, { card_id: card.id })).toThrow("不存在");
  send(sample, "/ScheduleOrder/afterSale", { order_id: ticket.order_id });
  merchant(ticket.order_id, "refund");
  expect(left()).toBe(before);
});

test("money from the wallet goes back to it; a refusal keeps the booking", () => {
  const balance = wallet.balance({ school, user: sample });
  // The full price must be below the balance, or the wallet could not pay for the booking.
  const session = on(6).find((each) => free(each) > 2 && each.price < balance)!;
  const { order_id } = book(sample, session, { pay_type: "yue" });
  expect(wallet.balance({ school, user: sample })).toBeLessThan(balance);
  const ask = () => send(sample, "/ScheduleOrder/afterSale", { order_id });
  ask();
  // One request at a time: a second is refused until the first is withdrawn or answered.
  expect(ask).toThrow("不能取消");
  send(sample, "/ScheduleOrder/cancelAfter", { order_id });
  ask();
  merchant(order_id, "refuse");
  // After a refusal the booking stands as before, and a refund can be asked for again.
  expect(look(sample, order_id)).toMatchObject({ status: 1, btn_cancel: 1 });
  ask();
  merchant(order_id, "refund");
  expect(wallet.balance({ school, user: sample })).toBe(balance);
});

test("private lessons don't meet, whoever books them", () => {
  // Teachers with an even number let students choose any time between two bounds (1), those with
  // an odd one offer fixed starts (2).
  for (const method of [1, 2]) {
    // The first round moves the clock to its lesson's day, so the second one looks two days
    // further on.
    const session = on(2, 1).find(
      (each) => startMethodOf(each) === method && free(each) > 2,
    )!;
    const confirmation = () =>
      send<BookingConfirmation>(friend, "/ScheduleCourse/sure", {
        id: session.id,
      });
    const [start_time] = confirmation().select_start_time;
    expect(confirmation().time_method).toBe(method);
    expect(() => book(student, session)).toThrow("请选择上课时间");
    // The latest start is 19:00, so 23:00 is outside the bounds of one method and missing from the
    // list of the other.
    expect(() => book(student, session, { start_time: "23:00" })).toThrow(
      "不能预约",
    );
    const { order_id } = book(student, session, { start_time });
    expect(look(student, order_id).start_time).toBe(start_time);
    expect(() => book(friend, session, { start_time })).toThrow("不能预约");
    // With the day under way, earlier starts must disappear: between bounds, the first one is now
    // 15:15.
    vi.setSystemTime(Date.parse(`${session.date}T15:10`));
    const [next] = confirmation().select_start_time;
    expect(next! > "15:10").toBe(true);
    // A time that is over gets its own refusal, ahead of the check whether it is offered at all.
    expect(() => book(friend, session, { start_time: "15:00" })).toThrow(
      "已过",
    );
  }
});

test("a card for the morning pays for no lesson in the evening", () => {
  const buy = { order_type: 5, card_item_id: 2051, pay_type: "wx" };
  pay(send(student, "/ScheduleOrder/createCardOrder", buy));
  const session = on(2, 1).find(
    (each) => startMethodOf(each) === 1 && free(each) > 2,
  )!;
  const { cards } = send<BookingConfirmation>(student, "/ScheduleCourse/sure", {
    id: session.id,
  });
  // Gives a function rather than a booking, so that expect can catch the refusal; the last line
  // calls it itself.
  const at = (start_time: string) => () =>
    book(student, session, { start_time, card_id: cards[0]?.id });
  // 19:00 is still a start that the timetable allows, so it is the card that refuses.
  expect(at("19:00")).toThrow("不能支付");
  expect(at("10:00")().pay_status).toBe("done");
});

test("of several orders waiting, a sale hands over no more than it allows", () => {
  const order = () =>
    send<PaymentTicket>(student, "/ScheduleOrder/createCardOrder", {
      order_type: 3,
      activity_id: 302,
      card_item_id: 3021,
      pay_type: "wx",
    });
  // Both orders can be placed, because the limit counts paid purchases only.
  const [first, second] = [order(), order()];
  pay(second);
  // The limit is checked again on payment, before anything is handed over; without that, both
  // orders would go through.
  expect(() => pay(first)).toThrow("仅可购买1次");
  expect(order).toThrow("仅可购买1次");
  // Both cards come from the one paid order.
  expect(send(student, "/ScheduleUserCard/list")).toHaveLength(2);
});

test("signing in is offered from the day of the class on", () => {
  const session = on(1).find((each) => free(each))!;
  pay(book(student, session));
  const offer = () =>
    sessionRecord({ school, user: student, body: {} }, session);
  expect(offer()).toMatchObject({ can_buy: 0, btn_status: 0 });
  // Ten past midnight is enough: the day counts, not the hour of the class.
  vi.setSystemTime(Date.parse(`${session.date}T00:10`));
  expect(offer()).toMatchObject({ can_buy: 0, btn_status: 1 });
});

test("a package is attended lesson by lesson", () => {
  // The package at place 4 has 16 lessons, the first of them 2 + 4 = 6 days after the offer
  // starts.
  const session = packagesAt(findCampus(1))[4]!;
  const ticket = book(student, session, { is_hole: 1 });
  // The order number keeps out lessons of other orders, and a limit of 99 is well above the 16
  // expected. Without a status, lessons in any state are listed.
  const lessons = (status = -1) =>
    send<LessonOrder[]>(student, "/ScheduleOrder/list", {
      order_type: 2,
      order_no: look(student, ticket.order_id).order_no,
      status,
      limit: 99,
    });
  expect(lessons(1)).toEqual([]);
  pay(ticket);
  expect(lessons(1)).toHaveLength(session.series!.dates.length);
  const sign = (order_id: number) =>
    send(student, "/ScheduleOrder/courseSign", { order_id });
  const [first] = lessons();
  // Only the single lessons can be signed in for, not the order of the whole package.
  expect(() => sign(ticket.order_id)).toThrow("课包所含");
  expect(() => sign(first!.id)).toThrow("当天");
  // An offer stands for 12 days, so going to the first lesson doesn't replace the packages with
  // new ones.
  vi.setSystemTime(Date.parse(`${first!.date}T18:00`));
  // It is still the package that was offered.
  expect(packagesAt(findCampus(1))[4]).toEqual(session);
  sign(first!.id);
  expect(() => sign(first!.id)).toThrow("不能签到");
  expect(lessons(2).map(({ id }) => id)).toEqual([first!.id]);
  // One attended lesson is enough to rule out cancelling the package.
  expect(look(student, ticket.order_id).btn_cancel).toBe(0);
});

test("friends cut a price once each, never below the lowest, and it is paid as it stands", () => {
  const { order_id } = send<PaymentTicket>(
    student,
    "/ScheduleOrder/createCardOrder",
    { order_type: 4, activity_id: 403, card_item_id: 0, pay_type: "yue" },
  );
  const cut = (user: SampleUser) =>
    send<number>(user, "/ScheduleOrder/haggle", { order_id });
  const haggle = () =>
    send<HaggleOrder>(friend, "/ScheduleHaggle/orderDetail", { order_id });
  expect(() => cut(student)).toThrow("自己");
  const amount = cut(friend);
  expect(haggle()).toMatchObject({
    is_my: 0,
    is_haggle: 1,
    haggle_price: amount,
    pay_price: 840 - amount,
  });
  expect(() => cut(friend)).toThrow("已帮");
  // Starting at 10 keeps the phone numbers at eleven digits and apart from those of student and
  // friend. Each round needs a new user, since nobody may cut twice.
  for (let i = 10; haggle().haggle_rate < 100; i++) {
    cut(findOrRegister(school, `139000001${i}`));
  }
  // The last cut stops exactly at the lowest price, half of 840.
  expect(haggle()).toMatchObject({ pay_price: 420, diff_price: 0 });
  // The sample user hasn't cut yet, so this refusal comes from the price alone.
  expect(() => cut(sample)).toThrow("最低");
  const ticket = send<PaymentTicket>(student, "/ScheduleOrder/orderPay", {
    order_id,
    pay_type: "wx",
  });
  // Starting the payment hands nothing over; the card arrives once it is settled.
  expect(send(student, "/ScheduleUserCard/list")).toEqual([]);
  pay(ticket);
  expect(send(student, "/ScheduleUserCard/list")).toHaveLength(1);
  expect(ledger(school).sales.at(-1)?.price).toBe(420);
});

test("a review reaches the teacher, the course and the campus, once", () => {
  // A class later today can be signed in for right away, without moving the clock.
  const session = on(0).find((each) => each.start > "12:00" && free(each))!;
  const ticket = book(student, session);
  pay(ticket);
  const order_id = ticket.order_id;
  const write = () =>
    send(student, "/ScheduleComment/add", {
      order_id,
      content: ["老师好", "课程好", "校区好"].map((content, i) => ({
        type: i + 1,
        score: 4,
        content,
        image: [],
      })),
    });
  // A review needs an attended lesson, so paying alone isn't enough.
  expect(write).toThrow("不能评价");
  send(student, "/ScheduleOrder/courseSign", { order_id });
  write();
  expect(write).toThrow("不能评价");
  const { course, teacher, campus } = session;
  // The numbers differ between the two requests: when writing, 1 is the teacher and 2 the course;
  // when listing, 1 is the course and 2 the teacher.
  const newest = [course, teacher, campus].map(
    ({ id }, i) =>
      send<{ data: ScheduleComment[] }>(student, "/ScheduleComment/list", {
        type: i + 1,
        target_id: id,
      }).data[0]?.content,
  );
  expect(newest).toEqual(["课程好", "老师好", "校区好"]);
});

test("the sample student has orders in every state at any time, and one to sign in for today", () => {
  for (let day = 0; day < 7; day++) {
    // Goes through 00:40, 12:40 and 23:40 in turn, as the edges of a day are where sample bookings
    // could slip into another state.
    vi.setSystemTime(new Date(2026, 5, 10 + day, [0, 12, 23][day % 3], 40));
    // The samples are laid out around the current time, so each round needs a new school and its
    // own sample user.
    school = createSchool();
    addSampleBookings(school);
    sample = school.users[0]!;
    const list = (order_type: string) =>
      send<BookingOrder[]>(sample, "/ScheduleOrder/list", {
        order_type,
        limit: 99,
      });
    const states = (type: string) =>
      [...new Set(list(type).map(({ status }) => status))].sort();
    expect(states("0")).toEqual([0, 1, 2, 3, 4, 6, 8]);
    expect(states("2")).toEqual([1, 8]);
    expect(states("3,4")).toEqual([0, 1, 8]);
    expect(states("5")).toEqual([1, 8]);
    const { list: waiting } = send<{ list: LessonOrder[] }>(
      sample,
      "/ScheduleOrder/timetable",
      { status: 1 },
    );
    expect(waiting).toHaveLength(1);
    send(sample, "/ScheduleOrder/courseSign", { order_id: waiting[0]!.id });
    // The check after each test sees only the last school, so each one is checked here.
    checkLedger(school);
  }
});
