import type { ExamRules } from "@/common/api/product";
import type { BarButton } from "@/common/components/product/bar_button";
import { formatHours } from "@/common/utils/format";

type AttemptRules = Partial<
  Pick<
    ExamRules,
    | "exam_num"
    | "left_num"
    | "can_join"
    | "join_msg"
    | "retake_interval"
    | "next_time"
    | "exam_time_type"
    | "exam_start_time"
  >
>;

/** In the first minute of an exam with a fixed start, as long as the student may not join. */
export function beginsNow(rules: AttemptRules): boolean {
  const { exam_time_type, exam_start_time, can_join } = rules;
  // Older phones read only this form as their own time.
  const since =
    Date.now() - Date.parse(`${exam_start_time}`.replaceAll("-", "/"));
  const isFirstMinute = since >= 0 && since < 60_000;
  return (
    Number(exam_time_type) === 1 && Number(can_join) !== 1 && isFirstMinute
  );
}

/** Seconds until the next attempt, as the server last said. */
export const waitOf = ({ retake_interval, next_time }: AttemptRules) =>
  Number(retake_interval) > 0 && Number(next_time) > 0 ? Number(next_time) : 0;

/** For those who own the exam. `left`: seconds still to wait. */
export function startButton(
  rules: AttemptRules,
  left: number,
): BarButton<"start"> {
  // Whether an exam without a limit may be joined, the server decides when it is started.
  const isLimited = Number(rules.exam_num) > 0;
  const chances = Math.max(0, Number(rules.left_num) || 0);
  const isOpen = !isLimited || (chances > 0 && Number(rules.can_join) === 1);
  return {
    text: isLimited ? `开始考试（剩余${chances}次考试机会）` : "开始考试",
    action: isOpen && left <= 0 ? "start" : undefined,
  };
}

/** What stands above the bar, for those who own the exam. */
export function startNotice(rules: AttemptRules, left: number): string {
  if (left > 0)
    return waitOf(rules) ? `还有 ${formatHours(left)} 才可进行下一次考试~` : "";
  return Number(rules.left_num) > 0 ? (rules.join_msg ?? "") : "";
}
