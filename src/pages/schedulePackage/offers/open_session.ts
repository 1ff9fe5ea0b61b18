import type { Id } from "@/common/api/endpoint";
import type { ScheduleSession } from "@/common/api/schedule_types";
import { openPage } from "@/common/utils/navigation";
import { bookingPages } from "@/common/schedule/booking_pages";

/** Leads to a session on its day. A package is booked for its whole term, and has none. */
export function openSession(
  { id, class_type }: Pick<ScheduleSession, "id" | "class_type">,
  shop_id: Id,
  date: string | undefined,
): void {
  openPage(bookingPages.session, "navigateTo", {
    id,
    shop_id,
    date: Number(class_type) === 2 ? undefined : date,
  });
}
