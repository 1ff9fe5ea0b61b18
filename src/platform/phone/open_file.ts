import { FileViewer } from "@capacitor/file-viewer";
import { Directory, Filesystem } from "@capacitor/filesystem";
import { toBase64 } from "./base64";
import { codeOf } from "./services";

const folder = { path: "opened", directory: Directory.Cache };
/** Android has no app for this kind of file. */
const noApp = "OS-PLUG-FLVW-0010";

/** Other apps find no files with Chinese names everywhere. Their kind is told by the ending. */
const plainName = (name: string) =>
  /^[\w.-]+$/.test(name) ? name : `file${/\.\w+$/.exec(name)?.[0] ?? ""}`;

/** Shows a file in the app that opens its kind. */
export async function openFile(file: Blob, name: string): Promise<void> {
  try {
    // The one before has been read.
    await Filesystem.rmdir({ ...folder, recursive: true }).catch(
      () => undefined,
    );
    const { uri } = await Filesystem.writeFile({
      ...folder,
      path: `${folder.path}/${plainName(name)}`,
      data: await toBase64(file),
      recursive: true,
    });
    await FileViewer.openDocumentFromLocalPath({ path: uri });
  } catch (cause) {
    const text =
      codeOf(cause) === noApp
        ? "手机上没有能打开这种文件的应用"
        : "文件打开失败，请稍后重试";
    throw new Error(text, { cause });
  }
}
