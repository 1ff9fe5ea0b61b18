import type { Id } from "@/common/api/endpoint";
import { productDetail, type ProductDetail } from "@/common/api/product";
import { merchantId } from "@/common/store/global_store";
import { alertError } from "@/common/utils/errors";
import { goBack } from "@/common/utils/navigation";
import { onPageShow, topPage, useCurrentPage } from "@/platform/pages";
import { ref, shallowRef, watch } from "vue";
import { onStudentChange } from "./use_page_return";

/**
 * What a page offers, and is named after. It loads whenever the page comes into view, since it may have been bought
 * elsewhere, and stays as it was when that fails.
 */
export function useOffered<T extends { id: Id; name: string }>(
  ask: () => Promise<T | false>,
  /** The page has a title of its own. */
  { keepsTitle = false } = {},
) {
  const page = useCurrentPage();
  const product = shallowRef<T>();
  const isLoading = ref(true);
  /** The head of the page fills the screen. What lies below is built once it is drawn: all at once would be felt. */
  const isDrawn = ref(false);
  watch(product, () => setTimeout(() => (isDrawn.value = true), 300), {
    once: true,
  });
  let latest = 0;

  /** False when no newer product has come of it. */
  async function load(isQuiet: boolean): Promise<boolean> {
    const mine = ++latest;
    isLoading.value = true;
    try {
      const reply = await ask();
      // The record of a product that is gone may come empty.
      if (mine !== latest || !reply || !reply.id) return false;
      product.value = reply;
      if (!keepsTitle) page.title = reply.name;
      return true;
    } catch (error) {
      if (mine !== latest || isQuiet) return false;
      await alertError(error);
      // There is nothing to see here without the product.
      if (!product.value && page === topPage()) goBack();
      return false;
    } finally {
      if (mine === latest) isLoading.value = false;
    }
  }

  const reload = () => load(false);
  /** By itself: nobody hears of it when it fails. */
  const refresh = () => load(true);

  onPageShow(reload);
  onStudentChange(() => {
    // A covered page loads when it comes back.
    if (page === topPage()) void reload();
  });

  return { product, isLoading, isDrawn, reload, refresh };
}

export const useProduct = (options: {
  id: Id;
  /** The study group that led here, if any. */
  workActId?: Id;
  keepsTitle?: boolean;
}) =>
  useOffered<ProductDetail>(
    () =>
      productDetail({
        m_id: merchantId(),
        id: options.id,
        work_act_id: options.workActId,
      }),
    options,
  );
