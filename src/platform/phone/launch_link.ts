import { App } from "@capacitor/app";
import { pageOf } from "./web_app";

const mark = "launch link";

/**
 * The link that has started the app stands where a browser has its address, and opens its page from there. The phone
 * remembers it when the app starts afresh by itself, but then it is over.
 */
export async function followLaunchLink(): Promise<void> {
  if (sessionStorage.getItem(mark)) return;
  sessionStorage.setItem(mark, "followed");
  const link = await App.getLaunchUrl();
  const page = link && pageOf(link.url);
  if (page) history.replaceState(null, "", `#${page}`);
}
