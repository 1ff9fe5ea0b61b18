import type { ProductDetail, ProductSpec } from "@/common/api/product";
import type { BarButton } from "@/common/components/product/bar_button";
import { productTypes } from "@/common/utils/product_routes";

export type BarAction = "login" | "buy" | "study" | "history" | "catalogue";

/** What the student can do with the product now. */
export function barButtons(
  product: Pick<ProductDetail, "product_type" | "power">,
  spec: Pick<ProductSpec, "sale_price"> | undefined,
  around: {
    isShop: boolean;
    isCollege: boolean;
    isLogin: boolean;
    /** Nothing is sold on this phone. */
    isRefused: boolean;
  },
): BarButton<BarAction>[] {
  const { isShop, isCollege, isLogin, isRefused } = around;
  const type = Number(product.product_type);
  if (isCollege) {
    // The list of sets has nothing to practise in lessons.
    const studies = type === productTypes.questionSet ? "catalogue" : "study";
    return [{ text: "去学习", action: isLogin ? studies : "login" }];
  }
  if (!isShop) return [];
  if (!isLogin) return [{ text: "立即抢购", action: "login" }];
  if (Number(product.power) !== 0)
    return type === productTypes.questionSet
      ? [{ text: "查看答题记录", action: "history" }]
      : [{ text: "去学习", action: "study" }];
  // A bundle refuses when it is tapped.
  if (isRefused && type !== productTypes.bundle)
    return [{ text: "IOS支付暂不可用" }];
  return [
    {
      text: Number(spec?.sale_price) === 0 ? "免费领取" : "立即抢购",
      action: "buy",
    },
  ];
}
