import { scheduleHaggleDetail } from "@/common/api/schedule_haggle";
import type { PayType } from "@/common/api/order";
import {
  scheduleOrderCreateCardOrder,
  scheduleOrderOrderPay,
} from "@/common/api/schedule_order";
import { merchantId, useGlobalStore } from "@/common/store/global_store";
import { sureOnce } from "@/common/utils/sure_once";

async function orderHaggle(activityId: number): Promise<number | false> {
  const ticket = await scheduleOrderCreateCardOrder({
    m_id: merchantId(),
    order_type: 4,
    activity_id: activityId,
    card_item_id: 0,
    share_id: useGlobalStore().share_id || "",
    // A wallet would be charged the whole price at once.
    pay_type: "ali",
    isgzh: 0,
  });
  if (ticket && !(ticket.order_id > 0)) throw new Error("发起失败，请稍后重试");
  return ticket && ticket.order_id;
}

/** The student's haggle of an activity, while it is running. */
async function runningHaggle(activityId: number): Promise<number | undefined> {
  const activity = await scheduleHaggleDetail({
    m_id: merchantId(),
    id: activityId,
  });
  const own = activity ? activity.order : undefined;
  return own && own.id > 0 && Number(own.status) === 0 ? own.id : undefined;
}

/**
 * Makes the student's order of an activity, for friends to bring its price down. It is paid later, if at all.
 * Everybody has one only: whoever has started before, or has lost the answer, goes on with that.
 */
export function startHaggle(activityId: number): Promise<number | false> {
  const once = sureOnce({ mayBeDone: true });
  return once(orderHaggle(activityId), () => runningHaggle(activityId));
}

/** Pays a haggle at its present price. */
export const payHaggle = (order_id: number, pay_type: PayType) =>
  scheduleOrderOrderPay({ m_id: merchantId(), order_id, pay_type, isgzh: 0 });
