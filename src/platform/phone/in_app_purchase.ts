/*
 * Hands purchases between the pages and the phone's shop plugin. `openPhoneShop` belongs before
 * the other calls, since it alone checks that the plugin exists; without one they would reject
 * with the plugin's own error.
 */
import { Capacitor } from "@capacitor/core";
import type { Purchase } from "../in_app_purchase";
import { shop } from "./bridge";

export async function openPhoneShop(): Promise<void> {
  if (!Capacitor.isPluginAvailable("PhoneShop")) {
    throw new Error("当前手机不支持应用内购买");
  }
}

export async function readShopProducts(ids: string[]): Promise<string[]> {
  return (await shop.products({ ids })).ids;
}

export async function unfinishedPurchases(): Promise<Purchase[]> {
  return (await shop.unfinished()).purchases;
}

export function buyInPhoneShop(id: string, orderNo: string): Promise<Purchase> {
  return shop.buy({ id, orderNo });
}

export function finishPurchase({ id }: Purchase): Promise<void> {
  return shop.finish({ id });
}
