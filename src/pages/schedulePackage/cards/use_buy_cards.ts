import {
  settledTicket,
  type PaymentTicket,
  type PayType,
} from "@/common/api/order";
import {
  scheduleOrderCreateCardOrder,
  scheduleOrderList,
} from "@/common/api/schedule_order";
import { useBusy } from "@/common/composables/use_busy";
import { useLostOrder } from "@/common/composables/use_lost_order";
import { usePayment } from "@/common/composables/use_payment";
import { bookingProof, isKeptOrder } from "../orders/booking_proof";
import { merchantId, useGlobalStore } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { authOpenPage, goLogin } from "@/common/utils/navigation";
import { sameValue } from "@/common/utils/same_value";
import { stayOnPage } from "@/common/utils/stay";
import { showMessage } from "@/platform/dialogs";
import { computed, reactive, ref } from "vue";

interface CardsOnSale {
  /** 5 a card, 3 cards sold together in an activity. */
  type: 3 | 5;
  /** The card, or the activity. */
  id: number;
  /** What is ordered: an item of the card, or a group of the activity. */
  itemId: () => number | undefined;
  /** The card items that come with it. */
  cardIds: () => number[];
  /** What to say to whoever hasn't agreed yet. */
  reminder: string;
  /** Closing that reminder agrees. */
  agreesByReminder?: boolean;
  reload: () => unknown;
  /** The list of orders where the purchase is found. */
  orders: string;
}

/** Sells membership cards, for `<CardPurchaseSheet>`. */
export function useBuyCards(sale: CardsOnSale) {
  const m_id = merchantId();
  const user = useUserStore();
  const open = ref(false);
  const agreed = ref(false);

  const place = useLostOrder({
    thing: () => `cards ${sale.type} ${sale.id} ${sale.itemId()}`,
    newest() {
      const page = { m_id, page: 1, limit: 10 };
      return sale.type === 5
        ? scheduleOrderList({ ...page, order_type: 5, type: "course" })
        : scheduleOrderList({
            ...page,
            order_type: "3,4",
            type: "card",
            status: -1,
          });
    },
    isSame(order) {
      const ids = sale.cardIds();
      return (
        isKeptOrder(order) &&
        Number(order.order_type) === sale.type &&
        order.cards.length === ids.length &&
        order.cards.every(({ id }, i) => sameValue(id, ids[i]))
      );
    },
  });

  async function create(pay_type: PayType): Promise<PaymentTicket | false> {
    const card_item_id = sale.itemId();
    if (card_item_id === undefined) return false;
    if (!user.isLogin) {
      goLogin();
      return false;
    }
    const send = () =>
      scheduleOrderCreateCardOrder({
        m_id,
        order_type: sale.type,
        activity_id: sale.type === 3 ? sale.id : 0,
        card_item_id,
        share_id: useGlobalStore().share_id || "",
        pay_type,
        isgzh: 0,
      });
    return place(send, settledTicket);
  }

  const succeed = () => authOpenPage(sale.orders, "redirectTo");
  const payment = usePayment({
    create,
    paying: place.paying,
    reload: async () => sale.reload(),
    // Each card, and each activity, waits for its own payments.
    proof: {
      ...bookingProof,
      kind: `cards-${sale.type}-${sale.id}`,
    },
    done: succeed,
    paid: succeed,
    failed: () => showMessage("支付失败"),
  });

  const [confirm] = useBusy(async () => {
    const [awaited] = payment.awaited;
    if (awaited) return payment.explain(awaited);
    if (!agreed.value) {
      await stayOnPage()(showMessage(sale.reminder));
      if (!sale.agreesByReminder) return;
      agreed.value = true;
    }
    payment.choose();
  });

  return reactive({
    open,
    agreed,
    confirm,
    payment,
    isAwaited: computed(() => payment.awaited.length > 0),
  });
}

export type CardPurchase = ReturnType<typeof useBuyCards>;
