import { App } from "@capacitor/app";
import { Device } from "@capacitor/device";
import * as browser from "../device";
import { bridge } from "./bridge";
import { openSettings } from "./refusal";
import { callOtherApp, callService, isCancelled, untilBack } from "./services";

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

export async function isLocationAllowed(): Promise<boolean> {
  // An iPhone would ask for it at each start, so it isn't used there, and nobody need allow it.
  if (info.osName === "ios") return true;
  const { state } = await bridge.permission({ name: "location" });
  return state === "authorized";
}

export const findPlace: typeof browser.findPlace = async () =>
  info.osName === "ios" ? undefined : browser.findPlace();

/** Until it was refused the phone asks; after that only its settings help. */
export async function changeLocationPermission(): Promise<void> {
  const { state } = await bridge.permission({ name: "location" });
  if (state === "undetermined") return browser.changeLocationPermission();
  const back = untilBack();
  await openSettings();
  await back;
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
    if (isCancelled(error)) return undefined;
    throw error;
  }
}
