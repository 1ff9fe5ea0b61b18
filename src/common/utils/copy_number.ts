import { copyText } from "@/platform/clipboard";
import { showToast } from "@/platform/dialogs";

/** Copies the number of an order or a parcel. A phone that refuses says so itself. */
export async function copyNumber(number: string): Promise<void> {
  try {
    await copyText(number);
  } catch {
    return;
  }
  void showToast("复制成功", { icon: "success", duration: 2000 });
}
