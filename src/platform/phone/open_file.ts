import { FileViewer } from "@capacitor/file-viewer";
import { Directory, Filesystem } from "@capacitor/filesystem";
import { keepFile } from "./kept_file";
import { downloadToCache } from "./network";
import { codeOf } from "./services";

const folder = { path: "opened", directory: Directory.Cache };
/** Android has no app for this kind of file. */
const noApp = "OS-PLUG-FLVW-0010";

/** Not every app finds files with Chinese names. The ending tells their kind. */
const plainName = (name: string) =>
  /^[\w.-]+$/.test(name) ? name : `file${/\.\w+$/.exec(name)?.[0] ?? ""}`;

let places = 0;
let underWay = 0;

/** Has a file written to a place of its own. Those before have been read, unless one is still on its way. */
async function inNewPlace(
  name: string,
  write: (path: string) => Promise<string>,
): Promise<string> {
  if (underWay++ === 0) {
    await Filesystem.rmdir({ ...folder, recursive: true }).catch(
      () => undefined,
    );
  }
  const path = `${folder.path}/${++places}/${plainName(name)}`;
  return write(path).finally(() => underWay--);
}

function notOpened(cause: unknown): never {
  const text =
    codeOf(cause) === noApp
      ? "手机上没有能打开这种文件的应用"
      : "文件打开失败，请稍后重试";
  throw new Error(text, { cause });
}

const show = (path: string) =>
  FileViewer.openDocumentFromLocalPath({ path }).catch(notOpened);

/** Shows a file in the app that opens its kind. */
export async function openFile(file: Blob, name: string): Promise<void> {
  const kept = inNewPlace(name, (path) => keepFile(path, file));
  await show(await kept.catch(notOpened));
}

export async function fetchDocument(
  url: string,
  name: string,
): Promise<() => Promise<void>> {
  const file = await inNewPlace(name, (path) => downloadToCache(url, path));
  return () => show(file);
}
