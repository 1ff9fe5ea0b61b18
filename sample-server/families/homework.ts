/** Homework and quizzes: what is set, and handing it in. */
import { finish, openCourse } from "../catalogue/camp_days";
import { clockIn, clockInOf, clockTask } from "../catalogue/clock_camps";
import {
  campAnswers,
  campHomework,
  campQuiz,
  quizAnswers,
  reviewed,
  writtenTask,
} from "../catalogue/homework";
import { defineHandlers } from "../handlers";
import { Refusal, requiredNumber, signedIn, textOf } from "../school";

export const handlers = defineHandlers({
  "/TrainCamp/homeWork": signedIn((call) => {
    // Each camp route here goes through openCourse first, so a course it refuses never reaches the
    // homework or quiz.
    const course = openCourse(call, requiredNumber(call.body, "course_id"));
    const homework = campHomework(call, course);
    if (!homework) throw new Refusal("本节课没有作业");
    return homework;
  }),

  "/TrainCamp/points": signedIn((call) => {
    const course = openCourse(call, requiredNumber(call.body, "course_id"));
    if (!course.hasQuiz) throw new Refusal("本节课没有知识点测验");
    return campQuiz(call, course);
  }),

  "/TrainCamp/homeWorkSubmit": signedIn((call) => {
    const { body } = call;
    const course = openCourse(call, requiredNumber(body, "course_id"));
    const { id, homework } = course;
    const points = textOf(body, "points");
    // A filled points field means that a quiz is being handed in. The handler then returns early,
    // so one request never hands in both quiz and homework.
    if (points) {
      // The inputs are split at commas, so "a,,b" gives three with the middle one empty, and no
      // text at all still gives one empty input.
      const inputs = textOf(body, "point_input").split(",");
      quizAnswers(call).set(id, { inputs, points });
      finish(call, id, "quiz");
      return;
    }
    if (!homework) throw new Refusal("本节课没有作业");
    // Only kind 1 has an answer to store. Any other kind that is set goes straight to being
    // finished.
    if (homework === 1) {
      const answer = {
        content: textOf(body, "content"),
        file_url: textOf(body, "file_url"),
      };
      // Text or a file is enough; only both missing is refused.
      if (!answer.content && !answer.file_url) {
        throw new Refusal("请提交作业内容");
      }
      // This has to come before the set below, which would otherwise replace the answer handed in
      // earlier.
      if (campHomework(call, course)?.my) throw new Refusal("作业已提交");
      campAnswers(call).set(id, answer);
    }
    finish(call, id, "homework");
  }),

  "/Clock/workInfo": signedIn((call) => {
    const id = requiredNumber(call.body, "content_id");
    const task = clockTask(call, id);
    if (task.way !== 1) throw new Refusal("今天的任务不是作业");
    const mine = clockInOf(call, id);
    // Until the student has clocked in, my is null and only the task itself is shown.
    return { ...writtenTask(id), my: mine ? reviewed(id, mine) : null };
  }),

  "/Clock/homeWorkSubmit": signedIn((call) =>
    clockIn(call, requiredNumber(call.body, "content_id"), {
      content: textOf(call.body, "content"),
      file_url: textOf(call.body, "file_url"),
    }),
  ),
});
