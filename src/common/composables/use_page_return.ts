import { useUserStore } from "@/common/store/user_store";
import { onPageHide, onPageShow } from "@/platform/pages";
import { watch } from "vue";

/**
 * Runs when the student comes back to the page, not when it is first shown. Parts of a page that are built
 * later may use it too.
 */
export function onPageReturn(hook: () => unknown): void {
  let left = false;
  onPageHide(() => (left = true));
  onPageShow(() => {
    if (left) hook();
    left = false;
  });
}

/**
 * Tells, as the page is shown, whether the student was away from it for a minute or more: what others change may be
 * out of date then.
 */
export function useLongAbsence(): () => boolean {
  let left = Infinity;
  onPageHide(() => (left = Date.now()));
  return () => Date.now() - left >= 60_000;
}

/** Runs when somebody has signed in or out while the page was there: everything on it may differ now. */
export function onStudentChange(hook: () => unknown): void {
  const user = useUserStore();
  watch(
    () => user.token,
    () => hook(),
  );
}
