/** The records of the question banks, as they travel. */
import type { CalendarDay } from "./calendar_types";
import type { Id } from "./endpoint";
import type { LinkedTask, ProductCard } from "./product_types";
import type { PageRef } from "./shop_index";

/* ---------- questions ---------- */

/**
 * 1 single choice, 2 multiple choice, 3 true/false, 4 short answer, 5 fill-in, 6 writing, 7 essay,
 * 8 indefinite choice, 9 material with sub-questions.
 */
export type QuestionType = 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8 | 9;

export interface QuestionOption {
  /** The key: "A", "B", …; "t" and "f" for true/false; a blank's number for fill-in. */
  k: string;
  c: string;
}

export interface QuestionDetail {
  id: number;
  type: QuestionType;
  /** The stem, HTML. A material question (type 9) carries `material` instead. */
  question: string;
  material?: string;
  /** Address of the recording, for listening questions. */
  question_voice?: string;
  options: QuestionOption[];
  /** Option keys, one text per blank, or one reference text. */
  answer: string[];
  analyze: string;
  /** 1 when the analysis may be read. */
  analyze_power: 0 | 1;
  power: BankAccess;
  /** Above 0 for a material question and its sub-questions. */
  material_id: number;
  children?: QuestionDetail[];
  /** What this practice holds as the user's answer. */
  user_answer?: { answer: string[] } | null;
  is_collect: 0 | 1;
  is_prvent_forget: 0 | 1;
  /** Accuracy of all users in per cent, and how often they answered. */
  right_rate: number;
  answer_count: number;
  ai_like_num?: number;
  ai_dislike_num?: number;
  /** The user's rating of the AI analysis: 0 none, 1 useful, 2 useless. */
  ai_user_like_log?: 0 | 1 | 2;
}

/** Which session asks for a question decides what comes with it. */
export type QuestionDetailMode =
  "" | "view" | "traincamp" | "clockproduct" | "packquestion" | "assess";

export interface AiAnalysis {
  /** HTML. */
  analyze: string;
  /** Keywords of the expected answer, separated by "、". */
  keyword: string;
  point: number;
  total_point: number;
}

export interface PublicUser {
  avatar: string;
  nickname_two: string;
}

export interface QuestionNote {
  id: number;
  question_id: number;
  /** None once the account is deleted. */
  user: PublicUser | null;
  /** Plain text of another user: never HTML. */
  content: string;
  create_time: string;
  is_public: 0 | 1;
  self: 0 | 1;
  like: number;
  is_like: 0 | 1;
}

/** One of the user's own notes, with its question. */
export interface UserNote {
  id: number;
  create_time: string;
  content: string;
  question_id: number;
  practice_id: number;
  /** None once the school has removed it. */
  question: { question: string } | null;
}

/** One of the user's error reports. */
export interface CorrectionReport {
  type: string;
  content: string;
  create_time: string;
  /** 1 when the school has answered with `replay`. */
  status: number;
  replay: string;
}

/* ---------- banks and chapters ---------- */

/** 0 not opened, 1 open, 2 open to members whose level grants the feature. */
export type BankAccess = 0 | 1 | 2;

export interface BankListItem {
  id: number;
  name: string;
  /** 1 or true: shown as a tab. */
  is_select: 0 | 1 | boolean;
}

/** A bank that a smart practice may draw from. */
export interface BankRange {
  id: number;
  name: string;
  power: BankAccess;
}

export interface ChapterNode {
  id: number;
  name: string;
  qnumber: number;
  /** May exceed `qnumber`. */
  practice_number: number;
  right_rate: number;
  /** 1: open to everybody. */
  is_trial: 0 | 1;
  sub_chapter_count: number;
  main_color: string;
  /** Set by the pages, once loaded. */
  children?: ChapterNode[];
}

export interface ChapterFigures {
  chapter_id: number;
  practice_number: number;
  right_rate: number;
}

export interface WrongChapterNode {
  id: number;
  name: string;
  sub_chapter_count: number;
  /** Wrong questions still to consolidate, and those consolidated. */
  wrong_num: number;
  wrong_practice_num: number;
  children?: WrongChapterNode[];
}

export interface CollectChapterNode {
  id: number;
  name: string;
  sub_chapter_count: number;
  collect_num: number;
  children?: CollectChapterNode[];
}

/* ---------- the study centre ---------- */

/** A feature of a bank, or a page of the merchant's choice. */
export interface DashboardEntry {
  page_id: string;
  name: string;
  remark: string;
  icon: string;
  page_param: Id;
  pageInfo: PageRef;
}

export interface DashboardStatistics {
  total_count: number;
  right_count: number;
  rate: number;
  /** Per cent of the students left behind, by number and by accuracy. */
  count_rank: number;
  rate_rank: number;
}

export interface PracticeDay extends CalendarDay {
  /** 1 done, 0 not done, -1 still to come. */
  done: 0 | 1 | -1;
  practice_id: Id;
  /** 1 marks a day for making up; set by the calendar. */
  replacement?: 0 | 1;
}

export type RecommendedProduct = Required<
  Pick<
    ProductCard,
    | "id"
    | "product_type"
    | "product_type_name"
    | "name"
    | "sub_title"
    | "img"
    | "sale_price"
    | "original_price"
    | "virtual_sales"
    | "is_discount"
    | "is_seckill"
  >
>;

/** A member level that opens the bank. */
export interface RecommendedLevel {
  id: number;
  name: string;
}

export interface BankDashboard {
  new_power: BankAccess;
  prevent_forget_power: BankAccess;
  test_info?: { name: string; diff_day: number } | null;
  nav: DashboardEntry[];
  /** The first ten. */
  chapters: ChapterNode[];
  statistics: DashboardStatistics;
  /** A week with today at index 3; sent for the template that draws it. */
  monthDayData: PracticeDay[];
  /** Days practised in a row. */
  today_practice_count: number;
  rec_levels: RecommendedLevel[];
  recommend_list: RecommendedProduct[];
  /** How the recommendations look: 0 text, 1 goods picture, 2 wide picture, 3 tile. */
  showimgtype: 0 | 1 | 2 | 3;
  hasQuestion: 0 | 1;
  task_clock: LinkedTask[];
  task_exams: LinkedTask[];
}

/* ---------- practices ---------- */

/** Practices whose answer card is one flat list. */
export type FlatPracticeType =
  | "chapter"
  | "course"
  | "day"
  | "fallibility"
  | "wrong"
  | "professional"
  | "traincamp"
  | "clockproduct"
  | "packquestion"
  | "preventforget"
  | "weak"
  | "intelligent";

/** Practices laid out in the sections of a paper. */
export type PaperPracticeType = "exam" | "practice";

export type PracticeType = FlatPracticeType | PaperPracticeType | "assess";

/** A kind by which the history of practices can be narrowed down. */
export interface PracticeTypeOption {
  name: string;
  key: PracticeType;
}

/** A user's settings. Always saved whole, with whatever fields the server's record has. */
export interface PracticeSettings {
  /** 1 for dark pages. */
  nightType: number;
  nextQuestion: number;
  autoAnswer: number;
  practiceNum: number;
  wrongNum: number;
  /** 0 random, 1 in order. */
  practicetype: number;
  /** 0 exam, 1 recite, 2 practise. */
  practicemode: number;
  forgetPracticeNum?: number;
  /** These three: 1 recite, 2 exam. */
  forgetPracticemode?: number;
  weakPracticeNum?: number;
  weakPracticemode?: number;
  mindPracticeNum?: number;
  mindPracticemode?: number;
  /** 0 exam, 1 recite, 2 practise. */
  wrongPracticemode?: number;
  gwrongPracticeNum?: number;
  /** Banks ticked at the last start, joined by ",". */
  gwrongchooseIds?: string;
  weakchooseIds?: string;
}

export interface CreatedPractice {
  practice_id: number;
  is_ai_btn: 0 | 1;
}

/** One question's place in a paper. */
export interface PaperSlot {
  question_id: number;
  /** Its position in the whole paper, from 0. */
  index: number;
  score: number;
  material_id: number;
  /** Kept by the session: the user's answer. */
  input?: (string | number)[];
  has_input?: number;
}

export interface PaperSection {
  name: string;
  score: number;
  children: PaperSlot[];
}

export interface PaperQuestions {
  paper_id: number;
  /** `test_time` in minutes. */
  paper: { title: string; type: PracticeType; test_time: number };
  index: PaperSection[];
}

/** The last practice of a target; `question_ids` holds sections for papers, else bare ids. */
export interface PracticeResume<Questions = number[]> {
  /** 0 when there is nothing to continue. */
  practice_id: number;
  /** 0 unfinished, 1 handed in (told for exercise sheets only). */
  status: 0 | 1;
  target_id: Id;
  name: string;
  is_ai_btn: 0 | 1;
  question_ids: Questions;
  detail: {
    question_id: number;
    answer_arr: string[];
    is_correct: 0 | 1;
  }[];
  /** 0 before the first answer. */
  last_question_id: number;
  /** Seconds used. */
  answer_time: number;
}

export interface AnswerRow {
  /** None once the school has removed the question. */
  qmain: { type: QuestionType; material_id: number } | null;
  /** Empty when the question was not answered. */
  answer_arr: string[];
  is_correct: 0 | 1;
}

export interface AnswerSection {
  name: string;
  children: { id: number; detail: AnswerRow & { index: number } }[];
}

interface ResultFigures {
  id: number;
  practice_title: string;
  /** The question bank, or the product that the questions belong to. */
  lib_id: Id;
  target_id: Id;
  day: string;
  question_ids: number[];
  is_ai_btn: 0 | 1;
  sub_time: string;
  total_question: number;
  correct_num: number;
  correct_rate: number;
  correct_rate_all: number;
  /** -1 while there is no score to show; `extra` says why. */
  score: number;
  total_score: number;
  extra: string;
  exam_time: string;
  /** 1 under way, 2 being marked, 3 finished. */
  status: 1 | 2 | 3;
  /** What an exam product shows: `topic_show` 1 the answers, 2 the answers once finished. */
  exam?: { score_show: number; topic_show: number };
}

/** The result of a practice; its `practice_type` tells how `detail` is laid out. */
export type PracticeResult = ResultFigures &
  (
    | { practice_type: FlatPracticeType; detail: AnswerRow[] }
    | { practice_type: PaperPracticeType; detail: AnswerSection[] }
  );

export interface PracticeLogEntry {
  id: number;
  type_name: string;
  name: string;
  score: number;
  correct_rate: number;
  /** Empty while it has not been handed in. */
  sub_time: string;
  create_time: string;
  total_question: number;
  correct_num: number;
}

/** A wrong or collected question to look at again. */
export interface ReviewQuestionRow {
  question_id: number;
  practice_id: number;
  practice_type: PracticeType;
  target_id: Id;
}

export interface CollectedQuestion extends ReviewQuestionRow {
  create_time: string;
  chapter: string;
  /** None once the school has removed it. */
  question: { question: string } | null;
}

/* ---------- daily practice ---------- */

export interface DayPractice {
  id: number;
  name: string;
  question_ids: number[];
}

export interface DayPracticeLogRow {
  id: number;
  name: string;
  q_number: number;
  /** YYYY-MM-DD. */
  day: string;
}

export interface DayPracticeMonth {
  /** Today's practice record, 0 when there is none. */
  practice_id: number;
  monthDayData: PracticeDay[];
  /** How often today's practice was done. */
  today_practice_count: number;
  continuous_clock_num: number;
  total_clock_num: number;
}

/* ---------- papers ---------- */

/** 0 bank not opened, 1 open, 2 members only, 3 sold on its own. */
export type PaperAccess = 0 | 1 | 2 | 3;

export interface QuestionPaper {
  id: number;
  lib_id: number;
  title: string;
  desc: string;
  total_count: number;
  total_point: number;
  pass_point: number;
  /** Minutes. */
  test_time: number;
  power: PaperAccess;
  /** 2: sold for money. */
  price_type: number;
  price: number;
  qtypes: { typename: string; count: number }[];
}

/* ---------- rankings and anti-forgetting ---------- */

export interface PracticeRankRow {
  /** None once the account is deleted. */
  user: PublicUser | null;
  /** 0 when not ranked. */
  rank_number: number;
  correct_count: number;
}

export interface PracticeRanking {
  my: PracticeRankRow;
  list: PracticeRankRow[];
}

export interface PaperRankRow {
  rank_number: number;
  /** None once the account is deleted. */
  user: PublicUser | null;
  is_my: 0 | 1;
  rank_score: number;
}

export interface PreventForgetLib {
  id: number;
  name: string;
  q_count: number;
}

export interface PreventForgetChapter {
  name: string;
  q_count: number;
}
