import type { LessonOrder } from "@/common/api/schedule_types";
import { lengthOfLesson } from "@/common/schedule/lesson_hours";

const escapeText = (text: string) =>
  text.replace(/[\\;,]/g, "\\$&").replace(/\r?\n/g, "\\n");

/** Lines may have 75 bytes; no letter takes more than four. */
const fold = (line: string) => line.match(/.{1,18}/gu)?.join("\r\n ") ?? "";

function eventOf(lesson: LessonOrder, stamp: string): string[] {
  const { id, date, start_time, end_time, classtime, room } = lesson;
  const [hours = "00", minutes = "00"] = start_time.split(":");
  const length = lengthOfLesson(start_time, end_time);
  const place = [room?.shop?.name, room?.name, room?.shop?.address];
  return [
    "BEGIN:VEVENT",
    `UID:lesson-${id}@quorvel`,
    `DTSTAMP:${stamp}`,
    // At the campus's own time, wherever the phone is.
    `DTSTART:${date.replaceAll("-", "")}T${hours.padStart(2, "0")}${minutes}00`,
    `DURATION:PT${length}M`,
    `SUMMARY:${escapeText(classtime.course.name)}`,
    `LOCATION:${escapeText(place.filter(Boolean).join(" "))}`,
    "END:VEVENT",
  ];
}

/** Lessons as a file that the calendar of every phone can take over. */
export function calendarFile(lessons: LessonOrder[], now = new Date()): string {
  const stamp = now.toISOString().replace(/[-:]|\.\d+/g, "");
  const lines = [
    "BEGIN:VCALENDAR",
    "VERSION:2.0",
    "PRODID:-//Quorvel//Timetable//ZH",
    ...lessons.flatMap((lesson) => eventOf(lesson, stamp)),
    "END:VCALENDAR",
  ];
  return lines.map((line) => `${fold(line)}\r\n`).join("");
}
