/** The shop's orders. `payments.ts` takes their money; what becomes of the goods is told here. */
import type {
  NewOrder,
  OrderLine,
  PaymentTicket,
  ShopOrder,
  ShopOrderStatus,
} from "../../src/common/api/order";
import type { ShopOrderFilter } from "../../src/common/api/order_types";
import { heldCoupons } from "../catalogue/coupons";
import { openLevel, giveSavingCard } from "../catalogue/members";
import { giveProduct } from "../catalogue/owned";
import { hasGoods, isGoods } from "../catalogue/parts";
import { giftsOf, priceOf } from "../catalogue/products";
import { addPurchase } from "../catalogue/reviews";
import { timeText } from "../dates";
import { findAddress } from "../families/address";
import { sumOf } from "../money";
import { findSale, points, salesOf, sell, type Sale } from "../payments";
import {
  numberOf,
  Refusal,
  textOf,
  userState,
  type School,
  type UserCall,
} from "../school";
import type { AfterSale } from "./after_sale";
import { billFor, type BillLine } from "./bill";
import { removeFromCart } from "./cart";
import { promiseGifts } from "./gifts";
import { checkStock, takeStock } from "./stock";

/**
 * After-sale requests, gifts and access to products refer to this very object, so a line must be
 * changed in place and not replaced by a copy.
 */
export interface ShopOrderLine extends BillLine {
  /** Its place in the order, from 1. */
  id: number;
  /** Earned by what it cost on the day. */
  points: number;
  /** A line that was refunded or exchanged is done with. */
  settledAs?: 8 | 9;
  /** Its pieces are for sale again. */
  isBack?: boolean;
}

export interface Order {
  /**
   * `lines` is left out because the order keeps its own, with ids and points added.
   */
  bill: Omit<ReturnType<typeof billFor>, "lines">;
  lines: ShopOrderLine[];
  /** Of the ledger; there from the moment the order can be seen. */
  sale: Sale;
  /** How far a paid order has come. */
  progress: Exclude<ShopOrderStatus, 0 | 5>;
  /**
   * `sent` is set at the first parcel. After-sale reads it to decide on the shipping fee and on
   * whether goods have to come back.
   */
  times: { made: number; paid?: number; sent?: number; received?: number };
  isReviewed: boolean;
  /** Who has shared what was bought, or 0. */
  sharerId: number;
  /** The latest last. */
  afterSales: AfterSale[];
}

/**
 * Kept in the order they were made; `ordersOf` turns them round for reading.
 */
const orders = userState((): Order[] => []);

const secondsToPay = 30 * 60;

/**
 * For goods that are shipped, as opposed to what is opened in the app.
 */
export const isEntity = ({ product }: BillLine) => hasGoods(product);

/** Points that the order earns. */
export const pointsOf = ({ lines }: Pick<Order, "lines">): number =>
  lines.reduce((sum, { points: earned }) => sum + earned, 0);

type OrderBody = { [Field in keyof NewOrder]?: unknown };

/** Makes an order of what the body names, for exactly what `billFor` says. */
export function createOrder(call: UserCall<OrderBody>): PaymentTicket {
  const { school, body } = call;
  // Called without `recommends`, so a coupon counts here only if the body names it.
  const { lines: billed, ...bill } = billFor(call);
  if (bill.needsAddress && !bill.address) throw new Refusal("请选择收货地址");
  // Points are rounded down for a single piece and then multiplied. At a price of 59, three pieces
  // earn 5 × 3 = 15, not 17. Reductions don't lower them, since the price on the card is used.
  const lines = billed.map((line, i) => ({
    ...line,
    id: i + 1,
    points: Math.floor(line.product.card.sale_price / 10) * line.count,
  }));
  // The student's own record of the coupon, needed because `hold` marks it as used.
  const coupon = heldCoupons(call).find(({ id }) => id === bill.coupon?.id);
  // Has no `sale` yet, as the ledger creates that in `sell`.
  const order: Unsold & Partial<Order> = {
    bill,
    lines,
    progress: lines.some(isEntity) ? 1 : 4,
    times: { made: Date.now() },
    isReviewed: false,
    sharerId: numberOf(body, "share_id"),
    afterSales: [],
  };

  // With 1 it takes the pieces and marks the coupon used; with -1 it undoes both. Sharing one
  // function keeps the two directions in step.
  function hold(sign: 1 | -1) {
    for (const { spec, count } of lines) {
      takeStock(school, spec.id, sign * count);
    }
    if (coupon) coupon.isUsed = sign > 0;
  }
  // The ledger gets the price and three callbacks: `hold` sets the goods aside, `release` gives
  // them back, and `deliver` hands over what was paid for.
  const ticket = sell(call, {
    title: lines.map(({ product }) => product.card.name).join("、"),
    price: bill.priceData.payAmount,
    closesAfter: secondsToPay,
    // Checks all lines before taking any. Otherwise a shortage in the second line would leave the
    // first one's pieces taken.
    hold() {
      for (const { product, spec, count } of lines) {
        checkStock(school, product, spec.id, count);
      }
      hold(1);
    },
    release: () => hold(-1),
    deliver: (sale) => deliver(call, order, sale),
  });
  // `deliver` is given its sale as an argument and so doesn't depend on this assignment.
  order.sale = findSale(call, ticket.order_id);
  // Comes after `sell`, so an order that was refused there never enters the list.
  orders(call).push(order as Order);
  // The last step, so a student whose order is refused finds the cart unchanged.
  removeFromCart(call, textOf(body, "cart_ids"));
  return ticket;
}

/**
 * What `deliver` may rely on: everything but the sale.
 */
type Unsold = Omit<Order, "sale">;

/**
 * Shared by the orders that `giveOrder` makes, so it must not be changed for one of them.
 */
const nothingToPay = {
  price: 0,
  shippingFee: 0,
  vipAmount: 0,
  savingAmount: 0,
  activityAmount: 0,
  vipDiscount: 0,
  vipDiscountAmount: 0,
  couponFee: 0,
  payAmount: 0,
};

/** What costs no money, as gifts and what points buy, is followed like any other order. `handOver` may refuse. */
export function giveOrder(
  call: UserCall,
  { product, spec, count }: Omit<BillLine, "price">,
  addressId: number,
  handOver: (line: ShopOrderLine) => void,
): Order {
  const needsAddress = hasGoods(product);
  if (needsAddress && !addressId) throw new Refusal("请选择收货地址");
  const address = needsAddress ? findAddress(call, addressId) : undefined;
  // Checked before the sale is made, so that missing stock leaves nothing in the ledger.
  checkStock(call.school, product, spec.id, count);
  // A copy with a price of zero. Changing `spec` itself would make the product free for everybody.
  const free: typeof spec = {
    ...spec,
    sale_price: 0,
    activity: { type: 0, act_price: 0 },
  };
  // The line earns no points, so there are none to take back later.
  const line = { id: 1, product, spec: free, count, price: 0, points: 0 };
  // Goes through the ledger at a price of 0, which gives the order an id like any other.
  // `handOver` gets the same line object that the order will keep.
  const { order_id } = sell(
    { ...call, body: { pay_type: "yue" } },
    { title: product.card.name, price: 0, deliver: () => handOver(line) },
  );
  // Taken after `sell`, so if `handOver` throws out of it, no pieces are gone and no order is
  // listed.
  takeStock(call.school, spec.id, count);
  const order: Order = {
    bill: {
      needsAddress,
      address,
      coupons: [],
      coupon: undefined,
      priceData: nothingToPay,
    },
    lines: [line],
    sale: findSale(call, order_id),
    progress: needsAddress ? 1 : 4,
    times: { made: Date.now(), paid: Date.now() },
    // Only buyers are asked for their opinion.
    isReviewed: true,
    sharerId: 0,
    afterSales: [],
  };
  orders(call).push(order);
  return order;
}

/**
 * Runs when the sale is paid. The body is still the one the order was made with, so the level and
 * card named there are opened now.
 */
function deliver(call: UserCall<OrderBody>, order: Unsold, { id }: Sale): void {
  order.times.paid = Date.now();
  for (const line of order.lines) {
    const { product, spec, count } = line;
    // Goods are shipped instead. The line is passed along so that `takeProducts` can later take
    // back what came with this one.
    if (!isGoods(product)) giveProduct(call, product, spec.id, line);
    promiseGifts(call, line);
    addPurchase(call, product, count);
  }
  const levelId = numberOf(call.body, "level_id");
  if (levelId) openLevel(call, levelId, textOf(call.body, "valid_date"));
  const cardId = numberOf(call.body, "card_id");
  if (cardId) giveSavingCard(call, cardId);
  const earned = pointsOf(order);
  // Booked under the id of the sale, as the deduction after a refund is.
  if (earned) points.change(call, earned, "购买商品", id);
}

/* ---------- reading ---------- */

/** The student's orders, the newest first. */
export function ordersOf(call: UserCall): Order[] {
  // Closes those that nobody has paid in time.
  salesOf(call.school);
  // `reverse` works in place, so it needs a copy; otherwise the stored list would turn round at
  // every reading.
  return [...orders(call)].reverse();
}

/**
 * Looks among the student's own orders, so the id of someone else's is refused as if it didn't
 * exist.
 */
export function findOrder(call: UserCall, id: number): Order {
  const order = ordersOf(call).find(({ sale }) => sale.id === id);
  if (!order) throw new Refusal("订单不存在");
  return order;
}

/** Any student's, for the merchant. */
export function orderOfSale(school: School, id: number): Order {
  // The ledger knows whose sale it is. With that user the order is then found in the same way as
  // for the student.
  const sale = salesOf(school).find((each) => each.id === id);
  if (!sale) throw new Refusal("订单不存在");
  return findOrder({ school, user: sale.user, body: {} }, id);
}

/**
 * The state of the sale goes first, because `progress` is set when the order is made: an unpaid
 * parcel already has 1 there but is reported as 0.
 */
export function statusOf({ sale, progress }: Order): ShopOrderStatus {
  if (sale.state === "unpaid") return 0;
  return sale.state === "closed" ? 5 : progress;
}

/**
 * Groups the statuses for the tabs of the order list: partly shipped orders still count as
 * unshipped, and 6 to 9 are the after-sale ones.
 */
const filters: Record<ShopOrderFilter, (order: Order) => boolean> = {
  all: () => true,
  unpay: (order) => statusOf(order) === 0,
  unship: (order) => [1, 2].includes(statusOf(order)),
  unrecive: (order) => statusOf(order) === 3,
  uncomment: (order) => statusOf(order) === 4 && !order.isReviewed,
  refund: (order) => [6, 7, 8, 9].includes(statusOf(order)),
};

export function matches(order: Order, filter: string): boolean {
  // A filter with no entry shows everything instead of failing.
  return (filters[filter as ShopOrderFilter] ?? filters.all)(order);
}

/**
 * A step that hasn't happened is shown as an empty text.
 */
const timeOf = (time: number | undefined) => (time ? timeText(time) : "");
const mark = (is: boolean) => (is ? 1 : 0);

/** By which after-sale and reviews name a line. */
export const lineNumber = ({ sale }: Order, { id }: ShopOrderLine): number =>
  sale.id * 100 + id;

/**
 * A settled line shows its own 8 or 9 while the rest of the order goes on. `is_refund` marks the
 * lines of the latest request, compared as objects.
 */
function lineOnWire(order: Order, line: ShopOrderLine): OrderLine {
  const { product, spec, count } = line;
  const { is_presale = 0 } = product.card;
  return {
    id: lineNumber(order, line),
    od_id: lineNumber(order, line),
    product: {
      ...product.card,
      open_presale: is_presale,
      expect_shipping_time: is_presale ? "两周内" : "",
    },
    product_id: product.id,
    attr_id: spec.id,
    specs_name: spec.name,
    sale_price: priceOf(spec),
    num: count,
    order_status: line.settledAs ?? statusOf(order),
    cancomment: mark(statusOf(order) === 4 && !order.isReviewed),
    is_refund: mark(!!order.afterSales.at(-1)?.lines.includes(line)),
  };
}

export function orderOnWire(order: Order): ShopOrder {
  const { sale, bill, lines, times, isReviewed } = order;
  const { priceData, needsAddress, address } = bill;
  // Worked out once, since the time left to pay is shown for status 0 alone. There, 90.2 seconds
  // become 91, and a time that has passed becomes 0.
  const status = statusOf(order);
  return {
    id: sale.id,
    order_no: `QV20260${sale.id}`,
    status,
    detail: lines.map((line) => lineOnWire(order, line)),
    gifts: lines.flatMap(({ product }) => giftsOf(product)),
    order_price: priceData.price,
    shipping_fee: priceData.shippingFee,
    vip_level_fee: priceData.vipAmount,
    card_fee: priceData.savingAmount,
    discount: sumOf([
      priceData.activityAmount,
      priceData.vipDiscountAmount,
      priceData.couponFee,
    ]),
    pay_price: sale.price,
    overtime: status
      ? 0
      : Math.max(0, Math.ceil((sale.closesAt - Date.now()) / 1000)),
    create_time: timeText(times.made),
    payment_time: timeOf(times.paid),
    send_time: timeOf(times.sent) || 0,
    confirm_time: timeOf(times.received),
    express_info: times.sent ? { name: "顺丰速运", no: `SF10${sale.id}` } : "",
    user_address: needsAddress ? address : undefined,
    hasrefund: order.afterSales.length,
    // Without money there is none to give back.
    is_settle: mark(sale.price === 0),
    hasEntity: mark(lines.some(isEntity)),
    allEntity: mark(lines.every(isEntity)),
    is_comment: mark(isReviewed),
    cancomment: mark(status === 4 && !isReviewed),
  };
}

/* ---------- what becomes of paid orders ---------- */

export function receive(order: Order): void {
  // A partly shipped order, at 2, can't be received yet.
  if (statusOf(order) !== 3) throw new Refusal("订单尚未发货");
  order.progress = 4;
  order.times.received = Date.now();
}

function send(order: Order, progress: 2 | 3): void {
  // Allows a second call after 2, so an order can be shipped in part and then completed.
  if (![1, 2].includes(statusOf(order))) throw new Refusal("订单不能发货");
  order.progress = progress;
  // `??=` keeps the time of the first parcel when `ship` follows `shipPart`.
  order.times.sent ??= Date.now();
}

/** What the merchant does with an order, by its name in `/sample/merchant`. */
export const merchantActs: Record<string, (order: Order) => void> = {
  shipPart: (order) => send(order, 2),
  ship: (order) => send(order, 3),
};

/**
 * Lists the newest event first, with the signature on top once the order was received.
 */
export function trackOf({ bill, times }: Order) {
  const { sent, received } = times;
  if (!sent) return [];
  // The second part of a region joined by "-", so "A-B-C" gives "B". Without an address or a
  // second part the city stays empty.
  const city = bill.address?.region.split("-")[1] ?? "";
  return [
    ...(received
      ? [
          {
            status: "已签收",
            time: timeText(received),
            content: "您的快件已签收，感谢使用。",
          },
        ]
      : []),
    {
      status: "运输中",
      time: timeText(sent),
      content: `快件已从杭州转运中心发出，正发往${city}。`,
    },
    { status: "已揽收", time: timeText(sent), content: "顺丰速运已收取快件。" },
  ];
}
