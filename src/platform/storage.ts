/** Key-value storage of the device. */
import { readText, removeText, writeText } from "./stored_texts";

export {
  clearTexts as clearStorage,
  onTextChange as onStoredChange,
  removeText as removeStorage,
} from "./stored_texts";

/** The stored value, or undefined when there is none or it is damaged. */
export function readStorage(key: string): unknown {
  const text = readText(key);
  if (text === undefined) return undefined;
  try {
    return JSON.parse(text);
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
  if (value === undefined) removeText(key);
  else writeText(key, JSON.stringify(value));
}
