import { formatNum } from "@/common/utils/format";

const day = 24 * 60;

/** Of a time of day, written as 09:30. */
export function minutesOf(time: string): number {
  const [hours = 0, minutes = 0] = time.split(":").map(Number);
  return hours * 60 + minutes;
}

export const timeOfDay = (minutes: number): string =>
  `${formatNum(Math.floor(minutes / 60) % 24)}:${formatNum(minutes % 60)}`;

/** When a lesson that starts at 23:30 is over, by the clock. */
export const endOfLesson = (start: string, minutes: number): string =>
  timeOfDay(minutesOf(start) + Number(minutes));

/** Minutes between the two, the end perhaps after midnight. */
export const lengthOfLesson = (start: string, end: string): number =>
  (minutesOf(end) - minutesOf(start) + day) % day;
