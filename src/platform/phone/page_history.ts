/** The phone's back key, the end of the app, and links to its pages. */
import { App } from "@capacitor/app";
import { watch } from "vue";
import * as browser from "../page_history";
import {
  backIsHandled,
  createEntry,
  findRoute,
  navigateTo,
  pageState,
  topPage,
  urlOf,
} from "../pages";
import { isOldLink, keepWork } from "./launch_pages";
import { pageOf } from "./web_app";

export * from "../page_history";

function onBackKey(): void {
  if (pageState.stack.length > 1) history.back();
  else if (!backIsHandled()) void App.minimizeApp();
}

function openLink(link: string): void {
  const page = pageOf(link);
  const front = topPage();
  if (!page || !front || isOldLink(link)) return;
  // The launch page would close what is open, and the student's work with it.
  if (findRoute(page)?.isEntry) return;
  if (front.route.isEntry) {
    // The launch page is about to leave for the home page, whatever lies on it.
    history.replaceState(null, "", `#${page}`);
    location.reload();
    return;
  }
  const entry = createEntry(page);
  // iPhones tell once more of the link that has started the app.
  if (entry && urlOf(entry) === urlOf(front)) return;
  navigateTo(page);
}

export function startPages(): void {
  browser.startPages();
  document.addEventListener("visibilitychange", keepWork);
  // The phone may end the app in front, too. What has just been written is stored a moment later.
  for (const event of ["input", "click"]) {
    addEventListener(event, () => queueMicrotask(keepWork));
  }
  void App.addListener("backButton", onBackKey);
  void App.addListener("appUrlOpen", ({ url }) => openLink(url));
  watch(
    () => pageState.exited,
    // iPhones let no app end itself: there the student sees that it is over.
    (exited) => exited && App.exitApp().catch(() => undefined),
  );
}
