import { scheduleOrderTimetable } from "@/common/api/schedule_order";
import type { LessonOrder } from "@/common/api/schedule_types";
import { useLongAbsence } from "@/common/composables/use_page_return";
import { useRequest } from "@/common/composables/use_request";
import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { formatToday } from "@/common/utils/format";
import { onPageShow } from "@/platform/pages";
import { ref, watch } from "vue";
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

  /** As they were loaded. */
  const today = ref(formatToday());
  function load() {
    if (today.value !== formatToday()) lessons.value = undefined;
    today.value = formatToday();
    return request.run({ m_id: merchantId() });
  }
  watch(
    [() => user.token, student],
    ([token, now], [before]) => {
      if (!now || token !== before) lessons.value = undefined;
      if (now) void load();
    },
    { immediate: true },
  );
  const wasAway = useLongAbsence();
  onPageShow(() => {
    // The page may have been left open overnight, and lessons are moved. One just signed in to would be missing from
    // those that wait for it.
    const isOld = today.value !== formatToday() || (!status && wasAway());
    if (student() && isOld) void load();
  });

  return {
    ...request,
    lessons,
    today,
    load,
    signIn: useLessonSignIn(lessons, { reload: load, back }),
  };
}
