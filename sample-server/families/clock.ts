/*
 * Serves the plan of a clock-in camp, its tasks and the days missed. The plan is open to visitors
 * and takes an optional date; the other two need a signed-in user.
 */
import { clockPlan, clockTasks, missedDays } from "../catalogue/clock_camps";
import { defineHandlers } from "../handlers";
import { pageOf, requiredNumber, signedIn, textOf } from "../school";

export const handlers = defineHandlers({
  "/Clock/info": (call) =>
    clockPlan(
      call,
      requiredNumber(call.body, "product_id"),
      textOf(call.body, "date"),
    ),

  "/Clock/all": signedIn((call) =>
    pageOf(
      clockTasks(call, requiredNumber(call.body, "product_id")),
      call.body,
    ),
  ),

  "/Clock/checkUndo": signedIn((call) =>
    missedDays(call, requiredNumber(call.body, "product_id")),
  ),
});
