/** What saving cards give their holders week by week. Whatever was claimed is one of the student's coupons. */
import type { Coupon } from "../../src/common/api/coupon";
import type { SavingCard, SavingCoupon } from "../../src/common/api/vip_level";
import { dayLength, dayText } from "../dates";
import { cardTerms } from "../memberships";
import { sumOf } from "../money";
import type { Owner } from "../payments";
import { Refusal, userState } from "../school";
import { offerText } from "./coupon_offers";
import { giveCoupon, isExpired, type HeldCoupon } from "./coupons";

type Card = Pick<SavingCard, "id" | "total_week">;

const validDays = 7;

/** Every second week has a larger coupon. */
const offersOf = (week: number): [off: number, from: number][] => [
  [3, 0],
  week % 2 ? [10, 99] : [20, 199],
  [30, 299],
];

/** By card, term and week, then by place in the list. */
const claims = userState(() => new Map<string, HeldCoupon>());
const claimDays = userState(() => new Set<string>());

/** A card that is renewed begins again with its first week, and with new coupons. */
function claimKey(owner: Owner, { id, total_week }: Card, week: number) {
  const round = Math.floor(cardTerms.daysHeld(owner, id) / 7 / total_week);
  return [id, cardTerms.startOf(owner, id), round, week].join("/");
}

export function weekCoupons(
  owner: Owner | undefined,
  card: Card,
  week: number,
): SavingCoupon[] {
  return offersOf(week).map(([off, from], place) => {
    const claimed =
      owner && claims(owner).get(`${claimKey(owner, card, week)}/${place}`);
    const isOpen = claimed && !claimed.isUsed && !isExpired(claimed);
    return {
      discount_type: from ? 2 : 1,
      discount_amount: off,
      min_pay_amount: from,
      range_type: 0,
      is_revice: claimed ? 1 : 0,
      end_time: isOpen ? Math.floor((claimed.endsAt - Date.now()) / 1000) : 0,
      coupon_status_str:
        !claimed || isOpen ? "" : claimed.isUsed ? "已使用" : "已过期",
      valid_duration: validDays,
    };
  });
}

/** What the coupons of a card have saved so far. */
export const savedWith = (owner: Owner, cardId: number): number =>
  sumOf(
    [...claims(owner)]
      .filter(([key, { isUsed }]) => key.startsWith(`${cardId}/`) && isUsed)
      .map(([, { coupon }]) => coupon.discount_amount),
  );

export function claimWeekCoupon(
  owner: Owner,
  card: SavingCard,
  week: number,
  place: number,
): void {
  const offer = offersOf(week)[place];
  if (!offer) throw new Refusal("优惠券不存在");
  if (!card.open) throw new Refusal("请先开通省钱卡");
  if (week !== card.now_week) throw new Refusal("未到领取开放周期");
  const key = `${claimKey(owner, card, week)}/${place}`;
  if (claims(owner).has(key)) throw new Refusal("您已领取过该优惠券");
  const today = `${card.id}/${dayText(Date.now())}`;
  if (claimDays(owner).has(today)) throw new Refusal("今日已领取，明天再来吧");

  const [off, from] = offer;
  const endsAt = Date.now() + validDays * dayLength;
  const coupon: Coupon = {
    id: 100 + place,
    name: `${card.name}·周券`,
    discount_type: from ? 2 : 1,
    discount_amount: off,
    min_pay_amount: from,
    range_type: 0,
    consume_desc: offerText(off, from),
    valid_end_time: dayText(endsAt),
    is_receive: 1,
    user_receive_number: 1,
  };
  claims(owner).set(key, giveCoupon(owner, coupon, { endsAt }));
  claimDays(owner).add(today);
}
