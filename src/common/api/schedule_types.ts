/** Classes held at the school's campuses: what can be booked, bought and reviewed there, and the bookings. */
import type { Id } from "./endpoint";
import type { PublicUser } from "./question_types";

/** 0 class session, 1 private lesson, 2 lesson package. */
export type ScheduleClassType = 0 | 1 | 2;

/** A region that holds campuses. */
export interface CampusArea {
  id: number;
  code: string;
  name: string;
}

export interface ScheduleShop {
  id: number;
  name: string;
  cover_img: string;
  address: string;
  shop_hours: string;
  /** Whole stars. */
  comment_score: number;
  comment_count: number;
  /** Kilometres; 0 or empty when unknown. */
  distance: Id;
  course_count: number;
  latitude: number;
  longitude: number;
  tel: string;
  /** HTML. */
  introduce: string;
}

export interface ScheduleTeacher {
  id: number;
  nickname: string;
  avatar: string;
  brief: string;
  tags: string[];
  /** 0 without a level. */
  level_id: number;
  level?: { level: number; level_color: string; name: string } | null;
  class_time_count: number;
  /** Good reviews in per cent. */
  gc_rate: number;
  comment_count: number;
}

/** A day on which something takes place; `value` is what requests send. */
export interface ScheduleDateOption {
  value: string;
  title: string;
  weekday: string;
  is_today: number;
}

/** Where the sessions of a teacher, a course or a package are found. */
interface ScheduleSeries {
  class_type: ScheduleClassType;
  dates_array: ScheduleDateOption[];
  class_table_id: number;
}

export interface ScheduleTeacherDetail extends ScheduleTeacher, ScheduleSeries {
  head_imgs: string[];
  /** 1 when the student follows the teacher. */
  is_collect: number;
  shops: ScheduleShop[];
}

/** The term of a lesson package. */
export interface ScheduleTimetable {
  start_date: string;
  end_date: string;
  class_time_count: number;
  abstract: string;
}

export interface ScheduleCourse {
  id: number;
  name: string;
  head_imgs: string[];
  tags: string[];
  abstract: string;
  difficulty_level: number;
}

export interface ScheduleCourseDetail extends ScheduleCourse, ScheduleSeries {
  /** HTML, as `class_rule`. */
  content: string;
  class_rule: string;
  sale_price: number;
  /** Packages only. */
  ctable?: ScheduleTimetable | null;
}

export interface ScheduleRoom {
  name: string;
  shop: Pick<ScheduleShop, "name" | "address" | "latitude" | "longitude">;
}

/** What lists, details, confirmations and bookings all say of a session. */
interface SessionFacts {
  class_type: ScheduleClassType;
  /** Minutes of a lesson. */
  duration: number;
  teacher: ScheduleTeacher | null;
  assistant: ScheduleTeacher[];
  /** Packages only. */
  ctable?: ScheduleTimetable | null;
}

export interface ScheduleSession extends SessionFacts {
  id: number;
  list_name: string;
  /** A short label before the title; may be empty. */
  title_pre: string;
  face: string;
  tags: string[];
  start_time: string;
  end_time: string;
  course: ScheduleCourse;
  schedule_number: number;
  limit_number: number;
  /** Free seats. */
  rest_number: number;
  sale_price: number;
  /** 1 when it can be booked now; else `btn_status` 1 offers to sign in for `order_id`. */
  can_buy: number;
  btn_status: number;
  btn_status_str: string;
  order_id: number;
}

export interface ScheduleSessionDetail extends ScheduleSession {
  class_time_date: string;
  /** A status word of packages. */
  start_str: string;
  difficulty_level: number;
  /** For somebody's first lesson. */
  expr_price: number;
  main_teacher_id: number;
  course: ScheduleCourse & Pick<ScheduleCourseDetail, "content">;
  course_id: number;
  room: ScheduleRoom;
  order_users: PublicUser[];
  dates_array: ScheduleDateOption[];
  class_table_id: number;
  shops: ScheduleShop[];
  /** HTML. */
  setting: { class_rule: string };
  is_buy: number;
}

export interface ScheduleComment {
  user: PublicUser;
  /** 1 to 5. */
  score: number;
  create_time: string;
  content: string;
  imgs: string[];
}

/** One of the three parts of a review. `type`: 1 the teacher, 2 the course, 3 the campus. */
export interface ScheduleReviewPart {
  type: 1 | 2 | 3;
  score: number;
  content: string;
  image: string[];
}

/* ---------- membership cards and their sales ---------- */

/** 1 valid for a time, 2 for a number of lessons, 3 for an amount of money. */
export type ScheduleCardType = 1 | 2 | 3;

export interface ScheduleCardOffer {
  id: number;
  name: string;
  cover: string;
  card_type_name: string;
  tag: string;
  sale_number: number;
  min_price: number;
}

/** Where and when a card may be used; what is empty isn't limited. */
export interface ScheduleCardLimits {
  shops: string[];
  limit_course_names: string[];
  teacher_name: string[];
  limit_weeks: string;
  limit_times: string[];
}

interface CardRules {
  card_type: ScheduleCardType;
  card_type_name: string;
  /** The term, the lessons or the money, as a text. */
  unit_str: string;
  /** 1: the time runs from the first use. */
  activate_method: number;
  allow_gift: number;
  desc1: string;
  desc2: string;
}

export interface ScheduleCardItem extends CardRules {
  id: number;
  name: string;
  sale_price: number;
  /** Left out where the card itself holds the item. */
  card?: Pick<ScheduleCardOffer, "cover"> & ScheduleCardLimits;
}

export interface ScheduleCardDetail
  extends ScheduleCardOffer, ScheduleCardLimits {
  intro: string;
  /** HTML. */
  buy_agreement: string;
  card_items: ScheduleCardItem[];
}

/** A card that the student holds. */
export interface UserCard extends CardRules {
  id: number;
  end_time: string;
  item_name: string;
  /** What it cost. */
  price: number;
  card: Pick<ScheduleCardOffer, "cover">;
}

interface ScheduleActivity {
  id: number;
  name: string;
  poster_img: string;
  tags: string[];
  start_time: string;
  end_time: string;
  /** HTML, as `buy_agreement`. */
  content: string;
  buy_agreement: string;
  template_one: string;
}

/** Cards sold together at one price. */
export interface CardActivityGroup {
  id: number;
  price: number;
  original_price: number;
  item_info: ScheduleCardItem[];
}

export interface CardActivity extends ScheduleActivity {
  min_price: number;
  /** How often one student may buy. */
  limit_number: number;
  card_items: CardActivityGroup[];
}

/** Friends bring the price down from `start_price` to `floor_price`. */
export interface HaggleActivity extends ScheduleActivity {
  start_price: number;
  floor_price: number;
  save_money: number;
  card_items: ScheduleCardItem[];
  /** The student's own. */
  order?: Pick<BookingOrder, "id" | "status"> | null;
}

export interface HaggleOrder {
  activity: Omit<HaggleActivity, "card_items" | "order">;
  user: PublicUser;
  /** Cut so far, and left to cut. */
  haggle_price: number;
  diff_price: number;
  pay_price: number;
  /** 100 at the lowest price. */
  haggle_rate: number;
  is_my: number;
  /** Above 0 when the student has helped already. */
  is_haggle: number;
  order: Pick<BookingOrder, "id" | "status">;
  template_one: string;
}

export interface HaggleHelp {
  user: PublicUser;
  haggle_price: number;
}

/* ---------- booking ---------- */

export interface CardPriceQuote {
  originAmount: number;
  discountAmount: number;
  payAmount: number;
}

export interface BookingPriceQuote extends CardPriceQuote {
  /** What a card would spend: lessons, or money. */
  cardCount: number;
  cardPrice: number;
}

export interface BookingConfirmation
  extends
    SessionFacts,
    Pick<
      ScheduleSessionDetail,
      | "list_name"
      | "face"
      | "class_time_date"
      | "start_time"
      | "end_time"
      | "room"
      | "rest_number"
    > {
  /** Most seats of one booking; 0 for all that are free. */
  single_seat: number;
  /** A private lesson starts 1 any time between the two of `select_start_time`, 2 and 3 at one of them. */
  time_method: number;
  select_start_time: string[];
  /** Cards that can pay for it. */
  cards: Pick<UserCard, "id" | "card_type" | "card_type_name" | "unit_str">[];
  pay_money: BookingPriceQuote;
  /** HTML. */
  setting: { order_class_rule: string; buy_agreement: string };
}

/** 0 to 2 bookings, as `ScheduleClassType`; 3 a card sale, 4 a haggle, 5 a card. */
export type ScheduleOrderType = 0 | 1 | 2 | 3 | 4 | 5;

/** 0 unpaid or haggling, 1 paid, 2 signed in, 3 finished, 4 never paid, 6 after-sale asked for, 7 paid, 8 refunded. */
export type BookingOrderStatus = 0 | 1 | 2 | 3 | 4 | 6 | 7 | 8;

export interface BookingRefund {
  id: number;
  reason: string;
  money: number;
  create_time: string;
  refund_order_no: string;
  /** 0 open, 2 refused, else settled. */
  status: number;
  remark: string;
  refund_time: string;
  refuse_time: string;
}

interface OrderFacts {
  id: number;
  order_no: string;
  status: BookingOrderStatus;
  status_str: string;
  pay_price: number;
  create_time: string;
  pay_time: string;
  refund: BookingRefund[];
  refund_money: number;
  /** HTML. */
  order_class_rule: string;
}

/** The booking of a session; a package's lessons are bookings of their own. */
export interface LessonOrder extends OrderFacts {
  order_type: ScheduleClassType;
  classtime: SessionFacts & {
    /** The session. */
    id: number;
    type_name: string;
    course: ScheduleCourse;
  };
  date: string;
  start_time: string;
  end_time: string;
  room: ScheduleRoom;
  /** Seats. */
  schedule_number: number;
  /** Empty when paid in money. */
  pay_card_name: string;
  buyer_notes: string;
  /** 1 while it may be cancelled. */
  btn_cancel: number;
}

/** Cards bought, alone or in a sale or a haggle. */
export interface CardOrder extends OrderFacts {
  order_type: 3 | 4 | 5;
  order_price: number;
  cards: ScheduleCardItem[];
  /** Sales and haggles. */
  activity?: { name: string; poster_img: string };
}

/** `order_type` tells the two apart. */
export type BookingOrder = LessonOrder | CardOrder;

export interface TimetableReply {
  list: LessonOrder[];
}
