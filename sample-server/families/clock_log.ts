/*
 * Shows what was handed in at a clock-in camp, by everyone or by one student, along with the
 * posters earned and the number of days kept up.
 */
import { clockLog, posterOf } from "../catalogue/clock_camps";
import { campLog, studentLog } from "../catalogue/clock_feed";
import { defineHandlers } from "../handlers";
import { numberOf, pageOf, requiredNumber, signedIn } from "../school";

export const handlers = defineHandlers({
  "/Clock/getExamLog": (call) => {
    const { user, body } = call;
    const campId = requiredNumber(body, "product_id");
    if (!numberOf(body, "is_my")) return pageOf(campLog(call, campId), body);
    // A visitor asking for their own entries gets an empty list, not a refusal.
    return user ? pageOf(studentLog(call, campId, user), body) : [];
  },

  "/Clock/signList": signedIn((call) => {
    // Days without a poster are dropped before paging, so they leave no gaps in a page.
    const posters = clockLog(call, requiredNumber(call.body, "product_id"))
      .map(({ id }) => ({ cert_url: posterOf(call, id) }))
      .filter(({ cert_url }) => cert_url);
    return pageOf(posters, call.body);
  }),

  "/Clock/signInfo": signedIn((call) => {
    const days = clockLog(call, requiredNumber(call.body, "product_id"));
    return { str: `已坚持打卡 ${days.length} 天` };
  }),
});
