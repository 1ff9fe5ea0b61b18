import { FileViewer } from "@capacitor/file-viewer";
import { Directory, Filesystem } from "@capacitor/filesystem";
import { keepFile } from "./kept_file";
import { codeOf } from "./services";

const folder = { path: "opened", directory: Directory.Cache };
/** Android has no app for this kind of file. */
const noApp = "OS-PLUG-FLVW-0010";

/** Not every app finds files with Chinese names. The ending tells their kind. */
const plainName = (name: string) =>
  /^[\w.-]+$/.test(name) ? name : `file${/\.\w+$/.exec(name)?.[0] ?? ""}`;

/** Shows a file in the app that opens its kind. */
export async function openFile(file: Blob, name: string): Promise<void> {
  try {
    // The one before has been read.
    await Filesystem.rmdir({ ...folder, recursive: true }).catch(
      () => undefined,
    );
    const path = await keepFile(`${folder.path}/${plainName(name)}`, file);
    await FileViewer.openDocumentFromLocalPath({ path });
  } catch (cause) {
    const text =
      codeOf(cause) === noApp
        ? "手机上没有能打开这种文件的应用"
        : "文件打开失败，请稍后重试";
    throw new Error(text, { cause });
  }
}
