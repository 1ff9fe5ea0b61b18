import type { ProductDetail } from "@/common/api/product";
import type { BarButton } from "@/common/components/product/bar_button";
import { productTypes } from "@/common/utils/product_routes";

/** "open" leaves it to the student's last choice whether the goods are bought or put into the cart. */
export type GoodsAction = "login" | "open" | "buy" | "add";

export function goodsButtons(
  product: Pick<
    ProductDetail,
    "product_type" | "is_seckill" | "is_discount" | "specs"
  >,
  isLogin: boolean,
): BarButton<GoodsAction>[] {
  const both = (add?: GoodsAction, buy?: GoodsAction) => [
    { text: "加入购物车", action: add, isSecond: true },
    { text: "立即购买", action: buy },
  ];
  if (!isLogin) return both("login", "login");
  if (Number(product.is_seckill) === 1 || Number(product.is_discount) === 1)
    return [{ text: "立即抢购", action: "open" }];
  // These never go through the cart.
  if (Number(product.product_type) === productTypes.materials)
    return [{ text: "立即购买", action: "buy" }];
  const isLeft = product.specs.some(({ stock_num }) => Number(stock_num) > 0);
  return isLeft ? both("add", "buy") : both();
}
