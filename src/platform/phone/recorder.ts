import { askConfirm, showMessage } from "../dialogs";
import { bridge } from "./bridge";

export * from "../recorder";

/** Whoever has refused the microphone is shown the way to where it can be allowed. */
export async function tellRecorderFailure(text: string): Promise<void> {
  const { state } = await bridge.permission({ name: "microphone" });
  if (state !== "denied") return showMessage(text);
  const goes = await askConfirm({ text, confirmText: "去设置" });
  if (goes) await bridge.openSettings();
}
