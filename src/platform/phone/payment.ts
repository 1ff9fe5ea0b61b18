/** The payment apps of the phone, which take an order string made by the merchant's server. */
import { showMessage } from "../dialogs";
import type { PaymentResult, PayProvider } from "../payment";
import {
  callOtherApp,
  hasService,
  mayBeCancelled,
  isUnsure,
  reasonOf,
} from "./services";

const names: Record<PayProvider, string> = {
  wxpay: "微信支付",
  alipay: "支付宝",
};

let isPaying = false;

export async function requestPayment(
  provider: PayProvider,
  order: string,
): Promise<PaymentResult> {
  if (!hasService(provider)) {
    await showMessage(`当前应用不支持${names[provider]}，请选择其他支付方式`);
    return "failed";
  }
  // A phone shows one payment at a time.
  if (isPaying) return "failed";
  isPaying = true;
  try {
    await callOtherApp(provider, "pay", order);
    return "paid";
  } catch (error) {
    if (isUnsure(error)) return "unknown";
    if (mayBeCancelled(error)) return "cancelled";
    // The page says by itself that it has failed.
    const failure = "支付失败";
    const reason = reasonOf(error, failure);
    if (reason !== failure) await showMessage(reason);
    return "failed";
  } finally {
    isPaying = false;
  }
}
