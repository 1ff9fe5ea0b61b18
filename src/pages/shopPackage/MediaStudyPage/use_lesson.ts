import { onStudentChange } from "@/common/composables/use_page_return";
import { useUserStore } from "@/common/store/user_store";
import { alertError, LoginNeeded } from "@/common/utils/errors";
import { goBack } from "@/common/utils/navigation";
import { showToast } from "@/platform/dialogs";
import { topPage, useCurrentPage } from "@/platform/pages";
import { ref, shallowRef } from "vue";

/**
 * The lesson that a page plays, at first what `first` brings. The one asked for last is shown; when it can't be
 * had, the student is told and led back.
 */
export function useLesson<T>(first: () => Promise<T | false | undefined>) {
  const page = useCurrentPage();
  const user = useUserStore();
  const lesson = shallowRef<T>();
  /** Until the first one has come: it would push away what is there. */
  const isAwaited = ref(true);
  let latest = 0;

  async function giveUp(error: unknown): Promise<void> {
    // The way to the login stands on the page.
    if (error instanceof LoginNeeded) return;
    await alertError(error);
    if (page === topPage()) goBack();
  }

  async function show(answer: Promise<T | false | undefined>): Promise<void> {
    const mine = ++latest;
    try {
      const reply = await answer;
      if (mine !== latest || reply === false) return;
      if (reply) lesson.value = reply;
      else if (page === topPage()) void showToast("这节课暂时没有内容");
    } catch (error) {
      if (mine === latest) await giveUp(error);
    } finally {
      isAwaited.value = false;
    }
  }

  if (user.isLogin) void show(first());
  onStudentChange(() => {
    // Somebody else has stopped elsewhere.
    lesson.value = undefined;
    if (user.isLogin) void show(first());
  });

  return { lesson, isAwaited, show, giveUp };
}
