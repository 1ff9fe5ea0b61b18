import { scheduleOrderDetail } from "@/common/api/schedule_order";
import type { BookingOrder } from "@/common/api/schedule_types";
import { useEntryParams } from "@/common/composables/use_entry_params";
import { onStudentChange } from "@/common/composables/use_page_return";
import { useShownReply } from "@/common/composables/use_shown_reply";
import { merchantId } from "@/common/store/global_store";
import { useCurrentPage } from "@/platform/pages";
import { computed } from "vue";
import { statusText } from "./booking_orders";

/** The order that a page is about, and titled after. `is` keeps out those of other kinds. */
export function useShownOrder<O extends BookingOrder>(
  is: (order: BookingOrder) => order is O,
) {
  const page = useCurrentPage();
  const { id } = useEntryParams({ id: 0 });
  const { data, state, run } = useShownReply(scheduleOrderDetail, {
    defaultParam: { order_id: id, m_id: merchantId() },
    successCallBack(order) {
      if (is(order)) page.title = statusText(order);
    },
    // The page says so itself, or keeps what it has.
    errorCallBack: () => undefined,
  });
  onStudentChange(() => (data.value = undefined));

  const order = computed(() =>
    data.value && is(data.value) ? data.value : undefined,
  );
  return { order, state, run };
}
