import type { CourseDay } from "./calendar_types";
import { endpoint, publicEndpoint, type Id, type PageQuery } from "./endpoint";
import type { PaymentTicket, PayType } from "./order_types";
import type {
  BookingConfirmation,
  BookingPriceQuote,
  ScheduleClassType,
  ScheduleCourse,
  ScheduleCourseDetail,
  ScheduleSession,
  ScheduleSessionDetail,
} from "./schedule_types";
import { listOf, tidied, withCurrentStaff, withoutGaps } from "./tidy";

/** A session as the page of its booking was given it. */
interface SessionChoice {
  id: Id;
  /** Empty for a lesson package, which is booked whole (`is_hole` 1). */
  date: string;
  is_hole: number;
}

export const scheduleCourseCourseList = publicEndpoint<
  PageQuery & { shop_id: Id },
  ScheduleCourse[]
>("/ScheduleCourse/courseList");
/** The address of the poster. */
export const scheduleCourseCreatePoster = endpoint<{ id: Id; type: 1 }, string>(
  "/ScheduleCourse/createPoster",
);
/** `day_number` days from `date`, or without it the whole month. */
export const scheduleCourseGetMonthCalendar = publicEndpoint<
  {
    class_type: ScheduleClassType;
    shop_id?: Id;
    date?: string;
    day_number?: number;
  },
  CourseDay[]
>("/ScheduleCourse/getMonthCalendar");
export const scheduleCourseList = tidied(
  publicEndpoint<
    PageQuery & {
      class_type: ScheduleClassType;
      shop_id?: Id;
      /** Empty for lesson packages. */
      date?: string;
      teacher_id?: Id;
      course_id?: Id;
      class_table_id?: number;
      key_word?: string;
    },
    ScheduleSession[]
  >("/ScheduleCourse/list"),
  (sessions) => listOf(sessions).map(withCurrentStaff),
);
export const scheduleCourseSure = tidied(
  endpoint<SessionChoice, BookingConfirmation>("/ScheduleCourse/sure"),
  withCurrentStaff,
);
export const scheduleCourseClcPrice = endpoint<
  SessionChoice & { number: number },
  BookingPriceQuote
>("/ScheduleCourse/clcPrice");
/** Follows a teacher, or stops following. */
export const scheduleCourseCollect = endpoint<
  { target_id: Id; fav_type: 1 },
  unknown
>("/ScheduleCourse/collect");
export const scheduleCourseCourseDetail = publicEndpoint<
  { course_id: Id },
  ScheduleCourseDetail
>("/ScheduleCourse/courseDetail");
export const scheduleCourseCreateOrder = endpoint<
  SessionChoice & {
    number: number;
    /** 0 when paid in money (`pay_method` 1); a card is 2. */
    card_id: number;
    pay_method: 1 | 2;
    share_id: Id;
    pay_type: PayType;
    paymethod: PayType;
    buyer_notes: string;
    isgzh: 0;
    /** Of a private lesson. */
    start_time?: string;
  },
  PaymentTicket
>("/ScheduleCourse/createOrder");
export const scheduleCourseDetail = tidied(
  publicEndpoint<{ id: Id; shop_id: Id; date: string }, ScheduleSessionDetail>(
    "/ScheduleCourse/detail",
  ),
  (session) => ({
    ...withCurrentStaff(session),
    order_users: withoutGaps(session.order_users),
  }),
);
