import type { Id } from "@/common/api/endpoint";
import {
  scheduleOrderCancleOrder,
  scheduleOrderDetail,
} from "@/common/api/schedule_order";
import type { PaymentProof } from "@/common/composables/use_awaited_payments";
import { merchantId } from "@/common/store/global_store";
import { usePaymentStore } from "@/common/store/payment_store";

/** Signed in, finished, given back: all of these were paid before. */
const paid = [1, 2, 3, 6, 7, 8];
export const isPaidOrder = (order: { status: number }) =>
  paid.includes(Number(order.status));

/** Paid, and not on its way back. */
export const isKeptOrder = (order: { status: number }) =>
  isPaidOrder(order) && ![6, 8].includes(Number(order.status));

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

/** Payments awaited for a booking, whichever session's page has made it. */
const awaitedFor = (id: Id) =>
  usePaymentStore().awaited.filter(
    (key) => key.startsWith(bookingProof.kind) && key.endsWith(`:${id}`),
  );

export const mayBePaid = (id: Id): boolean => awaitedFor(id).length > 0;

/** Nobody waits any longer for the payment of what is cancelled: the lesson is on sale again. */
export async function cancelBooking(
  order: Parameters<typeof scheduleOrderCancleOrder>[0],
): Promise<unknown> {
  const reply = await scheduleOrderCancleOrder(order);
  if (reply !== false)
    awaitedFor(order.order_id).forEach(usePaymentStore().forget);
  return reply;
}
