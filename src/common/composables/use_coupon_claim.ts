import type { Coupon } from "@/common/api/coupon";
import { userReceiveCoupon } from "@/common/api/user";
import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { alertError, LoginNeeded } from "@/common/utils/errors";
import { alertOrLogin, goLogin } from "@/common/utils/navigation";
import { stayOnPage, type Stay } from "@/common/utils/stay";
import { showToast } from "@/platform/dialogs";

interface ClaimSettings {
  /** Stands in for the server's words. */
  failure?: string;
  tell?: (message: string) => unknown;
  /** After a failure: the claim may have been made all the same, with only the answer lost. */
  reload?: (error: unknown) => unknown;
}

/**
 * Claims what the shop offers, after a login. `onClaimed` runs once the coupon is the student's, who may have left the
 * page: `stay` tells.
 */
export function useCouponClaim(
  onClaimed: (coupon: Coupon, stay: Stay) => unknown,
  { failure, tell = showToast, reload }: ClaimSettings = {},
) {
  async function claim(coupon: Coupon) {
    if (!useUserStore().isLogin) return goLogin();
    if (Number(coupon.is_receive)) return;
    const stay = stayOnPage();
    const reply = await userReceiveCoupon({
      m_id: merchantId(),
      coupon_id: coupon.id,
      number: coupon.user_receive_number,
    }).catch((error: unknown) => {
      if (error instanceof LoginNeeded) throw error;
      void alertError(failure ? new Error(failure) : error, tell);
      void reload?.(error);
      return false as const;
    });
    if (reply !== false) await onClaimed(coupon, stay);
  }

  /** Each coupon waits only for itself. */
  const underWay = new Set<Coupon["id"]>();
  return async (coupon: Coupon): Promise<void> => {
    if (underWay.has(coupon.id)) return;
    underWay.add(coupon.id);
    await claim(coupon).catch((error: unknown) => void alertOrLogin(error));
    underWay.delete(coupon.id);
  };
}
