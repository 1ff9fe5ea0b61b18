/** What the campuses tell those who come to class. */
import { defineHandlers } from "../handlers";
import { newBookings } from "../booking/bookings";
import { noticeBoard, type NoticeText, type OwnNotice } from "../notice_board";
import type { Owner } from "../payments";

/**
 * The generated rows are numbered 9, 13, 17 and so on up to 37, after the fixed rows with 0, 1, 5
 * and 7.
 */
const texts: NoticeText[] = [
  [0, "上课提醒", "上课当天请提前10分钟到店签到，迟到15分钟以上不能进教室。"],
  [
    1,
    "文三校区停水通知",
    "各位同学：\n因市政施工，本周四 13:00-17:00 西湖文三校区停水，课程照常进行。\n前台备有瓶装水，可凭签到记录领取。",
  ],
  [
    5,
    "周末教室调整",
    "各位同学：\n本周六上午的试讲课改到多功能厅，时间和老师不变。\n当天一楼大厅有指引，请留意。",
  ],
  [7, "会员卡提醒", "会员卡都有有效期，别忘了在卡包里看一看。"],
  ...Array.from({ length: 8 }, (_, i): NoticeText => [
    9 + i * 4,
    "课后评价",
    "上次的课怎么样？写下评价，帮老师把课上得更好。",
  ]),
];

/** That a class was booked, and that it was given back. */
function bookingNotices(owner: Owner): OwnNotice[] {
  // A booking yields no notice, one or two, depending on whether it was paid and whether a request
  // was granted.
  return newBookings(owner).flatMap((booking) => {
    const { id, session, times, requests, card, sale, startTime } = booking;
    const name = session.series?.name ?? session.course.name;
    // A package has no single day of its own here, so the first date of its series is named.
    const day = session.series?.dates[0] ?? session.date;
    const granted = requests.find(({ state }) => state === "granted");
    // Worked out for every booking, but used only in the cancellation notice: a card takes the
    // booking back, money goes back the way it came.
    const back = card
      ? `已退回会员卡「${card.item.name}」`
      : `¥${sale.price}已原路退回`;
    // Ten numbers are set aside for each booking: booking 12 gives 120 for the payment and 121 for
    // the cancellation. Missing times leave empty entries, which the filter at the end removes.
    return [
      times.paid && {
        id: id * 10,
        at: times.paid,
        title: "约课成功",
        content: `你已成功预约「${name}」，${day} ${startTime}开课，到店签到后即可上课。`,
      },
      granted?.answeredAt && {
        id: id * 10 + 1,
        at: granted.answeredAt,
        title: "取消预约成功",
        content: `「${name}」（${day} ${startTime}）已取消，${back}。`,
      },
    ].filter((notice) => !!notice);
  });
}

const board = noticeBoard(
  texts,
  Array.from({ length: 8 }, (_, i) => 101 + i),
  bookingNotices,
);

/**
 * Taken from the same board that answers the requests below; the campus start page counts unread
 * notices with it.
 */
export const campusNotices = board.noticesOf;

export const handlers = defineHandlers({
  "/ScheduleMessage/list": board.list,
  "/ScheduleMessage/detail": board.detail,
});
