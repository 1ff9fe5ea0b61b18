/*
 * Decides which buttons an assessment shows, by a chain of early returns whose order matters:
 * place first, then login, then purchase, and only then starting and reports. The server's values
 * pass through `Number`, so "1" and 1 count alike.
 */
import type { ProductDetail, ProductSpec } from "@/common/api/product";
import type { BarButton } from "@/common/components/product/bar_button";

export type AssessAction = "login" | "buy" | "start" | "reports";

/** What can be done with an assessment. Colleges sell nothing, and some schools don't open it here at all. */
export function assessButtons(
  { power, assess_info }: Pick<ProductDetail, "power" | "assess_info">,
  spec: Pick<ProductSpec, "sale_price"> | undefined,
  around: { isShop: boolean; isCollege: boolean; isLogin: boolean },
): BarButton<AssessAction>[] {
  const { isShop, isCollege, isLogin } = around;
  if (!isShop && !isCollege) return [];
  if (!isLogin)
    return [{ text: isShop ? "立即抢购" : "去学习", action: "login" }];
  // Other pay modes skip the purchase, as does a college, even when `power` is 0.
  const isSold = isShop && Number(assess_info?.pay_mode) === 1;
  if (isSold && Number(power) === 0) {
    const isFree = Number(spec?.sale_price) === 0;
    return [{ text: isFree ? "免费领取" : "立即抢购", action: "buy" }];
  }
  const hasReports = Number(assess_info?.answer_count) > 0;
  return [
    ...(hasReports
      ? [{ text: "查看报告", action: "reports", isSecond: true } as const]
      : []),
    { text: "开始测评", action: "start" },
  ];
}
