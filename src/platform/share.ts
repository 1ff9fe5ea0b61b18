/** The phone's own sharing of a page, by a link that opens it in this app. */
import { showNativeScreen } from "./native_screen";
import type { PageEntry } from "./pages";

function linkTo(path: string): string {
  return `${location.origin}${location.pathname}#${path}`;
}

/** False when the phone has no such service, or refuses. */
async function shareByPhone(data: ShareData): Promise<boolean> {
  try {
    if (!navigator.share) return false;
    await navigator.share(data);
    return true;
  } catch (error) {
    // The student has thought better of it.
    return error instanceof DOMException && error.name === "AbortError";
  }
}

export async function sharePage(page: PageEntry): Promise<void> {
  const content = page.share?.();
  if (!content) return;
  const { title } = content;
  const url = linkTo(content.path);
  if (await shareByPhone({ title, url })) return;
  const { default: sheet } = await import("./ShareSheet.vue");
  await showNativeScreen(sheet, { title, url });
}
