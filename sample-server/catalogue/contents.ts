/** What products teach, and who teaches it. */
import type {
  CatalogChapter,
  CourseLesson,
} from "../../src/common/api/product";
import type { LessonMedia } from "../../src/common/api/study";
import { formatClock } from "../../src/common/utils/format";
import type { Owner } from "../payments";
import { unitsOfSet } from "../question_bank/papers";
import { Refusal, type Call } from "../school";
import { assessment, dimensionsOf } from "./assessment_papers";
import { lessonSeconds, lastStudied, moveTo, placeIn } from "./lesson_progress";
import { products, type Product } from "./products";

interface Subject {
  teachers: string[];
  /**
   * Order matters here: `chaptersOf` numbers chapters by position, so a title inserted in the
   * middle renumbers every later chapter and all of its lessons.
   */
  chapters: string[];
}

/**
 * Looked up by the `subject` of a product. A list of more than ten chapters, like the twelve of
 * `teacher`, also makes a course's first chapter longer in `lessonsOf`.
 */
const subjects: Record<string, Subject> = {
  teacher: {
    teachers: ["李若宁", "周文清"],
    chapters: [
      "职业理念",
      "教育法律法规",
      "教师职业道德",
      "文化素养",
      "阅读理解",
      "写作",
      "教育基础",
      "学生指导",
      "班级管理",
      "学科知识与运用",
      "教学设计",
      "教学实施与评价",
    ],
  },
  accounting: {
    teachers: ["陈思远"],
    chapters: ["会计概述", "资产", "负债与所有者权益", "收入、费用和利润"],
  },
  nurse: {
    teachers: ["李若宁", "许安然"],
    chapters: ["基础护理", "循环系统", "呼吸系统", "消化系统"],
  },
  english: {
    teachers: ["林一帆"],
    chapters: ["短对话", "长对话", "短文听力", "仔细阅读"],
  },
};
/**
 * Stands in for any subject without an entry above, so callers of `subjectOf` always get at least
 * one teacher and some chapters.
 */
const general: Subject = {
  teachers: ["赵启明"],
  chapters: ["入门导学", "重点精讲", "考前冲刺"],
};

export function subjectOf({ subject }: Product): Subject {
  return subjects[subject] ?? general;
}

const questionSet = 8;

/** A lesson a day, for more than a year: some five hundred. */
const dailyCourse = { id: 30103, stages: 10, lessons: 50 };

/**
 * Question sets and assessments bring ids from their own units and dimensions. Everything else
 * gets ids computed from the product's number, and only those can be traced back to the product by
 * division, as `findLesson` does.
 */
export function chaptersOf(product: Product): CatalogChapter[] {
  if (product.type === questionSet) {
    return unitsOfSet(product.id).map(({ id, name, questionIds }, i) => ({
      id,
      name,
      qnumber: questionIds.length,
      is_trial: i ? 0 : 1,
    }));
  }
  if (product.type === assessment) {
    return dimensionsOf(product).map(({ id, name, questions }) => ({
      id,
      name,
      assess_number: questions.length,
    }));
  }
  const names =
    product.id === dailyCourse.id
      ? Array.from({ length: dailyCourse.stages }, (_, i) => `第 ${i + 1} 阶段`)
      : subjectOf(product).chapters;
  // Product 301 gets chapters 30101, 30102 and so on. Two digits are set aside for the position,
  // so a 100th chapter would run into the numbers of product 302.
  return names.map((name, i) => ({
    id: product.id * 100 + i + 1,
    name,
  }));
}

/**
 * `lessonsOf` picks from this list and from `topics` with the same index, so both need the same
 * length and order: a video is always named as the first topic.
 */
const formats = [
  ["video", "视频", formatClock(lessonSeconds)],
  ["audio", "音频", formatClock(lessonSeconds)],
  ["text", "图文", ""],
  ["live_video", "直播回放", "1:32:08"],
  ["word", "文档", ""],
] as const;

const opening = ["开课第一讲：怎样用好这门课", "备考时间表", "考情与题型分析"];
const topics = ["考点梳理", "听讲巩固", "要点速记", "直播答疑", "课后讲义"];

/** The lessons of one chapter, or with 0 those of the course as a whole. The first ones are open for trial. */
export function lessonsOf(
  product: Product,
  chapterId: number,
  call?: Call,
): CourseLesson[] {
  const chapters = chaptersOf(product);
  // This is -1 both for chapter 0 and for an unknown chapter. The count below tells them apart:
  // the first gets the opening lessons, the second an empty list.
  const place = chapters.findIndex(({ id }) => id === chapterId);
  const [first] = chapters;
  // The opening chapter of a long course is long itself.
  const count = !chapterId
    ? opening.length
    : place < 0
      ? 0
      : product.id === dailyCourse.id
        ? dailyCourse.lessons
        : chapterId === first?.id && chapters.length > 10
          ? 13
          : 4;
  return Array.from({ length: count }, (_, i) => {
    // Every chapter begins with another kind of lesson.
    const kind = (i + Math.max(place, 0)) % formats.length;
    const [file_type, file_type_name, time] = formats[kind]!;
    // Topics repeat after five lessons, and this suffix keeps the names distinct. In a chapter of
    // 13, index 4 has none, index 5 gets （2） and index 12 gets （3）.
    const part = i < topics.length ? "" : `（${Math.floor(i / 5) + 1}）`;
    // Chapter 30101 has lessons 3010101, 3010102 and so on; the opening lessons of product 301
    // start at 3010001. Dividing by 10,000 gives 301 for both, which `findLesson` relies on.
    const id = (chapterId || product.id * 100) * 100 + i + 1;
    // Progress stays at 0% unless a call with a signed-in user is passed. The trial flag goes to
    // the first opening lesson and to the first lesson of the first chapter, since `place` is
    // below 1 for just these.
    return {
      id,
      name: chapterId
        ? `${chapters[place]?.name}：${topics[kind]}${part}`
        : opening[i]!,
      file_type,
      file_type_name,
      time,
      process: `${call?.user ? placeIn({ ...call, user: call.user }, id).seen : 0}%`,
      is_see: i === 0 && place < 1 ? 1 : 0,
    };
  });
}

/**
 * Opening lessons come first, then the chapters in order. No call is passed on, so `process` is 0%
 * throughout; use this for ids, names and counts, not for progress.
 */
export function allLessonsOf(product: Product): CourseLesson[] {
  return [0, ...chaptersOf(product).map(({ id }) => id)].flatMap((chapter) =>
    lessonsOf(product, chapter),
  );
}

const course = 3;

function findLesson(id: number): CourseLesson {
  // A lesson's number begins with its course's.
  const product = products.find(
    (each) => each.type === course && each.id === Math.floor(id / 10_000),
  );
  // The whole course is generated again and searched, so a number that merely has the right
  // beginning, such as one past a chapter's end, is refused too.
  const lesson =
    product && allLessonsOf(product).find((each) => each.id === id);
  if (!lesson) throw new Refusal("课时不存在");
  return lesson;
}

const files: Record<string, string> = {
  video: "lesson.mp4",
  audio: "lesson.mp3",
  word: "讲义.pdf",
};

export function lessonMedia({ school, user }: Call, id: number): LessonMedia {
  const { file_type, name } = findLesson(id);
  // Text and live replays have no entry, which leaves `url` empty: a text travels in `content`, a
  // replay in `video`.
  const file = files[file_type];
  const place = user && placeIn({ school, user }, id);
  return {
    id,
    file_type,
    url: file ? `/media/${file}` : "",
    last_time: place?.second ?? 0,
    total_process: place?.seen ?? 0,
    content:
      file_type === "text"
        ? `<h3>${name}</h3><p>先读大纲，再做真题，最后回到课本查漏补缺。</p>`
        : "",
    video:
      file_type === "live_video"
        ? { video_id: id, player_token: "sample" }
        : null,
  };
}

/** Where to go on in a course. */
export function lastPlaceOf(owner: Owner, product: Product) {
  const lesson = lastStudied(owner, allLessonsOf(product));
  if (!lesson) return null;
  // Undoes the numbering of `lessonsOf`: 3010203 gives chapter 30102, while the opening lesson
  // 3010001 gives 30100. That equals the product's number times 100 and is reported as 0, the
  // value by which `lessonsOf` knows the opening lessons.
  const chapter = Math.floor(lesson.id / 100);
  return {
    last_source_id: lesson.id,
    last_time: placeIn(owner, lesson.id).second,
    catalog_id: chapter === product.id * 100 ? 0 : chapter,
  };
}

/** Takes the report of a player, and gives a picture to whoever has heard or seen a lesson out. */
export function study(owner: Owner, id: number, second: number): string | null {
  // Looked up before anything is recorded, so a report for an unknown lesson is refused without
  // leaving progress behind.
  const { file_type } = findLesson(id);
  // What is read is done once it is open.
  const isRead = file_type === "text";
  const isFinished = moveTo(owner, id, second, isRead ? 0 : lessonSeconds);
  return isFinished && !isRead ? "/pictures/praise/lesson.png" : null;
}
