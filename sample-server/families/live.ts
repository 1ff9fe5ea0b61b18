/*
 * Serves the live lessons: lists by day, course or chapter, a month calendar, reminders, and what
 * the vendor's player asks for. Sessions come from the catalogue with their day as an offset from
 * today, and listed turns them into what the app shows, adding the viewer's own reminders when
 * somebody is signed in. Class lists and access depend on owning the course the session belongs
 * to. Reminders are the only state kept here.
 */
import { randomUUID } from "node:crypto";
import type {
  ClassLiveSession,
  LiveAccess,
  LiveSession,
  LiveVendorUser,
} from "../../src/common/api/live";
import {
  findSession,
  recentSessions,
  sessionsOf,
  type Session,
  classSessions,
  liveCourses,
} from "../catalogue/live";
import { owns } from "../catalogue/owned";
import { findProduct } from "../catalogue/products";
import { calendarDay, dayText, daysFromNow, daysOfMonth } from "../dates";
import { defineHandlers } from "../handlers";
import {
  pagedList,
  pageOf,
  Refusal,
  requiredNumber,
  requiredText,
  signedIn,
  userState,
  type Call,
  type SampleUser,
} from "../school";

/**
 * Only these two states have names here; listed calls any other "已结束".
 */
const statusNames: Record<number, string> = { 1: "直播中", 0: "未开始" };

/**
 * Ids of the sessions each student wants to be reminded of. As it is a set, subscribing twice
 * changes nothing.
 */
const reminders = userState(() => new Set<number | string>());

function vendorUser(user: SampleUser): LiveVendorUser {
  // Shifted by a fixed amount, so a student has the same vendor id on every call: 1001 becomes
  // 91001.
  return {
    nickname: user.nickname,
    bjy_user_id: 90000 + user.id,
    avatar: "/pictures/avatar/student.png",
  };
}

/** As the app sees them: with the student's reminders and name at the vendor. */
function listed({ school, user }: Call, sessions: Session[]) {
  // The fields picked out by name don't go into the reply as they are: some are renamed or worked
  // into others, while chapter and days are dropped.
  return sessions.map(
    ({
      teacher,
      learners,
      isLost,
      chapter: _chapter,
      days: _days,
      ...row
    }): ClassLiveSession => {
      // A negative is_join means the session is over. It then has a playback unless it is marked
      // as lost.
      const isRecorded = row.is_join < 0 && !isLost;
      return {
        ...row,
        room_id: 260700 + Number(row.id),
        type_str: row.type === 2 ? "大班课" : "小班课",
        class_id: row.product_id,
        liveClass: { name: findProduct(Number(row.product_id)).card.name },
        is_subscribe: user && reminders({ school, user }).has(row.id) ? 1 : 0,
        live_status: row.is_join < 0 ? 2 : row.is_join,
        live_status_str: statusNames[row.is_join] ?? "已结束",
        playback_status: isRecorded ? 100 : 0,
        playback_status_str: isRecorded ? "可回放" : "未生成",
        video: isRecorded ? { video_length: "1:28:40" } : null,
        main_teacher_id: teacher ? 1 : 0,
        mainTeacher: teacher
          ? { nickname: teacher, avatar: `/pictures/avatar/${teacher}.png` }
          : null,
        baijiayun_user: user && vendorUser(user),
        virtual_sales: learners,
      };
    },
  );
}

/** The recent sessions, or those of one live course: of the whole or of a chapter. */
export function liveSessions(
  call: Call,
  courseId = 0,
  chapterId = 0,
): LiveSession[] {
  // Chapter ids are built from the course: chapter 2 of course 31 is 31 * 100 + 2 = 3102. A
  // session without a chapter yields 0, so the default chapterId of 0 picks just the sessions that
  // belong to no chapter.
  const sessions = courseId
    ? sessionsOf(courseId).filter(
        ({ chapter = 0 }) =>
          (chapter && courseId * 100 + chapter) === chapterId,
      )
    : recentSessions;
  return listed(call, sessions);
}

/** Students go to the classes of their own courses; whoever isn't signed in sees when there are any. */
const sessionsFor = (call: Call): Session[] =>
  liveCourses
    .filter((course) => !call.user || owns(call, course))
    .flatMap(({ id }) => classSessions(id));

/**
 * The offset becomes a date at the time of the call, so sessions move along with the calendar.
 */
const dayOf = ({ days }: Session) => dayText(daysFromNow(days));

function sessionOf(body: Record<string, unknown>): Session {
  const row = findSession(requiredNumber(body, "live_id"));
  if (!row) throw new Refusal("直播不存在");
  return row;
}

export const handlers = defineHandlers({
  "/live/list": signedIn((call) => {
    const date = requiredText(call.body, "date");
    // Dates are compared as text, so the one sent must be written just as dayText writes it.
    const sessions = sessionsFor(call).filter(
      (session) => dayOf(session) === date,
    );
    return pageOf(listed(call, sessions), call.body);
  }),
  "/live/getMonthCalendar": (call) => {
    // The field is called date but goes to daysOfMonth as the month.
    const month = requiredText(call.body, "date");
    // Gathered once into a set, so each day of the month is a simple lookup and several sessions
    // on one day count as one.
    const liveDays = new Set(sessionsFor(call).map(dayOf));
    return daysOfMonth(month).map((date) => ({
      ...calendarDay(date),
      is_live: liveDays.has(date) ? 1 : 0,
    }));
  },
  "/live/classLiveList": signedIn((call) => {
    const course = findProduct(requiredNumber(call.body, "class_id"));
    if (!owns(call, course)) throw new Refusal("请先购买该课程");
    const sessions = classSessions(course.id);
    // The keys go out as they are, as group names. Past sessions are reversed on the copy that
    // filter made, so the catalogue's own order stays as it was.
    const groups = {
      now: sessions.filter(({ days }) => days === 0),
      即将开始: sessions.filter(({ days }) => days > 0),
      往期课程: sessions.filter(({ days }) => days < 0).reverse(),
    };
    // Groups without sessions are left out altogether.
    return Object.fromEntries(
      Object.entries(groups)
        .filter(([, rows]) => rows.length)
        .map(([name, rows]) => [name, listed(call, rows)]),
    );
  }),
  "/live/getLiveUser": signedIn(({ user }) => vendorUser(user)),
  "/live/recentLiveList": (call) => pagedList(liveSessions(call), call.body),
  "/live/subscribe": signedIn(({ school, user, body }) => {
    // Must be present but isn't kept; only the session's id is.
    requiredText(body, "template_id");
    reminders({ school, user }).add(sessionOf(body).id);
  }),
  "/live/checkAccess": signedIn((call): LiveAccess => ({
    need_buy: owns(call, findProduct(Number(sessionOf(call.body).product_id)))
      ? 0
      : 1,
    baijiayun_user: vendorUser(call.user),
  })),
  "/live/getSign": signedIn(({ body }) => {
    for (const name of ["room_id", "user_name", "user_number"] as const) {
      requiredText(body, name);
    }
    // The fields above only have to be filled in; the value is random and doesn't depend on them.
    return { sign: randomUUID() };
  }),
  "/live/getBjyToken": signedIn(({ body }) => {
    requiredText(body, "room_id");
    return { token: randomUUID() };
  }),
});
