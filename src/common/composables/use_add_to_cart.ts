import { cartAddcart, cartList } from "@/common/api/cart";
import type { Id } from "@/common/api/endpoint";
import { orderCheckNumber, type CartLine } from "@/common/api/order";
import { merchantId } from "@/common/store/global_store";
import { sameValue } from "@/common/utils/same_value";
import { onPageReturn } from "./use_page_return";

const count = (lines: CartLine[]) =>
  lines.reduce((sum, { number }) => sum + Number(number), 0);

/** How many pieces the cart holds: of this version, and in all. */
async function look(product_id: Id, spec_id: Id) {
  const reply = await cartList({ m_id: merchantId() });
  if (reply === false) return false;
  const lines = Array.isArray(reply) ? reply : [];
  const own = lines.filter(
    (line) =>
      sameValue(line.gid, product_id) && sameValue(line.spec_id, spec_id),
  );
  return { own: count(own), number: count(lines) };
}

/**
 * Puts goods into the cart and tells how many are in it then; `false` when nothing has been added, and the student
 * knows why. After a lost answer the cart itself tells whether they have arrived: at once, or at the next try.
 */
export function useAddToCart() {
  /** The last try of a version, if it has failed: what the cart held before, and how many it wanted. */
  const unsure = new Map<string, { own: number; number: number }>();
  // Whoever has been elsewhere may have seen the cart, and wants more.
  onPageReturn(() => unsure.clear());

  return async (
    product_id: Id,
    spec_id: Id,
    number: number,
  ): Promise<{ number: number } | false> => {
    const item = { m_id: merchantId(), product_id, number };
    const version = `${product_id}:${spec_id}`;
    const before = await look(product_id, spec_id);
    if (!before) return false;
    const last = unsure.get(version);
    unsure.delete(version);
    if (last?.number === number && before.own > last.own) return before;

    const isLeft = await orderCheckNumber({ ...item, attr_id: spec_id });
    if (isLeft === false) return false;
    try {
      return await cartAddcart({ ...item, spec_id });
    } catch (error) {
      const now = await look(product_id, spec_id).catch(() => undefined);
      if (now && now.own > before.own) return now;
      unsure.set(version, { own: before.own, number });
      throw error;
    }
  };
}
