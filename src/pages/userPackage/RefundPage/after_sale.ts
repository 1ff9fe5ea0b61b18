/** What after-sale pages say of a request. */
import type {
  AfterSaleRecord,
  AfterSaleType,
  ShopOrder,
} from "@/common/api/order";
import { formatNum, splitTime } from "@/common/utils/format";

interface Kind {
  type: AfterSaleType;
  code: AfterSaleRecord["type"];
  name: string;
  /** Among the choices. */
  label: string;
}

export const refundOnly: Kind = {
  type: 1,
  code: "REFUND",
  name: "仅退款",
  label: "仅退款",
};

const returnGoods: Kind = {
  type: 2,
  code: "RETURN",
  name: "退货退款",
  label: "退款退货",
};

export const kinds: Kind[] = [
  refundOnly,
  returnGoods,
  { type: 3, code: "BARTER", name: "换货", label: "换货" },
];

/** Schools have several codes for goods that come back. */
export const kindName = (code: string): string =>
  (kinds.find((kind) => kind.code === code) ?? returnGoods).name;

type Standing = Pick<ShopOrder, "status" | "hasrefund">;
const isWaiting = ({ status }: Standing) => Number(status) === 6;

/** The school may have answered it already, and may only say whether there were requests, not how many. */
export const hasNewRequest = (now: Standing, before: Standing): boolean =>
  Number(now.hasrefund) > Number(before.hasrefund) ||
  (isWaiting(now) && !isWaiting(before));

/** By `refund_status`. */
export const stageTexts: Record<number, string> = {
  1: "您已成功发起退款申请，请耐心等待商家处理",
  108: "商家已同意退款，等待买家邮寄回商品",
  110: "买家已完成邮寄商品，等待商家处理",
  113: "商家已收到邮寄商品，等待商家处理",
};

/** The way of a request by the states of its order and of itself; `isReached` is the line that leads to the step. */
export function progressSteps(status: number, refundStatus: number) {
  const isPaidBack = refundStatus === 2;
  return [
    { label: "提交申请", isDone: status >= 6 || isPaidBack, isReached: false },
    {
      label: "商家处理",
      isDone: status >= 7 || [108, 113, 2].includes(refundStatus),
      isReached: status >= 6,
    },
    {
      label: "售后完成",
      isDone: status === 8 || status === 9 || isPaidBack,
      isReached: status >= 7 || isPaidBack,
    },
  ];
}

/** 1天01:01:01; without a whole day only the clock. */
export function timeLeftText({
  days,
  hours,
  minutes,
  seconds,
}: ReturnType<typeof splitTime>): string {
  const clock = [hours, minutes, seconds].map(formatNum).join(":");
  return days ? `${days}天${clock}` : clock;
}
