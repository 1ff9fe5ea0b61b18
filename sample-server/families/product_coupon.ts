/** Vouchers: on the shelf, their sale and orders, and what students get for recommending them. */
import type { ProductCoupon } from "../../src/common/api/product_coupon";
import { memberOffer } from "../catalogue/members";
import { posterOf, shareLink } from "../catalogue/sharing";
import { findVoucher, vouchers } from "../catalogue/vouchers";
import { classmates } from "../classmates";
import { defineHandlers } from "../handlers";
import {
  pageOf,
  requiredNumber,
  sampleLogin,
  signedIn,
  textOf,
} from "../school";
import { buyVoucher, voucherOrder } from "../shop/voucher_orders";
import { storeSettings } from "./shop_index";

/**
 * Lists and describes vouchers, hands out their links and posters, and passes purchases on to the
 * voucher orders. Sorting works by the names below, each giving a number to compare; other names
 * leave the shelf's order. Ids in requests are those of vouchers, except for the order page, where
 * it is the order's.
 */
const sortKeys: Record<string, (voucher: ProductCoupon) => number> = {
  create_time: ({ id }) => id,
  real_sales: ({ virtual_sales }) => virtual_sales,
  price: ({ price }) => price,
};

/**
 * Sent as `share_rule` with its line breaks, so indenting the lines here would change the text.
 */
const rules = `1. 好友通过您的邀请链接注册并绑定手机号，即视为邀请成功。
2. 每位好友只计一次，已注册的用户不计入。
3. 奖励由学校核实后发放，以虚假账号获得的奖励会被收回。`;

export const handlers = defineHandlers({
  "/productCoupon/list": signedIn(({ body }) => {
    const keyword = textOf(body, "keyword").trim();
    // `filter` makes a new array, so the sorting below doesn't reorder the shared shelf.
    const found = vouchers.filter(({ name }) => name.includes(keyword));
    const keyOf = sortKeys[textOf(body, "sortType")];
    const direction = textOf(body, "pricesort") === "asc" ? 1 : -1;
    if (keyOf) found.sort((a, b) => (keyOf(a) - keyOf(b)) * direction);
    return pageOf(found, body);
  }),
  "/productCoupon/couponDetail": ({ user, body }) => {
    const voucher = findVoucher(requiredNumber(body, "id"));
    // Guests may open this page too, and get 0 and an empty number. The remainder of i by 3 makes
    // the six log rows say 1, 2, 3, 1, 2, 3 friends.
    return {
      ...voucher,
      isLogin: user ? 1 : 0,
      mobile: user?.mobile ?? "",
      logs: classmates.slice(0, 6).map((friend, i) => ({
        ...friend.user,
        remark: `邀请了${(i % 3) + 1}位好友`,
      })),
      sharenum: user?.mobile === sampleLogin.mobile ? 3 : 0,
      share_rule: rules,
    };
  },
  "/productCoupon/shareUrl": (call) =>
    shareLink(call, findVoucher(requiredNumber(call.body, "id")).id),
  "/productCoupon/createPoster": ({ body }) =>
    posterOf(requiredNumber(body, "id"), 2),
  "/productCoupon/detail": (call) => ({
    ...findVoucher(requiredNumber(call.body, "id")),
    vip_recommend: memberOffer(
      call,
      storeSettings(call.school).member_savings_top === 2,
    ),
  }),
  "/productCoupon/couponCreateOrder": signedIn(buyVoucher),
  "/productCoupon/orderDetail": signedIn((call) =>
    voucherOrder(call, requiredNumber(call.body, "id")),
  ),
});
