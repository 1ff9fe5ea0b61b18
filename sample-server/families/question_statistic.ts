/** The data report of a bank, from the student's own answers. */
import type {
  BankReportSummary,
  TrendSeries,
} from "../../src/common/api/question_statistic";
import { studyRecord } from "../question_bank/access";
import { dayText, daysFromNow } from "../dates";
import { answersOfBank, scoreOf } from "../question_bank/wire";
import { defineHandlers } from "../handlers";
import { requiredNumber, requiredText, signedIn } from "../school";

/**
 * Rounds to one decimal: 7, 8 and 8 average 7.67 and give 7.7. An empty list gives 0, where the
 * division would give NaN.
 */
function average(numbers: number[]): number {
  const sum = numbers.reduce((total, number) => total + number, 0);
  return numbers.length ? Math.round((sum / numbers.length) * 10) / 10 : 0;
}

/**
 * Each right answer counts 100 and each wrong one 0, so the average is a percentage: two right of
 * three give 67.
 */
const rateOf = (answers: { isRight: boolean }[]) =>
  Math.round(average(answers.map(({ isRight }) => (isRight ? 100 : 0))));

export const handlers = defineHandlers({
  "/QuestionStatistic/index": signedIn((call): BankReportSummary => {
    const record = studyRecord(call);
    const bankId = requiredNumber(call.body, "product_id");
    const answers = answersOfBank(record, bankId);
    const ofBank = record.practices.filter(
      (practice) => practice.bankId === bankId,
    );
    const seconds = ofBank.reduce((sum, practice) => sum + practice.seconds, 0);
    // Only submitted exams count. The 0 passed to Math.max below keeps the best score at 0, not
    // -Infinity, when there are none.
    const scores = ofBank
      .filter(({ type, submittedAt }) => type === "exam" && submittedAt)
      .map((practice) => scoreOf(practice).score);
    // From one hour on, the time is told in hours with one decimal: 5400 seconds are 1.5 hours,
    // while 1500 seconds are 25 minutes.
    const isLong = seconds >= 3600;
    return {
      correct_rate: rateOf(answers),
      quetion_num: answers.length,
      total_day: new Set(answers.map(({ at }) => dayText(at))).size,
      total_time: isLong
        ? Math.round(seconds / 360) / 10
        : Math.round(seconds / 60),
      total_time_unit: isLong ? "小时" : "分钟",
      exam_max_score: Math.max(0, ...scores),
      exam_avg_score: average(scores),
      exam_count: scores.length,
    };
  }),

  "/QuestionStatistic/detailStatistic": signedIn((call): TrendSeries => {
    const { body } = call;
    const record = studyRecord(call);
    const bankId = requiredNumber(body, "product_id");
    const type = requiredText(body, "type");
    const days = requiredText(body, "time_type") === "week" ? 1 : 7;
    const answers = answersOfBank(record, bankId);
    const exams = record.practices.filter(
      (practice) =>
        practice.type === "exam" &&
        practice.bankId === bankId &&
        practice.submittedAt,
    );
    // Seven periods, oldest first, that meet without overlapping. In steps of 7 days the last runs
    // from 6 days ago to today and the one before from 13 to 7 days ago; in steps of 1, from and
    // to are the same day.
    const periods = [6, 5, 4, 3, 2, 1, 0].map((ago) => ({
      from: dayText(daysFromNow(-(ago + 1) * days + 1)),
      to: dayText(daysFromNow(-ago * days)),
    }));
    return {
      date: periods.map(({ to }) => to.slice(5)),
      data: periods.map(({ from, to }) => {
        // Days are compared as text, which follows the calendar only as long as dayText puts the
        // year first and pads month and day.
        const isWithin = (at: number) =>
          dayText(at) >= from && dayText(at) <= to;
        if (type === "exam") {
          return average(
            exams
              .filter(({ submittedAt }) => isWithin(submittedAt))
              .map((practice) => scoreOf(practice).score),
          );
        }
        const given = answers.filter(({ at }) => isWithin(at));
        return type === "qnumber" ? given.length : rateOf(given);
      }),
    };
  }),
});
