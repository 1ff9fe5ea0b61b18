import { askConfirm } from "../dialogs";
import { bridge } from "./bridge";

/** What the student has refused can only be allowed in the phone's settings. */
export async function offerSettings(text: string): Promise<void> {
  if (await askConfirm({ text, confirmText: "去设置" })) {
    await bridge.openSettings();
  }
}
