/** Links and posters that bring friends to the school. */
import { productRoutes } from "../../src/common/utils/product_routes";
import type { Call } from "../school";
import { findPointsGoods, pointsGoods } from "./points_goods";
import { findProduct } from "./products";

const details = "/pages/shopPackage/ShopDetailPage";
const otherRoutes: Record<number, string> = {
  5: `${details}/QuestionDetailPage`,
  14: "/pages/listPackage/notebookCenterPage/noteBookDetailPage",
};

/** Points goods share the numbers of products, but none of them. */
function routeOf(id: number): string {
  if (pointsGoods.some((goods) => goods.id === id)) {
    return `${details}/ExchangeDetailPage`;
  }
  const { type } = findProduct(id);
  return productRoutes[type] ?? otherRoutes[type] ?? "";
}

export function shareLink({ origin = "", user }: Call, id: number): string {
  return `${origin}/#${routeOf(id)}?shareId=${user?.id ?? 0}&id=${id}`;
}

export function posterOf(id: number, type: number): string {
  if (type === 1) findPointsGoods(id);
  else findProduct(id);
  return `/pictures/share/${type}-${id}.png`;
}
