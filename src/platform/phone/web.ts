import { settings } from "@/settings";
import * as browser from "../web";

export * from "../web";

/** A school that is tried out on the local network has no certificate. */
export function httpToHttps(address: string): string {
  const { protocol } = new URL(settings.serverBaseUrl, location.href);
  return protocol === "http:" ? address : browser.httpToHttps(address);
}
