import { alertError } from "@/common/utils/errors";
import {
  onPageShow,
  onPullDownRefresh,
  stopPullDownRefresh,
  useCurrentPage,
} from "@/platform/pages";
import { computed, type Ref } from "vue";
import { useRequest, type RequestOptions } from "./use_request";

/** What `<M-DataState>` says until a first reply is there; a later failure leaves the page as it was. */
export const useReplyState = (data: Ref<unknown>, loading: Ref<boolean>) =>
  computed(() => ({
    isLoading: loading.value && !data.value,
    isError: !data.value,
    showButton: !data.value,
  }));

/**
 * What a page shows whole, from one reply: asked for whenever the page comes into view or is pulled down. When that
 * fails, what was there stays, and a dialog says why unless there is an `errorCallBack`. `state` is for `<M-DataState>`, whose button calls `run`.
 */
export function useShownReply<R>(
  endpoint: (body: never) => Promise<R>,
  options: Pick<
    RequestOptions<Exclude<R, false>, Exclude<R, false>>,
    "defaultParam" | "isList" | "successCallBack" | "errorCallBack"
  >,
) {
  const page = useCurrentPage();
  const { data, loading, run } = useRequest(endpoint, {
    errorCallBack: alertError,
    ...options,
    auto: false,
    completeCallBack: () => stopPullDownRefresh(page),
  });
  onPageShow(() => run());
  onPullDownRefresh(() => run());

  return { data, state: useReplyState(data, loading), run };
}
