/*
 * Leads from a price quote to the order page for the same product. `buy` takes the spec and the
 * figures from the quote, closes it, and then either shows that iOS payment is unavailable or
 * opens the order.
 */
import { useSpecQuote } from "@/common/composables/use_spec_quote";
import { useGlobalStore } from "@/common/store/global_store";
import { openOrderConfirm } from "@/common/utils/order_confirm";
import { showMessage } from "@/platform/dialogs";
import type { CatalogProps } from "./catalog_props";

/** The way from something locked to buying the product that holds it. Draw `quote` with `<SpecSheet>`. */
export function useUnlock(props: CatalogProps) {
  const quote = useSpecQuote({
    productId: props.goodsId,
    specs: () => props.specs,
  });

  function buy() {
    const { spec, figures } = quote;
    // Without figures there is nothing to order yet, and the quote stays as it is.
    if (!figures) return;
    quote.isOpen = false;
    const { isIos, isIosPay } = useGlobalStore();
    if (isIos && !isIosPay && Number(figures.payAmount) >= 0) {
      void showMessage("IOS支付暂不可用");
      return;
    }
    openOrderConfirm({
      specsId: spec?.id ?? 0,
      gid: props.goodsId,
      product_type: props.product_type,
    });
  }

  return { quote, buy };
}
