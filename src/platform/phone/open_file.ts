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

/** The file before has been read. If it is still on its way, it must not land in the place of this one. */
async function newPlace(name: string): Promise<string> {
  await Filesystem.rmdir({ ...folder, recursive: true }).catch(() => undefined);
  return `${folder.path}/${++places}/${plainName(name)}`;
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
  await show(await keepFile(await newPlace(name), file).catch(notOpened));
}

export async function fetchDocument(
  url: string,
  name: string,
): Promise<() => Promise<void>> {
  const file = await downloadToCache(url, await newPlace(name));
  return () => show(file);
}
