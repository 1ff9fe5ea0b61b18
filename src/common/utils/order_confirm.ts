import type { Id } from "@/common/api/endpoint";
import type { OrderKind } from "@/common/api/order";
import { authOpenPage } from "./navigation";

export interface OrderEntry {
  /** The version that is bought. */
  specsId: Id;
  count?: number;
  /** The product. */
  gid: Id;
  /** One that the student holds; 0 for none. */
  couponId?: Id;
  /** 1 asks for a delivery address. */
  product_type: Id;
  type?: OrderKind;
}

/** Hands a purchase to order confirmation, after a login. */
export function openOrderConfirm(entry: OrderEntry): void {
  authOpenPage(
    "/pages/shopPackage/CreateOrderPage/CreateOrderPage",
    "navigateTo",
    { count: 1, type: "normal", ...entry },
  );
}
