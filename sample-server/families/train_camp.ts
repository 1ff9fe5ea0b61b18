/** Training camps as their students see them. */
import type { CourseDay } from "../../src/common/api/calendar_types";
import type {
  CampCourse as Lesson,
  CampDayCourse,
} from "../../src/common/api/train_camp";
import {
  admissionOf,
  openCourse,
  campPeriod,
  coursesOf,
  doneOf,
  finish,
  graduationOf,
  isLessonDone,
  stageOf,
  type CampCourse,
  type CampPeriod,
} from "../catalogue/camp_days";
import { campAnswer, campHomework } from "../catalogue/homework";
import { productOf, specOf } from "../catalogue/products";
import { calendarDay, calendarDays, dayAfter, dayText } from "../dates";
import { formatClock } from "../../src/common/utils/format";
import { lessonSeconds, moveTo, placeIn } from "../catalogue/lesson_progress";
import { defineHandlers } from "../handlers";
import {
  numberOf,
  pageOf,
  Refusal,
  requiredNumber,
  requiredText,
  signedIn,
  textOf,
  type UserCall,
} from "../school";

/* ---------- lessons ---------- */

/** Live lessons have nothing for the app's own players. */
const materialOf = ({ kind }: CampCourse) =>
  kind === "video" || kind === "audio"
    ? {
        file_type: kind,
        time: lessonSeconds,
        time_str: formatClock(lessonSeconds),
      }
    : null;

/**
 * The keys are the kinds of a camp lesson, so a new kind needs a name here.
 */
const kindNames = {
  video: "视频",
  audio: "音频",
  live: "直播",
  live_video: "直播回放",
};

/** The room is open the whole day, so that there is always one to enter. */
function liveStateOf({ date, id }: CampCourse): Partial<CampDayCourse> {
  // Days are compared as texts, which works because they are written from year to day with fixed
  // widths.
  const today = dayText(Date.now());
  // 1 for today, 0 for a day to come, -1 for a day gone by. The fields below are derived from this
  // number.
  const is_join = date === today ? 1 : date > today ? 0 : -1;
  // A past lesson has live_status 2; otherwise the status equals is_join. Adding 1 to is_join
  // picks the text: -1 takes the first, 0 the second, 1 the third. Lesson 5 gets room 360005, code
  // S5 and, being odd, type 2.
  return {
    is_join,
    live_status: is_join < 0 ? 2 : is_join,
    live_status_str: ["可回放", "未开始", "直播中"][is_join + 1],
    start_time: `${date} 00:00`,
    end_time: `${date} 23:59`,
    live_room_id: 360_000 + id,
    student_code: `S${id}`,
    type: id % 2 ? 2 : 1,
  };
}

/* ---------- courses ---------- */

const watermark = { open_watermark: 1, watermark_text: "启明训练营" };

/**
 * The part that the day view and the full list share. Both spread it and add their own fields
 * about unlocking and progress.
 */
function lessonOf(call: UserCall, course: CampCourse): Lesson {
  const { id, title, kind, date, hasQuiz } = course;
  return {
    id,
    title,
    type_name: kindNames[kind],
    course_type: kind,
    date,
    material: materialOf(course),
    homework: campHomework(call, course),
    language_points: hasQuiz ? title : "",
  };
}

/**
 * Drops the year and its dash: "2030-03-09" gives "03-09 解锁".
 */
const unlockMessage = ({ date }: CampCourse) => `${date.slice(5)} 解锁`;

/* ---------- days ---------- */

function courseDay(day: string, period: CampPeriod): CourseDay {
  // If a camp opened and closed on the same day, the second entry would replace the first and the
  // day would read "结营".
  const marks = { [period.opens]: "开营", [period.closes]: "结营" };
  return {
    ...calendarDay(day),
    is_course: coursesOf(period).some((course) => course.date === day) ? 1 : 0,
    extra: marks[day] ?? "",
  };
}

/**
 * The gate for what only buyers may see: it returns the period or throws, so callers need no check
 * of their own. The outline in "course" passes it by and asks campPeriod directly.
 */
function heldPeriod(call: UserCall, specId: number): CampPeriod {
  const period = campPeriod(call, specId);
  if (!period.isHeld) throw new Refusal("请先购买该训练营");
  return period;
}

/* ---------- answers ---------- */

export const handlers = defineHandlers({
  "/TrainCamp/course": signedIn((call) => {
    const product = productOf(call.body, "product_id");
    // attr_id may be left out here, and specOf then settles which variant is meant. The other
    // requests insist on it.
    const { id } = specOf(product, numberOf(call.body, "attr_id"));
    const rows = coursesOf(campPeriod(call, id)).map((course) => ({
      id: course.id,
      title: course.title,
      type_name: kindNames[course.kind],
      material: materialOf(course),
      is_watch: course.isTrial ? 1 : 0,
    }));
    return pageOf(rows, call.body);
  }),

  "/TrainCamp/detail": signedIn((call) => {
    // Only demanded, not used: the period is found by attr_id alone, and the product shown comes
    // from that period.
    requiredNumber(call.body, "product_id");
    const period = heldPeriod(call, requiredNumber(call.body, "attr_id"));
    const { product, spec, opens, closes } = period;
    return {
      name: spec.name,
      stage_str: stageOf(period),
      open_start_str: opens,
      open_end_str: closes,
      product: { name: product.card.name },
    };
  }),

  "/TrainCamp/getMonthCalendar": signedIn((call) => {
    const { body } = call;
    const period = heldPeriod(call, requiredNumber(body, "attr_id"));
    const day = textOf(body, "day") || dayText(Date.now());
    const count = numberOf(body, "day_number");
    // A strip begins two days earlier.
    const from = dayAfter(day, count ? -2 : 0);
    return calendarDays(from, count).map((each) => courseDay(each, period));
  }),

  "/TrainCamp/getDayCourse": signedIn((call) => {
    const period = heldPeriod(call, requiredNumber(call.body, "attr_id"));
    const day = requiredText(call.body, "day");
    // A day shows one lesson, the first found with that date. On a day without a lesson this is
    // undefined.
    const course = coursesOf(period).find(({ date }) => date === day);
    // 0 stands in for the lesson on a free day, so that the three parts below can be worked out in
    // the same way.
    const done = doneOf(call, course?.id ?? 0);
    // Each part is 0 or 1, so done_count below runs from 0 to 3. The lesson itself is judged by
    // isLessonDone, the other two by the stored marks.
    const parts = {
      studynum: course && isLessonDone(call, course) ? 1 : 0,
      homeword: done.homework ? 1 : 0,
      languagenum: done.quiz ? 1 : 0,
    };
    // A free day counts as unlocked, with no message and no course. The conditional spreads add
    // nothing when their condition is false, so live fields appear only on live lessons, and a
    // replay gets only its status text.
    return {
      is_unlock: !course || course.isOpen ? 1 : 0,
      unlock_msg: course && !course.isOpen ? unlockMessage(course) : "",
      done_count: parts.studynum + parts.homeword + parts.languagenum,
      tip: course?.homework === 1 ? "作业提交后由老师批改" : "",
      course: course && {
        ...lessonOf(call, course),
        ...(course.kind === "live" && liveStateOf(course)),
        ...(course.kind === "live_video" && { live_status_str: "可回放" }),
      },
      study_done_info: parts,
      product: watermark,
    };
  }),

  "/TrainCamp/all": signedIn((call) => {
    const period = heldPeriod(call, requiredNumber(call.body, "attr_id"));
    // The page is cut before the records are built, so homework and answers are looked up only for
    // the lessons on it.
    return pageOf(coursesOf(period), call.body).map((course) => {
      const isDone = isLessonDone(call, course);
      // Empty until the student has handed something in. Then status 1 means that it waits for
      // marking, and any other status that it has been marked.
      const my = campAnswer(call, course);
      return {
        ...lessonOf(call, course),
        is_unlock: course.isOpen ? 1 : 0,
        unlock_msg: course.isOpen ? "" : unlockMessage(course),
        product_id: period.product.id,
        product_attr_id: period.spec.id,
        course_status_done: isDone ? 1 : 0,
        course_status_str: isDone ? "已学完" : "待学习",
        points_status_done: doneOf(call, course.id).quiz ? 1 : 0,
        my,
        status_str: !my ? "待完成" : my.status === 1 ? "待批改" : "已批改",
        waterinfo: watermark,
      };
    });
  }),

  "/TrainCamp/getSource": signedIn((call) => {
    // Everything below relies on this call to settle which lesson may be used; log goes through it
    // too.
    const course = openCourse(call, requiredNumber(call.body, "id"));
    const { id } = course;
    const material = materialOf(course);
    const { second, seen } = placeIn(call, id);
    // Its player tells nobody how far the student is.
    if (!material) finish(call, id, "lesson");
    // Exactly one way of playing is meant. Video and audio bring material and no video entry. A
    // live lesson on its own day brings neither, as it is entered through its room; on other days
    // it gets a video entry, as replays do. A place at second 0 is sent as null, so playing starts
    // from the beginning.
    return {
      id,
      material: material && {
        ...material,
        id: id * 10,
        url: `/media/camp.${material.file_type === "video" ? "mp4" : "mp3"}`,
      },
      study: second ? { last_time: second, total_process: seen } : null,
      video:
        material ||
        (course.kind === "live" && liveStateOf(course).is_join === 1)
          ? null
          : { video_id: id, player_token: "sample" },
    };
  }),

  "/TrainCamp/log": signedIn((call) => {
    const { id } = openCourse(call, requiredNumber(call.body, "source_id"));
    const second = numberOf(call.body, "time");
    // moveTo stores the place and tells whether the lesson now counts as finished. This is how
    // video and audio get done; lessons without material are finished in getSource.
    if (moveTo(call, id, second, lessonSeconds)) finish(call, id, "lesson");
  }),

  "/TrainCamp/myCert": signedIn((call) => {
    const period = heldPeriod(call, requiredNumber(call.body, "attr_id"));
    // Every holder has the admission picture, while the graduation one is an empty text until
    // graduationOf returns something.
    return {
      enrol_cert: admissionOf(period),
      graduate_cert: graduationOf(call, period)?.picture ?? "",
    };
  }),
});
