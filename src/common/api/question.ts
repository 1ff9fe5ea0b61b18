import {
  endpoint,
  publicEndpoint,
  type Endpoint,
  type Id,
  type PagedList,
  type PageQuery,
} from "./endpoint";
import type { AssessPaperDimension } from "./assess_analysis";
import type { PaymentTicket, PayType } from "./order";
import type {
  AiAnalysis,
  BankAccess,
  BankDashboard,
  BankListItem,
  BankRange,
  ChapterFigures,
  ChapterNode,
  CorrectionReport,
  CreatedPractice,
  DayPractice,
  DayPracticeLogRow,
  DayPracticeMonth,
  PaperQuestions,
  PaperRankRow,
  PaperSection,
  PracticeLogEntry,
  PracticeRanking,
  PracticeResult,
  PracticeResume,
  PracticeType,
  PracticeTypeOption,
  PreventForgetChapter,
  PreventForgetLib,
  QuestionDetail,
  QuestionDetailMode,
  QuestionNote,
  QuestionPaper,
  ReviewQuestionRow,
  WrongChapterNode,
} from "./question_types";
import { listOf, tidied, withRows } from "./tidy";
import type { MemberPrivilege } from "./vip_level";

export type * from "./question_types";

// Where the reply's form follows from the body, the call is declared once per form. The endpoint below it
// promises `never`, the one reply that fits every form, so that the declaration alone decides.

/* ---------- banks, chapters, study centre ---------- */

export const questionQuestionNames = publicEndpoint<
  { id?: Id; cat_id: number },
  { list: BankListItem[] }
>("/question/questionNames");

/** Remembers the user's order and choice of banks. */
export const questionJoinQuestionLog = endpoint<
  { id?: Id; content: BankListItem[] },
  unknown
>("/question/joinQuestionLog");

export const questionIndex = publicEndpoint<
  { id?: Id; version: 2; page: 1; style_version: number },
  BankDashboard | null
>("/question/index");

/** Whether the user's membership grants a feature; 0 when it does not. */
export const questionIsGoOpenLevel = endpoint<{ key: MemberPrivilege }, number>(
  "/question/isGoOpenLevel",
);

type ChapterBody = { product_id: Id; pid?: Id; page: number };
export const questionChapters: Endpoint<
  ChapterBody & { version: 3 },
  ChapterNode[]
> &
  Endpoint<
    ChapterBody & { version: 6 },
    { list: ChapterNode[]; power: BankAccess }
  > = publicEndpoint<ChapterBody & { version: number }, never>(
  "/question/chapters",
);

export const questionGetChapterStatistics = endpoint<
  { chapter_id: Id },
  ChapterFigures | null
>("/question/getChapterStatistics");

export const questionResetChapterProcess = endpoint<
  { chapter_id: Id },
  unknown
>("/question/resetChapterProcess");

export const questionWrongChapters = tidied(
  endpoint<
    PageQuery & { product_id: Id; pid: Id },
    { power: BankAccess; list: PagedList<WrongChapterNode> }
  >("/question/wrongChapters"),
  (reply) => ({ ...reply, list: withRows(reply.list) }),
);

/* ---------- practices ---------- */

export type NewPractice = {
  /** Absent when a practice draws from several banks. */
  product_id?: Id;
  practice_type: PracticeType;
  target_id?: Id;
  question_ids?: Id[] | "";
  mode?: "random" | "sort";
};
export const questionCreatePractice: Endpoint<
  NewPractice & { version: 2 },
  CreatedPractice
> &
  Endpoint<NewPractice & { version?: undefined }, number> = endpoint<
  NewPractice & { version?: 2 },
  never
>("/question/createPractice");

type LastPractice = {
  mode: "sort";
  target_id?: Id;
  /** Several targets joined by ",". */
  target_ids?: string;
};
export const questionLastPractice: Endpoint<
  LastPractice & { practice_type: "exam" },
  PracticeResume<PaperSection[]>
> &
  Endpoint<
    LastPractice & { practice_type: Exclude<PracticeType, "exam"> },
    PracticeResume
  > = tidied(
  endpoint<
    LastPractice & { practice_type: PracticeType },
    PracticeResume<never>
  >("/question/lastPractice"),
  (last) => ({ ...last, detail: listOf(last.detail) }),
);

/** The questions of these practices are asked for in a mode of their own. */
export const accessMode = (type: PracticeType | ""): QuestionDetailMode =>
  type === "traincamp" || type === "clockproduct" || type === "packquestion"
    ? type
    : "";

type DetailBody = {
  question_id: Id;
  practice_id: Id;
  mode: QuestionDetailMode;
};
export const questionDetail = endpoint<DetailBody, QuestionDetail>(
  "/question/detail",
);

/** The same for a question that nobody waits for yet: no refusal shows, and the reply may then be anything. */
export const questionDetailAhead = endpoint<
  DetailBody,
  QuestionDetail | null | undefined
>("/question/detail", { catchResponse: false });

export const questionAnswer = endpoint<
  { question_id: Id; practice_id: Id; answer: (string | number)[] },
  /** An answer may be taken without a verdict. */
  { is_correct?: 0 | 1 } | null
>("/question/answer", { loadingTime: 2000 });

export const questionSubmit = endpoint<
  { practice_id: Id },
  /** Assessments tell the `id` of their report. */
  { certificate_img?: string; id?: number } | null
>("/question/submit");

export const questionGetAnswerResult = endpoint<
  { practice_id: Id },
  PracticeResult
>("/question/getAnswerResult");

/** The same for an assessment, which has nothing but its paper to tell. */
export const questionGetAssessResult = endpoint<
  { practice_id: Id },
  { practice_title: string; detail: AssessPaperDimension[] }
>("/question/getAnswerResult");

export const questionPracticeLog = endpoint<
  PageQuery & {
    product_id: Id;
    /** Empty for all kinds. */
    practice_type: PracticeType | "";
    target_id?: Id;
    /** "-1" all, 0 under way, 1 handed in. */
    status?: Id;
  },
  PracticeLogEntry[]
>("/question/practiceLog");

export const questionPracticeType = endpoint<
  { product_id: Id },
  PracticeTypeOption[]
>("/question/practiceType");

/* ---------- where questions come from ---------- */

export const questionChapterQuestion = endpoint<
  { chapter_id: Id; count: number; mode: "random" | "sort"; type: number },
  { name: string; question_ids: number[] }
>("/question/chapterQuestion");

export const questionGetWrongQuestionIds = endpoint<
  { chapter_id: Id; count: number },
  number[]
>("/question/getWrongQuestionIds");

export const questionMyWrong = endpoint<
  { practice_id: Id } | { product_id: Id; type?: Id },
  ReviewQuestionRow[]
>("/question/myWrong");

export const questionQuestionAllById = endpoint<{ lib_id: Id }, BankRange[]>(
  "/question/questionAllById",
);

export const questionFallibility = tidied(
  endpoint<
    { product_ids: string; count: number; version: 2 },
    { name: string; question_ids: number[] }
  >("/question/fallibility"),
  (drawn) => ({ ...drawn, question_ids: listOf(drawn.question_ids) }),
);

export const questionGetAllLibs = endpoint<unknown, BankRange[]>(
  "/question/getAllLibs",
);

export const questionGetWeakQuestions = endpoint<
  { limit: number; lib_ids: string },
  number[]
>("/question/getWeakQuestions");

export const questionGetOnlyChapter = endpoint<
  { lib_id: Id },
  { id: number; name: string }[]
>("/question/getOnlyChapter");

export const questionIntelligent = endpoint<
  { limit: number; chapter_ids: string; lib_id: Id; version: 2 },
  number[]
>("/question/intelligent");

/** Reads or saves the chapters ticked for a bank, joined by ",". */
export const questionIntelligentSet: Endpoint<
  { product_id: Id; type: "get" },
  string
> &
  Endpoint<{ product_id: Id; type: "set"; chapter_ids: string }, unknown> =
  endpoint<{ product_id: Id; type: string; chapter_ids?: string }, never>(
    "/question/intelligentSet",
  );

/** Puts a question on the anti-forgetting list, or takes it off. */
export const questionPreventForget = endpoint<
  { question_id: Id; lib_id?: Id },
  unknown
>("/question/preventForget");

export const questionGetPreventForgetLibs = endpoint<
  unknown,
  PreventForgetLib[]
>("/question/getPreventForgetLibs");

export const questionGetPreventForgetChapter = endpoint<
  { lib_id: Id },
  PreventForgetChapter[]
>("/question/getPreventForgetChapter");

export const questionGetPreventForgetQuestions = endpoint<
  { limit: number },
  number[]
>("/question/getPreventForgetQuestions");

/* ---------- daily practice ---------- */

export const questionDayPractice = endpoint<
  { id: Id; day: string },
  DayPractice
>("/question/dayPractice");

export const questionDayPracticeLog = endpoint<
  PageQuery & { id: Id },
  DayPracticeLogRow[]
>("/question/dayPracticeLog");

export const questionDayPracticeInfoV2 = tidied(
  endpoint<
    /** `month` as YYYY-MM, empty for the present one. */
    { id: Id; month: string },
    DayPracticeMonth
  >("/question/dayPracticeInfoV2"),
  (month) => ({ ...month, monthDayData: listOf(month.monthDayData) }),
);

export const questionCheckDayPractice = endpoint<
  { id: Id; day: string },
  { canPractice: 0 | 1 }
>("/question/checkDayPractice");

/* ---------- papers ---------- */

export const questionPaper = endpoint<
  PageQuery & {
    product_id: Id;
    /** "practice" for past papers; mock papers otherwise. */
    type?: "practice";
    order_by?: "id" | "sale_number" | "create_time" | "price";
    sort?: "asc" | "desc";
  },
  QuestionPaper[]
>("/question/paper");

export const questionPaperInfo = endpoint<{ id: Id }, QuestionPaper>(
  "/question/paperInfo",
);

export const questionGetPaperQuestion = endpoint<
  { paper_id: Id },
  PaperQuestions
>("/question/getPaperQuestion");

export const questionCreateOrder = endpoint<
  { paper_id: Id; pay_type: PayType; isgzh?: 0 },
  PaymentTicket
>("/question/createOrder");

/* ---------- rankings ---------- */

export const questionRank = tidied(
  endpoint<
    { product_id: Id; type: "correct_count"; limit: number },
    PracticeRanking
  >("/question/rank"),
  (ranking) => ({ ...ranking, list: listOf(ranking.list) }),
);

export const questionPaperRank = endpoint<
  { product_id: Id; paper_id: Id; practice_type: "practice" },
  PaperRankRow[]
>("/question/paperRank");

/* ---------- around one question ---------- */

/** Collects a question or lets it go; the reply is its new state. */
export const questionAddCollect = endpoint<
  {
    question_id: Id;
    practice_type: PracticeType | "";
    target_id?: Id | null;
    product_id?: Id | null;
    practice_id?: Id;
  },
  0 | 1
>("/question/addCollect");

export const questionNote = endpoint<
  PageQuery & { question_id: Id },
  QuestionNote[]
>("/question/note");

export const questionAddNote = endpoint<
  {
    question_id: Id;
    content: string;
    is_public: 0 | 1 | "1";
    product_id?: Id | null;
    /** The note to replace; 0 or none adds one. */
    note_id?: number;
  },
  unknown
>("/question/addNote", { loadingTime: 2000 });

export const questionNoteLike = endpoint<{ note_id: number }, unknown>(
  "/question/noteLike",
  { loadingTime: 2000 },
);

export const questionAianalyze = endpoint<
  {
    question_id: Id;
    practice_id: Id;
    /** The answer's texts joined by ",". */
    answer: string;
    /** 1 asks for a new text. */
    force?: 0 | 1;
  },
  AiAnalysis
>("/question/Aianalyze");

export const questionAiLikeOrDislike = endpoint<
  { question_id: Id; like_type: 1 | 2 },
  unknown
>("/question/aiLikeOrDislike");

/** Opens a bank's analyses for a quarter of an hour. */
export const questionAddPowerByAd = endpoint<
  { product_id?: Id | null },
  unknown
>("/question/addPowerByAd");

export const questionCorrection = endpoint<
  /** `type` holds the ticked kinds joined by ",". */
  { question_id: Id; content: string; type: string },
  unknown
>("/question/correction");

export const questionMyCorrection = endpoint<PageQuery, CorrectionReport[]>(
  "/question/myCorrection",
);
