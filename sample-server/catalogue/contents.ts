/** What products teach, and who teaches it. */
import type {
  CatalogChapter,
  CourseLesson,
} from "../../src/common/api/product";
import { questionSetUnits } from "../question_bank/papers";
import type { Product } from "./products";

interface Subject {
  teachers: string[];
  chapters: string[];
}

const subjects: Record<string, Subject> = {
  teacher: {
    teachers: ["李若宁", "周文清"],
    chapters: ["职业理念", "教育法律法规", "教师职业道德", "文化素养"],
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
const general: Subject = {
  teachers: ["赵启明"],
  chapters: ["入门导学", "重点精讲", "考前冲刺"],
};

export function subjectOf({ subject }: Product): Subject {
  return subjects[subject] ?? general;
}

const questionSet = 8;
const assessment = 12;

export function chaptersOf(product: Product): CatalogChapter[] {
  if (product.type === questionSet) {
    return questionSetUnits.map(({ id, name, questionIds }, i) => ({
      id,
      name,
      qnumber: questionIds.length,
      is_trial: i ? 0 : 1,
    }));
  }
  const names =
    product.type === assessment
      ? ["职业兴趣", "沟通能力", "抗压能力"]
      : subjectOf(product).chapters;
  return names.map((name, i) => ({
    id: product.id * 100 + i + 1,
    name,
    ...(product.type === assessment && { assess_number: 8 }),
  }));
}

const formats = [
  ["video", "视频", "18:24"],
  ["audio", "音频", "09:50"],
  ["text", "图文", ""],
] as const;

/** The lessons of one chapter, or of all. */
export function lessonsOf(product: Product, chapterId: number): CourseLesson[] {
  return chaptersOf(product)
    .filter(({ id }) => !chapterId || id === chapterId)
    .flatMap((chapter) =>
      formats.map(([file_type, file_type_name, time], i) => ({
        id: chapter.id * 10 + i + 1,
        name: `${chapter.name}（${["一", "二", "三"][i]}）`,
        file_type,
        file_type_name,
        time,
        process: "0%",
        is_see: 0,
      })),
    );
}
