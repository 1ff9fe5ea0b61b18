/** What the school tells its students, one by one. */
import { defineHandlers } from "../handlers";
import { noticeBoard, type NoticeText } from "../notice_board";

/**
 * The nine reminders at the end differ only in their first number, which runs 6, 9, 12 and so on
 * up to 6 + 8 * 3 = 30.
 */
const texts: NoticeText[] = [
  [0, "打卡提醒", "今天的打卡任务已经开放，别忘了完成哦！"],
  [
    1,
    "班群迁移通知",
    "各位同学：\n为了更好地答疑，班群将在本周日晚上八点迁移到新群。请在打卡营的“班群服务”里扫码加入。\n原群保留到月底，资料已经同步到新群的文件夹，不会丢失。",
  ],
  [2, "作业点评", "老师已经点评了你的作业，快去看看吧。"],
  [
    4,
    "周末加餐直播",
    "本周六晚上七点半，李老师带大家复盘本周的高频错题。\n直播后可以看回放，有问题的同学请提前在群里留言。",
  ],
  ...Array.from({ length: 9 }, (_, i): NoticeText => [
    6 + i * 3,
    "打卡提醒",
    "昨天的打卡还没有完成，可以用补卡机会补上。",
  ]),
];

/**
 * Made once on loading, so list and detail work on the same board.
 */
const board = noticeBoard(texts, [104, 105, 107]);

export const handlers = defineHandlers({
  "/KnowStoreMessage/list": board.list,
  "/KnowStoreMessage/detail": board.detail,
});
