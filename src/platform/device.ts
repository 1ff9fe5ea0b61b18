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

/** Browsers always have the newest app; an installed one can be told of a newer. */
export const isInstalled: boolean = false;

/** Design units, 750 to the width of the phone, in pixels. */
export function unitsToPx(units: number): number {
  return (units * Math.min(innerWidth, 480)) / 750;
}

/** How many dots of the screen make one pixel. */
export const pixelRatio = (): number => window.devicePixelRatio || 1;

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

/** A browser dials and picks pictures through the phone's own apps, which ask by themselves. */
export async function queryPermission(
  _name: PhonePermission,
): Promise<PermissionState> {
  return "authorized";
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

/**
 * A one-time authorisation code of the phone's WeChat, or nothing when the student has turned away; the sample server
 * accepts the stand-in's.
 */
export async function getWechatLoginCode(): Promise<string | undefined> {
  if (settings.usesSampleServer) return "sample-wechat-code";
  throw new Error("WeChat is not available");
}
