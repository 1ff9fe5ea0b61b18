import type { ClockLogEntry } from "@/common/api/clock";
import type { ExamLogEntry } from "@/common/api/exam";

export interface Figure {
  value: string | number;
  label: string;
  /** In the merchant's colour. */
  marked?: boolean;
}

/** What came of a clock-in by practice. Without `scored`, right answers are counted in place of a score. */
export function practiceFigures(
  { clockcontent, practice }: ClockLogEntry,
  scored: boolean,
): Figure[] {
  if (!practice || Number(clockcontent.way) === 1) return [];
  const { show_time, q_number, score, correct_number, correct_rate } = practice;
  // The server may send an empty list for none.
  if (show_time === undefined) return [];
  return [
    { value: show_time, label: "耗时" },
    { value: q_number, label: "题数" },
    scored
      ? {
          value: Number(score) > -1 ? score : "批阅中",
          label: "得分",
          marked: true,
        }
      : { value: correct_number, label: "答对数", marked: true },
    { value: correct_rate, label: "正确率", marked: true },
  ];
}

/** In figures, or what is said of an exam that nobody has marked yet. */
export const scoreOf = ({ score, extra }: ExamLogEntry): string | number =>
  Number(score) > -1 ? score : extra;
