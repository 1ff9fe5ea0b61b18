/** Where `storage` keeps its values, as text. All keys share a prefix, so that clearing touches nothing else. */
const prefix = "quorvel.";

/** Serves while the browser refuses storage (private windows, a full disk). */
const fallback = new Map<string, string>();

export function readText(key: string): string | undefined {
  try {
    // What is held back is newer than what a full disk still has.
    return fallback.get(key) ?? localStorage.getItem(prefix + key) ?? undefined;
  } catch {
    return fallback.get(key);
  }
}

export function writeText(key: string, text: string): void {
  try {
    localStorage.setItem(prefix + key, text);
    fallback.delete(key);
  } catch {
    fallback.set(key, text);
  }
}

export function removeText(key: string): void {
  fallback.delete(key);
  try {
    localStorage.removeItem(prefix + key);
  } catch {
    // Nothing is stored where storage is refused.
  }
}

export function clearTexts(): void {
  fallback.clear();
  try {
    for (const key of Object.keys(localStorage)) {
      if (key.startsWith(prefix)) localStorage.removeItem(key);
    }
  } catch {
    // Nothing is stored where storage is refused.
  }
}

/** When another window of the app has changed or removed the text. */
export function onTextChange(key: string, listener: () => void): void {
  addEventListener("storage", (event) => {
    // Without a key everything was removed.
    if (event.key === null || event.key === prefix + key) listener();
  });
}
