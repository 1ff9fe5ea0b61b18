import { askConfirm } from "../dialogs";
import { bridge } from "./bridge";
import { keepPages } from "./launch_pages";
import { untilBack } from "./services";

/** iPhones end an app whose permissions are changed there. The student then finds it as it was. */
export function openSettings(): Promise<void> {
  void keepPages(untilBack());
  return bridge.openSettings();
}

/** What the student has refused can only be allowed in the phone's settings. */
export async function offerSettings(text: string): Promise<void> {
  if (await askConfirm({ text, confirmText: "去设置" })) {
    await openSettings();
  }
}
