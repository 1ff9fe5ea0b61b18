import type { Id } from "@/common/api/endpoint";
import type { QaReplyWay } from "@/common/api/paid_qa";
import { keptRecords } from "@/common/utils/kept_records";

/** An answer in the making. */
export interface AnswerDraft {
  way: QaReplyWay;
  text: string;
  pictures: string[];
  /** The address of the voice; empty while `sound` has not been uploaded. */
  voice: string;
  /** What has just been recorded, as a `data:` address. */
  sound: string;
  /** Only who has asked may see the answer. */
  isPrivate: boolean;
}

const drafts = keptRecords<Omit<AnswerDraft, "sound">>("answer_drafts");
/** A minute takes half a million characters of the few millions that a phone stores. */
const sounds = keptRecords<string>("answer_sounds", 3);

const keyOf = (student: Id, question: Id) => `${student}-${question}`;

/** Answers outlive their sheet, their page and the login, until they are sent. */
export function readDraft(student: Id, question: Id): AnswerDraft | undefined {
  const key = keyOf(student, question);
  const draft = drafts.read(key);
  return draft && { ...draft, sound: sounds.read(key) ?? "" };
}

export function keepDraft(
  student: Id,
  question: Id,
  { sound: _sound, ...draft }: AnswerDraft,
): void {
  drafts.keep(keyOf(student, question), draft);
}

/** By itself: it is too long to be written again with every letter typed. */
export function keepSound(student: Id, question: Id, sound: string): void {
  const key = keyOf(student, question);
  if (sound) sounds.keep(key, sound);
  else sounds.forget(key);
}

export function forgetDraftsOf(student: Id): void {
  const isTheirs = (key: string) => key.startsWith(keyOf(student, ""));
  drafts.forgetWhere(isTheirs);
  sounds.forgetWhere(isTheirs);
}

export function forgetDraft(student: Id, question: Id): void {
  const key = keyOf(student, question);
  drafts.forget(key);
  sounds.forget(key);
}
