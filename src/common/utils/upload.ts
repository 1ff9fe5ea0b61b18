/*
 * Uploads a file by a form post that carries its own signature. `uploadToObjectStorage` has
 * `signUpload` make the fields, adds the object's key and posts them with the file.
 */
import { hmac } from "@noble/hashes/hmac.js";
import { sha1 } from "@noble/hashes/legacy.js";
import { bytesToHex, utf8ToBytes } from "@noble/hashes/utils.js";
import { uploadFile } from "@/platform/files";
import { settings } from "@/settings";

/** Whole seconds since 1970 (UTC). */
export function toUnixSeconds(date: Date): number {
  return Math.floor(date.getTime() / 1000);
}

/**
 * The result is hex text, and when it serves as the next key its characters are used, not the
 * bytes they stand for.
 */
function sign(key: string, text: string): string {
  return bytesToHex(hmac(sha1, utf8ToBytes(key), utf8ToBytes(text)));
}

/**
 * `btoa` refuses characters above 255, so the text is first turned into UTF-8 bytes.
 */
function base64(text: string): string {
  return btoa(String.fromCharCode(...utf8ToBytes(text)));
}

/** The form fields with which the object store accepts one upload within the next seven days. */
export function signUpload(start: Date): Record<string, string> {
  // A copy, because `setDate` would change the caller's date.
  const end = new Date(start);
  end.setDate(end.getDate() + 7);
  const keyTime = `${toUnixSeconds(start)};${toUnixSeconds(end)}`;
  // Kept as one string, since the form's policy and the signed hash must come from exactly the
  // same text.
  const policy = JSON.stringify({
    expiration: end.toISOString(),
    conditions: [
      { "q-sign-algorithm": "sha1" },
      { "q-ak": settings.storageAccessKeyId },
      { "q-sign-time": keyTime },
      { bucket: settings.storageBucket },
    ],
  });
  return {
    "q-key-time": keyTime,
    policy: base64(policy),
    "q-signature": sign(
      sign(settings.storageSigningKey, keyTime),
      bytesToHex(sha1(utf8ToBytes(policy))),
    ),
    "q-sign-algorithm": "sha1",
    "q-ak": settings.storageAccessKeyId,
  };
}

/** Puts a chosen file into the object store and gives its address. */
export async function uploadToObjectStorage(
  localPath: string,
): Promise<string> {
  const address =
    settings.storageUploadUrl ||
    `https://${settings.storageBucket}.${settings.storageRegionHost}`;
  // Without a slash `lastIndexOf` gives -1, and the whole path becomes the key.
  const key = localPath.slice(localPath.lastIndexOf("/") + 1);
  const formData = { ...signUpload(new Date()), key };
  let status = 0;
  try {
    status = await uploadFile({
      url: address,
      filePath: localPath,
      name: "file",
      formData,
    });
  } catch (error) {
    throw new Error("上传失败", { cause: error });
  }
  // Any status but 204 counts as a failure, even another 2xx.
  if (status !== 204) throw new Error("上传失败");
  return `${address}/${key}`;
}
