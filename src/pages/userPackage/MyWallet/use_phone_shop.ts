import {
  walletGetOrderIsDone,
  walletSetOrderStatus,
} from "@/common/api/wallet";
import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { errorMessage } from "@/common/utils/errors";
import { PageLeft, stayOnPage } from "@/common/utils/stay";
import { showLoading, showMessage } from "@/platform/dialogs";
import {
  buyInPhoneShop,
  finishPurchase,
  openPhoneShop,
  readShopProducts,
  unfinishedPurchases,
  type Purchase,
} from "@/platform/in_app_purchase";
import { reactive, ref } from "vue";

/** The phone's shop may forget a payment only once the server has stored it. Telling the server twice does no harm. */
async function report(purchase: Purchase): Promise<boolean> {
  const reply = await walletSetOrderStatus({
    m_id: merchantId(),
    order_no: purchase.orderNo,
    status: 1,
    transactionIdentifier: purchase.id,
  });
  if (reply === false) return false;
  // Points may have come with it.
  useUserStore().refreshUserInfo();
  // One that stays is settled again at the next load.
  await finishPurchase(purchase).catch(() => undefined);
  return true;
}

/** True when money has arrived by it. */
async function settle(purchase: Purchase): Promise<boolean> {
  if (purchase.state === "failed") await finishPurchase(purchase);
  if (purchase.state !== "paid") return false;
  const isKnown = await walletGetOrderIsDone({
    m_id: merchantId(),
    order_no: purchase.orderNo,
  });
  return Boolean(isKnown) && report(purchase);
}

/** Makes good what was paid while the app could not tell the server. */
async function settleAll(arrived: () => unknown): Promise<void> {
  const failures: unknown[] = [];
  let hasArrived = false;
  for (const purchase of await unfinishedPurchases()) {
    try {
      if (await settle(purchase)) hasArrived = true;
    } catch (error) {
      // It must not hold back the money of those after it.
      failures.push(error);
    }
  }
  if (hasArrived) arrived();
  if (failures.length) throw failures[0];
}

/**
 * Pays recharges in the phone's own shop. A payment goes its way even when the student leaves the page; only the
 * words about it stay behind. `arrived` hears of earlier payments that the server has only learnt of now.
 */
export function usePhoneShop(arrived: () => unknown) {
  const isReady = ref(false);
  /** What the page says while it waits for the shop. */
  const doing = ref("");

  async function attempt(
    text: string,
    act: () => Promise<void>,
  ): Promise<void> {
    const stay = stayOnPage();
    doing.value = text;
    try {
      await act();
    } catch (error) {
      if (error instanceof PageLeft) return;
      stay().then(
        () => showMessage(errorMessage(error)),
        () => undefined,
      );
    } finally {
      doing.value = "";
    }
  }

  async function check(productIds: string[]): Promise<void> {
    let isOpen = false;
    await attempt("检测支付环境...", async () => {
      await openPhoneShop();
      isOpen = true;
      await readShopProducts(productIds);
      isReady.value = true;
    });
    if (!isOpen) return;
    await attempt("正在检测已支付且未关闭的订单...", () => settleAll(arrived));
  }

  let lastCheck = Promise.resolve();
  /** Opens the shop for these products and settles earlier payments, never two at a time. */
  function prepare(productIds: string[]): void {
    lastCheck = lastCheck.then(() => check(productIds));
  }

  async function buy(productId: string, orderNo: string): Promise<void> {
    const stay = stayOnPage();
    const hideLoading = showLoading("支付处理中...");
    const purchase = await buyInPhoneShop(productId, orderNo).catch(
      () => undefined,
    );
    // A reply of `false` leaves the purchase with the shop, and has been spoken about.
    const isReported =
      purchase?.state === "paid" &&
      (await report(purchase).then(
        () => true,
        () => false,
      ));
    hideLoading();
    if (isReported) return;
    await stay();
    if (!purchase || purchase.state === "failed") {
      void showMessage("支付失败");
    } else {
      // Who is told of a failure pays again.
      void showMessage("如已扣款将自动到账，请勿重复支付", "支付结果待确认");
    }
  }

  return reactive({ isReady, doing, prepare, buy });
}
