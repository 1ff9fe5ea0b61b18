import { classmatesLog } from "../catalogue/clock_feed";
import { defineHandlers } from "../handlers";
import { pageOf, requiredNumber } from "../school";

export const handlers = defineHandlers({
  "/Clock/getExamLog": (call) =>
    pageOf(
      classmatesLog(call, requiredNumber(call.body, "product_id")),
      call.body,
    ),
});
