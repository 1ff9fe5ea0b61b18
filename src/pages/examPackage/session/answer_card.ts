/** The colours of an answer card, the same in the answer sheet and in the reports. */
import type { AnswerRow, AnswerSection } from "@/common/api/question";
import { listOf } from "@/common/api/tidy";

/**
 * "right" and "wrong" as graded; "done" answered, but not graded; "none" not answered; "theme" answered, in
 * sessions that show no grading.
 */
export type CardTone = "right" | "wrong" | "done" | "none" | "theme";

export interface AnswerCell {
  /** The question's position in the session, from 0. Its number is one more. */
  index: number;
  tone: CardTone;
}

/** The cells under one heading; flat practices have one group without a name. */
export interface AnswerGroup {
  name?: string;
  cells: AnswerCell[];
}

/** Graded by people, if at all: short answer, writing, essay. */
const openTypes = [4, 6, 7];

export function cardTone({
  qmain,
  answer_arr,
  is_correct,
}: AnswerRow): Exclude<CardTone, "theme"> {
  if (Number(qmain?.material_id) > 0) return "done";
  if (!answer_arr?.length) return "none";
  if (openTypes.includes(Number(qmain?.type))) return "done";
  return is_correct === 1 ? "right" : "wrong";
}

/** The card of a finished practice, whether its rows come in sections or not. */
export function resultGroups(
  detail: readonly (AnswerRow | AnswerSection)[],
): AnswerGroup[] {
  const flat: AnswerCell[] = [];
  const sections: AnswerGroup[] = [];
  for (const [index, entry] of detail.entries()) {
    if ("children" in entry) {
      sections.push({
        name: entry.name,
        cells: listOf(entry.children).map(({ detail: row }) => ({
          index: row.index,
          tone: cardTone(row),
        })),
      });
    } else {
      flat.push({ index, tone: cardTone(entry) });
    }
  }
  return flat.length > 0 ? [{ cells: flat }, ...sections] : sections;
}
