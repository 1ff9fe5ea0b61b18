/** What must be true of a school at any moment, whatever was bought, refused, cancelled or tapped twice. */
import { heldCoupons } from "./catalogue/coupons";
import { checkLedger } from "./payments";
import type { School } from "./school";
import { ordersOf, statusOf } from "./shop/orders";
import { specNow } from "./shop/stock";

/** Throws when the books don't add up. For tests, after any step. */
export function checkBooks(school: School): void {
  checkLedger(school);
  const faults: string[] = [];
  for (const user of school.users) {
    const call = { school, user, body: {} };
    const orders = ordersOf(call);
    const holders = orders.filter((order) => statusOf(order) !== 5);
    for (const { id, isUsed } of heldCoupons(call)) {
      const uses = holders.filter(({ bill }) => bill.coupon?.id === id).length;
      if (uses !== (isUsed ? 1 : 0)) faults.push(`coupon ${id}: ${uses} uses`);
    }
    for (const { sale, bill, lines } of orders) {
      const { payAmount, shippingFee, vipAmount, savingAmount } =
        bill.priceData;
      const due = lines.reduce(
        (sum, { price }) => sum + price,
        shippingFee + vipAmount + savingAmount,
      );
      if (sale.price !== payAmount || Math.abs(due - payAmount) > 0.001) {
        faults.push(`order ${sale.id}: ${sale.price}, lines ${due}`);
      }
      for (const { product, spec } of lines) {
        const left = specNow(school, product, spec.id).stock_num ?? 0;
        if (left < 0) faults.push(`${spec.name} of ${product.id}: ${left}`);
      }
    }
  }
  if (faults.length) throw new Error(faults.join("\n"));
}
