import type { Id } from "@/common/api/endpoint";
import {
  scheduleOrderCourseSign,
  scheduleOrderDetail,
} from "@/common/api/schedule_order";
import { useBusy } from "@/common/composables/use_busy";
import { merchantId } from "@/common/store/global_store";
import { authOpenPage } from "@/common/utils/navigation";
import { stayOnPage } from "@/common/utils/stay";
import { sureOnce } from "@/common/utils/sure_once";
import { askConfirm } from "@/platform/dialogs";
import { shallowRef } from "vue";
import { bookingPages } from "./booking_pages";

export const writeReview = (id: Id) =>
  authOpenPage(bookingPages.writeReview, "navigateTo", { id });

/** The lesson last signed in to. Pages further down may show it too, and don't load again. */
export const lastSigned = shallowRef<Id>();

/**
 * `sign` signs the student in to a booked lesson, once it is confirmed, and tells whether that is done: only then may
 * the page say so. `reload` brings the page up to date after a failure, as the answer alone may have got lost.
 */
export function useSignIn(reload?: () => unknown) {
  const once = sureOnce();
  const [run] = useBusy(async (order: { id: Id }, done: () => void) => {
    const stay = stayOnPage();
    if (!(await stay(askConfirm({ text: "确认现在上课签到吗？" })))) return;
    const body = { order_id: order.id, m_id: merchantId() };
    const reply = await once(scheduleOrderCourseSign(body), async () => {
      const now = await scheduleOrderDetail(body);
      return now && Number(now.status) === 2;
    });
    if (reply === false) return;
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
