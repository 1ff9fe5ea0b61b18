import { randomUUID } from "node:crypto";
import type {
  LiveAccess,
  LiveSession,
  LiveVendorUser,
} from "../../src/common/api/live";
import { defineHandlers } from "../handlers";
import {
  pagedList,
  Refusal,
  requiredNumber,
  requiredText,
  schoolState,
  signedIn,
  userState,
  type Call,
  type SampleUser,
} from "../school";

type Row = Pick<
  LiveSession,
  "id" | "product_id" | "type" | "title" | "live_time" | "is_join"
> & { teacher: string; learners: number };

const rows: Row[] = [
  {
    id: 1,
    product_id: 601,
    type: 2,
    title: "初级会计实务：长期股权投资一课讲透",
    live_time: "今天 19:30-21:00",
    is_join: 1,
    teacher: "陈思远",
    learners: 2304,
  },
  {
    id: 2,
    product_id: 602,
    type: 1,
    title: "英语口语陪练：自我介绍与追问",
    live_time: "今天 20:00-20:45",
    is_join: 1,
    teacher: "",
    learners: 37,
  },
  {
    id: 3,
    product_id: 603,
    type: 2,
    title: "护士资格：循环系统高频考点",
    live_time: "明天 19:00-20:30",
    is_join: 0,
    teacher: "李若宁",
    learners: 999,
  },
  {
    id: 4,
    product_id: 601,
    type: 2,
    title: "经济法基础：劳动合同与社会保险",
    live_time: "昨天 19:30-21:00",
    is_join: -1,
    teacher: "陈思远",
    learners: 1000,
  },
];
const statusNames: Record<number, string> = { 1: "直播中", 0: "未开始" };

/** Live courses that nobody may enter without buying them. */
export const liveCoursesToBuy = schoolState(() => new Set([602]));

const reminders = userState(() => new Set<number | string>());

function vendorUser(user: SampleUser): LiveVendorUser {
  return {
    nickname: user.nickname,
    bjy_user_id: 90000 + user.id,
    avatar: "/pictures/avatar/student.png",
  };
}

/** All sessions, or those of one live course. */
export function liveSessions(
  { school, user }: Call,
  courseId = 0,
): LiveSession[] {
  return rows
    .filter(({ product_id }) => !courseId || product_id === courseId)
    .map(({ teacher, learners, ...row }) => ({
      ...row,
      room_id: 260700 + Number(row.id),
      type_str: row.type === 2 ? "大班课" : "小班课",
      is_subscribe: user && reminders({ school, user }).has(row.id) ? 1 : 0,
      live_status: row.is_join < 0 ? 2 : row.is_join,
      live_status_str: statusNames[row.is_join] ?? "已结束",
      playback_status: row.is_join < 0 ? 100 : 0,
      playback_status_str: row.is_join < 0 ? "可回放" : "未生成",
      main_teacher_id: teacher ? 1 : 0,
      mainTeacher: teacher
        ? { nickname: teacher, avatar: `/pictures/avatar/${teacher}.png` }
        : null,
      baijiayun_user: user && vendorUser(user),
      virtual_sales: learners,
    }));
}

function findRow(body: Record<string, unknown>): Row {
  const id = requiredNumber(body, "live_id");
  const row = rows.find((each) => each.id === id);
  if (!row) throw new Refusal("直播不存在");
  return row;
}

export const handlers = defineHandlers({
  "/live/recentLiveList": (call) => pagedList(liveSessions(call), call.body),
  "/live/subscribe": signedIn(({ school, user, body }) => {
    requiredText(body, "template_id");
    reminders({ school, user }).add(findRow(body).id);
  }),
  "/live/checkAccess": signedIn(({ school, user, body }): LiveAccess => ({
    need_buy: liveCoursesToBuy(school).has(Number(findRow(body).product_id))
      ? 1
      : 0,
    baijiayun_user: vendorUser(user),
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
