import { campusReviews, reviewTargets } from "../booking/reviews";
import { defineHandlers } from "../handlers";
import { pagedList, Refusal, requiredNumber } from "../school";

export const handlers = defineHandlers({
  "/ScheduleComment/list": ({ school, body }) => {
    const target = reviewTargets[requiredNumber(body, "type") - 1];
    if (!target) throw new Refusal("评价类型不正确");
    const id = requiredNumber(body, "target_id");
    return pagedList(campusReviews(school, target, id), body);
  },
});
