import type { Id } from "@/common/api/endpoint";
import { scheduleOrderCancelAfter } from "@/common/api/schedule_order";
import type { LessonOrder } from "@/common/api/schedule_types";
import { useBusy } from "@/common/composables/use_busy";
import { useCancelBooking } from "./use_cancel_booking";
import { useSignIn, writeReview } from "@/common/schedule/use_sign_in";
import { merchantId } from "@/common/store/global_store";
import { stayOnPage } from "@/common/utils/stay";
import { askConfirm, showToast } from "@/platform/dialogs";
import { topPage, useCurrentPage } from "@/platform/pages";
import { reactive, ref } from "vue";
import type { BookingAction } from "./booking_orders";
import { cancelBooking, mayBePaid } from "./booking_proof";

interface BookingActionOptions {
  /** Shows what has become of the bookings. */
  reload: () => unknown;
  /** Once a lesson is signed in to; without it the page reloads. */
  signed?: (order: LessonOrder) => unknown;
  /** Said of an unpaid order. */
  cancelled: string;
}

/** What a student does with a booking: `act(action, order)`, with `<BookingSheets :actions>` for what that opens. */
export function useBookingActions({
  reload,
  signed = reload,
  cancelled,
}: BookingActionOptions) {
  const page = useCurrentPage();
  const m_id = merchantId();
  const giveBack = useCancelBooking(reload);
  const { sign } = useSignIn(reload);
  const signedId = ref<Id>();
  const showsHistory = ref(false);

  /** Asks, does, tells and reloads; what the server has refused with words of its own ends quietly. */
  const [perform] = useBusy(
    async (
      order_id: Id,
      question: string,
      request: typeof cancelBooking,
      done: string,
    ) => {
      const stay = stayOnPage();
      if (!(await stay(askConfirm({ text: question })))) return;
      if ((await stay(request({ order_id, m_id }))) === false) return;
      void showToast(done, { icon: "success", duration: 2000 });
      await reload();
    },
    reload,
  );

  const acts: Record<BookingAction, (order: LessonOrder) => unknown> = {
    history: () => (showsHistory.value = true),
    cancel: ({ id }) =>
      perform(
        id,
        mayBePaid(id) ? "这笔订单可能已付款，确认取消？" : "确认取消订单？",
        cancelBooking,
        cancelled,
      ),
    giveBack: giveBack.open,
    withdraw: ({ id }) =>
      perform(id, "确认撤销售后吗？", scheduleOrderCancelAfter, "撤销成功"),
    async sign(order) {
      if (!(await sign(order))) return;
      signed(order);
      // Who has left meanwhile is busy with something else.
      if (topPage() === page) signedId.value = order.id;
    },
    review: ({ id }) => writeReview(id),
  };

  return reactive({
    act: (action: BookingAction, order: LessonOrder) =>
      void acts[action](order),
    giveBack,
    signedId,
    showsHistory,
  });
}

export type BookingActions = ReturnType<typeof useBookingActions>;
