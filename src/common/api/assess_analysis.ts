import { endpoint, publicEndpoint, type Id, type PageQuery } from "./endpoint";
import type { ProductDetail, ProductSpec } from "./product_types";
import type { PublicUser } from "./question_types";
import { listOf, tidied } from "./tidy";

export interface AssessPaper {
  /** Minutes; 0 for no limit. */
  info: { product: { name: string }; answer_time: number };
  detail: AssessPaperDimension[];
}

export interface AssessPaperDimension {
  name: string;
  question_ids: number[];
}

/** One of the two ends between which a dimension measures. */
export interface AssessPole {
  name: string;
  /** Stands for it in the result's code. */
  mark: string;
}

export interface AssessDimensionResult {
  catalog_name: string;
  /** Drawn on the left and on the right. */
  direction_info: [AssessPole, AssessPole];
  /** The stronger one, and by how many per cent. */
  direction: AssessPole;
  rate: number;
  other_rate: number;
  anaylsis: string;
}

export interface AssessSummary {
  code: string;
  name: string;
  /** HTML. */
  content: string;
}

export interface AssessResult {
  user_code: string;
  dimension: AssessDimensionResult[];
  direction_count: number;
  summary: AssessSummary;
}

export interface AssessReport {
  id: number;
  product_id: number;
  /** 1 unlocked. */
  is_receive: number;
  /** 1 paid before the assessment, 2 for the report; else the school unlocks it. */
  pay_mode: number;
  /** Stands on the button that unlocks. */
  tip: string;
  user: PublicUser;
  practice: { exam_time: string; sub_time: string };
  result: AssessResult;
  assess: {
    product: Pick<
      ProductDetail,
      "name" | "product_type" | "product_type_name" | "virtual_sales"
    > & {
      /** One picture here. */
      head_imgs: string;
      specs: ProductSpec[];
    };
    /** 1: the questions may be read once more. */
    show_analysis: number;
    kf_qrcode: string;
  };
}

export interface AssessReportLogRow {
  practice_id: number;
  user: PublicUser;
  create_time: string;
  practice: { exam_time: string };
}

export const assessAnalysisLog = endpoint<
  PageQuery & { product_id: Id },
  AssessReportLogRow[]
>("/AssessAnalysis/log");
/** The address of the poster of a vocabulary test, empty when there is none. */
export const assessAnalysisShareReportPoster = endpoint<
  { log_id?: Id; product_id?: Id; id?: Id },
  string
>("/AssessAnalysis/shareReportPoster");
export const assessAnalysisViewResult = publicEndpoint<
  { practice_id: Id },
  AssessReport
>("/AssessAnalysis/viewResult");
export const assessAnalysisInfo = tidied(
  endpoint<{ product_id: Id }, AssessPaper>("/AssessAnalysis/info"),
  (paper) => ({
    ...paper,
    detail: listOf(paper.detail).map((dimension) => ({
      ...dimension,
      question_ids: listOf(dimension.question_ids),
    })),
  }),
);
/** The address of the report's poster, by itself or in a record. */
export const assessAnalysisSharePoster = publicEndpoint<
  { id: Id },
  string | { data: string }
>("/AssessAnalysis/sharePoster");
