/**
 * The question bank that the student has chosen last, wherever that was. The device knows it at once;
 * `bank_record` tells the server, and the study centre shows it. A logout forgets everything here.
 */
import type { Id } from "@/common/api/endpoint";
import {
  readStorage,
  readStoredNumber,
  readStoredText,
  removeStorage,
  writeStorage,
} from "@/platform/storage";

const unsavedKey = "q_id_unsaved";
const merchantKey = "q_id_merchant";

export function currentBank(): number | undefined {
  return readStoredNumber("q_id") || undefined;
}

/** The server has not been told yet. */
export function isBankUnsaved(): boolean {
  return readStorage(unsavedKey) === true;
}

/** The server has yet to say whether the student has another. */
export function isBankSuggested(): boolean {
  return readStorage(unsavedKey) === "suggested";
}

export function chooseBank(id: Id): void {
  writeStorage("q_id", id);
  writeStorage(unsavedKey, true);
}

/** The server's word: nothing is left to be told. */
export function confirmBank(id: Id): void {
  writeStorage("q_id", id);
  removeStorage(unsavedKey);
}

/** The merchant's bank for students who have none: the server may know better, and so does a choice not saved yet. */
export function suggestBank(id: Id): void {
  if (!isBankUnsaved()) {
    writeStorage("q_id", id);
    writeStorage(unsavedKey, "suggested");
  }
  writeStorage(merchantKey, String(id));
}

/** The merchant's entry for a bank counts once: true. After that the student's own choice stands. */
export function followMerchantBank(id: Id): boolean {
  if (readStoredText(merchantKey) === String(id)) return false;
  suggestBank(id);
  return true;
}

/** The bank that a request is about, where its body names one; else the current one. */
export function bankAskedFor(url: string, body: unknown): number | undefined {
  const { lib_id, lib_ids, product_id, product_ids, id } = body as Record<
    string,
    unknown
  >;
  const named = [
    lib_id,
    lib_ids,
    ...(url.startsWith("/question/") ? [product_id, product_ids] : []),
    // Elsewhere the id is that of a paper or a note.
    ...(/DayPractice|dayPractice|question\/index/.test(url) ? [id] : []),
  ];
  // Several banks come joined by ",": nobody knows which of them was refused.
  return named.map(Number).find((bank) => bank > 0) ?? currentBank();
}
