/** What a booking costs, how it is made, and what becomes of it. */
import type { PaymentTicket } from "../../src/common/api/order";
import type {
  BookingOrderStatus,
  BookingPriceQuote,
} from "../../src/common/api/schedule_types";
import { endOfLesson } from "../../src/common/schedule/lesson_hours";
import { dayText } from "../dates";
import { toCents } from "../money";
import { findSale, refund, sell, type Owner } from "../payments";
import { Refusal, type UserCall } from "../school";
import { bookingsOf, isLive, type Booking } from "./bookings";
import { bookingOf, seatsLeft } from "./seats";
import { hasStarted, type Session } from "./sessions";
import { checkStart, isAhead } from "./start_times";
import { cardPays, costOn, secondsToPay, type HeldCard } from "./user_cards";

/* ---------- what a booking is worth ---------- */

const lessonCount = ({ series }: Session) => series?.dates.length ?? 1;

/**
 * Works out the money and the card cost of a booking side by side. A card pays by the full price
 * or by lessons: a package of 8 dates for 2 seats counts 16. The trial discount is for money only.
 */
export function quoteFor(
  owner: Owner,
  session: Session,
  seats: number,
): BookingPriceQuote {
  const { price, trialPrice } = session;
  const originAmount = toCents(price * seats);
  // A first booking means that this student has no other live booking for a different session.
  // Someone else's bookings and those no longer live don't count.
  const isFirst = !bookingsOf(owner.school).some(
    (each) =>
      each.user.id === owner.user.id &&
      isLive(each) &&
      // While it is being paid, its own price stays.
      each.session.id !== session.id,
  );
  // The trial price applies to one seat, however many are booked. At 99 with a trial price of 19,
  // two seats cost 198 less 80, so 118.
  const discountAmount = isFirst ? toCents(price - trialPrice) : 0;
  return {
    originAmount,
    discountAmount,
    payAmount: toCents(originAmount - discountAmount),
    cardCount: lessonCount(session) * seats,
    cardPrice: originAmount,
  };
}

/* ---------- booking ---------- */

/** Seats of one booking at most; 0 for all that are free. */
export const mostSeats = ({ kind, seats }: Session): number =>
  kind === 1 ? 1 : seats > 12 ? 0 : 3;

/**
 * What the student picks for one booking. Without a startTime the session's own hours hold, and
 * without a card the order is paid in money.
 */
export interface Choice {
  seats: number;
  startTime?: string;
  notes?: string;
  card?: HeldCard;
}

/** Refuses what can't be booked; what remains is for `book`. */
export function checkChoice(
  owner: Owner,
  session: Session,
  { seats, startTime = "", card }: Choice,
): void {
  const { school } = owner;
  // An existing booking is reported before the seats are looked at, so the student is sent to the
  // order instead of being told that the class is full.
  if (bookingOf(owner, session.id)) {
    throw new Refusal("您已预约该课程，请在订单中查看");
  }
  // The hour of a private lesson is the student's choice, so checkStart judges that hour; other
  // kinds have a fixed start, and hasStarted is enough.
  if (session.kind === 1) {
    if (seats !== 1) throw new Refusal("私教课每次仅可预约1人");
    checkStart(school, session, startTime);
  } else if (hasStarted(session)) {
    throw new Refusal("课程已开始，不能预约");
  }
  const left = seatsLeft(owner, session);
  // With 2 seats left, asking for 3 is refused with the number that remains; with none left the
  // text says it is full.
  if (left < seats) {
    throw new Refusal(left > 0 ? `仅剩${left}个席位` : "席位已被约满");
  }
  const most = mostSeats(session);
  // A limit of 0 is falsy and skips this test. A class of 12 seats takes at most 3 a booking, one
  // of 13 or more has no limit but the free seats.
  if (most && seats > most) throw new Refusal(`每次最多预约${most}人`);
  // Some cards are for certain hours.
  const chosen = { ...session, start: startTime || session.start };
  // The card is tested against the session with the chosen hour put in, since the session's own
  // start may differ for a private lesson.
  if (card && !cardPays(card, chosen, quoteFor(owner, session, seats))) {
    throw new Refusal("该会员卡不能支付此课程");
  }
}

/** Each lesson of a package is attended, and reviewed, like any other. */
const lessonsOf = ({ series, ...session }: Session): Session[] =>
  (series?.dates ?? []).map((date, i) => ({
    ...session,
    kind: 0,
    id: session.id + i + 1,
    date,
  }));

/** Makes the order of a session that is free, and for a package those of its lessons. */
export function book(
  call: UserCall,
  session: Session,
  choice: Choice,
): PaymentTicket {
  // Nothing is checked here, so callers serving a student run checkChoice first.
  const { school, user } = call;
  const { seats, notes = "", card } = choice;
  // Quoted before the new bookings are stored. The lessons of a package have session ids of their
  // own, and quoteFor could take them for earlier bookings and drop the trial discount.
  const quote = quoteFor(call, session, seats);
  // One object shared by the closure below, the booking and its lessons, so a payment time written
  // once appears on them together. It must be changed in place, not replaced.
  const times: Booking["times"] = { made: Date.now() };
  const ticket = sell(call, {
    title: `约课：${session.series?.name ?? session.course.name}`,
    price: card ? 0 : quote.payAmount,
    closesAfter: secondsToPay,
    deliver: () => (times.paid = Date.now()),
  });
  // A chosen start also moves the end, which is then worked out from the duration; otherwise both
  // hours are the session's.
  const startTime = choice.startTime || session.start;
  const whole: Booking = {
    school,
    user,
    id: ticket.order_id,
    session,
    seats,
    startTime,
    endTime: choice.startTime
      ? endOfLesson(startTime, session.duration)
      : session.end,
    notes,
    sale: findSale(call, ticket.order_id),
    times,
    card,
    spent: card ? costOn(card, quote) : 0,
    isSigned: false,
    isReviewed: false,
    requests: [],
  };
  // Spreading the package's booking shares its sale and times, so payment or refund reaches the
  // lessons at once. Requests get a new array, as the spread would share the package's. Order 7
  // has lessons 701, 702 and so on; a session that is no package yields none.
  const lessons = lessonsOf(session).map((lesson, i): Booking => ({
    ...whole,
    id: whole.id * 100 + i + 1,
    session: lesson,
    startTime: lesson.start,
    endTime: lesson.end,
    // The package has paid for all of them.
    card: undefined,
    spent: 0,
    requests: [],
    whole,
  }));
  bookingsOf(school).push(whole, ...lessons);
  return ticket;
}

/* ---------- what becomes of it ---------- */

export const openRequest = ({ requests, whole }: Booking) =>
  (whole?.requests ?? requests).find((each) => each.state === "open");

/**
 * Lessons point at the very object of their package, so identity is enough. For an ordinary
 * booking or a lesson the result is empty.
 */
const lessonsWith = (whole: Booking) =>
  bookingsOf(whole.school).filter((each) => each.whole === whole);

/** 4 is an order that was never paid. */
export function statusOf(booking: Booking): BookingOrderStatus {
  // The status is worked out on each call and never stored. The order of the tests matters: the
  // state of the sale outranks requests, and requests outrank sign-in and review.
  const { sale, isReviewed, isSigned, session } = booking;
  if (sale.state === "unpaid") return 0;
  if (sale.state === "closed") return 4;
  if (sale.state === "refunded") return 8;
  // A lesson looks at the package's requests, so one open request puts the package and its lessons
  // into after-sales. Once refused or withdrawn it no longer counts, and the earlier status
  // returns.
  if (openRequest(booking)) return 6;
  // A package is not signed in to itself. It stays at 1 until the last of its lessons is signed,
  // then goes to 3 without passing 2.
  if (session.series) {
    return lessonsWith(booking).every((each) => each.isSigned) ? 3 : 1;
  }
  // Tested before isSigned, because a reviewed booking is signed as well and would otherwise stay
  // at 2.
  if (isReviewed) return 3;
  return isSigned ? 2 : 1;
}

export function mayCancel(booking: Booking): boolean {
  // A package is measured from its first date and can't be cancelled once a lesson is signed. That
  // needs its own test, because the package's status is still 1 then. Lessons are refused here and
  // can only go with their package.
  const { date, series } = booking.session;
  return (
    statusOf(booking) === 1 &&
    !booking.whole &&
    isAhead(series?.dates[0] ?? date, booking.startTime, 2) &&
    !lessonsWith(booking).some((each) => each.isSigned)
  );
}

export function findBooking({ school, user }: Owner, id: number): Booking {
  // Another student's order gives the same answer as a number that doesn't exist. Lessons are
  // found by their own ids too.
  const found = bookingsOf(school).find(
    (each) => each.id === id && each.user.id === user.id,
  );
  if (!found) throw new Refusal("订单不存在");
  return found;
}

/** Empty when it can be signed in to: on its day, and later for whoever forgot. */
export function signRefusal(booking: Booking): string {
  const { series, date } = booking.session;
  if (statusOf(booking) !== 1) return "该订单不能签到";
  if (series) return "请在课包所含课程中签到";
  // Days are year-month-day texts, so comparing them as strings follows the calendar: "2030-05-10"
  // is greater than "2030-05-09". A past day passes.
  return date > dayText(Date.now()) ? "课程尚未开始，请在上课当天签到" : "";
}

export function signIn(booking: Booking): void {
  // Checked again at the moment of signing. A second sign-in is refused, because the first has
  // moved the status to 2.
  const refusal = signRefusal(booking);
  if (refusal) throw new Refusal(refusal);
  booking.isSigned = true;
}

export function review(booking: Booking): void {
  // Status 2 means signed and not yet reviewed, so a booking is reviewed once. A package never has
  // this status; its lessons are reviewed instead.
  if (statusOf(booking) !== 2) throw new Refusal("该订单不能评价");
  booking.isReviewed = true;
}

export function askRefund(booking: Booking, reason: string): void {
  // mayCancel demands status 1 and an open request makes it 6, so two requests can't be open at
  // once. After a refusal the student may ask again if there is still time.
  if (!mayCancel(booking)) throw new Refusal("该订单不能取消预约");
  booking.requests.push({ reason, at: Date.now(), state: "open" });
}

export function withdrawRequest(booking: Booking): void {
  const request = openRequest(booking);
  // For a lesson, openRequest returns the package's request, so the second test keeps a lesson
  // from withdrawing it.
  if (!request || booking.whole) throw new Refusal("没有处理中的售后申请");
  request.state = "withdrawn";
}

/** The merchant's answer, "refund" or "refuse". */
export function answerRequest(booking: Booking, act: string): void {
  const request = openRequest(booking);
  if (!request) throw new Refusal("没有处理中的售后申请");
  // An unknown act is turned down before anything is written, which leaves the request open for a
  // proper answer.
  if (act !== "refund" && act !== "refuse") throw new Refusal("未知操作");
  request.state = act === "refund" ? "granted" : "refused";
  request.answeredAt = Date.now();
  // The sale is shared, so refunding a package covers its lessons too.
  if (act === "refund") refund(booking.sale);
}
