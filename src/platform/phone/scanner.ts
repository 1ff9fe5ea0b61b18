import { showDialog } from "../dialogs";
import * as browser from "../scanner";
import { bridge } from "./bridge";
import { openSettings } from "./refusal";

/** Whoever has refused the camera can allow it in the phone's settings, or choose a picture of the code. */
export async function scanCode(): Promise<string | undefined> {
  const { state } = await bridge.permission({ name: "camera" });
  if (state === "denied") {
    const answer = await showDialog({
      text: "没有相机权限，请在手机设置中允许后重试",
      confirmText: "去设置",
      cancelText: "从相册选择",
    });
    if (answer === "confirm") await openSettings();
    if (answer !== "cancel") return undefined;
  }
  return browser.scanCode();
}
