/** Coupons that students pass on to friends, and get doubled for it. */
import { defineHandlers } from "../handlers";
import { campaigns, claimOffer, offersFor } from "../gift_campaigns";
import { numberOf, requiredNumber, signedIn } from "../school";

export const handlers = defineHandlers({
  "/PackageQrcode/inflateCoupon": signedIn((call) =>
    campaigns(call).map(({ packageId, ruleId, orderId, name, coupons }) => ({
      name,
      coupons,
      package_qcode_id: packageId,
      rule_id: ruleId,
      order_id: orderId,
    })),
  ),
  "/PackageQrcode/getOnlyCoupon": signedIn((call) =>
    offersFor(call, numberOf(call.body, "rule_id")),
  ),
  "/PackageQrcode/recieveCoupon": signedIn((call) =>
    claimOffer(
      call,
      requiredNumber(call.body, "rule_id"),
      requiredNumber(call.body, "order_id"),
    ),
  ),
  "/PackageQrcode/recieveInflateCoupon": signedIn((call) =>
    claimOffer(call, requiredNumber(call.body, "rule_id")),
  ),
});
