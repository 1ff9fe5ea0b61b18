/** What points buy. */
import type {
  PointsGoods,
  PointsGoodsType,
} from "../../src/common/api/integral_product";
import type { Coupon } from "../../src/common/api/coupon";
import { Refusal, schoolState, type School } from "../school";
import { couponNamed } from "./coupon_offers";
import { findProduct, type Product } from "./products";

/** Id, name, points, `PointsGoodsType`, stock, and the product, coupon or term. */
const table = `
1 | 启明网校学习计划本 | 120 | 1 | 86 | 105
2 | 满99减10元优惠券 | 50 | 2 | 500 | 满99减10
3 | 教资高频考点速记课 | 200 | 3 | 999 | 306
4 | 黄金会员体验卡 | 300 | 4 | 40 | 7天
5 | 四六级核心词汇便携手册 | 680 | 1 | 12 | 103
6 | 立减5元无门槛券 | 80 | 2 | 0 | 立减5元
`;

/**
 * Looking a number up here narrows it to the union type, and a kind that isn't listed stops the
 * loading.
 */
const kinds: PointsGoodsType[] = [1, 2, 3, 4];

/**
 * By kind, for goods whose product has no cover. Kind 3 has no entry, as courses bring their own.
 */
const pictures: Record<string, string> = {
  1: "/pictures/cover/teacher-notebook.png",
  2: "/pictures/shop/pointsCouponCoverImage.png",
  4: "/pictures/shop/pointsCardCoverImage.png",
};

/** The coupon is there in full, for those who get it. */
interface SoldForPoints extends PointsGoods {
  coupon: Coupon | null;
}

/** The products behind goods and courses. */
const productIds = new Map<number, number>();

/**
 * Read once on loading and shared by all schools, so stock_num is the stock before any exchange.
 */
export const pointsGoods: SoldForPoints[] = table
  .trim()
  .split("\n")
  .map((row) => {
    const [id, name = "", integral, kind = "", stock, what = ""] = row
      .split("|")
      .map((cell) => cell.trim());
    // Digits alone are a product's id. "7天" and "满99减10" aren't, so memberships and coupons get no
    // card.
    const card = /^\d+$/.test(what)
      ? findProduct(Number(what)).card
      : undefined;
    if (card) productIds.set(Number(id), card.id);
    const goods_type = kinds.find((known) => known === Number(kind));
    if (!goods_type) throw new Error(`Points goods ${id} are of no known kind`);
    // Needs || because a product without a cover has an empty img, not a missing one: the notebook
    // (product 105) gets the picture of kind 1 this way.
    const img = card?.img || pictures[kind] || "";
    return {
      id: Number(id),
      name,
      img,
      integral: Number(integral),
      goods_type,
      stock_num: Number(stock),
      coupon: kind === "2" ? couponNamed(what) : null,
      level_time_str: kind === "4" ? what : "",
      head_imgs: [img],
      exchange_limit: kind === "4" ? 1 : 0,
      original_price: card?.original_price ?? 0,
      tags: ["积分兑换"],
      notice: "兑换成功后积分不予退还，实物商品将在三个工作日内发出。",
      content: `<p>${name}，学习换来的奖励。</p>`,
    };
  });

/**
 * Gives the stock of the table; withPointsStock takes off what this school has exchanged.
 */
export function findPointsGoods(id: number): SoldForPoints {
  const goods = pointsGoods.find((each) => each.id === id);
  if (!goods) throw new Refusal("商品不存在");
  return goods;
}

/** Pieces that were exchanged, by goods. */
const taken = schoolState(() => new Map<number, number>());

/**
 * Takes the school first, so that the result can be handed to map. It returns a copy: 86 in the
 * table and 3 taken show as 83, and the shared entry stays untouched.
 */
export const withPointsStock =
  (school: School) =>
  <G extends PointsGoods>(goods: G): G => ({
    ...goods,
    stock_num: goods.stock_num - (taken(school).get(goods.id) ?? 0),
  });

export function takePointsGoods(
  school: School,
  id: number,
  count: number,
): void {
  // Adds to the school's count; the table itself doesn't change.
  taken(school).set(id, (taken(school).get(id) ?? 0) + count);
}

/** As orders show it. Coupons and memberships are no products: type 0 leads nowhere. */
export function productFor({ id, name, img }: PointsGoods): Product {
  // Goods 3 lead to product 306 with its real card. Goods 2, a coupon, aren't in the map and get a
  // card with just name and picture, priced 0.
  const productId = productIds.get(id);
  if (productId) return findProduct(productId);
  const card = { id: 0, name, img, product_type: 0, sale_price: 0 };
  return {
    id: 0,
    type: 0,
    subject: "",
    category: 0,
    card: { ...card, original_price: 0 },
  };
}
