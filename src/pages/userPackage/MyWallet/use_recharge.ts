import type { PayType } from "@/common/api/order";
import { walletCreateOrder, type RechargePackage } from "@/common/api/wallet";
import { useBusy } from "@/common/composables/use_busy";
import { usePayment } from "@/common/composables/use_payment";
import { merchantId, useGlobalStore } from "@/common/store/global_store";
import { errorMessage } from "@/common/utils/errors";
import { isAmount } from "@/common/utils/form_checks";
import { PageLeft, stayOnPage } from "@/common/utils/stay";
import { showLoading, showMessage } from "@/platform/dialogs";
import { ref } from "vue";
import { latestIncome, rechargeProof } from "./recharge_proof";
import type { usePhoneShop } from "./use_phone_shop";

/** Sells a package, or an amount as typed: through the phone's own shop on iOS, elsewhere as everything is paid. */
export function useRecharge(
  phoneShop: ReturnType<typeof usePhoneShop>,
  reload: () => Promise<void>,
) {
  const store = useGlobalStore();
  const hasAgreed = ref(false);

  /** Fixed by the tap that buys: the packages may be loaded anew before it is paid. */
  let order:
    { price: number; is_ios: boolean } | { price: string; isIos: boolean };
  const incomeBefore = ref("");

  async function createOrder(pay_type: PayType) {
    if (!isAmount(order.price)) throw new Error("请填写储值金额");
    const { share_id } = store;
    const body = { m_id: merchantId(), share_id, pay_type, isgzh: 0 } as const;
    return walletCreateOrder({ ...body, ...order });
  }

  const payment = usePayment({
    async create(payType) {
      const ticket = await createOrder(payType);
      if (!ticket || typeof ticket.payment !== "string") return false;
      return { ...ticket, payment: ticket.payment };
    },
    proof: rechargeProof,
    // What is awaited may have come in, and is to be seen before more is paid.
    subject: (): string => payment.awaited[0] ?? incomeBefore.value,
    reload,
    paid: () => showMessage("储值成功"),
    failed: () => showMessage("支付失败"),
  });

  async function buyInPhoneShop(productId: string) {
    const stay = stayOnPage();
    try {
      const ticket = await stay(createOrder("wx"));
      if (!ticket || ticket.pay_status !== "paying") return;
      if (phoneShop.isReady && typeof ticket.payment === "object") {
        await phoneShop.buy(productId, ticket.payment.order_no);
      } else {
        await showMessage("支付环境异常，无法购买");
      }
    } catch (error) {
      if (error instanceof PageLeft) throw error;
      await showMessage(errorMessage(error, "支付失败"));
      return;
    }
    void reload();
  }

  const [recharge, busy] = useBusy(
    async (choice: RechargePackage | string | undefined) => {
      const stay = stayOnPage();
      if (!hasAgreed.value) {
        await stay(showMessage("请阅读并勾选会员储值协议"));
        hasAgreed.value = true;
      }
      if (choice === undefined) return showMessage("请选择储值金额");
      if (typeof choice === "string") {
        order = { price: choice, isIos: store.isIos };
      } else {
        order = { price: choice.price, is_ios: store.isIos };
        if (store.isIos) return buyInPhoneShop(choice.ios_product_id);
      }
      incomeBefore.value = await stay(latestIncome());
      payment.choose();
    },
  );

  const [pay] = useBusy(async (payType: PayType) => {
    // Money that came in while the student chose how to pay must not pass for this payment.
    const hideLoading = showLoading("交易进行中");
    incomeBefore.value =
      await stayOnPage()(latestIncome()).finally(hideLoading);
    await payment.pay(payType);
  });

  return { hasAgreed, payment, incomeBefore, recharge, busy, pay };
}
