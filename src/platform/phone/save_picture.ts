/*
 * Downloads a picture, encodes it as base64 and hands that to the bridge, one step after the
 * other, so a failure of any of them lands in the same catch.
 */
import { showToast } from "../dialogs";
import { bridge } from "./bridge";
import { toBase64 } from "./kept_file";
import { downloadFile } from "./network";
import { offerSettings } from "./refusal";
import { codeOf } from "./services";
import { httpToHttps } from "./web";

/** Adds a picture to the album, and tells how that went. */
export async function savePicture(address: string): Promise<void> {
  try {
    const data = await toBase64(await downloadFile(httpToHttps(address)));
    await bridge.savePicture({ data });
    void showToast("图片已保存到相册", { icon: "success" });
  } catch (error) {
    // Only this code leads to the settings.
    if (codeOf(error) === "DENIED") {
      await offerSettings("没有相册权限，请在手机设置中允许后重试");
    } else void showToast("图片保存失败，请稍后重试");
  }
}
