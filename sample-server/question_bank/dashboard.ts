/** What the study centre shows of one bank. */
import type {
  BankDashboard,
  ChapterNode,
  DashboardEntry,
  PracticeDay,
  RecommendedProduct,
} from "../../src/common/api/question";
import { schoolState, type Call } from "../school";
import { bankAccess } from "./access";
import type { Bank } from "./banks";
import { findProduct, linkedTask } from "../catalogue/products";
import { classmates } from "../classmates";
import { calendarDay, daysBetween, dayText, daysFromNow } from "../dates";
import { daySet } from "./papers";
import type { StudyRecord } from "./study_record";
import { answersOfBank, percent } from "./wire";

/**
 * The last item names a picture, and must be a key of the drawings that drawStudyIcon knows.
 */
const features: [id: number, name: string, remark: string, icon: string][] = [
  [142, "章节练习", "按章节逐一击破", "chapter"],
  [143, "智能模考", "仿真考场限时作答", "mock"],
  [144, "每日一练", "每天十题不间断", "day"],
  [145, "猜你会错", "找出易错的题", "guess"],
  [146, "错题巩固", "错题清零计划", "wrong"],
  [157, "抗遗忘", "21 天记忆复习", "forget"],
  [160, "数据报告", "看见自己的进步", "report"],
  [147, "答题记录", "", "history"],
  [148, "我的笔记", "", "note"],
  [149, "我的收藏", "", "collect"],
  [150, "排行榜", "", "rank"],
  [151, "刷题设置", "", "settings"],
];

const picture = (icon: string) => `/pictures/study/${icon}.png`;

function entriesOf(bank: Bank): DashboardEntry[] {
  return [
    ...features.map(([id, name, remark, icon]) => ({
      page_id: String(id),
      name,
      remark,
      icon: picture(icon),
      page_param: 0,
      pageInfo: { type: 4, id, path_url: "" },
    })),
    {
      page_id: "161",
      name: "历年真题",
      remark: "",
      icon: picture("paper"),
      page_param: bank.id,
      pageInfo: {
        type: 1,
        path_url: "/pages/examPackage/examHistoryListPage/examHistoryListPage",
      },
    },
  ];
}

/** The day's practice record, once it has been handed in. */
export function findDayRecord(
  record: StudyRecord | undefined,
  bankId: number,
  day: string,
) {
  // Takes the last match in the list. A practice that is not handed in has 0 as its time and is
  // passed over.
  return record?.practices.findLast(
    (practice) =>
      practice.type === "day" &&
      practice.bankId === bankId &&
      practice.day === day &&
      practice.submittedAt,
  );
}

export function practiceDay(
  record: StudyRecord | undefined,
  bankId: number,
  day: string,
): PracticeDay {
  // Gives -1 for a day to come, 1 for one handed in and 0 for one still open. The days are
  // compared as text, which needs dayText to sort by date.
  const done = findDayRecord(record, bankId, day);
  return {
    ...calendarDay(day),
    done: day > dayText(Date.now()) ? -1 : done ? 1 : 0,
    practice_id: done?.id ?? 0,
  };
}

/** Days in a row up to today; today itself may still be open. */
export function daysInARow(
  record: StudyRecord | undefined,
  bankId: number,
): number {
  const isDone = (daysAgo: number) =>
    findDayRecord(record, bankId, dayText(daysFromNow(-daysAgo))) !== undefined;
  // Today adds to the row but does not break it, so the loop starts with yesterday. With the two
  // days before today done, the result is 2 in the morning and 3 after today's set. If yesterday
  // was missed, it is 1 at most.
  let days = isDone(0) ? 1 : 0;
  for (let daysAgo = 1; isDone(daysAgo); daysAgo += 1) days += 1;
  return days;
}

function statisticsOf(record: StudyRecord | undefined, bankId: number) {
  const all = record ? answersOfBank(record, bankId) : [];
  const today = all.filter(({ at }) => dayText(at) === dayText(Date.now()));
  const right = all.filter(({ isRight }) => isRight).length;
  const rightToday = today.filter(({ isRight }) => isRight).length;
  // Without answers the rank is 0. A classmate with an equal result is not counted as beaten.
  const beaten = (isBehind: (other: (typeof classmates)[number]) => boolean) =>
    all.length
      ? percent(classmates.filter(isBehind).length, classmates.length)
      : 0;
  // The counts and the rate are today's, while both ranks go by all answers in the bank.
  return {
    total_count: today.length,
    right_count: rightToday,
    rate: percent(rightToday, today.length),
    count_rank: beaten((other) => other.correct < right),
    rate_rank: beaten((other) => other.rate < percent(right, all.length)),
  };
}

/** A product from the shop, with all that a recommendation shows. */
function recommended(id: number): RecommendedProduct {
  // The card is spread first, so that the defaults after it replace just what is missing.
  const { card } = findProduct(id);
  return {
    ...card,
    product_type_name: card.product_type_name ?? "",
    sub_title: card.sub_title ?? "",
    img: card.img ?? "",
    virtual_sales: card.virtual_sales ?? 0,
    is_discount: card.is_discount ?? 0,
    is_seckill: card.is_seckill ?? 0,
  };
}

/**
 * Kept for the school from the first time it is needed. Read anew at each request, it would leave
 * the countdown standing still.
 */
const firstDay = schoolState(() => dayText(Date.now()));

/**
 * With 58 days for the exam, the dashboard says 58 on the first day and 57 on the next, and stays
 * at 0 from the day of the exam. A bank without an exam gives undefined.
 */
function examOf({ school }: Call, { exam }: Bank) {
  const passed = daysBetween(firstDay(school), dayText(Date.now()));
  return exam && { name: exam.name, diff_day: Math.max(0, exam.days - passed) };
}

/**
 * Puts together the whole page for one bank. The record may be missing: the statistics and days in
 * a row are then 0, and no day shows as done. Access is sent along as a value and refuses nobody
 * here.
 */
export function dashboardOf(
  call: Call,
  bank: Bank,
  record: StudyRecord | undefined,
  chapters: ChapterNode[],
): BankDashboard {
  const power = bankAccess(call, bank.id);
  return {
    new_power: power,
    prevent_forget_power: power,
    test_info: examOf(call, bank),
    nav: entriesOf(bank),
    chapters,
    statistics: statisticsOf(record, bank.id),
    monthDayData: [-3, -2, -1, 0, 1, 2, 3].map((days) =>
      practiceDay(record, bank.id, dayText(daysFromNow(days))),
    ),
    today_practice_count: daysInARow(record, bank.id),
    rec_levels: bank.opens === "members" ? [{ id: 2, name: "黄金会员" }] : [],
    recommend_list: [502, 801, 501].map(recommended),
    showimgtype: 2,
    hasQuestion: 1,
    task_clock: bank.id === 501 ? [linkedTask(1101)] : [],
    task_exams: bank.id === 501 ? [linkedTask(1004)] : [],
  };
}

/** The questions of a bank's daily practice, for the days that may be looked back on. */
export function recentDaySets(bankId: number, days: number) {
  // Today comes first and the days go backwards: 3 gives today, yesterday and the day before.
  return Array.from({ length: days }, (_, daysAgo) =>
    daySet(bankId, dayText(daysFromNow(-daysAgo))),
  );
}
