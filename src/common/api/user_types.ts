/** The student, and what is theirs. */
import type { Id } from "./endpoint";
import type { ProductCard, ProductSpec } from "./product_types";

export interface UserLevel {
  /** 0 or absent without a level. */
  id?: number;
  /** 1 growth level, 2 paid membership. */
  level_type?: number;
  /** Of a membership: 1 in force, 2 lapsed. */
  status?: number;
  /** The short label of `level_name`. */
  level?: string;
  level_name?: string;
  group_exp?: number;
  next_growth_value?: number;
  /** Towards the next level, in per cent. */
  process?: number;
  end_time?: string;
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
  base?: {
    /** The balance of points. */
    integral?: number;
    real_name?: string;
    id_card?: string;
    /** YYYY-MM-DD. */
    birthday?: string;
  };
  /** Of staff: the departments' names. */
  department?: string[];
  fav_schedule_teacher_count?: number;
}

/** Saved whole; `name` and `img` are the profile's `nickname` and `avatar`. */
export interface ProfileForm {
  name: string;
  img: string;
  real_name: string;
  id_card: string;
  birthday: string;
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

export interface FavouriteRow {
  id: number;
  product: ProductCard;
}

export interface UserCertificate {
  certificate_name: string;
  create_time: string;
  cert_img: string;
}

export interface UserGift {
  id: number;
  /** Empty when the gift doesn't lapse. */
  receive_end_time: string;
  can_receive: number;
  is_receive: number;
  product: Pick<
    ProductCard,
    "id" | "name" | "img" | "product_type" | "product_type_name"
  >;
  specs: Pick<ProductSpec, "id" | "name">;
}

/** 1 products, 2 saving cards, 3 memberships. */
export type RedeemLogKind = 1 | 2 | 3;

/** A redeemed code: `code` brought products, `password` a saving card or a membership. */
export interface RedeemLogEntry {
  use_time: string;
  code?: string;
  course?: {
    name: string;
    product: Pick<ProductCard, "id" | "name" | "img" | "product_type">;
  }[];
  password?: string;
  img?: string;
  card_id?: number;
  /** Valid for that many days. */
  card?: { name: string; period_validity: number };
  level_id?: number;
  level?: { name: string };
  valid_date?: string;
}

export interface PointsLogEntry {
  id: number;
  remark: string;
  create_time: string;
  integral: Id;
}

/* ---------- distribution ---------- */

/** Shown as it comes: "59.80". */
type Yuan = number | string;

/** Alipay or WeChat. */
export type WithdrawalChannel = "zfb" | "wx";

export interface PromotionItem extends Pick<
  ProductCard,
  | "id"
  | "name"
  | "img"
  | "product_type"
  | "product_type_name"
  | "sub_title"
  | "background_color"
> {
  /** The commission, and its rate in per cent. */
  share_money: Yuan;
  share_rate: number;
}

/** Of whom the money goes to; may lack what the school doesn't know. */
export interface AlipayAccount {
  real_name?: string;
  alipay_no?: string;
}

export interface IncomeSummary {
  /** What can be withdrawn now. */
  amount: Yuan;
  total_amount: Yuan;
  get_amount: Yuan;
  /** Waits for the review of a withdrawal. */
  frozen_amount: Yuan;
  /** Any other way goes as WeChat does. */
  apply_type: WithdrawalChannel | "";
  alipay?: AlipayAccount | null;
  /** Empty until WeChat has told the school who the student is. */
  third_wx_openid: string;
  notice_desc: string;
}

export interface IncomeRecord {
  id: number;
  /** "快手", "抖音", "微信" or something else. */
  source: string;
  remark: string;
  /** Per cent. */
  rate: number;
  create_time: string;
  amount: Yuan;
  /** 1 when settled. */
  status: number;
}

export interface WithdrawalRecord {
  id: number;
  /** 0 under review, 1 and 4 being paid, 3 paid, else refused. */
  audit_status: number;
  remark: string;
  create_time: string;
  price: Yuan;
}

export interface WithdrawalRequest {
  name: string;
  extra_info: string;
  /** 2 Alipay, 3 another way. */
  pay_type: 2 | 3;
  amount: string;
}
