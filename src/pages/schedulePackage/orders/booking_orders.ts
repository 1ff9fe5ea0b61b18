import type {
  BookingOrder,
  CardOrder,
  LessonOrder,
  ScheduleClassType,
} from "@/common/api/schedule_types";
import { getWeekdayName } from "@/common/utils/format";

export const isLessonOrder = (order: BookingOrder): order is LessonOrder =>
  "classtime" in order;

export const isCardOrder = (order: BookingOrder): order is CardOrder =>
  "cards" in order;

/** Friends can still bring the price down. */
export const isHaggling = ({
  order_type,
  status,
}: Pick<BookingOrder, "order_type" | "status">) =>
  order_type === 4 && status === 0;

export const statusText = (order: BookingOrder) =>
  isHaggling(order) ? "砍价中" : order.status_str;

export const activityTag = ({ order_type }: Pick<CardOrder, "order_type">) =>
  ({ 3: "限时", 4: "砍价", 5: undefined })[order_type];

export type BookingAction =
  "history" | "cancel" | "giveBack" | "withdraw" | "sign" | "review";

export const actionNames: Record<BookingAction, string> = {
  history: "售后记录",
  cancel: "取消订单",
  giveBack: "取消预约",
  withdraw: "撤销售后",
  sign: "上课签到",
  review: "去评价",
};

type Actable = Pick<LessonOrder, "status" | "btn_cancel" | "refund"> & {
  classtime: Pick<LessonOrder["classtime"], "class_type">;
};

/** In the order in which they are offered. A package is attended, and reviewed, lesson by lesson. */
export function actionsOf({
  status,
  btn_cancel,
  refund,
  classtime,
}: Actable): BookingAction[] {
  const isLesson = classtime.class_type !== 2;
  const offers: Record<BookingAction, boolean> = {
    history: (refund ?? []).length > 0,
    cancel: status === 0,
    giveBack: status === 1 && btn_cancel === 1,
    withdraw: status === 6,
    sign: status === 1 && isLesson,
    review: status === 2 && isLesson,
  };
  return (Object.keys(offers) as BookingAction[]).filter((act) => offers[act]);
}

/** The day of a lesson. A private one begins at a time of its own. */
export function lessonTime(
  class_type: ScheduleClassType,
  date: string,
  hours: string,
): string {
  const day = `${date}丨${getWeekdayName(date)}`;
  return Number(class_type) === 0 ? `${day}丨${hours}` : day;
}

/** How many lessons it brings, and when. */
export function lessonLines({
  classtime: { class_type, ctable },
  date,
  start_time,
  end_time,
}: LessonOrder): string[] {
  const isPackage = class_type === 2 && ctable;
  return [
    `节数:共${isPackage ? ctable.class_time_count : 1}节课`,
    `时间: ${
      isPackage
        ? `${ctable.start_date}-${ctable.end_date}`
        : `${date} ${start_time}-${end_time}`
    }`,
  ];
}

/** What a list was asked for, as a tab or a chip. */
export interface StatusFilter {
  name: string;
  value: number;
}
