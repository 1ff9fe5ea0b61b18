import { scheduleOrderCreateCardOrder } from "@/common/api/schedule_order";
import { merchantId, useGlobalStore } from "@/common/store/global_store";

/** Makes the student's order of an activity, for friends to bring its price down. It is paid later, if at all. */
export async function startHaggle(activityId: number): Promise<number | false> {
  const ticket = await scheduleOrderCreateCardOrder({
    m_id: merchantId(),
    order_type: 4,
    activity_id: activityId,
    card_item_id: 0,
    share_id: useGlobalStore().share_id,
    // A wallet would be charged the whole price at once.
    pay_type: "ali",
    isgzh: 0,
  });
  if (ticket && !(ticket.order_id > 0)) throw new Error("发起失败，请稍后重试");
  return ticket && ticket.order_id;
}
