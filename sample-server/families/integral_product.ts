/*
 * Lets students swap points for goods, coupons, products or membership time, and shows them the
 * orders that come of it. An exchange checks stock and the limit per person, has the shop create
 * an order, pays and hands over in that order's callback, and only then lowers the stock and
 * records the exchange. That record feeds the limit as well as both order routes, which reshape
 * the shop's order to show points in place of money.
 */
import type {
  PointsGoods,
  PointsOrder,
} from "../../src/common/api/integral_product";
import { giveCoupon } from "../catalogue/coupons";
import { giveLevel } from "../catalogue/members";
import { giveProduct } from "../catalogue/owned";
import {
  findPointsGoods,
  pointsGoods,
  productFor,
  takePointsGoods,
  withPointsStock,
} from "../catalogue/points_goods";
import { specOf } from "../catalogue/products";
import { defineHandlers } from "../handlers";
import { points } from "../payments";
import {
  numberOf,
  pageOf,
  Refusal,
  requiredCount,
  requiredNumber,
  signedIn,
  userState,
  type UserCall,
} from "../school";
import { giveOrder, orderOnWire, type Order } from "../shop/orders";

interface Exchange {
  goods: PointsGoods;
  /**
   * Pieces, not points; the points spent are goods.integral times this.
   */
  count: number;
  /** The shop's own record of it. */
  order: Order;
}
const exchanges = userState((): Exchange[] => []);

type ExchangeBody = { id?: unknown; number?: unknown; address_id?: unknown };

function exchange(call: UserCall<ExchangeBody>): void {
  const { school, body } = call;
  const goods = withPointsStock(school)(
    findPointsGoods(requiredNumber(body, "id")),
  );
  const count = requiredCount(body, "number");
  if (goods.stock_num < count) throw new Refusal("商品库存不足");
  // Pieces of the same goods from all the student's earlier exchanges, which is why each exchange
  // must be recorded.
  const had = exchanges(call)
    .filter((each) => each.goods.id === goods.id)
    .reduce((sum, each) => sum + each.count, 0);
  // No limit, or a limit of 0, means any number. With a limit of 3 and 2 had already, 1 more
  // passes and 2 more are refused.
  if (goods.exchange_limit && had + count > goods.exchange_limit) {
    throw new Refusal(`每人限兑${goods.exchange_limit}件`);
  }
  const product = productFor(goods);
  const spec = specOf(product, 0);
  // The spec is copied, not changed, when its name is blanked for a product of type 0.
  const wanted = {
    product,
    spec: product.type ? spec : { ...spec, name: "" },
    count,
  };
  const order = giveOrder(
    call,
    wanted,
    numberOf(body, "address_id"),
    (line) => {
      // Points go first, so if this throws, nothing below is handed over.
      points.change(call, -goods.integral * count, `兑换：${goods.name}`);
      // Goods without a coupon skip the loop; otherwise there is one coupon for each piece.
      for (let piece = 0; goods.coupon && piece < count; piece++) {
        giveCoupon(call, goods.coupon);
      }
      if (goods.goods_type === 3) giveProduct(call, product, spec.id, line);
      if (goods.goods_type === 4) {
        giveLevel(call, 2, parseInt(goods.level_time_str ?? "") * count);
      }
    },
  );
  // Reached only when giveOrder has returned, so a refused order neither uses up stock nor counts
  // towards the limit.
  takePointsGoods(school, goods.id, count);
  exchanges(call).push({ goods, count, order });
}

function exchangeOnWire({ goods, count, order }: Exchange): PointsOrder {
  // The dates stay together in times, as they go out under other names: send_time becomes
  // shipping_time.
  const { id, order_no, status, express_info, user_address, ...times } =
    orderOnWire(order);
  return {
    id,
    order_no,
    pay_price: goods.integral * count,
    detail: [
      {
        id: goods.id,
        img: goods.img,
        product_name: goods.name,
        price: goods.integral,
        num: count,
      },
    ],
    status,
    express_info: express_info || undefined,
    user_address,
    create_time: times.create_time,
    shipping_time: times.send_time || "",
  };
}

export const handlers = defineHandlers({
  "/IntegralProduct/list": signedIn(({ school, body }) => {
    // Without a type, or with 0, all goods are listed.
    const type = numberOf(body, "goods_type");
    return pageOf(
      pointsGoods
        .filter((goods) => !type || goods.goods_type === type)
        .map(withPointsStock(school)),
      body,
    );
  }),
  "/IntegralProduct/detail": signedIn(({ school, body }) =>
    withPointsStock(school)(findPointsGoods(requiredNumber(body, "id"))),
  ),
  "/IntegralProduct/exchange": signedIn(exchange),
  "/IntegralProduct/order": signedIn((call) =>
    pageOf([...exchanges(call)].reverse(), call.body).map(exchangeOnWire),
  ),
  "/IntegralProduct/orderDetail": signedIn((call) => {
    const id = requiredNumber(call.body, "order_id");
    // Only the student's own exchanges are searched, so another student's order is refused as if
    // it didn't exist.
    const found = exchanges(call).find(({ order }) => order.sale.id === id);
    if (!found) throw new Refusal("订单不存在");
    return exchangeOnWire(found);
  }),
});
