import type { BookingConfirmation } from "@/common/api/schedule_types";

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
