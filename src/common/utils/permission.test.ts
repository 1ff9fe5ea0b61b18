/*
 * Plays through each state the phone can report and checks the dialog's words and the final
 * answer.
 */
import * as device from "@/platform/device";
import { dialogState } from "@/platform/dialogs";
import { createPinia, setActivePinia } from "pinia";
import { expect, test, vi } from "vitest";
import { mayUsePictures } from "./permission";

test.each<[device.PermissionState, string | undefined, boolean]>([
  ["authorized", undefined, true],
  ["undetermined", "我们将获取您手机的存储和相机权限来进行图片上传", true],
  ["denied", "已关闭存储权限，无法使用该功能", false],
  ["unknown", "授权异常", false],
])("pictures, %s: %s", async (state, says, may) => {
  setActivePinia(createPinia());
  vi.spyOn(device, "queryPermission").mockResolvedValue(state);
  const answer = mayUsePictures("图片上传");
  // The dialog opens only after the state is known, so looking earlier would find none.
  await vi.waitFor(() => expect(device.queryPermission).toHaveResolved());
  const [dialog] = dialogState.dialogs;
  if (says) expect(dialog?.text).toContain(says);
  // Confirms even a refusal, which must still answer false. An authorized phone has no dialog to
  // close.
  dialog?.close("confirm");
  expect(await answer).toBe(may);
});
