/** What is kept of looks at words, reviews, practices and tests: which words they had, and how they were answered. */
import type {
  VocabularyLevel,
  VocabularyTestReport,
} from "../../src/common/api/word";
import {
  Refusal,
  requiredNumber,
  schoolState,
  type SampleUser,
  type UserCall,
} from "../school";
import { shuffled } from "../random";
import type { Word, WordBook } from "./books";

interface Log {
  id: number;
  user: SampleUser;
  book: WordBook;
  kind: "look" | "review" | "practice" | "test";
  words: Word[];
  /** By how the word was asked for and its id: a lesson has it chosen and written. Each counts once. */
  answers: Map<string, boolean>;
}

const logs = schoolState((): Log[] => []);

export function openLog(
  { school, user }: UserCall,
  book: WordBook,
  kind: Log["kind"],
  words: Word[],
): Log {
  const all = logs(school);
  const log = {
    id: 70_001 + all.length,
    user,
    book,
    kind,
    words,
    answers: new Map(),
  };
  all.push(log);
  return log;
}

export function findLog(call: UserCall<{ log_id?: unknown }>): Log {
  const id = requiredNumber(call.body, "log_id");
  const log = logs(call.school).find((each) => each.id === id);
  if (log?.user.id !== call.user.id) throw new Refusal("学习记录不存在");
  return log;
}

/**
 * Looks in a practice and in a review are asked for alike. A practice will tell of the answer, a review has nothing but
 * the look: the list that the student got last with this word says which it is.
 */
export function isPractising({ school, user }: UserCall, word: Word): boolean {
  const list = logs(school).findLast(
    ({ kind, user: student, words }) =>
      (kind === "practice" || kind === "review") &&
      student.id === user.id &&
      words.includes(word),
  );
  return list?.kind === "practice";
}

/* ---------- the test of how many words one knows ---------- */

const enough = 35;

/** One word from each stretch of the book, from its easiest words to its hardest. */
export function drawTest({ words }: WordBook): Word[] {
  const byLength = [...words].sort((a, b) => a.name.length - b.name.length);
  const count = Math.min(enough, words.length);
  return Array.from({ length: count }, (_, i) => {
    const [from, to] = [i, i + 1].map((n) =>
      Math.floor((n * words.length) / count),
    );
    return shuffled(byLength.slice(from, to), Math.random)[0]!;
  });
}

export function testStep({ id, words }: Log, at: number) {
  const word = words[at];
  if (!word) throw new Refusal("测试已完成，请查看报告");
  return {
    word: {
      id: word.id,
      name: word.name,
      analysis: { analyzer: { phonetic: word.phonetics[0] } },
    },
    log_id: id,
    end_status: at === words.length - 1 ? 1 : 0,
  };
}

export function latestTest(
  { school, user }: UserCall,
  { product }: WordBook,
): Log {
  const test = logs(school).findLast(
    ({ kind, book, user: taker }) =>
      kind === "test" && taker.id === user.id && book.product.id === product.id,
  );
  if (!test) throw new Refusal("请先开始测试");
  return test;
}

const levels: [from: number, level: VocabularyLevel, advice: string][] = [
  [91, "专家", "这本词书的单词你几乎都认识，可以换一本更难的了。"],
  [75, "高级", "大部分单词你已经认识，把剩下的难词补齐就好。"],
  [60, "中级", "常用单词已经掌握，接下来重点攻克较长的单词。"],
  [40, "初级", "基础已经有了，每天学一组新词，进步会很快。"],
  [0, "入门", "从第一单元开始，每天学一点，并按时复习。"],
];

export function testReport({ kind, book, answers }: Log): VocabularyTestReport {
  if (kind !== "test") throw new Refusal("测试报告不存在");
  if (!answers.size) throw new Refusal("还没有作答，无法生成报告");
  const right = [...answers.values()].filter(Boolean).length;
  const share = right / answers.size;
  const accuracy = Math.round(share * 100);
  const [, level, advice] = levels.find(([from]) => accuracy >= from)!;
  return {
    accuracy,
    // Those answered stand for the whole book.
    correct_count: Math.round(share * book.words.length),
    test_total_count: answers.size,
    total_count: book.words.length,
    vocabulary_level: level,
    vocabulary_level_title: level,
    vocabulary_level_desc: advice,
    rec_product_desc:
      "每天坚持学习和复习，过一段时间再来测一次，看看进步了多少。",
  };
}
