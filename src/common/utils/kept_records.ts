import type { Id } from "@/common/api/endpoint";
import { readStorage, writeStorage } from "@/platform/storage";

/**
 * Work that a student may come back to long after its page was left, one record for each piece of it. What nobody
 * comes back to must not pile up: beyond `most` the oldest go. For what is given up with its page, see `useDraft`.
 */
export function keptRecords<T>(storageKey: string, most = 20) {
  function readAll(): Record<string, T> {
    const value = readStorage(storageKey);
    return typeof value === "object" && value !== null
      ? (value as Record<string, T>)
      : {};
  }

  return {
    read: (key: Id): T | undefined => readAll()[key],
    keep(key: Id, record: T): void {
      const { [key]: _older, ...others } = readAll();
      const rest = Object.entries(others).slice(1 - most);
      writeStorage(storageKey, { ...Object.fromEntries(rest), [key]: record });
    },
    forget(key: Id): void {
      const { [key]: _over, ...others } = readAll();
      writeStorage(storageKey, others);
    },
    forgetWhere(isOver: (key: string, record: T) => boolean): void {
      const rest = Object.entries(readAll()).filter((each) => !isOver(...each));
      writeStorage(storageKey, Object.fromEntries(rest));
    },
  };
}
