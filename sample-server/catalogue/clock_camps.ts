/** Clock-in camps: one task a day, and what each student has done of them. */
import type {
  ClockDayPlan,
  ClockLogEntry,
  ClockTask,
  ClockTaskWay,
} from "../../src/common/api/clock";
import { publicUser } from "../classmates";
import {
  dayAfter,
  daysBetween,
  daysFromNow,
  dayText,
  durationText,
  timeText,
} from "../dates";
import { studyRecord } from "../question_bank/access";
import { questionIdsOfType } from "../question_bank/banks";
import { examProducts, pickFixed } from "../question_bank/papers";
import { findPractice, type Practice } from "../question_bank/study_record";
import { correctCount, percent, scoreOf } from "../question_bank/wire";
import {
  Refusal,
  sampleLogin,
  userState,
  type Call,
  type UserCall,
} from "../school";
import { owns } from "./owned";
import { findProduct, products, type Product } from "./products";

const clockCamp = 11;

const homework: ClockTaskWay = 1;
const exam: ClockTaskWay = 3;

/** The tasks of a week. Each week ends with an exam, which opens the next. */
const week: { way: ClockTaskWay; title: string }[] = [
  { way: 1, title: "写下你的备考计划" },
  { way: 2, title: "每日五题" },
  { way: 1, title: "用自己的话讲一个考点" },
  { way: 1, title: "整理一页错题笔记" },
  { way: 2, title: "每日五题" },
  { way: 2, title: "易错题再练" },
  { way: 3, title: "每周小考" },
];
const wayNames: Record<ClockTaskWay, string> = {
  1: "作业",
  2: "答题",
  3: "考试",
};
const passMark = 60;
const cardsOfCamp = 3;

/** How many days a camp takes stands on its cover: "21天". */
export const campDays = ({ card }: Product): number =>
  parseInt(card.sub_title ?? "", 10) || 21;

export function findCamp(campId: number): Product {
  const camp = products.find(({ id }) => id === campId);
  if (camp?.type !== clockCamp) throw new Refusal("打卡营不存在");
  return camp;
}

/* ---------- what the student has done ---------- */

export interface ClockIn {
  taskId: number;
  at: number;
  /** It took the place of a missed day. */
  isLate: boolean;
  /** Homework. */
  content: string;
  /** Joined by ",". */
  file_url: string;
  /** Questions and exams. */
  practiceId: number;
}

interface CampProgress {
  firstDay: string;
  done: Map<number, ClockIn>;
}

/** Camps that the sample student is in the middle of: how many days have passed, and which were used. */
const begun: Record<number, { passed: number; done: number[] }> = {
  // The fifth day: questions, after two missed days.
  1101: { passed: 4, done: [1, 3] },
  // The seventh day: the exam.
  110002: { passed: 6, done: [1, 3, 4] },
  // The eighth, which a missed exam keeps closed.
  110003: { passed: 7, done: [1, 3, 4] },
};

const progressOfCamps = userState(
  ({ mobile }) =>
    new Map<number, CampProgress>(
      mobile === sampleLogin.mobile
        ? Object.entries(begun).map(([id, { passed, done }]) => [
            Number(id),
            {
              firstDay: dayText(daysFromNow(-passed)),
              done: new Map(
                done.map((day) => {
                  const taskId = taskIdOf(Number(id), day);
                  return [
                    taskId,
                    {
                      taskId,
                      at: daysFromNow(day - 1 - passed),
                      isLate: false,
                      content: "今天的任务完成了，继续加油！",
                      file_url: "",
                      practiceId: 0,
                    },
                  ];
                }),
              ),
            },
          ])
        : [],
    ),
);

/** A camp begins for a student on the day that it is first opened by them. */
function progressOf(call: UserCall, campId: number): CampProgress {
  const camps = progressOfCamps(call);
  const progress = camps.get(campId) ?? {
    firstDay: dayText(Date.now()),
    done: new Map<number, ClockIn>(),
  };
  camps.set(campId, progress);
  return progress;
}

const practiceOf = (call: UserCall, clockIn: ClockIn | undefined) =>
  clockIn && findPractice(studyRecord(call), clockIn.practiceId);

const isPassed = (practice: Practice | undefined) =>
  !!practice && scoreOf(practice).score > passMark;

/** Done for good: an exam has to be passed. */
function isDone(call: UserCall, campId: number, day: number): boolean {
  const entry = progressOf(call, campId).done.get(taskIdOf(campId, day));
  return !!entry && (wayOf(day) !== exam || isPassed(practiceOf(call, entry)));
}

/** The exam that has to be passed before this day opens, if any. */
function examBefore(
  call: UserCall,
  campId: number,
  day: number,
): number | undefined {
  for (let earlier = 1; earlier < day; earlier += 1) {
    if (wayOf(earlier) === exam && !isDone(call, campId, earlier)) {
      return earlier;
    }
  }
  return undefined;
}

/** Exams are made up by passing them later; everything else costs a card. */
function cardsLeft(call: UserCall, campId: number): number {
  const used = [...progressOf(call, campId).done.values()].filter(
    ({ taskId, isLate }) => isLate && wayOf(dayOf(taskId)) !== exam,
  );
  return cardsOfCamp - used.length;
}

/* ---------- tasks ---------- */

// No camp has more than a hundred days.
const taskIdOf = (campId: number, day: number) => campId * 100 + day;
const campOf = (taskId: number) => Math.floor((taskId - 1) / 100);
const dayOf = (taskId: number) => taskId - campOf(taskId) * 100;
export const planOf = (day: number) => week[(day - 1) % week.length]!;
const wayOf = (day: number) => planOf(day).way;

const bankOf: Record<string, number> = {
  teacher: 501,
  accounting: 502,
  nurse: 503,
};

function questionsOf(camp: Product, day: number): number[] {
  const bank = bankOf[camp.subject] ?? 504;
  const ids = questionIdsOfType(bank, [1, 2, 3]);
  return pickFixed(ids, 5, taskIdOf(camp.id, day));
}

/** One that costs nothing and may be taken at any time, of the same subject where there is one. */
function examOf({ subject }: Product) {
  const free = examProducts.filter(
    ({ id, attempts, window }) =>
      id > 100_000 &&
      !attempts &&
      !window &&
      findProduct(id).card.sale_price === 0,
  );
  const found =
    free.find(({ id }) => findProduct(id).subject === subject) ?? free[0];
  if (!found) throw new Error("No exam for clock-in camps");
  return found;
}

/** A day of a camp as the student finds it now. */
function taskOfDay(call: UserCall, camp: Product, day: number): ClockTask {
  const id = taskIdOf(camp.id, day);
  const { firstDay, done } = progressOf(call, camp.id);
  const { way, title } = planOf(day);
  const questions = way === 2 ? questionsOf(camp, day) : [];
  const paper = way === exam ? examOf(camp) : undefined;
  const date = dayAfter(firstDay, day - 1);
  const daysLeft = daysBetween(dayText(Date.now()), date);
  const closedBy = examBefore(call, camp.id, day);
  const entry = done.get(id);
  const practice = practiceOf(call, entry);
  return {
    id,
    index: `第${day}天`,
    title,
    date,
    way,
    way_str: wayNames[way],
    question_count: questions.length,
    extra: way === homework ? "1篇" : `${questions.length}道`,
    question_ids: questions.join(","),
    exam_id: paper?.id ?? 0,
    exam: paper
      ? {
          score: 100,
          q_number: paper.questionIds.length,
          answer_time: paper.minutes,
        }
      : null,
    score: passMark,
    mode: way === exam ? 3 : 1,
    is_unlock: daysLeft <= 0 && !closedBy ? 1 : 0,
    unlock_msg:
      daysLeft > 0
        ? "未到开放时间"
        : closedBy
          ? `通过第${closedBy}天考试后解锁`
          : "",
    taks_done: isDone(call, camp.id, day) ? 1 : 0,
    my: entry
      ? {
          practice_id: entry.practiceId,
          status: 2,
          score: practice ? scoreOf(practice).score : 0,
        }
      : null,
    is_repaire: daysLeft < 0 && !entry ? 1 : 0,
    repaire_count: cardsLeft(call, camp.id),
  };
}

export function clockTask(call: UserCall, taskId: number): ClockTask {
  const camp = findCamp(campOf(taskId));
  if (!owns(call, camp)) throw new Refusal("请先加入打卡营");
  if (dayOf(taskId) > campDays(camp)) throw new Refusal("打卡任务不存在");
  return taskOfDay(call, camp, dayOf(taskId));
}

export function clockTasks(call: UserCall, campId: number): ClockTask[] {
  const camp = findCamp(campId);
  if (!owns(call, camp)) throw new Refusal("请先加入打卡营");
  return Array.from({ length: campDays(camp) }, (_, i) =>
    taskOfDay(call, camp, i + 1),
  );
}

/** What a day brings. Whoever has not joined, and a day outside the camp, has no task. */
export function clockPlan(
  { school, user, body }: Call,
  campId: number,
  date: string,
): ClockDayPlan {
  const camp = findCamp(campId);
  const info = { product: { name: camp.card.name } };
  const empty = {
    task: null,
    is_unlock: 0,
    success: 0,
    tips: "",
    info,
  } as const;
  const call = user && { school, user, body };
  if (!call || !owns(call, camp)) return empty;
  const { firstDay } = progressOf(call, campId);
  const day = daysBetween(firstDay, date || dayText(Date.now())) + 1;
  const task =
    day >= 1 && day <= campDays(camp) ? taskOfDay(call, camp, day) : null;
  const closedBy = task && examBefore(call, campId, day);
  return {
    ...empty,
    task,
    is_unlock: task?.is_unlock ?? 0,
    success: clockTasks(call, campId).every(({ taks_done }) => taks_done)
      ? 1
      : 0,
    tips: closedBy
      ? `第${closedBy}天的考试还没有通过，通过后才能继续后面的打卡。请到“所有章节”参加考试。`
      : "",
  };
}

/** Days that went by without a clock-in. */
export const missedDays = (call: UserCall, campId: number): number =>
  clockTasks(call, campId).filter(({ is_repaire }) => is_repaire).length;

/* ---------- clocking in ---------- */

export const clockInOf = (
  call: UserCall,
  taskId: number,
): ClockIn | undefined => progressOf(call, campOf(taskId)).done.get(taskId);

/** The practice that a task was done with: the latest of its questions or its exam. */
function practiceFor(call: UserCall, task: ClockTask): Practice | undefined {
  return studyRecord(call).practices.findLast(({ type, targetId }) =>
    task.way === exam
      ? type === "professional" && targetId === task.exam_id
      : type === "clockproduct" && targetId === task.id,
  );
}

/**
 * Records that a task is done, once. Gives the address of the day's poster; a missed day that was made up, and an
 * exam that was failed, has none.
 */
export function clockIn(
  call: UserCall,
  taskId: number,
  {
    content = "",
    file_url = "",
  }: Partial<Pick<ClockIn, "content" | "file_url">> = {},
): string {
  const task = clockTask(call, taskId);
  const { done } = progressOf(call, campOf(taskId));
  // The app asks again when it has missed the reply.
  if (!task.taks_done) {
    if (!task.is_unlock) throw new Refusal(task.unlock_msg);
    const practice =
      task.way === homework ? undefined : practiceFor(call, task);
    if (task.way !== homework && !practice) throw new Refusal("请先完成答题");
    // Whoever began before midnight is on time.
    const isLate =
      task.date < dayText(practice?.startedAt ?? Date.now()) &&
      !done.has(taskId);
    if (isLate && task.way !== exam && task.repaire_count <= 0) {
      throw new Refusal("补卡券不足，无法补卡");
    }
    done.set(taskId, {
      taskId,
      at: Date.now(),
      isLate: isLate || !!done.get(taskId)?.isLate,
      content,
      file_url,
      practiceId: practice?.id ?? 0,
    });
  }
  return posterOf(call, taskId);
}

export function posterOf(call: UserCall, taskId: number): string {
  const entry = clockInOf(call, taskId);
  const isEarned =
    entry && !entry.isLate && isDone(call, campOf(taskId), dayOf(taskId));
  return isEarned ? `/pictures/clock/day-${dayOf(taskId)}.png` : "";
}

/** The student's own clock-ins in a camp, the latest first. */
export function clockLog(call: UserCall, campId: number): ClockLogEntry[] {
  // Reading about a camp doesn't begin it.
  const done = progressOfCamps(call).get(campId)?.done.values() ?? [];
  return [...done]
    .sort((a, b) => b.at - a.at)
    .map((entry) => {
      const { taskId, at, content, file_url } = entry;
      const { way, title } = planOf(dayOf(taskId));
      const practice = practiceOf(call, entry);
      return {
        id: taskId,
        user: publicUser(call),
        sub_time: timeText(at),
        like: 0,
        is_like: 0,
        clockcontent: { title, way },
        content,
        file_url: file_url ? file_url.split(",") : [],
        practice: practice
          ? {
              show_time: durationText(practice.seconds),
              q_number: practice.questionIds.length,
              score: scoreOf(practice).score,
              correct_number: correctCount(practice),
              correct_rate: `${percent(
                correctCount(practice),
                practice.questionIds.length,
              )}%`,
            }
          : null,
      };
    });
}

/** Whether today's task is done, in any camp: days made up and exams failed are not enough. */
export const hasClockedInToday = (call: UserCall): boolean =>
  [...progressOfCamps(call)].some(([campId, { firstDay }]) =>
    isDone(call, campId, daysBetween(firstDay, dayText(Date.now())) + 1),
  );
