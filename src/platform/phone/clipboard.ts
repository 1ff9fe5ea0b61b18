/*
 * Writes text to the phone's clipboard and turns a failure into one readable message, with the
 * cause attached.
 */
import { Clipboard } from "@capacitor/clipboard";

export async function copyText(string: string): Promise<void> {
  try {
    await Clipboard.write({ string });
  } catch (cause) {
    throw new Error("复制失败，请稍后重试", { cause });
  }
}
