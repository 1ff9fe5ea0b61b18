/** What students say of courses, teachers and campuses. */
import type { ScheduleComment } from "../../src/common/api/schedule_types";
import { classmates } from "../classmates";
import { daysFromNow, timeText } from "../dates";
import { schoolState, type School } from "../school";

/**
 * These words are also the first part of the key under which a review is stored, and the names of
 * the lists in remarks.
 */
export type ReviewTarget = "course" | "teacher" | "campus";
/** As lists of reviews count them. */
export const reviewTargets: ReviewTarget[] = ["course", "teacher", "campus"];

/**
 * Sample texts with their scores. campusReviews goes round each list, so its length can change
 * freely, but a changed order gives existing targets other reviews.
 */
const remarks: Record<ReviewTarget, [score: number, text: string][]> = {
  course: [
    [5, "内容很扎实，一节课下来记了满满四页笔记。"],
    [5, "练得多讲得少，正是我想要的。"],
    [4, "节奏稍快，课后看讲义能补上。"],
    [5, "真题都是最近的，考场上真的遇到了原题！"],
    [5, "第二次来上了，每次都有新收获。"],
    [4, "如果能多留十分钟答疑就更好了。"],
  ],
  teacher: [
    [5, "老师一眼就看出我的问题，改完马上不一样了。"],
    [5, "很有耐心，问了三遍也没有不耐烦。"],
    [5, "讲得生动，九十分钟一点都不困。"],
    [4, "专业没得说，就是语速有点快。"],
    [5, "课后还给我发了一份修改建议，太负责了。"],
    [5, "跟着老师练了两周，面试顺利通过！"],
  ],
  campus: [
    [5, "离地铁很近，教室干净明亮。"],
    [5, "前台小姐姐很热情，还帮忙打印资料。"],
    [4, "周末人比较多，建议早点来。"],
    [5, "自习区可以一直坐到关门，很方便。"],
    [4, "空调有点冷，记得带外套。"],
    [5, "隔音不错，试讲的时候不会互相影响。"],
  ],
};

/**
 * Reviews written by students, kept apart for each school. The sample ones are not stored but made
 * again on each call.
 */
const written = schoolState(() => new Map<string, ScheduleComment[]>());

export function addCampusReview(
  school: School,
  target: ReviewTarget,
  id: number,
  review: ScheduleComment,
): void {
  const key = `${target}-${id}`;
  // Putting the new review in front keeps the newest first without sorting. The key must be built
  // just as campusReviews builds it, or the review is never found.
  written(school).set(key, [review, ...(written(school).get(key) ?? [])]);
}

/** Some have more than a page, some few, some none yet. */
function countOf(target: ReviewTarget, id: number): number {
  // The place in the list is the campus id, and place 0 belongs to no campus. Campus 1 has 28 and
  // campus 3 none; an id past the end has none either.
  if (target === "campus") return [0, 28, 10, 0, 7][id] ?? 0;
  // For example, 2 gives 14 % 13 = 1 and 3 gives 21 % 13 = 8, while 4 and 9 have none.
  return id === 1 ? 23 : id % 5 === 4 ? 0 : (id * 7) % 13;
}

/** The newest first. */
export function campusReviews(
  school: School,
  target: ReviewTarget,
  id: number,
): ScheduleComment[] {
  const texts = remarks[target];
  // Nothing here is random, so counts and pages agree from call to call. The first sample review
  // is one day old, the next four, then seven.
  const others = Array.from({ length: countOf(target, id) }, (_, i) => {
    // The id shifts the starting text, so that neighbours don't open with the same one: id 2
    // starts at the third.
    const [score, content] = texts[(id + i) % texts.length] ?? [5, ""];
    return {
      user: classmates[(id * 5 + i * 3) % classmates.length]!.user,
      score,
      content,
      create_time: timeText(daysFromNow(-i * 3 - 1)),
      imgs: Array.from(
        { length: i % 4 === 1 ? 2 : i % 4 === 3 ? 1 : 0 },
        (__, picture) =>
          `/pictures/campus/review-${(id + i) % 5}-${picture}.png`,
      ),
    };
  });
  // Written reviews go before the samples, the newest of which is dated yesterday.
  return [...(written(school).get(`${target}-${id}`) ?? []), ...others];
}

export function scoreOf(reviews: ScheduleComment[]): number {
  const sum = reviews.reduce((total, { score }) => total + score, 0);
  // Whole stars only: 5, 4 and 4 average 4.33 and give 4. An empty list gives 0 and not the NaN of
  // a division by zero.
  return reviews.length ? Math.round(sum / reviews.length) : 0;
}
