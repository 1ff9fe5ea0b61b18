/** Notices to students, one by one, with what each has read. */
import type { ServiceNotice } from "../src/common/api/know_store_message";
import { daysFromNow, dayText, timeText } from "./dates";
import {
  pageOf,
  Refusal,
  requiredNumber,
  sampleLogin,
  signedIn,
  userState,
  type UserCall,
} from "./school";

/** The latest first. Those of one line are read at once. */
export type NoticeText = [daysAgo: number, title: string, content: string];

export function noticeBoard(texts: NoticeText[], firstRead: number[]) {
  const readNotices = userState(() => new Set(firstRead));

  function noticesOf(call: Pick<UserCall, "school" | "user">): ServiceNotice[] {
    const read = readNotices(call);
    // Whoever is new was told nothing before today.
    const isNew = call.user.mobile !== sampleLogin.mobile;
    const told = texts.filter(([daysAgo]) => !isNew || daysAgo === 0);
    return told.map(([daysAgo, title, content], i) => {
      // At eight; at night, just now.
      const eight = daysFromNow(-daysAgo) - 4 * 3_600_000;
      const at = Math.min(eight, Date.now());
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

  return {
    noticesOf,
    list: signedIn<ServiceNotice[]>((call) =>
      pageOf(noticesOf(call), call.body),
    ),
    detail: signedIn<ServiceNotice>((call) => {
      const id = requiredNumber(call.body, "id");
      const notice = noticesOf(call).find((each) => each.id === id);
      if (!notice) throw new Refusal("通知不存在");
      readNotices(call).add(id);
      return notice;
    }),
  };
}
