/*
 * Fetches a product's watermark setting and keeps it in a ref for the page to draw.
 */
import type { Id } from "@/common/api/endpoint";
import {
  productGetWatermark,
  type WatermarkSetting,
} from "@/common/api/product";
import { merchantId } from "@/common/store/global_store";
import { shallowRef } from "vue";

/** The watermark of a product, for `<Watermark>`; a failed request shows none. */
export function useWatermark() {
  const setting = shallowRef<WatermarkSetting>();
  async function fetchWatermark(product_id: Id): Promise<void> {
    if (!product_id) return;
    const reply = await productGetWatermark({
      product_id,
      m_id: merchantId(),
    }).catch(() => undefined);
    // A failed request arrives here as undefined, and like any empty reply leaves the setting as
    // it was.
    if (reply) setting.value = reply;
  }
  return { setting, fetchWatermark };
}
