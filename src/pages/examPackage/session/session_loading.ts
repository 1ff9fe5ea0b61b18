/** What the kinds of practice share when they fill the store. */
import {
  accessMode,
  questionCreatePractice,
  questionDetailAhead,
  type CreatedPractice,
  type NewPractice,
  type PracticeResume,
} from "@/common/api/question";
import { merchantId } from "@/common/store/global_store";
import { sameValue } from "@/common/utils/same_value";
import { restoreKept, settleKept } from "../store/answers";
import {
  isEmptyInput,
  type QuestionId,
  type SessionQuestion,
} from "../store/records";
import type { TestPaperStore } from "../store/testPaperStore";

/** Ids from an entry parameter, joined by ",". */
export function splitIds(ids: string): string[] {
  return ids.split(",").filter(Boolean);
}

export function fillQuestions(
  store: TestPaperStore,
  questions: SessionQuestion[],
): void {
  store.rawList = questions;
  store.data = store.rawList;
}

export function fillIds(store: TestPaperStore, ids: QuestionId[]): void {
  fillQuestions(
    store,
    ids.map((id) => ({ id })),
  );
}

interface RestoreOptions {
  /** Recite sessions keep the verdicts, but show no earlier answers. */
  answers?: boolean;
  verdicts?: boolean;
}

/** Puts the answers of an unfinished practice back into the questions. */
export function restoreAnswers(
  store: TestPaperStore,
  detail: PracticeResume["detail"],
  { answers = true, verdicts = false }: RestoreOptions = {},
): void {
  store.isContinued = true;
  const rows = new Map(detail.map((row) => [String(row.question_id), row]));
  for (const question of store.rawList) {
    const row = rows.get(String(question.id));
    // An empty answer is none: it neither counts nor locks its question.
    if (!row || isEmptyInput(row.answer_arr)) continue;
    question.recorded = row.answer_arr;
    if (verdicts) question.is_correct = row.is_correct;
    if (!answers) continue;
    question.input = row.answer_arr;
    question.has_input = 1;
    for (const slot of store.slotsOf(question)) {
      slot.input = row.answer_arr;
      slot.has_input = 1;
    }
  }
  settleKept(store);
  restoreKept(store);
}

/** Where an unfinished practice goes on: at the last answered question, or at the one after it. */
export async function resumeAt(
  store: TestPaperStore,
  lastQuestion: QuestionId,
  { next = false }: { next?: boolean } = {},
): Promise<void> {
  if (!(Number(lastQuestion) > 0)) return;
  const index = store.rawList.findIndex(({ id }) =>
    sameValue(id, lastQuestion),
  );
  if (index < 0) await resumeAtPart(store, lastQuestion);
  else {
    store.current = next
      ? Math.min(index + 1, store.rawList.length - 1)
      : index;
  }
}

/** Some schools name the part that was answered last: its material question may have more to answer. */
async function resumeAtPart(
  store: TestPaperStore,
  question_id: QuestionId,
): Promise<void> {
  const part = await questionDetailAhead({
    question_id,
    m_id: merchantId(),
    practice_id: 0,
    mode: accessMode(store.practice_type),
  }).catch(() => undefined);
  const material = Number(part && part.material_id);
  if (!(material > 0)) return;
  const index = store.rawList.findIndex(
    ({ id, material_id }) =>
      sameValue(id, material) || sameValue(material_id, material),
  );
  if (index >= 0) store.current = index;
}

function start(store: TestPaperStore, practice: CreatedPractice): void {
  store.testResId = practice.practice_id;
  store.aiopen = practice.is_ai_btn;
}

/** Opens a practice record; false when the request layer has refused it. */
export async function createPractice(
  store: TestPaperStore,
  practice: NewPractice,
): Promise<boolean> {
  const reply = await questionCreatePractice({
    ...practice,
    version: 2,
    m_id: merchantId(),
  });
  if (!reply) return false;
  start(store, reply);
  return true;
}

/** The same for the kinds that are told nothing but the record's id. */
export async function createBarePractice(
  store: TestPaperStore,
  practice: NewPractice,
): Promise<boolean> {
  const reply = await questionCreatePractice({
    ...practice,
    m_id: merchantId(),
  });
  if (!reply) return false;
  store.testResId = reply;
  return true;
}
