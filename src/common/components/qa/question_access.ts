import type { QaQuestion } from "@/common/api/paid_qa";

/** Whoever has not paid for an answer sees and hears nothing of it, whatever the record holds. */
export function isAnswerOpen({
  view_power,
}: Pick<QaQuestion, "view_power">): boolean {
  return view_power === undefined || Number(view_power) !== 0;
}

/** Who has asked may change a question once, until it is answered or paid back. */
export const mayChange = ({
  status,
  update_count,
  pay_status,
  answerer,
}: Pick<
  QaQuestion,
  "status" | "update_count" | "pay_status" | "answerer"
>): boolean =>
  answerer.id !== 0 &&
  Number(status) === 0 &&
  Number(update_count) === 0 &&
  Number(pay_status) !== 2;
