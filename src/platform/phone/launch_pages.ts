import { App } from "@capacitor/app";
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
  removeText(keptPages);
  const link = (await App.getLaunchUrl())?.url ?? "";
  window.name = `launched by ${link}`;
  const page = pageOf(link);
  const { pages, after } = kept ? JSON.parse(kept) : {};
  if (pages && after === window.name) history.replaceState(pages, "");
  else if (page) history.replaceState(null, "", `#${page}`);
}

/**
 * Android may end the app behind its camera. The student then finds the pages again that were open, as after a reload,
 * and what was written on them.
 */
export async function keepPages<T>(choice: Promise<T>): Promise<T> {
  // The history itself is lost, and built anew from its beginning.
  const pages = { ...history.state, position: 0 };
  const after = window.name;
  writeText(keptPages, JSON.stringify({ pages, after }));
  return choice.finally(() => removeText(keptPages));
}
