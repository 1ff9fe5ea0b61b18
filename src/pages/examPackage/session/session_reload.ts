/**
 * A reloaded page goes on with its practice instead of opening another. What the questions say is loaded again;
 * which ones they are, where the student is and what was answered is kept here.
 */
import { urlOf, type PageEntry } from "@/platform/pages";
import { readStorage, removeStorage, writeStorage } from "@/platform/storage";
import { isUnsent, markTaken, restoreUnsent } from "../store/answers";
import type {
  SessionQuestion,
  TestPaperState,
  TestPaperStore,
} from "../store/testPaperStore";

const storageKey = "open_session";

const keptFields = [
  "setId",
  "practicedata",
  "practice_type",
  "topname",
  "current",
  "clcurrent",
  "mode",
  "isExam",
  "aiopen",
  "testResId",
  "homeworkSent",
] as const satisfies (keyof TestPaperState)[];

/** `taken`: the server has the answer. */
type KeptQuestion = SessionQuestion & { taken: boolean };

interface KeptSession extends Pick<
  TestPaperState,
  (typeof keptFields)[number]
> {
  url: string;
  questions: KeptQuestion[];
  /** When the time of a timed paper is up. */
  deadline: number;
}

/** Without what the server will tell again. */
function stripped(
  store: TestPaperStore,
  question: SessionQuestion,
): KeptQuestion {
  const { id, input, blanks, state, has_input, is_correct } = question;
  const { material_id, score, materials } = question;
  return {
    id,
    input,
    blanks,
    state: input ? state : undefined,
    has_input,
    is_correct,
    material_id,
    score,
    materials: materials?.map((sub) => stripped(store, sub)),
    taken: !isUnsent(store, question),
  };
}

function markAllTaken(store: TestPaperStore, questions: KeptQuestion[]): void {
  for (const question of questions) {
    if (question.taken) markTaken(store, question);
    markAllTaken(store, (question.materials ?? []) as KeptQuestion[]);
  }
}

export function keepSession(store: TestPaperStore, page: PageEntry): void {
  if (store.isReview || !store.testResId || store.rawList.length === 0) return;
  const kept = Object.fromEntries(
    keptFields.map((field) => [field, store[field]]),
  );
  const questions = store.rawList.map((question) => stripped(store, question));
  writeStorage(storageKey, {
    ...kept,
    url: urlOf(page),
    questions,
    deadline: Date.now() + store.test_time * 1000,
  });
}

export function forgetSession(page: PageEntry): void {
  const kept = readStorage(storageKey) as KeptSession | undefined;
  if (kept?.url === urlOf(page)) removeStorage(storageKey);
}

/** True when the page's session was found. */
export function restoreSession(
  store: TestPaperStore,
  page: PageEntry,
): boolean {
  const kept = readStorage(storageKey) as KeptSession | undefined;
  if (kept?.url !== urlOf(page) || !Array.isArray(kept.questions)) return false;
  const { url: _url, questions, deadline, ...fields } = kept;
  store.$patch((state) => {
    Object.assign(state, fields);
    state.rawList = questions;
    state.data = state.rawList;
    state.test_time = Math.max(0, Math.ceil((deadline - Date.now()) / 1000));
  });
  markAllTaken(store, questions);
  restoreUnsent(store);
  return true;
}
