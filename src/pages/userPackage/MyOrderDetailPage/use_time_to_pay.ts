import type { ShopOrder } from "@/common/api/order";
import { userCancelOrder, userOrderDetail } from "@/common/api/user";
import { useTicker } from "@/common/composables/use_ticker";
import { merchantId } from "@/common/store/global_store";
import { computed, ref, watch, type Ref } from "vue";
import type { OrderActions } from "../orders/use_order_actions";

/**
 * The seconds that are left to pay the order; undefined when there is nothing to wait for. Once they are up the order
 * is cancelled, unless somebody is paying it.
 */
export function useTimeToPay(
  order: Readonly<Ref<ShopOrder | undefined>>,
  actions: OrderActions,
  reload: () => Promise<unknown>,
): Ref<number | undefined> {
  const left = ref<number>();
  let end = 0;
  const ticker = useTicker(1000, tick);

  /** By the clock, since timers sleep with the phone. */
  function tick() {
    left.value = Math.max(0, Math.ceil((end - Date.now()) / 1000));
    if (left.value === 0) ticker.stop();
  }

  function start(loaded: ShopOrder | undefined) {
    ticker.stop();
    left.value = undefined;
    const seconds = parseFloat(String(loaded?.overtime));
    if (Number(loaded?.status) !== 0 || Number.isNaN(seconds)) return;
    end = Date.now() + seconds * 1000;
    ticker.start();
    tick();
  }
  watch(order, start, { flush: "sync" });

  async function cancel({ id }: ShopOrder) {
    const m_id = merchantId();
    // It may have been paid elsewhere, and clocks differ.
    const now = await userOrderDetail({ id, m_id });
    if (!now || !isOverdue.value) return;
    if (Number(now.status) === 0 && now.overtime <= 0) {
      const body = { order_id: id, m_id, text: actions.reason };
      if ((await userCancelOrder(body)) === false) return;
    }
    await reload();
  }

  const isOverdue = computed(
    () =>
      left.value === 0 &&
      !!order.value &&
      !actions.payment.busy &&
      !actions.payment.isAwaited(order.value.id),
  );
  // With every load: what could not be cancelled before may be now.
  watch([isOverdue, order], ([is, overdue]) => {
    // If this fails, the server closes it by itself.
    if (is && overdue) cancel(overdue).catch(() => undefined);
  });

  return left;
}
