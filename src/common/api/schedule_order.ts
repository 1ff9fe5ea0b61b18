import type { CourseDay } from "./calendar_types";
import {
  endpoint,
  publicEndpoint,
  type Endpoint,
  type Id,
  type PageQuery,
} from "./endpoint";
import type { PaymentTicket, PayType } from "./order_types";
import type {
  BookingOrder,
  CardOrder,
  LessonOrder,
  TimetableReply,
} from "./schedule_types";
import { listOf, recordOf, tidied, withCurrentStaff } from "./tidy";

const deletedCourse = {
  id: 0,
  name: "课程已删除",
  head_imgs: [],
  tags: [],
  abstract: "",
  difficulty_level: 0,
};

/** A booking outlives its course, and those who teach it. */
function withSession<T extends BookingOrder>(order: T): T {
  if (!("classtime" in order)) return { ...order, cards: listOf(order.cards) };
  const classtime = recordOf(order.classtime) ?? {
    id: 0,
    class_type: order.order_type,
    type_name: "",
    duration: 0,
    teacher: null,
    assistant: [],
    course: deletedCourse,
  };
  const course = recordOf(classtime.course) ?? deletedCourse;
  return {
    ...order,
    classtime: {
      ...withCurrentStaff(classtime),
      course: { ...course, head_imgs: listOf(course.head_imgs) },
    },
  };
}

/** Asks to give a paid booking back, for one of the reasons. */
export const scheduleOrderAfterSale = endpoint<
  { order_id: Id; content: string | undefined },
  unknown
>("/ScheduleOrder/afterSale");
/** Cancels an unpaid order. */
export const scheduleOrderCancleOrder = endpoint<{ order_id: Id }, unknown>(
  "/ScheduleOrder/cancleOrder",
);
export const scheduleOrderCourseSign = endpoint<{ order_id: Id }, unknown>(
  "/ScheduleOrder/courseSign",
);
/** Buys a card (5) or a sale's group of cards (3), or starts a haggle (4). */
export const scheduleOrderCreateCardOrder = endpoint<
  {
    order_type: 3 | 4 | 5;
    activity_id: Id;
    card_item_id: number;
    share_id: Id;
    pay_type: PayType;
    isgzh: 0;
  },
  PaymentTicket
>("/ScheduleOrder/createCardOrder");
export const scheduleOrderDetail = tidied(
  endpoint<{ order_id: Id }, BookingOrder>("/ScheduleOrder/detail"),
  withSession,
);
export const scheduleOrderGetMonthCalendar = publicEndpoint<
  { date: string; day_number?: "30" },
  CourseDay[]
>("/ScheduleOrder/getMonthCalendar");
/** `status` -1 is every one. `order_no` asks for the lessons of one package. */
export const scheduleOrderList: Endpoint<
  PageQuery & {
    order_type: "0" | "1" | "2" | 2;
    status: number;
    order_no?: string;
  },
  LessonOrder[]
> &
  Endpoint<PageQuery & { order_type: 5; type: "course" }, CardOrder[]> &
  Endpoint<
    PageQuery & { order_type: "3,4"; type: "card"; status: number },
    CardOrder[]
  > = tidied(
  endpoint<PageQuery & { order_type: string | number }, never[]>(
    "/ScheduleOrder/list",
  ),
  (orders) => listOf(orders).map(withSession),
);
export const scheduleOrderOrderPay = endpoint<
  { order_id: Id; pay_type: PayType; isgzh: 0 },
  PaymentTicket
>("/ScheduleOrder/orderPay");
export const scheduleOrderRefundReasons = publicEndpoint<unknown, string[]>(
  "/ScheduleOrder/refundReasons",
);
/** Bookings of a day, without one of today; `status` 1 those to sign in for. */
export const scheduleOrderTimetable = tidied(
  endpoint<Partial<PageQuery> & { date?: string; status?: 1 }, TimetableReply>(
    "/ScheduleOrder/timetable",
  ),
  (reply) => ({ ...reply, list: listOf(reply.list).map(withSession) }),
);
export const scheduleOrderCancelAfter = endpoint<{ order_id: Id }, unknown>(
  "/ScheduleOrder/cancelAfter",
);
/** Helps a friend. The reply is the amount cut off. */
export const scheduleOrderHaggle = endpoint<{ order_id: Id }, number>(
  "/ScheduleOrder/haggle",
);
