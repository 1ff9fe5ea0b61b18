import { App } from "@capacitor/app";
import { Capacitor } from "@capacitor/core";
import { draftKey, pageState, urlOf, type PageEntry } from "../pages";
import { readText, removeText, writeText } from "./stored_texts";
import { pageOf } from "./web_app";

const keptPages = "kept_pages";

/**
 * The link that has started the app stands where a browser has its address, and opens its page from there. The phone
 * remembers it when the app starts afresh by itself, but then it is over.
 */
export async function followLaunchLink(): Promise<void> {
  // The window's name outlasts that, and unlike its storage a logout too. After a crash only the pages are left.
  if (window.name || history.state) return;
  const kept = readText(keptPages);
  const link = (await App.getLaunchUrl())?.url ?? "";
  window.name = `launched by ${link}`;
  const page = pageOf(link);
  const { pages, after, draft } = kept ? JSON.parse(kept) : {};
  // Unsent work waits on, should the app end before it is hidden once more.
  if (!draft) removeText(keptPages);
  // The app may have ended in front, long after the work was done.
  if (pages && (!draft || readText(draft))) {
    history.replaceState(pages, "");
    if (after === window.name) oldLink = link;
  } else if (page) history.replaceState(null, "", `#${page}`);
}

let oldLink = "";

/** Android tells once more of the link of an earlier start, whose pages are open again. Nobody has tapped it now. */
export function isOldLink(link: string): boolean {
  const isOld = link === oldLink && Capacitor.getPlatform() === "android";
  oldLink = "";
  return isOld;
}

const isUnsent = (page: PageEntry) =>
  !page.isSpent?.() && readText(draftKey(page)) !== undefined;

let isChoosing = false;

/**
 * The phone may end the app whenever it is out of sight. The student then finds unsent work again, and the pages below
 * it, as after a reload.
 */
export function keepWork(): void {
  const { stack } = pageState;
  const open = isChoosing
    ? stack
    : stack.slice(0, stack.findLastIndex(isUnsent) + 1);
  const top = open.at(-1);
  if (!top) return removeText(keptPages);
  // The history itself is lost, and built anew from its beginning.
  const pages = { position: 0, urls: open.map(urlOf) };
  const draft = isChoosing ? undefined : draftKey(top);
  writeText(keptPages, JSON.stringify({ pages, after: window.name, draft }));
}

/** Behind its camera Android ends the app most often: all pages are kept then, as a picture may be all the work. */
export async function keepPages<T>(choice: Promise<T>): Promise<T> {
  isChoosing = true;
  keepWork();
  return choice.finally(() => {
    isChoosing = false;
    keepWork();
  });
}
