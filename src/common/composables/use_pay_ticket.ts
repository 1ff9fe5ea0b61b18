import type { PaymentTicket, PayType } from "@/common/api/order";
import { showLoading } from "@/platform/dialogs";
import { requestPayment } from "@/platform/payment";

/**
 * "done": the server has settled the order, as from the wallet. "paid": paid on the phone. "failed": there is an
 * unpaid order, also when the user has turned away. "stopped": there is no order, and the user knows why.
 */
export type PayOutcome = "done" | "paid" | "failed" | "stopped";

/**
 * Takes any call that creates or pays an order to its payment, behind a mask. Whoever asks does so from within
 * `useBusy`: a second tap must not make a second order. A call that fails throws its error.
 */
export async function payTicket(
  order: Promise<PaymentTicket | false | null>,
  payType: PayType,
): Promise<PayOutcome> {
  const hideLoading = showLoading("交易进行中");
  try {
    const ticket = await order;
    if (!ticket) return "stopped";
    if (ticket.pay_status === "done") return "done";
    // Without an order string the payment service would fail in its own unclear ways.
    if (!ticket.payment) return "failed";
    const result = await requestPayment(
      payType === "ali" ? "alipay" : "wxpay",
      ticket.payment,
    ).catch(() => "failed");
    return result === "paid" ? "paid" : "failed";
  } finally {
    hideLoading();
  }
}
