import type { Id } from "@/common/api/endpoint";
import {
  isTicket,
  settledTicket,
  type PaymentTicket,
  type PayType,
} from "@/common/api/order";
import { useUserStore } from "@/common/store/user_store";
import { errorMessage, LoginNeeded, Refused } from "@/common/utils/errors";
import { PageLeft, stayOnPage, type Stay } from "@/common/utils/stay";
import { showLoading, showMessage } from "@/platform/dialogs";
import { requestPayment } from "@/platform/payment";
import { reactive, ref } from "vue";
import { useAwaitedPayments, type PaymentProof } from "./use_awaited_payments";
import { useBusy } from "./use_busy";

interface PaidOrder {
  orderId: number;
  /** For endings that wait before they open a page: `await stay(showToast(…))`. */
  stay: Stay;
}
type Ending = (order: PaidOrder) => unknown;

export interface PaymentOptions {
  /** Makes the order, or pays one that is there. False ends it quietly, as after a refusal with words of its own. */
  create: (payType: PayType) => Promise<PaymentTicket | false | null>;
  /** For an error that says nothing itself. */
  fallback?: string;
  proof: PaymentProof;
  /**
   * What must not be sold again until the server knows of the payment; the order itself if left out. For a term
   * that can be renewed, add its present end: `${id}:${end_time}`.
   */
  subject?: () => Id | undefined;
  /** Brings the page up to date after whatever may have been a purchase. */
  reload?: () => Promise<unknown> | undefined;
  /** Settled by the server, as from the wallet. */
  done?: Ending;
  /** Paid on the phone. The server may learn of it later. */
  paid?: Ending;
  /**
   * Tells that a payment which seemed to fail has arrived, where the same is on sale again at once. Whatever is ordered
   * by `useLostOrder` is told of there.
   */
  found?: () => Promise<unknown>;
  /** Whether it is being paid on the phone, which may end the app meanwhile. It stays so when nobody knows the end. */
  paying?: (isPaying: boolean, isPaid?: boolean) => void;
  /** Not paid, which the server has confirmed: the order may be cancelled. */
  failed?: Ending;
}

/**
 * Sells something: one tap makes one order, which is paid and comes to one of its endings, unless the student has
 * left the page.
 *
 *     const payment = usePayment({ create, proof, reload, failed: () => showMessage("支付失败") });
 *
 *     <button @click="payment.choose()">购买</button>
 *     <PaymentPopup v-model:visible="payment.choosing" :amount="price" @confirm="payment.pay" />
 *
 * What `payment.isAwaited(subject)` is being confirmed: show that in place of the price. `payment.explain(subject)`
 * tells the student more. `payment.awaited` has all of them.
 */
export function usePayment(options: PaymentOptions) {
  const { create, proof, fallback = "支付失败" } = options;
  const user = useUserStore();
  const choosing = ref(false);
  const reload = async () => {
    // Memberships and points may have come with it.
    user.refreshUserInfo();
    // The page says by itself what it could not load.
    await Promise.resolve(options.reload?.()).catch(() => undefined);
  };
  const {
    subjects: awaited,
    isAwaited,
    note,
    forget,
    follow,
    explain,
  } = useAwaitedPayments(proof, reload, options.found);

  /** Lets the student choose how to pay, unless it may have been paid already. */
  function choose() {
    if (busy.value) return;
    const subject = options.subject?.();
    if (subject !== undefined && isAwaited(subject)) void explain(subject);
    else choosing.value = true;
  }

  /** True when the money has left, as far as the phone or the server knows. */
  async function payOnPhone(
    { order_id, payment }: PaymentTicket,
    payType: PayType,
    subject: Id = order_id,
  ): Promise<boolean> {
    options.paying?.(true);
    function ended(isPaid: boolean) {
      options.paying?.(false, isPaid);
      return isPaid;
    }
    note(subject);
    // Without an order string the payment service would fail in its own unclear ways.
    const result = payment
      ? await requestPayment(
          payType === "ali" ? "alipay" : "wxpay",
          payment,
        ).catch(() => "failed")
      : "failed";
    if (result === "paid") return ended(true);
    // The phone's answer may have been lost after the payment. If the server can't be asked either, it stays open.
    note(subject, true);
    if (await proof.isPaid(`${subject}`)) {
      note(subject);
      return ended(true);
    }
    // It could be paid twice if it were sold again.
    if (result === "unknown")
      throw new Error("支付结果待确认，如已扣款请勿重复支付");
    forget(subject);
    return ended(false);
  }

  /** A wallet pays with the order itself: when its answer is lost, only the server knows. */
  async function createOrder(payType: PayType, subject: Id | undefined) {
    try {
      const ticket = await create(payType);
      if (ticket === false || isTicket(ticket)) return ticket;
      throw new Error(fallback);
    } catch (error) {
      // Some know their subject only once they have made its order.
      const id = subject ?? options.subject?.();
      if (payType !== "yue" || id === undefined) throw error;
      if (error instanceof Refused || error instanceof PageLeft) throw error;
      const isPaid = await proof.isPaid(`${id}`).catch(() => note(id, true));
      if (isPaid) return settledTicket({ id });
      throw error;
    }
  }

  /** Makes the order and has it paid; what is left to do is its ending. */
  async function sell(
    payType: PayType,
    stay: Stay,
  ): Promise<(() => unknown) | undefined> {
    const subject = options.subject?.();
    const hideLoading = showLoading("交易进行中");
    const ticket = await stay(createOrder(payType, subject)).finally(
      hideLoading,
    );
    if (ticket === false) return undefined;
    const order = { orderId: ticket.order_id, stay };
    if (ticket.pay_status === "done") {
      void reload();
      return () => options.done?.(order);
    }
    if (await stay(payOnPhone(ticket, payType, subject))) {
      void follow();
      return () => options.paid?.(order);
    }
    void reload();
    return () => options.failed?.(order);
  }

  const [pay, busy] = useBusy(async (payType: PayType) => {
    let end: (() => unknown) | undefined;
    try {
      end = await sell(payType, stayOnPage());
    } catch (error) {
      // The order may have been paid all the same, with only the answer lost.
      void reload();
      if (error instanceof PageLeft || error instanceof LoginNeeded)
        throw error;
      void follow();
      void showMessage(errorMessage(error, fallback));
      return;
    }
    // An error from here on must not say that the payment has failed.
    await end?.();
  });

  return reactive({
    choosing,
    busy,
    choose,
    pay,
    awaited,
    isAwaited,
    explain,
  });
}
