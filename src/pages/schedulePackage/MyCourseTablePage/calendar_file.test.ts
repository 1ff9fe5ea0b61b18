/*
 * Builds a calendar from one awkward lesson and compares its unfolded lines with what went in.
 */
import { expect, test } from "vitest";
import type { LessonOrder } from "@/common/api/schedule_types";
import { calendarFile } from "./calendar_file";

const name = "结构化问答突破；第一讲, 上\n从审题到作答的全部步骤与常见错误";
const lesson = {
  id: 7,
  date: "2026-12-31",
  start_time: "23:30",
  end_time: "00:30",
  classtime: { course: { name } },
  room: { name: "301", shop: { name: "西湖校区", address: "文三路1号" } },
} as LessonOrder;

test("a calendar reads lessons back as they are, also past midnight", () => {
  const file = calendarFile([lesson], new Date("2026-12-26T03:04:05.678Z"));
  const lines = file.split("\r\n");
  // iCalendar limits a line to 75 bytes, not characters, and a Chinese character here takes three
  // in UTF-8.
  const longest = lines.map((line) => new TextEncoder().encode(line).length);
  expect(Math.max(...longest)).toBeLessThanOrEqual(75);

  const whole = file.replaceAll("\r\n ", "").split("\r\n");
  expect(whole).toContain("DTSTAMP:20261226T030405Z");
  expect(whole).toContain("DTSTART:20261231T233000");
  // 23:30 to 00:30 must count as one hour into the next day, not as minus 23.
  expect(whole).toContain("DURATION:PT60M");
  expect(whole).toContain("LOCATION:西湖校区 301 文三路1号");
  // The ASCII comma needs escaping; the full-width semicolon stays as it is.
  const summary = name.replace(",", "\\,").replace("\n", "\\n");
  expect(whole).toContain(`SUMMARY:${summary}`);
});
