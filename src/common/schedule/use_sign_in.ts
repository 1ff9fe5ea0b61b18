import type { Id } from "@/common/api/endpoint";
import {
  scheduleOrderCourseSign,
  scheduleOrderDetail,
} from "@/common/api/schedule_order";
import { useBusy } from "@/common/composables/use_busy";
import { merchantId } from "@/common/store/global_store";
import { Refused } from "@/common/utils/errors";
import { authOpenPage } from "@/common/utils/navigation";
import { stayOnPage } from "@/common/utils/stay";
import { askConfirm } from "@/platform/dialogs";
import { shallowRef } from "vue";
import { bookingPages } from "./booking_pages";

export const writeReview = (id: Id) =>
  authOpenPage(bookingPages.writeReview, "navigateTo", { id });

/** The lesson last signed in to. Pages further down may show it too, and don't load again. */
export const lastSigned = shallowRef<Id>();

/** False when the request layer has dealt with it. */
async function sendSignIn(order_id: Id): Promise<boolean> {
  const order = { order_id, m_id: merchantId() };
  try {
    return (await scheduleOrderCourseSign(order)) !== false;
  } catch (error) {
    if (error instanceof Refused) throw error;
    // Only the answer may have got lost: the order knows.
    const now = await scheduleOrderDetail(order).catch(() => false as const);
    if (now && Number(now.status) === 2) return true;
    throw error;
  }
}

/**
 * `sign` signs the student in to a booked lesson, once it is confirmed, and tells whether that is done: only then may
 * the page say so. `reload` brings the page up to date after a failure, as the answer alone may have got lost.
 */
export function useSignIn(reload?: () => unknown) {
  const [run] = useBusy(async (order: { id: Id }, done: () => void) => {
    const stay = stayOnPage();
    if (!(await stay(askConfirm({ text: "确认现在上课签到吗？" })))) return;
    if (!(await sendSignIn(order.id))) return;
    lastSigned.value = order.id;
    done();
  }, reload);

  async function sign(order: { id: Id }): Promise<boolean> {
    let signed = false;
    await run(order, () => (signed = true));
    return signed;
  }

  return { sign };
}
