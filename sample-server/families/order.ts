import { usableCoupons } from "../catalogue/coupons";
import {
  findProduct,
  priceOfSeveral,
  productOf,
  specOf,
  typeNames,
  type Product,
} from "../catalogue/products";
import { defineHandlers } from "../handlers";
import { numberOf, requiredNumber, signedIn } from "../school";

/** What bundles hold: a course, a question bank and a book. */
const partsOf: Record<number, number[]> = { 701: [301, 501, 101] };

function contentsOf({ id }: Product) {
  const parts = partsOf[id]?.map(findProduct);
  return (
    parts && {
      product_types: [...new Set(parts.map(({ type }) => type))].map(
        (type) => ({ type, title: typeNames[type] ?? "" }),
      ),
      detail_specs: parts.map((part) => ({
        product: { ...part.card, attr_name: specOf(part, 0).name },
      })),
    }
  );
}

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
    return {
      priceData,
      user_coupon: usableCoupons(call, priceData.payAmount),
      ...contentsOf(product),
    };
  }),
});
