import type { Id } from "@/common/api/endpoint";
import {
  productCouponCouponCreateOrder,
  productCouponOrderDetail,
} from "@/common/api/product_coupon";
import type { PaymentTicket, PayType } from "@/common/api/order";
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
import { computed, reactive, ref } from "vue";

const proof: PaymentProof = {
  kind: "voucher",
  async isPaid(id) {
    const order = await productCouponOrderDetail({ id, m_id: merchantId() });
    return order && Number(order.status) === 1;
  },
};

/** Sells a voucher, as often as the student likes. */
export function useBuyVoucher(id: Id, reload: () => Promise<unknown>) {
  const store = useGlobalStore();
  const user = useUserStore();
  const m_id = merchantId();
  const latestOrder = ref<Id>(0);

  /** Those that the student knows of: the next purchase is another one. */
  const known = new Set<Id>();
  /** Bought vouchers are listed nowhere but with their coupons. */
  async function ordersOfCoupons() {
    const coupons = await userMyCoupon({
      m_id,
      page: 1,
      limit: 100,
      status: "wait",
    });
    if (coupons === false) return false;
    const ids = (coupons ?? [])
      .filter(({ coupon_id }) => Number(coupon_id) === 0)
      .map(({ order_id }) => order_id ?? 0);
    return [...new Set(ids)]
      .filter((orderId) => orderId && !known.has(orderId))
      .map((orderId) => ({ id: orderId }));
  }
  const findLostOrder = useLostOrder(ordersOfCoupons, async (order) => {
    const found = await productCouponOrderDetail({ m_id, id: order.id });
    return found && found.detail.some((voucher) => sameValue(voucher.id, id));
  });

  async function create(pay_type: PayType): Promise<PaymentTicket | false> {
    const lost = await findLostOrder();
    if (lost === false) return false;
    const ticket = lost
      ? // The server tells whether it is paid.
        { order_id: lost.id, pay_status: "paying" as const, payment: "" }
      : await productCouponCouponCreateOrder({
          m_id,
          coupon_id: id,
          share_id: store.share_id || "",
          yguserid: store.yguserid,
          pay_type,
          paymethod: pay_type,
          isgzh: 0,
        });
    if (ticket) latestOrder.value = ticket.order_id;
    return ticket;
  }

  const payment = usePayment({
    create,
    proof,
    reload,
    async done({ orderId, stay }) {
      known.add(orderId);
      await stay(showToast("支付成功", { icon: "success", duration: 2000 }));
      authOpenPage(myCoupons);
    },
    paid({ orderId }) {
      known.add(orderId);
      authOpenPage(myCoupons);
    },
    // Another try needn't wait for the notice to go.
    failed: () => void showToast("支付失败", { icon: "error" }),
  });

  const isAwaited = computed(() => payment.isAwaited(latestOrder.value));
  function buy() {
    if (!user.isLogin) goLogin();
    else if (isAwaited.value) void payment.explain(latestOrder.value);
    else payment.choose();
  }
  return reactive({ payment, isAwaited, buy });
}
