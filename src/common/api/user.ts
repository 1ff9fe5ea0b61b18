import type { UserCoupon } from "./coupon";
import {
  endpoint,
  publicEndpoint,
  type Endpoint,
  type CountedList,
  type Id,
  type PageQuery,
} from "./endpoint";
import type {
  AfterSaleLogRow,
  AfterSaleRequest,
  ExpressTrackEntry,
  OrderLineReview,
  ShopOrder,
  ShopOrderFilter,
} from "./order_types";
import type { OwnedProduct } from "./product_types";
import type {
  PracticeSettings,
  ReviewQuestionRow,
  UserNote,
} from "./question_types";
import { listOf, tidied, withProduct } from "./tidy";
import type {
  BindMobileResult,
  DeviceReport,
  FavouriteRow,
  ForgetPasswordForm,
  IncomeRecord,
  IncomeSummary,
  PointsLogEntry,
  ProfileForm,
  PromotionItem,
  RedeemLogEntry,
  RedeemLogKind,
  UserCertificate,
  UserGift,
  UserProfile,
  WithdrawalRecord,
  WithdrawalRequest,
} from "./user_types";

export type * from "./user_types";

const withProducts = (order: ShopOrder): ShopOrder => ({
  ...order,
  detail: listOf(order.detail).map(withProduct),
});

export const userBindMobile = endpoint<
  { mobile: string; yzcode: string; type: "check" | "bind" },
  BindMobileResult
>("/user/bindMobile");
export const userCancelOrder = endpoint<
  /** Without a reason where the school names none. */
  { order_id: Id; text?: string },
  unknown
>("/user/cancelOrder", { loadingTime: 2000 });
/** The reasons to choose from. */
export const userCancelreson = endpoint<unknown, string[]>("/user/cancelreson");
/** Remembers how lists are shown: 1 rows, 2 a grid. */
export const userChangeShowGoodsType = endpoint<
  { showGoodsType: 1 | 2 },
  unknown
>("/user/changeShowGoodsType");
/** `selids` as in `AfterSaleRequest`. */
export const userChooseRefundData = endpoint<
  { order_id: Id; selids: number[] },
  { refund_money: number }
>("/user/chooseRefundData");
export const userCodeLog = endpoint<
  PageQuery & { type: RedeemLogKind },
  RedeemLogEntry[]
>("/user/codeLog");
export const userConfirmReceiving = endpoint<{ order_id: Id }, unknown>(
  "/user/confirmReceiving",
  { loadingTime: 2000 },
);
/** Adds a product to the favourites or takes it off. */
export const userEditCollect = endpoint<{ product_id: Id; type: Id }, unknown>(
  "/user/editCollect",
);
/** Names of shipping companies by their codes. */
export const userExpresslist = endpoint<unknown, Record<string, string>>(
  "/user/expresslist",
);
/** The question bank last in use; 0 when there is none. */
export const userGetLastQuestionId = publicEndpoint<unknown, number>(
  "/user/getLastQuestionId",
);
/** Remembers the bank in use. The home page needs this, and none of the other calls about questions. */
export const questionJoinQuestionLastID = endpoint<{ id: Id }, unknown>(
  "/question/joinQuestionLastID",
);
export const userIncomeIndex = endpoint<unknown, IncomeSummary>(
  "/user/incomeIndex",
);
export const userIncomeLog = endpoint<PageQuery, IncomeRecord[]>(
  "/user/incomeLog",
);
export const userIncomeWithdrawal = endpoint<WithdrawalRequest, unknown>(
  "/user/incomeWithdrawal",
);
export const userIncomeWithdrawalLog = endpoint<PageQuery, WithdrawalRecord[]>(
  "/user/incomeWithdrawalLog",
);
export const userIntegralLog = endpoint<
  PageQuery & { type: "add" | "minus" },
  PointsLogEntry[]
>("/user/integralLog");
export const userMyCertificate = endpoint<
  PageQuery,
  CountedList<UserCertificate>
>("/user/myCertificate");
export const userMyCollectProduct = tidied(
  publicEndpoint<PageQuery & { type: Id }, FavouriteRow[]>(
    "/user/myCollectProduct",
  ),
  (rows) => listOf(rows).map(withProduct),
);
export const userMyCoupon = endpoint<PageQuery & { status: Id }, UserCoupon[]>(
  "/user/myCoupon",
);
export const userMyGift = tidied(
  endpoint<PageQuery, UserGift[]>("/user/myGift"),
  (gifts) =>
    listOf(gifts).map((gift) => ({
      ...withProduct(gift),
      specs: gift.specs ?? { id: 0, name: "" },
    })),
);
export const userMyNote = endpoint<
  PageQuery & {
    product_id: Id;
    /** 0 or empty for all time. */
    time_type: 0 | "" | "week" | "month";
    sort: "desc" | "asc";
  },
  UserNote[]
>("/user/myNote");
/** What the student owns of one type. */
export const userMyProduct = tidied(
  endpoint<PageQuery & { type: Id; keyword?: string }, OwnedProduct[]>(
    "/user/myProduct",
  ),
  (rows) => listOf(rows).map(withProduct),
);
export const userMyPromotion = endpoint<{ product_type: Id }, PromotionItem[]>(
  "/user/myPromotion",
);
/** `show_refund_text` adds what an after-sale request needs (1), or the request itself (2). */
export const userOrderDetail = tidied(
  publicEndpoint<{ id: Id; show_refund_text?: 1 | 2 }, ShopOrder>(
    "/user/orderDetail",
  ),
  withProducts,
);
export const userOrderList = tidied(
  endpoint<PageQuery & { status: ShopOrderFilter }, ShopOrder[]>(
    "/user/orderList",
  ),
  (orders) => listOf(orders).map(withProducts),
);
/** Claims a coupon; `number` is its `user_receive_number`. */
export const userReceiveCoupon = endpoint<
  { coupon_id: number; number: number },
  unknown
>("/user/receiveCoupon");
export const userRefundList = endpoint<{ order_id: Id }, AfterSaleLogRow[]>(
  "/user/refundList",
  { loadingTime: 2000 },
);
export const userSharerUserApply = endpoint<unknown, unknown>(
  "/user/sharerUserApply",
);
/** Reads or saves the practice settings; null for a user who has none yet. */
export const userUserSetting: Endpoint<
  { set_type: "get" },
  PracticeSettings | null
> &
  Endpoint<{ set_type: "set"; setting: Partial<PracticeSettings> }, unknown> =
  publicEndpoint<
    { set_type: string; setting?: Partial<PracticeSettings> },
    never
  >("/user/userSetting");
/** Tells by whom and under which number the goods travel back. */
export const userAddrefundNumber = endpoint<
  { express: string; number: string; refund_id: number },
  unknown
>("/user/addrefundNumber", { loadingTime: 2000 });
export const userApplyRefund = endpoint<AfterSaleRequest, unknown>(
  "/user/applyRefund",
  { loadingTime: 2000 },
);
export const userBindPushClientid = endpoint<DeviceReport, unknown>(
  "/user/bindPushClientid",
);
export const userCheckResetPwdCode = endpoint<{ code: string }, unknown>(
  "/user/checkResetPwdCode",
);
export const userCreatEvaluate = endpoint<
  { order_id: Id; content: OrderLineReview[] },
  unknown
>("/user/creatEvaluate", { loadingTime: 2000 });
export const userDeleteNote = endpoint<{ note_id: number }, unknown>(
  "/user/deleteNote",
);
export const userExpressQuery = endpoint<{ order_id: Id }, ExpressTrackEntry[]>(
  "/user/expressQuery",
);
export const userForgetPwd = publicEndpoint<ForgetPasswordForm, unknown>(
  "/user/forgetPwd",
);
/** Redeems a code. */
export const userMarkingCode = endpoint<{ code: string }, unknown>(
  "/user/markingCode",
);
export const userMyQuestionCollect = endpoint<
  { product_id: Id; type?: Id },
  ReviewQuestionRow[]
>("/user/myQuestionCollect");
export const userPersonalTalentData = endpoint<unknown, UserProfile | null>(
  "/user/personalTalentData",
);
/** `address_id` is 0 for what needs no delivery. */
export const userReceiveGift = endpoint<
  { id: Id; address_id: number },
  unknown
>("/user/receiveGift");
export const userResetPwd = endpoint<
  { password: string; repassword: string },
  unknown
>("/user/resetPwd");
export const userRevokeRefund = endpoint<{ order_id: Id }, unknown>(
  "/user/revokeRefund",
  { loadingTime: 2000 },
);
/** Sends an SMS code to the bound number. */
export const userSendCode = endpoint<unknown, unknown>("/user/sendCode");
export const userUserInfoEdit = endpoint<ProfileForm, unknown>(
  "/user/userInfoEdit",
);
