import { useGlobalStore } from "@/common/store/global_store";
import { queryPermission, type PhonePermission } from "@/platform/device";
import { askConfirm } from "@/platform/dialogs";

const title = "获取授权说明";

/** For pictures from the phone; `purpose` is what the student is told. */
export const mayUsePictures = (purpose: string) =>
  isPermitted("android.permission.WRITE_EXTERNAL_STORAGE", {
    ask: `我们将获取您手机的存储和相机权限来进行${purpose}，不同意不影响APP其它功能`,
    denied: "已关闭存储权限，无法使用该功能",
  });

/** Says what a permission is for before the phone asks for it. True when there is nothing in the way. */
export async function isPermitted(
  permission: PhonePermission,
  texts: { ask: string; denied: string },
): Promise<boolean> {
  // Only Android keeps permissions of this kind.
  if (useGlobalStore().isIos) return true;
  const state = await queryPermission(permission);
  if (state === "authorized") return true;
  if (state === "undetermined") return askConfirm({ title, text: texts.ask });
  await askConfirm({
    title,
    text: state === "denied" ? texts.denied : "授权异常",
  });
  return false;
}
