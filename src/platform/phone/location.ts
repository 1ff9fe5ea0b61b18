import * as browser from "../location";
import { bridge } from "./bridge";
import { getDeviceInfo } from "./device";
import { openSettings } from "./refusal";
import { untilBack } from "./services";

export async function isLocationAllowed(): Promise<boolean> {
  // An iPhone would ask for it at each start, so it isn't used there, and nobody need allow it.
  if (getDeviceInfo().osName === "ios") return true;
  const { state } = await bridge.permission({ name: "location" });
  return state === "authorized";
}

export const findPlace: typeof browser.findPlace = async () =>
  getDeviceInfo().osName === "ios" ? undefined : browser.findPlace();

/** Until it was refused the phone asks; after that only its settings help. */
export async function changeLocationPermission(): Promise<void> {
  const { state } = await bridge.permission({ name: "location" });
  if (state === "undetermined") return browser.changeLocationPermission();
  const back = untilBack();
  await openSettings();
  await back;
}
