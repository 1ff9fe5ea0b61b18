/** Facts of the phone, its dialler and its permissions. */
import { settings } from "@/settings";

export interface DeviceInfo {
  osName: "ios" | "android";
  model: string;
  brand: string;
  appVersion: string;
}

export function getDeviceInfo(): DeviceInfo {
  const agent = navigator.userAgent;
  const isApple =
    /iPhone|iPad|iPod/.test(agent) ||
    // An iPad introduces itself as a Mac, but a Mac has no touch screen.
    (/Macintosh/.test(agent) && navigator.maxTouchPoints > 1);
  const android = /Android [^;)]*; ([^;)]+)/.exec(agent)?.[1]?.trim();
  return {
    osName: isApple ? "ios" : "android",
    model: isApple ? "iPhone" : (android ?? "browser"),
    brand: isApple ? "Apple" : (android?.split(" ")[0] ?? "browser"),
    appVersion: settings.appVersion,
  };
}

/** Design units, 750 to the width of the phone, in pixels. */
export function unitsToPx(units: number): number {
  return (units * Math.min(innerWidth, 480)) / 750;
}

/** The kind of platform, by the short names the server knows. */
export type PlatformAlias =
  "wx" | "dy" | "bd" | "ks" | "zfb" | "atomicservice" | "app";

export function getPlatformAlias(): PlatformAlias {
  return "app";
}

export type PermissionState =
  "authorized" | "undetermined" | "denied" | "unknown";

export type PhonePermission =
  "android.permission.CALL_PHONE" | "android.permission.WRITE_EXTERNAL_STORAGE";

/** What the phone shell registers in `nativeModules` when it keeps the permissions itself. */
export interface PermissionModule {
  permissions: {
    query: (name: PhonePermission | "location") => Promise<PermissionState>;
    /** The app's page in the settings of the phone. */
    openSettings: () => Promise<void>;
  };
}

/** A web view dials and picks pictures through the phone's own apps, which ask by themselves. */
export async function queryPermission(
  name: PhonePermission,
): Promise<PermissionState> {
  const module = globalThis.nativeModules?.permissions;
  return module ? module.query(name) : "authorized";
}

/** Whether the app may know where the phone is. Nobody is asked. */
export async function isLocationAllowed(): Promise<boolean> {
  const module = globalThis.nativeModules?.permissions;
  if (module) return (await module.query("location")) === "authorized";
  // Not every browser tells.
  const status = await navigator.permissions
    ?.query({ name: "geolocation" })
    .catch(() => undefined);
  return status?.state === "granted";
}

/** Leads to the phone's settings, where the student can allow it. A browser asks instead, unless it was refused. */
export async function changeLocationPermission(): Promise<void> {
  const module = globalThis.nativeModules?.permissions;
  if (module) await module.openSettings();
  else {
    await new Promise<void>((resolve) => {
      navigator.geolocation.getCurrentPosition(
        () => resolve(),
        () => resolve(),
      );
    });
  }
}

/** Hands a number to the phone's dialler. */
export async function dialPhone(number: string): Promise<void> {
  const digits = number.replace(/[^\d+*#]/g, "");
  if (!digits) throw new Error("拨号失败");
  location.href = `tel:${encodeURIComponent(digits)}`;
}

/** The identifier under which the push service knows this device; it needs the phone shell. */
export async function getPushClientId(): Promise<string> {
  throw new Error("push service is not available");
}

/** A one-time authorisation code of the phone's WeChat; the sample server accepts the stand-in's. */
export async function getWechatLoginCode(): Promise<string> {
  if (settings.usesSampleServer) return "sample-wechat-code";
  throw new Error("WeChat is not available");
}
