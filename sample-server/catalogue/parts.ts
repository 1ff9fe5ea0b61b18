/** What products hold that are sold as one. */
import { findProduct, type Product } from "./products";

const bundles: Record<number, number[]> = { 701: [301, 501, 101] };

export const partsOf = ({ id }: Product): Product[] =>
  (bundles[id] ?? []).map(findProduct);

/** Goods, or a bundle with goods in it. */
export const hasGoods = (product: Product): boolean =>
  product.type === 1 || partsOf(product).some(hasGoods);
