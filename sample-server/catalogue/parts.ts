/** What products hold that are sold as one. */
import { findProduct, type Product } from "./products";

const contents: Record<number, number[]> = {
  401: [307, 501, 802],
  402: [302, 502, 601],
  701: [301, 501, 101],
};

export const partsOf = ({ id }: Product): Product[] =>
  (contents[id] ?? []).map(findProduct);

/** Goods, or a bundle with goods in it. */
export const hasGoods = (product: Product): boolean =>
  product.type === 1 || partsOf(product).some(hasGoods);
