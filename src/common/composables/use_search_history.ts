import { readStorage, writeStorage } from "@/platform/storage";
import { ref } from "vue";

/** What was searched for on this phone, newest first, as it is stored under `key`. */
export function useSearchHistory(key: string) {
  const stored = readStorage(key);
  const history = ref<string[]>(
    Array.isArray(stored)
      ? [...new Set(stored.filter((text) => text && typeof text === "string"))]
      : [],
  );

  function keep(texts: string[]) {
    history.value = texts;
    writeStorage(key, texts);
  }

  function remember(text: string) {
    if (text && !history.value.includes(text))
      keep([text, ...history.value].slice(0, 10));
  }

  return { history, remember, forget: () => keep([]) };
}
