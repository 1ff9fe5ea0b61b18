import { findPointsGoods, pointsGoods } from "../catalogue/points_goods";
import { defineHandlers } from "../handlers";
import { numberOf, pageOf, requiredNumber, signedIn } from "../school";

export const handlers = defineHandlers({
  "/IntegralProduct/list": signedIn(({ body }) => {
    const type = numberOf(body, "goods_type");
    return pageOf(
      pointsGoods.filter((goods) => !type || goods.goods_type === type),
      body,
    );
  }),
  "/IntegralProduct/detail": signedIn(({ body }) =>
    findPointsGoods(requiredNumber(body, "id")),
  ),
});
