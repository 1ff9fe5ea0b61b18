import { useUserStore } from "@/common/store/user_store";
import { alertError } from "@/common/utils/errors";
import { goLogin } from "@/common/utils/navigation";
import { askConfirm } from "@/platform/dialogs";

let offering: Promise<void> | undefined;

async function offerLogin(): Promise<void> {
  const signsIn = await askConfirm({
    title: "登录已失效",
    text: "您的答案已保留，重新登录后可继续答题",
    confirmText: "去登录",
  });
  if (signsIn) goLogin();
}

/** Says what went wrong in a practice. Once the login has ended nothing but a new one helps. */
export async function tellFailure(error: unknown): Promise<void> {
  if (useUserStore().isLogin) {
    await alertError(error);
    return;
  }
  // Several requests fail at once.
  offering ??= offerLogin().finally(() => (offering = undefined));
  await offering;
}
