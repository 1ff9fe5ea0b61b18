/** What the app's sample of a listening report asks for: a book and a report that no student has. */
import type { WordBook } from "../../src/common/api/word";

export const listeningBookId = 103574;
export const listeningReportId = 1;

const words = 10_235;

export const listeningBook: WordBook = {
  face: "/pictures/poster/english-360x360.png",
  name: "英语听力全阶词汇",
  tags: [`${words}词`, "例句发音"],
  virtual_sales: 2180,
  word_count: words,
  study_count: 0,
  study_old_count: 0,
  study_rate: 0,
};

export const listeningReport = {
  book: listeningBook.name,
  known: 900,
  total: words,
  accuracy: 40,
  level: "初级",
};
