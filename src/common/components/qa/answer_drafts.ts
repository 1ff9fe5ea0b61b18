import type { Id } from "@/common/api/endpoint";
import { isHeld, type ChosenFile } from "@/platform/files";
import { readStorage, writeStorage } from "@/platform/storage";

/** An answer in the making. */
export interface AnswerDraft {
  /** 1 text with pictures, 2 voice. */
  way: 1 | 2;
  text: string;
  pictures: string[];
  /** The address of the voice; empty while `sound` has not been uploaded. */
  voice: string;
  /** What has just been recorded. */
  sound?: ChosenFile;
  /** Only who has asked may see the answer. */
  isPrivate: boolean;
}

const storageKey = "answer_drafts";

const readAll = () =>
  (readStorage(storageKey) ?? {}) as Record<string, AnswerDraft | undefined>;

/** Answers outlive their sheet, their page and the login, until they are sent. */
export function readDraft(student: Id, question: Id): AnswerDraft | undefined {
  const draft = readAll()[`${student}-${question}`];
  if (draft?.sound && !isHeld(draft.sound.path)) delete draft.sound;
  return draft;
}

/** Without a draft it is forgotten. */
export function keepDraft(
  student: Id,
  question: Id,
  draft?: AnswerDraft,
): void {
  writeStorage(storageKey, {
    ...readAll(),
    [`${student}-${question}`]: draft,
  });
}
