/** What products hold that are sold as one. */
import { findProduct, products, tasksOf, type Product } from "./products";

const contents: Record<number, number[]> = {
  401: [307, 501, 802],
  402: [302, 502, 601],
  701: [301, 501, 101],
};

const isSoldAsOne = ({ type }: Product) => type === 4 || type === 7;
const [course, bank, live] = [3, 5, 6];

/** Where nothing else is said, a course, a bank and a live course of the same category. */
export function partsOf(product: Product): Product[] {
  const own = contents[product.id];
  if (own) return own.map(findProduct);
  if (!isSoldAsOne(product)) return [];
  return [course, bank, live].flatMap(
    (type) =>
      products.find(
        (each) => each.type === type && each.category === product.category,
      ) ?? [],
  );
}

export const isGoods = ({ type }: Product) => type === 1 || type === 2;

/** Goods, or a bundle with goods in it. */
export const hasGoods = (product: Product): boolean =>
  isGoods(product) || partsOf(product).some(hasGoods);

/** All that whoever gets a product may open: itself, its parts and the tasks that come along. Goods are sent. */
export const openedBy = (product: Product): Product[] => [
  ...(isGoods(product) ? [] : [product]),
  ...[...partsOf(product), ...tasksOf(product.id).map(findProduct)].flatMap(
    openedBy,
  ),
];
