/** What the school tells its students, one by one. */
import { daysFromNow, dayText, timeText } from "../dates";
import { defineHandlers } from "../handlers";
import {
  pageOf,
  Refusal,
  requiredNumber,
  sampleLogin,
  signedIn,
  userState,
  type UserCall,
} from "../school";

/** The latest first. Short ones are read at once. */
const texts: [daysAgo: number, title: string, content: string][] = [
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
  ...Array.from({ length: 9 }, (_, i): [number, string, string] => [
    6 + i * 3,
    "打卡提醒",
    "昨天的打卡还没有完成，可以用补卡机会补上。",
  ]),
];

const readNotices = userState(() => new Set([104, 105, 107]));

function noticesOf(call: UserCall) {
  const read = readNotices(call);
  // Whoever is new was told nothing before today.
  const isNew = call.user.mobile !== sampleLogin.mobile;
  const told = texts.filter(([daysAgo]) => !isNew || daysAgo === 0);
  return told.map(([daysAgo, title, content], i) => {
    const at = daysFromNow(-daysAgo) - 4 * 3_600_000;
    const id = 100 + texts.length - i;
    return {
      id,
      title,
      content,
      show_time: daysAgo ? dayText(at).slice(5) : "今天",
      create_time: timeText(at),
      read_status: read.has(id) ? 1 : 0,
      open_show: content.includes("\n") ? 0 : 1,
    };
  });
}

export const handlers = defineHandlers({
  "/KnowStoreMessage/list": signedIn((call) =>
    pageOf(noticesOf(call), call.body),
  ),
  "/KnowStoreMessage/detail": signedIn((call) => {
    const id = requiredNumber(call.body, "id");
    const notice = noticesOf(call).find((each) => each.id === id);
    if (!notice) throw new Refusal("通知不存在");
    readNotices(call).add(id);
    return notice;
  }),
});
