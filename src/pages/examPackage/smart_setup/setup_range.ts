/** What a smart practice may draw its questions from: banks, or the chapters of one. */
import type { BankAccess } from "@/common/api/question";

export interface RangeRow {
  id: number;
  name: string;
  /** Of a bank. Chapters are open to whoever sees them. */
  power?: BankAccess;
  /** How many questions it has against forgetting. */
  q_count?: number;
  is_select: boolean;
}

/** Ticks what was ticked at the last start, or everything when nothing is known of one. */
export function restoreTicks(
  rows: readonly Omit<RangeRow, "is_select">[],
  saved: string | null | undefined,
): RangeRow[] {
  const ids = saved ? String(saved).split(",") : undefined;
  return rows.map((row) => ({
    ...row,
    is_select: ids?.includes(String(row.id)) ?? true,
  }));
}

type Drawn =
  | { outcome: "shortage" | "unticked" | "stopped" }
  | { outcome: "ready"; rangeIds: string; questionIds: number[] };

/** Asks the server for questions out of the ticked rows; `draw` gives `false` when it has been dealt with. */
export async function drawQuestions(
  rows: readonly RangeRow[],
  needed: number,
  draw: (rangeIds: string) => Promise<number[] | false>,
): Promise<Drawn> {
  if (rows.length === 0) return { outcome: "shortage" };
  const rangeIds = rows
    // A tick from the days when a bank was open counts for nothing.
    .filter(({ is_select, power = 1 }) => is_select && power === 1)
    .map(({ id }) => id)
    .join(",");
  if (!rangeIds) return { outcome: "unticked" };
  const drawn = await draw(rangeIds);
  if (drawn === false) return { outcome: "stopped" };
  // A reply without any questions may be no list at all.
  const questionIds = Array.isArray(drawn) ? drawn : [];
  return questionIds.length < needed
    ? { outcome: "shortage" }
    : { outcome: "ready", rangeIds, questionIds };
}
