import { App } from "@capacitor/app";
import { Device } from "@capacitor/device";
import * as browser from "../device";
import { bridge } from "./bridge";
import { callOtherApp, callService, mayBeCancelled } from "./services";

export * from "../device";

export const isInstalled = true;

let info = browser.getDeviceInfo();

export async function loadDeviceInfo(): Promise<void> {
  const [device, app] = await Promise.all([Device.getInfo(), App.getInfo()]);
  info = {
    osName: device.platform === "ios" ? "ios" : "android",
    model: device.model,
    brand: device.manufacturer,
    appVersion: app.version,
  };
}

export function getDeviceInfo(): browser.DeviceInfo {
  return info;
}

export async function queryPermission(
  name: browser.PhonePermission,
): Promise<browser.PermissionState> {
  // The dialler opens with the number and leaves the call to the student.
  if (name === "android.permission.CALL_PHONE") return "authorized";
  // Pictures are chosen without a permission, also by those who refused the camera. It alone is still asked for.
  const { state } = await bridge.permission({ name: "camera" });
  return state === "undetermined" ? state : "authorized";
}

function asText(answer: unknown): string {
  if (typeof answer !== "string" || !answer) throw new Error("empty answer");
  return answer;
}

export async function getPushClientId(): Promise<string> {
  return asText(await callService("push", "clientId"));
}

export async function getWechatLoginCode(): Promise<string | undefined> {
  try {
    return asText(await callOtherApp("weixin", "login"));
  } catch (error) {
    if (mayBeCancelled(error)) return undefined;
    throw error;
  }
}
