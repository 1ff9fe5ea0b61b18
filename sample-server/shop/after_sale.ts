/** What students ask for once an order is paid, money or other goods, and what the merchant makes of it. */
import type {
  AfterSaleLogRow,
  AfterSaleRecord,
  AfterSaleRequest,
  ShopOrder,
} from "../../src/common/api/order";
import { takeProducts } from "../catalogue/owned";
import { dayLength, timeText } from "../dates";
import { sumOf } from "../money";
import { points, refund } from "../payments";
import {
  numberOf,
  Refusal,
  requiredText,
  schoolState,
  textOf,
  type UserCall,
} from "../school";
import { withdrawGifts } from "./gifts";
import {
  findOrder,
  isEntity,
  lineNumber,
  ordersOf,
  pointsOf,
  statusOf,
  type Order,
  type ShopOrderLine,
} from "./orders";
import { takeStock } from "./stock";

/** As `refund_status`. The app has no words for the last three: they end a request without money. */
const stages = {
  asked: 1,
  refunded: 2,
  sendBack: 108,
  sentBack: 110,
  arrived: 113,
  replaced: 114,
  exchanged: 3,
  refused: 4,
  withdrawn: 5,
};
/**
 * A returned parcel takes a request from `asked` through `sendBack`, `sentBack` and `arrived`.
 * After that it is `refunded`, or `replaced` and then `exchanged`. When no goods have to come
 * back, `asked` leads straight to the money or the replacement.
 */
type Stage = keyof typeof stages;

const stageNames: Record<Stage, string> = {
  asked: "等待商家处理",
  refunded: "退款完成",
  sendBack: "商家已同意，等待买家寄回",
  sentBack: "买家已寄回，等待商家收货",
  arrived: "商家已收货，等待处理",
  replaced: "商家已寄出新商品",
  exchanged: "换货完成",
  refused: "商家已拒绝",
  withdrawn: "买家已撤销",
};

/**
 * Keyed by the `type` number of the request body. `askAfterSale` refuses a number that has no
 * entry here.
 */
const kinds: Record<number, { type: AfterSaleRecord["type"]; name: string }> = {
  1: { type: "REFUND", name: "仅退款" },
  2: { type: "RETURN", name: "退货退款" },
  3: { type: "BARTER", name: "换货" },
};

/**
 * Requests stay in `order.afterSales` after they end, the latest last. One with no `endedAt` is
 * under way, and a new one can't be made beside it.
 */
export interface AfterSale {
  id: number;
  kind: number;
  stage: Stage;
  /**
   * The order's own line objects, not copies, so `end` settles them for the order as well.
   */
  lines: ShopOrderLine[];
  /**
   * Fixed when the request is made, and 0 for an exchange.
   */
  money: number;
  reason: string;
  madeAt: number;
  endedAt?: number;
  /** Where the order goes on once the request has ended. */
  before: Order["progress"];
  /**
   * In milliseconds, and 0 until the merchant agrees to a return. It keeps its value in later
   * stages, which is how `recordOf` knows that there was an agreement.
   */
  sendBackUntil: number;
  returnShipping?: { express: string; number: string };
}

/**
 * Counted for the school, not for a student, as `sendBack` finds a request by its id alone. The
 * first request gets 8001.
 */
const counter = schoolState(() => ({ made: 0 }));

/* ---------- asking ---------- */

const openLines = ({ lines }: Order) =>
  lines.filter(({ settledAs }) => !settledAs);

function chosenLines(order: Order, numbers: unknown): ShopOrderLine[] {
  const wanted = Array.isArray(numbers) ? numbers.map(Number) : [];
  return openLines(order).filter((line) =>
    wanted.includes(lineNumber(order, line)),
  );
}

/** What was paid for the lines; with the last of them also for a parcel that was never sent. */
export function refundFor(order: Order, lines: ShopOrderLine[]): number {
  // Lines settled earlier no longer count, so the fee goes with whichever request takes the rest.
  // With lines of 30 and 20 and a fee of 8, none of it sent, refunding the first gives 30 and the
  // second later 28.
  const isAll = lines.length > 0 && lines.length === openLines(order).length;
  const shipping =
    isAll && !order.times.sent ? order.bill.priceData.shippingFee : 0;
  return sumOf([...lines.map(({ price }) => price), shipping]);
}

/**
 * The amount that `askAfterSale` will expect for the same numbers when money is wanted.
 */
export const chosenRefund = (order: Order, numbers: unknown) =>
  refundFor(order, chosenLines(order, numbers));

export function askAfterSale(
  { school, body }: UserCall<{ [Field in keyof AfterSaleRequest]?: unknown }>,
  order: Order,
): void {
  // From 1 to 4 the order is paid and has no request under way. A request sets 6 and later 7, so
  // this check also keeps a second one from starting beside the first.
  const status = statusOf(order);
  const { sale, bill } = order;
  // What is digital or was free can't be given back.
  if (status < 1 || status > 4 || !bill.needsAddress || !sale.price) {
    throw new Refusal("订单不能申请售后");
  }
  const kind = numberOf(body, "type");
  if (!kinds[kind]) throw new Refusal("请选择售后类型");
  const lines = chosenLines(order, body.selids);
  if (!lines.length) throw new Refusal("请选择退款商品");
  // The amount in the body is compared, never used to work out a refund. It must match what the
  // lines cost here, or be 0 for an exchange.
  const money = numberOf(body, "money");
  if (money !== (kind === 3 ? 0 : refundFor(order, lines))) {
    throw new Refusal("退款金额不正确");
  }
  // The explanation is asked for but not stored with the request.
  requiredText(body, "explain");
  order.afterSales.push({
    id: 8001 + counter(school).made++,
    kind,
    stage: "asked",
    lines,
    money,
    reason: textOf(body, "reason"),
    madeAt: Date.now(),
    before: order.progress,
    sendBackUntil: 0,
  });
  // Set last, because `before` has to hold the old value. While it is 6, `send` and `receive` in
  // `orders.ts` refuse the order.
  order.progress = 6;
}

/** The request under way. */
function current(order: Order): AfterSale {
  // Looking at the last one is enough, since `askAfterSale` adds no other until it has ended.
  const request = order.afterSales.at(-1);
  if (!request || request.endedAt) throw new Refusal("没有进行中的售后");
  return request;
}

/**
 * Closes the request and decides where the order goes on. Without `settledAs`, as after a refusal
 * or a withdrawal, the lines stay open and can be asked for again.
 */
function end(order: Order, stage: Stage, settledAs?: 8 | 9): void {
  const request = current(order);
  request.stage = stage;
  request.endedAt = Date.now();
  if (settledAs) for (const line of request.lines) line.settledAs = settledAs;
  // Counted after the lines were settled; earlier, the ones just refunded would still seem open.
  const left = openLines(order);
  // The order itself becomes 8 or 9 once its last line is settled, and takes the value of that
  // last request.
  if (settledAs && !left.length) order.progress = settledAs;
  // Without goods there is nothing left to send.
  else order.progress = left.some(isEntity) ? request.before : 4;
}

/**
 * Possible until the parcel is on its way back. The order then returns to the progress it had
 * before.
 */
export function withdraw(order: Order): void {
  const { stage } = current(order);
  if (stage !== "asked" && stage !== "sendBack") {
    throw new Refusal("商家处理中，不能撤销");
  }
  end(order, "withdrawn");
}

/**
 * The app names the request, not the order, so the student's orders are searched for one whose
 * latest request has this id.
 */
export function sendBack(call: UserCall, requestId: number): void {
  const { body } = call;
  const order = ordersOf(call).find(
    ({ afterSales }) => afterSales.at(-1)?.id === requestId,
  );
  if (!order || current(order).stage !== "sendBack") {
    throw new Refusal("无需寄回商品");
  }
  // Both texts are read before anything is assigned. If one is refused, the request stays at
  // `sendBack`.
  Object.assign(current(order), {
    stage: "sentBack",
    returnShipping: {
      express: requiredText(body, "express"),
      number: requiredText(body, "number"),
    },
  });
}

/** False when nothing was exchanged: then the order itself has arrived. */
export function receiveExchange(order: Order): boolean {
  // Doesn't use `current`, which would throw for an order that never had a request.
  if (order.afterSales.at(-1)?.stage !== "replaced") return false;
  end(order, "exchanged", 9);
  return true;
}

/* ---------- the merchant's answers ---------- */

const sendBackTime = 7 * dayLength;

/**
 * An order that was never sent has nothing to return, whatever kind was asked for.
 */
const goodsComeBack = (order: Order, { kind }: AfterSale) =>
  kind !== 1 && order.times.sent !== undefined;

function need(isRight: boolean): void {
  if (!isRight) throw new Refusal("售后状态不符");
}

/** Once nothing is on its way any more. */
function needSettled(order: Order, request: AfterSale): void {
  // A refund or a replacement has to wait for `arrived` if goods come back, and can follow `asked`
  // at once if not.
  need(request.stage === (goodsComeBack(order, request) ? "arrived" : "asked"));
}

/** Stock, access, gifts and points go where they came from. */
function takeBack(order: Order, { kind, lines }: AfterSale): void {
  const { sale } = order;
  for (const line of lines) {
    // With a plain refund after shipping the student keeps the goods, so their pieces don't return
    // to stock.
    line.isBack = kind === 2 || !order.times.sent;
    if (line.isBack) takeStock(sale.school, line.spec.id, -line.count);
    takeProducts(sale, line);
    withdrawGifts(sale, line);
  }
  // Points may have been spent since. If the lines earned 50 and 30 are left, 30 are taken, and
  // the balance doesn't fall below zero.
  const earned = Math.min(pointsOf({ lines }), points.balance(sale));
  if (earned) points.change(sale, -earned, "商品退款", sale.id);
}

/** By their names in `/sample/merchant`. */
export const afterSaleActs: Record<string, (order: Order) => void> = {
  // Opens the seven days for sending back. A request without returning goods is answered with
  // `refund` or `sendReplacement` directly.
  agreeReturn(order) {
    const request = current(order);
    need(request.stage === "asked" && goodsComeBack(order, request));
    request.stage = "sendBack";
    request.sendBackUntil = Date.now() + sendBackTime;
    order.progress = 7;
  },
  receiveReturn(order) {
    const request = current(order);
    need(request.stage === "sentBack");
    request.stage = "arrived";
  },
  refund(order) {
    const request = current(order);
    need(request.kind !== 3);
    needSettled(order, request);
    // This is the imported `refund`, not the method around it. It comes before the changes to the
    // order, so if it throws the request is still open.
    refund(order.sale, request.money);
    // `end` looks the request up through `current`, which is why it may run just once. `takeBack`
    // works with the reference taken above.
    end(order, "refunded", 8);
    takeBack(order, request);
  },
  // The request stays open until `receiveExchange` ends it on arrival.
  sendReplacement(order) {
    const request = current(order);
    need(request.kind === 3);
    needSettled(order, request);
    request.stage = "replaced";
    order.progress = 7;
  },
  refuse(order) {
    const { stage } = current(order);
    // Between these two stages the parcel is on its way or expected, and the merchant has already
    // agreed.
    need(stage === "asked" || stage === "arrived");
    end(order, "refused");
  },
};

/* ---------- reading ---------- */

function numberText({ id }: AfterSale): string {
  return `SH2026${id}`;
}

/**
 * Shows the latest request even after it has ended, and nothing for an order that never had one.
 */
function recordOf(order: Order): AfterSaleRecord | undefined {
  const request = order.afterSales.at(-1);
  if (!request) return undefined;
  const { id, kind, stage, reason, money, madeAt, returnShipping } = request;
  // The stage can't tell this, as it moves on after the agreement. The return address stays
  // visible through this value. Of the time to send back, 90.2 seconds are shown as 91, and a
  // passed date as 0.
  const isAgreed = request.sendBackUntil > 0;
  return {
    id,
    type: kinds[kind]?.type ?? "REFUND",
    refund_status: stages[stage],
    reason,
    money,
    create_time: timeText(madeAt),
    refund_no: numberText(request),
    morerefundbacktime:
      stage === "sendBack"
        ? Math.max(0, Math.ceil((request.sendBackUntil - Date.now()) / 1000))
        : 0,
    refund_address_id: isAgreed ? 1 : 0,
    back_address: isAgreed ? "浙江省杭州市余杭区文一西路 998 号 3 号仓" : "",
    back_name: isAgreed ? "售后部" : "",
    back_phone: isAgreed ? "0571-88001234" : "",
    is_agree: isAgreed ? 1 : 0,
    return_shipping: returnShipping ?? null,
  };
}

/** What `show_refund_text` adds to an order. */
export const afterSaleText: Record<
  number,
  (order: Order) => Partial<ShopOrder>
> = {
  // For an order about to be asked about: the sum offered covers the lines still open.
  1: (order) => ({
    refundtext: ["不想要了", "商品与描述不符", "收到商品破损", "发错或漏发"],
    can_refund_money: refundFor(order, openLines(order)),
    template_Ids: [],
  }),
  2: (order) => ({ refund: recordOf(order) }),
};

/**
 * `map` makes a new array, so `reverse` puts the newest first without disturbing the order's own
 * list.
 */
export const afterSaleLog = (call: UserCall, id: number): AfterSaleLogRow[] =>
  findOrder(call, id)
    .afterSales.map((request) => {
      const { kind, stage, reason, money, madeAt, endedAt } = request;
      // One end time serves both outcomes: it goes to `refuse_time` after a refusal and otherwise
      // to `refund_time`.
      const isRefused = stage === "refused";
      const ended = endedAt ? timeText(endedAt) : "";
      return {
        refund_no: numberText(request),
        reason,
        typename: kinds[kind]?.name ?? "",
        money,
        create_time: timeText(madeAt),
        platform: 1,
        refund_status_name: stageNames[stage],
        refuse_reason: isRefused ? "商品已拆封使用" : "",
        refund_time: isRefused ? "" : ended,
        refuse_time: isRefused ? ended : "",
      };
    })
    .reverse();

export const shippingCompanies = {
  SF: "顺丰速运",
  ZTO: "中通快递",
  YTO: "圆通速递",
  STO: "申通快递",
  YD: "韵达速递",
  JD: "京东物流",
  EMS: "邮政EMS",
  JTSD: "极兔速递",
};
