/** Stands in for the object store: takes a form upload only with a valid, unexpired signature. */
import { createHash, createHmac, timingSafeEqual } from "node:crypto";
import { settings } from "../src/settings";
import { schoolState, type School } from "./school";

interface StoredObject {
  bytes: Buffer;
  type: string;
}

const objects = schoolState(() => new Map<string, StoredObject>());

/**
 * The digest is hex text, and `isSigned` uses that text, not the raw bytes, as the key of its next
 * step.
 */
function hmac(key: string, text: string): string {
  return createHmac("sha1", key).update(text).digest("hex");
}

interface Policy {
  expiration: string;
  conditions: Record<string, string>[];
}

function isSigned(field: (name: string) => string): boolean {
  const document = Buffer.from(field("policy"), "base64").toString();
  // The secret key signs only the key time. The result then signs the SHA-1 of the decoded policy,
  // so a change to either gives another signature.
  const signKey = hmac(settings.storageSigningKey, field("q-key-time"));
  const digest = createHash("sha1").update(document).digest("hex");
  const expected = Buffer.from(hmac(signKey, digest));
  const given = Buffer.from(field("q-signature"));
  // `timingSafeEqual` throws when the lengths differ, so they are compared first.
  if (expected.length !== given.length || !timingSafeEqual(expected, given)) {
    return false;
  }
  // Parsed only once the signature fits. Text that isn't JSON throws, which `storeObject` answers
  // with 400.
  const { expiration, conditions } = JSON.parse(document) as Policy;
  // The list of small objects becomes one; of a repeated name the last counts.
  const condition = Object.assign({}, ...conditions) as Record<string, string>;
  // An unreadable expiration gives NaN, which is never later than now, and so refuses. The key
  // time sent in the form must be the one in the signed policy.
  return (
    Date.parse(expiration) > Date.now() &&
    condition.bucket === settings.storageBucket &&
    condition["q-ak"] === settings.storageAccessKeyId &&
    condition["q-sign-time"] === field("q-key-time") &&
    field("q-ak") === settings.storageAccessKeyId &&
    field("q-sign-algorithm") === "sha1"
  );
}

/** Gives the status code of the upload. */
export async function storeObject(
  school: School,
  body: Buffer,
  contentType: string,
): Promise<number> {
  try {
    // A Response serves as the parser of the form, for which the content type must carry the
    // boundary.
    const form = await new Response(new Uint8Array(body), {
      headers: { "content-type": contentType },
    }).formData();
    const file = form.get("file");
    const key = String(form.get("key") ?? "");
    if (!(file instanceof File) || !key) return 400;
    if (!isSigned((name) => String(form.get(name) ?? ""))) return 403;
    const bytes = Buffer.from(await file.arrayBuffer());
    objects(school).set(key, { bytes, type: file.type });
    return 204;
  } catch {
    return 400;
  }
}

export function storedObject(
  school: School,
  key: string,
): StoredObject | undefined {
  return objects(school).get(key);
}
