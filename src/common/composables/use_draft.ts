import { useUserStore } from "@/common/store/user_store";
import { returnAfterLogin } from "@/common/utils/login_return";
import { onPageUnload, urlOf, useCurrentPage } from "@/platform/pages";
import { readStorage, removeStorage, writeStorage } from "@/platform/storage";
import { reactive, watch, type Reactive } from "vue";

const storageKey = "draft";

/**
 * What a student is working on for longer. It is still there when the phone has closed the app behind its camera, and
 * when the login has ended meanwhile and the same student signs in again. Whoever leaves the page gives it up.
 */
export function useDraft<T extends object>(empty: T): Reactive<T> {
  const user = useUserStore();
  const page = useCurrentPage();
  const untouched = JSON.stringify(empty);
  const draft = reactive(empty);

  const kept = readStorage(storageKey) as
    { page: string; draft: T } | undefined;
  if (page.restored && kept?.page === urlOf(page)) {
    Object.assign(draft, kept.draft);
  }

  let student = user.userInfo?.id;
  watch(
    () => user.userInfo?.id,
    (id) => {
      // Somebody else has signed in, in another window.
      if (id && student && id !== student) {
        Object.assign(draft, JSON.parse(untouched));
      }
      student = id ?? student;
    },
  );
  watch([draft, () => user.isLogin], () => {
    const value = { page: urlOf(page), draft };
    if (user.isLogin) writeStorage(storageKey, value);
    else if (student && JSON.stringify(draft) !== untouched) {
      returnAfterLogin(page, student, { [storageKey]: value });
    }
  });
  onPageUnload(() => removeStorage(storageKey));
  return draft;
}
