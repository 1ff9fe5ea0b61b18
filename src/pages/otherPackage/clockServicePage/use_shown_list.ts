import type { Endpoint, PageQuery } from "@/common/api/endpoint";
import {
  onPageReturn,
  onStudentChange,
} from "@/common/composables/use_page_return";
import { usePagedList } from "@/common/composables/use_request";
import { merchantId } from "@/common/store/global_store";
import { onReachBottom } from "@/platform/pages";

/** A page's one list, brought up to date whenever the student comes back to it. */
export function useShownList<B extends PageQuery, Row>(
  endpoint: Endpoint<B, Row[]>,
  query: Omit<B, keyof PageQuery>,
) {
  const rows = usePagedList(endpoint, {
    defaultParam: { m_id: merchantId(), ...query },
  });
  onReachBottom(rows.run);
  onPageReturn(() => rows.reload(undefined, true));
  onStudentChange(() => rows.reload());
  return rows;
}
