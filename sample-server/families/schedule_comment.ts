/*
 * Lists reviews of a teacher, course or campus and takes a student's review of a booking. One
 * submission holds three parts, which are stored separately under the ids from the booking's
 * session. All parts are checked before the booking is marked or anything is stored, so a refused
 * part leaves no half-written review.
 */
import { findBooking, review } from "../booking/orders";
import {
  addCampusReview,
  campusReviews,
  reviewTargets,
  type ReviewTarget,
} from "../booking/reviews";
import { defineHandlers } from "../handlers";
import { publicUser } from "../classmates";
import { timeText } from "../dates";
import {
  numberOf,
  pagedList,
  Refusal,
  requiredNumber,
  signedIn,
  textOf,
} from "../school";

/** Whoever writes counts the three in another order than whoever reads. */
const partTypes: ReviewTarget[] = ["teacher", "course", "campus"];

export const handlers = defineHandlers({
  "/ScheduleComment/list": ({ school, body }) => {
    // Types count from 1, so type 1 reads index 0; type 0 or one past the end finds nothing and is
    // refused.
    const target = reviewTargets[requiredNumber(body, "type") - 1];
    if (!target) throw new Refusal("评价类型不正确");
    const id = requiredNumber(body, "target_id");
    return pagedList(campusReviews(school, target, id), body);
  },
  "/ScheduleComment/add": signedIn((call) => {
    const { school, body } = call;
    const booking = findBooking(call, requiredNumber(body, "order_id"));
    const given = Array.isArray(body.content)
      ? (body.content as Record<string, unknown>[])
      : [];
    const parts = partTypes.map((target, i) => {
      // A part that was not sent becomes an empty object and fails the check below, so all three
      // are required.
      const part = given.find((each) => numberOf(each, "type") === i + 1) ?? {};
      const content = textOf(part, "content");
      const score = numberOf(part, "score");
      if (!content || score < 1 || score > 5) {
        throw new Refusal("请填写评价内容哦");
      }
      const imgs = Array.isArray(part.image) ? part.image.map(String) : [];
      return { target, content, score, imgs: imgs.slice(0, 3) };
    });
    // Runs before the parts are stored, so if it throws, no review is added.
    review(booking);
    const { teacher, course, campus } = booking.session;
    const ids = { teacher: teacher.id, course: course.id, campus: campus.id };
    for (const { target, ...part } of parts) {
      addCampusReview(school, target, ids[target], {
        ...part,
        user: publicUser(call),
        create_time: timeText(Date.now()),
      });
    }
  }),
});
