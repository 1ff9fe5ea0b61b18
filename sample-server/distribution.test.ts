/*
 * Follows commission from a shared order to the sharer's income and on to a withdrawal. Orders are
 * made, paid, shipped and refunded through the shop's own functions, while applying, approving and
 * withdrawing go through the income handlers. After the steps the tests compare the log and four
 * figures: total, balance, frozen and withdrawn. Each test starts with a new school, in which the
 * teacher has applied to be a sharer but is not yet approved.
 */
import { beforeEach, expect, test } from "vitest";
import { incomeLog, incomeSummary, withdrawalLog } from "./distribution";
import { handlers as income } from "./families/income";
import { handlers as login } from "./families/login";
import { lapseMemberships } from "./memberships";
import { settle } from "./payments";
import { createSchool, type SampleUser, type School } from "./school";
import { afterSaleActs, askAfterSale, refundFor } from "./shop/after_sale";
import {
  createOrder,
  findOrder,
  lineNumber,
  merchantActs,
  receive,
} from "./shop/orders";

let school: School;
let teacher: SampleUser;
let friend: SampleUser;

/**
 * The default user is looked up at each call, so it is the teacher of the current test.
 */
function ask(path: string, body: object, user = teacher): unknown {
  const handle = income[path];
  if (!handle) throw new Error(path);
  return handle({ school, user, body: { ...body } });
}
const figures = (user = teacher) => {
  const summary = incomeSummary({ school, user });
  const { amount, total_amount, get_amount, frozen_amount } = summary;
  return [total_amount, amount, frozen_amount, get_amount].map(Number);
};
/**
 * Logging in with an unknown number creates the student, who is then last in the list. The check
 * fails early if that did not happen.
 */
function signUp(mobile: string): SampleUser {
  login["/login/appLogin"]?.({
    school,
    user: undefined,
    body: { mobile, yzcode: "123456", login_type: "SMS" },
  });
  const user = school.users.at(-1);
  if (user?.mobile !== mobile) throw new Error("not signed up");
  return user;
}

/** An order of the vocabulary books, in four copies. */
function buy(user: SampleUser, share_id: number) {
  // Passing a sharer's id is what links the order to them. The order is paid before it is
  // returned.
  const call = {
    school,
    user,
    body: {
      type: "normal",
      product_id: 103,
      attr_id: 1031,
      number: 4,
      address_id: 1,
      pay_type: "wx",
      share_id,
    },
  };
  const { order_id, payment } = createOrder(call);
  settle({ ...call, body: { payment } });
  return findOrder(call, order_id);
}

beforeEach(() => {
  school = createSchool();
  teacher = signUp("13900000001");
  friend = school.users[0] as SampleUser;
  ask("/user/sharerUserApply", {});
});

test("commission comes with a paid order, can be withdrawn once that is done, and leaves with a refund", () => {
  // Members pay no shipping, which earns nothing.
  lapseMemberships(school);
  // An order paid before approval earns nothing, not even later: the log below holds just the
  // second one.
  buy(friend, teacher.id);
  expect(incomeLog({ school, user: teacher })).toEqual([]);
  ask("/sample/distribution", { act: "approve", id: teacher.id });
  const order = buy(friend, teacher.id);
  const { payAmount, shippingFee } = order.bill.priceData;
  // Five per cent, rounded to cents: 100 yuan without shipping give 500 / 100 = 5 yuan.
  const earned = Math.round((payAmount - shippingFee) * 5) / 100;
  expect(incomeLog({ school, user: teacher })).toMatchObject([
    { amount: earned.toFixed(2), rate: 5, status: 0 },
  ]);
  // The commission is in the log from payment on, but counts in no figure until the goods are
  // received.
  expect(figures()).toEqual([0, 0, 0, 0]);

  merchantActs.ship?.(order);
  receive(order);
  expect(figures()).toEqual([earned, earned, 0, 0]);

  const money = refundFor(order, order.lines);
  const selids = order.lines.map((line) => lineNumber(order, line));
  const body = { type: 1, selids, money, reason: "不想要了", explain: "是" };
  askAfterSale({ school, user: friend, body }, order);
  afterSaleActs.refund?.(order);
  expect(figures()).toEqual([0, 0, 0, 0]);
  expect(incomeLog({ school, user: teacher })).toEqual([]);
});

test("nobody earns by an order of their own", () => {
  // The friend may have income from the start, so the number of entries is compared, not expected
  // to be zero.
  const before = incomeLog({ school, user: friend }).length;
  buy(friend, friend.id);
  expect(incomeLog({ school, user: friend })).toHaveLength(before);
});

test("a withdrawal is held until the merchant pays it, or comes back when refused", () => {
  const [total = 0, balance = 0, frozen = 0, got = 0] = figures(friend);
  const withdraw = (amount: unknown) =>
    ask("/user/incomeWithdrawal", { amount, pay_type: 3 }, friend);
  expect(() => withdraw("10")).toThrow("请先授权微信收款");
  ask("/sample/bindWechat", { user_id: friend.id });
  // Zero, negative, not a number, less than a cent, and one cent more than there is: each must be
  // refused without moving any money.
  for (const amount of ["0", "-5", "abc", "0.001", String(balance + 0.01)]) {
    expect(() => withdraw(amount), amount).toThrow();
  }
  expect(figures(friend)).toEqual([total, balance, frozen, got]);

  // Asking for the whole balance moves it to frozen and leaves the total as it was, so not even a
  // cent more can be withdrawn.
  withdraw(String(balance));
  expect(figures(friend)).toEqual([total, 0, frozen + balance, got]);
  expect(() => withdraw("0.01")).toThrow("余额不足");

  const id = withdrawalLog({ school, user: friend })[0]?.id;
  ask("/sample/distribution", { act: "refuse", id });
  expect(figures(friend)).toEqual([total, balance, frozen, got]);
  // A refused withdrawal is settled and its money is back in the balance, so paying it afterwards
  // must fail.
  expect(() => ask("/sample/distribution", { act: "pay", id })).toThrow();

  withdraw("20");
  const next = withdrawalLog({ school, user: friend })[0]?.id;
  ask("/sample/distribution", { act: "pay", id: next });
  expect(figures(friend)[3]).toBe(got + 20);
});
