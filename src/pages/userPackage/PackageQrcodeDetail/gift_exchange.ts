import {
  packageQrcodeExchange,
  packageQrcodeInflateCoupon,
  type GiftGrant,
} from "@/common/api/package_qrcode";
import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { sameValue } from "@/common/utils/same_value";
import { sureOnce } from "@/common/utils/sure_once";

/**
 * Exchanges order numbers for the gifts of a package. The school can't be asked about a number, but every exchange
 * leaves a campaign: after a lost answer, one that wasn't there before tells what was given.
 */
export function giftExchange(packge_id: number) {
  const m_id = merchantId();
  const user = useUserStore();
  const once = sureOnce();
  let before: { attempt: string; orders: number[] } | undefined;

  async function campaigns() {
    const all = await packageQrcodeInflateCoupon({ m_id });
    if (all === false) return undefined;
    return (Array.isArray(all) ? all : []).filter(({ package_qcode_id }) =>
      sameValue(package_qcode_id, packge_id),
    );
  }

  return async (order_code: string): Promise<GiftGrant | false> => {
    const { token } = user;
    const attempt = `${token} ${order_code}`;
    if (before?.attempt !== attempt) {
      const known = await campaigns().catch(() => undefined);
      before = known && { attempt, orders: known.map((each) => each.order_id) };
      // The number is not for whoever has signed in meanwhile.
      if (user.isLogin && user.token !== token) return false;
    }
    const orders = before?.orders;
    const reply = await once(
      packageQrcodeExchange({ m_id, packge_id, order_code }),
      async () =>
        orders &&
        (await campaigns())?.find(({ order_id }) => !orders.includes(order_id)),
    );
    before = undefined;
    return reply;
  };
}
