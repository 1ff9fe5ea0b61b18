/** Files on their way to the phone's native side. */
import {
  Directory,
  Filesystem,
  type DeleteFileOptions,
} from "@capacitor/filesystem";
import { toDataAddress } from "../data_address";

export async function toBase64(file: Blob): Promise<string> {
  return (await toDataAddress(file)).split(",")[1] ?? "";
}

/** A whole video would be too much for the memory, in which it lies several times on its way. */
const pieceSize = 3_000_000;

/** Writes a file to the phone's cache and gives its address there. */
export async function keepFile(path: string, file: Blob): Promise<string> {
  const place = { path, directory: Directory.Cache };
  const piece = (start: number) =>
    toBase64(file.slice(start, start + pieceSize));
  try {
    const { uri } = await Filesystem.writeFile({
      ...place,
      data: await piece(0),
      recursive: true,
    });
    for (let start = pieceSize; start < file.size; start += pieceSize) {
      await Filesystem.appendFile({ ...place, data: await piece(start) });
    }
    return uri;
  } catch (error) {
    // It has filled the phone, which then has no room for anything else.
    dropFile(place);
    throw error;
  }
}

/** The system clears the cache too, so nobody minds what stays. */
export function dropFile(file: DeleteFileOptions): void {
  Filesystem.deleteFile(file).catch(() => undefined);
}
