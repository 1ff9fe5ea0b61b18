/**
 * What distributors earn. Commission follows from the orders that came through them, and the balance from commission
 * and withdrawals: a refund takes back what it had brought, and no two figures can differ.
 */
import type {
  IncomeRecord,
  IncomeSummary,
  WithdrawalChannel,
  WithdrawalRecord,
  WithdrawalRequest,
} from "../src/common/api/user";
import { findProduct } from "./catalogue/products";
import { dayLength, timeText } from "./dates";
import { sumOf, toCents, yuanText } from "./money";
import type { Owner } from "./payments";
import {
  numberOf,
  Refusal,
  requiredText,
  sampleLogin,
  schoolState,
  userState,
  type School,
  type UserCall,
} from "./school";
import { lineNumber, ordersOf, statusOf, type Order } from "./shop/orders";

/** Per cent of the price, by the product's type; what is missing can't be promoted. */
const rates: Record<number, number> = {
  1: 5,
  2: 10,
  3: 20,
  4: 10,
  5: 20,
  6: 15,
  7: 12,
  8: 20,
  9: 15,
  10: 20,
  11: 20,
  12: 20,
  14: 10,
};

/**
 * Gives both the rate and the amount, so records can show either. A type missing from the table
 * gets rate 0 and amount 0, which commissionsOf later drops. Type 3 at a price of 99 gives 99 * 20
 * / 100 = 19.8.
 */
export function commissionOn(type: number, price: number) {
  const rate = rates[type] ?? 0;
  return { rate, amount: toCents((price * rate) / 100) };
}

/* ---------- distributors ---------- */

/** As `audit_status`. */
const stages = { asked: 0, accepted: 1, refused: 2, paid: 3 };

/**
 * One request for money. Its stage decides whether the price counts as frozen, as paid out or not
 * at all; withdrawn reads it afresh, so no separate balance has to be kept in step.
 */
interface Withdrawal {
  id: number;
  stage: keyof typeof stages;
  price: number;
  at: number;
  remark: string;
}

/**
 * State kept for a user whether or not they distribute. A finite `since` makes a distributor;
 * `hasApplied` alone doesn't.
 */
interface Distributor {
  hasApplied: boolean;
  /** Earns by what is ordered from then on. */
  since: number;
  channel: WithdrawalChannel;
  wechatId: string;
  earlier: Commission[];
  withdrawals: Withdrawal[];
}

/**
 * Counted per school and not per user, because answerWithdrawal looks a request up by its id
 * alone.
 */
const counter = schoolState(() => ({ withdrawals: 0 }));

/**
 * The sample login starts as a distributor since time 0, with past sales and withdrawals. Others
 * start at Infinity, which no order's time can reach, so they earn nothing until approve sets a
 * real time.
 */
export const distributor = userState(({ mobile }): Distributor => {
  const isOld = mobile === sampleLogin.mobile;
  return {
    hasApplied: isOld,
    since: isOld ? 0 : Infinity,
    channel: isOld ? "wx" : "zfb",
    wechatId: "",
    earlier: isOld ? earlierSales.map(earlierCommission) : [],
    withdrawals: isOld ? earlierWithdrawals() : [],
  };
});

export const isDistributor = (owner: Owner) =>
  distributor(owner).since < Infinity;

/**
 * Leaves a mark for approve to find and grants nothing itself. Asking again before the approval
 * changes nothing.
 */
export function apply(owner: Owner): void {
  if (!owner.user.mobile) throw new Refusal("请先绑定手机号");
  if (isDistributor(owner)) throw new Refusal("您已经是分销员了");
  distributor(owner).hasApplied = true;
}

/* ---------- commission ---------- */

interface Commission extends Omit<IncomeRecord, "create_time" | "amount"> {
  /**
   * Stays a number here so that it can be filtered and summed; incomeLog turns it into text at the
   * very end.
   */
  amount: number;
  at: number;
}

/** Days ago, where, and what the sample student has sold, the newest first. */
const earlierSales: [number, string, number][] = [
  [1, "微信", 302],
  [3, "抖音", 304],
  [9, "微信", 502],
  [14, "快手", 301],
  [18, "微信", 801],
  [23, "抖音", 901],
  [31, "微信", 305],
  [36, "线下", 101],
  [44, "快手", 304],
  [52, "微信", 503],
  [60, "抖音", 306],
  [75, "微信", 401],
  [88, "微信", 302],
];

function earlierCommission(
  [daysAgo, source, productId]: (typeof earlierSales)[number],
  i: number,
): Commission {
  // Sales of the last 7 days are still pending (status 0), so those of 1 and 3 days ago are listed
  // but don't count towards the balance. Ids fall from 13 to 1, so the newest has the highest.
  const product = findProduct(productId);
  return {
    id: earlierSales.length - i,
    source,
    remark: product.card.name,
    ...commissionOn(product.type, product.card.original_price),
    status: daysAgo < 7 ? 0 : 1,
    at: Date.now() - daysAgo * dayLength,
  };
}

function commissionsOf(order: Order): Commission[] {
  // Status 1 is what incomeSummary counts as settled. The status is read from the order on each
  // call, so commission settles or goes back without any stored record being changed.
  const isDone = [4, 9].includes(statusOf(order));
  return order.lines
    .filter(({ settledAs }) => settledAs !== 8)
    .map((line) => ({
      id: lineNumber(order, line),
      source: "微信",
      remark: line.product.card.name,
      ...commissionOn(line.product.type, line.price),
      status: isDone ? 1 : 0,
      at: order.times.paid ?? order.times.made,
    }))
    .filter(({ amount }) => amount > 0);
}

/** The newest first. Nobody earns by what they buy themselves. */
function commissions(owner: Owner): Commission[] {
  // Looks through the orders of the other users in the school for those that name this user as
  // sharer. The time the order was made is compared with `since`, so one made before the approval
  // brings nothing, even if it is paid afterwards.
  const { school, user } = owner;
  const { since, earlier } = distributor(owner);
  const earned = school.users
    .filter(({ id }) => id !== user.id)
    .flatMap((buyer) => ordersOf({ school, user: buyer, body: {} }))
    .filter(
      ({ sharerId, sale, times }) =>
        sharerId === user.id && sale.paidFrom && times.made >= since,
    )
    .flatMap(commissionsOf);
  // The spread makes a new array, so sorting leaves the stored `earlier` list as it was.
  return [...earned, ...earlier].sort((one, other) => other.at - one.at);
}

export const incomeLog = (owner: Owner): IncomeRecord[] =>
  commissions(owner).map(({ at, amount, ...row }) => ({
    ...row,
    amount: yuanText(amount),
    create_time: timeText(at),
  }));

/* ---------- withdrawals ---------- */

/** Days ago and what became of them, the newest first. */
function earlierWithdrawals(): Withdrawal[] {
  const rows: [number, Withdrawal["stage"], number, string?][] = [
    [2, "asked", 30],
    [5, "accepted", 50],
    [12, "refused", 80, "收款账户信息有误"],
    [40, "paid", 100],
    [70, "paid", 60.5],
  ];
  // Ids run from 5 down to 1, below the 101 at which withdraw starts numbering.
  return rows.map(([daysAgo, stage, price, remark = ""], i) => ({
    id: rows.length - i,
    stage,
    price,
    remark,
    at: Date.now() - daysAgo * dayLength,
  }));
}

/**
 * Sums the prices in the given stages. Refused requests are in neither sum that incomeSummary asks
 * for, which is how their money returns to the balance.
 */
function withdrawn(owner: Owner, ...which: Withdrawal["stage"][]): number {
  return sumOf(
    distributor(owner)
      .withdrawals.filter(({ stage }) => which.includes(stage))
      .map(({ price }) => price),
  );
}

/**
 * Works everything out from the records on each call. The sample withdrawals give 100 + 60.5 =
 * 160.5 paid and 30 + 50 = 80 frozen, so a settled total of 300 would leave 59.5.
 */
export function incomeSummary(owner: Owner): IncomeSummary {
  const { channel, wechatId } = distributor(owner);
  const settled = commissions(owner).filter(({ status }) => status === 1);
  const total = sumOf(settled.map(({ amount }) => amount));
  const got = withdrawn(owner, "paid");
  const frozen = withdrawn(owner, "asked", "accepted");
  const { nickname, mobile } = owner.user;
  return {
    // Below 0 when a refund took back what had been withdrawn already.
    amount: yuanText(total - got - frozen),
    total_amount: yuanText(total),
    get_amount: yuanText(got),
    frozen_amount: yuanText(frozen),
    apply_type: channel,
    alipay:
      channel === "zfb" ? { real_name: nickname, alipay_no: mobile } : null,
    third_wx_openid: wechatId,
    notice_desc:
      "1. 订单完成后佣金自动结算，结算后可提现。\n2. 提现申请由商家审核，审核期间金额冻结。\n3. 申请被驳回时，金额退回账户余额。",
  };
}

export function withdraw(
  call: UserCall<{ [Field in keyof WithdrawalRequest]?: unknown }>,
): void {
  const { school, body } = call;
  const price = Number(requiredText(body, "amount"));
  // Written as a negation so that NaN is refused too. A price that toCents would change is turned
  // down, not rounded.
  if (!(price > 0) || toCents(price) !== price) {
    throw new Refusal("提现金额不正确");
  }
  const owner: Owner = call;
  // The balance already leaves out frozen requests, so several requests together can't go beyond
  // it.
  const { amount, apply_type, third_wx_openid } = incomeSummary(owner);
  if (price > Number(amount)) throw new Refusal("余额不足");
  // The page sends the channel it was showing: 2 for zfb, otherwise 3. A mismatch means the page
  // no longer agrees with the stored channel.
  if (numberOf(body, "pay_type") !== (apply_type === "zfb" ? 2 : 3)) {
    throw new Refusal("提现方式已变更，请重新进入本页");
  }
  if (apply_type === "zfb") {
    requiredText(body, "name");
    requiredText(body, "extra_info");
  } else if (!third_wx_openid) {
    throw new Refusal("请先授权微信收款");
  }
  // Adding the record is what freezes the money, so it comes after the last check. It goes in
  // front because the log is the newest first.
  distributor(owner).withdrawals.unshift({
    id: 101 + counter(school).withdrawals++,
    stage: "asked",
    price,
    at: Date.now(),
    remark: "",
  });
}

export const withdrawalLog = (owner: Owner): WithdrawalRecord[] =>
  distributor(owner).withdrawals.map(({ stage, at, price, ...row }) => ({
    ...row,
    price: yuanText(price),
    audit_status: stages[stage],
    create_time: timeText(at),
  }));

/* ---------- the merchant's hand ---------- */

export function approve(school: School, userId: number): void {
  const user = school.users.find(({ id }) => id === userId);
  if (!user || !distributor({ school, user }).hasApplied) {
    throw new Refusal("该用户没有申请");
  }
  if (isDistributor({ school, user })) throw new Refusal("已经是分销员");
  // Commission starts at this moment, not at the application. A second approval is refused above,
  // since it would move the start and drop orders already counted.
  distributor({ school, user }).since = Date.now();
}

/**
 * A request can go from asked to accepted, refused or paid, and from accepted to refused or paid.
 * Refused and paid are final.
 */
export function answerWithdrawal(
  school: School,
  id: number,
  stage: Exclude<Withdrawal["stage"], "asked">,
): void {
  // `found` is the record in its owner's list, not a copy, so the changes below show up in that
  // user's log and balance at once.
  const found = school.users
    .flatMap((user) => distributor({ school, user }).withdrawals)
    .find((each) => each.id === id);
  if (!found || found.stage === "refused" || found.stage === "paid") {
    throw new Refusal("没有待处理的提现");
  }
  found.stage = stage;
  found.remark = stage === "refused" ? "收款账户信息有误" : "";
}
