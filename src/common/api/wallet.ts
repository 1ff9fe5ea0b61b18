/*
 * Ties the wallet's server paths to the types of what is sent and what comes back.
 * `walletCreateOrder` yields a payment ticket, and `walletGetOrderIsDone` and
 * `walletSetOrderStatus` both name an order by its `order_no`. The balance can be had alone from
 * `walletMyWallet`, or together with the packages from `walletIndex`.
 */
import type { GiftCoupon } from "./coupon";
import { endpoint, type Endpoint, type Id, type PageQuery } from "./endpoint";
import type { PaymentTicket, PayType } from "./order_types";
import { listOf, tidied, withLiveCoupons } from "./tidy";

export interface RechargePackage {
  id: number;
  name: string;
  price: number;
  is_default: number;
  ios_product_id: string;
  coupons: GiftCoupon[];
  coupon_num: number;
  gift_integral: number;
  use_notice: string;
}

export interface WalletInfo {
  user_money: number;
  list: RechargePackage[];
  /** What the packages are called in the phone's own shop. */
  product_ids: string[];
}

export type WalletLogType = "all" | "add" | "minus";

export interface WalletLogEntry {
  remark: string;
  /** Negative for spending. */
  amount: number;
  create_time: string;
}

/**
 * What both forms of the order request share. The caller adds either `is_ios` or `isIos`, since
 * the type refuses a body with neither.
 */
interface Recharge {
  /** A package's price, or an amount as typed. */
  price: Id;
  share_id?: Id;
  pay_type: PayType;
  isgzh: 0;
}

/** On iOS the phone's own shop takes the money, under the order's number. */
export const walletCreateOrder: Endpoint<
  Recharge & ({ is_ios: boolean } | { isIos: boolean }),
  PaymentTicket<string | { order_no: string }>
> = endpoint("/wallet/createOrder");
export const walletGetOrderIsDone = endpoint<
  { order_no: string },
  boolean | number
>("/wallet/getOrderIsDone");
/**
 * Replaces `list` alone, with each package's coupons passed through `withLiveCoupons`; the balance
 * and `product_ids` stay as they came.
 */
export const walletIndex = tidied(
  endpoint<unknown, WalletInfo>("/wallet/index"),
  (wallet) => ({ ...wallet, list: listOf(wallet.list).map(withLiveCoupons) }),
);
export const walletLog = endpoint<
  PageQuery & { type: WalletLogType },
  WalletLogEntry[]
>("/wallet/log");
export const walletSetOrderStatus = endpoint<
  { order_no: string; status: 1; transactionIdentifier: string },
  unknown
>("/wallet/setOrderStatus", { loadingTime: 2000 });
export const walletMyWallet = endpoint<unknown, Pick<WalletInfo, "user_money">>(
  "/wallet/myWallet",
);
