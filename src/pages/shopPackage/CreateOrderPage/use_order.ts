import type { DeliveryAddress } from "@/common/api/address";
import type { Id } from "@/common/api/endpoint";
import {
  orderCreate,
  orderSure,
  settledTicket,
  type OrderKind,
  type PaymentTicket,
  type PayType,
  type ShopOrder,
} from "@/common/api/order";
import { userOrderList } from "@/common/api/user";
import { orderProof } from "@/common/composables/order_proof";
import { useBusy } from "@/common/composables/use_busy";
import { useDraft } from "@/common/composables/use_draft";
import { useEntryParams } from "@/common/composables/use_entry_params";
import { useLostOrder } from "@/common/composables/use_lost_order";
import { onStudentChange } from "@/common/composables/use_page_return";
import { usePayment } from "@/common/composables/use_payment";
import { useRequest } from "@/common/composables/use_request";
import { merchantId, useGlobalStore } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { alertError, errorMessage, Refused } from "@/common/utils/errors";
import { orderList } from "@/common/utils/main_pages";
import { authOpenPage } from "@/common/utils/navigation";
import { isUnpaid } from "@/common/utils/order_status";
import { isGoods, productTypes } from "@/common/utils/product_routes";
import { showToast } from "@/platform/dialogs";
import { onPageShow, topPage, useCurrentPage } from "@/platform/pages";
import { computed, reactive, ref, toRefs, watch } from "vue";

/** A member level with its plan, or a saving card, may be bought along. */
export const noMembership = { level_id: 0, valid_date: "", card_id: 0 };

/** The order that the page was opened for: what the student chooses, what the server asks for it, and its payment. */
export function useOrder() {
  const entry = useEntryParams({
    specsId: "",
    count: "",
    gid: "",
    couponId: "",
    cartIds: "",
    product_type: "",
    type: "",
  });
  const store = useGlobalStore();
  const user = useUserStore();
  const m_id = merchantId();

  /* ---------- what is ordered, and for how much ---------- */

  const choice = reactive({
    coupon_id: (entry.couponId || undefined) as Id | undefined,
    ...noMembership,
  });
  let isOrdered = false;
  const { notes, address } = toRefs(
    useDraft(
      { notes: "", address: null as DeliveryAddress | null },
      () => isOrdered,
    ),
  );
  const needsAddress = computed(() => isGoods(entry) || store.asksAddress);
  // A new login has forgotten which address was picked. One that was picked or written since then is the newer wish.
  watch(address, (kept) => kept && (user.currentAddress ??= kept), {
    immediate: true,
  });
  watch(
    () => (needsAddress.value && user.currentAddress) || null,
    (picked) => user.isLogin && (address.value = picked),
    { immediate: true },
  );
  const addressId = computed(() =>
    needsAddress.value ? user.getAddress?.id : 0,
  );
  const selection = () => ({
    m_id,
    product_id: entry.gid || undefined,
    attr_id: entry.specsId || undefined,
    number: entry.count || undefined,
    type: entry.type as OrderKind,
    cart_ids: entry.cartIds || undefined,
    address_id: addressId.value,
    share_id: store.share_id,
    ...choice,
  });

  const failure = ref("");
  const {
    data: confirmation,
    loading,
    success,
    error: hasFailed,
    run,
  } = useRequest(orderSure, {
    auto: false,
    successCallBack({ coupon_id, vip_recommend }) {
      if (Number(coupon_id) > 0) choice.coupon_id = coupon_id;
      // Bought in the member centre meanwhile: it must not be paid for twice.
      const isMember = Number(vip_recommend?.user_info?.open) === 1;
      if (choice.level_id && isMember) choose(noMembership);
    },
    errorCallBack(error) {
      failure.value = errorMessage(error);
      // Without an order the page itself says so. One that may have been made has taken its goods out of the cart.
      if (confirmation.value && !isOrdered && !place.isOpen())
        void alertError(error);
    },
  });
  const load = async () => user.isLogin && run(selection());
  onPageShow(load);
  // The addresses may come after the page. While another page is in front, coming back loads anyway; a later look
  // would find this page in front again.
  const page = useCurrentPage();
  watch(addressId, () => topPage() === page && load(), { flush: "sync" });

  function choose(chosen: Partial<typeof choice>) {
    Object.assign(choice, chosen);
    void load();
  }

  /* ---------- paying ---------- */

  const showOrders = () =>
    authOpenPage(orderList, "redirectTo", { status: "all" });

  /** What the student has agreed to pay. */
  let agreedAmount: number | undefined;

  const goods = () =>
    (confirmation.value?.info ?? []).map(({ name, specs }) => ({
      name,
      version: specs?.[0]?.name,
      count: Number(specs?.[0]?.number),
    }));
  function isSame({ status, detail }: ShopOrder) {
    const lines = goods();
    const version = Number(entry.specsId);
    return (
      // What was cancelled or given back is wanted anew.
      Number(status) < 5 &&
      detail.length === lines.length &&
      lines.every(({ name, count }) =>
        detail.some(
          (line) =>
            line.product.name === name &&
            Number(line.num) === count &&
            (!version || Number(line.attr_id) === version),
        ),
      )
    );
  }
  const mayRepeat = () => (confirmation.value?.info ?? []).every(isGoods);
  const place = useLostOrder({
    // The cart and a product's page know the same goods by other numbers.
    thing: () => `order ${JSON.stringify(goods())}`,
    newest: () => userOrderList({ m_id, status: "all", page: 1, limit: 10 }),
    isSame,
    isSoldOnce: () =>
      !mayRepeat() && Number(entry.product_type) !== productTypes.assessment,
    isAwaited: ({ id }) => !mayRepeat() && payment.isAwaited(id),
  });

  async function create(pay_type: PayType): Promise<PaymentTicket | false> {
    if (needsAddress.value && !addressId.value) {
      throw new Error("请选择收货地址");
    }
    const ticket = await place<PaymentTicket>(
      () => send(pay_type),
      (order) => {
        if (!isUnpaid(order)) return settledTicket(order);
        // The list tells that its payment is being confirmed: nobody knows yet that it has failed.
        if (payment.isAwaited(order.id)) {
          showOrders();
          return false;
        }
        // It ends there too, where it can be paid.
        return { order_id: order.id, pay_status: "paying", payment: "" };
      },
    );
    isOrdered = ticket !== false;
    return ticket;
  }

  async function send(pay_type: PayType): Promise<PaymentTicket | false> {
    // Prices change, and coupons may have been used elsewhere.
    await load();
    if (hasFailed.value) throw new Refused(failure.value);
    if (!success.value || loading.value) return false;
    if (confirmation.value?.priceData.payAmount !== agreedAmount) {
      throw new Refused("订单金额有变动，请确认后重新提交");
    }
    return orderCreate({
      ...selection(),
      // Without a sharer the confirmation takes 0, the order an empty text.
      share_id: store.share_id || "",
      use_point: 0,
      yguserid: store.yguserid,
      customer_notes: notes.value,
      pay_type,
      paymethod: pay_type,
      isgzh: 0,
    });
  }

  const payment = usePayment({
    create,
    paying: place.paying,
    proof: orderProof,
    done: ({ orderId }) =>
      authOpenPage(
        "/pages/shopPackage/CreateOrderPage/PaySuccessPage",
        "redirectTo",
        { order_id: orderId },
      ),
    paid: showOrders,
    async failed({ stay }) {
      await stay(showToast("支付失败", { icon: "error", duration: 2000 }));
      showOrders();
    },
  });

  // Coupons and prices are each student's own.
  onStudentChange(() => {
    Object.assign(choice, { coupon_id: undefined, ...noMembership });
    payment.choosing = false;
    confirmation.value = undefined;
    void load();
  });

  /** Only what is shown may be ordered: after a choice the server's new amount comes first. */
  const [submit, submitting] = useBusy(async () => {
    const amount = confirmation.value?.priceData.payAmount;
    if (loading.value || !success.value) await load();
    if (loading.value || !(success.value || place.isOpen())) return;
    if (confirmation.value?.priceData.payAmount !== amount) return;
    agreedAmount = amount;
    payment.choose();
  });

  return reactive({
    productId: entry.gid,
    needsAddress,
    choice,
    choose,
    notes,
    confirmation,
    loading,
    failure,
    load,
    payment,
    submit,
    submitting,
  });
}
