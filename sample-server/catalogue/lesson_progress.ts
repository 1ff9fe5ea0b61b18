/** How far students are in whatever players play: lessons of courses and training camps, files of resource packs. */
import type { CourseLesson } from "../../src/common/api/product";
import type { Owner } from "../payments";
import { sampleLogin, userState } from "../school";

/** How long a lesson is, as a film or as a recording: long enough to go on with it another day. */
export const lessonSeconds = 300;

interface Place {
  /** Where the student stopped, in seconds. */
  second: number;
  /** The share that has been seen, in percent: going back takes nothing away. */
  seen: number;
}

/** By the numbers of the lessons and files, which are all different; the one studied last at the end. */
const places = userState(
  ({ mobile }) =>
    new Map<number, Place>(
      mobile === sampleLogin.mobile
        ? [
            [90101, { second: 300, seen: 100 }],
            [90102, { second: 132, seen: 44 }],
            [3030001, { second: 300, seen: 100 }],
            [3030002, { second: 135, seen: 45 }],
            [3030101, { second: 125, seen: 41 }],
          ]
        : [],
    ),
);

export const placeIn = (owner: Owner, lessonId: number): Place =>
  places(owner).get(lessonId) ?? { second: 0, seen: 0 };

/** Notes where the student is; true when that finishes the lesson for the first time. */
export function moveTo(
  owner: Owner,
  lessonId: number,
  second: number,
  length: number,
): boolean {
  const { seen } = placeIn(owner, lessonId);
  // Reports come every few seconds: the last one may fall short of the end.
  const share = second > length - 5 ? 100 : Math.floor((second / length) * 100);
  places(owner).delete(lessonId);
  places(owner).set(lessonId, { second, seen: Math.max(seen, share) });
  return seen < 100 && share === 100;
}

export function lastStudied(
  owner: Owner,
  lessons: CourseLesson[],
): CourseLesson | undefined {
  const ids = new Map(lessons.map((lesson) => [lesson.id, lesson]));
  const last = [...places(owner).keys()].findLast((id) => ids.has(id));
  return last === undefined ? undefined : ids.get(last);
}
