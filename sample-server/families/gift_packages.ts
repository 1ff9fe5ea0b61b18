/*
 * Looking up a gift package by its packge_id works without signing in, while exchanging an order
 * code for one needs a signed-in student.
 */
import { exchangeOrder, giftPackage } from "../catalogue/gift_packages";
import { defineHandlers } from "../handlers";
import { numberOf, requiredNumber, requiredText, signedIn } from "../school";

export const handlers = defineHandlers({
  "/PackageQrcode/index": (call) =>
    giftPackage(call, numberOf(call.body, "packge_id")),
  "/PackageQrcode/exchange": signedIn((call) =>
    exchangeOrder(
      call,
      requiredNumber(call.body, "packge_id"),
      requiredText(call.body, "order_code"),
    ),
  ),
});
