/** What the pages of vocabulary learning leave for each other on the phone. */
import type { WordName } from "@/common/api/word";
import {
  readStorage,
  readStoredNumber,
  writeStorage,
} from "@/platform/storage";

const bookKey = "word_product_id";
const wordsKey = "storageWordIds";

/** The word book that is being studied, or 0. */
export const currentBook = (): number => readStoredNumber(bookKey);

export const setCurrentBook = (id: number): void => writeStorage(bookKey, id);

/** Hands a list of words to the page that teaches them. */
export function handOverWords(words: readonly WordName[]): void {
  writeStorage(
    wordsKey,
    words.map(({ id, name }) => ({ id, name })),
  );
}

const isWord = (value: unknown): value is WordName =>
  typeof value === "object" &&
  value !== null &&
  "id" in value &&
  "name" in value &&
  Number(value.id) > 0;

export function handedWords(): WordName[] {
  const words = readStorage(wordsKey);
  return Array.isArray(words) ? words.filter(isWord) : [];
}
