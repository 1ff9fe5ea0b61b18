/** What the school sets as homework, what students have handed in, and what the teacher says of it later. */
import type {
  ClockHomeworkAnswer,
  ClockHomeworkTask,
} from "../../src/common/api/clock";
import type {
  CampHomework,
  CampHomeworkAnswer,
  CampPoints,
} from "../../src/common/api/train_camp";
import { studyRecord } from "../question_bank/access";
import { scoreOf } from "../question_bank/wire";
import { userState, type UserCall } from "../school";
import { doneOf, type CampCourse } from "./camp_days";

/* ---------- in writing ---------- */

const tasks = [
  "用自己的话总结今天所学的三个要点，并举一个生活中的例子。\n可以上传手写笔记的照片，也可以上传一段讲解视频。",
  "整理一页错题笔记：写出错因、正确思路和下次的提醒。",
  "把今天最难的一个考点讲给家人听，再写下他们问了你什么。",
];

/**
 * The remainder picks the text, so the tasks repeat and the index stays inside the list: with
 * three tasks, id 7 gives 1, the second one. Picture, video and audio are the same for all.
 */
export const writtenTask = (id: number): ClockHomeworkTask => ({
  work_content: tasks[id % tasks.length]!,
  img_urls: ["/pictures/poster/teacher-600x600.png"],
  video: { url: "/media/homework.mp4" },
  audio: { url: "/media/homework.mp3", original_name: "老师的作业提示" },
});

/**
 * In milliseconds, to be added to the time of handing in.
 */
const reviewTakes = 3 * 60_000;

/** The teacher needs some minutes. */
function review(id: number, at: number): Omit<ClockHomeworkAnswer, "content"> {
  // Worked out from the clock at every reading, so no timer or stored status is needed. Once
  // reviewed, the score depends on the id alone: 85, 90 or 95, and 90 for id 7.
  const isReviewed = Date.now() >= at + reviewTakes;
  return {
    status: isReviewed ? 2 : 1,
    score: isReviewed ? 85 + (id % 3) * 5 : 0,
    remark: isReviewed ? "要点完整，例子再具体一些会更好。继续加油！" : "",
    file_url: [],
  };
}

/**
 * Joins what the student handed in with what the teacher says by now. `at` is the time of handing
 * in, in milliseconds.
 */
export function reviewed(
  id: number,
  { at, content, file_url }: { at: number; content: string; file_url: string },
): ClockHomeworkAnswer {
  // Splitting an empty text would give a list with one empty address, hence the check.
  const files = file_url ? file_url.split(",") : [];
  // The files must come after the spread, which brings an empty `file_url` of its own.
  return { ...review(id, at), content, file_url: files };
}

/* ---------- of training camps ---------- */

/** By courses. */
export const campAnswers = userState(
  () => new Map<number, { content: string; file_url: string }>(),
);

/**
 * Null until the homework is done. Work in writing goes through `reviewed` and waits for the
 * teacher; any other kind takes its score from a practice and is finished at once.
 */
export function campAnswer(
  call: UserCall,
  { id, homework }: CampCourse,
): CampHomeworkAnswer | null {
  const at = doneOf(call, id).homework;
  if (!at) return null;
  if (homework === 1) {
    // Homework can count as done without a stored answer; then this sample text stands in, with no
    // files.
    const answer = campAnswers(call).get(id) ?? {
      content: "今天学到了三个要点，已经整理成笔记。",
      file_url: "",
    };
    return { id, practice_id: 0, ...reviewed(id, { at, ...answer }) };
  }
  // The latest practice for this course that was submitted; one still open is passed over.
  const practice = studyRecord(call).practices.findLast(
    ({ type, targetId, submittedAt }) =>
      type === "traincamp" && targetId === id && submittedAt,
  );
  return {
    id,
    practice_id: practice?.id ?? 0,
    // Nobody needs to look at questions.
    status: 2,
    score: practice ? scoreOf(practice).score : 0,
    remark: "系统已自动批改",
    content: "",
    file_url: [],
  };
}

/**
 * The task together with the student's own answer, or null where the course sets no homework.
 */
export function campHomework(
  call: UserCall,
  course: CampCourse,
): CampHomework | null {
  const { id, homework, questionIds } = course;
  if (!homework) return null;
  return {
    ...writtenTask(id),
    work_way: homework,
    question_ids: questionIds.join(","),
    my: campAnswer(call, course),
  };
}

/* ---------- quizzes ---------- */

/** Right answers stand in braces. */
const quizzes: Record<string, string> = {
  teacher:
    "<p>“不愤不启，不悱不发”是{孔子}提出的启发式教学思想。</p><p>近代最早的教育学著作《大教学论》出自{夸美纽斯}，他还系统论述了{班级授课制}。</p><p>杜威主张“教育即{生活}”。</p>",
  other:
    "<p>刚学完时遗忘{最快}，所以当天就要{复习}一次。</p><p>做错的题要写下{错因}，隔几天再做一遍。</p>",
};

/**
 * By courses, like `campAnswers`. `points` is the text with the answers filled in.
 */
export const quizAnswers = userState(
  () => new Map<number, { inputs: string[]; points: string }>(),
);

/**
 * Makes two texts from one source: one with numbered gaps to fill in, one with the answers in
 * bold. Subjects without a quiz of their own get the general one.
 */
export function campQuiz(
  call: UserCall,
  { id, title, kind, period }: CampCourse,
): CampPoints {
  const text = quizzes[period.product.subject] ?? quizzes.other!;
  const mine = quizAnswers(call).get(id);
  let count = 0;
  // The first {…} becomes ____#1____, the next ____#2____. The counting happens during this
  // replacement, so it must run before `count` is returned. The short match `.+?` keeps two
  // answers in one paragraph apart; a greedy one would swallow the text between them.
  const content = text.replace(/\{.+?\}/g, () => `____#${(count += 1)}____`);
  const points = text.replace(/\{(.+?)\}/g, "&nbsp;<b>$1</b>&nbsp;");
  // A quiz that is done but has no stored answers shows a placeholder and the solved text; one
  // that is not done shows nothing.
  const isDone = doneOf(call, id).quiz > 0;
  return {
    name: title,
    attr_title: kind.startsWith("live") ? "直播课" : "录播课",
    content,
    input_count: count,
    user_input: mine?.inputs ?? (isDone ? ["已完成"] : []),
    user_points: mine?.points ?? (isDone ? points : ""),
    points,
  };
}
