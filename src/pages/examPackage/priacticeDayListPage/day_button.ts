interface SelectedDay {
  /** As the server has said for this day and bank. */
  canPractice: boolean;
  /** As the calendar has said when the day was tapped. */
  status: 0 | 1;
  isToday: boolean;
  done: boolean;
}

/** What the student can do with the selected day. */
export function dayButton({ canPractice, status, isToday, done }: SelectedDay) {
  if (!canPractice) return { text: "不支持打卡", active: false };
  if (status !== 1) return { text: "已超过7日不可打卡", active: false };
  if (done) return { text: "查看记录", active: true };
  return { text: isToday ? "开始练习" : "补卡", active: true };
}
