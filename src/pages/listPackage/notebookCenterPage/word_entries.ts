/** What the study home leads to besides today's words, and who may go there. */
import type { WordTodayTask } from "@/common/api/word";
import type { EntryParams } from "@/common/utils/navigation";
import { memberCentre } from "@/common/utils/main_pages";
import { wordPages } from "../words/word_pages";

export interface WordEntry {
  name: string;
  /** Of its picture. */
  icon: string;
  group: keyof WordTodayTask["btn_power"];
  page: string;
  params: (id: number) => EntryParams;
}

const modes = [
  ["eglishExplain", "看英选义"],
  ["chinesechose", "中文选词"],
  ["wordexplan", "听音选义"],
  ["fillword", "填空拼写"],
  ["wordmoxie", "单词默写"],
  ["followread", "跟读填空"],
] as const;

const byId = (id: number) => ({ id });

const practices: WordEntry[] = [
  ...modes.map(
    // The practice is titled as it was entered.
    ([mode, title]): WordEntry => ({
      name: title,
      icon: `icon_mode_${mode}`,
      group: "zxxl",
      page: wordPages.practice,
      params: (product_id) => ({ mode, title, product_id }),
    }),
  ),
  {
    name: "数据记录",
    icon: "icon_records",
    group: "zxxl",
    page: wordPages.records,
    params: byId,
  },
];

const tests = (
  [
    ["阅读词汇量", "icon_wordsDetection", wordPages.sizeTest],
    ["模拟测试", "icon_wordMoniExam", wordPages.mockTest],
    ["听力词汇量", "icon_listenExam", wordPages.listening],
  ] as const
).map(([name, icon, page]): WordEntry => ({
  name,
  icon,
  group: "jdcs",
  page,
  params: byId,
}));

export const entryGroups = [
  { name: "专项练习", entries: practices },
  { name: "阶段测试", entries: tests },
];

/** Where an entry leads: to itself, or to what opens it. */
export function entryPage(
  entry: WordEntry,
  id: number,
  power?: Partial<WordTodayTask["btn_power"]>,
): [page: string, params: EntryParams] {
  switch (Number(power?.[entry.group])) {
    case 1:
      return [entry.page, entry.params(id)];
    case 2:
      return [memberCentre, {}];
    default:
      return [wordPages.product, { id }];
  }
}
