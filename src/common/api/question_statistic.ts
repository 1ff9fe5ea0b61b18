/*
 * Declares the calls behind a bank's report: one for its summary figures, one for a series over
 * time.
 */
import { endpoint, type Id } from "./endpoint";
import { listOf, tidied } from "./tidy";

export interface BankReportSummary {
  correct_rate: number;
  quetion_num: number;
  total_day: number;
  total_time: number;
  total_time_unit: string;
  exam_max_score: number;
  exam_avg_score: number;
  exam_count: number;
}

export interface TrendSeries {
  date: string[];
  data: number[];
}

/**
 * The reply is rebuilt from `date` and `data` alone, so any other field sent along is dropped
 * here.
 */
export const questionStatisticDetailStatistic = tidied(
  endpoint<
    {
      product_id: Id;
      type: "rate" | "qnumber" | "exam";
      time_type: "week" | "sevenweek";
    },
    TrendSeries
  >("/QuestionStatistic/detailStatistic"),
  ({ date, data }) => ({ date: listOf(date), data: listOf(data) }),
);

export const questionStatisticIndex = endpoint<
  { product_id: Id },
  BankReportSummary
>("/QuestionStatistic/index");
