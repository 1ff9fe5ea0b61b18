import type { Id } from "@/common/api/endpoint";
import { onStudentChange } from "./use_page_return";

/**
 * The last try may have made the order, with only the answer lost: call this before every try, and order only when
 * it finds nothing. False when the server has refused the list. Other windows may have ordered other things meanwhile.
 * With a draft as `memory` it also finds what was made before the app was closed.
 */
export function useLostOrder<T extends { id: Id }>(
  newest: () => Promise<T[] | false>,
  isSame: (order: T) => boolean | Promise<boolean>,
  memory: { beforeFirstTry?: Id[] } = {},
): () => Promise<T | undefined | false> {
  onStudentChange(() => (memory.beforeFirstTry = undefined));

  return async () => {
    const reply = await newest();
    if (reply === false) return false;
    // Whoever has never ordered may get no list at all.
    const orders = Array.isArray(reply) ? reply : [];
    const known = (memory.beforeFirstTry ??= orders.map(({ id }) => id));
    for (const order of orders) {
      if (!known.includes(order.id) && (await isSame(order))) return order;
    }
    return undefined;
  };
}
