/*
 * Shares a page or a web link through the "weixin" service where the app has it, and otherwise
 * through the phone's own sheet. A page's path first becomes a public link, without which nothing
 * is shared. Both ways take a cancelled share as a normal end, but other failures part: the
 * service's are shown here, the sheet's are thrown to the caller.
 */
import { Share, type ShareOptions } from "@capacitor/share";
import { showMessage } from "../dialogs";
import type { PageEntry } from "../pages";
import type { WebLink } from "../share";
import { askChoice } from "./choice";
import { callOtherApp, hasService, mayBeCancelled, reasonOf } from "./services";
import { linkTo } from "./web_app";

export type { WebLink };

type Place = "chat" | "timeline";

/** By the phone's own sheet of apps. */
async function shareAnywhere(options: ShareOptions): Promise<void> {
  try {
    await Share.share({ dialogTitle: "分享", ...options });
  } catch (cause) {
    // Turning the sheet away rejects too, and only the wording tells it apart: "Share canceled"
    // matches.
    if (/cancel/i.test(`${cause}`)) return;
    throw new Error("分享失败，请稍后重试", { cause });
  }
}

async function shareByWeixin(link: WebLink, place: Place): Promise<void> {
  try {
    await callOtherApp("weixin", "share", { place, ...link });
  } catch (error) {
    if (mayBeCancelled(error)) return;
    await showMessage(reasonOf(error, "分享失败，请稍后重试"));
  }
}

const places: Record<string, Place> = {
  分享给微信好友: "chat",
  分享到微信朋友圈: "timeline",
};

export async function sharePage(page: PageEntry): Promise<void> {
  const content = await page.share?.();
  if (!content) return;
  const { title, path, imageUrl = "" } = content;
  const url = linkTo(path);
  if (!url) return showMessage("当前应用不支持分享页面");
  if (!hasService("weixin")) return shareAnywhere({ title, url });
  const way = await askChoice("分享", [...Object.keys(places), "其他方式"]);
  // "其他方式" has no entry in places, so it falls through to the sheet; without a choice neither
  // branch runs.
  const place = places[way ?? ""];
  if (place) await shareByWeixin({ title, summary: "", url, imageUrl }, place);
  else if (way) await shareAnywhere({ title, url });
}

export function shareWebLink(link: WebLink, place: Place): Promise<void> {
  if (hasService("weixin")) return shareByWeixin(link, place);
  const { title, summary, url } = link;
  return shareAnywhere({ title, text: summary, url });
}
