import type { Id } from "@/common/api/endpoint";
import { orderPayAgainOrder, type ShopOrder } from "@/common/api/order";
import {
  userCancelOrder,
  userCancelreson,
  userConfirmReceiving,
  userRevokeRefund,
} from "@/common/api/user";
import { orderProof } from "@/common/composables/order_proof";
import { useBusy } from "@/common/composables/use_busy";
import {
  onPageReturn,
  onStudentChange,
} from "@/common/composables/use_page_return";
import { usePayment } from "@/common/composables/use_payment";
import { useRequest } from "@/common/composables/use_request";
import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { authOpenPage } from "@/common/utils/navigation";
import type { OrderAction } from "@/common/utils/order_status";
import { stayOnPage } from "@/common/utils/stay";
import {
  askConfirm,
  showMessage,
  showToast,
  type ToastIcon,
} from "@/platform/dialogs";
import { computed, reactive, ref, shallowRef, watch } from "vue";
import { lateChanges } from "./late_changes";

interface OrderActionOptions {
  /** Shows what has become of the orders. */
  reload: () => Promise<unknown>;
  /** Nothing was left to pay. */
  settled?: () => unknown;
  words: {
    cancelled: string;
    asksReceipt: string;
    received: string;
    icon: ToastIcon;
  };
}

/**
 * What a student does with an order: `act(action, order)`, with `<OrderSheets :actions>` for what that opens. Each
 * action ends by reloading; nothing is said to be done before the server has said so.
 */
export function useOrderActions(options: OrderActionOptions) {
  const { reload, settled, words } = options;
  const m_id = merchantId();
  const user = useUserStore();
  /** The order that was acted on last. */
  const order = shallowRef<ShopOrder>();
  const orderId = (): Id => order.value?.id ?? 0;

  watch(lateChanges, () => user.isLogin && reload());

  const reasons = useRequest(userCancelreson, {
    auto: false,
    initValue: [] as string[],
  });
  const loadReasons = () => user.isLogin && reasons.run({ m_id });
  void loadReasons();
  onPageReturn(loadReasons);
  onStudentChange(loadReasons);
  const picked = ref(0);
  const reason = computed(() => reasons.data.value?.[picked.value]);
  const cancelling = ref(false);

  const payment = usePayment({
    create: (pay_type) =>
      orderPayAgainOrder({ orderid: orderId(), m_id, pay_type, isgzh: 0 }),
    fallback: "付款失败",
    proof: orderProof,
    subject: orderId,
    reload,
    done: settled,
    paid: () => showMessage("支付成功"),
    failed: () => showMessage("支付失败"),
  });

  /** Asks, does, tells and reloads; what the server has refused with words of its own ends quietly. */
  const [perform, busy] = useBusy(
    async (
      request: (body: { order_id: Id; m_id: number }) => Promise<unknown>,
      done: string,
      question?: string,
    ) => {
      const order_id = orderId();
      const stay = stayOnPage();
      if (question && !(await stay(askConfirm({ text: question })))) return;
      if ((await stay(request({ order_id, m_id }))) === false) return;
      void showToast(done, { icon: words.icon, duration: 2000 });
      await reload();
    },
    reload,
  );

  const cancel = () =>
    perform(
      async (body) => {
        const reply = await userCancelOrder({ ...body, text: reason.value });
        if (reply !== false) cancelling.value = false;
        return reply;
      },
      words.cancelled,
      "确认取消订单？",
    );

  const open = (route: string, params?: object) =>
    authOpenPage(`/pages/userPackage/${route}`, "navigateTo", {
      id: orderId(),
      ...params,
    });

  const acts: Record<OrderAction, () => unknown> = {
    cancel: () => (cancelling.value = true),
    pay: () => payment.choose(),
    receive: () =>
      perform(userConfirmReceiving, words.received, words.asksReceipt),
    revoke: () => perform(userRevokeRefund, "售后撤销成功"),
    refund: () => open("RefundPage/RefundPage"),
    progress: () => open("RefundPage/RefundInfoPage"),
    review: () => open("MyCommentListPage/addCommentPage"),
    track() {
      const { product_type = 1, id: gid = "" } =
        order.value?.detail[0]?.product ?? {};
      open("ShowShippingPage/ShowShippingPage", { product_type, gid });
    },
  };

  function act(action: OrderAction, subject: ShopOrder) {
    // A sheet is about the order it was opened for; a second finger may reach another one while it slides in.
    if (cancelling.value || payment.choosing) return;
    order.value = subject;
    void acts[action]();
  }

  return reactive({
    act,
    cancel,
    busy,
    cancelling,
    order,
    payment,
    picked,
    reason,
    reasons: reasons.data,
  });
}

export type OrderActions = ReturnType<typeof useOrderActions>;
