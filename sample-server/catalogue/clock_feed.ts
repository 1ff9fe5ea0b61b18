/** What the members of a clock-in camp see of each other. */
import type { ClockLogEntry } from "../../src/common/api/clock";
import { classmates } from "../classmates";
import { dayLength, daysFromNow, timeText } from "../dates";
import type { Call } from "../school";
import { likesOf } from "./articles";

/** `articleCommentLike` knows clock-ins by this number. */
const clockIns = 4;

const works: Pick<ClockLogEntry, "content" | "file_url">[] = [
  {
    content: "今天把知识点画成了思维导图，一下子清楚多了。",
    file_url: ["/pictures/homework/map.png", "/pictures/homework/notes.png"],
  },
  {
    content: "录了一段试讲，声音还是有点紧张，请大家多提意见。",
    file_url: ["/media/homework/trial-lesson.mp4"],
  },
  { content: "坚持就是胜利！\n明天继续。", file_url: [] },
  {
    content: "早起背了二十分钟，附上录音。",
    file_url: ["/media/homework/reading.mp3"],
  },
  {
    content: "整理好的笔记分享给大家。",
    file_url: ["/media/homework/notes.pdf"],
  },
];

const hours = [7.2, 12.6, 19.5, 21.8];

/**
 * The latest first. They are counted through all days, so that tomorrow everybody still has said what they said today.
 */
export function classmatesLog(call: Call, campId: number): ClockLogEntry[] {
  return Array.from({ length: 8 * hours.length }, (_, i) => {
    const noon = daysFromNow(-Math.floor(i / hours.length));
    const turn = hours.length - 1 - (i % hours.length);
    const at = noon + (hours[turn]! - 12) * 3_600_000;
    const number = Math.floor(noon / dayLength) * hours.length + turn;
    return { at, number };
  })
    .filter(({ at }) => at <= Date.now())
    .map(({ at, number }) => {
      const id = campId * 1_000_000 + (number % 10_000);
      const correct_number = 2 + (number % 4);
      const way = ([1, 2, 1, 3] as const)[number % 4]!;
      return {
        id,
        user: classmates[number % classmates.length]!.user,
        sub_time: timeText(at),
        ...likesOf(call, clockIns, id, number % 6),
        clockcontent: {
          title: ["", "整理一页错题笔记", "每日五题", "每周小考"][way]!,
          way,
        },
        ...(way === 1 && works[number % works.length]),
        practice:
          way === 1
            ? null
            : {
                show_time: `${2 + (number % 7)}分${10 + (number % 49)}秒`,
                q_number: 5,
                score: correct_number * 20,
                correct_number,
                correct_rate: correct_number * 20,
              },
      };
    });
}
