import { useUserStore } from "@/common/store/user_store";
import {
  giveUpInterrupted,
  lastStudent,
  returnAfterLogin,
} from "@/common/utils/login_return";
import {
  draftKey,
  onPageShow,
  onPageUnload,
  useCurrentPage,
} from "@/platform/pages";
import { readStorage, removeStorage, writeStorage } from "@/platform/storage";
import { reactive, watch, type Reactive } from "vue";

/**
 * What a student is working on for longer. It is still there when the phone has ended the app behind another one, and
 * when the login has ended meanwhile and the same student signs in again. Whoever leaves the page gives it up. Once it
 * `isSpent`, as an order that the server has, neither leads back to it.
 */
export function useDraft<T extends object>(
  empty: T,
  isSpent = () => false,
): Reactive<T> {
  const user = useUserStore();
  const page = useCurrentPage();
  // Another window may hold other work.
  const storageKey = draftKey(page);
  const untouched = JSON.stringify(empty);
  const draft = reactive(empty);
  const fill = (text: string) => Object.assign(draft, JSON.parse(text));

  if (page.restored) Object.assign(draft, readStorage(storageKey));
  else removeStorage(storageKey);

  page.isSpent = () => isSpent() || JSON.stringify(draft) === untouched;
  let student = user.userInfo?.id ?? lastStudent();
  function keepForStudent() {
    if (!student || page.isSpent?.()) return;
    returnAfterLogin(page, student, { [storageKey]: draft });
  }

  /** Written before somebody signed in, in another window: it must be neither shown nor handed in as theirs. */
  let aside = "";
  watch(
    () => user.token,
    (token, before) => {
      if (!token) return;
      if (before) keepForStudent();
      aside ||= JSON.stringify(draft);
      fill(untouched);
    },
    { flush: "sync" },
  );
  watch(
    () => user.userInfo?.id,
    (id) => {
      if (!id) return;
      if (aside && id === student) fill(aside);
      aside = "";
      student = id;
    },
  );
  watch([draft, () => user.isLogin], () => {
    if (user.isLogin) writeStorage(storageKey, draft);
    else keepForStudent();
  });
  // The pages above it have been left, and a login is not to lead back to them.
  onPageShow(() => user.isLogin || keepForStudent());
  onPageUnload(() => {
    removeStorage(storageKey);
    if (student && !user.isLogin) giveUpInterrupted(page, student, storageKey);
  });
  return draft;
}
