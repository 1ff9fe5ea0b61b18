import { randomUUID } from "node:crypto";
import type {
  LiveAccess,
  LiveSession,
  LiveVendorUser,
} from "../../src/common/api/live";
import {
  findSession,
  recentSessions,
  sessionsOf,
  type Session,
} from "../catalogue/live";
import { owns } from "../catalogue/owned";
import { findProduct } from "../catalogue/products";
import { defineHandlers } from "../handlers";
import {
  pagedList,
  Refusal,
  requiredNumber,
  requiredText,
  signedIn,
  userState,
  type Call,
  type SampleUser,
} from "../school";

const statusNames: Record<number, string> = { 1: "直播中", 0: "未开始" };

const reminders = userState(() => new Set<number | string>());

function vendorUser(user: SampleUser): LiveVendorUser {
  return {
    nickname: user.nickname,
    bjy_user_id: 90000 + user.id,
    avatar: "/pictures/avatar/student.png",
  };
}

/** The recent sessions, or those of one live course: of the whole or of a chapter. */
export function liveSessions(
  { school, user }: Call,
  courseId = 0,
  chapterId = 0,
): LiveSession[] {
  const sessions = courseId
    ? sessionsOf(courseId).filter(
        ({ chapter = 0 }) =>
          (chapter && courseId * 100 + chapter) === chapterId,
      )
    : recentSessions;
  return sessions.map(
    ({ teacher, learners, isLost, chapter: _chapter, ...row }) => ({
      ...row,
      room_id: 260700 + Number(row.id),
      type_str: row.type === 2 ? "大班课" : "小班课",
      is_subscribe: user && reminders({ school, user }).has(row.id) ? 1 : 0,
      live_status: row.is_join < 0 ? 2 : row.is_join,
      live_status_str: statusNames[row.is_join] ?? "已结束",
      playback_status: row.is_join < 0 && !isLost ? 100 : 0,
      playback_status_str: row.is_join < 0 && !isLost ? "可回放" : "未生成",
      main_teacher_id: teacher ? 1 : 0,
      mainTeacher: teacher
        ? { nickname: teacher, avatar: `/pictures/avatar/${teacher}.png` }
        : null,
      baijiayun_user: user && vendorUser(user),
      virtual_sales: learners,
    }),
  );
}

function sessionOf(body: Record<string, unknown>): Session {
  const row = findSession(requiredNumber(body, "live_id"));
  if (!row) throw new Refusal("直播不存在");
  return row;
}

export const handlers = defineHandlers({
  "/live/recentLiveList": (call) => pagedList(liveSessions(call), call.body),
  "/live/subscribe": signedIn(({ school, user, body }) => {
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
    return { sign: randomUUID() };
  }),
  "/live/getBjyToken": signedIn(({ body }) => {
    requiredText(body, "room_id");
    return { token: randomUUID() };
  }),
});
