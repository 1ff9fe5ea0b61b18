/*
 * Runs the points centre: signing in day by day, tasks that bring points, and the log of points
 * earned and spent. Signing in, shares and claims are each kept per student through userState, and
 * the handlers change those objects in place. Both sign and claim check first, then record the
 * day, and last credit the points, so a repeat on the same day is refused before anything is paid.
 * Whether a task is done is not stored but worked out from other records whenever it is asked.
 */
import type { PointsTask } from "../../src/common/api/integral_center";
import { hasClockedInToday } from "../catalogue/clock_camps";
import { daysBetween, daysFromNow, dayText, timeText } from "../dates";
import { defineHandlers } from "../handlers";
import { points, salesOf } from "../payments";
import { studyRecord } from "../question_bank/access";
import {
  pageOf,
  Refusal,
  requiredNumber,
  requiredText,
  sampleLogin,
  signedIn,
  userState,
  type UserCall,
} from "../school";
import { personalData } from "./profile";
import { storeSettings } from "./shop_index";
import { lastLesson } from "./study";

const today = () => dayText(Date.now());
const mark = (is: boolean) => (is ? 1 : 0);

/* ---------- signing in for the day ---------- */

/** Of each day in a row; after a week they begin anew. */
const signPoints = [5, 5, 10, 5, 5, 10, 20];
/**
 * Days count from 1: day 1 brings 5, day 7 brings 20, and day 8 has index 7 % 7 = 0, so it brings
 * 5 again.
 */
const pointsOfDay = (inARow: number) =>
  signPoints[(inARow - 1) % signPoints.length] ?? 0;

/**
 * An empty lastDay means never signed. The sample student signed yesterday as day 2, so signing
 * today is day 3 and brings 10 points.
 */
const signs = userState(({ mobile }) =>
  // What these days brought is in the opening balance.
  mobile === sampleLogin.mobile
    ? { lastDay: dayText(daysFromNow(-1)), inARow: 2, reminds: true }
    : { lastDay: "", inARow: 0, reminds: false },
);

/** A day left out ends the row. */
function daysInARow(call: UserCall): number {
  // The empty day is tested first so that daysBetween never gets it. A difference of 1 still
  // counts, as today may yet be signed. The stored inARow is left alone here and is overwritten at
  // the next signing.
  const { lastDay, inARow } = signs(call);
  return lastDay && daysBetween(lastDay, today()) <= 1 ? inARow : 0;
}

export const hasSigned = (call: UserCall) => signs(call).lastDay === today();

/**
 * Builds the seven-day strip. Today's place depends on how many signed days lie before it, at most
 * three.
 */
function signOf(call: UserCall) {
  const isSigned = hasSigned(call);
  const inARow = daysInARow(call);
  // A week with what is behind the student and what is to come.
  const shownBefore = Math.min(inARow - mark(isSigned), 3);
  // The number in the row of the first day shown. With 5 days in a row and today signed, 4 lie
  // behind and 3 are shown, so first is 5 - 1 - 3 + 1 = 2: the strip runs from day 2 to day 8 with
  // today, day 5, at index 3.
  const first = inARow - mark(isSigned) - shownBefore + 1;
  return {
    anto_sign: mark(!isSigned),
    continuous_day: inARow,
    sign_tip: `连续签到${signPoints.length}天，当天可得${Math.max(...signPoints)}积分`,
    date_array: signPoints.map((_, i) => ({
      is_sign: mark(first + i <= inARow),
      sign_integral: pointsOfDay(first + i),
      show_day:
        i === shownBefore
          ? "今天"
          : dayText(daysFromNow(i - shownBefore))
              .slice(5)
              .replace("-", "."),
    })),
  };
}

function sign(call: UserCall): void {
  const state = signs(call);
  if (hasSigned(call)) throw new Refusal("今日已签到");
  // The row must be counted before lastDay is set to today; the other way round, a broken row
  // would look unbroken and go on growing.
  state.inARow = daysInARow(call) + 1;
  state.lastDay = today();
  points.change(call, pointsOfDay(state.inARow), "每日签到");
}

/* ---------- tasks ---------- */

/** The day of the latest share. */
const lastShare = userState(() => ({ day: "" }));

interface Task extends Pick<
  PointsTask,
  "id" | "name" | "integral" | "source" | "integral_array"
> {
  /**
   * Plain text; tasksOf wraps it in a paragraph for the app.
   */
  desc: string;
  /**
   * Left out for tasks that can be claimed just once.
   */
  isDaily?: boolean;
  /**
   * Asked anew both for the list and for a claim, so it has to reflect the present moment.
   */
  isDone: (call: UserCall) => boolean;
}

/** Nobody tells the school who has scanned a code. */
const isUnknown = () => false;

const tasks: Task[] = [
  {
    id: 1,
    name: "完善个人资料",
    integral: 20,
    source: 21,
    desc: "填写姓名和生日后即可领取。",
    isDone: (call) => {
      const { real_name, birthday } = personalData(call);
      return !!real_name && !!birthday;
    },
  },
  {
    id: 2,
    name: "完成首次购买",
    integral: 50,
    source: 20,
    desc: "在网校购买任意一件商品后即可领取。",
    // Only a paid sale with a price above zero counts, so something taken for free doesn't
    // complete this.
    isDone: ({ school, user }) =>
      salesOf(school).some(
        (sale) =>
          sale.user.id === user.id && sale.state === "paid" && sale.price > 0,
      ),
  },
  {
    id: 3,
    name: "关注公众号",
    integral: 10,
    source: 25,
    desc: "用微信扫一扫二维码并关注，备考资讯不错过。",
    integral_array: { qr_code: "/pictures/qr/points-official.png" },
    isDone: isUnknown,
  },
  {
    id: 4,
    name: "加入学习交流群",
    integral: 10,
    source: 26,
    desc: "用微信扫一扫二维码进群，和同学一起备考。",
    integral_array: { qr_code: "/pictures/qr/points-group.png" },
    isDone: isUnknown,
  },
  {
    id: 11,
    name: "完成一次练习",
    integral: 5,
    source: 24,
    desc: "今天在任意题库交卷一次后即可领取。",
    isDaily: true,
    // Practices not handed in yet have no submittedAt and are passed over.
    isDone: (call) =>
      studyRecord(call).practices.some(
        ({ submittedAt }) => submittedAt && dayText(submittedAt) === today(),
      ),
  },
  {
    id: 12,
    name: "学习一节课程",
    integral: 5,
    source: 23,
    desc: "今天打开任意一节课程后即可领取。",
    isDaily: true,
    isDone: (call) => lastLesson(call).day === today(),
  },
  {
    id: 13,
    name: "完成今日打卡",
    integral: 5,
    source: 28,
    desc: "在打卡营完成今天的任务后即可领取。",
    isDaily: true,
    isDone: hasClockedInToday,
  },
  {
    id: 14,
    name: "分享课程给好友",
    integral: 3,
    source: 22,
    desc: "今天复制任意商品的链接或生成海报后即可领取。",
    isDaily: true,
    isDone: (call) => lastShare(call).day === today(),
  },
];

/** When the points of a task were last claimed, by its id. */
const claims = userState(({ mobile }) =>
  // In the opening balance, too.
  mobile === sampleLogin.mobile
    ? new Map([[3, dayText(daysFromNow(-30))]])
    : new Map<number, string>(),
);

function isClaimed(call: UserCall, { id, isDaily }: Task): boolean {
  // One date per task is enough: a daily task is claimed only if that date is today, any other as
  // soon as there is a date. The sample student's claim of task 3 thirty days ago therefore still
  // holds.
  const day = claims(call).get(id);
  return isDaily ? day === today() : day !== undefined;
}

function tasksOf(call: UserCall, daily: boolean): PointsTask[] {
  return tasks
    .filter(({ isDaily = false }) => isDaily === daily)
    .map((task) => {
      // The function and the daily flag are taken out so that they don't end up in the reply.
      const { isDone, isDaily: _, desc, ...shown } = task;
      return {
        ...shown,
        desc: `<p>${desc}</p>`,
        can_revieve: mark(isDone(call)),
        is_revieve: mark(isClaimed(call, task)),
      };
    });
}

function claim(call: UserCall<{ task_id?: unknown }>): void {
  const id = requiredNumber(call.body, "task_id");
  const task = tasks.find((each) => each.id === id);
  if (!task) throw new Refusal("任务不存在");
  // Tested before isDone, so a task claimed earlier is reported as claimed even if its condition
  // no longer holds.
  if (isClaimed(call, task)) throw new Refusal("积分已领取");
  if (!task.isDone(call)) throw new Refusal("任务尚未完成");
  claims(call).set(id, today());
  points.change(call, task.integral, `任务奖励：${task.name}`);
}

export const handlers = defineHandlers({
  "/IntegralCenter/index": signedIn((call) => ({
    user_integral: points.balance(call),
    integral_rule: storeSettings(call.school).integral_agreement ?? "",
    open_sign_task: 1,
    integral_sign_notice: mark(signs(call).reminds),
    sign_info: signOf(call),
    task_once: tasksOf(call, false),
    task_daily: tasksOf(call, true),
  })),
  "/IntegralCenter/sign": signedIn(sign),
  "/IntegralCenter/signNotice": signedIn((call) => {
    // A switch: each call flips the reminder and answers with the new setting.
    const state = signs(call);
    state.reminds = !state.reminds;
    return mark(state.reminds);
  }),
  "/IntegralCenter/receive": signedIn(claim),
  "/IntegralCenter/setShareLog": ({ school, user }) => {
    // This route is open to visitors, and for them it does nothing instead of refusing.
    if (user) lastShare({ school, user }).day = today();
  },
  "/user/integralLog": signedIn((call) => {
    // Anything but "add" asks for the other list, which holds the spending and also any row of
    // zero.
    const isEarned = requiredText(call.body, "type") === "add";
    // Rows are numbered before they are filtered, so a row's id doesn't depend on which list is
    // asked for.
    const rows = points
      .rows(call)
      .map(({ amount, reason, at }, i) => ({
        id: i + 1,
        remark: reason,
        create_time: timeText(at),
        integral: amount,
      }))
      .filter(({ integral }) => integral > 0 === isEarned);
    return pageOf(rows.reverse(), call.body);
  }),
});
