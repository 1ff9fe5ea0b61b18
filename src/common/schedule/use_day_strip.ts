import type { CourseDay } from "@/common/api/calendar_types";
import { formatToday } from "@/common/utils/format";
import { computed, onScopeDispose, ref, shallowRef } from "vue";

type Days = Promise<CourseDay[] | false>;

/** Without any, the server may send an empty record. */
const listOf = (days: CourseDay[]) => (Array.isArray(days) ? days : []);

/** The days that `<DayChoice>` offers. */
export function useDayStrip({
  load,
  marks,
  show,
}: {
  /** The days from a date on, YYYY-MM-DD. */
  load: (start: string) => Days;
  /** The days of a month, by its first day, or of this month. */
  marks: (month?: string) => Days;
  /** Another `day` is chosen: loads the strip again with `refresh`, and then what takes place on that day. */
  show: () => unknown;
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
    const shown = day.value?.full_date;
    // The phone may have kept the page open overnight.
    const today = formatToday();
    const first = start.value < today ? today : start.value;
    const days = await load(first).catch(() => false as const);
    if (mine !== latestStrip || days === false) return false;
    strip.value = listOf(days);
    if (first !== start.value) {
      start.value = first;
      at.value = strip.value.findIndex(({ full_date }) => full_date === shown);
    }
    // What is shown below must belong to a day that can be seen.
    if (!day.value) at.value = 0;
    return true;
  }

  function pick(index: number) {
    at.value = index;
    return show();
  }

  /** The strip begins with this date. */
  function pickDate(date: string) {
    start.value = date;
    at.value = 0;
    isCalendarOpen.value = false;
    return show();
  }

  /** Without an answer the calendar keeps the marks that it has. */
  async function loadMarks(month?: string) {
    const mine = ++latestMonth;
    const days = await marks(month).catch(() => false as const);
    if (mine === latestMonth && days !== false) monthDays.value = listOf(days);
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
