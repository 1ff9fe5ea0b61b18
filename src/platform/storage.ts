/** Key-value storage of the device. All keys share a prefix, so that clearing touches nothing else. */
const prefix = "quorvel.";

/** Serves while the browser refuses storage (private windows, a full disk). */
const fallback = new Map<string, string>();

function rawRead(key: string): string | undefined {
  try {
    // What is held back is newer than what a full disk still has.
    return fallback.get(key) ?? localStorage.getItem(prefix + key) ?? undefined;
  } catch {
    return fallback.get(key);
  }
}

/** The stored value, or undefined when there is none or it is damaged. */
export function readStorage(key: string): unknown {
  const raw = rawRead(key);
  if (raw === undefined) return undefined;
  try {
    return JSON.parse(raw);
  } catch {
    return undefined;
  }
}

/** The stored text or number as text; empty when there is none. */
export function readStoredText(key: string): string {
  const value = readStorage(key);
  return typeof value === "string" || typeof value === "number"
    ? String(value)
    : "";
}

/** The stored number, also when it was stored as text; 0 when there is none. */
export function readStoredNumber(key: string): number {
  return Number(readStoredText(key)) || 0;
}

export function writeStorage(key: string, value: unknown): void {
  if (value === undefined) {
    removeStorage(key);
    return;
  }
  const raw = JSON.stringify(value);
  try {
    localStorage.setItem(prefix + key, raw);
    fallback.delete(key);
  } catch {
    fallback.set(key, raw);
  }
}

export function removeStorage(key: string): void {
  fallback.delete(key);
  try {
    localStorage.removeItem(prefix + key);
  } catch {
    // Nothing is stored where storage is refused.
  }
}

export function clearStorage(): void {
  fallback.clear();
  try {
    for (const key of Object.keys(localStorage)) {
      if (key.startsWith(prefix)) localStorage.removeItem(key);
    }
  } catch {
    // Nothing is stored where storage is refused.
  }
}

/** When another window of the app has changed or removed the value. */
export function onStoredChange(key: string, listener: () => void): void {
  addEventListener("storage", (event) => {
    // Without a key everything was removed.
    if (event.key === null || event.key === prefix + key) listener();
  });
}
