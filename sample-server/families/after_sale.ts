/** What students do with what they have bought: give it back, or say how it was. */
import { addReview } from "../catalogue/reviews";
import { timeText } from "../dates";
import { defineHandlers } from "../handlers";
import {
  numberOf,
  Refusal,
  requiredNumber,
  signedIn,
  textOf,
  type UserCall,
} from "../school";
import {
  afterSaleLog,
  askAfterSale,
  chosenRefund,
  sendBack,
  shippingCompanies,
  withdraw,
} from "../shop/after_sale";
import { findOrder, lineNumber, statusOf } from "../shop/orders";

/**
 * Finds the order for the calling user. The body is emptied because findOrder takes the number
 * separately.
 */
const orderOf = (call: UserCall<{ order_id?: unknown }>) =>
  findOrder({ ...call, body: {} }, requiredNumber(call.body, "order_id"));

export const handlers = defineHandlers({
  "/user/chooseRefundData": signedIn((call) => ({
    refund_money: chosenRefund(orderOf(call), call.body.selids),
  })),
  "/user/applyRefund": signedIn((call) => askAfterSale(call, orderOf(call))),
  "/user/revokeRefund": signedIn((call) => withdraw(orderOf(call))),
  "/user/refundList": signedIn((call) =>
    afterSaleLog(call, requiredNumber(call.body, "order_id")),
  ),
  "/user/expresslist": signedIn(() => shippingCompanies),
  "/user/addrefundNumber": signedIn((call) =>
    sendBack(call, requiredNumber(call.body, "refund_id")),
  ),
  "/user/creatEvaluate": signedIn((call) => {
    const { school, user, body } = call;
    const order = orderOf(call);
    // Reviews are taken once per order, and only in status 4.
    if (statusOf(order) !== 4 || order.isReviewed) {
      throw new Refusal("订单不能评价");
    }
    // Anything but a list counts as no reviews, which is then refused below as soon as the order
    // has a line.
    const given = Array.isArray(body.content)
      ? (body.content as Record<string, unknown>[])
      : [];
    // Every line of the order needs its own review, matched by line number, with text that isn't
    // blank and a score from 1 to 5. They are all checked before the first is stored, so an order
    // with two lines and one good review adds nothing.
    const reviews = order.lines.map((line) => {
      const review = given.find(
        (each) => numberOf(each, "od_id") === lineNumber(order, line),
      );
      const content = review ? textOf(review, "content").trim() : "";
      const score = review ? numberOf(review, "descscore") : 0;
      if (!content || score < 1 || score > 5) {
        throw new Refusal("请填写评价内容哦");
      }
      return { product: line.product, content, score };
    });
    for (const { product, ...review } of reviews) {
      addReview(school, product, {
        ...review,
        avatar: "/pictures/avatar/student.png",
        nickname_two: user.nickname,
        create_time: timeText(Date.now()),
      });
    }
    // Set last, after the reviews are in; from here on the check at the top turns a second attempt
    // away.
    order.isReviewed = true;
  }),
});
