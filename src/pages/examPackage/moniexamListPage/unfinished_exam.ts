import type {
  PaperSection,
  PracticeResume,
  QuestionPaper,
} from "@/common/api/question";
import { listOf } from "@/common/api/tidy";
import { sameValue } from "@/common/utils/same_value";

/** A mock exam that can be continued. */
export interface UnfinishedExam {
  id: number;
  practice_id: number;
  exam_name: string;
  /** The question last answered, from 1. */
  exam_num: number;
  exam_count: number;
  /** The paper's minutes. */
  exam_time: number;
  secondsLeft: number;
}

/** The unfinished exam among the papers, if there is time left for it. */
export function findUnfinished(
  papers: QuestionPaper[],
  last: PracticeResume<PaperSection[]> | null,
): UnfinishedExam | undefined {
  const paper = papers.find(({ id }) => sameValue(id, last?.target_id));
  if (!last || !paper || !(last.practice_id > 0)) return undefined;
  const secondsLeft = Math.trunc(60 * paper.test_time - last.answer_time);
  if (secondsLeft <= 0) return undefined;
  const position = last.question_ids
    .flatMap(({ children }) => listOf(children))
    .findIndex(({ question_id }) => question_id === last.last_question_id);
  return {
    id: paper.id,
    practice_id: last.practice_id,
    exam_name: last.name,
    exam_num: Math.max(position, 0) + 1,
    exam_count: paper.total_count,
    exam_time: paper.test_time,
    secondsLeft,
  };
}
