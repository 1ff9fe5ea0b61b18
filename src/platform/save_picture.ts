import { showToast } from "./dialogs";
import { openFile } from "./open_file";
import { isWeChat } from "./wechat";

/** Keeps a picture on the phone, and tells how that went. */
export async function savePicture(address: string): Promise<void> {
  try {
    if (isWeChat()) throw new Error("no downloads");
    const response = await fetch(address);
    if (!response.ok) throw new Error("no picture");
    const picture = await response.blob();
    // "image/svg+xml" and the like: the address may say something else, or nothing.
    const extension = /^image\/(\w+)/.exec(picture.type)?.[1] ?? "png";
    await openFile(picture, `图片-${Date.now()}.${extension}`);
    void showToast("图片已下载", { icon: "success" });
  } catch {
    // Picture servers may refuse to hand over what they let everybody see.
    void showToast("请长按图片保存");
  }
}
