import type { ClockDayPlan, ClockTask } from "../../src/common/api/clock";
import { questionIdsOfType } from "../question_bank/banks";
import { daysBetween, dayText, daysFromNow } from "../dates";
import { pickFixed } from "../question_bank/papers";
import { defineHandlers } from "../handlers";
import {
  numberOf,
  Refusal,
  requiredNumber,
  schoolState,
  signedIn,
  textOf,
  userState,
} from "../school";

/** Tasks of the clock-in camp 1101: one a day, today's is the fifth; every fourth is an exam. */
export const clockTasks = schoolState((): ClockTask[] =>
  Array.from({ length: 21 }, (_, i) => {
    const id = 110101 + i;
    const questions = pickFixed(questionIdsOfType(501, [1, 2, 3]), 5, id);
    const isExam = i % 4 === 3;
    return {
      id,
      index: `第${i + 1}天`,
      title: isExam ? "阶段小考" : "每日五题",
      date: dayText(daysFromNow(i - 4)),
      way: isExam ? 3 : 2,
      way_str: isExam ? "考试" : "答题",
      question_count: questions.length,
      extra: `${questions.length}题`,
      question_ids: isExam ? "" : questions.join(","),
      exam_id: isExam ? 1002 : 0,
      exam: isExam ? { score: 100, q_number: 10, answer_time: 60 } : null,
      score: 60,
      mode: 1,
      is_unlock: i <= 4 ? 1 : 0,
      unlock_msg: i <= 4 ? "" : "未到开放时间",
      taks_done: 0,
      my: null,
      is_repaire: i < 4 ? 1 : 0,
      repaire_count: 2,
    };
  }),
);

/** Tasks clocked in for. */
export const clockedTasks = userState(() => new Set<number>());

export const handlers = defineHandlers({
  "/Clock/info": (call): ClockDayPlan => {
    const { school, user, body } = call;
    requiredNumber(body, "product_id");
    const day = textOf(body, "date") || dayText(Date.now());
    const task = clockTasks(school).find(
      ({ date }) => daysBetween(date, day) === 0,
    );
    const done = user && clockedTasks({ ...call, user });
    return {
      task: task ? { ...task, taks_done: done?.has(task.id) ? 1 : 0 } : null,
      is_unlock: task?.is_unlock ?? 0,
      success: 0,
      tips: "",
      info: { product: { name: "教资21天打卡营" } },
    };
  },

  "/Clock/homeWorkSubmit": signedIn((call) => {
    const id = numberOf(call.body, "content_id");
    const task = clockTasks(call.school).find((each) => each.id === id);
    if (!task) throw new Refusal("打卡任务不存在");
    clockedTasks(call).add(id);
    // Today's clock-in is rewarded with a poster; making up a day is not.
    return task.is_repaire ? "" : "/pictures/clock/poster.png";
  }),
});
