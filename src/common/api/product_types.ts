/** Products, as lists, their own pages and orders show them. Marks are 1 when they apply. */
import type { Coupon } from "./coupon";
import type { Id } from "./endpoint";
import type { PublicUser } from "./question_types";
import type { PageRef } from "./shop_index";

/**
 * 1 goods, 2 materials, 3 course, 4 class, 5 question bank, 6 live course, 7 bundle, 8 question set,
 * 9 training camp, 10 exam, 11 clock-in camp, 12 assessment, 13 paid Q&A, 14 word book.
 */
export type ProductType = number;

/* ---------- lists ---------- */

export interface Category {
  id: number;
  name: string;
  children?: Category[];
  /** The banner's picture, and where it leads. */
  path_img?: string;
  pageInfo?: PageRef | null;
  page_param?: Id;
}

export interface ProductTypeTab {
  state: ProductType;
  name: string;
}

/** What an item of the same product costs when several are bought. */
export interface MultiItemTier {
  /** Which item, from 2. */
  number: number;
  /** In tenths: 8.5. */
  discount: number;
}

/** A product as lists show it. */
export interface ProductCard {
  id: number;
  product_type: Id;
  product_type_name?: string;
  name: string;
  sub_title?: string;
  img?: string;
  /** Lists may write prices as texts, such as "39.90". */
  sale_price: Id;
  original_price?: Id;
  /** Shown in place of a `sale_price` of 0. */
  price?: number;
  virtual_sales?: number;
  attr_name?: string;
  extra?: string;
  tags?: string[];
  question_number?: number;
  word_count?: number;
  /** Live courses: places in the class, 0 without a limit. */
  max_users?: number;
  is_live?: number;
  is_free_shipping?: number;
  is_gift?: number;
  is_presale?: number;
  is_seckill?: number;
  is_discount?: number;
  /** Free for members. */
  is_user_free?: number;
  multi_item_discount?: MultiItemTier[];
  coupon?: Coupon | null;
  /** The tile of exams, clock-in camps and assessments. */
  background_color?: string;
  /** Training camps: the line at the foot, and whether many are enrolling. */
  tag_str?: string;
  sign_hot?: number;
  specs?: ProductSpec[];
}

/** An exam or a clock-in camp that a bank or a course brings along. */
export interface LinkedTask {
  product_id: number;
  sale_price: number;
  product: Required<
    Pick<
      ProductCard,
      | "product_type"
      | "name"
      | "sub_title"
      | "product_type_name"
      | "background_color"
      | "tags"
      | "virtual_sales"
    >
  >;
}

/** One product of a class. */
export interface ClassContentItem {
  id: number;
  content: {
    product_id: number;
    name: string;
    sale_price: number;
    product: Pick<
      ProductCard,
      | "product_type"
      | "product_type_name"
      | "name"
      | "virtual_sales"
      | "max_users"
    > & { head_img: string };
  };
}

/* ---------- a product's own page ---------- */

/** 0 none, 1 discount, 2 flash sale. */
export type SpecActivityType = 0 | 1 | 2;

export interface SpecActivity {
  type: SpecActivityType;
  act_price: number;
}

/** One of the versions in which a product is sold. */
export interface ProductSpec {
  id: number;
  name: string;
  /** Exactly 0 is claimed for nothing. */
  sale_price: number;
  original_price?: number;
  thumb_img: string;
  /** Goods: 0 is sold out. */
  stock_num?: number;
  activity: SpecActivity;
}

/** A training camp is sold by periods. */
export interface CampSpec extends ProductSpec {
  /** 1 to come, 2 enrolling, 4 running, 5 over. */
  stage: 1 | 2 | 4 | 5;
  stage_str: string;
  enroll_start_short: string;
  enroll_end_str: string;
  open_start_short: string;
  open_start_str: string;
  power: number;
}

export interface GiftItem extends ProductCard {
  gift_id: number;
}

/** A member level or a saving card, whichever the merchant offers beside products. */
export interface VipUpsell {
  id: number;
  name: string;
  /** In tenths: 8.5. Only levels have this and the next two. */
  discount?: number;
  /** 1 when the level is held. */
  user_info?: { open: number };
  /** The plan that is offered. */
  checked?: { price: number; valid_date: string; valid_date_str: string };
  /** 1 when the saving card is held. */
  open: number;
  price: number;
  renewal_price: number;
}

export interface WatermarkSetting {
  open_watermark: number;
  watermark_text: string;
}

export interface ExamRules {
  /** Attempts allowed; 0 or less for any number. */
  exam_num: number;
  left_num: number;
  can_join: number;
  join_msg: string;
  retake_interval: number;
  /** Seconds until the next attempt. */
  next_time: number;
  /** Minutes. */
  answer_time: number;
  question_count: number;
  score: number;
  /** 1: only between the two times. */
  exam_time_type: number;
  exam_start_time: string;
  exam_end_time: string;
  /** Products that bring the exam along; whole cards, whatever the name says. */
  linked_product_ids: ProductCard[];
}

export interface ClockCampInfo {
  /** Tasks, one a day. */
  task_num: number;
  way_str: string;
  /** Empty when there is none, as the next. */
  end_info: string;
  award_str: string;
  /** As in `ExamRules`. */
  linked_product_ids: ProductCard[];
}

export interface AssessInfo {
  /** 1: bought before it is taken. */
  pay_mode: number;
  /** How often the student has taken it. */
  answer_count: number;
  /** Dimensions. */
  menu_count: number;
  /** Minutes; 0 for no limit. */
  answer_time: number;
  question_count: number;
}

/** One reply serves the pages of every type; the last fields belong to some types alone. */
export interface ProductDetail
  extends Omit<ProductCard, "specs">, Partial<WatermarkSetting> {
  sale_price: number;
  original_price: number;
  head_imgs: string[];
  main_video: string;
  /** HTML. */
  content: string;
  /** 1 when the student owns the product. */
  power: 0 | 1;
  power_end_time: string;
  /** 1: for members only. */
  is_proper_product: number;
  is_collect: number;
  specs: (ProductSpec & Partial<CampSpec>)[];

  /** Held coupons that may be used here, the best first. */
  user_coupon: UsableCoupon[];
  coupons: Coupon[];
  noreceive_coupons: Coupon[];
  receive_coupons: Coupon[];
  /** Set while `is_seckill` is 1; `end_time` in Unix seconds, as in `discount`. */
  seckill?: {
    seckill_price: number;
    detail: { name: string; end_time: number };
  };
  discount?: { detail: { tag: string; end_time: number } };
  is_member_discount: number;
  vip_recommend: VipUpsell | null;
  gifts: GiftItem[];
  /** Points earned by buying. */
  gift_integral: number;
  /** 1: the product may be claimed by joining the study group `workchat`. */
  workchatstatus: number;
  workchat: { name: string } | null;

  goods_detail_is_show_barrage: number;
  goods_detail_is_show_sales_volume: number;
  goods_detail_is_show_buy_record: number;
  evaluate_show: number;
  order_num: number;
  /** 1 with the place among the best sold. */
  is_recommend_hot_rank: number;
  recommendhotNumber: number;
  task_clock: LinkedTask[];
  task_exams: LinkedTask[];
  /** 1 with the member level that opens the product. */
  is_show_userlevel: number;
  show_level_id: number;

  /** Courses. */
  is_end?: number;
  cata_number?: number;
  hot?: number;
  course_content_count?: number;
  /** Question sets. */
  qnumber?: number;
  /** Live courses. */
  total_live_number?: number;
  teachers?: { avatar: string; nickname: string }[];
  /** Goods. */
  cart_num?: number;
  expect_shipping_time?: string;
  shipping_fee?: number;
  after_sales_service?: { seven_day_no_reason_return: number };
  /** Classes. */
  class_course_number?: number;
  class_tiku_number?: number;
  class_live_number?: number;
  class_tiji_number?: number;
  exam_info?: ExamRules;
  /** Clock-in camps; the number counts who has clocked in today. */
  clock_info?: ClockCampInfo;
  day_clock_user?: number;
  assess_info?: AssessInfo;
}

/** A coupon that the student holds; `id` names the held one, `coupon` says what it is. */
export interface UsableCoupon extends Pick<
  Coupon,
  "id" | "discount_type" | "discount_amount" | "min_pay_amount"
> {
  coupon: Omit<Coupon, "valid_end_time"> & {
    /** 0 without an end. */
    valid_end_time: string | 0;
  };
}

/** A chapter of a course, a unit of a question set or a dimension of an assessment. */
export interface CatalogChapter {
  id: number;
  name: string;
  /** Question sets; `is_trial` 0 locks the unit for those who don't own the set. */
  qnumber?: number;
  is_trial?: number;
  assess_number?: number;
}

export type LessonFileType = "audio" | "video" | "text" | "live_video" | "word";

export interface CourseLesson {
  id: number;
  name: string;
  file_type: LessonFileType;
  file_type_name: string;
  time: string;
  /** How much has been studied, as a text. */
  process: string;
  /** 1: anybody may try it. */
  is_see: number;
}

export interface ProductComment extends PublicUser {
  create_time: string;
  /** 1 to 5. */
  score: number;
  content: string;
}

export interface PurchaseRecord {
  avatar: string;
  nickname: string;
  /** What follows the name. */
  str: string;
  num: number;
  time: string;
}

export interface ShareInfo {
  title: string;
  img: string;
}

/* ---------- promotions ---------- */

export interface FlashSaleItem extends Pick<
  ProductCard,
  "product_type" | "product_type_name" | "img" | "price"
> {
  product_id: number;
  product_name: string;
  sale_price: number;
  original_price: number;
  /** The money saved. */
  diff_price: number;
  stock_num: number;
  /** Unix time in seconds. */
  end_time: number;
}

export interface DiscountPeriod {
  time: string;
  /** 1 running, 2 to come, else over. */
  type: number;
  /** In tenths, 0 for none. */
  discount: number;
  /** Unix time in seconds. */
  end: number;
}

export interface DiscountGoods {
  /** The row's own: open `product.id`. */
  id: number;
  product: ProductCard & { diff_price: number };
}

export interface DiscountCampaign {
  sub_title: string;
  /** 1: runs until `end_time`; else its periods decide. */
  type: number;
  /** Unix time in seconds. */
  end_time: number;
  period_time_attr: DiscountPeriod[];
  goods: DiscountGoods[];
}

/** Goods that are cheaper together. */
export interface MultiItemZone {
  list: ProductCard[];
  cartnum: number;
}

/* ---------- owned ---------- */

export interface OwnedProduct {
  id: number;
  product_id: number;
  /** `spe` is the period of a training camp. */
  product: ProductCard & {
    spe?: Pick<CampSpec, "id" | "name" | "stage_str">;
  };
  extra: string;
  end_time: string;
}
