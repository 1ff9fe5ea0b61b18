/*
 * Answers requests about the courses of the campuses and their sessions. A listing starts from the
 * campuses that pass isAt, gathers the sessions of each, narrows them by the numbers in the body,
 * turns them into records and cuts the page last. The class type decides which sessions are
 * gathered, so the list and the calendar check it before anything else. Following a teacher is the
 * one request here that changes stored state.
 */
import type { ScheduleClassType } from "../../src/common/api/schedule_types";
import {
  courseDetail,
  courseRecord,
  followed,
  sessionDetail,
  sessionRecord,
} from "../booking/records";
import {
  campuses,
  courses,
  findCourse,
  findTeacher,
  isAt,
  matches,
} from "../booking/school";
import { packagesAt, sessionOf, sessionsOn } from "../booking/sessions";
import { calendarDay, calendarDays, dayText } from "../dates";
import { defineHandlers } from "../handlers";
import {
  numberOf,
  pageOf,
  Refusal,
  requiredNumber,
  signedIn,
  textOf,
  type Call,
} from "../school";

/**
 * The comparisons narrow the number to the three types, so no cast is needed.
 */
function classTypeOf(body: { class_type?: unknown }): ScheduleClassType {
  const type = numberOf(body, "class_type");
  if (type !== 0 && type !== 1 && type !== 2) throw new Refusal("类型不正确");
  return type;
}

/**
 * An empty date becomes today. Code that must tell "no date" from "today" has to read the text
 * itself, as sessionList does.
 */
const dateOf = (body: { date?: unknown }) =>
  textOf(body, "date") || dayText(Date.now());

function sessionList(
  call: Call<{
    class_type?: unknown;
    shop_id?: unknown;
    date?: unknown;
    teacher_id?: unknown;
    course_id?: unknown;
    class_table_id?: unknown;
    key_word?: unknown;
    page?: unknown;
    limit?: unknown;
  }>,
) {
  const { body } = call;
  const type = classTypeOf(body);
  const teacher = numberOf(body, "teacher_id");
  const course = numberOf(body, "course_id");
  const series = numberOf(body, "class_table_id");
  // Type 2 without a date lists packages whole; with a date it goes through sessionsOn like the
  // other types. A filter that reads as 0 is off. A session without a series is compared by its
  // teacher's id when class_table_id is given. The name is matched last because list_name exists
  // only on the finished record.
  const sessions = campuses
    .filter(({ id }) => isAt([id], body))
    .flatMap((campus) =>
      type === 2 && !textOf(body, "date")
        ? packagesAt(campus)
        : sessionsOn(campus, type, dateOf(body)),
    )
    .filter(
      (each) =>
        (!teacher || each.teacher.id === teacher) &&
        (!course || each.course.id === course) &&
        (!series || (each.series ?? each.teacher).id === series),
    )
    .map((session) => sessionRecord(call, session))
    .filter(({ list_name }) => matches(list_name, body));
  return pageOf(sessions, body);
}

export const handlers = defineHandlers({
  "/ScheduleCourse/courseList": ({ body }) =>
    pageOf(
      courses.filter((course) => isAt(course.campuses, body)).map(courseRecord),
      body,
    ),
  "/ScheduleCourse/courseDetail": ({ body }) =>
    courseDetail(findCourse(requiredNumber(body, "course_id"))),
  "/ScheduleCourse/getMonthCalendar": ({ body }) => {
    const type = classTypeOf(body);
    const days = calendarDays(dateOf(body), numberOf(body, "day_number"));
    const open = campuses.filter(({ id }) => isAt([id], body));
    // A day is marked as soon as one open campus has a session of the type; a length of 0 counts
    // as false.
    return days.map((day) => ({
      ...calendarDay(day),
      is_course: open.some((campus) => sessionsOn(campus, type, day).length)
        ? 1
        : 0,
    }));
  },
  "/ScheduleCourse/list": sessionList,
  "/ScheduleCourse/detail": (call) =>
    sessionDetail(call, sessionOf(requiredNumber(call.body, "id"))),
  "/ScheduleCourse/collect": signedIn((call) => {
    const { id } = findTeacher(requiredNumber(call.body, "target_id"));
    // The collection is changed in place. Its delete tells whether the id was there, so each call
    // toggles: 7 is added by the first call and removed by the second.
    const list = followed(call);
    if (!list.delete(id)) list.add(id);
  }),
  "/ScheduleCourse/createPoster": signedIn(
    ({ body }) => `/pictures/campus/poster-${requiredNumber(body, "id")}.png`,
  ),
});
