/** How much of each version is left. Orders take their pieces when they are made, and give them back when they close. */
import type { ProductSpec } from "../../src/common/api/product";
import { specOf, specsOf, type Product } from "../catalogue/products";
import { Refusal, schoolState, type School } from "../school";

/** Pieces in orders, by versions. */
export const taken = schoolState(() => new Map<number, number>());

const withStock =
  (school: School) =>
  <S extends ProductSpec>(spec: S): S => ({
    ...spec,
    stock_num: (spec.stock_num ?? 0) - (taken(school).get(spec.id) ?? 0),
  });

/** A product's versions with what is left of them now. */
export const specsNow = (school: School, product: Product) =>
  specsOf(product).map(withStock(school));

export const specNow = (school: School, product: Product, id: number) =>
  withStock(school)(specOf(product, id));

export function checkStock(
  school: School,
  product: Product,
  specId: number,
  count: number,
): void {
  if ((specNow(school, product, specId).stock_num ?? 0) < count) {
    throw new Refusal("商品库存不足");
  }
}

/** Below 0 they come back. */
export function takeStock(school: School, specId: number, count: number): void {
  taken(school).set(specId, (taken(school).get(specId) ?? 0) + count);
}
