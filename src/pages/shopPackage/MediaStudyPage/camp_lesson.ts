import type { CampLesson } from "@/common/api/train_camp";

/** What its player needs. A lesson that was finished starts over, any other goes on where the student stopped. */
export function campLesson({ id, material, study }: CampLesson) {
  if (!material) return false;
  const second = Number(study?.last_time ?? NaN);
  // Its own number, for the reports.
  const lesson = { ...material, id };
  if (Number.isNaN(second)) return lesson;
  return second >= Number(material.time)
    ? { ...lesson, last_time: 0, total_process: 0 }
    : { ...lesson, last_time: second, total_process: study?.total_process };
}
