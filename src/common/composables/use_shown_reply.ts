import { useUserStore } from "@/common/store/user_store";
import { alertError, LoginNeeded } from "@/common/utils/errors";
import { goLogin } from "@/common/utils/navigation";
import {
  onPageShow,
  onPullDownRefresh,
  stopPullDownRefresh,
  useCurrentPage,
} from "@/platform/pages";
import { computed, ref, type Ref } from "vue";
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
 * fails, what was there stays, and a dialog says why unless there is an `errorCallBack`. `state` is for
 * `<M-DataState>`, whose button calls `run` and leads to the login when only that helps: then there is no dialog.
 * With `once` a page that has its reply keeps it, as whoever is at work there wants to find it unchanged.
 */
export function useShownReply<R>(
  endpoint: (body: never) => Promise<R>,
  options: Pick<
    RequestOptions<Exclude<R, false>, Exclude<R, false>>,
    | "defaultParam"
    | "isList"
    | "keepsShown"
    | "delay"
    | "successCallBack"
    | "errorCallBack"
  > & { once?: boolean },
) {
  const page = useCurrentPage();
  const user = useUserStore();
  const refused = ref(false);
  const needsLogin = computed(() => refused.value && !user.isLogin);
  const { data, loading, run } = useRequest(endpoint, {
    ...options,
    auto: false,
    errorCallBack: (error) => {
      refused.value = error instanceof LoginNeeded;
      if (options.errorCallBack) options.errorCallBack(error);
      else if (!needsLogin.value || data.value) void alertError(error);
    },
    completeCallBack: () => stopPullDownRefresh(page),
  });
  onPageShow(() => {
    if (!options.once || !(data.value || loading.value)) void run();
  });
  onPullDownRefresh(() => run());

  const replyState = useReplyState(data, loading);
  const state = computed(() => ({
    ...replyState.value,
    errorText: needsLogin.value ? "请先登录~" : undefined,
    buttonText: needsLogin.value ? "去登录" : undefined,
  }));
  return {
    data,
    state,
    run: () => (needsLogin.value ? goLogin() : run()),
  };
}
