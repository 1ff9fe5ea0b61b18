/** What the kinds of practice share when they fill the store. */
import {
  questionCreatePractice,
  type CreatedPractice,
  type PracticeResume,
  type PracticeType,
} from "@/common/api/question";
import type { Id } from "@/common/api/endpoint";
import {
  productGetWatermark,
  type WatermarkSetting,
} from "@/common/api/product";
import { merchantId } from "@/common/store/global_store";
import { sameValue } from "@/common/utils/same_value";
import { shallowRef } from "vue";
import { markTaken, restoreUnsent } from "../store/answers";
import type {
  QuestionId,
  SessionQuestion,
  TestPaperStore,
} from "../store/testPaperStore";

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
    if (!row) continue;
    if (verdicts) question.is_correct = row.is_correct;
    if (!answers) continue;
    question.input = row.answer_arr;
    question.has_input = 1;
    markTaken(store, question);
    for (const slot of store.slotsOf(question)) {
      slot.input = row.answer_arr;
      slot.has_input = 1;
    }
  }
  restoreUnsent(store);
}

/** Where an unfinished practice goes on: at the last answered question, or at the one after it. */
export function resumeAt(
  store: TestPaperStore,
  lastQuestion: QuestionId,
  { next = false }: { next?: boolean } = {},
): void {
  if (!(Number(lastQuestion) > 0)) return;
  const index = store.rawList.findIndex(({ id }) =>
    sameValue(id, lastQuestion),
  );
  if (index < 0) return;
  store.current = next ? Math.min(index + 1, store.rawList.length - 1) : index;
}

interface NewPractice {
  product_id?: Id;
  practice_type: PracticeType;
  target_id?: Id;
  question_ids?: Id[] | "";
  mode?: "random" | "sort";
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

/** The watermark of a product; a failed request shows none. */
export function useWatermark() {
  const setting = shallowRef<WatermarkSetting>();
  async function fetchWatermark(product_id: Id): Promise<void> {
    if (!product_id) return;
    const reply = await productGetWatermark({
      product_id,
      m_id: merchantId(),
    }).catch(() => undefined);
    if (reply) setting.value = reply;
  }
  return { setting, fetchWatermark };
}
