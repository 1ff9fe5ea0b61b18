/** What the sample student has bought already, so that every kind of order can be looked at. */
import { cancel, settle } from "../payments";
import type { School } from "../school";
import { createOrder, findOrder, merchantActs, receive } from "./orders";

const day = 86_400_000;

/** Versions with their counts, days since, and how far they have come, the oldest first. */
const bought = [
  [1061, 1, 40, "received"],
  [1021, 2, 21, "closed"],
  [3041, 1, 12, "paid"],
  [1011, 1, 6, "shipped"],
  [1031, 3, 2, "paid"],
  [1021, 1, 0, "unpaid"],
] as const;

export function addSampleOrders(school: School): void {
  const [user] = school.users;
  if (!user) return;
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
      },
    };
    const { order_id, payment } = createOrder(call);
    const order = findOrder(call, order_id);
    if (state === "closed") cancel(order.sale);
    else if (state !== "unpaid") settle({ ...call, body: { payment } });
    if (state === "shipped" || state === "received") {
      merchantActs.ship?.(order);
    }
    if (state === "received") receive(order);
    const { times } = order;
    times.made -= daysAgo * day;
    if (times.paid) times.paid = times.made + 60_000;
    if (times.sent) times.sent = times.made + day;
    if (times.received) times.received = times.made + 4 * day;
  }
}
