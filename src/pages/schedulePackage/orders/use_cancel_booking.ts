/*
 * Drives the sheet on which a student picks a reason and gives a paid booking back. Opening it
 * fetches the reasons and remembers the order's id; confirming asks once more, sends that id with
 * the picked reason, then tells of the success and reloads. Both steps share the refs and
 * `orderId`, so `confirm` counts on an earlier `open`.
 */
import type { Id } from "@/common/api/endpoint";
import {
  scheduleOrderAfterSale,
  scheduleOrderRefundReasons,
} from "@/common/api/schedule_order";
import { useBusy } from "@/common/composables/use_busy";
import { merchantId } from "@/common/store/global_store";
import { stayOnPage } from "@/common/utils/stay";
import { askConfirm, showToast } from "@/platform/dialogs";
import { reactive, ref } from "vue";

/** Gives a paid booking back: `open(order)` asks for the reason on `<BookingSheets>`. */
export function useCancelBooking(reload: () => unknown) {
  const m_id = merchantId();
  const isOpen = ref(false);
  const reasons = ref<string[]>([]);
  const picked = ref(0);
  let orderId: Id = 0;

  const [open] = useBusy(async (order: { id: Id }) => {
    if (isOpen.value) return;
    const stay = stayOnPage();
    // Without reasons the sheet just stays closed; another tap asks again.
    const reply = await stay(scheduleOrderRefundReasons({ m_id })).catch(
      () => false as const,
    );
    if (reply === false) return;
    reasons.value = reply ?? [];
    // The pick outlives a closed sheet: index 3 falls back to 0 when only three reasons come, but
    // stays with four.
    if (picked.value >= reasons.value.length) picked.value = 0;
    // Set before the sheet shows, so `confirm` can't send the previous order's id.
    orderId = order.id;
    isOpen.value = true;
  });

  const [confirm, busy] = useBusy(async () => {
    const stay = stayOnPage();
    if (!(await stay(askConfirm({ text: "确认取消预约？" })))) return;
    isOpen.value = false;
    const reply = await stay(
      scheduleOrderAfterSale({
        order_id: orderId,
        m_id,
        content: reasons.value[picked.value],
      }),
    );
    if (reply === false) return;
    void showToast("提交成功", { icon: "success", duration: 2000 });
    await reload();
  }, reload);

  return reactive({ open, isOpen, reasons, picked, confirm, busy });
}
