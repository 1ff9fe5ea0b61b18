/*
 * Checks that a payment fails with a message when `usesSampleServer` is off.
 */
import { settings } from "@/settings";
import { expect, test } from "vitest";
import { dialogState } from "./dialogs";
import { paymentState, requestPayment } from "./payment";

test("without the phone's payment services nothing is ever paid, and the user is told", async () => {
  settings.usesSampleServer = false;
  const result = requestPayment("wxpay", "order");
  // `requestPayment` waits for this dialog to close, so awaiting the result first would hang.
  expect(dialogState.dialogs[0]?.text).toContain("无法发起支付");
  dialogState.dialogs[0]?.close("confirm");
  expect(await result).toBe("failed");
  expect(paymentState.open).toBeUndefined();
  settings.usesSampleServer = true;
});
