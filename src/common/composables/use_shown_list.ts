import { onReachBottom } from "@/platform/pages";
import { onPageReturn, onStudentChange } from "./use_page_return";
import { usePagedList } from "./use_request";

/** A paged list that its page is about: it grows at the page's end, and is up to date whenever the student is back. */
export const useShownList: typeof usePagedList = (endpoint, options) => {
  const rows = usePagedList(endpoint, options);
  onReachBottom(rows.run);
  onPageReturn(() => rows.reload(undefined, true));
  onStudentChange(() => rows.reload());
  return rows;
};
