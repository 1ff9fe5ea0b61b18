import { useUserStore } from "@/common/store/user_store";
import { onPageShow } from "@/platform/pages";
import { watch } from "vue";

/** Runs when the student comes back to the page, not when it is first shown. */
export function onPageReturn(hook: () => unknown): void {
  let shown = false;
  onPageShow(() => {
    if (shown) hook();
    shown = true;
  });
}

/** Runs when somebody has signed in or out while the page was there: everything on it may differ now. */
export function onStudentChange(hook: () => unknown): void {
  const user = useUserStore();
  watch(
    () => user.isLogin,
    () => hook(),
  );
}
