/*
 * Sells one voucher: places its order, has it paid and finds out whether the payment is known.
 * `buy` decides by the student's state between the login, an explanation of a payment still
 * awaited, and a new payment. A new order goes through `place`, which can look for the voucher
 * among the orders behind the student's coupons. Success and an unconfirmed payment both end on
 * the page of coupons.
 */
import type { Id } from "@/common/api/endpoint";
import {
  productCouponCouponCreateOrder,
  productCouponOrderDetail,
} from "@/common/api/product_coupon";
import { settledTicket, type PayType } from "@/common/api/order";
import { userMyCoupon } from "@/common/api/user";
import type { PaymentProof } from "@/common/composables/use_awaited_payments";
import { useLostOrder } from "@/common/composables/use_lost_order";
import { usePayment } from "@/common/composables/use_payment";
import { merchantId, useGlobalStore } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { myCoupons } from "@/common/utils/main_pages";
import { authOpenPage, goLogin } from "@/common/utils/navigation";
import { sameValue } from "@/common/utils/same_value";
import { showToast } from "@/platform/dialogs";
import { computed, reactive } from "vue";

/** Each voucher has payments of its own to wait for, by the numbers of their orders. */
const proofOf = (voucher: Id): PaymentProof => ({
  kind: `voucher-${voucher}`,
  async isPaid(id) {
    const order = await productCouponOrderDetail({ id, m_id: merchantId() });
    return order && Number(order.status) === 1;
  },
});

/** Sells a voucher, as often as the student likes. */
export function useBuyVoucher(id: Id, reload: () => Promise<unknown>) {
  const store = useGlobalStore();
  const user = useUserStore();
  const m_id = merchantId();

  /** Bought vouchers are listed nowhere but with their coupons. */
  async function ordersOfCoupons() {
    const coupons = await userMyCoupon({
      m_id,
      page: 1,
      limit: 100,
      status: "wait",
    });
    // Kept apart from an empty list: `false` means there was no answer, not that there are no
    // orders.
    if (coupons === false) return false;
    const ids = (coupons ?? [])
      .filter(({ coupon_id }) => Number(coupon_id) === 0)
      .map(({ order_id }) => order_id ?? 0);
    // Coupons can share an order, and one without an order counts as 0: the ids 7, 7, 0 leave the
    // single order 7.
    return [...new Set(ids)]
      .filter(Boolean)
      .map((orderId) => ({ id: orderId }));
  }
  const place = useLostOrder({
    thing: () => `voucher ${id}`,
    newest: ordersOfCoupons,
    async isSame(order) {
      const found = await productCouponOrderDetail({ m_id, id: order.id });
      // An order is the same purchase as soon as one of its vouchers has this id.
      return found && found.detail.some((voucher) => sameValue(voucher.id, id));
    },
  });

  const send = (pay_type: PayType) =>
    productCouponCouponCreateOrder({
      m_id,
      coupon_id: id,
      share_id: store.share_id || "",
      yguserid: store.yguserid,
      pay_type,
      paymethod: pay_type,
      isgzh: 0,
    });

  const proof = proofOf(id);
  const payment = usePayment({
    create: (pay_type) => place(() => send(pay_type), settledTicket),
    paying: place.paying,
    proof,
    reload,
    async done({ stay }) {
      await stay(showToast("支付成功", { icon: "success", duration: 2000 }));
      authOpenPage(myCoupons);
    },
    // A check that throws counts as not confirmed, so the student reads that the coupons will
    // follow and still gets to their page.
    async paid({ orderId, stay }) {
      // The coupons come once the school has learnt of the payment.
      const isKnown = await stay(proof.isPaid(`${orderId}`).catch(() => false));
      if (!isKnown)
        await stay(showToast("付款确认中，优惠券稍后到账", { duration: 2000 }));
      authOpenPage(myCoupons);
    },
    // Another try needn't wait for the notice to go.
    failed: () => void showToast("支付失败", { icon: "error" }),
  });

  const isAwaited = computed(() => payment.awaited.length > 0);
  function buy() {
    // The awaited payment is looked at before a new one is offered; otherwise a second press could
    // pay for a voucher whose first payment is still on its way.
    if (!user.isLogin) goLogin();
    else if (payment.awaited[0]) void payment.explain(payment.awaited[0]);
    else payment.choose();
  }
  return reactive({ payment, isAwaited, buy });
}
