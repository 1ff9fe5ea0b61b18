import { alertError } from "@/common/utils/errors";
import {
  onPageShow,
  onPullDownRefresh,
  stopPullDownRefresh,
  useCurrentPage,
} from "@/platform/pages";
import { useRequest, type RequestOptions } from "./use_request";

/**
 * What a page shows whole, from one reply: asked for whenever the page comes into view or is pulled down. When that
 * fails, what was there stays, and a dialog says why unless there is an `errorCallBack`. `state` is for
 * `<M-DataState>`, whose button calls `run`, or leads to the login when only that helps: then there is no dialog.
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
  const { data, loading, needsLogin, state, run } = useRequest(endpoint, {
    ...options,
    auto: false,
    errorCallBack: (error) => {
      if (options.errorCallBack) options.errorCallBack(error);
      else if (!needsLogin.value || data.value) void alertError(error);
    },
    completeCallBack: () => stopPullDownRefresh(page),
  });
  onPageShow(() => {
    if (!options.once || !(data.value || loading.value)) void run();
  });
  onPullDownRefresh(() => run());
  return { data, state, run: () => run() };
}
