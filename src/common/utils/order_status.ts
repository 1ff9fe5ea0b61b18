/** What an order says of itself, and what the student can do with it. */
import type {
  ShopOrder,
  ShopOrderFilter,
  ShopOrderStatus,
} from "@/common/api/order";

export type OrderAction =
  | "cancel"
  | "pay"
  | "refund"
  | "track"
  | "receive"
  | "review"
  | "revoke"
  | "progress";

export const actionLabels: Record<OrderAction, string> = {
  cancel: "取消订单",
  pay: "继续支付",
  refund: "申请售后",
  track: "查看物流",
  receive: "确认收货",
  review: "去评价",
  revoke: "撤销售后",
  progress: "售后进度",
};

/**
 * The entries are typed by the API's own filter names, so the spelling of a value has to match
 * `ShopOrderFilter`.
 */
export const orderFilters: { value: ShopOrderFilter; name: string }[] = [
  { value: "all", name: "全部" },
  { value: "unpay", name: "待付款" },
  { value: "unship", name: "待发货" },
  { value: "unrecive", name: "待收货/使用" },
  { value: "uncomment", name: "待评价" },
  { value: "refund", name: "退款/售后" },
];

interface StatusView {
  /** In lists. */
  label: string;
  /** On the order's own page; the label if left out. */
  title?: string;
  note?: string;
  /**
   * The most that the state can offer, in the order of the buttons. Both the list and the detail
   * page filter this and never add to it.
   */
  actions: OrderAction[];
}

/**
 * Shared by states 6 and 7, which differ in their label and in that only 6 can still be revoked.
 */
const askedForRefund = {
  title: "申请售后",
  note: "买家发起售后，商家处理中",
};

/**
 * Keyed by the server's status code. The `Record` type asks for an entry for each known state,
 * even one without actions.
 */
const statuses: Record<ShopOrderStatus, StatusView> = {
  0: { label: "待付款", actions: ["cancel", "pay"] },
  1: { label: "待发货", note: "已付款等待商家发货", actions: ["refund"] },
  2: {
    label: "部分发货",
    note: "商家已发出部分商品",
    actions: ["refund", "track"],
  },
  3: {
    label: "待收货",
    note: "商家已发货",
    actions: ["refund", "track", "receive"],
  },
  4: {
    label: "已完成",
    title: "交易完成",
    note: "买家已收货",
    actions: ["refund", "track", "review"],
  },
  5: { label: "交易关闭", actions: [] },
  6: {
    label: "申请售后",
    ...askedForRefund,
    actions: ["track", "revoke", "progress"],
  },
  7: { label: "售后中", ...askedForRefund, actions: ["track", "progress"] },
  8: {
    label: "退款完成",
    title: "售后完成",
    note: "卖家已退款",
    actions: ["track", "progress"],
  },
  9: {
    label: "换货完成",
    title: "售后完成",
    note: "卖家换货完成",
    actions: [],
  },
  10: { label: "打卡返现", title: "售后完成", note: "打卡返现", actions: [] },
};

/** Servers may know states that the app has yet to learn. */
const unknown: StatusView = { label: "", actions: [] };

/**
 * The code may come as a text, so "3" and 3 find the same entry. A code outside the table gets the
 * empty view instead of undefined, which lets callers read `actions` without a check.
 */
export function statusView({ status }: Pick<ShopOrder, "status">): StatusView {
  return statuses[Number(status) as ShopOrderStatus] ?? unknown;
}

/** 0 until then, afterwards a date. */
export const isShipped = ({ send_time }: Pick<ShopOrder, "send_time">) =>
  !!send_time && send_time !== "0";

/**
 * Takes flags as numbers or texts. A missing flag becomes NaN and equals nothing, not even 0, so
 * an order without `is_settle` offers no refund.
 */
const is = (flag: unknown, value: number) => Number(flag) === value;

/**
 * Further demands on top of the state. An action without an entry is offered whenever its state
 * lists it.
 */
const conditions: Partial<Record<OrderAction, (order: ShopOrder) => boolean>> =
  {
    refund: ({ is_settle, hasEntity, allEntity }) =>
      is(is_settle, 0) && (is(hasEntity, 1) || is(allEntity, 1)),
    // Asks for parcel details, whereas the list asks for a shipping date: an order with a date but
    // an empty `express_info` has tracking in the list alone.
    track: ({ express_info }) => !!express_info,
    review: ({ is_comment, cancomment }) =>
      is(is_comment, 0) && is(cancomment, 1),
  };

/** On the order's own page. */
export const detailActions = (order: ShopOrder): OrderAction[] =>
  statusView(order).actions.filter(
    (action) => conditions[action]?.(order) ?? true,
  );

/**
 * Refund, review, revoke and progress are missing on purpose of this filter: they show on the
 * order's own page only.
 */
const quickActions: OrderAction[] = ["cancel", "pay", "track", "receive"];

/** In the list of orders: only what needs no second thought. */
export const listActions = (order: ShopOrder): OrderAction[] =>
  statusView(order).actions.filter(
    (action) =>
      quickActions.includes(action) && (action !== "track" || isShipped(order)),
  );

const within = (order: ShopOrder, states: ShopOrderStatus[]) =>
  states.includes(Number(order.status) as ShopOrderStatus);

/**
 * State 9 is left out although `orderTimes` still gives its shipping time.
 */
export const showsParcel = (order: ShopOrder): boolean =>
  within(order, [2, 3, 4, 6, 7, 8]) && isShipped(order);

/** Nothing has been paid for it. */
export const isUnpaid = (order: ShopOrder): boolean => within(order, [0, 5]);

/** What happened when, as far as it has come. */
export function orderTimes(order: ShopOrder): [label: string, time: string][] {
  // Label, time and the states in which it may show. Both must agree: a time that is filled in
  // stays hidden in a state that isn't listed.
  const times: [string, string | 0, ShopOrderStatus[]][] = [
    ["支付时间", order.payment_time, [1, 2, 3, 4, 6, 7, 8]],
    [
      "发货时间",
      isShipped(order) ? order.send_time : "",
      [2, 3, 4, 6, 7, 8, 9],
    ],
    ["收货时间", order.confirm_time, [4, 6, 7, 8, 9]],
  ];
  // The time of creation skips the filter and comes first. The rest drop empty texts and 0.
  return [
    ["创建时间", order.create_time],
    ...times
      .filter(([, time, states]) => time && within(order, states))
      .map(([label, time]): [string, string] => [label, `${time}`]),
  ];
}
