/** A voucher, its sale and its orders. */
import { memberOffer } from "../catalogue/members";
import { findVoucher } from "../catalogue/vouchers";
import { defineHandlers } from "../handlers";
import { requiredNumber, signedIn } from "../school";
import { buyVoucher, voucherOrder } from "../shop/voucher_orders";
import { storeSettings } from "./shop_index";

export const handlers = defineHandlers({
  "/productCoupon/detail": (call) => ({
    ...findVoucher(requiredNumber(call.body, "id")),
    vip_recommend: memberOffer(
      call,
      storeSettings(call.school).member_savings_top === 2,
    ),
  }),
  "/productCoupon/couponCreateOrder": signedIn(buyVoucher),
  "/productCoupon/orderDetail": signedIn((call) =>
    voucherOrder(call, requiredNumber(call.body, "id")),
  ),
});
