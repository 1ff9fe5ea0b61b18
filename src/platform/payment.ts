/** The phone's payment services, which take an order string made by the merchant's server. */
import { settings } from "@/settings";
import { shallowReactive } from "vue";
import { showMessage } from "./dialogs";

export type PayProvider = "wxpay" | "alipay";
/** Whoever turns away has not paid, just like whoever could not. "unknown": the service can't say. */
export type PaymentResult = "paid" | "failed" | "cancelled" | "unknown";

interface OpenPayment {
  provider: PayProvider;
  order: string;
  close: (result: PaymentResult) => void;
}

/** What the stand-in for the payment services shows; see `PaymentStandIn`. */
export const paymentState = shallowReactive<{ open?: OpenPayment }>({});

/** Lets the user pay on the phone. Only the payment service itself makes it "paid". */
export async function requestPayment(
  provider: PayProvider,
  order: string,
): Promise<PaymentResult> {
  if (!settings.usesSampleServer) {
    await showMessage("当前环境无法发起支付，请在手机应用中支付");
    return "failed";
  }
  // A phone shows one payment at a time.
  if (paymentState.open) return "failed";
  return new Promise((resolve) => {
    paymentState.open = {
      provider,
      order,
      close(result) {
        paymentState.open = undefined;
        resolve(result);
      },
    };
  });
}
