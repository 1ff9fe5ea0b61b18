/** What an order costs. Whatever the app shows or charges is worked out here, in whole cents. */
import type { OrderSelection } from "../../src/common/api/order";
import { usableCoupons } from "../catalogue/coupons";
import {
  heldLevel,
  memberLevel,
  planFor,
  savingCards,
  shipsFreeTo,
} from "../catalogue/members";
import { hasGoods } from "../catalogue/parts";
import {
  priceOfSeveral,
  productOf,
  specOf,
  type Product,
} from "../catalogue/products";
import { findAddress } from "../families/address";
import { sumOf, toCents } from "../money";
import {
  numberOf,
  Refusal,
  requiredCount,
  textOf,
  type UserCall,
} from "../school";
import { cartItems } from "./cart";

/**
 * The fields come from a request body, so they are `unknown` until `numberOf`, `textOf` or a
 * similar reader has checked them.
 */
type Selection = { [Field in keyof OrderSelection]?: unknown };

/**
 * `billFor` sets the price after activity and member reductions, and `reduce` then lowers it by
 * the line's share of the coupon.
 */
export interface BillLine {
  product: Product;
  spec: ReturnType<typeof specOf>;
  count: number;
  /** What is asked for the line, without shipping. */
  price: number;
}

/**
 * Cart lines and a single product leave here in the same shape, so the rest of the bill needn't
 * know where they came from.
 */
function chosenItems(call: UserCall<Selection>) {
  const { body } = call;
  if (body.type === "cart") {
    const items = cartItems(call, textOf(body, "cart_ids"));
    if (!items.length) throw new Refusal("请选择想要下单的商品");
    return items;
  }
  const product = productOf(body, "product_id");
  const count = requiredCount(body, "number");
  return [{ product, specId: numberOf(body, "attr_id"), count }];
}

/** A level or a saving card that is bought with the order. */
function membershipOf(call: UserCall<Selection>) {
  const levelId = numberOf(call.body, "level_id");
  if (levelId) {
    // A level bought now counts for this very bill: its discount and free shipping apply as if it
    // were already held.
    const level = memberLevel(call, levelId);
    const { price } = planFor(level, textOf(call.body, "valid_date"));
    return { level, levelFee: price, cardFee: 0 };
  }
  const cardId = numberOf(call.body, "card_id");
  const card = savingCards(call).find(({ id }) => id === cardId);
  if (cardId && !card) throw new Refusal("省钱卡不存在");
  // Whoever has the card open already pays the renewal price.
  const cardFee = card ? (card.open ? card.renewal_price : card.price) : 0;
  return { level: heldLevel(call), levelFee: 0, cardFee };
}

/**
 * Matches at the start, so the region has to begin with the province.
 */
const farAway = /^(新疆|西藏)/;

/** Sent together, goods are shipped for the dearest of their fees. */
function shippingFor(products: Product[], region: string): number {
  // One product that is neither digital nor shipped free is enough for the fee. It is charged
  // once, however many there are, and an address not chosen yet counts as near.
  const isFree = products.every(
    (product) => !hasGoods(product) || product.card.is_free_shipping,
  );
  if (isFree) return 0;
  return farAway.test(region) ? 15 : 8;
}

/** Splits a reduction by what the lines cost, so that each can be refunded for what was paid. */
function reduce(lines: BillLine[], reduction: number): void {
  // Taking 10 off three lines of 10 gives shares of 3.33, 3.33 and 3.34. The last line gets
  // whatever is left, so the shares add up to the reduction despite rounding. `total || 1` avoids
  // dividing by zero when the lines cost nothing.
  const total = sumOf(lines.map(({ price }) => price));
  let left = reduction;
  lines.forEach((line, i) => {
    const share =
      i === lines.length - 1
        ? left
        : toCents((reduction * line.price) / (total || 1));
    line.price = toCents(line.price - share);
    left = toCents(left - share);
  });
}

/** `recommends`: without a coupon of the student's choice the best one counts. */
export function billFor(call: UserCall<Selection>, recommends = false) {
  const { body } = call;
  // Comes first because the level decides on the member price of the lines and on shipping.
  const { level, levelFee, cardFee } = membershipOf(call);
  const items = chosenItems(call).map(({ product, specId, count }) => {
    const spec = specOf(product, specId);
    const price = priceOfSeveral(product, spec, count);
    // A price from an activity isn't reduced a second time for members.
    const isForMembers = product.card.is_user_free && !spec.activity.type;
    // `discount` is in tenths of the price: 9 takes 5 off 50. A level with none, or with 0, counts
    // as 10 and takes nothing off.
    const forMembers =
      level && isForMembers
        ? toCents((price.payAmount * (10 - (level.discount || 10))) / 10)
        : 0;
    const line = {
      product,
      spec,
      count,
      price: toCents(price.payAmount - forMembers),
    };
    return { line, price, forMembers };
  });
  const lines: BillLine[] = items.map(({ line }) => line);
  // Must be summed before `reduce` changes the lines, since `payAmount` subtracts the coupon from
  // it once more.
  const goodsAmount = sumOf(lines.map(({ price }) => price));
  const coupons = usableCoupons(
    call,
    lines.map(({ product, price }) => ({ id: product.id, price })),
  );
  // A coupon that isn't usable for these lines is ignored, not refused.
  const wanted = numberOf(body, "coupon_id");
  const coupon =
    coupons.find(({ id }) => id === wanted) ??
    (recommends ? coupons[0] : undefined);
  // A coupon of 20 on goods for 15 takes 15, so it never pays for shipping or a membership.
  const couponFee = Math.min(coupon?.discount_amount ?? 0, goodsAmount);
  reduce(lines, couponFee);

  const products = lines.map(({ product }) => product);
  const addressId = numberOf(body, "address_id");
  // A bill can be made before an address is chosen; `createOrder` is what insists on one.
  const address = addressId ? findAddress(call, addressId) : undefined;
  const shippingFee =
    level?.is_free_shipping || shipsFreeTo(call)
      ? 0
      : shippingFor(products, address?.region ?? "");
  const vipDiscountAmount = sumOf(items.map(({ forMembers }) => forMembers));
  return {
    lines,
    needsAddress: products.some(hasGoods),
    address,
    coupons,
    coupon,
    priceData: {
      price: sumOf(items.map(({ price }) => price.price)),
      shippingFee,
      vipAmount: levelFee,
      savingAmount: cardFee,
      activityAmount: sumOf(items.map(({ price }) => price.discountAmount)),
      vipDiscount: vipDiscountAmount ? (level?.discount ?? 0) : 0,
      vipDiscountAmount,
      couponFee,
      payAmount: sumOf([
        goodsAmount,
        -couponFee,
        shippingFee,
        levelFee,
        cardFee,
      ]),
    },
  };
}
