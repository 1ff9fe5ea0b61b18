import type { CampSpec } from "@/common/api/product";
import type { BarButton } from "@/common/components/product/bar_button";
import { priceOf } from "@/common/components/product/promotion";

export type CampAction = "login" | "buy" | "study" | "others";

/** What the student can do with the chosen period of a camp; without one they are all over. */
export function campButtons(
  period: Partial<CampSpec> | undefined,
  around: {
    isShop: boolean;
    isCollege: boolean;
    isLogin: boolean;
    moneySign: string;
  },
): BarButton<CampAction>[] {
  const study = { text: "去学习", action: "study" } as const;
  if (!around.isLogin) return [{ text: "立即抢购", action: "login" }];
  if (around.isCollege) return [study];
  if (!around.isShop) return [];
  if (!period) return [{ text: "已结束" }];

  const stage = Number(period.stage);
  const power = Number(period.power);
  if (stage === 2 && power === 0) {
    const price = priceOf(period);
    return [
      {
        text:
          Number(price) > 0
            ? `立即购买${around.moneySign}${price}`
            : "立即购买",
        action: "buy",
      },
    ];
  }
  // The student's own, also between the enrolment and the first day.
  if (stage === 2 || power === 1) return [study];
  return [{ text: "新营期筹备中，看看其他", action: "others" }];
}
