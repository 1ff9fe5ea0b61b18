import type { ScheduleSession } from "@/common/api/schedule_types";

/** What a session is and when, as "班课丨09:00-10:00". Private lessons may say something in place of their hours. */
export function sessionWords(
  session: Pick<ScheduleSession, "class_type" | "start_time" | "end_time">,
  privateHours?: string,
): string {
  const type = Number(session.class_type);
  const kind = type === 0 ? "班课" : type === 1 ? "私教" : "课包";
  const hours = `${session.start_time}-${session.end_time}`;
  return `${kind}丨${type === 1 ? (privateHours ?? hours) : hours}`;
}
