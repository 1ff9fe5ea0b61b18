/** The carts of the school's students. Nothing is set aside for them. */
import type { CartLine } from "../../src/common/api/order";
import { giftsOf, type Product } from "../catalogue/products";
import type { Owner } from "../payments";
import { Refusal, userState, type UserCall } from "../school";
import { checkStock, specNow } from "./stock";

interface CartItem {
  id: number;
  product: Product;
  specId: number;
  count: number;
}

/**
 * `made` only rises, so the id of a removed line isn't given out again.
 */
const carts = userState(() => ({ items: [] as CartItem[], made: 0 }));

/**
 * Counts pieces, not lines.
 */
export const cartCount = (owner: Owner): number =>
  carts(owner).items.reduce((sum, { count }) => sum + count, 0);

/**
 * Lines keep just the id of the version; `specNow` looks it up at each reading.
 */
export const cartLines = (call: UserCall): CartLine[] =>
  carts(call).items.map(({ id, product, specId, count }) => ({
    id,
    gid: product.id,
    spec_id: specId,
    number: count,
    product: product.card,
    specs: [specNow(call.school, product, specId)],
    gift: giftsOf(product).map(({ img = "" }) => ({ img })),
  }));

/** The same version again raises the count of its line. */
export function addToCart(
  call: UserCall,
  product: Product,
  specId: number,
  count: number,
): void {
  const cart = carts(call);
  // Found by the version's id alone, without comparing the product.
  const item = cart.items.find((each) => each.specId === specId);
  // Checks the total: with 3 in the cart, adding 2 needs 5 in stock. A refusal leaves the cart as
  // it was.
  checkStock(call.school, product, specId, (item?.count ?? 0) + count);
  if (item) item.count += count;
  else cart.items.push({ id: ++cart.made, product, specId, count });
}

function findItem(call: UserCall, id: number): CartItem {
  const item = carts(call).items.find((each) => each.id === id);
  if (!item) throw new Refusal("购物车商品不存在");
  return item;
}

/**
 * Replaces the count, where `addToCart` adds to it.
 */
export function changeCount(call: UserCall, id: number, count: number): void {
  const item = findItem(call, id);
  checkStock(call.school, item.product, item.specId, count);
  item.count = count;
}

/**
 * Turns "3,,3,5" into 3 and 5. Without the `Set`, an id named twice would be ordered twice.
 */
const readIds = (ids: string) => [
  ...new Set(ids.split(",").filter(Boolean).map(Number)),
];

/** The lines that these ids name, joined by ",". */
export const cartItems = (call: UserCall, ids: string): CartItem[] =>
  readIds(ids).map((id) => findItem(call, id));

/**
 * Ids that aren't in the cart are passed over, unlike in `cartItems`. An empty text removes
 * nothing.
 */
export function removeFromCart(call: UserCall, ids: string): void {
  const cart = carts(call);
  const gone = readIds(ids);
  cart.items = cart.items.filter(({ id }) => !gone.includes(id));
}
