import { scheduleOrderDetail } from "@/common/api/schedule_order";
import type { PaymentProof } from "@/common/composables/use_awaited_payments";
import { merchantId } from "@/common/store/global_store";

/** Signed in, finished, given back: all of these were paid before. */
const paid = [1, 2, 3, 6, 7, 8];
export const isPaidOrder = (order: { status: number }) =>
  paid.includes(Number(order.status));

/** Paid, and not on its way back. */
export const isKeptOrder = (order: { status: number }) =>
  isPaidOrder(order) && Number(order.status) < 6;

/** Whether a booking, or an order of cards, is paid, by its id. */
export const bookingProof: PaymentProof = {
  kind: "booking",
  async isPaid(id) {
    const order = await scheduleOrderDetail({
      order_id: id,
      m_id: merchantId(),
    });
    return order && isPaidOrder(order);
  },
};
