/** The school's question banks: chapters, and the questions in them. */
import type {
  QuestionOption,
  QuestionType,
} from "../../src/common/api/question";
import { products } from "../catalogue/products";
import { randomFrom, shuffled } from "../random";
import { topics, type Subject, type Topic } from "./facts";
import { awkward, everyType, optionsOf, type WrittenQuestion } from "./written";

/**
 * The id is also the start of the ids of the bank's chapters, see addChapter.
 */
export interface Bank {
  id: number;
  name: string;
  subject: Subject;
  /** Who may practise: everybody, buyers, or members. */
  opens: "free" | "sold" | "members";
  /** So many days after the school has first told of it. */
  exam?: { name: string; days: number };
  watermark?: string;
}

export const banks: Bank[] = [
  {
    id: 501,
    name: "教师资格证·综合素质",
    subject: "teacher",
    opens: "free",
    exam: { name: "教师资格考试笔试", days: 58 },
  },
  { id: 502, name: "初级会计实务", subject: "accounting", opens: "sold" },
  {
    id: 503,
    name: "护士执业资格",
    subject: "nursing",
    opens: "members",
    exam: { name: "护士执业资格考试", days: 121 },
    watermark: "启明网校",
  },
  // 40 chapters of 49 sections each: long lists must stay quick.
  { id: 504, name: "公务员常识题海", subject: "general", opens: "free" },
];

/**
 * From the catalogue's subjects to those that have topics here; a shop bank with another subject
 * gets general questions.
 */
const subjects: Record<string, Subject> = {
  teacher: "teacher",
  accounting: "accounting",
  nurse: "nursing",
};

/** The shop has more. They join a student's banks when they are taken up. */
export const shopBanks: Bank[] = products
  .filter(({ type, id }) => type === 5 && !banks.some((bank) => bank.id === id))
  .map(({ id, subject, card }) => ({
    id,
    name: card.name,
    subject: subjects[subject] ?? "general",
    opens: "sold",
  }));

export interface Chapter {
  id: number;
  bankId: number;
  /** 0 for a top-level chapter. */
  parentId: number;
  name: string;
  isTrial: boolean;
}

/**
 * The answer holds option letters, or t or f for a true-or-false question made from a topic.
 * Sub-questions are whole questions themselves, with ids that findQuestion can take apart.
 */
export interface Question {
  id: number;
  bankId: number;
  chapterId: number;
  type: QuestionType;
  /** Stem or material, HTML. */
  stem: string;
  options: QuestionOption[];
  answer: string[];
  analysis: string;
  keywords: string[];
  voice: string;
  children: Question[];
  /** The material question of a sub-question. */
  parentId: number;
}

/** A question before anybody has asked for it: its text is made then. */
interface Entry {
  id: number;
  bankId: number;
  chapterId: number;
  type: QuestionType;
  write: () => WrittenQuestion;
}

/**
 * Writes a question from a topic's right and wrong statements. The id seeds the random numbers, so
 * a question reads the same each time it is made. The order of the draws matters: one more call of
 * random changes the texts that follow from it.
 */
function writeFromTopic(
  { name, right, wrong }: Topic,
  type: QuestionType,
  id: number,
): WrittenQuestion {
  const random = randomFrom(id);
  const [trueOnes, falseOnes] = [
    shuffled(right, random),
    shuffled(wrong, random),
  ];
  const analysis = `<p>本题考查${name}。${trueOnes[0]}；而“${falseOnes[0]}”的说法是错误的，复习时注意区分。</p>`;
  if (type === 3) {
    const isTrue = random() < 0.5;
    const [statement] = isTrue ? trueOnes : falseOnes;
    return {
      type,
      stem: `<p>${statement}。</p>`,
      answer: [isTrue ? "t" : "f"],
      analysis,
    };
  }
  // About four in ten questions of type 1 ask for the wrong statement; the two lists then swap
  // roles. Other types skip this draw.
  const asksForWrong = type === 1 && random() < 0.4;
  const [wanted, others] = asksForWrong
    ? [falseOnes, trueOnes]
    : [trueOnes, falseOnes];
  // One right option for type 1, two or three for the others. The next lines fill up to four: 1
  // and 3, 2 and 2, or 3 and 1, if the topic has enough statements.
  const count = type === 1 ? 1 : 2 + Math.floor(random() * 2);
  const chosen = wanted.slice(0, count);
  const options = shuffled([...chosen, ...others.slice(0, 4 - count)], random);
  // The options travel as one text, so a statement must not contain the dividing bar. Letters
  // follow the shuffled places: chosen statements in second and fourth place give B and D.
  return {
    type,
    stem: `<p>关于${name}，下列说法${asksForWrong ? "错误" : "正确"}的${type === 1 ? "是" : "有"}（　　）。</p>`,
    options: options.join("|"),
    answer: options.flatMap((option, i) =>
      chosen.includes(option) ? String.fromCharCode(65 + i) : [],
    ),
    analysis,
  };
}

const chapterById = new Map<number, Chapter>();
/**
 * Keyed by bank id for top-level chapters and by chapter id for sections, so the two kinds of id
 * must not meet.
 */
const childrenOf = new Map<number, Chapter[]>();
const entries = new Map<number, Entry>();
const idsOfChapter = new Map<number, number[]>();
/**
 * Ten questions run through it once: five of type 1, two each of 2 and 3, and one of 8.
 */
const typePattern: QuestionType[] = [1, 1, 3, 1, 2, 1, 3, 2, 1, 8];

function addChapter(
  bankId: number,
  parentId: number,
  position: number,
  name: string,
  isTrial = false,
): Chapter {
  // Position 2 in bank 501 gives 50102, and its first section 5010201. Positions must stay below
  // 100: 101 in bank 501 would give 50201, the first chapter of bank 502.
  const id = (parentId || bankId) * 100 + position;
  const chapter = { id, bankId, parentId, name, isTrial };
  chapterById.set(id, chapter);
  const siblings = childrenOf.get(parentId || bankId);
  if (siblings) siblings.push(chapter);
  else childrenOf.set(parentId || bankId, [chapter]);
  return chapter;
}

function addQuestions(
  { id: chapterId, bankId }: Chapter,
  questions: { type: QuestionType; write: (id: number) => WrittenQuestion }[],
): void {
  const ids = questions.map(({ type, write }) => {
    // Ids follow the order of building, since the map grows by one before the next is taken. A
    // chapter put in earlier shifts the later ids, and with them the texts seeded by them.
    const id = 10001 + entries.size;
    entries.set(id, { id, bankId, chapterId, type, write: () => write(id) });
    return id;
  });
  idsOfChapter.set(chapterId, ids);
}

function fromTopics(list: readonly Topic[], count: number) {
  return Array.from({ length: count }, (_, i) => {
    const type = typePattern[i % typePattern.length] ?? 1;
    const topic = list[i % list.length];
    // An empty list ends here, because a remainder by 0 is NaN and finds no topic.
    if (!topic) throw new Error("No topic to ask about");
    return { type, write: (id: number) => writeFromTopic(topic, type, id) };
  });
}

function fromWritten(list: WrittenQuestion[]) {
  return list.map((question) => ({
    type: question.type,
    write: () => question,
  }));
}

const sectionNames = [
  "核心概念",
  "基本特征",
  "典型例题",
  "常见误区",
  "案例分析",
  "真题演练",
  "考点速记",
  "专项突破",
  "易混辨析",
  "综合提升",
  "模拟测试",
  "查漏补缺",
  "考前必做",
];

/**
 * The second topic gets 4 sections, the third 5, and so on, with ten questions to a section. In a
 * bank that is not free, the first topic and its sections are the trial. Bank 501 starts at
 * position 2 and has a chapter at 8, so its subject has room for six topics.
 */
function addTopicChapters(bank: Bank, firstPosition: number): void {
  topics[bank.subject].forEach((topic, i) => {
    const isTrial = i === 0 && bank.opens !== "free";
    const top = addChapter(bank.id, 0, firstPosition + i, topic.name, isTrial);
    // The first chapter has more sections than fit on one page.
    sectionNames.slice(0, i === 0 ? 13 : 3 + i).forEach((name, j) => {
      const section = addChapter(bank.id, top.id, j + 1, name, isTrial);
      addQuestions(section, fromTopics([topic], 10));
    });
  });
}

// Runs once, when the module loads, and registers questions without writing their texts. Bank 504
// alone has 40 * 49 * 3 = 5880 of them.
for (const bank of [...banks, ...shopBanks]) {
  const all = topics[bank.subject];
  if (bank.id === 501) {
    addQuestions(addChapter(501, 0, 1, "题型全览"), fromWritten(everyType));
    addTopicChapters(bank, 2);
    addQuestions(addChapter(501, 0, 8, "图表与公式"), fromWritten(awkward));
    addQuestions(addChapter(501, 0, 9, "千题冲刺"), fromTopics(all, 1000));
    ["一", "二", "三"].forEach((n, i) =>
      addQuestions(
        addChapter(501, 0, 10 + i, `考前模拟专练（${n}）`),
        fromTopics(all, 20),
      ),
    );
  } else if (bank.id === 504) {
    for (let i = 1; i <= 40; i += 1) {
      const top = addChapter(504, 0, i, `常识专项 ${i}`);
      for (let j = 1; j <= 49; j += 1) {
        const section = addChapter(504, top.id, j, `第 ${j} 组`);
        addQuestions(section, fromTopics(all, 3));
      }
    }
  } else {
    addTopicChapters(bank, 1);
  }
}

/** Chapters by name of what tests look for in them. */
export const sampleChapters = {
  everyType: 50101,
  awkward: 50108,
  thousand: 50109,
};

/**
 * Sub-questions count from here, ten ids to a parent: the third one of 10003 is 1100032. Parents'
 * own ids must stay below this number, and a question can have ten children at most.
 */
const childIds = 1_000_000;
/**
 * Texts already made. Callers get the same object again, so a change to it would show everywhere.
 */
const made = new Map<number, Question>();

/**
 * The type comes from the written text, not from the entry: a child is passed its parent's entry,
 * which just lends it bank and chapter.
 */
function complete(
  id: number,
  entry: Entry,
  written: WrittenQuestion,
  parentId = 0,
): Question {
  return {
    id,
    bankId: entry.bankId,
    chapterId: entry.chapterId,
    type: written.type,
    stem: written.stem,
    options: optionsOf(written),
    answer: written.answer,
    analysis: written.analysis,
    keywords: written.keywords ?? [],
    voice: written.voice ?? "",
    children: (written.children ?? []).map((child, i) =>
      complete(childIds + id * 10 + i, entry, child, id),
    ),
    parentId,
  };
}

/** Finds a question or sub-question by its id. */
export function findQuestion(id: number): Question | undefined {
  if (id >= childIds) {
    // Undoes the numbering: 1100032 leads to 10003, whose children are then searched. The
    // recursion also finds children of children.
    const parent = findQuestion(Math.floor((id - childIds) / 10));
    return parent?.children.find((child) => child.id === id);
  }
  const entry = entries.get(id);
  if (!entry) return undefined;
  let question = made.get(id);
  if (!question) {
    question = complete(id, entry, entry.write());
    made.set(id, question);
  }
  return question;
}

export function findBank(id: number): Bank | undefined {
  return [...banks, ...shopBanks].find((bank) => bank.id === id);
}

export function findChapter(id: number): Chapter | undefined {
  return chapterById.get(id);
}

/** The sections of a chapter, or the chapters of a bank. */
export function chaptersUnder(id: number): Chapter[] {
  return childrenOf.get(id) ?? [];
}

/** The ids of all questions of a chapter with its sections, or of a bank. */
export function questionIdsUnder(id: number): number[] {
  // A chapter with questions of its own answers with its stored list, and sections below it are
  // not looked at. Copy that list before sorting or changing it. An unknown id gives an empty one.
  return (
    idsOfChapter.get(id) ??
    chaptersUnder(id).flatMap((chapter) => questionIdsUnder(chapter.id))
  );
}

/** Ids of a bank's questions of some types; papers are put together from them. */
export function questionIdsOfType(
  bankId: number,
  types: QuestionType[],
): number[] {
  // The entries know their types, so no text is written for this. Sub-questions are not among
  // them.
  return questionIdsUnder(bankId).filter((id) => {
    const entry = entries.get(id);
    return entry !== undefined && types.includes(entry.type);
  });
}
