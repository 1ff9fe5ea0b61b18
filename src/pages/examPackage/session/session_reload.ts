/**
 * A reloaded page goes on with its practice instead of opening another. What the questions say is loaded again;
 * which ones they are, where the student is and what was answered is kept here.
 */
import { useUserStore } from "@/common/store/user_store";
import { returnAfterLogin } from "@/common/utils/login_return";
import { urlOf, type PageEntry } from "@/platform/pages";
import { readStorage, removeStorage, writeStorage } from "@/platform/storage";
import { toRaw } from "vue";
import { restoreKept } from "../store/answers";
import type { SessionQuestion } from "../store/records";
import type { TestPaperState, TestPaperStore } from "../store/testPaperStore";

const storageKey = "open_sessions";

const keptFields = [
  "setId",
  "practicedata",
  "practice_type",
  "topname",
  "current",
  "clcurrent",
  "mode",
  "isExam",
  "test_time",
  "deadline",
  "aiopen",
  "testResId",
  "isContinued",
  "homeworkSent",
  "student",
  "mayBeClosed",
] as const satisfies (keyof TestPaperState)[];

interface KeptSession extends Pick<
  TestPaperState,
  (typeof keptFields)[number]
> {
  questions: SessionQuestion[];
}

/** By the address of their pages: a session may lie on top of another. */
type KeptSessions = Record<string, KeptSession>;
const mostSessions = 3;

function readSessions(): KeptSessions {
  return (readStorage(storageKey) ?? {}) as KeptSessions;
}

/** Without what the server will tell again. */
function stripped(question: SessionQuestion): SessionQuestion {
  const { id, input, blanks, state, given, recorded, has_input } = question;
  const { posted, is_correct, material_id, score, materials } = question;
  return {
    id,
    input,
    blanks,
    state: input ? state : undefined,
    given,
    posted,
    recorded,
    has_input,
    is_correct,
    material_id,
    score,
    materials: materials?.map(stripped),
  };
}

export function keepSession(store: TestPaperStore, page: PageEntry): void {
  if (store.isReview || !store.testResId || store.rawList.length === 0) return;
  const { [urlOf(page)]: _older, ...others } = readSessions();
  // Watched, a thousand questions would hold up the move to the next one.
  const state = toRaw(store.$state);
  const kept = Object.fromEntries(
    keptFields.map((field) => [field, state[field]]),
  );
  const sessions = {
    ...Object.fromEntries(Object.entries(others).slice(1 - mostSessions)),
    [urlOf(page)]: { ...kept, questions: toRaw(state.rawList).map(stripped) },
  };
  if (useUserStore().isLogin) writeStorage(storageKey, sessions);
  // It is put back only once the same student has signed in again.
  else if (store.student) {
    returnAfterLogin(page, store.student, { [storageKey]: sessions });
  }
}

export function forgetSession(page: PageEntry): void {
  const { [urlOf(page)]: _ended, ...others } = readSessions();
  if (Object.keys(others).length > 0) writeStorage(storageKey, others);
  else removeStorage(storageKey);
}

/** True when the page's session was found. */
export function restoreSession(
  store: TestPaperStore,
  page: PageEntry,
): boolean {
  const session = readSessions()[urlOf(page)];
  if (!session) return false;
  const { questions, ...fields } = session;
  store.$patch((state) => {
    Object.assign(state, fields);
    state.rawList = questions;
    state.data = state.rawList;
    // A hand-in that the reload has cut short must be offered again.
    if (state.mode === "END_MODE") state.mode = "LIANTIM_MODE";
  });
  restoreKept(store);
  return true;
}
