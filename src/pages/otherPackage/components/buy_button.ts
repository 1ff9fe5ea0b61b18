import type { ProductDetail } from "@/common/api/product";
import type { BarButton } from "@/common/components/product/bar_button";
import { useGlobalStore } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";

/** For an exam or a clock-in camp that the student doesn't own. Guests are led to the login by the purchase. */
export function buyButton({
  sale_price,
  coupon,
}: Pick<ProductDetail, "sale_price" | "coupon">): BarButton<"buy"> {
  if (!useUserStore().isLogin) return { text: "立即购买", action: "buy" };
  if (Number(sale_price) <= 0) return { text: "免费领取", action: "buy" };
  const withCoupon = Number(coupon?.id) > 0 ? "(券后)" : "";
  const price = `${useGlobalStore().moneySign} ${sale_price}`;
  return { text: `立即购买${withCoupon}${price}`, action: "buy" };
}
