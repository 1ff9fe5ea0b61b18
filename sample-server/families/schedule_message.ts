/** What the campuses tell those who come to class. */
import { defineHandlers } from "../handlers";
import { noticeBoard, type NoticeText } from "../notice_board";

const texts: NoticeText[] = [
  [0, "上课提醒", "上课当天请提前10分钟到店签到，迟到15分钟以上不能进教室。"],
  [
    1,
    "文三校区停水通知",
    "各位同学：\n因市政施工，本周四 13:00-17:00 西湖文三校区停水，课程照常进行。\n前台备有瓶装水，可凭签到记录领取。",
  ],
  [2, "约课成功", "你已成功预约「英语口语沙龙」，到店签到后即可上课。"],
  [
    5,
    "周末教室调整",
    "各位同学：\n本周六上午的试讲课改到多功能厅，时间和老师不变。\n当天一楼大厅有指引，请留意。",
  ],
  [7, "会员卡即将到期", "你的畅学月卡还有7天到期，别忘了约课。"],
  ...Array.from({ length: 8 }, (_, i): NoticeText => [
    9 + i * 4,
    "课后评价",
    "上次的课怎么样？写下评价，帮老师把课上得更好。",
  ]),
];

const board = noticeBoard(
  texts,
  Array.from({ length: 8 }, (_, i) => 101 + i),
);

export const campusNotices = board.noticesOf;

export const handlers = defineHandlers({
  "/ScheduleMessage/list": board.list,
  "/ScheduleMessage/detail": board.detail,
});
