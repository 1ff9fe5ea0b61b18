/** Orders as their buyers follow them. */
import { defineHandlers } from "../handlers";
import { cancel } from "../payments";
import { pageOf, requiredNumber, signedIn, textOf } from "../school";
import {
  findOrder,
  matches,
  orderOnWire,
  ordersOf,
  receive,
  trackOf,
} from "../shop/orders";

/**
 * Every request needs a signed-in buyer, and each single order is looked up through findOrder with
 * the call before anything is done to it. The list is filtered by status and cut to a page first,
 * so only the orders on that page are converted for sending. Cancelling acts on the order's sale,
 * not on the order itself.
 */
export const handlers = defineHandlers({
  "/user/orderList": signedIn((call) =>
    pageOf(
      ordersOf(call).filter((order) =>
        matches(order, textOf(call.body, "status")),
      ),
      call.body,
    ).map(orderOnWire),
  ),
  "/user/orderDetail": signedIn((call) =>
    orderOnWire(findOrder(call, requiredNumber(call.body, "id"))),
  ),
  "/user/cancelreson": signedIn(() => [
    "不想要了",
    "地址或规格选错了",
    "忘记使用优惠券",
    "其他原因",
  ]),
  "/user/cancelOrder": signedIn((call) =>
    cancel(findOrder(call, requiredNumber(call.body, "order_id")).sale),
  ),
  "/user/confirmReceiving": signedIn((call) =>
    receive(findOrder(call, requiredNumber(call.body, "order_id"))),
  ),
  "/user/expressQuery": signedIn((call) =>
    trackOf(findOrder(call, requiredNumber(call.body, "order_id"))),
  ),
});
