import type { Id } from "@/common/api/endpoint";
import { useProductShare } from "./use_page_share";
import { useProduct } from "./use_product";
import { usePurchase } from "./use_purchase";

/** What the page of every product has: the product, loaded anew whenever it is shown, its purchase and its sharing. */
export function useProductPage(options: {
  id: Id;
  /** The study group that led here, if any. */
  workActId?: Id;
  /** As in `usePurchase`. */
  keepsChoice?: boolean;
  /** As in `useProductShare`. */
  inCollege?: boolean;
}) {
  const { id, workActId, keepsChoice, inCollege } = options;
  const page = useProduct({ id, workActId });
  const purchase = usePurchase({
    product: page.product,
    productId: id,
    workActId,
    reload: page.reload,
    keepsChoice,
  });
  useProductShare(page.product, id, { inCollege });
  return { ...page, purchase, quote: purchase.quote };
}
