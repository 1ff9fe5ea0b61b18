/*
 * Shows a student's wallet and sells credit for it, either as a fixed package or as an amount of
 * the student's own. Each recharge goes through sell, whose deliver callback hands out the gifts.
 * Purchases in the phone's own shop take a second path: createOrder stores the sale under its own
 * order number, and setOrderStatus later settles it with the transaction reported.
 */
import type {
  RechargePackage,
  WalletLogEntry,
} from "../../src/common/api/wallet";
import { giveCoupons, grant } from "../catalogue/coupons";
import { findProduct } from "../catalogue/products";
import { timeText } from "../dates";
import { defineHandlers } from "../handlers";
import { toCents } from "../money";
import {
  findSale,
  points,
  sell,
  settle,
  wallet,
  type Owner,
  type Sale,
} from "../payments";
import {
  numberOf,
  pageOf,
  Refusal,
  requiredText,
  schoolState,
  signedIn,
  textOf,
  type UserCall,
} from "../school";

/**
 * Whatever is in more wins over the defaults, since it is spread last. coupon_num adds up the num
 * of each grant, so grants of 2 and 1 give 3.
 */
function rechargePackage(
  id: number,
  price: number,
  more: Partial<RechargePackage> = {},
): RechargePackage {
  const coupons = more.coupons ?? [];
  return {
    id,
    name: `储值${price}元`,
    price,
    is_default: 0,
    ios_product_id: `wallet.recharge.${price}`,
    coupons,
    coupon_num: coupons.reduce((sum, { num }) => sum + num, 0),
    gift_integral: 0,
    use_notice:
      "1. 储值金额可用于购买网校内的全部商品，不可提现。\n2. 赠送的优惠券和积分在付款后立即到账。\n3. 余额长期有效，可在“交易记录”中查看每一笔变动。",
    ...more,
  };
}

/** No two of one price: by it the app says which is bought. */
export const rechargePackages = schoolState((): RechargePackage[] => [
  rechargePackage(1, 50),
  rechargePackage(2, 100, { name: "学习起步", gift_integral: 50 }),
  rechargePackage(3, 300, {
    name: "备考无忧",
    is_default: 1,
    coupons: [grant("满99减10", 2), grant("满299减100", 1)],
    gift_integral: 200,
  }),
  rechargePackage(4, 500, {
    name: "全年畅学",
    coupons: [
      grant("满299减100", 2),
      grant(
        "满1000减200",
        1,
        [401, 402].map((id) => findProduct(id).card),
      ),
    ],
    gift_integral: 500,
  }),
]);

/** What is bought in the phone's own shop, by order number, with the transaction that has paid it. */
const phoneShopOrders = schoolState(
  () => new Map<string, { sale: Sale; transaction?: string }>(),
);

/**
 * An unknown number and another student's order both give undefined, so callers treat them alike.
 */
function phoneShopOrder({ school, user }: Owner, orderNo: string) {
  const order = phoneShopOrders(school).get(orderNo);
  return order?.sale.user.id === user.id ? order : undefined;
}

function ownAmount(text: string): number {
  const amount = Number(text);
  // Written as a negated whole so that NaN fails too: "abc" becomes NaN and empty text becomes 0,
  // and both are refused. Exactly 50000 still passes. An amount that toCents would change is
  // refused.
  if (!(amount > 0 && amount <= 50_000 && amount === toCents(amount))) {
    throw new Refusal("储值金额不正确");
  }
  return amount;
}

/** A package is known by its price, and by how the phone is named beside it. */
function orderedRecharge(call: UserCall): Partial<RechargePackage> {
  const { school, body } = call;
  // The presence of is_ios decides, not its value. An own amount returns just a price, so it
  // brings no coupons or points even if it equals a package's price.
  if (!("is_ios" in body)) return { price: ownAmount(textOf(body, "price")) };
  const price = numberOf(body, "price");
  const found = rechargePackages(school).find((each) => each.price === price);
  if (!found) throw new Refusal("该储值套餐已下架，请重新选择");
  return found;
}

export const handlers = defineHandlers({
  "/wallet/myWallet": signedIn((call) => ({
    user_money: wallet.balance(call),
  })),
  "/wallet/index": signedIn((call) => {
    const list = rechargePackages(call.school);
    return {
      user_money: wallet.balance(call),
      list,
      product_ids: list.map(({ ios_product_id }) => ios_product_id),
    };
  }),
  "/wallet/log": signedIn((call) => {
    const type = textOf(call.body, "type");
    const rows = wallet
      .rows(call)
      .filter(({ amount }) => type === "all" || amount > 0 === (type === "add"))
      .map(({ amount, reason, at }): WalletLogEntry => ({
        remark: reason,
        amount,
        create_time: timeText(at),
      }));
    // Reversing works in place, but on the array that map has just made, so the wallet's own rows
    // keep their order.
    return pageOf(rows.reverse(), call.body);
  }),
  "/wallet/createOrder": signedIn((call) => {
    const {
      price = 0,
      coupons = [],
      gift_integral = 0,
    } = orderedRecharge(call);
    const ticket = sell(call, {
      title: "余额储值",
      price,
      credit: price,
      phoneOnly: true,
      deliver({ id }) {
        giveCoupons(call, coupons);
        if (gift_integral) points.change(call, gift_integral, "储值赠送", id);
      },
    });
    // Stricter than the test in orderedRecharge: only a literal true gets an order number of the
    // phone's shop.
    if (call.body.is_ios !== true) return ticket;
    // Phones remember it for longer than this school may run.
    const order_no = `CZ${Date.now()}${ticket.order_id}`;
    const sale = findSale(call, ticket.order_id);
    phoneShopOrders(call.school).set(order_no, { sale });
    return { ...ticket, payment: { order_no } };
  }),
  /** Also for one that is stored already: its report may have gone through with only the answer lost. */
  "/wallet/getOrderIsDone": signedIn((call) =>
    phoneShopOrder(call, requiredText(call.body, "order_no")) ? 1 : 0,
  ),
  "/wallet/setOrderStatus": signedIn((call) => {
    const transaction = requiredText(call.body, "transactionIdentifier");
    const order = phoneShopOrder(call, requiredText(call.body, "order_no"));
    if (!order) throw new Refusal("订单不存在");
    // The same report sent twice succeeds without settling again, so the credit and gifts come
    // once.
    if (order.transaction === transaction) return;
    // One transaction pays for one order, so the search covers the orders of all students in this
    // school.
    const all = [...phoneShopOrders(call.school).values()];
    if (
      order.transaction ||
      all.some((each) => each.transaction === transaction)
    ) {
      throw new Refusal("该订单或交易已入账");
    }
    settle({ ...call, body: { payment: order.sale.payment } });
    // Noted only after settle has returned: if it throws, the order stays open and can be reported
    // again.
    order.transaction = transaction;
  }),
  /** The stand-in for the phone payment reports here that it was paid. */
  "/sample/settlePayment": settle,
});
