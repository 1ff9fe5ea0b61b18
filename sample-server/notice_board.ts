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
} from "./school";
import type { Owner } from "./payments";

/** The latest first. Those of one line are read at once. */
export type NoticeText = [daysAgo: number, title: string, content: string];

/** What somebody is told of their own doings. */
export interface OwnNotice {
  id: number;
  at: number;
  title: string;
  content: string;
}

export function noticeBoard(
  texts: NoticeText[],
  firstRead: number[],
  ownNotices: (owner: Owner) => OwnNotice[] = () => [],
) {
  const readNotices = userState(() => new Set(firstRead));

  function noticesOf(call: Owner): ServiceNotice[] {
    const read = readNotices(call);
    // Whoever is new was told nothing before today.
    const isNew = call.user.mobile !== sampleLogin.mobile;
    const told = texts.filter(([daysAgo]) => !isNew || daysAgo === 0);
    const general = told.map(([daysAgo, title, content], i): OwnNotice => ({
      id: 100 + texts.length - i,
      // At eight; at night, just now.
      at: Math.min(daysFromNow(-daysAgo) - 4 * 3_600_000, Date.now()),
      title,
      content,
    }));
    const today = dayText(Date.now());
    const own = ownNotices(call).sort((a, b) => b.at - a.at);
    // On the same day, the student's own come first.
    const all = [...own, ...general].sort((a, b) =>
      dayText(b.at).localeCompare(dayText(a.at)),
    );
    return all.map(({ id, at, title, content }) => ({
      id,
      title,
      content,
      show_time: dayText(at) === today ? "今天" : dayText(at).slice(5),
      create_time: timeText(at),
      read_status: read.has(id) ? 1 : 0,
      open_show: content.includes("\n") ? 0 : 1,
    }));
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
