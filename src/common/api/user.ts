import {
  endpoint,
  publicEndpoint,
  type Endpoint,
  type Id,
  type LooseBody,
  type LooseReply,
  type PageQuery,
} from "./endpoint";
import type {
  PracticeSettings,
  ReviewQuestionRow,
  UserNote,
} from "./question_types";

export interface UserLevel {
  /** 1 growth level, 2 paid membership. */
  level_type?: number;
  name?: string;
  level_color?: string;
  status?: number;
}

export interface UserProfile {
  id: number;
  nickname?: string;
  /** The name to show. */
  nickname_two?: string;
  avatar?: string;
  /** Empty while no phone number is bound. */
  mobile?: string;
  level?: UserLevel | null;
  base?: { integral?: number; [key: string]: unknown };
  department?: unknown;
  fav_schedule_teacher_count?: number;
  [key: string]: unknown;
}

export interface DeviceReport {
  deviceModel: string;
  deviceBrand: string;
  appVersion: string;
  push_clientid?: string;
}

export interface ForgetPasswordForm {
  mobile: string;
  yzcode: string;
  password: string;
  repassword: string;
}

/** Replies of `userBindMobile`: a merge must be confirmed, or the number is bound. */
export type BindMobileResult = 1 | 2;

export const userBindMobile = endpoint<
  { mobile: string; yzcode: string; type: "check" | "bind" },
  BindMobileResult
>("/user/bindMobile");
export const userCancelOrder = endpoint<LooseBody, LooseReply>(
  "/user/cancelOrder",
  { loadingTime: 2000 },
);
export const userCancelreson = endpoint<LooseBody, LooseReply>(
  "/user/cancelreson",
);
export const userChangeShowGoodsType = endpoint<LooseBody, LooseReply>(
  "/user/changeShowGoodsType",
);
export const userChooseRefundData = endpoint<LooseBody, LooseReply>(
  "/user/chooseRefundData",
);
export const userCodeLog = endpoint<LooseBody, LooseReply>("/user/codeLog");
export const userConfirmReceiving = endpoint<LooseBody, LooseReply>(
  "/user/confirmReceiving",
  { loadingTime: 2000 },
);
export const userEditCollect = endpoint<LooseBody, LooseReply>(
  "/user/editCollect",
);
export const userExpresslist = endpoint<LooseBody, LooseReply>(
  "/user/expresslist",
);
/** The question bank last in use; 0 when there is none. */
export const userGetLastQuestionId = publicEndpoint<unknown, number>(
  "/user/getLastQuestionId",
);
export const userIncomeIndex = endpoint<LooseBody, LooseReply>(
  "/user/incomeIndex",
);
export const userIncomeLog = endpoint<LooseBody, LooseReply>("/user/incomeLog");
export const userIncomeWithdrawal = endpoint<LooseBody, LooseReply>(
  "/user/incomeWithdrawal",
);
export const userIncomeWithdrawalLog = endpoint<LooseBody, LooseReply>(
  "/user/incomeWithdrawalLog",
);
export const userIntegralLog = endpoint<LooseBody, LooseReply>(
  "/user/integralLog",
);
export const userMyCertificate = endpoint<LooseBody, LooseReply>(
  "/user/myCertificate",
);
export const userMyCollectProduct = publicEndpoint<LooseBody, LooseReply>(
  "/user/myCollectProduct",
);
export const userMyCoupon = endpoint<LooseBody, LooseReply>("/user/myCoupon");
export const userMyGift = endpoint<LooseBody, LooseReply>("/user/myGift");
export const userMyNote = endpoint<
  PageQuery & {
    product_id: Id;
    /** 0 or empty for all time. */
    time_type: 0 | "" | "week" | "month";
    sort: "desc" | "asc";
  },
  UserNote[]
>("/user/myNote");
export const userMyProduct = endpoint<LooseBody, LooseReply>("/user/myProduct");
export const userMyPromotion = endpoint<LooseBody, LooseReply>(
  "/user/myPromotion",
);
export const userOrderDetail = publicEndpoint<LooseBody, LooseReply>(
  "/user/orderDetail",
);
export const userOrderList = endpoint<LooseBody, LooseReply>("/user/orderList");
export const userReceiveCoupon = endpoint<LooseBody, LooseReply>(
  "/user/receiveCoupon",
);
export const userRefundList = endpoint<LooseBody, LooseReply>(
  "/user/refundList",
  { loadingTime: 2000 },
);
export const userSharerUserApply = endpoint<LooseBody, LooseReply>(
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
export const userAddrefundNumber = endpoint<LooseBody, LooseReply>(
  "/user/addrefundNumber",
  { loadingTime: 2000 },
);
export const userApplyRefund = endpoint<LooseBody, LooseReply>(
  "/user/applyRefund",
  { loadingTime: 2000 },
);
export const userBindPushClientid = endpoint<DeviceReport, unknown>(
  "/user/bindPushClientid",
);
export const userCheckResetPwdCode = endpoint<LooseBody, LooseReply>(
  "/user/checkResetPwdCode",
);
export const userCreatEvaluate = endpoint<LooseBody, LooseReply>(
  "/user/creatEvaluate",
  { loadingTime: 2000 },
);
export const userDeleteNote = endpoint<{ note_id: number }, unknown>(
  "/user/deleteNote",
);
export const userExpressQuery = endpoint<LooseBody, LooseReply>(
  "/user/expressQuery",
);
export const userForgetPwd = publicEndpoint<ForgetPasswordForm, unknown>(
  "/user/forgetPwd",
);
export const userMarkingCode = endpoint<LooseBody, LooseReply>(
  "/user/markingCode",
);
export const userMyQuestionCollect = endpoint<
  { product_id: Id; type?: Id },
  ReviewQuestionRow[]
>("/user/myQuestionCollect");
export const userPersonalTalentData = endpoint<unknown, UserProfile | null>(
  "/user/personalTalentData",
);
export const userReceiveGift = endpoint<LooseBody, LooseReply>(
  "/user/receiveGift",
);
export const userResetPwd = endpoint<LooseBody, LooseReply>("/user/resetPwd");
export const userRevokeRefund = endpoint<LooseBody, LooseReply>(
  "/user/revokeRefund",
  { loadingTime: 2000 },
);
export const userSendCode = endpoint<LooseBody, LooseReply>("/user/sendCode");
export const userUserInfoEdit = endpoint<LooseBody, LooseReply>(
  "/user/userInfoEdit",
);
