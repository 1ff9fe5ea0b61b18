/** What the members of a clock-in camp see of each other. */
import type { ClockLogEntry } from "../../src/common/api/clock";
import { classmates } from "../classmates";
import { dayLength, daysFromNow, timeText } from "../dates";
import type { Call, SampleUser } from "../school";
import { likesOf } from "./articles";
import { clockLog, planOf } from "./clock_camps";

/** `articleCommentLike` knows clock-ins by this number. */
const clockIns = 4;

type Work = [content: string, ...file_url: string[]];

/** What classmates hand in on the days of a week that ask for homework. */
const works: Record<number, Work[]> = {
  1: [
    ["每天早上六点半起床，先背二十分钟，再做一套题。"],
    ["计划写好了，贴在书桌前。", "/pictures/homework/plan.png"],
  ],
  3: [
    ["录了一段试讲，请大家多提意见。", "/media/homework/lesson.mp4"],
    ["讲给自己听一遍，果然记得更牢。", "/media/homework/reading.mp3"],
  ],
  4: [
    [
      "错题都在这两页上了。",
      "/pictures/homework/notes-1.png",
      "/pictures/homework/notes-2.png",
    ],
    ["整理好的笔记分享给大家。", "/media/homework/notes.pdf"],
  ],
};

const hours = [7.2, 12.6, 19.5, 21.8];
const daysShown = 8;

/** They are counted through all days, so that tomorrow everybody still has said what they said today. */
function classmateEntry(
  call: Call,
  campId: number,
  daysAgo: number,
  turn: number,
) {
  const noon = daysFromNow(-daysAgo);
  const number = Math.floor(noon / dayLength) * hours.length + turn;
  // No student clocks in on day 0, so these ids are free.
  const id = campId * 1_000_000 + (number % 10_000);
  const day = 1 + (number % 7);
  const [content, ...file_url] = works[day]?.[Math.floor(number / 7) % 2] ?? [];
  const correct = 2 + (number % 4);
  return {
    id,
    at: noon + ((hours[turn] ?? 12) - 12) * 3_600_000,
    user: classmates[number % classmates.length]!.user,
    ...likesOf(call, clockIns, id, (number * 5) % 13),
    clockcontent: planOf(day),
    content,
    file_url,
    practice: content
      ? null
      : {
          show_time: `${2 + (number % 7)}分${10 + (number % 49)}秒`,
          q_number: 5,
          score: correct * 20,
          correct_number: correct,
          correct_rate: `${correct * 20}%`,
        },
  };
}

function classmatesLog(call: Call, campId: number): ClockLogEntry[] {
  return Array.from({ length: daysShown }, (_, daysAgo) =>
    hours.map((_, turn) => classmateEntry(call, campId, daysAgo, turn)),
  )
    .flat()
    .filter(({ at }) => at <= Date.now())
    .map(({ at, ...entry }) => ({ ...entry, sub_time: timeText(at) }));
}

/** The same task is done by many, and each time liked by others. */
export const studentLog = (
  call: Call,
  campId: number,
  user: SampleUser,
): ClockLogEntry[] =>
  clockLog({ ...call, user }, campId).map((entry) => {
    const id = entry.id * 10_000 + user.id;
    return { ...entry, id, ...likesOf(call, clockIns, id, 0) };
  });

/** Everybody's clock-ins, the latest first. */
export function campLog(call: Call, campId: number): ClockLogEntry[] {
  const students = call.school.users.flatMap((user) =>
    studentLog(call, campId, user),
  );
  return [...students, ...classmatesLog(call, campId)].sort((a, b) =>
    b.sub_time.localeCompare(a.sub_time),
  );
}
