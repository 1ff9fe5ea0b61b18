import type { Id } from "@/common/api/endpoint";
import type { OrderKind } from "@/common/api/order";
import { authOpenPage, type EntryParams } from "./navigation";

export interface OrderEntry {
  /** The version that is bought. */
  specsId: Id;
  count?: number;
  /** The product. */
  gid: Id;
  /** One that the student holds; 0 for none. */
  couponId?: Id;
  /** Goods ask for a delivery address. */
  product_type: Id;
  type?: OrderKind;
}

function openConfirm(params: EntryParams): void {
  authOpenPage(
    "/pages/shopPackage/CreateOrderPage/CreateOrderPage",
    "navigateTo",
    params,
  );
}

/** Hands a purchase to order confirmation, after a login. */
export function openOrderConfirm(entry: OrderEntry): void {
  openConfirm({ count: 1, type: "normal", ...entry });
}

/** The same for lines of the cart: the server knows what is in them. */
export function openCartConfirm(lines: { id: number }[]): void {
  const cartIds = lines.map(({ id }) => id).join(",");
  openConfirm({ cartIds, type: "cart", product_type: 1 });
}
