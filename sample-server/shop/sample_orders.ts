/** What the sample student has bought already, so that every kind of order can be looked at. */
import { couponNamed } from "../catalogue/coupon_offers";
import { giveCoupon } from "../catalogue/coupons";
import { dayLength } from "../dates";
import { cancel, refund, settle } from "../payments";
import type { School, UserCall } from "../school";
import { afterSaleActs, askAfterSale, refundFor } from "./after_sale";
import { gifts } from "./gifts";
import {
  createOrder,
  findOrder,
  lineNumber,
  merchantActs,
  receive,
} from "./orders";
import { buyVoucher, voucherOrders } from "./voucher_orders";

/** Versions with their counts, days since, and how far they have come, the oldest first. */
const bought = [
  [1011, 1, 40, "received"],
  [1021, 2, 21, "closed"],
  [3041, 1, 12, "paid"],
  [1031, 1, 11, "refunded"],
  [1061, 2, 9, "returning"],
  [1011, 1, 6, "shipped"],
  [1031, 3, 2, "paid"],
  [1061, 1, 1, "asked"],
  [1021, 1, 0, "unpaid"],
] as const;

/** After-sale requests by such states, and what the merchant has answered. */
const requests: Record<string, { type: number; answer?: string }> = {
  asked: { type: 1 },
  returning: { type: 2, answer: "agreeReturn" },
  refunded: { type: 1, answer: "refund" },
};

/** One voucher is theirs, another was given back. */
function addVouchers(call: UserCall): void {
  // Both vouchers are paid for before the refund below, so the loop order decides which one goes
  // back.
  for (const coupon_id of [2001, 2003]) {
    const { payment } = buyVoucher({
      ...call,
      body: { coupon_id, pay_type: "wx" },
    });
    settle({ ...call, body: { payment } });
  }
  // buyVoucher appends to this list, so the last entry is the order for 2003; 2001 stays paid.
  const last = voucherOrders(call).at(-1);
  if (last) refund(last.sale);
}

/**
 * Does nothing for a school without users. Otherwise each row goes through the same calls as a
 * real order: created, then cancelled or paid, then shipped, received or taken to after-sale.
 * Dates are moved only at the end.
 */
export function addSampleOrders(school: School): void {
  const [user] = school.users;
  if (!user) return;
  const used = giveCoupon({ school, user }, couponNamed("立减5元"));
  // Three days ago, so this coupon has run out by the time it is handed over.
  const endsAt = Date.now() - 3 * dayLength;
  const missed = {
    ...couponNamed("满99减10"),
    id: 301,
    name: "开学季回馈券",
  };
  giveCoupon({ school, user }, missed, { endsAt });
  for (const [attr_id, number, daysAgo, state] of bought) {
    const call = {
      school,
      user,
      body: {
        type: "normal",
        product_id: Math.floor(attr_id / 10),
        attr_id,
        number,
        address_id: 1,
        pay_type: "wx",
        coupon_id: state === "paid" ? used.id : 0,
      },
    };
    const { order_id, payment } = createOrder(call);
    const order = findOrder(call, order_id);
    // An unpaid row gets neither call and stays as createOrder left it.
    if (state === "closed") cancel(order.sale);
    else if (state !== "unpaid") settle({ ...call, body: { payment } });
    // Shipping needs the payment above. Rows that are asked or refunded skip it, so their requests
    // concern goods not yet sent.
    if (["shipped", "received", "returning"].includes(state)) {
      merchantActs.ship?.(order);
    }
    if (state === "received") receive(order);
    // Undefined for states without an after-sale request, such as paid or shipped.
    const request = requests[state];
    if (request) {
      const { type, answer } = request;
      const selids = order.lines.map((line) => lineNumber(order, line));
      // The request covers all lines of the order, so the amount is worked out over the same
      // lines.
      const money = refundFor(order, order.lines);
      const reason = "不想要了";
      const body = { type, selids, money, reason, explain: reason };
      askAfterSale({ ...call, body }, order);
      if (answer) afterSaleActs[answer]?.(order);
    }
    // Shifted last, because the steps above ran just now. The 40-day row ends up made 40 days ago,
    // sent 39 and received 36.
    const { times } = order;
    times.made -= daysAgo * dayLength;
    // Only times that are already set are replaced, so an unpaid order gains no payment time.
    if (times.paid) times.paid = times.made + 60_000;
    if (times.sent) times.sent = times.made + dayLength;
    if (times.received) times.received = times.made + 4 * dayLength;
    for (const gift of gifts(call)) {
      // Compared by identity, since the same version occurs in several rows; a gift must move only
      // with its own order.
      if (order.lines.some((line) => line === gift.line)) {
        gift.until -= daysAgo * dayLength;
      }
    }
  }
  addVouchers({ school, user, body: {} });
}
