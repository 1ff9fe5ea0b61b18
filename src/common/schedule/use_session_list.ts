import type { Id, PageQuery } from "@/common/api/endpoint";
import {
  scheduleCourseGetMonthCalendar,
  scheduleCourseList,
} from "@/common/api/schedule_course";
import type {
  ScheduleClassType,
  ScheduleSession,
} from "@/common/api/schedule_types";
import { usePagedList } from "@/common/composables/use_request";
import { merchantId } from "@/common/store/global_store";
import { formatToday } from "@/common/utils/format";
import { authOpenPage } from "@/common/utils/navigation";
import { bookingPages } from "./booking_pages";
import { useDayStrip } from "./use_day_strip";

export interface SessionQuery {
  class_type: ScheduleClassType;
  /** 0 while there is no campus, which offers nothing. */
  shop_id?: Id;
  teacher_id?: Id;
  course_id?: Id;
  key_word?: string;
}

/** What a campus offers on one of its next days, or its packages, which have none: for `<SessionList>`. */
export function useSessionList(query: () => SessionQuery) {
  const m_id = merchantId();
  const place = () => {
    const { class_type, shop_id } = query();
    return { m_id, class_type, shop_id };
  };
  const days = useDayStrip({
    load: (date) =>
      scheduleCourseGetMonthCalendar({ ...place(), date, day_number: 9 }),
    marks: (date) => scheduleCourseGetMonthCalendar({ ...place(), date }),
  });

  /** Packages are asked for and opened without a day. */
  const dateFor = (type: ScheduleClassType) =>
    Number(type) === 2 ? "" : days.day.value?.full_date;

  /** All pages of a list answer one question, whatever has been typed since. */
  async function prepare(until: Promise<boolean>) {
    if (!(await until)) return false;
    const isSomewhere = query().shop_id !== 0;
    if (isSomewhere && !(await days.refresh())) return false;
    const { key_word, ...rest } = query();
    return {
      ...rest,
      m_id,
      date: isSomewhere ? dateFor(rest.class_type) : undefined,
      key_word: key_word || undefined,
    };
  }
  let question: ReturnType<typeof prepare> | undefined;

  const rows = usePagedList(
    async (paging: PageQuery) => {
      const asked = await question;
      if (!asked) return false;
      return asked.date === undefined
        ? []
        : scheduleCourseList({ ...asked, ...paging });
    },
    { auto: false },
  );

  /** `until` tells whether what the query needs has come; `inPlace` keeps the rows until the new ones are there. */
  function reload({ until = Promise.resolve(true), inPlace = false } = {}) {
    question = prepare(until);
    return rows.reload(undefined, inPlace);
  }

  function pick(at: number) {
    days.pick(at);
    return reload();
  }

  function pickDate(date: string) {
    days.pickDate(date);
    return reload();
  }

  /** The calendar offers only days to come: it opens on today, for whoever has looked ahead to be back there. */
  function openCalendar() {
    if (days.start.value !== formatToday()) void pickDate(formatToday());
    return days.openCalendar();
  }

  function open({ id, class_type }: ScheduleSession) {
    authOpenPage(bookingPages.session, "navigateTo", {
      id,
      date: dateFor(class_type),
      shop_id: query().shop_id,
    });
  }

  function sign({ order_id }: ScheduleSession) {
    authOpenPage(bookingPages.order, "navigateTo", { id: order_id });
  }

  return {
    query,
    days,
    rows,
    reload,
    pick,
    pickDate,
    openCalendar,
    open,
    sign,
  };
}
