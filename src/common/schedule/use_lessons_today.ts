import { scheduleOrderTimetable } from "@/common/api/schedule_order";
import type { LessonOrder } from "@/common/api/schedule_types";
import { useRequest } from "@/common/composables/use_request";
import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { watch } from "vue";
import { useLessonSignIn } from "./use_lesson_sign_in";

/**
 * The lessons that the student has today, to sign in to. They are loaded whenever `student` changes, and gone
 * while there is none.
 */
export function useLessonsToday(
  student: () => unknown,
  {
    status,
    back,
  }: {
    /** 1 leaves out those that the student has signed in to. */
    status?: 1;
    back?: string;
  } = {},
) {
  const user = useUserStore();
  const request = useRequest(
    async (body: { m_id: number }) => {
      const { token } = user;
      const reply = await scheduleOrderTimetable({ ...body, status });
      // Somebody else may be here by now, or nobody.
      return user.token === token && reply;
    },
    { auto: false, transform: ({ list }): LessonOrder[] => list ?? [] },
  );
  const { data: lessons } = request;

  const load = () => request.run({ m_id: merchantId() });
  watch(
    [() => user.token, student],
    ([token, now], [before]) => {
      if (!now || token !== before) lessons.value = undefined;
      if (now) void load();
    },
    { immediate: true },
  );

  return {
    ...request,
    lessons,
    load,
    signIn: useLessonSignIn(lessons, { reload: load, back }),
  };
}
