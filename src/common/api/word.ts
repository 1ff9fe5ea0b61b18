import type { WordDay } from "./calendar_types";
import {
  endpoint,
  publicEndpoint,
  type Endpoint,
  type Id,
  type PagedList,
  type PageQuery,
} from "./endpoint";
import type { ProductCard } from "./product_types";
import { listOf, tidied, withRows } from "./tidy";

/** A book as its student sees it. The shop shows it as a product card. */
export interface WordBook extends Required<
  Pick<ProductCard, "name" | "tags" | "virtual_sales" | "word_count">
> {
  face: string;
  /** Words learned and reviewed; the rate in per cent. */
  study_count: number;
  study_old_count: number;
  study_rate: number;
}

/** In the book's order, mixed, or by the alphabet. */
export type WordOrder = "unit" | "random" | "word";

export interface WordPlan {
  /** Words to review for each new one. */
  rate: number;
  setting?: { mode: WordOrder } | null;
  plans: {
    new_word_count: number;
    study_days: number;
    end_day: string;
    /** 1 on the plan in force. */
    checked: number;
  }[];
}

export interface WordTodayTask {
  study_new: number;
  need_new: number;
  study_old: number;
  need_old: number;
  mode: WordOrder;
  /** Practice and tests: 1 open, 2 for members, else the book must be bought. */
  btn_power: { zxxl: number; jdcs: number };
  /** Words collected: still to learn, and mastered. */
  collect_need: number;
  collect_study: number;
}

/** A part of a book. */
export interface WordUnit {
  id: number;
  name: string;
}

export interface WordName {
  id: number;
  name: string;
}

export interface WordItem extends WordName {
  explains: string[];
  is_study: number;
}

/** `date` is sent back as it came, `short_day` is shown. */
export interface ReviewDay {
  date: string;
  short_day: string;
}

/** A word that was studied. */
export interface WordLogRow {
  word_content_id: number;
  word: Pick<WordItem, "name" | "explains">;
}

export interface DayStudyInfo {
  new_word_count: number;
  collect_study_count: number;
  collect_no_study_count: number;
  word_list: WordLogRow[];
}

export interface WordRelatedItem {
  name: string;
  translate: string;
  voice_url: string;
}

/** A sentence with the word in it. */
export interface WordExample {
  name: string;
  translate: string;
  voice_url: string;
}

export interface WordPhonetic {
  text: string;
  audio: string;
}

export interface WordRecord {
  name: string;
  /** Where answers given to this look at the word are kept. */
  log_id: number;
  analysis: { analyzer: { phonetics: WordPhonetic[] } };
  explains: string[];
  examples: WordExample[];
  /** HTML, as the next and the story. */
  collins_dictionary?: string;
  oxford_dictionary?: string;
  phrases?: WordRelatedItem[];
  anagrams?: WordRelatedItem[];
  derivatives?: WordRelatedItem[];
  etymology_story?: string;
  /** Two marks of the student's. */
  is_collect: number;
  is_shuji: number;
}

/** One answer to choose; one without a title isn't shown but keeps its place. */
export interface WordChoice {
  title: string;
  is_correct: number;
}

export interface FillBlankExercise {
  /** The letters, "_" for the gap. */
  fill_spelling: string | string[];
  sel_part: WordChoice[];
}

/** Pronunciation (1 British, 2 American), what is read aloud, and how many words each practice takes. */
export interface WordStudySettings {
  /** None until the student has chosen. */
  word_type?: number;
  wordread: number;
  sentenceread: number;
  eglishExplanNum: number;
  chinesechosenum: number;
  wordexplannum: number;
  followreadnum: number;
  fillwordnum: number;
  wordmoxienum: number;
}

/** The words of one practice, and where its answers are kept. */
export interface PracticeDraw {
  word_list: number[];
  log_id: Id;
}

export interface WordStudyStats {
  study_word_count: number;
  total_word_count: number;
  /** Rates in per cent. */
  study_word_rate: number;
  collect_study_count: number;
  collect_study_rate: number;
  study_days: number;
}

export interface VocabularyTestStep {
  word: WordName & { analysis: { analyzer: { phonetic: string } } };
  /** Of the whole test; only its first step has one that counts. */
  log_id?: Id;
  /** 1 when the test may end here. */
  end_status: number;
}

export type VocabularyLevel = "入门" | "初级" | "中级" | "高级" | "专家";

export interface VocabularyTestReport {
  accuracy: number;
  correct_count: number;
  test_total_count: number;
  total_count: number;
  vocabulary_level: VocabularyLevel;
  vocabulary_level_title: string;
  vocabulary_level_desc: string;
  rec_product_desc: string;
}

interface BookBody {
  product_id: Id;
}
type WordBody = BookBody & { word_id: Id };

/** Sets a mark or takes it off: 1 `is_collect`, 2 `is_shuji`. */
export const wordCollect = endpoint<{ word_id: Id; type: 1 | 2 }, unknown>(
  "/word/collect",
);
/** `log_type`: 1 learning, 2 reviewing and practising. */
export const wordDetail = tidied(
  endpoint<WordBody & { log_type: 1 | 2 }, WordRecord>("/word/detail"),
  (word) => ({ ...word, examples: listOf(word.examples) }),
);
/** Without a date today's words. */
export const wordGetDayWords = endpoint<
  Partial<BookBody> & { date?: string },
  WordItem[]
>("/word/getDayWords");
export const wordGetSettingData = tidied(
  publicEndpoint<BookBody, WordPlan>("/word/getSettingData"),
  (plan) => ({ ...plan, plans: listOf(plan.plans) }),
);
/** The address of the pronunciation. */
export const wordGetwordAudioUrl = endpoint<{ word_id: Id }, string>(
  "/word/getwordAudioUrl",
);
export const wordInfo = publicEndpoint<BookBody, WordBook>("/word/info");
export const wordPracitce = endpoint<
  {
    word_id: Id;
    log_id: Id;
    type: "translate" | "dictation" | "VocabularyTesting";
    /** JSON. */
    info: string;
    /** Vocabulary tests only. */
    score?: number;
  },
  unknown
>("/word/pracitce");
/** Reads or saves the settings. */
export const wordUserSetting: Endpoint<{ set_type: "get" }, WordStudySettings> &
  Endpoint<{ set_type: "set"; word_setting: WordStudySettings }, unknown> =
  endpoint<{ set_type: string; word_setting?: WordStudySettings }, never>(
    "/word/userSetting",
  );
export const wordWordInterpretationSel = endpoint<WordBody, WordChoice[]>(
  "/word/wordInterpretationSel",
);
export const wordCreateVocabularyTesting = endpoint<
  BookBody,
  VocabularyTestStep
>("/word/createVocabularyTesting");
export const wordGetDayStudyInfo = endpoint<
  BookBody & { day: string },
  DayStudyInfo
>("/word/getDayStudyInfo");
export const wordGetMonthCalendar = endpoint<
  BookBody & { date: string; day_number: 0 },
  WordDay[]
>("/word/getMonthCalendar");
export const wordGetNextWord = endpoint<WordBody, VocabularyTestStep>(
  "/word/getNextWord",
);
export const wordGetPracticeWordList = endpoint<{ log_id: Id }, WordLogRow[]>(
  "/word/getPracticeWordList",
);
export const wordGetPracticeWordsIds = endpoint<
  BookBody & { practice_type: string; count: number },
  PracticeDraw
>("/word/getPracticeWordsIds");
export const wordGetToday = endpoint<BookBody, WordTodayTask>("/word/getToday");
export const wordGetUnit = endpoint<BookBody, WordUnit[]>("/word/getUnit");
export const wordGetUnitWordList = tidied(
  endpoint<BookBody & PageQuery & { catalog_id: number }, PagedList<WordItem>>(
    "/word/getUnitWordList",
  ),
  withRows,
);
export const wordGetUnitWordListForOnlyName = endpoint<
  BookBody & { catalog_id: Id },
  WordName[]
>("/word/getUnitWordListForOnlyName");
export const wordGetVocabularyTestingReport = endpoint<
  BookBody & { log_id: Id },
  VocabularyTestReport
>("/word/getVocabularyTestingReport");
export const wordGetWordListByType = tidied(
  endpoint<
    BookBody & PageQuery & { type: "learned" | "unlearned" | "mastered" },
    PagedList<{ word_content_id: number; name: string; explains: string[] }>
  >("/word/getWordListByType"),
  withRows,
);
export const wordGetreviewDays = endpoint<unknown, ReviewDay[]>(
  "/word/getreviewDays",
);
export const wordLatestStudy = endpoint<
  { limit: number },
  (Pick<WordBook, "face" | "name" | "tags" | "virtual_sales"> & {
    id: number;
  })[]
>("/word/latestStudy");
/** Forgets what was learned of the book. */
export const wordRestStudyLog = endpoint<BookBody, unknown>(
  "/word/restStudyLog",
);
export const wordSetting = endpoint<
  BookBody & { new_word: number; old_word: number; mode: WordOrder },
  unknown
>("/word/setting");
export const wordStudyOverview = endpoint<BookBody, WordStudyStats>(
  "/word/studyOverview",
);
export const wordWordFillBlank = endpoint<{ word_id: Id }, FillBlankExercise>(
  "/word/wordFillBlank",
);
export const wordWordSels = endpoint<WordBody, WordChoice[]>("/word/wordSels");
