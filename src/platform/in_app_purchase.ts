/**
 * The phone's own shop, where some phones want digital goods to be paid. It keeps every purchase, over the end of
 * the app too, until the app says that the merchant knows of it.
 */
import { settings } from "@/settings";
import { shallowReactive } from "vue";

export interface Purchase {
  /** The shop's own number for it. */
  id: string;
  /** The merchant's order that it pays. */
  orderNo: string;
  state: "paid" | "failed" | "undecided";
}

interface OpenPurchase {
  productId: string;
  /** `unheard`: the app has ended before it could learn of it. */
  close: (state: Purchase["state"], unheard?: boolean) => void;
}

/** What the stand-in for the shop shows; see `PurchaseStandIn`. */
export const purchaseState = shallowReactive<{ open?: OpenPurchase }>({});

/** Not among the app's own values, which a logout clears. */
const queueKey = "phone-shop";

function queue(): Purchase[] {
  return JSON.parse(localStorage.getItem(queueKey) ?? "[]") as Purchase[];
}

function keep(purchases: Purchase[]): void {
  localStorage.setItem(queueKey, JSON.stringify(purchases));
}

export async function openPhoneShop(): Promise<void> {
  if (!settings.usesSampleServer) {
    throw new Error("当前环境无法使用应用内购买，请在手机应用中充值");
  }
}

/** The shop sells only what it has been asked for before. */
export async function readShopProducts(ids: string[]): Promise<string[]> {
  return ids;
}

/** Purchases that were never finished, the oldest first. */
export async function unfinishedPurchases(): Promise<Purchase[]> {
  return queue();
}

/** Lets the user buy a product. Only the shop itself makes it "paid". */
export async function buyInPhoneShop(
  productId: string,
  orderNo: string,
): Promise<Purchase> {
  await openPhoneShop();
  if (purchaseState.open) throw new Error("上一笔购买尚未结束");
  return new Promise((resolve) => {
    purchaseState.open = {
      productId,
      close(state, unheard = false) {
        purchaseState.open = undefined;
        const purchase = { id: crypto.randomUUID(), orderNo, state };
        keep([...queue(), purchase]);
        if (!unheard) resolve(purchase);
      },
    };
  });
}

/** The shop forgets the purchase. Finishing it twice does no harm. */
export async function finishPurchase({ id }: Purchase): Promise<void> {
  keep(queue().filter((purchase) => purchase.id !== id));
}
