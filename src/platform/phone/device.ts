import { App } from "@capacitor/app";
import { Device } from "@capacitor/device";
import * as browser from "../device";

export * from "../device";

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
