/** Past and mock papers, and everything else that names a fixed list of questions. */
import { randomFrom, shuffled } from "../random";
import type { PaperSection, QuestionType } from "../../src/common/api/question";
import {
  findQuestion,
  questionIdsOfType,
  questionIdsUnder,
  sampleChapters,
} from "./banks";
import { products } from "../catalogue/products";
import { dayText, daysBetween, daysFromNow } from "../dates";
import type { PracticePlan } from "./study_record";

type SectionPlan = [types: QuestionType[], count: number, points: number];

export interface Paper {
  id: number;
  bankId: number;
  /** A paper of a past exam, or a mock paper. */
  kind: "past" | "mock";
  title: string;
  desc: string;
  /** To whom it opens: whoever has the bank, members, or its buyers. */
  opens: "bank" | "members" | "buyers";
  price: number;
  minutes: number;
  sold: number;
  plan: SectionPlan[];
}

const typeNames: Record<QuestionType, string> = {
  1: "单选题",
  2: "多选题",
  3: "判断题",
  4: "简答题",
  5: "填空题",
  6: "写作题",
  7: "论述题",
  8: "不定项选择题",
  9: "材料题",
};

const small: SectionPlan[] = [
  [[1], 6, 8],
  [[2], 3, 12],
  [[3], 4, 4],
];
const everyType: SectionPlan[] = [
  [[1], 4, 4],
  [[3], 2, 2],
  [[2, 8], 2, 5],
  [[5, 4], 2, 10],
  [[9], 2, 10],
  [[6, 7], 1, 30],
];
const long: SectionPlan[] = [
  [[1], 120, 0.5],
  [[2], 40, 0.5],
  [[3], 40, 0.5],
];

function paper(
  id: number,
  bankId: number,
  kind: Paper["kind"],
  title: string,
  more: Partial<Paper> = {},
): Paper {
  return {
    id,
    bankId,
    kind,
    title,
    desc: "依据最新考试大纲整理，题量与难度贴近真实考试，建议在规定时间内独立完成。",
    opens: "bank",
    price: 0,
    minutes: 60,
    sold: (id * 37) % 900,
    plan: small,
    ...more,
  };
}

const year = new Date().getFullYear();

export const papers: Paper[] = [
  ...Array.from({ length: 12 }, (_, i) =>
    paper(
      3001 + i,
      501,
      "past",
      `${year - 1 - Math.floor(i / 2)} 年${i % 2 ? "上" : "下"}半年教师资格考试《综合素质》真题`,
      i === 1 || i === 2 ? { opens: "buyers", price: 9.9 } : { minutes: 120 },
    ),
  ),
  paper(3021, 501, "mock", "《综合素质》全题型模拟卷", {
    plan: everyType,
    minutes: 120,
  }),
  paper(3022, 501, "mock", "《综合素质》考前冲刺卷（会员）", {
    opens: "members",
  }),
  paper(3023, 501, "mock", "《综合素质》名师押题卷", {
    opens: "buyers",
    price: 19.9,
  }),
  paper(3024, 501, "mock", "《综合素质》200 题大模考", {
    plan: long,
    minutes: 180,
  }),
  paper(3025, 501, "mock", "《综合素质》限时一分钟小测", {
    plan: [[[1], 3, 10]],
    minutes: 1,
    desc: "",
  }),
  paper(3031, 502, "past", `${year - 1} 年初级会计实务真题`),
  paper(3032, 502, "mock", "初级会计实务模拟卷（一）"),
  paper(3041, 503, "past", `${year - 1} 年护士执业资格专业实务真题`),
  paper(3042, 503, "mock", "护士执业资格模拟卷（一）"),
];

/** The sections of a paper, always with the same questions. */
export function sectionsOf({ id, bankId, plan }: Paper): PaperSection[] {
  const random = randomFrom(id);
  let index = 0;
  return plan.map(([types, count, score]) => ({
    name: types.map((type) => typeNames[type]).join("、"),
    score: count * score,
    children: shuffled(questionIdsOfType(bankId, types), random)
      .slice(0, count)
      .map((question_id) => ({
        question_id,
        index: index++,
        score,
        // Tells the answer card that the question has parts.
        material_id: types.includes(9) ? question_id : 0,
      })),
  }));
}

export function planPaper(paper: Paper): PracticePlan {
  const sections = sectionsOf(paper);
  return {
    type: "exam",
    bankId: paper.bankId,
    targetId: paper.id,
    title: paper.title,
    sections,
    questionIds: sections.flatMap(({ children }) =>
      children.map(({ question_id }) => question_id),
    ),
  };
}

export function paperTypes(
  paper: Paper,
): { typename: string; count: number }[] {
  const counts = new Map<string, number>();
  for (const { children } of sectionsOf(paper)) {
    for (const { question_id } of children) {
      const type = findQuestion(question_id)?.type ?? 1;
      counts.set(typeNames[type], (counts.get(typeNames[type]) ?? 0) + 1);
    }
  }
  return [...counts].map(([typename, count]) => ({ typename, count }));
}

/** A fixed choice of questions, the same for the same seed. */
export function pickFixed(
  ids: number[],
  count: number,
  seed: number,
): number[] {
  return shuffled(ids, randomFrom(seed)).slice(0, count);
}

/* ---------- daily practice ---------- */

const firstDay = "2020-01-01";

export function daySet(bankId: number, day: string) {
  const id = bankId * 100_000 + daysBetween(firstDay, day);
  const [, month, date] = day.split("-").map(Number);
  return {
    id,
    bankId,
    day,
    name: `每日一练 ${month}月${date}日`,
    questionIds: pickFixed(questionIdsOfType(bankId, [1, 2, 3]), 10, id),
  };
}

export function findDaySet(id: number) {
  const start = daysBetween(firstDay, dayText(daysFromNow(0)));
  const daysAgo = start - (id % 100_000);
  return daySet(Math.floor(id / 100_000), dayText(daysFromNow(-daysAgo)));
}

/* ---------- questions that other products bring along ---------- */

export interface QuestionList {
  id: number;
  name: string;
  questionIds: number[];
}

const all = questionIdsUnder(sampleChapters.everyType);

/** Sheets of the exercise packs. */
export const exerciseSheets: QuestionList[] = [
  { id: 8101, name: "综合素质必刷题（一）", questionIds: all },
  {
    id: 8102,
    name: "教育法规专项练习",
    questionIds: pickFixed(questionIdsOfType(501, [1, 3]), 12, 8102),
  },
  { id: 8103, name: "整理中的习题单", questionIds: [] },
];

const unitsOf = (setId: number, names: string[]): QuestionList[] =>
  names.map((name, i) => {
    const id = setId * 100 + i + 1;
    const questionIds = pickFixed(
      questionIdsOfType(503, [1, 2, 3]),
      9 + (i % 10),
      id,
    );
    return { id, name, questionIds };
  });

const years = Array.from({ length: 23 }, (_, i) => `${2025 - i} 年真题精选`);

/** Units of question sets; one set has many. */
export const questionSetUnits: QuestionList[] = [
  ...unitsOf(
    801,
    [1, 2, 3].map((n) => `第 ${n} 单元 历年真题精选`),
  ),
  ...unitsOf(80001, years),
];

/** Sets without units of their own share those of the first. */
export function unitsOfSet(setId: number): QuestionList[] {
  const isOf = (set: number) => (unit: QuestionList) =>
    Math.floor(unit.id / 100) === set;
  const own = questionSetUnits.filter(isOf(setId));
  return own.length ? own : questionSetUnits.filter(isOf(801));
}

export interface ExamProduct extends QuestionList {
  minutes: number;
  /** What the report shows, in the server's codes. */
  scoreShow: 0 | 1;
  topicShow: 0 | 1 | 2;
  /** Marked by hand: no score until then. */
  isMarkedLater?: boolean;
  certificate?: string;
  /** How often it may be taken; without it any number of times. */
  attempts?: number;
  /** From one attempt to the next. */
  waitSeconds?: number;
  /** The first and the last day on which it may be taken, counted from today. */
  window?: [first: number, last: number];
}

function exam(
  id: number,
  name: string,
  more: Partial<ExamProduct> = {},
): ExamProduct {
  return {
    id,
    name,
    questionIds: pickFixed(questionIdsOfType(501, [1, 2, 3]), 10, id),
    minutes: 60,
    scoreShow: 1,
    topicShow: 1,
    ...more,
  };
}

/** Where exams of other subjects take their questions from. */
const examBanks: Record<string, number> = {
  accounting: 502,
  nurse: 503,
  civil: 504,
};

const limits: Record<number, Partial<ExamProduct>> = {
  100002: { attempts: 3, waitSeconds: 60 },
  100003: { attempts: 2, window: [-10, -3] },
  100004: { attempts: 1, window: [-1, 7] },
};

/** Online exams; the later ones hide something, or end with a certificate. */
export const examProducts: ExamProduct[] = [
  exam(1001, "二级建造师全真模拟考", {
    attempts: 3,
    waitSeconds: 60,
    questionIds: pickFixed(questionIdsOfType(504, [1, 2, 3]), 20, 1001),
  }),
  exam(1002, "师德师风在线考试", { scoreShow: 0, topicShow: 0 }),
  exam(1003, "教学设计阶段考试", {
    questionIds: all,
    isMarkedLater: true,
    topicShow: 2,
    minutes: 0,
  }),
  exam(1004, "岗前培训结业考试", {
    certificate: "/pictures/certificate/training.png",
  }),
  ...products
    .filter(({ type, id }) => type === 10 && id > 1004)
    .map(({ id, card, subject }) => {
      const bankId = examBanks[subject] ?? 501;
      const questionIds = pickFixed(
        questionIdsOfType(bankId, [1, 2, 3]),
        10,
        id,
      );
      return exam(id, card.name, { questionIds, ...limits[id] });
    }),
];
