/**
 * The school's one ledger. Whoever sells something does it here and keeps the sale's id on an order of its own
 * shape; whoever gives or takes money or points without a sale uses `wallet` and `points`.
 */
import type { PaymentTicket } from "../src/common/api/order";
import { toCents } from "./money";
import {
  Refusal,
  requiredText,
  sampleLogin,
  schoolState,
  userState,
  type Call,
  type SampleUser,
  type School,
  type UserCall,
} from "./school";

export interface Owner {
  school: School;
  user: SampleUser;
}

/* ---------- wallet and points ---------- */

export interface AccountRow {
  /** Below 0 when something was spent. */
  amount: number;
  reason: string;
  at: number;
  /** The sale that it paid, was earned with, or was refunded for. */
  saleId?: number;
}

/** What a user has is the sum of a log, so that the two can't differ. */
function account(opening: number, tooLittle: string) {
  const rows = userState(({ mobile }): AccountRow[] =>
    // Whoever signs up starts with nothing.
    mobile === sampleLogin.mobile
      ? [{ amount: opening, reason: "期初余额", at: Date.now() }]
      : [],
  );
  const balance = (owner: Owner) =>
    toCents(rows(owner).reduce((sum, { amount }) => sum + amount, 0));
  function need(owner: Owner, amount: number): void {
    if (balance(owner) < amount) throw new Refusal(tooLittle);
  }
  function change(
    owner: Owner,
    amount: number,
    reason: string,
    saleId?: number,
  ): void {
    need(owner, -amount);
    const row = { amount: toCents(amount), reason, at: Date.now(), saleId };
    rows(owner).push(row);
  }
  return { rows, balance, need, change };
}

export const wallet = account(128.5, "余额不足，请先充值");
export const points = account(320, "积分不足");

/* ---------- sales ---------- */

export interface SaleTerms {
  /** Stands in the wallet's log. */
  title: string;
  price: number;
  /** Recharges and paid questions can't be paid from the wallet. */
  phoneOnly?: boolean;
  /** What a recharge puts into the wallet, once it is paid. */
  credit?: number;
  /** Seconds after which the unpaid order closes by itself. */
  closesAfter?: number;
  /** Sets aside stock, seats or a coupon for the unpaid order; refuses when there is none left. */
  hold?: () => void;
  /** Undoes `hold` when the order closes unpaid. */
  release?: () => void;
  /** Hands over what was bought; refuses what can't be had twice. */
  deliver: (sale: Sale) => void;
  /** Undoes `deliver` after a full refund. */
  takeBack?: () => void;
}

export interface Sale extends SaleTerms, Owner {
  /** The `order_id` of its ticket. */
  id: number;
  state: "unpaid" | "paid" | "closed" | "refunded";
  /** The newest order string for the phone; older ones are void. */
  payment: string;
  paidFrom?: "wallet" | "phone";
  refunded: number;
  closesAt: number;
}

export const ledger = schoolState(() => ({
  sales: [] as Sale[],
  payments: 0,
  /** What the payment services have taken and not given back. */
  phoneMoney: 0,
  /** Milliseconds until the server learns of a late payment. */
  delay: 10_000,
  /** Paid on the phone, and not yet known here. */
  late: new Set<string>(),
}));

/** Every sale in the order of its making; those whose time is up have closed. */
export function salesOf(school: School): Sale[] {
  const { sales } = ledger(school);
  for (const sale of sales) {
    if (sale.state === "unpaid" && sale.closesAt <= Date.now()) cancel(sale);
  }
  return sales;
}

/** A sale of this user. */
export function findSale({ school, user }: Owner, id: number): Sale {
  const sale = salesOf(school).find((each) => each.id === id);
  if (sale?.user.id !== user.id) throw new Refusal("订单不存在");
  return sale;
}

/** Answers a call that makes an order: settled at once from the wallet, or to be paid on the phone. */
export function sell(call: UserCall, terms: SaleTerms): PaymentTicket {
  const sales = salesOf(call.school);
  const sale: Sale = {
    ...terms,
    price: toCents(terms.price),
    school: call.school,
    user: call.user,
    id: 70001 + sales.length,
    state: "unpaid",
    payment: "",
    refunded: 0,
    closesAt: Date.now() + (terms.closesAfter ?? Infinity) * 1000,
  };
  sale.hold?.();
  try {
    const ticket = payAgain(call, sale);
    sales.push(sale);
    return ticket;
  } catch (error) {
    sale.release?.();
    throw error;
  }
}

/** Answers a call that pays an order made earlier, by the `pay_type` of its body. */
export function payAgain({ body }: Call, sale: Sale): PaymentTicket {
  requireUnpaid(sale);
  const fromWallet = requiredText(body, "pay_type") === "yue";
  if (fromWallet && sale.phoneOnly) throw new Refusal("该订单不支持余额支付");
  if (fromWallet) wallet.need(sale, sale.price);
  if (fromWallet || sale.price <= 0) {
    complete(sale, "wallet");
    if (sale.price > 0) {
      wallet.change(sale, -sale.price, sale.title, sale.id);
    }
    return { order_id: sale.id, pay_status: "done", payment: "" };
  }
  sale.payment = `sample-payment-${++ledger(sale.school).payments}`;
  return { order_id: sale.id, pay_status: "paying", payment: sale.payment };
}

function requireUnpaid({ state }: Sale): void {
  if (state === "closed") throw new Refusal("订单已取消");
  if (state !== "unpaid") throw new Refusal("订单已支付");
}

function complete(sale: Sale, paidFrom: Sale["paidFrom"]): void {
  sale.deliver(sale);
  if (sale.credit) wallet.change(sale, sale.credit, sale.title, sale.id);
  sale.state = "paid";
  sale.paidFrom = paidFrom;
  sale.payment = "";
}

/** Closes an unpaid order, for the student, the merchant or the clock. */
export function cancel(sale: Sale): void {
  requireUnpaid(sale);
  sale.state = "closed";
  sale.payment = "";
  sale.release?.();
}

/** The merchant gives money back where it came from: all that is left, or a part. */
export function refund(sale: Sale, amount = sale.price - sale.refunded): void {
  const left = toCents(sale.price - sale.refunded);
  if (sale.state !== "paid" || amount < 0 || toCents(amount) > left) {
    throw new Refusal("无法退款");
  }
  if (sale.paidFrom === "wallet") {
    if (amount > 0) wallet.change(sale, amount, `退款：${sale.title}`, sale.id);
  } else {
    ledger(sale.school).phoneMoney -= amount;
  }
  sale.refunded = toCents(sale.refunded + amount);
  if (sale.refunded < sale.price) return;
  sale.state = "refunded";
  sale.takeBack?.();
}

/* ---------- the phone's payment services ---------- */

function learnOf(school: School, payment: string): void {
  const sale = salesOf(school).find(
    (each) => each.payment === payment && each.state === "unpaid",
  );
  if (!sale) throw new Refusal("支付单不存在或已支付");
  complete(sale, "phone");
  ledger(school).phoneMoney += sale.price;
}

/** What the payment service reports when the student has paid on the phone. `late`: the report takes a while. */
export function settle({ school, body }: Call): void {
  const payment = requiredText(body, "payment");
  if (!body.late) {
    learnOf(school, payment);
    return;
  }
  const { late, delay } = ledger(school);
  late.add(payment);
  setTimeout(() => learnOfPayments(school, [payment]), delay).unref();
}

/** Late payments arrive now. Those of orders closed meanwhile go back to the student. */
export function learnOfPayments(
  school: School,
  payments = [...ledger(school).late],
): void {
  for (const payment of payments) {
    if (!ledger(school).late.delete(payment)) continue;
    try {
      learnOf(school, payment);
    } catch (error) {
      if (!(error instanceof Refusal)) throw error;
    }
  }
}

/* ---------- what must always be true ---------- */

/** Throws when the books don't add up. For tests, after any step. */
export function checkLedger(school: School): void {
  const faults: string[] = [];
  const { sales, phoneMoney } = ledger(school);
  const fromPhone = sales
    .filter(({ paidFrom }) => paidFrom === "phone")
    .reduce((sum, { price, refunded }) => sum + price - refunded, 0);
  if (toCents(phoneMoney) !== toCents(fromPhone)) {
    faults.push(`phone payments ${phoneMoney}, sales ${fromPhone}`);
  }
  for (const user of school.users) {
    for (const [name, { balance }] of Object.entries({ wallet, points })) {
      const left = balance({ school, user });
      if (left < 0) faults.push(`${name} of user ${user.id}: ${left}`);
    }
  }
  for (const sale of sales) {
    const { id, state, payment, paidFrom, price, refunded, credit = 0 } = sale;
    const paid = state === "paid" || state === "refunded";
    if (paid !== (paidFrom !== undefined) || (payment && state !== "unpaid")) {
      faults.push(`sale ${id}: ${state}, from ${paidFrom}, open ${payment}`);
    }
    const spent = wallet
      .rows(sale)
      .filter(({ saleId }) => saleId === id)
      .reduce((sum, { amount }) => sum - amount, 0);
    const due =
      (paidFrom === "wallet" ? price - refunded : 0) - (paid ? credit : 0);
    if (toCents(spent) !== toCents(due)) {
      faults.push(`sale ${id}: ${spent} from the wallet in place of ${due}`);
    }
  }
  if (faults.length) throw new Error(faults.join("\n"));
}
