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
import { alertError } from "@/common/utils/errors";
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

interface Question extends SessionQuery {
  m_id: number;
  /** Left out where nothing can be on offer. */
  date?: string;
}

/** What a campus offers on one of its next days, or its packages, which have none: for `<SessionList>`. */
export function useSessionList(query: () => SessionQuery) {
  const m_id = merchantId();
  const offer = () => {
    const { class_type, shop_id } = query();
    return { m_id, class_type, shop_id };
  };
  const days = useDayStrip({
    load: (date) =>
      scheduleCourseGetMonthCalendar({ ...offer(), date, day_number: 9 }),
    marks: (date) => scheduleCourseGetMonthCalendar({ ...offer(), date }),
    show: () => reload(),
  });

  /** All pages of a list answer one question, whatever has been typed since. */
  async function prepare(until: Promise<boolean>): Promise<Question | false> {
    if (!(await until)) return false;
    const isSomewhere = query().shop_id !== 0;
    if (isSomewhere && !(await days.refresh())) return false;
    const { key_word, ...rest } = query();
    // Packages have no day.
    const date = rest.class_type === 2 ? "" : days.day.value?.full_date;
    return {
      ...rest,
      m_id,
      date: isSomewhere ? date : undefined,
      key_word: key_word || undefined,
    };
  }
  let question: Promise<Question | false> | undefined;
  /** What the rows belong to: another page may have changed the campus since. */
  let place: Pick<Question, "shop_id" | "date"> = {};

  const rows = usePagedList(
    async (paging: PageQuery) => {
      const mine = question;
      const asked = await mine;
      if (!asked || mine !== question) return false;
      const found =
        asked.date === undefined
          ? []
          : await scheduleCourseList({ ...asked, ...paging });
      // Rows that stay until then, or because nothing came, are still those of the question before.
      if (found && mine === question) place = asked;
      return found;
    },
    { auto: false, onError: alertError },
  );

  /** `until` tells whether what the query needs has come; `inPlace` keeps the rows until the new ones are there. */
  function reload({ until = Promise.resolve(true), inPlace = false } = {}) {
    const before = inPlace ? question : undefined;
    // Without an answer about the days, rows that stay can still be brought up to date and continued.
    question = prepare(until).then((asked) => asked || before || false);
    return rows.reload(undefined, inPlace);
  }

  function open({ id, class_type }: ScheduleSession) {
    authOpenPage(bookingPages.session, "navigateTo", {
      id,
      date: Number(class_type) === 2 ? "" : place.date,
      shop_id: place.shop_id,
    });
  }

  function sign({ order_id }: ScheduleSession) {
    authOpenPage(bookingPages.order, "navigateTo", { id: order_id });
  }

  return { query, days, rows, reload, open, sign };
}
