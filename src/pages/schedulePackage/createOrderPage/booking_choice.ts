import type { BookingConfirmation } from "@/common/api/schedule_types";
import { formatNum } from "@/common/utils/format";

/** The most seats that one booking may take. */
export function mostSeats({
  class_type,
  single_seat,
  rest_number,
}: Pick<
  BookingConfirmation,
  "class_type" | "single_seat" | "rest_number"
>): number {
  if (Number(class_type) === 1) return 1;
  return Math.max(0, Number(single_seat) || Number(rest_number) || 0);
}

/** When a lesson that starts at 23:30 is over, by the clock. */
export function endOfLesson(start: string, minutes: number): string {
  const [hour = 0, minute = 0] = start.split(":").map(Number);
  const end = hour * 60 + minute + Number(minutes);
  return `${formatNum(Math.floor(end / 60) % 24)}:${formatNum(end % 60)}`;
}
