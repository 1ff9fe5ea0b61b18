/** Gift packages, and their coupons that students pass on to friends and get doubled for it. */
import { exchangeOrder, giftPackage } from "../catalogue/gift_packages";
import { defineHandlers } from "../handlers";
import { campaigns, claimOffer, offersFor } from "../gift_campaigns";
import { numberOf, requiredNumber, requiredText, signedIn } from "../school";

/**
 * Turns requests about gift packages and shared coupons into calls of the catalogue and campaign
 * modules, and renames campaign fields for the wire. Only the package page is open without signing
 * in. Both claiming routes end in `claimOffer`: one passes an order id along, the other leaves it
 * out. Callers match paths and keys as plain strings, so spellings such as `packge_id` have to
 * stay.
 */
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
