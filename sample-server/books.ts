/** What must be true of a school at any moment, whatever was bought, refused, cancelled or tapped twice. */
import { heldCoupons, isExpired } from "./catalogue/coupons";
import { holdings } from "./catalogue/holdings";
import { pointsGoods, withPointsStock } from "./catalogue/points_goods";
import { openedBy } from "./catalogue/parts";
import { productOfSpec, redeemCodes } from "./catalogue/redeem_codes";
import { sumOf } from "./money";
import { checkLedger, points, type Owner } from "./payments";
import type { School } from "./school";
import { gifts, isOpen } from "./shop/gifts";
import { ordersOf, pointsOf, statusOf, type Order } from "./shop/orders";
import { specNow, taken } from "./shop/stock";
import { voucherOrders } from "./shop/voucher_orders";

/** Throws when the books don't add up. For tests, after any step. */
export function checkBooks(school: School): void {
  // Runs before anything is gathered, so an error from the ledger ends the check on its own and
  // the list below is never built.
  checkLedger(school);
  // Faults are collected and thrown together at the end, so one failing test shows every figure
  // that is off.
  const faults: string[] = [];
  function expect(what: string, found: number, due: number): void {
    // The comparison is strict and without tolerance, so amounts must agree to the last digit, and
    // a NaN on either side counts as a fault.
    if (found !== due) faults.push(`${what}: ${found} in place of ${due}`);
  }
  const callers = school.users.map((user) => ({ school, user, body: {} }));
  for (const call of callers) {
    const orders = ordersOf(call);
    // Orders of status 5 use no coupon here, just as they hold no pieces in checkStock.
    const holders = orders.filter((order) => statusOf(order) !== 5);
    for (const { id, isUsed } of heldCoupons(call)) {
      const uses = holders.filter(({ bill }) => bill.coupon?.id === id);
      // A used coupon must stand in exactly one remaining order and an unused one in none. A
      // coupon spent on two orders shows as 2 in place of 1.
      expect(`uses of coupon ${id}`, uses.length, isUsed ? 1 : 0);
    }
    orders.forEach((order) => checkOrder(order, expect));
    checkVouchers(call, expect);
  }
  // Stock is shared by the whole school, so the orders of all students are pooled before pieces
  // are counted.
  checkStock(school, callers.flatMap(ordersOf), expect);
  checkCodes(school, expect);
  if (faults.length) throw new Error(faults.join("\n"));
}

type Expect = (what: string, found: number, due: number) => void;

function checkOrder(order: Order, expect: Expect): void {
  const { sale, bill, lines, afterSales } = order;
  const name = `order ${sale.id}`;
  const { payAmount, shippingFee, vipAmount, savingAmount } = bill.priceData;
  const prices = lines.map(({ price }) => price);
  const fees = [shippingFee, vipAmount, savingAmount];
  expect(`price of ${name}`, sale.price, payAmount);
  // Everything is added, so a deduction must already be in the line prices or carry a minus sign
  // to make this sum meet payAmount.
  expect(`lines of ${name}`, sumOf([...prices, ...fees]), payAmount);
  const refunds = afterSales.filter(({ stage }) => stage === "refunded");
  const refunded = sumOf(refunds.map(({ money }) => money));
  expect(`refunds of ${name}`, sale.refunded, refunded);

  const isPaid = sale.state === "paid" || sale.state === "refunded";
  // Takes only the positive rows of this very sale. Points withdrawn later don't lower what was
  // earned, which is why a refunded sale is still due its full points.
  const earned = points
    .rows(sale)
    .filter(({ saleId, amount }) => saleId === sale.id && amount > 0)
    .map(({ amount }) => amount);
  expect(`points of ${name}`, sumOf(earned), isPaid ? pointsOf(order) : 0);
  for (const line of lines) {
    const { product, settledAs } = line;
    const isTheirs = isPaid && settledAs !== 8;
    // Compares the line object itself, not just the product, so two lines with the same product
    // must each have a holding of their own.
    const held = holdings(sale).filter(
      (each) => each.line === line && each.productId === product.id,
    );
    // Goods, coupons and memberships are no products that one opens.
    const opens = product.type > 2;
    expect(`${product.id} of ${name}`, held.length, isTheirs && opens ? 1 : 0);
    // Gifts are looked at only for lines the student doesn't have, unpaid or settled as 8: none of
    // their gifts may still be open.
    if (isTheirs) continue;
    const open = gifts(sale).filter(
      (gift) => gift.line === line && isOpen(gift),
    );
    expect(`open gifts of ${name}`, open.length, 0);
  }
}

/** Each paid order has brought its coupons once, and no coupon says it was bought without having been paid for. */
function checkVouchers(owner: Owner, expect: Expect): void {
  const held = heldCoupons(owner);
  let promised = 0;
  for (const { voucher, sale } of voucherOrders(owner)) {
    const copies = held.filter(({ orderId }) => orderId === sale.id);
    // Goes by paidFrom and not by the state, so a refunded order still accounts for the coupons it
    // once brought. They stay in the list, but below none of them may be open.
    const due = sale.paidFrom ? voucher.user_receive_number : 0;
    promised += due;
    expect(`coupons of order ${sale.id}`, copies.length, due);
    if (sale.state !== "refunded") continue;
    const open = copies.filter((each) => !each.isUsed && !isExpired(each));
    expect(`open coupons of refunded order ${sale.id}`, open.length, 0);
  }
  const bought = held.filter(({ orderId }) => orderId);
  // The loop sees only coupons that name a known voucher order. This total also finds strays: with
  // 3 promised and a fourth coupon naming some other order, it reports 4 in place of 3.
  expect(`coupons bought by ${owner.user.id}`, bought.length, promised);
}

function checkStock(school: School, orders: Order[], expect: Expect): void {
  const pieces = new Map<number, number>();
  for (const order of orders) {
    for (const { product, spec, count, isBack } of order.lines) {
      const isOut = statusOf(order) !== 5 && !isBack;
      pieces.set(spec.id, (pieces.get(spec.id) ?? 0) + (isOut ? count : 0));
      const { stock_num = 0 } = specNow(school, product, spec.id);
      // Turns "not below zero" into an equality: a stock of 5 gives 0 and passes, a stock of -2
      // gives -2 and is reported.
      expect(`missing pieces of ${spec.id}`, Math.min(0, stock_num), 0);
    }
  }
  for (const [specId, count] of taken(school)) {
    expect(`sold pieces of ${specId}`, count, pieces.get(specId) ?? 0);
  }
  for (const { id, stock_num } of pointsGoods.map(withPointsStock(school))) {
    expect(`missing points goods ${id}`, Math.min(0, stock_num), 0);
  }
}

function checkCodes(school: School, expect: Expect): void {
  const { codes, redemptions } = redeemCodes(school);
  for (const code of codes) {
    const uses = redemptions.filter((each) => each.code === code);
    const students = new Set(uses.map(({ userId }) => userId));
    // The set drops repeats, so a student who redeemed the same code twice gives 1 in place of 2.
    expect(`students of code ${code.code}`, students.size, uses.length);
    // Only the excess counts: 5 uses with a limit of 3 give 2, and 2 uses give 0.
    const tooMany = Math.max(0, uses.length - code.limit);
    expect(`uses too many of code ${code.code}`, tooMany, 0);
  }
  for (const redemption of redemptions) {
    const user = school.users.find(({ id }) => id === redemption.userId);
    if (!user) continue;
    // What is due is worked out anew from the specs of the code. A code without specs must have
    // opened nothing.
    const due = (redemption.code.specs ?? [])
      .map(productOfSpec)
      .flatMap(openedBy);
    // Holdings are matched by the redemption object, so the same product owned through an order or
    // another code isn't counted here.
    const held = holdings({ school, user }).filter(
      ({ line }) => line === redemption,
    );
    const name = `products of code ${redemption.code.code}`;
    expect(name, held.length, due.length);
  }
}
