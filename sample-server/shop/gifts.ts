/** Gifts that came with purchases. They wait until their owner claims them. */
import type { UserGift } from "../../src/common/api/user";
import {
  giftsOf,
  findProduct,
  specOf,
  type Product,
} from "../catalogue/products";
import { daysFromNow, timeText } from "../dates";
import type { Owner } from "../payments";
import { Refusal, userState } from "../school";

/**
 * Belongs to a student, and is open until it is received or `until` has passed.
 */
interface Gift {
  id: number;
  /** The line of the order that it came with. */
  line: object;
  product: Product;
  spec: ReturnType<typeof specOf>;
  until: number;
  isReceived: boolean;
}

export const gifts = userState((): Gift[] => []);

/**
 * Runs once for a line when its order is delivered, so buying several pieces brings no further
 * gifts.
 */
export function promiseGifts(owner: Owner, line: { product: Product }): void {
  for (const { id } of giftsOf(line.product)) {
    const product = findProduct(id);
    // Ids come from the length of the list. That works because a withdrawn or claimed gift stays
    // in it.
    gifts(owner).push({
      id: gifts(owner).length + 1,
      line,
      product,
      spec: specOf(product, 0),
      until: daysFromNow(30),
      isReceived: false,
    });
  }
}

/**
 * A gift whose `until` is this very moment is already closed, which `withdrawGifts` relies on.
 */
export const isOpen = ({ isReceived, until }: Gift) =>
  !isReceived && until > Date.now();

/** What nobody has claimed yet goes with a purchase that is paid back. */
export function withdrawGifts(owner: Owner, line: object): void {
  for (const gift of gifts(owner)) {
    // Lines are compared as objects, so the caller must pass the one from the order, not a copy. A
    // gift already claimed is left alone.
    if (gift.line === line && isOpen(gift)) gift.until = Date.now();
  }
}

export function findOpenGift(owner: Owner, id: number): Gift {
  const gift = gifts(owner).find((each) => each.id === id);
  if (!gift) throw new Refusal("赠品不存在");
  // The two reasons for being closed get different messages; a claimed gift is called claimed even
  // after its time.
  if (!isOpen(gift)) {
    throw new Refusal(gift.isReceived ? "赠品已领取" : "赠品已过领取时间");
  }
  return gift;
}

export function giftOnWire(gift: Gift): UserGift {
  const { id, product, spec, until, isReceived } = gift;
  return {
    id,
    receive_end_time: timeText(until),
    can_receive: isOpen(gift) ? 1 : 0,
    is_receive: isReceived ? 1 : 0,
    product: product.card,
    specs: { id: spec.id, name: spec.name },
  };
}
