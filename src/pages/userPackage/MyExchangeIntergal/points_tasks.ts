import type { PointsTask, SignDay } from "@/common/api/integral_center";
import type { IconName } from "@/common/icons";

interface TaskKind {
  /** Where the task is done; the home page when left out. */
  route?: string;
  /** It is done by scanning a code. */
  hasCode?: boolean;
  icon?: IconName;
}

/** What tasks ask for, by their `source`. */
const PointsTaskSource: Record<number, TaskKind> = {
  20: { icon: "home-o" },
  21: {
    route: "/pages/userPackage/MyUserInfo/MyUserInfo",
    icon: "user-o",
  },
  23: { route: "/pages/userPackage/MyStudyPage/MyStudyPage" },
  24: { route: "/pages/userPackage/MyQuestionListPage/MyQuestionListPage" },
  25: { hasCode: true, icon: "wechat" },
  26: { hasCode: true, icon: "friends-o" },
  27: { hasCode: true, icon: "service-o" },
  28: { route: "/pages/userPackage/MyStudyPage/MyClockPage" },
};

export const kindOf = ({ source }: Pick<PointsTask, "source">): TaskKind =>
  PointsTaskSource[Number(source)] ?? {};

/** What can be done about a task now: claim its points, go and do it, or nothing more. */
export function taskState({
  can_revieve,
  is_revieve,
}: Pick<PointsTask, "can_revieve" | "is_revieve">): "claim" | "go" | "done" {
  if (Number(is_revieve) !== 0) return "done";
  return Number(can_revieve) === 1 ? "claim" : "go";
}

/** The latest day signed in for, and the one after it. */
export function latestSign(days: SignDay[]): {
  latest?: SignDay;
  next?: SignDay;
} {
  const place = days.findLastIndex(({ is_sign }) => Number(is_sign) === 1);
  return { latest: days[place], next: place < 0 ? undefined : days[place + 1] };
}
