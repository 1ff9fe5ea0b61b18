import { scheduleIndexShopList } from "@/common/api/schedule_index";
import type { ScheduleShop } from "@/common/api/schedule_types";
import { merchantId } from "@/common/store/global_store";
import { findPlace, isLocationAllowed } from "@/platform/location";
import { readStorage, writeStorage } from "@/platform/storage";
import { onScopeDispose, ref, shallowRef } from "vue";

const key = "doorInfo";

/** The campus that the student has chosen on this phone. */
export function storedCampus(): ScheduleShop | undefined {
  const stored = readStorage(key) as Partial<ScheduleShop> | null | undefined;
  return Number(stored?.id) > 0 ? (stored as ScheduleShop) : undefined;
}

/** All campuses, or those of an area. Who lets the school know where they are learns which are near. */
export async function findCampuses(
  province_id?: string,
): Promise<ScheduleShop[] | false> {
  const place = (await isLocationAllowed()) ? await findPlace() : undefined;
  const { longitude = "", latitude = "" } = place ?? {};
  const m_id = merchantId();
  return scheduleIndexShopList({ m_id, province_id, longitude, latitude });
}

/** The campus a page is about, and those to choose from: `<CampusChoice>` shows them. */
export function useCampus({
  keepFirst = true,
}: {
  /** Whether the first campus, which serves until one is chosen, is remembered for other pages. */
  keepFirst?: boolean;
} = {}) {
  const campus = shallowRef(storedCampus());
  const campuses = shallowRef<ScheduleShop[]>([]);
  /** The area whose campuses are offered; the chosen one stays. */
  const area = ref<string>();
  let latest = 0;
  let isLoading = false;
  onScopeDispose(() => (latest = -1));

  /** Choosing the campus that is there already brings the page up to date: a copy counts as another. */
  function choose(shop: ScheduleShop) {
    writeStorage(key, shop);
    campus.value = { ...shop };
  }

  /** False when the list hasn't come, or a newer one was asked for meanwhile. */
  async function load(): Promise<boolean> {
    const mine = ++latest;
    isLoading = true;
    const found = await findCampuses(area.value).catch(() => false as const);
    if (mine !== latest) return false;
    isLoading = false;
    if (found === false) return false;
    // An empty list may come as an empty record.
    campuses.value = Array.isArray(found) ? found : [];
    const [first] = campuses.value;
    if (first && !campus.value) {
      if (keepFirst) choose(first);
      else campus.value = first;
    }
    return true;
  }

  /** For a new look at the campuses: where the student is may have been found out since. */
  function refresh() {
    if (!isLoading) void load();
  }

  return { campus, campuses, area, load, refresh, choose };
}
