/** Campuses, teachers, courses and sessions as the app is sent them. */
import type {
  ScheduleCourse,
  ScheduleCourseDetail,
  ScheduleDateOption,
  ScheduleSession,
  ScheduleSessionDetail,
  ScheduleShop,
  ScheduleTeacher,
  ScheduleTeacherDetail,
  ScheduleTimetable,
} from "../../src/common/api/schedule_types";
import { classmates, publicUser } from "../classmates";
import { calendarDay, dotted } from "../dates";
import { userState, type Call } from "../school";
import { quoteFor, signRefusal } from "./orders";
import { campusReviews, scoreOf } from "./reviews";
import {
  campuses,
  classRule,
  contentOf,
  findCampus,
  type Campus,
  type Course,
  type Teacher,
} from "./school";
import { bookedSeats, bookingOf, seatsLeft } from "./seats";
import { daysAhead, hasStarted, packagesAt, type Session } from "./sessions";

export function shopRecord({ school }: Call, campus: Campus): ScheduleShop {
  // The area code and the room list stay on the server; what remains goes to the app. Score and
  // count are taken from the same list of reviews, so they agree, and a campus without reviews
  // gets 0 for both.
  const { area: _area, rooms: _rooms, ...facts } = campus;
  const reviews = campusReviews(school, "campus", campus.id);
  return {
    ...facts,
    comment_score: scoreOf(reviews),
    comment_count: reviews.length,
  };
}

export function teacherRecord(
  { school }: Call,
  { campuses: _campuses, subject: _subject, ...facts }: Teacher,
): ScheduleTeacher {
  // Counted on each call, so a review just written is included. The campuses and subject of the
  // teacher are left out of the record.
  const comment_count = campusReviews(school, "teacher", facts.id).length;
  return { ...facts, comment_count };
}

export function courseRecord(course: Course): ScheduleCourse {
  // Fields are picked one by one, so a field added to Course, like its price or subject, isn't
  // sent until it is named here.
  const { id, name, head_imgs, tags, abstract, difficulty_level } = course;
  return { id, name, head_imgs, tags, abstract, difficulty_level };
}

const dateOptions = (days: string[]): ScheduleDateOption[] =>
  days.map((day) => {
    // The value keeps the full day for later requests, while the title drops the year:
    // "2030-05-07" is cut to "05-07" before dotted formats it.
    const { week, is_today } = calendarDay(day);
    return {
      value: day,
      title: dotted(day.slice(5)),
      weekday: week,
      is_today,
    };
  });

/**
 * Null for a session that is no package. The first and last entries serve as start and end, so the
 * dates of a series must be in order.
 */
const timetableOf = ({ series }: Session): ScheduleTimetable | null =>
  series
    ? {
        start_date: dotted(series.dates[0] ?? ""),
        end_date: dotted(series.dates.at(-1) ?? ""),
        class_time_count: series.dates.length,
        abstract: series.note,
      }
    : null;

/** Teachers whom the student follows. */
export const followed = userState(() => new Set<number>());

export function teacherDetail(
  call: Call,
  teacher: Teacher,
): ScheduleTeacherDetail {
  // A guest has no user, so is_collect is 0 without looking up what is followed. The days offered
  // are those of group classes at the first campus in the teacher's list, though the shops name
  // the others too.
  const { school, user } = call;
  return {
    ...teacherRecord(call, teacher),
    head_imgs: [
      `/pictures/campus/${teacher.subject}-lesson.png`,
      `/pictures/campus/${teacher.subject}-room.png`,
    ],
    is_collect: user && followed({ school, user }).has(teacher.id) ? 1 : 0,
    class_type: 0,
    // A teacher's sessions are one series, which goes by the teacher's number.
    class_table_id: teacher.id,
    dates_array: dateOptions(
      daysAhead(
        ({ kind, campus, teacher: { id } }) =>
          kind === 0 && id === teacher.id && campus.id === teacher.campuses[0],
      ),
    ),
    shops: teacher.campuses.map((id) => shopRecord(call, findCampus(id))),
  };
}

export function courseDetail(course: Course): ScheduleCourseDetail {
  // Only a course of kind 2 has a package to look for, and the first campus that offers it
  // supplies the dates and the table id. Other courses, or a package offered nowhere, get table id
  // 0, and their days come from the sessions ahead.
  const offer =
    course.kind === 2
      ? campuses
          .flatMap(packagesAt)
          .find((session) => session.course.id === course.id)
      : undefined;
  return {
    ...courseRecord(course),
    content: contentOf(course),
    class_rule: classRule,
    sale_price: course.price,
    class_type: course.kind,
    class_table_id: offer?.series?.id ?? 0,
    ctable: offer && timetableOf(offer),
    dates_array: dateOptions(
      offer?.series?.dates ??
        daysAhead((session) => session.course.id === course.id),
    ),
  };
}

/** Whether it can be booked, and if not, why. */
function bookingState(
  call: Call,
  session: Session,
): Pick<
  ScheduleSession,
  "can_buy" | "btn_status" | "btn_status_str" | "order_id"
> {
  // The student's own booking is looked at first, so a class that has started or is full still
  // shows as booked or awaiting payment. An empty text means it can be booked.
  const own = bookingOf(call, session.id);
  const refusal = own
    ? own.sale.state === "paid"
      ? "已预约"
      : "待付款"
    : hasStarted(session)
      ? "已开课"
      : seatsLeft(call, session) === 0
        ? "已约满"
        : "";
  // The button is on only when the student's own booking can be signed in to now, so can_buy is 0
  // whenever btn_status is 1. Without a booking order_id is 0.
  return {
    can_buy: refusal ? 0 : 1,
    btn_status: own && !signRefusal(own) ? 1 : 0,
    btn_status_str: refusal,
    order_id: own?.id ?? 0,
  };
}

export function sessionRecord(call: Call, session: Session): ScheduleSession {
  // Used by lists, orders and the detail page, which replaces some of these fields. A private
  // lesson shows the teacher's face and a class its course picture. A class is marked as a trial
  // below 20: 19.9 is, 20 is not.
  const { kind, course, teacher, series } = session;
  return {
    ...bookingState(call, session),
    id: session.id,
    class_type: kind,
    list_name: series?.name ?? course.name,
    title_pre: kind === 1 ? "自选时间" : session.trialPrice < 20 ? "体验" : "",
    face: (kind === 1 ? teacher.avatar : course.head_imgs[0]) ?? "",
    tags: course.tags,
    start_time: session.start,
    end_time: session.end,
    duration: session.duration,
    course: courseRecord(course),
    teacher: teacherRecord(call, teacher),
    assistant: session.assistants.map((each) => teacherRecord(call, each)),
    ctable: timetableOf(session),
    // Lists tell from how many students on the class is held, and how many seats there are.
    schedule_number: session.needed,
    limit_number: session.seats,
    rest_number: seatsLeft(call, session),
    sale_price: session.price,
  };
}

/**
 * Shared by the session's page and the order, so both name a room and its campus alike.
 */
export const roomRecord = (call: Call, { campus, room }: Session) => ({
  name: room,
  shop: shopRecord(call, campus),
});

export function sessionDetail(
  call: Call,
  session: Session,
): ScheduleSessionDetail {
  // The spread of sessionRecord has to come first, because course, schedule_number and
  // limit_number are given again below with other contents. With 12 seats, 6 needed and 5 free, a
  // list sends 6 and 12, and this page sends 7 and 6.
  const { course, series, campus } = session;
  const { school, user } = call;
  // Students who booked here come first among the people shown, followed by as many sample
  // classmates as othersBooked says, or fewer if the list of classmates is shorter.
  const booked = bookedSeats(call, session.id);
  // Read once after the session is known, then subtracted from the seats to tell how many are
  // taken. For an ordinary class the days offered further down are those with the same campus,
  // kind and teacher, compared as objects and not by id.
  const free = seatsLeft(call, session);
  return {
    ...sessionRecord(call, session),
    class_time_date: session.date,
    start_str: series ? (hasStarted(session) ? "已开课" : "即将开课") : "",
    difficulty_level: course.difficulty_level,
    // What it costs this student, who may have tried a class before.
    expr_price: user
      ? quoteFor({ school, user }, session, 1).payAmount
      : session.trialPrice,
    main_teacher_id: session.teacher.id,
    course: { ...courseRecord(course), content: contentOf(course) },
    course_id: course.id,
    room: roomRecord(call, session),
    // Here the same fields count who has booked, and how many are needed.
    schedule_number: session.seats - free,
    limit_number: session.needed,
    order_users: [
      ...booked.map(publicUser),
      ...classmates
        .slice(0, session.othersBooked)
        .map(({ user: classmate }) => classmate),
    ],
    dates_array: dateOptions(
      series?.dates ??
        daysAhead(
          (each) =>
            each.campus === campus &&
            each.kind === session.kind &&
            each.teacher === session.teacher,
        ),
    ),
    class_table_id: series?.id ?? 0,
    shops: series ? [shopRecord(call, campus)] : [],
    setting: { class_rule: classRule },
    is_buy: bookingOf(call, session.id)?.sale.state === "paid" ? 1 : 0,
  };
}
