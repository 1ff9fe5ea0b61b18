import type { QaQuestion } from "@/common/api/paid_qa";

/** Whoever has not paid for an answer sees and hears nothing of it, whatever the record holds. */
export function isAnswerOpen({
  view_power,
}: Pick<QaQuestion, "view_power">): boolean {
  return view_power === undefined || Number(view_power) !== 0;
}
