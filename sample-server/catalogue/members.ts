/** Member levels and saving cards. Who holds them stands in `memberships.ts`. */
import type { VipUpsell } from "../../src/common/api/product";
import type { UserLevel } from "../../src/common/api/user_types";
import type {
  LevelPayRule,
  MemberLevel,
  SavingCard,
} from "../../src/common/api/vip_level";
import { dayText } from "../dates";
import {
  cardTerms,
  exclusiveProducts,
  isMember,
  levelTerms,
} from "../memberships";
import { toCents } from "../money";
import { points, type Owner } from "../payments";
import { Refusal, sampleLogin, type Call, type UserCall } from "../school";
import { giveCoupons, grant } from "./coupons";
import { giveProduct } from "./owned";
import { findProduct } from "./products";
import { savedWith, weekCoupons } from "./week_coupons";

/** How far a student has grown towards the levels that aren't sold. */
export const growthOf = ({ user }: Pick<Call, "user">): number =>
  user?.mobile === sampleLogin.mobile ? 320 : 0;

/** The terms in which levels are sold, in days. */
const plans: Record<string, { name: string; days: number }> = {
  month: { name: "一个月", days: 30 },
  quarter: { name: "三个月", days: 90 },
  year: { name: "一年", days: 365 },
};

/**
 * A plan's daily price is the whole price over its days: 168 for a year is divided by 365. Only
 * the yearly plan is recommended, which is what memberOffer looks for. A term that plans doesn't
 * know gets no name and counts as one day, so its daily price is the full one.
 */
function planOf(valid_date: string, price: number, original_price: number) {
  const { name = "", days = 1 } = plans[valid_date] ?? {};
  return {
    valid_date,
    valid_date_str: name,
    price,
    original_price,
    day_price: toCents(price / days),
    isrecommend: valid_date === "year" ? 1 : 0,
  };
}

/**
 * A level as it is for everybody. Who has it open is worked out with every call in memberLevels,
 * so that nothing about one student is kept here.
 */
type Level = Omit<MemberLevel, "user_info">;

/**
 * Spread first into each level, so whatever the level names itself wins. The copy is shallow:
 * levels that leave a list out share the same empty array, which therefore must not be changed in
 * place.
 */
const noPrivileges = {
  growth_value: 0,
  background_type: 1,
  pay_rules: [],
  discount: 0,
  is_free_shipping: 0,
  integral: 0,
  question_analysis: [],
  exclusive_products: [],
  coupons: [],
  products: [],
};

/**
 * The order carries meaning. Paid levels go from best to lesser, because heldLevelId and
 * memberOffer take the first that fits. Levels that are grown into rise by growth_value, because
 * the search for the current and the next one relies on that. The products named here are looked
 * up while the module loads, so an id has to be in the catalogue by then.
 */
const levels: Level[] = [
  {
    ...noPrivileges,
    id: 2,
    name: "黄金会员",
    type: 2,
    pay_rules: [
      planOf("month", 28, 39),
      planOf("quarter", 68, 108),
      planOf("year", 168, 398),
    ],
    discount: 8.5,
    is_free_shipping: 1,
    integral: 200,
    question_analysis: [1, 2, 4, 5, 6, 7, 8, 9, 10, 11, 12],
    exclusive_products: (exclusiveProducts[2] ?? []).map((id) => {
      const { card } = findProduct(id);
      return { id, name: card.name, ...shortCard(id) };
    }),
    coupons: [
      grant("立减5元", 3),
      grant(
        "满299减100",
        1,
        [301, 401, 603].map((id) => findProduct(id).card),
      ),
    ],
    products: [801, 303, 602].map(levelGift),
  },
  {
    ...noPrivileges,
    id: 4,
    name: "白银会员",
    type: 2,
    pay_rules: [planOf("month", 12, 19), planOf("quarter", 30, 48)],
    discount: 9.5,
    question_analysis: [1, 2, 4, 5],
  },
  {
    ...noPrivileges,
    id: 1,
    name: "初级学员",
    type: 1,
    growth_value: 100,
    question_analysis: [4, 5],
  },
  {
    ...noPrivileges,
    id: 3,
    name: "高级学员",
    type: 1,
    growth_value: 500,
    discount: 9.5,
    question_analysis: [1, 4, 5, 6],
  },
];

/**
 * These are the very objects of the list above, not copies, which is why levelOf can find a
 * level's number with indexOf.
 */
const growthLevels = levels.filter(({ type }) => type === 1);

/**
 * Has to stay a function declaration: the list of levels above calls it while the module is still
 * loading, when a const further down could not be used yet.
 */
function shortCard(id: number) {
  const { card } = findProduct(id);
  return {
    product_type: card.product_type,
    product_type_name: card.product_type_name ?? "",
    tags: card.tags ?? [],
    sale_num: card.virtual_sales ?? 0,
  };
}

/**
 * The id is the product's with a zero added, as ownedProducts forms it too: 801 becomes 8010. Like
 * shortCard, it is called before its place in the file is reached.
 */
function levelGift(product_id: number) {
  const { name, img, sale_price, original_price } =
    findProduct(product_id).card;
  return {
    id: product_id * 10,
    product_id,
    product_name: name,
    attr_name: "一年有效",
    img,
    sale_price,
    original_price,
    ...shortCard(product_id),
  };
}

/** The best membership in force, else the level that the student has grown to. */
function heldLevelId(owner: Owner): number | undefined {
  // With both paid levels in force, the first in the list wins, so id 2 comes before id 4.
  const bought = levels.find(({ id }) => levelTerms.isHeld(owner, id));
  // The last threshold that has been reached: a growth of 320 passes 100 but not 500 and gives
  // level 1. A growth of 0 passes none, and without a membership there is then no level at all.
  const grown = growthLevels.findLast(
    ({ growth_value }) => growthOf(owner) >= growth_value,
  );
  return (bought ?? grown)?.id;
}

/** As the profile tells it. Whoever let a membership run out is reminded of it. */
export function levelOf(owner: Owner): UserLevel | null {
  // Looked for only when no membership is in force. It then comes before a level that was grown
  // into, and the status below becomes 2 instead of 1.
  const lapsed = isMember(owner) ? undefined : levelTerms.ever(owner).at(-1);
  const level = levels.find(({ id }) => id === (lapsed ?? heldLevelId(owner)));
  if (!level) return null;
  const growth = growthOf(owner);
  // From 320 the next threshold is 500, which makes the progress 64 percent. Past the highest
  // threshold that one stays the target, and the cap below holds the progress at 100. Thresholds
  // have to be above zero, since 0 / 0 would be NaN and Math.min lets that through.
  const next =
    growthLevels.find(({ growth_value }) => growth_value > growth) ??
    growthLevels.at(-1);
  const target = next?.growth_value ?? 0;
  return {
    id: level.id,
    level_type: level.type,
    status: lapsed ? 2 : 1,
    level:
      level.type === 2
        ? level.name.slice(0, 2)
        : `LV${growthLevels.indexOf(level) + 1}`,
    level_name: level.name,
    group_exp: growth,
    next_growth_value: target,
    process: Math.min(100, (growth / target) * 100),
    end_time:
      level.type === 2 ? dayText(levelTerms.endOf(owner, level.id)) : "",
  };
}

/**
 * Without a user nothing is open. Of the levels that are grown into, each one reached is open, not
 * just the highest; a paid one is open while its term is held. Only open paid levels have an end.
 */
export function memberLevels({ school, user }: Call): MemberLevel[] {
  const owner = user && { school, user };
  return levels.map((level) => {
    const isPaid = level.type === 2;
    const open =
      owner &&
      (isPaid
        ? levelTerms.isHeld(owner, level.id)
        : growthOf(owner) >= level.growth_value);
    const end_time =
      open && isPaid ? dayText(levelTerms.endOf(owner, level.id)) : "";
    return { ...level, user_info: { open: open ? 1 : 0, end_time } };
  });
}

/**
 * Carries the state of whoever calls in user_info, so isOpen in the packs can rely on it. An id
 * outside the list, 0 included, is refused.
 */
export function memberLevel(call: Call, id: number): MemberLevel {
  const level = memberLevels(call).find((each) => each.id === id);
  if (!level) throw new Refusal("会员等级不存在");
  return level;
}

/** The level by which this student pays less. */
export const heldLevel = (call: UserCall) =>
  memberLevels(call).find(({ id }) => id === heldLevelId(call));

/**
 * A guest never gets this far, as heldLevel needs a user. The empty body only completes the call;
 * nothing on this path reads it.
 */
export const shipsFreeTo = ({ school, user }: Call): boolean =>
  !!user && !!heldLevel({ school, user, body: {} })?.is_free_shipping;

/** A plan of a level, as orders name it. */
export function planFor(level: MemberLevel, valid_date: string): LevelPayRule {
  // Levels that are grown into have no plans, so asking for one of theirs is always refused.
  const plan = level.pay_rules.find((each) => each.valid_date === valid_date);
  if (!plan) throw new Refusal("会员套餐不存在");
  return plan;
}

/** Adds days to a membership, as points and codes bring them. */
export function giveLevel(owner: Owner, id: number, days: number): void {
  levelTerms.extend(owner, id, days);
}

/** A membership that was paid for. What comes with it is given when it begins, not with each renewal. */
export function openLevel(call: UserCall, id: number, valid_date: string) {
  // Has to be read before the days are added. Afterwards the level would count as held, and nobody
  // would be given what comes with it.
  const isNew = !levelTerms.isHeld(call, id);
  giveLevel(call, id, plans[valid_date]?.days ?? 0);
  if (!isNew) return;
  const { name, integral, coupons, products } = memberLevel(call, id);
  if (integral) points.change(call, integral, `开通${name}`);
  giveCoupons(call, coupons);
  // Handed over without an order line, so takeProducts, which looks for the line that was paid
  // back, leaves these gifts with the student.
  for (const { product_id } of products) {
    giveProduct(call, findProduct(product_id), 0);
  }
}

/* ---------- saving cards ---------- */

/** Cards are sold for whole weeks, each with coupons of its own. */
export function giveSavingCard(owner: Owner, id: number): void {
  // Four weeks become 28 days. An id that no card has adds 0 days and is not refused.
  const { total_week = 0 } = cards.find((card) => card.id === id) ?? {};
  cardTerms.extend(owner, id, total_week * 7);
}

/**
 * The card as somebody sees it who doesn't hold it: what it could save over its whole term, 53 × 4
 * = 212 for the first one. For holders, savingCards replaces these values with their own.
 */
function savingCard(
  id: number,
  name: string,
  total_week: number,
  price: number,
  renewal_price: number,
): SavingCard {
  const week_save_money = 53;
  return {
    id,
    name,
    open: 0,
    save_money: week_save_money * total_week,
    end_time: "",
    price,
    renewal_price,
    week_save_money,
    total_week,
    now_week: 1,
    remaining_day: 7,
    coupons: [],
  };
}

/**
 * The first card is the one that memberOffer puts forward.
 */
const cards = [
  savingCard(1, "省钱月卡", 4, 9.9, 8.8),
  savingCard(2, "省钱季卡", 12, 26.8, 23.8),
];

export function savingCards({ school, user }: Call): SavingCard[] {
  const owner = user && { school, user };
  return cards.map((card) => {
    if (!owner || !cardTerms.isHeld(owner, card.id)) {
      return { ...card, coupons: weekCoupons(owner, card, 1) };
    }
    // After 9 days, 9 / 7 rounds down to 1, so it is week 2 with 7 - 2 = 5 days left in it. The
    // remainder starts the weeks again when a card runs on beyond its term: day 30 of a four-week
    // card falls into week 1, not week 5.
    const days = cardTerms.daysHeld(owner, card.id);
    const now_week = (Math.floor(days / 7) % card.total_week) + 1;
    return {
      ...card,
      open: 1,
      save_money: savedWith(owner, card.id),
      end_time: dayText(cardTerms.endOf(owner, card.id)),
      now_week,
      remaining_day: 7 - (days % 7),
      coupons: weekCoupons(owner, card, now_week),
    };
  });
}

export function savingCardOf(call: Call, id: number): SavingCard {
  const card = savingCards(call).find((each) => each.id === id);
  if (!card) throw new Refusal("省钱卡不存在");
  return card;
}

/** What product pages and orders offer to those who could save: a level, or a card where the school prefers that. */
export function memberOffer(call: Call, preferCard: boolean): VipUpsell | null {
  // This finds level 2 with its yearly plan. Level, plan and card must all be there, whichever of
  // them is preferred, or there is no offer.
  const level = memberLevels(call).find(({ type }) => type === 2);
  const plan = level?.pay_rules.find(({ isrecommend }) => isrecommend);
  const [card] = savingCards(call);
  if (!level || !plan || !card) return null;
  if (preferCard) {
    const { id, name, open, price, renewal_price } = card;
    return { id, name, open: Number(open), price, renewal_price };
  }
  // Whether the student already has the level is told in user_info alone; the outer open stays 0.
  // Renewing costs the same as the plan itself.
  return {
    id: level.id,
    name: level.name,
    discount: level.discount,
    open: 0,
    user_info: { open: level.user_info.open },
    checked: plan,
    price: plan.price,
    renewal_price: plan.price,
  };
}
