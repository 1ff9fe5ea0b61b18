import { useGlobalStore } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { buildQueryString, type EntryParams } from "@/common/utils/navigation";
import { onPageShare, useCurrentPage } from "@/platform/pages";

export interface PageShare {
  /** The shop's name, if left out. */
  title?: string;
  imageUrl?: string;
  /** The page itself, if left out. */
  route?: string;
  /** What the route needs besides `shareId`. */
  params?: EntryParams;
}

/** Lets the student share the page. What is shared is worked out at that moment, with the student as the sharer. */
export function usePageShare(share: () => PageShare = () => ({})): void {
  const page = useCurrentPage();
  onPageShare(() => {
    const { title, imageUrl, route, params } = share();
    const query = { shareId: useUserStore().userInfo?.id ?? 0, ...params };
    return {
      title: title || useGlobalStore().shopName,
      imageUrl,
      path: (route ?? `/${page.route.path}`) + buildQueryString(query),
    };
  });
}
