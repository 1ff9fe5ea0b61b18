/** Haggles: friends cut the price of an order, each once, until it has reached the lowest. */
import type { PaymentTicket } from "../../src/common/api/order";
import type {
  HaggleHelp,
  HaggleOrder,
} from "../../src/common/api/schedule_types";
import { classmates, publicUser } from "../classmates";
import { sumOf, toCents } from "../money";
import { payAgain } from "../payments";
import {
  Refusal,
  schoolState,
  type Call,
  type School,
  type UserCall,
} from "../school";
import { findHaggleOffer } from "./cards";
import { buyCards, purchasesOf, type Purchase } from "./user_cards";

interface Help {
  haggle: Purchase;
  /** 0 for the students who are only names here. */
  userId: number;
  user: HaggleHelp["user"];
  amount: number;
}

/** The latest last. */
const helps = schoolState((): Help[] => []);

/** So many friends bring the price down to the lowest. */
const friendsNeeded = 15;

const helpsWith = (haggle: Purchase) =>
  helps(haggle.school).filter((each) => each.haggle === haggle);

const cutOf = (haggle: Purchase) =>
  sumOf(helpsWith(haggle).map(({ amount }) => amount));

/** The student's order of an activity. Everybody may take part once. */
export const haggleOf = (
  { school, user }: Pick<Call, "school" | "user">,
  activityId: number,
): Purchase | undefined =>
  purchasesOf(school).find(
    (each) =>
      each.type === 4 &&
      each.activity?.id === activityId &&
      each.user.id === user?.id,
  );

function findHaggle(school: School, id: number): Purchase {
  const found = purchasesOf(school).find(
    (each) => each.type === 4 && each.id === id,
  );
  if (!found) throw new Refusal("砍价不存在");
  return found;
}

const activityOf = ({ activity }: Purchase) =>
  findHaggleOffer(activity?.id ?? 0);

export const statusOfPurchase = ({ sale }: Purchase) =>
  (({ unpaid: 0, closed: 4, paid: 1, refunded: 8 }) as const)[sale.state];

/** Today's price; what has been paid no longer changes. */
export const priceOfHaggle = (haggle: Purchase): number =>
  haggle.sale.state === "unpaid"
    ? toCents(haggle.listPrice - cutOf(haggle))
    : haggle.sale.price;

export function startHaggle(call: UserCall, activityId: number): PaymentTicket {
  const activity = findHaggleOffer(activityId);
  if (haggleOf(call, activityId)) throw new Refusal("该活动只能参与一次哦");
  const { id, name, poster_img, start_price } = activity;
  // Starting costs nothing, whatever the wallet holds.
  return buyCards(
    { ...call, body: { pay_type: "ali" } },
    {
      title: name,
      type: 4,
      price: start_price,
      listPrice: start_price,
      items: activity.card_items,
      activity: { id, name, poster_img },
    },
  );
}

/** Pays at the price that it has come down to. */
export function payHaggle(call: UserCall, haggle: Purchase): PaymentTicket {
  haggle.sale.price = priceOfHaggle(haggle);
  return payAgain(call, haggle.sale);
}

export function help(call: UserCall, orderId: number): number {
  const { school, user } = call;
  const haggle = findHaggle(school, orderId);
  if (haggle.user.id === user.id) throw new Refusal("不能给自己砍价哦");
  if (helpsWith(haggle).some((each) => each.userId === user.id)) {
    throw new Refusal("您已帮好友砍过价了");
  }
  return addHelp(haggle, user.id, publicUser(call));
}

function addHelp(
  haggle: Purchase,
  userId: number,
  user: HaggleHelp["user"],
): number {
  const { floor_price, start_price } = activityOf(haggle);
  const left = toCents(priceOfHaggle(haggle) - floor_price);
  if (haggle.sale.state !== "unpaid") throw new Refusal("砍价已结束");
  if (left <= 0) throw new Refusal("已经砍到最低价了");
  const count = helpsWith(haggle).length;
  // Friends cut more and less in turn.
  const usual =
    ((start_price - floor_price) / friendsNeeded) * (count % 2 ? 0.8 : 1.2);
  const amount =
    count + 1 >= friendsNeeded ? left : Math.min(left, toCents(usual));
  helps(haggle.school).push({ haggle, userId, user, amount });
  return amount;
}

/** For the sample student, whose classmates are names only. */
export function addClassmates(haggle: Purchase, count: number): void {
  for (const { user } of classmates.slice(0, count)) addHelp(haggle, 0, user);
}

/** The latest first: of one haggle, or without an order of a whole activity. */
export const helpLog = (
  school: School,
  orderId: number,
  activityId: number,
): HaggleHelp[] =>
  helps(school)
    .filter(({ haggle }) =>
      orderId ? haggle.id === orderId : haggle.activity?.id === activityId,
    )
    .map(({ user, amount }) => ({ user, haggle_price: amount }))
    .reverse();

export function haggleFor({ school, user }: Call, id: number): HaggleOrder {
  const haggle = findHaggle(school, id);
  const { card_items: _items, ...activity } = activityOf(haggle);
  const cut = cutOf(haggle);
  const range = activity.start_price - activity.floor_price;
  return {
    activity,
    user: publicUser(haggle),
    haggle_price: cut,
    diff_price: toCents(range - cut),
    pay_price: priceOfHaggle(haggle),
    haggle_rate: Math.floor((cut / range) * 100),
    is_my: haggle.user.id === user?.id ? 1 : 0,
    is_haggle: helpsWith(haggle).some(
      (each) => each.userId && each.userId === user?.id,
    )
      ? 1
      : 0,
    order: { id, status: statusOfPurchase(haggle) },
    template_one: activity.template_one,
  };
}
