/** The live sessions of the school. */
import type { LiveSession } from "../../src/common/api/live";
import { formatNum } from "../../src/common/utils/format";
import { daysFromNow, dayText } from "../dates";
import { products } from "./products";

export type Session = Pick<
  LiveSession,
  "id" | "product_id" | "type" | "title" | "live_time" | "is_join"
> & {
  teacher: string;
  learners: number;
  /** Its place among the chapters of the live course, from 1; sessions without one belong to the whole. */
  chapter?: number;
  /** Nobody has recorded it. */
  isLost?: boolean;
  /** The day from today on which it takes place. */
  days: number;
};

/** What is on air moves on with the hours, so that there is always a room to enter. */
function thisHour(): string {
  const hour = new Date().getHours();
  return `今天 ${formatNum(hour)}:00-${formatNum(hour + 1)}:00`;
}

const recent: Session[] = [
  {
    id: 1,
    product_id: 601,
    type: 2,
    title: "初级会计实务：长期股权投资一课讲透",
    get live_time() {
      return thisHour();
    },
    days: 0,
    is_join: 1,
    teacher: "陈思远",
    learners: 2304,
  },
  {
    id: 2,
    product_id: 602,
    type: 1,
    title: "英语口语陪练：自我介绍与追问",
    get live_time() {
      return thisHour();
    },
    days: 0,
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
    days: 1,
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
    days: -1,
    is_join: -1,
    teacher: "陈思远",
    learners: 1000,
  },
];

/** Chapter, days from now, title. */
const timetable: [number, number, string][] = [
  [1, -9, "总论：会计要素与会计等式"],
  [1, -7, "会计科目与借贷记账法"],
  [1, 1, "会计凭证与账簿"],
  [1, 2, "财产清查与财务报告"],
  [2, 4, "货币资金与应收款项"],
  [2, 6, "存货的计价与清查"],
  [2, 9, "固定资产与无形资产"],
  [3, 11, "流动负债"],
  [3, 13, "所有者权益"],
];

const [course] = recent;

export const liveCourses = products.filter(({ type }) => type === 6);

const isLiveCourse = (id: number) => liveCourses.some((each) => each.id === id);

const evening = (days: number) =>
  `${dayText(daysFromNow(days)).slice(5)} 19:30-21:00`;

const lectures = ["考情分析与备考方法", "高频考点精讲", "真题答疑"];

/** The evenings of a course that is yet to begin. */
const plannedFor = (courseId: number): Session[] =>
  (isLiveCourse(courseId) ? lectures : []).map((title, i) => ({
    id: courseId * 10 + i,
    product_id: courseId,
    type: 2,
    title: `第 ${i + 1} 讲：${title}`,
    days: i * 2 + 3,
    live_time: evening(i * 2 + 3),
    is_join: 0,
    teacher: "",
    learners: 60,
  }));

/** With the whole timetable of the course that has one. */
export function sessionsOf(courseId: number): Session[] {
  const ofWhole = recent.filter(({ product_id }) => product_id === courseId);
  if (!ofWhole.length) return plannedFor(courseId);
  if (!course || courseId !== course.product_id) return ofWhole;
  const ofChapters = timetable.map(([chapter, days, title], i) => ({
    ...course,
    id: 61 + i,
    title,
    chapter,
    days,
    live_time: evening(days),
    is_join: days < 0 ? -1 : 0,
    isLost: i === 0,
  }));
  return [...ofWhole, ...ofChapters];
}

/** Besides its lectures, the class that has begun meets every week for whatever questions there are. */
const questionHours = (courseId: number): Session[] =>
  (courseId === course?.product_id
    ? [-29, -22, -15, -8, -1, 6, 13, 20, 27, 34]
    : []
  ).map((days, i) => ({
    id: courseId * 100 + i,
    product_id: courseId,
    type: 1,
    title: "随堂答疑：把这周的错题问明白",
    days,
    live_time: `${dayText(daysFromNow(days)).slice(5)} 09:00-09:40`,
    is_join: days > 0 ? 0 : -1,
    isLost: days === -1,
    teacher: "",
    learners: 86,
  }));

/** All that a live class offers, day by day. */
export const classSessions = (courseId: number): Session[] =>
  [...questionHours(courseId), ...sessionsOf(courseId)].sort(
    (one, other) => one.days - other.days,
  );

export const recentSessions = recent;

export function findSession(id: number): Session | undefined {
  return [
    ...recent,
    ...sessionsOf(Number(course?.product_id)),
    ...plannedFor(Math.floor(id / 10)),
    ...questionHours(Math.floor(id / 100)),
  ].find((session) => session.id === id);
}
