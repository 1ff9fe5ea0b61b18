import type { PageQuery } from "@/common/api/endpoint";
import {
  scheduleOrderGetMonthCalendar,
  scheduleOrderTimetable,
} from "@/common/api/schedule_order";
import type { LessonOrder } from "@/common/api/schedule_types";
import { usePagedList } from "@/common/composables/use_request";
import {
  onStudentChange,
  useLongAbsence,
} from "@/common/composables/use_page_return";
import { useDayStrip } from "@/common/schedule/use_day_strip";
import { useLessonSignIn } from "@/common/schedule/use_lesson_sign_in";
import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { alertError } from "@/common/utils/errors";
import { formatToday } from "@/common/utils/format";
import { onPageShow } from "@/platform/pages";

/** The student's next thirty days, and the lessons booked for one of them. */
export function useTimetable() {
  const m_id = merchantId();
  const user = useUserStore();
  const strip = useDayStrip({
    load: (date) =>
      scheduleOrderGetMonthCalendar({ m_id, date, day_number: "30" }),
    // A count would leave out the end of the longer months.
    marks: (month) =>
      scheduleOrderGetMonthCalendar({ m_id, date: month ?? formatToday() }),
    show: () => reload(),
  });

  /** All pages of a list are of one day, whichever is chosen since. */
  let date: Promise<string | undefined> | undefined;
  const dateToShow = async () =>
    (await strip.refresh()) ? strip.day.value?.full_date : undefined;

  const lessons = usePagedList(
    async (paging: PageQuery): Promise<{ list: LessonOrder[] } | false> => {
      const day = await date;
      // Without a login the request is refused, which leads there.
      if (!day && user.isLogin) return false;
      return scheduleOrderTimetable({ ...paging, m_id, date: day });
    },
    {
      auto: false,
      transform: ({ list }): LessonOrder[] => list ?? [],
      // Whoever is signed out finds the way to the login in the list.
      onError: (error) => user.isLogin && alertError(error),
    },
  );

  /** `inPlace` keeps the lessons until the new ones are there. */
  function reload(inPlace = false) {
    date = user.isLogin ? dateToShow() : undefined;
    return lessons.reload(undefined, inPlace);
  }
  void reload();
  onStudentChange(reload);
  const wasAway = useLongAbsence();
  onPageShow(() => {
    // The page may have been left open overnight, and lessons are moved.
    const isOtherDay = strip.start.value < formatToday();
    if (user.isLogin && (isOtherDay || wasAway())) void reload(!isOtherDay);
  });

  /** The calendar offers only days to come: this is also the way back to today. */
  function openCalendar() {
    const today = formatToday();
    const shown = strip.strip.value[0]?.full_date;
    if (strip.start.value !== today || shown !== today)
      void strip.pickDate(today);
    return strip.openCalendar();
  }
  const days = { ...strip, openCalendar };

  /** What is booked for the next thirty days and still to come. */
  async function findAhead(): Promise<LessonOrder[] | false> {
    const marked = await scheduleOrderGetMonthCalendar({
      m_id,
      date: formatToday(),
      day_number: "30",
    });
    if (marked === false) return false;
    const found: LessonOrder[] = [];
    for (const day of marked) {
      if (Number(day.is_course) !== 1) continue;
      const reply = await scheduleOrderTimetable({
        m_id,
        date: day.full_date,
        status: 1,
        page: 1,
        limit: 100,
      });
      if (reply === false) return false;
      found.push(...(reply.list ?? []));
    }
    return found;
  }

  const signIn = useLessonSignIn(lessons.list, { reload: () => reload(true) });

  return { days, lessons, reload, findAhead, signIn };
}
