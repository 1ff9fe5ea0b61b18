/** What the sample student has booked and bought already, so that every kind of order can be looked at. */
import type { BookingOrderStatus } from "../../src/common/api/schedule_types";
import { dayAfter, dayLength, dayText } from "../dates";
import { cancel, findSale, refund, settle } from "../payments";
import { sampleStudent, type School, type UserCall } from "../school";
import { bookingsOf } from "./bookings";
import { addClassmates, haggleOf, payHaggle, startHaggle } from "./haggles";
import { answerRequest, book, findBooking, type Choice } from "./orders";
import { findCampus } from "./school";
import {
  openTimetable,
  packagesAt,
  sessionsOn,
  type Session,
} from "./sessions";
import { buyActivity, buyCard, heldCards, purchasesOf } from "./user_cards";

/**
 * In milliseconds, like the times kept on orders.
 */
const minute = 60_000;

/** Classes of the first campus: days from today, how far the booking has come, and how it was paid. */
const classes: [days: number, status: BookingOrderStatus, card?: true][] = [
  [-9, 8],
  [-8, 3],
  [-7, 4],
  [-5, 3, true],
  [-4, 3],
  [-3, 2],
  [0, 1],
  [0, 2],
  [1, 6],
  [1, 1, true],
  [3, 1],
  [4, 0],
];

export function addSampleBookings(school: School): void {
  openTimetable();
  const user = sampleStudent(school);
  // A school without the sample student gets no sample orders.
  if (!user) return;
  const call: UserCall = { school, user, body: { pay_type: "wx" } };
  // Settles a ticket by handing its payment text back as the body of the call, in place of the
  // body that chose how to pay.
  const pay = ({ payment }: { payment: string }) =>
    settle({ ...call, body: { payment } });

  // Cards are bought before the classes, because one of them pays for some of those classes below.
  for (const item of [2011, 2022, 2031]) pay(buyCard(call, item));
  pay(buyActivity(call, 301, 3011));
  // These are paid and then refunded, so the purchases also include refunded ones.
  const thoughtBetter = [buyCard(call, 2051), buyActivity(call, 302, 3021)];
  for (const ticket of thoughtBetter) {
    pay(ticket);
    refund(findSale(call, ticket.order_id));
  }
  // Long enough ago to have been used.
  for (const { times } of purchasesOf(school)) {
    // Moves the purchases made so far back by 20 days, with payment one minute after the order.
    // The haggles further down start later and keep today's times.
    times.made -= 20 * dayLength;
    if (times.paid) times.paid = times.made + minute;
  }
  // Must follow the purchases above. Were it not found, the classes meant for it would be paid in
  // money.
  const countCard = heldCards(call).find(({ item }) => item.id === 2011);

  const today = dayText(Date.now());
  const campus = findCampus(1);
  // Some days occur twice in the list of classes, and without this set both orders would land on
  // the same session.
  const taken = new Set<number>();
  /** The latest class of a day that is still free; on a day off, one of a day nearby. */
  const classOn = (days: number): Session | undefined =>
    (days ? [0, 1, -1, 2, -2] : [0])
      .flatMap((near) =>
        sessionsOn(campus, 0, dayAfter(today, days + near)).reverse(),
      )
      .find(
        (each) => !taken.has(each.id) && each.othersBooked < each.seats - 2,
      );

  // Brings one booking to the wanted status. It calls book without checkChoice, which would refuse
  // a class that has already taken place.
  function add(
    session: Session | undefined,
    status: BookingOrderStatus,
    choice: Partial<Choice> = {},
  ): void {
    // A day may have no suitable session; that sample is then left out.
    if (!session) return;
    taken.add(session.id);
    const ticket = book(call, session, { seats: 1, ...choice });
    const booking = findBooking(call, ticket.order_id);
    const { sale, times } = booking;
    // Status 4 cancels the unpaid sale and status 0 leaves it open. Otherwise the ticket is paid,
    // unless it has no payment, when there is nothing to settle.
    if (status === 4) cancel(sale);
    else if (status !== 0 && ticket.payment) pay(ticket);
    // Flags are set straight away, without signIn and review. Status 3 needs both, as a finished
    // class has been signed and reviewed.
    booking.isSigned = status === 2 || status === 3;
    booking.isReviewed = status === 3;
    if (status === 6 || status === 8) {
      const reason = "临时有事，不能上课";
      // Pushed by hand because askRefund goes by mayCancel, which turns down past classes. The
      // refund itself still runs through answerRequest, so sale and request change together.
      booking.requests.push({ reason, at: Date.now(), state: "open" });
      if (status === 8) answerRequest(booking, "refund");
    }
    // What has taken place was booked two days ahead.
    if (session.date && session.date < today) {
      // A class on the 10th is booked on the 8th at 10:00 and paid at 10:01. A request follows at
      // 11:00, with its answer at 12:30.
      times.made = Date.parse(`${session.date}T10:00`) - 48 * 60 * minute;
      if (times.paid) times.paid = times.made + minute;
      for (const request of booking.requests) {
        request.at = times.made + 60 * minute;
        // Only an answered request has this time; one still open must stay without it.
        request.answeredAt &&= request.at + 90 * minute;
      }
    }
  }

  for (const [days, status, byCard] of classes) {
    // Without the card mark the third argument is undefined, so add falls back to its empty choice
    // and the class is paid in money.
    add(classOn(days), status, byCard && { card: countCard });
  }
  const lessons = (days: number) =>
    sessionsOn(campus, 1, dayAfter(today, days));
  // A private lesson has no hour until one is chosen, so the choice names it. If the day has no
  // lesson, add receives undefined and skips it.
  add(lessons(-2)[0], 2, { startTime: "10:00" });
  add(lessons(2)[0], 1, { startTime: "19:00", notes: "想重点练习板书" });
  // The first package is passed over and stays free for booking by hand. One of the others is left
  // waiting for its lessons, the other refunded.
  const [, first, second] = packagesAt(campus);
  add(first, 1);
  add(second, 8);

  // Runs after the last add, so the lessons of the packages are marked along with the orders.
  for (const booking of bookingsOf(school)) booking.isSample = true;

  startHaggle(call, 401);
  const running = haggleOf(call, 401);
  // This haggle stays running with 12 classmates; the one below gets 15 and is paid, so both
  // stages can be seen.
  if (running) addClassmates(running, 12);
  startHaggle(call, 402);
  const finished = haggleOf(call, 402);
  if (finished) {
    addClassmates(finished, 15);
    pay(payHaggle(call, finished));
  }
}
