import type { Id } from "@/common/api/endpoint";
import type { LessonOrder } from "@/common/api/schedule_types";
import { askConfirm } from "@/platform/dialogs";
import { topPage, useCurrentPage } from "@/platform/pages";
import { watch, type Ref } from "vue";
import { lastSigned, useSignIn, writeReview } from "./use_sign_in";

export const awaitsSignIn = ({ status }: LessonOrder) => Number(status) === 1;

/** Signs in to the lessons of a list, which stays as it is but for what it says of them. */
export function useLessonSignIn(
  lessons: Ref<LessonOrder[] | undefined>,
  {
    reload,
    back = "返回订单",
  }: {
    reload: () => unknown;
    /** The word for staying on the page afterwards. */
    back?: string;
  },
) {
  const page = useCurrentPage();
  const { sign } = useSignIn(reload);

  const markSigned = (id: Id | undefined) =>
    lessons.value?.map((each) =>
      each.id === id && awaitsSignIn(each)
        ? { ...each, status: 2 as const, status_str: "已签到" }
        : each,
    );
  // Here or on a page above.
  watch(lastSigned, (id) => (lessons.value = markSigned(id)));

  return async (lesson: LessonOrder) => {
    if (!awaitsSignIn(lesson) || !(await sign(lesson))) return;
    // Who has left meanwhile is busy with something else.
    if (topPage() !== page) return;
    const wants = await askConfirm({
      title: "签到成功",
      text: "继续上课吧！",
      cancelText: back,
      confirmText: "给个评价",
    });
    if (wants) writeReview(lesson.id);
  };
}
