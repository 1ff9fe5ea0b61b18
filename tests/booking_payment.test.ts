/*
 * Follows a purchase from the confirmation page through the payment to what the sample server has
 * booked, for lessons as well as for cards. For a lesson, a free session is taken straight from
 * the server's data, the page is opened on it and worked by the names of its buttons. The outcome
 * is then read from the requests received and from the server's seats and bookings. Free seats
 * therefore have to be counted before the order is sent. Lost answers and additional cards are
 * produced by `interfere`, whose handlers can still run the real one.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type { LessonOrder } from "../src/common/api/schedule_types";
import { findCampus } from "../sample-server/booking/school";
import { bookingOf, seatsLeft } from "../sample-server/booking/seats";
import { sessionsOn, type Session } from "../sample-server/booking/sessions";
import { dayAfter, dayText } from "../sample-server/dates";
import { ledger } from "../sample-server/payments";
import { useJourney } from "./app";

const journey = useJourney({ withBookings: true });
const folder = "/pages/schedulePackage";

/** A class (0) or private lesson (1) of tomorrow with free seats. */
function freeSession(
  kind: 0 | 1,
  isWanted: (session: Session) => boolean = () => true,
): Session {
  const call = journey.student();
  // More than two seats must be left, so at least three: enough to book two without filling the
  // session. One that the student has booked already is passed over, as its page wouldn't begin a
  // new order.
  const found = sessionsOn(
    findCampus(1),
    kind,
    dayAfter(dayText(Date.now()), 1),
  ).find(
    (each) =>
      !bookingOf(call, each.id) && seatsLeft(call, each) > 2 && isWanted(each),
  );
  if (!found) throw new Error("nothing is free");
  return found;
}

const confirmation = ({ id, date }: Session) =>
  `${folder}/createOrderPage/createOrderPage?id=${id}&date=${date}&is_hole=0`;

/**
 * Several buttons may bear the same name, such as 确定, and the first one is taken. `exact` matters
 * for strings only; a pattern is matched as it is.
 */
const tap = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: true }).first().click();

/**
 * The body of the latest request to this path, or undefined if there was none, which then fails
 * the comparison.
 */
const sent = (path: string) => journey.received(path).at(-1)?.body;

/**
 * The button carries the current number in its name, so this works only while one seat is chosen,
 * as on a page just opened.
 */
async function chooseTwoSeats(page: Page) {
  await tap(page, "预约席位 1人");
  const sheet = page.getByRole("dialog", { name: "预约席位" });
  await sheet.getByRole("button", { name: "2人" }).click();
  await tap(page, "确定");
  // Its button has the same name as that of the messages to come.
  await sheet.waitFor({ state: "hidden" });
  // Once the new number shows on the page, the following steps can rely on two seats.
  await page.getByRole("button", { name: "预约席位 2人" }).waitFor();
}

test("two seats cost twice as much, also after a look elsewhere, and are paid once", async () => {
  const session = freeSession(0);
  const page = await journey.open(confirmation(session), { signedIn: true });
  await chooseTwoSeats(page);
  // A session at 60 must show 合计:¥120. The locator looks anew at each use, so it also serves after
  // the return.
  const total = page.getByText(`合计:¥${session.price * 2}`);
  await total.waitFor();
  // Only the hash changes, so the app isn't loaded again and the choice of two seats has to
  // outlast the visit to another page.
  await page.evaluate(
    () => (location.hash = "#/pages/userPackage/MyWallet/MyWallet"),
  );
  await total.waitFor({ state: "hidden" });
  // The wait is set up before going back, or a quick answer could be missed. The total is looked
  // at only after this new price has come, since that is what could set it back to one seat.
  const priced = page.waitForResponse(/clcPrice/);
  await page.goBack();
  await priced;
  await total.waitFor();

  // Tried without the agreement first. The single order counted below shows that this attempt sent
  // nothing.
  await tap(page, "提交订单");
  await page.getByText("请阅读并勾选服务协议").waitFor();
  await tap(page, "确定");
  await page.getByRole("checkbox").check();
  await tap(page, "提交订单");
  await tap(page, "立即支付");
  await tap(page, "支付成功");
  await page.waitForURL(/paySuccessPage/);
  expect(journey.received("/ScheduleCourse/createOrder")).toHaveLength(1);
  // Paid with money: no card, and method 1 where a card has 2. A class has its fixed hour, so no
  // start time is sent.
  expect(sent("/ScheduleCourse/createOrder")).toMatchObject({
    number: 2,
    card_id: 0,
    pay_method: 1,
    start_time: "",
  });
  expect(bookingOf(journey.student(), session.id)?.seats).toBe(2);
  await tap(page, "查看订单");
  await page.waitForURL(/schedulePackage\/MyOrderListPage/);
});

test("a booking that isn't paid is cancelled, which frees its seat", async () => {
  const session = freeSession(0);
  // Counted before the order. With 8 seats free, 7 are left while the payment is open, and 8 again
  // at the end.
  const free = seatsLeft(journey.student(), session);
  const page = await journey.open(confirmation(session), { signedIn: true });
  await page.getByRole("checkbox").check();
  await tap(page, "提交订单");
  await tap(page, "立即支付");
  await tap(page, "支付出错");
  await page.getByText("支付失败").waitFor();
  // The seat is still held while the message about the failure is on the screen; it is free by the
  // time the list of orders has opened.
  expect(seatsLeft(journey.student(), session)).toBe(free - 1);
  await tap(page, "确定");
  await page.waitForURL(/schedulePackage\/MyOrderListPage.*status=0/);
  expect(seatsLeft(journey.student(), session)).toBe(free);
});

test("cards pay at once, but those for a term only for one seat", async () => {
  const { interfere } = journey.app.server;
  // The real reply is kept and the card for a term is put behind its cards, which is why `.last()`
  // finds it below.
  interfere.set("/ScheduleCourse/sure", (_, run) => {
    const reply = run() as { cards: object[] };
    const monthly = { id: 9, card_type: 1, card_type_name: "期限卡" };
    return { ...reply, cards: [...reply.cards, { ...monthly, unit_str: "" }] };
  });
  const session = freeSession(0);
  const page = await journey.open(confirmation(session), { signedIn: true });
  await chooseTwoSeats(page);
  await page.getByRole("checkbox").check();
  await page.getByRole("radio", { name: "期限卡" }).last().click();
  await tap(page, "提交订单");
  await page.getByText("期限卡支付每节课仅可预约1人").waitFor();
  await tap(page, "确定");
  // The page itself turns the card down, before any order goes out.
  expect(journey.received("/ScheduleCourse/createOrder")).toHaveLength(0);

  await page.getByRole("radio", { name: "次数卡" }).first().click();
  // Two seats use up two lessons of the card, which the booking must also show as `spent`.
  await page.getByText("2次", { exact: true }).waitFor();
  await tap(page, "提交订单");
  // No payment step comes in between: with a card, sending the order is enough.
  await page.waitForURL(/paySuccessPage/);
  expect(sent("/ScheduleCourse/createOrder")).toMatchObject({ pay_method: 2 });
  expect(bookingOf(journey.student(), session.id)?.spent).toBe(2);
});

test.each([1, 7])(
  "a booking whose answer got lost isn't made twice, also with status %i",
  async (status) => {
    const session = freeSession(0);
    const { interfere } = journey.app.server;
    // The booking is made first and only then does the answer fail, so the server has an order the
    // page knows nothing of.
    interfere.set("/ScheduleCourse/createOrder", (_, run) => {
      run();
      throw new Error("the line is dead");
    });
    // In the list the new booking appears with status 1 or 7. Either way the page must recognise
    // it as done and go on to the success page without a second order.
    interfere.set("/ScheduleOrder/list", (_, run) =>
      (run() as LessonOrder[]).map((order) =>
        order.status === 1 ? { ...order, status } : order,
      ),
    );
    const page = await journey.open(confirmation(session), { signedIn: true });
    await page.getByRole("checkbox").check();
    await page.getByRole("radio", { name: "次数卡" }).first().click();
    await tap(page, "提交订单");
    await page.waitForURL(/paySuccessPage/);
    expect(journey.received("/ScheduleCourse/createOrder")).toHaveLength(1);
  },
);

test("a booking that was left unpaid doesn't stand in the way of the next", async () => {
  const session = freeSession(0);
  const free = seatsLeft(journey.student(), session);
  const { interfere } = journey.app.server;
  // This handler removes itself, so only the first order loses its answer. `run()` comes before
  // that, which leaves an unpaid order holding a seat.
  interfere.set("/ScheduleCourse/createOrder", (_, run) => {
    run();
    interfere.delete("/ScheduleCourse/createOrder");
    throw new Error("the line is dead");
  });
  const page = await journey.open(confirmation(session), { signedIn: true });
  await page.getByRole("checkbox").check();
  await tap(page, "提交订单");
  await tap(page, "立即支付");
  await tap(page, "确定");
  await tap(page, "提交订单");
  await tap(page, "立即支付");
  await tap(page, "支付成功");
  await page.waitForURL(/paySuccessPage/);
  // One seat is gone, not two: with 8 free at the start, 7 remain. The seat of the abandoned order
  // was given back.
  expect(seatsLeft(journey.student(), session)).toBe(free - 1);
});

test("a booking that may be paid is cancelled only after a question about that", async () => {
  const { school } = journey.app.server;
  // The delay outlasts the test, so the payment stays unconfirmed until the end.
  ledger(school).delay = 3_600_000;
  const session = freeSession(0);
  const page = await journey.open(confirmation(session), { signedIn: true });
  await page.getByRole("checkbox").check();
  await tap(page, "提交订单");
  await tap(page, "立即支付");
  await tap(page, "支付成功，商家稍后到账");
  await tap(page, "查看订单");
  // Both buttons are looked for within the dialog, because 取消 without `exact` would also match
  // 取消订单 on the page. The answer 取消 keeps the order, 确定 cancels it.
  const cancel = async (answer: string) => {
    await tap(page, "取消订单");
    const dialog = page.getByRole("alertdialog");
    await dialog.getByText("这笔订单可能已付款，确认取消？").waitFor();
    await dialog.getByRole("button", { name: answer }).click();
  };
  await cancel("取消");

  // The links that students share name no day.
  const shared = confirmation({ ...session, date: "" });
  await page.evaluate((route) => (location.hash = route), shared);
  await page.getByRole("checkbox").check();
  await tap(page, "提交订单");
  await tap(page, "立即支付");
  // Unlike the unpaid order in the test before, this one may have been paid for. The page sends
  // the student to it and doesn't cancel it to make room.
  await page.getByText("可能已付款，请先查看订单").waitFor();
  await tap(page, "确定");
  expect(journey.received("/ScheduleOrder/cancleOrder")).toEqual([]);

  // What is cancelled all the same is on sale again.
  await page.goBack();
  await cancel("确定");
  await page.evaluate(
    (route) => (location.hash = route),
    confirmation(session),
  );
  // The session offers an order again, so the cancelled one no longer stands in its way.
  await page.getByRole("button", { name: "提交订单" }).waitFor();
});

test("a private lesson begins when the student wants it", async () => {
  const session = freeSession(1, ({ teacher }) => teacher.id % 2 === 1);
  const page = await journey.open(confirmation(session), { signedIn: true });
  await page.getByText("（私教一对一）").waitFor();
  await tap(page, "选择上课时间");
  const time = page
    .getByRole("dialog", { name: "选择时间段" })
    .getByRole("radio");
  // Read before the tap and trimmed, since the same text has to serve as the name of a button and
  // as the start time on the server.
  const chosen = (await time.last().innerText()).trim();
  await time.last().click();
  await page.getByRole("button", { name: chosen }).waitFor();
  await page.getByRole("checkbox").check();
  await tap(page, "提交订单");
  await tap(page, "立即支付");
  await tap(page, "支付成功");
  await page.waitForURL(/paySuccessPage/);
  expect(bookingOf(journey.student(), session.id)?.startTime).toBe(chosen);
});

test("a card is bought in one of its sizes, by whoever is signed in and agrees", async () => {
  const route = `${folder}/userCardDetailPage/userCardDetailPage?id=201`;
  const guest = await journey.open(route);
  await tap(guest, "立即开通");
  await guest.waitForURL(/H5LoginPage/);
  // A guest is led to the login before the page asks the server about the purchase.
  expect(journey.received("/ScheduleCard/sure")).toHaveLength(0);

  const page = await journey.open(route, { signedIn: true });
  await page.getByText("999+人开通").waitFor();
  await page.getByText("全教师通用").waitFor();
  // Each size has a region with its own button. This one belongs to item 2012 of card 201, which
  // the order must name.
  const size = page.getByRole("region", { name: "20次卡" });
  await size.getByRole("button", { name: "立即开通" }).click();
  await tap(page, "确认购买");
  await page.getByText("请阅读并同意会员购买协议").waitFor();
  await tap(page, "确定");
  await tap(page, "已阅读并同意《会员购买协议》");
  await tap(page, "知道了");
  // `check()` leaves a ticked box ticked, so it doesn't matter whether reading the agreement has
  // ticked it.
  await page.getByRole("checkbox").check();
  await tap(page, "确认购买");
  await tap(page, "立即支付");
  await tap(page, "支付成功");
  await page.waitForURL(/MyCardOrdersPage/);
  // A card by itself is sent as type 5 without an activity; the group of cards below is type 3 and
  // names its activity.
  expect(sent("/ScheduleOrder/createCardOrder")).toMatchObject({
    order_type: 5,
    activity_id: 0,
    card_item_id: 2012,
  });
});

test("the group of cards that is shown is the one that is bought", async () => {
  const route = `${folder}/activityDetailPage/activityDetailPage?id=301`;
  const guest = await journey.open(route);
  const offer = guest.getByRole("button", { name: "立即开通" });
  await offer.waitFor();
  // `isDisabled()` needs the button to be there but doesn't wait for its state, hence the wait
  // before it.
  expect(await offer.isDisabled()).toBe(true);

  const page = await journey.open(route, { signedIn: true });
  await page.getByRole("tab", { name: "卡组2" }).click();
  await tap(page, "立即开通");
  const sheet = page.getByRole("dialog", { name: "确认购买" });
  await sheet.getByText("已选：卡种2").waitFor();
  await sheet.getByText("卡组2所含卡项（3）").waitFor();
  // The group is changed once more within the sheet, and item 3013 below is that of this last
  // choice, not of the tab on the page.
  await sheet.getByRole("tab", { name: "卡组3" }).click();
  await sheet.getByText("已选：卡种3").waitFor();
  await tap(page, "确认购买");
  await page.getByText("请阅读并勾选会员购买协议").waitFor();
  // No box is ticked here: after this button the payment follows at once.
  await tap(page, "确定");
  await tap(page, "立即支付");
  await tap(page, "支付出错");
  await page.getByText("支付失败").waitFor();
  await tap(page, "确定");
  // After the failed payment the sheet still serves for a second attempt, with the same group
  // chosen.
  await tap(page, "确认购买");
  await tap(page, "立即支付");
  await tap(page, "支付成功");
  await page.waitForURL(/MyActivityOrdersPage/);
  expect(sent("/ScheduleOrder/createCardOrder")).toMatchObject({
    order_type: 3,
    activity_id: 301,
    card_item_id: 3013,
  });
});
