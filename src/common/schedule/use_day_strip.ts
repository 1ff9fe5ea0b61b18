import type { CourseDay } from "@/common/api/calendar_types";
import { formatToday } from "@/common/utils/format";
import { getDaysBetweenDates } from "@/components/month_days";
import { computed, onScopeDispose, ref, shallowRef } from "vue";

type Days = Promise<CourseDay[] | false>;

/**
 * The days that `<DayStrip>` shows, and the marks of the month in `<DatePopup>`. After `pick` or `pickDate` the page
 * loads the strip again with `refresh`, and then what takes place on its `day`.
 */
export function useDayStrip({
  load,
  marks,
}: {
  /** The days from a date on, YYYY-MM-DD. */
  load: (start: string) => Days;
  /** The days of a month, by its first day, or of this month. */
  marks: (month?: string) => Days;
}) {
  const start = ref(formatToday());
  const strip = shallowRef<CourseDay[]>([]);
  const at = ref(0);
  const day = computed(() => strip.value[at.value]);
  const monthDays = shallowRef<CourseDay[]>([]);
  const isCalendarOpen = ref(false);
  let latestStrip = 0;
  let latestMonth = 0;
  onScopeDispose(() => (latestStrip = latestMonth = -1));

  /** False when the days haven't come, or newer ones were asked for meanwhile. */
  async function refresh(): Promise<boolean> {
    const mine = ++latestStrip;
    const today = formatToday();
    // The page has been open over midnight: the chosen day moves up.
    if (start.value < today) {
      const passed = getDaysBetweenDates(start.value, today);
      at.value = Math.max(0, at.value - passed);
      start.value = today;
    }
    const days = await load(start.value).catch(() => false as const);
    if (mine !== latestStrip || !days) return false;
    strip.value = days;
    // What is shown below must belong to a day that can be seen.
    if (!day.value) at.value = 0;
    return true;
  }

  function pick(index: number) {
    at.value = index;
  }

  /** The strip begins with this date. */
  function pickDate(date: string) {
    start.value = date;
    at.value = 0;
    isCalendarOpen.value = false;
  }

  /** Without an answer the calendar keeps the marks that it has. */
  async function loadMarks(month?: string) {
    const mine = ++latestMonth;
    const days = await marks(month).catch(() => false as const);
    if (mine === latestMonth && days) monthDays.value = days;
  }

  function openCalendar() {
    isCalendarOpen.value = true;
    return loadMarks();
  }

  return {
    start,
    strip,
    at,
    day,
    monthDays,
    isCalendarOpen,
    refresh,
    pick,
    pickDate,
    loadMarks,
    openCalendar,
  };
}
