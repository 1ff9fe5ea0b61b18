import type { PaymentTicket, PayType } from "@/common/api/order";
import { showLoading } from "@/platform/dialogs";
import { requestPayment } from "@/platform/payment";

/**
 * "done": the server has settled the order, as from the wallet. "paid": paid on the phone. "failed": there is an
 * unpaid order, also when the user has turned away. "stopped": there is no order, and the user knows why.
 */
export type PayOutcome = "done" | "paid" | "failed" | "stopped";

/**
 * Takes the answer of any call that creates or pays an order to its payment. Whoever asks does so from within
 * `useBusy`, together with that call: a second tap must not make a second order.
 */
export async function payTicket(
  ticket: PaymentTicket | false | null | undefined,
  payType: PayType,
): Promise<PayOutcome> {
  if (!ticket) return "stopped";
  if (ticket.pay_status === "done") return "done";
  // Without an order string the payment service would fail in its own unclear ways.
  if (!ticket.payment) return "failed";
  const hideLoading = showLoading("交易进行中");
  try {
    const result = await requestPayment(
      payType === "ali" ? "alipay" : "wxpay",
      ticket.payment,
    );
    return result === "paid" ? "paid" : "failed";
  } catch {
    return "failed";
  } finally {
    hideLoading();
  }
}
