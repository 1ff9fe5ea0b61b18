import type { ReviewQuestionRow } from "@/common/api/question";
import type { TestPaperStore } from "../store/testPaperStore";
import { fillQuestions } from "./session_loading";

/** Lays out wrong or collected questions to look at again. `false` when the request layer has refused them. */
export function fillReviewRows(
  store: TestPaperStore,
  rows: ReviewQuestionRow[] | false,
  is_collect: 0 | 1,
): boolean {
  if (rows === false) return false;
  const [first] = rows ?? [];
  if (!first) throw new Error("请刷新后重试");
  store.practicedata = rows;
  store.testResId = first.practice_id;
  store.practice_type = first.practice_type;
  store.question_ids = rows.map((row) => row.question_id).join(",");
  fillQuestions(
    store,
    rows.map((row) => ({ id: row.question_id, is_collect })),
  );
  return true;
}
