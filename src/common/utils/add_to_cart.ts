import { cartAddcart } from "@/common/api/cart";
import type { Id } from "@/common/api/endpoint";
import { orderCheckNumber } from "@/common/api/order";
import { merchantId } from "@/common/store/global_store";

/** Tells how many are in the cart then; `false` when nothing has been added, and the student knows why. */
export async function addToCart(
  product_id: Id,
  spec_id: Id,
  number: number,
): Promise<{ number: number } | false> {
  const item = { m_id: merchantId(), product_id, number };
  const isLeft = await orderCheckNumber({ ...item, attr_id: spec_id });
  return isLeft !== false && cartAddcart({ ...item, spec_id });
}
