import { isUnpaid } from "@/common/utils/order_status";
import { userOrderDetail } from "@/common/api/user";
import { merchantId } from "@/common/store/global_store";
import type { PaymentProof } from "./use_awaited_payments";

/** Whether an order of the shop is paid, by its id: for whoever makes one or pays it later. */
export const orderProof: PaymentProof = {
  kind: "order",
  async isPaid(id) {
    const order = await userOrderDetail({ id, m_id: merchantId() });
    return order && !isUnpaid(order);
  },
};
