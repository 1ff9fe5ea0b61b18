/** Assessments and their reports; answering them is a practice as any other. */
import {
  finishedAttempts,
  paperOf,
  reportOf,
  reportRow,
} from "../catalogue/assessments";
import { productOf } from "../catalogue/products";
import { defineHandlers } from "../handlers";
import { reportPosterAddress } from "../pictures/report_posters";
import { pageOf, Refusal, requiredNumber, signedIn } from "../school";

/**
 * The log is cut to a page before the rows are made, so reportRow runs just for the attempts that
 * are shown.
 */
export const handlers = defineHandlers({
  "/AssessAnalysis/info": signedIn(({ body }) =>
    paperOf(productOf(body, "product_id")),
  ),

  "/AssessAnalysis/viewResult": (call) =>
    reportOf(call, requiredNumber(call.body, "practice_id")),

  "/AssessAnalysis/log": signedIn((call) =>
    pageOf(
      finishedAttempts(call, productOf(call.body, "product_id")),
      call.body,
    ).map((attempt) => reportRow(call, attempt)),
  ),

  "/AssessAnalysis/sharePoster": (call) => {
    // `id` is the number of the practice here, the same one that `/AssessAnalysis/viewResult`
    // takes as `practice_id`.
    const report = reportOf(call, requiredNumber(call.body, "id"));
    // The poster shows the report, so it has to wait until the report itself is unlocked.
    if (!report.is_receive) throw new Refusal("请先解锁测评报告");
    return reportPosterAddress(report);
  },
});
