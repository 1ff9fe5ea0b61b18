import type { Id } from "@/common/api/endpoint";
import { scheduleOrderCourseSign } from "@/common/api/schedule_order";
import { useBusy } from "@/common/composables/use_busy";
import { merchantId } from "@/common/store/global_store";
import { authOpenPage } from "@/common/utils/navigation";
import { stayOnPage } from "@/common/utils/stay";
import { askConfirm } from "@/platform/dialogs";
import { topPage, useCurrentPage } from "@/platform/pages";
import { bookingPages } from "./booking_pages";

export const writeReview = (id: Id) =>
  authOpenPage(bookingPages.writeReview, "navigateTo", { id });

/**
 * `sign` signs the student in to a booked lesson, once it is confirmed, and tells whether that is done: only then may
 * the page say so. `reload` brings the page up to date after a failure, as the answer alone may have got lost.
 */
export function useSignIn(reload?: () => unknown) {
  const page = useCurrentPage();

  const [run, busy] = useBusy(async (order: { id: Id }, done: () => void) => {
    const stay = stayOnPage();
    if (!(await stay(askConfirm({ text: "确认现在上课签到吗？" })))) return;
    const reply = await scheduleOrderCourseSign({
      order_id: order.id,
      m_id: merchantId(),
    });
    if (reply !== false) done();
  }, reload);

  async function sign(order: { id: Id }): Promise<boolean> {
    let signed = false;
    await run(order, () => (signed = true));
    return signed;
  }

  /** After it, on pages without `<SignInDone>`. `back` is the word for staying. */
  async function askForReview(id: Id, back = "返回订单"): Promise<void> {
    // Who has left meanwhile is busy with something else.
    if (topPage() !== page) return;
    const wants = await askConfirm({
      title: "签到成功",
      text: "继续上课吧！",
      cancelText: back,
      confirmText: "给个评价",
    });
    if (wants) writeReview(id);
  }

  return { sign, busy, askForReview };
}
