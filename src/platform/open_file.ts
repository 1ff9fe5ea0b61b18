import { downloadFile } from "./network";
import { isWeChat } from "./wechat";

/** Hands a file to whatever opens its kind, or keeps it among the downloads. */
export async function openFile(file: Blob, name: string): Promise<void> {
  if (isWeChat()) throw new Error("请点右上角“…”，在浏览器中打开后下载");
  const link = document.createElement("a");
  // Some browsers show it in spite of `download`. A web page would then run as a part of the app.
  const inert = new Blob([file], { type: "application/octet-stream" });
  link.href = URL.createObjectURL(inert);
  link.download = name;
  link.click();
  // The browser has to read it first.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}

/** At its own address a web page from the app's host would run as a part of the app, too. */
const isHarmless = ({ origin, pathname }: URL) =>
  origin !== location.origin || /\.(pdf|docx?|xlsx?|pptx?)$/i.test(pathname);

/** Downloads a file, and gives the function that opens it. */
export async function fetchDocument(
  url: string,
  name: string,
): Promise<() => Promise<void>> {
  if (isWeChat() && isHarmless(new URL(url))) {
    return async () => location.assign(url);
  }
  const file = await downloadFile(url);
  return () => openFile(file, name);
}
