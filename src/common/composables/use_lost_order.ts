import type { Id } from "@/common/api/endpoint";
import { isTicket, type PaymentTicket } from "@/common/api/order";
import { rememberedFor } from "@/common/store/payment_store";
import { useUserStore } from "@/common/store/user_store";
import { Refused } from "@/common/utils/errors";
import { keptRecords } from "@/common/utils/kept_records";
import { sameValue } from "@/common/utils/same_value";
import { stayOnPage } from "@/common/utils/stay";
import { showMessage } from "@/platform/dialogs";

/** Tries without an answer, by student and thing: when they were sent, and which orders were the newest then. */
const tries = keptRecords<{ at: number; known: Id[] }>("unanswered_orders");

interface Orders<T> {
  /** What is being bought, by the same name on every page that sells it. */
  thing: () => string;
  newest: () => Promise<T[] | false>;
  /** Other windows may have ordered other things meanwhile. */
  isSame: (order: T) => boolean | Promise<boolean>;
  /** Whoever has paid needs no other, though the page that sells it may not know yet. */
  isSoldOnce?: () => boolean;
  /** Paid on this phone, also later from the list of orders, and the server has yet to hear of it. */
  isAwaited?: (order: T) => boolean;
  /** `recover` itself deals with an earlier order that differs from what is wanted now. */
  comparesItself?: boolean;
}

/**
 * Places an order once, although its answer may get lost. It is then looked for at once, and before the next purchase
 * of the same thing, also after a restart or another login. `recover` makes the answer from the order that was found.
 * Where the server sends no ticket, `send` answers whether it has agreed. An order that is paid on the phone stays
 * unanswered until that has ended: `usePayment` tells so by `paying`.
 */
export function useLostOrder<T extends { id: Id }>(orders: Orders<T>) {
  const user = useUserStore();

  async function newest() {
    const reply = await orders.newest();
    // Whoever has never ordered may get no list at all.
    return reply === false || Array.isArray(reply) ? reply : [];
  }

  async function madeSince(known: Id[], list: T[] | false) {
    for (const order of list || []) {
      const isKnown = known.some((id) => sameValue(id, order.id));
      if (!isKnown && (await orders.isSame(order))) return order;
    }
    return undefined;
  }

  /** The latest try, answered or not. */
  let latest: Parameters<typeof tries.keep> | undefined;
  function paying(isPaying: boolean, isPaid = false): void {
    if (!latest) return;
    if (isPaying) tries.keep(...latest);
    else if (isPaid) settle(latest[0]);
    else tries.forget(latest[0]);
  }
  const settle = (key: Id) => orders.isSoldOnce?.() || tries.forget(key);
  /** An order may have been made, or paid, that nobody has heard of yet. */
  const isOpen = () => !!latest && !!tries.read(latest[0]);

  async function place<Answer extends PaymentTicket | boolean>(
    send: () => Promise<Answer | false>,
    recover: (order: T) => Answer | false | Promise<Answer | false>,
  ): Promise<Answer | false> {
    // What is found for a student who has left must be found again: they haven't heard of it.
    const stay = stayOnPage();
    const { token } = user;
    if (!user.userInfo?.id) await stay(user.getUserInfo());
    const key = `${user.userInfo?.id} ${orders.thing()}`;
    function found(order: T) {
      settle(key);
      return recover(order);
    }

    const before = await stay(newest());
    if (before === false) return false;
    const last = tries.read(key);
    const isRecent = last && Date.now() - last.at < rememberedFor;
    const awaited = before.filter((order) => orders.isAwaited?.(order));
    const earlier =
      (isRecent && (await stay(madeSince(last.known, before)))) ||
      (await stay(madeSince([], awaited)));
    if (earlier) {
      latest = [key, last ?? { at: Date.now(), known: [] }];
      // The student may have wanted another one, or this one with another address, more seats or a membership.
      if (!orders.comparesItself)
        await stay(showMessage("商家已收到上次的提交，本次没有重复提交"));
      return found(earlier);
    }

    const known = before.map(({ id }) => id);
    latest = [key, { at: Date.now(), known }];
    tries.keep(...latest);
    // A refusal answers this try alone: the server may still be working on the last one.
    const refused = () =>
      isRecent ? tries.keep(key, last) : tries.forget(key);
    try {
      const answer = await send();
      if (answer === false) refused();
      else if (answer === true || isTicket(answer)) settle(key);
      else throw new Error("支付失败");
      return answer;
    } catch (error) {
      if (error instanceof Refused) refused();
      if (user.token !== token) throw error;
      // Also after a refusal: the last try may just have emptied the wallet.
      const look = newest().then((list) => madeSince(known, list));
      const made = await stay(look.catch(() => undefined));
      if (made) return found(made);
      throw error;
    }
  }

  return Object.assign(place, { paying, isOpen });
}
