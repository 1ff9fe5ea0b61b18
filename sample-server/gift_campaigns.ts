/**
 * Students pass on what a gift package has given them: each friend gets the same coupons once, and for every friend
 * the sharer gets them again, worth double.
 */
import type { Coupon, GiftCoupon } from "../src/common/api/coupon";
import type { GiftGrant, CampaignRule } from "../src/common/api/package_qrcode";
import { offerText } from "./catalogue/coupon_offers";
import { giveCoupons, grant } from "./catalogue/coupons";
import type { Owner } from "./payments";
import { Refusal, sampleLogin, userState } from "./school";

export interface GiftCampaign {
  packageId: number;
  /** The rule of the package that was met: friends get its coupons. */
  ruleId: number;
  /** What the student had ordered elsewhere, by a number of its own in the whole school. */
  orderId: number;
  name: string;
  coupons: GiftCoupon[];
}

const isSampleStudent = ({ mobile }: { mobile: string }) =>
  mobile === sampleLogin.mobile;

/** What each student may pass on, the newest first. */
export const campaigns = userState((user): GiftCampaign[] =>
  isSampleStudent(user)
    ? [
        {
          packageId: 1,
          ruleId: 12,
          orderId: 8101,
          name: "进阶礼包",
          coupons: [grant("立减5元", 1), grant("满99减10", 2)],
        },
      ]
    : [],
);

/** What each student may claim on any page; tests change it. */
export const campaignRules = userState((user): CampaignRule[] =>
  isSampleStudent(user)
    ? [
        {
          rule_id: 3,
          rule_name: "公考冲刺礼包",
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
      ]
    : [],
);

/** The rules whose coupons the student has had from a friend. */
const rulesTaken = userState(() => new Set<number>());

/** After an exchange: the student may pass the gift on. */
export function startCampaign(owner: Owner, campaign: GiftCampaign): void {
  campaigns(owner).unshift(campaign);
}

function friendsCampaigns({ school, user }: Owner, ruleId: number) {
  if (rulesTaken({ school, user }).has(ruleId)) return [];
  return school.users
    .filter((friend) => friend.id !== user.id)
    .flatMap((friend) => {
      const sharer = { school, user: friend };
      return campaigns(sharer).map((campaign) => ({ sharer, campaign }));
    })
    .filter(({ campaign }) => campaign.ruleId === ruleId);
}

/** With the rule of a friend's link its coupons are offered too. */
export function offersFor(owner: Owner, ruleId: number): CampaignRule[] {
  const own = campaignRules(owner);
  if (!ruleId) return own;
  const [passedOn] = friendsCampaigns(owner, ruleId);
  return [
    ...own.filter(({ rule_id }) => rule_id === ruleId),
    ...(passedOn
      ? [
          {
            rule_id: ruleId,
            rule_name: passedOn.campaign.name,
            left_count: 1,
            type: 2,
            order_id: passedOn.campaign.orderId,
            coupons: passedOn.campaign.coupons,
          },
        ]
      : []),
  ];
}

function doubled(coupon: Coupon): Coupon {
  const { min_pay_amount: from } = coupon;
  const off = coupon.discount_amount * 2;
  return {
    ...coupon,
    name: `${coupon.name}（翻倍）`,
    discount_amount: off,
    consume_desc: offerText(off, from),
  };
}

/** One more friend has taken the gift. */
function rewardSharer(sharer: Owner, campaign: GiftCampaign): void {
  const offers = campaignRules(sharer);
  const waiting = offers.find(
    ({ type, rule_id }) => type === 1 && rule_id === campaign.ruleId,
  );
  if (waiting) {
    waiting.left_count += 1;
    return;
  }
  offers.push({
    rule_id: campaign.ruleId,
    rule_name: campaign.name,
    left_count: 1,
    type: 1,
    order_id: campaign.orderId,
    coupons: campaign.coupons.map((each) => ({
      ...each,
      detail: doubled(each.detail),
    })),
  });
}

/** Claims what the student is offered: through an order, or what has been doubled. */
export function claimOffer(
  owner: Owner,
  ruleId: number,
  orderId?: number,
): GiftGrant {
  const offers = campaignRules(owner);
  const index = offers.findIndex(
    ({ rule_id, type, order_id }) =>
      rule_id === ruleId &&
      (type === 2 ? order_id === orderId : orderId === undefined),
  );
  const [offer] = index < 0 ? [] : offers.splice(index, 1);
  if (offer) {
    giveCoupons(owner, offer.coupons, offer.left_count);
    return { name: offer.rule_name, rule_id: ruleId, order_id: offer.order_id };
  }
  const found = friendsCampaigns(owner, ruleId).find(
    ({ campaign }) => campaign.orderId === orderId,
  );
  if (!found) throw new Refusal("活动已结束或权益已领取");
  const { sharer, campaign } = found;
  rulesTaken(owner).add(ruleId);
  giveCoupons(owner, campaign.coupons);
  rewardSharer(sharer, campaign);
  return { name: campaign.name, rule_id: ruleId, order_id: campaign.orderId };
}
