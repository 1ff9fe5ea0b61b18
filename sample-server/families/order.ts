import { usableCoupons } from "../catalogue/coupons";
import { priceOfSeveral, productOf, specOf } from "../catalogue/products";
import { defineHandlers } from "../handlers";
import { numberOf, requiredNumber, signedIn } from "../school";

export const handlers = defineHandlers({
  "/order/calcPrice": signedIn((call) => {
    const { body } = call;
    const product = productOf(body, "product_id");
    const spec = specOf(product, numberOf(body, "attr_id"));
    const priceData = priceOfSeveral(
      product,
      spec,
      requiredNumber(body, "number"),
    );
    return { priceData, user_coupon: usableCoupons(call, priceData.payAmount) };
  }),
});
