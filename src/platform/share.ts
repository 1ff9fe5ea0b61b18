/** The phone's own sharing: of a page, by a link that opens it in this app, and of pages on the web. */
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

async function showSheet(props: Record<string, unknown>): Promise<void> {
  const { default: sheet } = await import("./ShareSheet.vue").catch(
    (cause: unknown) => {
      throw new Error("分享失败，请稍后重试", { cause });
    },
  );
  await showNativeScreen(sheet, props);
}

export async function sharePage(page: PageEntry): Promise<void> {
  const content = await page.share?.();
  if (!content) return;
  const { title } = content;
  const url = linkTo(content.path);
  if (await shareByPhone({ title, url })) return;
  await showSheet({ title, url });
}

export interface WebLink {
  title: string;
  summary: string;
  url: string;
  imageUrl: string;
}

const places = { chat: "发送给微信好友", timeline: "分享到微信朋友圈" };

/** To a chat or to the student's timeline. Where the phone lets its user choose the place, that choice counts. */
export async function shareWebLink(
  { title, summary, url, imageUrl }: WebLink,
  place: keyof typeof places,
): Promise<void> {
  if (await shareByPhone({ title, text: summary, url })) return;
  const hint = `复制链接后，${places[place]}`;
  await showSheet({ title, summary, url, imageUrl, hint });
}
