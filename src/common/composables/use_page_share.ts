import type { Id } from "@/common/api/endpoint";
import { productShareInfo } from "@/common/api/product";
import { merchantId, useGlobalStore } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { buildQueryString, type EntryParams } from "@/common/utils/navigation";
import {
  currentVisit,
  useCurrentPage,
  type ShareContent,
} from "@/platform/pages";
import { onScopeDispose, watchEffect, type Ref } from "vue";
import { useRequest } from "./use_request";

export interface PageShare {
  /** The shop's name, if left out. */
  title?: string;
  imageUrl?: string;
  /** The page itself, if left out. */
  route?: string;
  /** What the route needs besides `shareId`. */
  params?: EntryParams;
}

/**
 * Lets the student share the page, from the share menu of its header. What is shared is worked out at that moment, with
 * the student as the sharer. Some pages can't be shared in college mode.
 */
export function usePageShare(
  share: () => PageShare = () => ({}),
  { inCollege = true } = {},
): void {
  const page = useCurrentPage();
  const store = useGlobalStore();

  async function content(): Promise<ShareContent | undefined> {
    const user = useUserStore();
    const visit = currentVisit();
    // A link that doesn't name its sharer would earn a distributor nothing.
    if (user.isLogin && !user.userInfo) {
      await user.getUserInfo().catch((error) => {
        if (user.isLogin && visit === currentVisit()) throw error;
      });
    }
    if (visit !== currentVisit()) return undefined;
    const { title, imageUrl, route, params } = share();
    const query = { shareId: user.userInfo?.id ?? 0, ...params };
    return {
      title: title || store.shopName,
      imageUrl,
      path: (route ?? `/${page.route.path}`) + buildQueryString(query),
    };
  }

  watchEffect(() => {
    page.share = inCollege || !store.isCollege ? content : undefined;
  });
  onScopeDispose(() => (page.share = undefined));
}

/**
 * The same for the page of a product, with the title and the picture that the merchant wants shared. `type` 1 stands
 * for what points buy, 2 for a voucher. `route` is where the product's page isn't the one shared from.
 */
export function useProductShare(
  product: Readonly<Ref<{ name: string; head_imgs?: string[] } | undefined>>,
  id: Id,
  {
    inCollege = true,
    type,
    route,
  }: { inCollege?: boolean; type?: 1 | 2; route?: string } = {},
): void {
  const { data: card } = useRequest(productShareInfo, {
    defaultParam: { m_id: merchantId(), id, type },
    auto: inCollege || !useGlobalStore().isCollege,
  });
  usePageShare(
    () => ({
      title: card.value?.title || product.value?.name,
      imageUrl: card.value?.img || product.value?.head_imgs?.[0],
      route,
      params: { id },
    }),
    { inCollege },
  );
}
