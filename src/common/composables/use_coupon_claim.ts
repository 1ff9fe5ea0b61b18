import type { Coupon } from "@/common/api/coupon";
import { userReceiveCoupon } from "@/common/api/user";
import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { alertError } from "@/common/utils/errors";
import { goLogin } from "@/common/utils/navigation";
import { showToast } from "@/platform/dialogs";
import { useBusy } from "./use_busy";

/**
 * Claims what the shop offers, after a login. `onClaimed` runs once the coupon is the student's; `failure` stands in
 * for the server's words.
 */
export function useCouponClaim(
  onClaimed: (coupon: Coupon) => unknown,
  failure?: string,
) {
  const [claim] = useBusy(async (coupon: Coupon) => {
    if (!useUserStore().isLogin) return goLogin();
    if (Number(coupon.is_receive)) return;
    const reply = await userReceiveCoupon({
      m_id: merchantId(),
      coupon_id: coupon.id,
      number: coupon.user_receive_number,
    }).catch((error: unknown) => {
      void alertError(failure ? new Error(failure) : error, showToast);
      return false as const;
    });
    if (reply !== false) await onClaimed(coupon);
  });
  return claim;
}
