/** Links and posters that bring friends to the school. */
import { productRoutes } from "../../src/common/utils/product_routes";
import type { Call } from "../school";
import { findPointsGoods, pointsGoods } from "./points_goods";
import { findProduct } from "./products";
import { findVoucher, vouchers } from "./vouchers";

const details = "/pages/shopPackage/ShopDetailPage";
const questionBank = 5;

/** Products, points goods and vouchers never share a number. */
function routeOf(id: number): string {
  if (pointsGoods.some((goods) => goods.id === id)) {
    return `${details}/ExchangeDetailPage`;
  }
  if (vouchers.some((voucher) => voucher.id === id)) {
    return `${details}/CouponDetailPage`;
  }
  const { type } = findProduct(id);
  return type === questionBank
    ? `${details}/QuestionDetailPage`
    : (productRoutes[type] ?? "");
}

export function shareLink({ origin = "", user }: Call, id: number): string {
  return `${origin}/#${routeOf(id)}?shareId=${user?.id ?? 0}&id=${id}`;
}

const inYuan = (price: number) => (price > 0 ? `${price} 元` : "免费");

/** What a friend is shown. `kind`: 1 points goods, 2 a voucher, else a product. */
export function sharedItem(
  id: number,
  kind: number,
): { name: string; img: string; price: string } {
  if (kind === 1) {
    const { name, img, integral } = findPointsGoods(id);
    return { name, img, price: `${integral} 积分` };
  }
  if (kind === 2) {
    const { name, img, price } = findVoucher(id);
    return { name, img, price: inYuan(price) };
  }
  const { name, img = "", sale_price } = findProduct(id).card;
  return { name, img, price: inYuan(sale_price) };
}

export function posterOf(id: number, kind: number): string {
  // Nothing can be drawn of what isn't there.
  sharedItem(id, kind);
  return `/pictures/share/${kind}-${id}.png`;
}
