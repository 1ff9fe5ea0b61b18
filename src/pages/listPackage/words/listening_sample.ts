/** What the listening test will look like, until the school has one. */
import type { VocabularyTestReport, WordChoice } from "@/common/api/word";

export const listeningChoices: WordChoice[] = [
  { title: "adj. 丰富的；充裕的；大量的", is_correct: 1 },
  { title: "v. 放弃；抛弃；离弃", is_correct: 0 },
  { title: "n. 习惯；惯例；癖好", is_correct: 0 },
  { title: "准确的；精确的；无误的", is_correct: 0 },
];

/** The book of the sample report. */
export const listeningBook = "103574";

export const listeningReport: VocabularyTestReport = {
  accuracy: 40,
  correct_count: 900,
  test_total_count: 35,
  total_count: 10235,
  vocabulary_level: "初级",
  vocabulary_level_title: "初级",
  vocabulary_level_desc:
    "能听懂日常对话中的常用词，建议每天坚持听音辨义，逐步熟悉连读和弱读。",
  rec_product_desc:
    "某某Quorvel高效算法，根据你的词汇量测试结果 帮你智能筛选已掌握的单词，精简词书，效率UP!",
};
