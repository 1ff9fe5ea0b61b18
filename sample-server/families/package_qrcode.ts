/** A campaign that gives students their coupons once more. */
import type {
  CampaignClaim,
  CampaignRule,
} from "../../src/common/api/package_qrcode";
import { giveCoupon, grant } from "../catalogue/coupons";
import { defineHandlers } from "../handlers";
import {
  Refusal,
  numberOf,
  requiredNumber,
  signedIn,
  userState,
  type UserCall,
} from "../school";

/** What each student may still claim; tests change it. */
export const campaignRules = userState((): CampaignRule[] => [
  {
    rule_id: 1,
    rule_name: "教资备考礼包",
    left_count: 1,
    type: 2,
    order_id: 8001,
    coupons: [grant("满299减100", 1), grant("立减5元", 2)],
  },
  {
    rule_id: 2,
    rule_name: "开学季助力",
    left_count: 2,
    type: 1,
    order_id: 0,
    coupons: [grant("满99减10", 2)],
  },
]);

function claim(
  call: UserCall<{ rule_id?: unknown; order_id?: unknown }>,
  isPackage: boolean,
): CampaignClaim {
  const rules = campaignRules(call);
  const rule_id = requiredNumber(call.body, "rule_id");
  const index = rules.findIndex((rule) => rule.rule_id === rule_id);
  const rule = rules[index];
  const fits =
    rule?.type === 2
      ? isPackage && rule.order_id === numberOf(call.body, "order_id")
      : !isPackage;
  if (!rule || !fits) throw new Refusal("活动已结束或权益已领取");
  rules.splice(index, 1);
  for (const { num, detail } of rule.coupons) {
    for (let i = 0; i < num * rule.left_count; i++) giveCoupon(call, detail);
  }
  return { name: rule.rule_name, rule_id, order_id: rule.order_id };
}

export const handlers = defineHandlers({
  "/PackageQrcode/inflateCoupon": signedIn((call) =>
    campaignRules(call).map(({ rule_name, coupons, rule_id, order_id }) => ({
      name: rule_name,
      coupons,
      package_qcode_id: 1,
      rule_id,
      order_id,
    })),
  ),
  "/PackageQrcode/getOnlyCoupon": signedIn((call) => {
    const asked = numberOf(call.body, "rule_id");
    return campaignRules(call).filter(
      ({ rule_id }) => !asked || rule_id === asked,
    );
  }),
  "/PackageQrcode/recieveCoupon": signedIn((call) => claim(call, true)),
  "/PackageQrcode/recieveInflateCoupon": signedIn((call) => claim(call, false)),
});
