import type { LoginReply } from "@/common/api/login";
import { useGlobalStore } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import {
  findInterrupted,
  findWayBack,
  wordKeys,
} from "@/common/utils/login_return";
import { loginPage } from "@/common/utils/main_pages";
import { openPage } from "@/common/utils/navigation";
import { sameValue } from "@/common/utils/same_value";
import { stayOnPage } from "@/common/utils/stay";
import { askConfirm, showToast } from "@/platform/dialogs";
import {
  entryUrl,
  onBackPress,
  pageState,
  quitApp,
  reLaunch,
  urlOf,
} from "@/platform/pages";
import {
  readStorage,
  readStoredText,
  removeStorage,
  writeStorage,
} from "@/platform/storage";
import { useBusy } from "./use_busy";

export const agreementText = "请阅读《用户协议》《隐私协议》并勾选同意";

interface LoginOptions {
  /** Say that the login has succeeded. */
  toast?: boolean;
}

/** The words that somebody was learning when the login ended are not for another student. */
async function sortOutWords(): Promise<void> {
  const student = readStoredText("word_student");
  removeStorage("word_student");
  if (!student || !wordKeys.some(readStorage)) return;
  const user = useUserStore();
  // A slow answer must not hold up the login for long.
  await Promise.race([
    user.getUserInfo().catch(() => undefined),
    new Promise((resolve) => setTimeout(resolve, 3000)),
  ]);
  const { userInfo } = user;
  if (userInfo && !sameValue(userInfo.id, student)) {
    wordKeys.forEach(removeStorage);
  }
}

/** Runs one login call at a time and takes the user home with the new session. */
export function useLogin() {
  const [login, busy] = useBusy(
    async (
      call: () => Promise<LoginReply | false>,
      { toast = false }: LoginOptions = {},
    ) => {
      const stay = stayOnPage();
      const store = useGlobalStore();
      // Fetched while the server thinks, not before: who only looks at the login page needs none of it.
      store.preloadHome();
      const reply = await call();
      if (reply === false) return;
      if (!reply?.token) throw new Error("登录失败，请重试");
      await useUserStore().setToken(reply.token);
      if (reply.user_table) writeStorage("user_table", reply.user_table);
      await stay();
      if (toast) void showToast("登录成功");
      await stay(sortOutWords());
      // A logout forgets the kept list, and a shared link never had one.
      const hasTabs =
        store.tabNavlist.length > 0 ||
        (await stay(store.loadNavs(store.store_id, true).catch(() => false)));
      if (!hasTabs) {
        // The launch page says what is wrong, and tries again.
        reLaunch(entryUrl());
        return;
      }
      const goOn = (await stay(findInterrupted())) ?? findWayBack();
      store.goHome();
      goOn?.();
    },
  );
  return { login, busy };
}

/** While nobody is signed in, the back key on a login page offers to quit the app. */
export function useQuitGuard(): void {
  onBackPress(() => {
    if (useUserStore().isLogin) return false;
    // A college's staff have their own login, which the ordinary one leads to.
    const below = pageState.stack.at(-2);
    if (below && urlOf(below).startsWith(loginPage)) return false;
    void askConfirm({ title: "提示", text: "是否退出？" }).then((confirmed) => {
      if (confirmed) quitApp();
    });
    return true;
  });
}

export function openAgreement(keytype: string, title: string): void {
  openPage("/pages/userPackage/MyAboutPage/MyAboutPage", "navigateTo", {
    keytype,
    title,
  });
}
